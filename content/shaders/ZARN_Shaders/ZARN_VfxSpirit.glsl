// A grey picture turned into living flame: its brightness flickers, and picks from a ramp.
#pragma name "ZARN/VfxSpirit"
#include "ZARN_Shaders/vfx_state.inc"

property sampler2D _Noise;
property vec4 _R0 = (0, 0, 0, 1);
property vec4 _R1 = (0.33, 0.33, 0.33, 1);
property vec4 _R2 = (0.67, 0.67, 0.67, 1);
property vec4 _R3 = (1, 1, 1, 1);
property float _Blur = 0;
property float _Boost = 1;
property float _Flick = 0;
property float _Speed = 1;

#ifdef FRAGMENT
// Brightness times alpha, and alpha.
vec2 Tap(vec2 uv) {
    vec4 texel = texture(_MainTex, uv);
    return vec2(texel.r, 1.0) * texel.a;
}

vec2 Blurred() {
    vec2 sum = Tap(vUv);
    if (_Blur <= 0.0) {
        return sum;
    }
    vec2 reach = 2.0 * _Blur / vec2(textureSize(_MainTex, 0));
    for (float turn = 0.0; turn < 6.0; turn += 0.7854) {
        sum += Tap(vUv + reach * vec2(cos(turn), sin(turn)));
    }
    return sum / 9.0;
}

vec3 Ramp(float heat) {
    vec3 steps = clamp(3.0 * heat - vec3(0, 1, 2), 0.0, 1.0);
    return mix(mix(mix(_R0.rgb, _R1.rgb, steps.x), _R2.rgb, steps.y), _R3.rgb, steps.z);
}

void main() {
    vec2 picture = Blurred();
    float flicker = texture(_Noise, vUv * 0.6 - vec2(GameTime() * _Speed * 0.5, 0)).r - 0.5;
    float heat = picture.x / max(picture.y, 0.001) + flicker * _Flick;
    outColor = vec4(Ramp(heat) * vColor.rgb * _Boost, 1.0) * picture.y * vColor.a;
}
#endif
