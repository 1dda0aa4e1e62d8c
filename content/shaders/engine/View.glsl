// The uniforms of the current view, shared by all programs. The order is that of ViewValues in CameraDrawing.cpp.
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp sampler2DShadow;

layout(std140) uniform View {
    mat4 toScreen;
    mat4 toShadow;
    vec4 eye;           // w: 1 when all lines of sight are parallel
    vec4 forward;
    vec4 sunDirection;  // towards the sun; w: how dark its shadows are
    vec4 sunColor;
    vec4 skyLight;
    vec4 groundLight;
    vec4 fogColor;      // a: 0 without fog
    vec4 fogRange;      // start, 1 / length
    vec4 viewport;      // 1 / width, 1 / height, seconds, 1 with ambient occlusion
    vec4 shadowTexel;   // its size in the shadow map and in the world
    vec4 depthTerms;    // how a depth is turned back into a distance
    vec4 halfView;      // half the width and height that can be seen at distance 1
};
