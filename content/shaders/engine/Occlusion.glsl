// Screen-space ambient occlusion. Red holds the result; green and blue hold the
// depth, so that the blur doesn't mix near and far.
#ifndef VERTEX
uniform sampler2D depthMap;
in vec2 place;
out vec4 pixel;

vec3 PositionAt(vec2 at) {
    float depth = textureLod(depthMap, at, 0.0).r * 2.0 - 1.0;
    vec2 side = (at * 2.0 - 1.0) * halfView.xy;
    if (eye.w > 0.5) return vec3(side, (depth - depthTerms.y) / depthTerms.x);
    float distance = depthTerms.y / (depth - depthTerms.x);
    return vec3(side * distance, distance);
}

// Towards the neighbour that lies on the same surface: at an edge only one of the two does.
vec3 SlopeAt(vec3 centre, vec2 step) {
    vec3 after = PositionAt(place + step) - centre, before = centre - PositionAt(place - step);
    return abs(after.z) < abs(before.z) ? after : before;
}

void main() {
    const int looks = 10;
    const float radius = 0.9;
    vec3 centre = PositionAt(place);
    vec2 texel = vec2(2.0, 2.0) * viewport.xy;
    vec3 normal = normalize(cross(SlopeAt(centre, vec2(0.0, texel.y)), SlopeAt(centre, vec2(texel.x, 0.0))));
    vec2 reach = radius / halfView.xy * 0.5;
    if (eye.w < 0.5) reach /= centre.z;
    // Neighbouring pixels look in different directions; the blur averages them.
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    float turn = float((cell.x * 4 + cell.y * 7) & 15) * 0.3926991;
    float hidden = 0.0;
    for (int i = 0; i < looks; ++i) {
        float angle = float(i) * 2.3999632 + turn;
        vec2 look = vec2(cos(angle), sin(angle)) * sqrt((float(i) + 0.5) / float(looks));
        vec3 to = PositionAt(place + look * reach) - centre;
        float closeness = max(1.0 - dot(to, to) / (radius * radius), 0.0);
        hidden += max(dot(to, normal) - 0.02, 0.0) / (dot(to, to) + 0.02) * closeness * radius;
    }
    float open = clamp(1.0 - hidden * 1.8 / float(looks), 0.0, 1.0);
    float distance = fract(centre.z / 64.0);
    pixel = vec4(open, floor(distance * 255.0) / 255.0, fract(distance * 255.0), 1.0);
}
#endif
