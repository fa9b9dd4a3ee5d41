// Mist and smoke in the light of an effect: they hide less than they show.
#pragma name "ZARN/W3DFxAlpha"
#pragma queue Transparent
#pragma blend One OneMinusSrcAlpha
#pragma depth_write Off
#pragma cull Off
#include "Engine/textured.inc"

#ifdef FRAGMENT
const float kCover = 0.8;

void main() {
    vec4 color = texture(_MainTex, vUv) * vColor;
    outColor = vec4(color.rgb, kCover) * color.a;
}
#endif
