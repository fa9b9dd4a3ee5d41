// Develops the studio's picture. Its passes: the bright parts, a blur, and the finished picture.
#pragma name "Hidden/ZARN_CsTonemap"
#pragma depth_test Off
#pragma depth_write Off
#pragma cull Off
#include "Engine/blit.inc"

property sampler2D _Bloom;
property float _Exposure = 1;
property float _Threshold = 1.05;
property float _BloomK = 0.9;
property float _Sharp = 0.55;
property float _Lin = 0;  // 1 cuts highlights off instead of rolling them off
property float _Contrast = 1.06;
property vec4 _BgTop = (0.21, 0.2, 0.19, 1);
property vec4 _BgBot = (0.075, 0.07, 0.068, 1);

#ifdef FRAGMENT
// The mean of two opposite taps, so many texels out.
vec4 Pair(vec2 texels) {
    vec2 reach = SourceTexel() * texels;
    return (texture(_MainTex, vUv + reach) + texture(_MainTex, vUv - reach)) * 0.5;
}
#endif

#pragma pass
#ifdef FRAGMENT
void main() { outColor = vec4(max(Pair(vec2(1.0)).rgb * _Exposure - _Threshold, 0.0), 1.0); }
#endif

#pragma pass
#ifdef FRAGMENT
void main() { outColor = (Pair(vec2(1.0, 1.0)) + Pair(vec2(1.0, -1.0))) * 0.5; }
#endif

#pragma pass
#ifdef FRAGMENT
const float kKnee = 0.7;

void main() {
    vec4 here = texture(_MainTex, vUv);
    vec3 color = max(here.rgb + (here.rgb - Pair(vec2(1.5)).rgb) * _Sharp, 0.0) * _Exposure;
    color = max((color - 0.5 * here.a) * _Contrast + 0.5 * here.a, 0.0);
    vec3 over = max(color - kKnee, 0.0);
    color = mix(min(color, kKnee) + over / (1.0 + over / (1.0 - kKnee)), color, _Lin);
    color += mix(_BgBot.rgb, _BgTop.rgb, vUv.y) * (1.0 - min(here.a, 1.0));
    // Screened on, so that a white robe keeps its folds.
    vec3 bloom = min(texture(_Bloom, vUv).rgb * _BloomK, 1.0);
    outColor = vec4(color + bloom * max(1.0 - color, 0.0), 1.0);
}
#endif
