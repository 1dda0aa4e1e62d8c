// What is behind a room: its colour with soft lights in it. The texture has them in full contrast, and a fine
// dither lies over all, since such close colours would otherwise show banding.
#pragma queue 3000
#pragma blend alpha
#pragma faces both
#pragma value _MainTex texture
#pragma value _Shade color 0.93 0.9 0.88 1

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    point.color.rgb *= mix(_Shade.rgb, vec3(1.0), texture(_MainTex, point.uv).r);
    point.color.rgb += (fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584)))) - 0.5) / 255.0;
}
#endif
