// Solid surfaces that look the same in every light.
#pragma value _Color color 1 1 1 1
#pragma value _MainTex texture
#pragma value _MainTex_ST vector 1 1 0 0

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    point.color *= texture(_MainTex, point.uv * _MainTex_ST.xy + _MainTex_ST.zw) * _Color;
}
#endif
