// The dark curtain between two screens. It closes from the edges towards the middle as _Fade goes from 0 to 1.
#pragma queue 3000
#pragma blend alpha
#pragma faces both
#pragma value _Fade float 1

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    float middle = 1.0 - length(point.uv - 0.5) * 1.4142136;
    point.color.a *= smoothstep(0.0, 1.0, clamp(_Fade * 2.0 - middle, 0.0, 1.0));
}
#endif
