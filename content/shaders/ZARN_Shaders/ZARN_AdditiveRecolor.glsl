// Light in the renderer's colour, whatever the picture's own; its brightest parts stay white.
#pragma name "ZARN/AdditiveRecolor"
#include "ZARN_Shaders/vfx_state.inc"

#ifdef FRAGMENT
void main() {
    vec4 texel = texture(_MainTex, vUv);
    float brightest = max(texel.r, max(texel.g, texel.b));
    float white = min(texel.r, min(texel.g, texel.b));
    outColor = vec4(mix(vColor.rgb * brightest, vec3(1), white * white) * texel.a * vColor.a, 0);
}
#endif
