// Puts one picture onto another.
#ifndef VERTEX
uniform sampler2D depthMap;
in vec2 place;
out vec4 pixel;

void main() { pixel = texture(depthMap, place); }
#endif
