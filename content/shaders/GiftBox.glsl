// A gift that fills up from below: up to the line between _FillStart and _FillEnd, heights in the world, it has its own
// colours, above it is tinted. _LerpValue makes it flash.
#pragma lit
#pragma value _MainTex texture
#pragma value _FillStart float 0
#pragma value _FillEnd float 1
#pragma value _FillState float 1
#pragma value _FillColor color 1 1 1 1
#pragma value _LerpValue float 0

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    float line = mix(_FillStart, _FillEnd, _FillState);
    float soft = (_FillEnd - _FillStart) * 0.01 + 0.0001;
    float empty = smoothstep(line - soft, line + soft, point.position.y) * step(_FillState, 0.9999);
    vec3 dye = texture(_MainTex, point.uv).rgb;
    vec3 own = mix(point.color.rgb, dye, point.dye * step(min(min(dye.r, dye.g), dye.b), 0.998));
    vec3 grey = vec3(dot(own, vec3(0.3, 0.5, 0.2))) * _FillColor.rgb;
    point.color.rgb = mix(own, grey, empty);
    point.glow = max(point.glow, _LerpValue);
    point.color.rgb = mix(point.color.rgb, vec3(1.0), _LerpValue);
}
#endif
