// It does not fade as its alpha falls: noise eats it away.
#pragma name "ZARN/VfxErode"
#include "ZARN_Shaders/vfx_state.inc"

property sampler2D _Noise;

#ifdef FRAGMENT
const float kSoftness = 0.15;

void main() {
    vec4 texel = texture(_MainTex, vUv);
    float eaten = mix(1.0, -kSoftness, vColor.a);
    float left = smoothstep(eaten, eaten + kSoftness, texture(_Noise, vUv).r);
    outColor = vec4(texel.rgb * vColor.rgb, 1.0) * texel.a * left;
}
#endif
