// A texture whose red, green and blue say how much of three colours each point gets.
#pragma queue 3000
#pragma blend alpha
#pragma faces both
#pragma value _MainTex texture
#pragma value _OverlayRChannel color 1 0 0 1
#pragma value _OverlayGChannel color 0 1 0 1
#pragma value _OverlayBChannel color 0 0 1 1

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    vec4 parts = texture(_MainTex, point.uv);
    vec4 color = _OverlayRChannel * parts.r + _OverlayGChannel * parts.g + _OverlayBChannel * parts.b;
    point.color = vec4(color.rgb, color.a * parts.a * point.color.a);
}
#endif
