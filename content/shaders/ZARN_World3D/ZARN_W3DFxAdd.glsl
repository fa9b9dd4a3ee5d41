// Light in the 3D world. It hides a little of the scene, so that it keeps its hue over grass.
#pragma name "ZARN/W3DFxAdd"
#pragma queue Transparent
#pragma blend One OneMinusSrcAlpha
#pragma depth_write Off
#pragma cull Off
#include "Engine/textured.inc"

property float _Boost = 1;
property float _Cover = 0.45;  // how much it hides where it is brightest

#ifdef FRAGMENT
void main() {
    vec4 color = texture(_MainTex, vUv) * vColor;
    float brightest = min(max(color.r, max(color.g, color.b)), 1.0);
    outColor = vec4(color.rgb * _Boost, _Cover * brightest) * color.a;
}
#endif
