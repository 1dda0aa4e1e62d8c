// Blades that sway in the wind and bow to whoever walks through them.
#pragma lit
#pragma moves
#pragma faces both
#pragma value _Color color 1 1 1 1
#pragma value _Stiffness float 1
#pragma value _NumberOfGrassAgents int 0
#pragma value _Positions vectors 64

#ifdef VERTEX
void Move(inout vec3 position, vec3 outward) {
    // The root stands still: texture coordinates run up the blade.
    float height = cornerUV.y / _Stiffness;
    vec2 lean = vec2(sin(viewport.z * 1.7 + position.x * 0.8), cos(viewport.z * 1.3 + position.z * 0.9)) * 0.08;
    for (int i = 0; i < _NumberOfGrassAgents; ++i) {
        vec2 away = position.xz - _Positions[i].xz;
        float distance = max(length(away), 0.001);
        lean += away / distance * max(1.0 - distance / 1.4, 0.0) * 0.9;
    }
    position.xz += lean * height;
    position.y -= dot(lean, lean) * height * 0.5;
}
#else
void Surface(inout SurfacePoint point) { point.color *= _Color; }
#endif
