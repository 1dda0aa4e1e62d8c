// A depth-aware blur over the sixteen sample directions of Occlusion.
#ifndef VERTEX
uniform sampler2D depthMap;
in vec2 place;
out vec4 pixel;

float DistanceOf(vec4 found) { return (found.g + found.b / 255.0) * 64.0; }

void main() {
    ivec2 at = ivec2(gl_FragCoord.xy);
    ivec2 last = textureSize(depthMap, 0) - 1;
    float distance = DistanceOf(texelFetch(depthMap, at, 0));
    float sum = 0.0, weights = 0.0001;
    for (int y = -2; y < 2; ++y)
        for (int x = -2; x < 2; ++x) {
            vec4 found = texelFetch(depthMap, clamp(at + ivec2(x, y), ivec2(0), last), 0);
            float weight = max(1.0 - abs(DistanceOf(found) - distance) * 2.0, 0.0);
            sum += found.r * weight;
            weights += weight;
        }
    pixel = vec4(sum / weights);
}
#endif
