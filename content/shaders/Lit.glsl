// What most things are made of. The material's colour and texture show where the mesh lets itself be dyed.
#pragma lit
#pragma value _Color color 1 1 1 1
#pragma value _MainTex texture
#pragma value _MainTex_ST vector 1 1 0 0

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    vec4 dye = texture(_MainTex, point.uv * _MainTex_ST.xy + _MainTex_ST.zw) * _Color;
    point.color *= mix(vec4(1.0), dye, point.dye);
}
#endif
