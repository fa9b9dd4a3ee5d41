// The ribbon of an enhanced weapon. Its u runs from the tail to the blade, its v from the inner
// edge to the outer.
#pragma name "ZARN/W3DFxSlash"
#pragma queue Transparent
#pragma blend One OneMinusSrcAlpha
#pragma depth_write Off
#pragma cull Off
#include "Engine/textured.inc"

property float _Boost = 1;
property float _Core = 0.32;    // how white its outer edge burns
property float _Streak = 0.45;  // how deeply it is combed
property float _Fire = 0;
property float _Speed = 3;

#ifdef FRAGMENT
const vec3 kFlame = vec3(1.0, 0.42, 0.06);
const float kCover = 0.75;  // of the scene, so that it keeps its hue over grass

void main() {
    float drift = vUv.x * 2.0 + GameTime() * _Speed;
    float comb = 0.5 + 0.3 * sin(vUv.y * 31.0 + sin(drift)) + 0.2 * sin(vUv.y * 73.0 - drift);
    // It narrows toward its tail, as a crescent does.
    float inner = 0.75 * (1.0 - vUv.x) * (1.0 - vUv.x);
    float body = smoothstep(inner, 0.9, vUv.y) * (1.0 - smoothstep(0.92, 1.0, vUv.y));
    body *= smoothstep(0.05, 0.6, vUv.x);
    float core = _Core * smoothstep(0.65, 0.9, vUv.y);
    float alpha = body * mix(1.0, comb, _Streak * (1.0 - 2.0 * core)) * vColor.a * _Boost;
    vec3 hue = mix(vColor.rgb, kFlame, _Fire * smoothstep(0.15, 0.75, 1.0 - vUv.x * comb));
    outColor = vec4(hue + core, kCover) * min(alpha, 1.0);
}
#endif
