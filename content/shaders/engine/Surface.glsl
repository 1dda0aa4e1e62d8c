// Draws meshes and flat triangles. A shader for materials adds
//     void Surface(inout SurfacePoint point)    what a point looks like
// and, when it says #pragma moves,
//     void Move(inout vec3 position, vec3 outward)    displaces a vertex in world space

#ifdef VERTEX
layout(location = 0) in vec3 cornerPosition;
layout(location = 1) in vec3 cornerNormal;
layout(location = 2) in vec4 cornerColor;
layout(location = 3) in vec2 cornerUV;
layout(location = 4) in vec3 cornerOutward;
layout(location = 5) in vec4 cornerFinish;
layout(location = 6) in vec4 cornerBones;
layout(location = 7) in vec4 cornerWeights;
layout(location = 8) in vec4 placeX;  // the rows of the matrix that puts the mesh into the world
layout(location = 9) in vec4 placeY;
layout(location = 10) in vec4 placeZ;

#ifdef SKINNED
uniform vec4 bones[3 * 40];
#endif

out vec3 surfacePosition;
out vec3 surfaceNormal;
out vec4 surfaceColor;
out vec2 surfaceUV;
out vec4 surfaceFinish;

#ifdef MOVES
void Move(inout vec3 position, vec3 outward);
#endif

void main() {
    vec4 x = placeX, y = placeY, z = placeZ;
#ifdef SKINNED
    x = y = z = vec4(0.0);
    for (int i = 0; i < 4; ++i) {
        int bone = 3 * int(cornerBones[i]);
        x += bones[bone] * cornerWeights[i];
        y += bones[bone + 1] * cornerWeights[i];
        z += bones[bone + 2] * cornerWeights[i];
    }
#endif
    vec4 corner = vec4(cornerPosition, 1.0);
    vec3 position = vec3(dot(x, corner), dot(y, corner), dot(z, corner));
    // Normals take the inverse scale.
    vec3 stretch = x.xyz * x.xyz + y.xyz * y.xyz + z.xyz * z.xyz;
    vec3 normal = cornerNormal / stretch;
#ifdef MOVES
    vec3 outward = cornerOutward / stretch;
    Move(position, normalize(vec3(dot(x.xyz, outward), dot(y.xyz, outward), dot(z.xyz, outward))));
#endif
    surfacePosition = position;
    surfaceNormal = vec3(dot(x.xyz, normal), dot(y.xyz, normal), dot(z.xyz, normal));
    surfaceColor = cornerColor;
    surfaceUV = cornerUV;
    surfaceFinish = cornerFinish;
    gl_Position = toScreen * vec4(position, 1.0);
}
#else

struct SurfacePoint {
    vec4 color;
    vec3 position;
    vec3 normal;
    vec2 uv;
    float occlusion;
    float gloss;
    float glow;
    float dye;
};

in vec3 surfacePosition;
in vec3 surfaceNormal;
in vec4 surfaceColor;
in vec2 surfaceUV;
in vec4 surfaceFinish;
out vec4 pixel;

void Surface(inout SurfacePoint point);

#ifdef LIT
uniform sampler2DShadow shadowMap;
uniform sampler2D occlusionMap;

// The share of sunlight that reaches a point: percentage-closer filtering of the shadow map.
float Sunlight(vec3 position, vec3 normal) {
    if (sunDirection.w == 0.0) return 1.0;
    vec3 place = (toShadow * vec4(position + normal * shadowTexel.y * 2.0, 1.0)).xyz;
    float light = 0.0;
#ifdef SOFT
    float reach = 1.7 * shadowTexel.x;
    for (float y = -1.0; y <= 1.0; y += 1.0)
        for (float x = -1.0; x <= 1.0; x += 1.0) light += texture(shadowMap, place + vec3(x * reach, y * reach, 0.0));
    light /= 9.0;
#else
    light = texture(shadowMap, place);
#endif
    return mix(1.0, light, sunDirection.w);
}

// Tone mapping that keeps the hue of bright parts. The output has a gamma of 2.
vec3 ToneMap(vec3 light) { return sqrt(light * (1.0 + light * 0.16) / (1.0 + light * 0.55)); }

vec3 Light(SurfacePoint point) {
    vec3 normal = normalize(point.normal);
    vec3 toEye = eye.w > 0.5 ? -forward.xyz : normalize(eye.xyz - point.position);
    vec3 base = point.color.rgb * point.color.rgb;

    float occlusion = point.occlusion;
    if (viewport.w > 0.5) occlusion *= texture(occlusionMap, gl_FragCoord.xy * viewport.xy).r;
    vec3 ambient = mix(groundLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5) * occlusion;

    float facing = max(dot(normal, sunDirection.xyz), 0.0);
    vec3 sun = sunColor.rgb * (facing > 0.0 ? facing * Sunlight(point.position, normal) : 0.0);
    vec3 light = base * (ambient + sun);

    // A glazed surface mirrors the sun, and at its rim the room.
    float sharpness = exp2(3.0 + 7.0 * point.gloss);
    float shine = pow(max(dot(normal, normalize(sunDirection.xyz + toEye)), 0.0), sharpness);
    float rim = 1.0 - max(dot(normal, toEye), 0.0);
    rim *= rim;
    light += sun * shine * point.gloss * (0.2 + point.gloss) + ambient * rim * rim * point.gloss * 0.5;

    light = mix(light, base * 2.2, point.glow);
    return light;
}
#endif

void main() {
    SurfacePoint point = SurfacePoint(surfaceColor, surfacePosition, surfaceNormal, surfaceUV, surfaceFinish.x,
                                      surfaceFinish.y, surfaceFinish.z, surfaceFinish.w);
    Surface(point);
#ifdef LIT
    vec3 light = Light(point);
    float distance = dot(point.position - eye.xyz, forward.xyz);
    float fog = clamp((distance - fogRange.x) * fogRange.y, 0.0, 1.0) * fogColor.a;
    point.color.rgb = ToneMap(mix(light, fogColor.rgb, fog));
#endif
    pixel = clamp(point.color, 0.0, 1.0);
}
#endif
