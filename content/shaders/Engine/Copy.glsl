// A blit that changes nothing.
#include "Engine/blit.inc"

#ifdef FRAGMENT
void main() {
    outColor = texture(_MainTex, vUv);
}
#endif
