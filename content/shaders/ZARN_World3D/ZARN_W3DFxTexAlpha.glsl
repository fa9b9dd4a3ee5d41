// A see-through, unlit picture in the 3D world.
#pragma name "ZARN/W3DFxTexAlpha"
#include "Engine/blended_state.inc"
#include "Engine/textured.inc"

#ifdef FRAGMENT
void main() { outColor = texture(_MainTex, vUv) * vColor; }
#endif
