// It does not fade as its alpha falls: noise eats it away.
#pragma name "ZARN/VfxErode"
#include "ZARN_Shaders/vfx_state.inc"

property sampler2D _Noise;
property float _Soft = 0.15;
property float _NoiseScale = 1;

#ifdef FRAGMENT
void main() {
    vec4 texel = texture(_MainTex, vUv);
    float eaten = mix(1.0, -_Soft, vColor.a);
    float left = smoothstep(eaten, eaten + _Soft, texture(_Noise, vUv * _NoiseScale).r);
    outColor = vec4(texel.rgb * vColor.rgb, 1.0) * Lifted(texel.a) * left;
}
#endif
