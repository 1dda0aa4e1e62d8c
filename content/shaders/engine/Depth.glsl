// For shadows and ambient occlusion: how far things are, not what they look like.
#ifndef VERTEX
void Surface(inout SurfacePoint point) {}
#endif
