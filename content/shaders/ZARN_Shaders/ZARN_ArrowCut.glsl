// A picture cut out of a card, seen from both sides.
#pragma name "ZARN/ArrowCut"
#pragma tag RenderType Opaque
#pragma cull Off
#include "Engine/textured.inc"

property float _Cutoff = 0.5;

#ifdef FRAGMENT
void main() {
    vec4 color = texture(_MainTex, vUv) * vColor;
    if (color.a < _Cutoff) discard;
    outColor = vec4(color.rgb, 1.0);
}
#endif
