// Shows a filmed hero, whose picture has its alpha multiplied in, so that a glow stays a glow.
#pragma name "ZARN/RTPremul"
#include "ZARN_Shaders/vfx_state.inc"

property float _Fade = 1;

#ifdef FRAGMENT
void main() {
    outColor = texture(_MainTex, vUv) * vec4(vColor.rgb, 1.0) * min(vColor.a, _Fade);
}
#endif
