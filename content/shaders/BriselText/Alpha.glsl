// Letters in the world: their colours stand in the mesh, the opacity of the whole text in the material.
#pragma queue 3000
#pragma blend alpha
#pragma faces both
#pragma value _MainTex texture
#pragma value _AlphaColor float 1

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    point.color.a *= texture(_MainTex, point.uv).a * _AlphaColor;
}
#endif
