// Copies a texture to the render target.
#ifndef VERTEX
uniform sampler2D depthMap;
in vec2 place;
out vec4 pixel;

void main() { pixel = texture(depthMap, place); }
#endif
