// Solid things: blades, ice, smoke.
#pragma name "ZARN/VfxAlpha"
#include "ZARN_Shaders/vfx_state.inc"

#ifdef FRAGMENT
// The painted greys would make ice and steel look like slate.
const float kGreyGain = 1.3;

void main() {
    vec4 texel = texture(_MainTex, vUv);
    float brightest = max(texel.r, max(texel.g, texel.b));
    vec3 lit = texel.rgb * min(kGreyGain, 1.0 / max(brightest, 0.01));
    outColor = vec4(lit * vColor.rgb, 1.0) * Lifted(texel.a * vColor.a);
}
#endif
