// A gift shown by a camera of its own: the part that isn't reached yet is a plain shape.
#pragma queue 3000
#pragma blend alpha
#pragma faces both
#pragma value _MainTex texture
#pragma value _InactiveFillColor color 0 0 0 1
#pragma value _FillProgress float 1
#pragma value _OverlayColor color 1 1 1 1
#pragma value _OverlayIntensity float 0

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    vec4 gift = texture(_MainTex, point.uv);
    vec3 color = mix(gift.rgb, _InactiveFillColor.rgb, step(_FillProgress, point.uv.y) * _InactiveFillColor.a);
    color = mix(color, _OverlayColor.rgb, _OverlayIntensity * _OverlayColor.a);
    point.color *= vec4(color, gift.a);
}
#endif
