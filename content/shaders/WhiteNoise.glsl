// Fills a texture with random numbers, others for each seed.
#pragma queue 3000
#pragma faces both
#pragma value _session_rand_seed int 0

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    uvec2 cell = uvec2(gl_FragCoord.xy);
    uint number = cell.x * 1973u + cell.y * 9277u + uint(_session_rand_seed) * 26699u;
    number = (number ^ 61u) ^ (number >> 16);
    number = (number * 9u) ^ (number >> 4);
    number = (number * 668265261u) ^ (number >> 15);
    point.color = vec4(vec3(float(number & 65535u) / 65535.0), 1.0);
}
#endif
