// Letters that rain down the screen.
#pragma queue 3000
#pragma blend alpha
#pragma faces both
#pragma value global_font_texture texture
#pragma value global_white_noise texture
#pragma value _Cells vector 36 64 0 0

#ifndef VERTEX
void Surface(inout SurfacePoint point) {
    vec2 cells = _Cells.xy;
    vec2 cell = floor(point.uv * cells);
    float column = texture(global_white_noise, vec2(cell.x, 0.5) / 512.0).r;
    float fall = fract(cell.y / cells.y + viewport.z * (0.15 + column * 0.25) + column * 7.0);
    float letter = floor(texture(global_white_noise, (cell + 0.5) / 512.0).r * 63.99);
    vec2 inPicture = point.uv * cells / 8.0;
    vec2 place = (vec2(mod(letter, 8.0), floor(letter / 8.0)) + fract(point.uv * cells)) / 8.0;
    // The UVs jump between two letters, so the derivatives are given explicitly.
    float letterShape = textureGrad(global_font_texture, place, dFdx(inPicture), dFdy(inPicture)).a;
    float light = letterShape * pow(1.0 - fall, 3.0);
    point.color = vec4(mix(vec3(0.1, 0.9, 0.4), vec3(0.9, 1.0, 0.9), step(fall, 0.02)), light * point.color.a);
}
#endif
