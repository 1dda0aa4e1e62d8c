// Covers a change of place: as _Factor goes from 0 to 1, each tile of the pattern grows until nothing else is seen.
#pragma queue 3000
#pragma blend alpha
#pragma faces both
#pragma value _MainTex texture
#pragma value _PatternColor color 1 1 1 1
#pragma value _BackgroundColor color 0 0 0 1
#pragma value _Factor float 1

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    vec4 pattern = texture(_MainTex, point.uv);
    vec2 place = fract(point.uv) - 0.5;
    float cover = smoothstep(0.0, 0.06, _Factor * 0.78 - length(place));
    vec4 color = mix(_BackgroundColor, _PatternColor, pattern.a * pattern.r * _PatternColor.a);
    point.color = vec4(color.rgb, max(cover, step(1.0, _Factor)) * _BackgroundColor.a * point.color.a);
}
#endif
