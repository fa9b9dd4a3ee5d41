// Light. It hides a little of the scene, or over sunlit grass every colour would turn to lime.
#pragma name "ZARN/VfxAdd"
#include "ZARN_Shaders/vfx_state.inc"

property float _Boost = 1;

#ifdef FRAGMENT
const float kCover = 0.7;

void main() {
    vec4 color = texture(_MainTex, vUv) * vColor;
    float brightest = min(max(color.r, max(color.g, color.b)), 1.0);
    outColor = vec4(color.rgb * _Boost, kCover * brightest) * Lifted(color.a);
}
#endif
