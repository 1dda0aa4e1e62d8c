// Depth only, for shadow maps and ambient occlusion.
#ifndef VERTEX
void Surface(inout SurfacePoint point) {}
#endif
