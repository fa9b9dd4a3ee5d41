// A texture times a colour, solid.
#pragma name "Engine/Unlit"
#pragma keywords _CUTOUT
#include "Engine/opaque_state.inc"
#include "Engine/textured.inc"

uniform float _Cutoff;

#ifdef FRAGMENT
void main() {
    outColor = texture(_MainTex, vUv) * vColor;
#ifdef _CUTOUT
    if (outColor.a < _Cutoff) discard;
#endif
    if (_DstBlend == 0.0) outColor.a = 1.0;
}
#endif
