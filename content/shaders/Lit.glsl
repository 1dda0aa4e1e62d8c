// What most things are made of. A texture replaces the colour of those parts that the mesh lets be dyed; a plain white
// one leaves them as they are.
#pragma lit
#pragma value _Color color 1 1 1 1
#pragma value _MainColor color 1 1 1 1
#pragma value _MainTex texture
#pragma value _MainTex_ST vector 1 1 0 0

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    vec4 dye = texture(_MainTex, point.uv * _MainTex_ST.xy + _MainTex_ST.zw);
    float dyes = point.dye * step(min(min(dye.r, dye.g), dye.b), 0.998);
    point.color = vec4(mix(point.color.rgb, dye.rgb, dyes), point.color.a * dye.a) * _Color * _MainColor;
}
#endif
