// An inverted-hull outline: the back faces of the mesh, pushed outwards.
#pragma faces back
#pragma moves
#pragma value _Color color 0.30 0.27 0.34 1
#pragma value _OutlineWidth float 5

#ifdef VERTEX
// In hundredths of the thing's own space.
void Move(inout vec3 position, vec3 outward) { position += outward * _OutlineWidth * 0.01; }
#else
void Surface(inout SurfacePoint point) { point.color = _Color; }
#endif
