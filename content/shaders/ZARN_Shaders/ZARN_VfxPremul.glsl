// Fire: its bright parts shine through each other, and its soot hides what is behind.
#pragma name "ZARN/VfxPremul"
#include "ZARN_Shaders/vfx_state.inc"

property float _Boost = 1;

#ifdef FRAGMENT
void main() {
    vec4 color = texture(_MainTex, vUv) * vColor;
    outColor = vec4(color.rgb * _Boost, 1.0 - 0.25 * color.g) * color.a;
}
#endif
