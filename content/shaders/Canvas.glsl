// Unlit textured triangles: the user interface, sprites, lines and particles.
#pragma queue 3000
#pragma blend alpha
#pragma faces both
#pragma value _MainTex texture
#pragma value _MainTex_ST vector 1 1 0 0

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    point.color *= texture(_MainTex, point.uv * _MainTex_ST.xy + _MainTex_ST.zw);
}
#endif
