// A texture times a colour, blended.
#pragma name "Sprites/Default"
#include "Engine/blended_state.inc"
#include "Engine/textured.inc"

#ifdef FRAGMENT
void main() {
    outColor = texture(_MainTex, vUv) * vColor;
}
#endif
