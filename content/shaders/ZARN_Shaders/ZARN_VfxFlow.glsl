// Energy that streams along a mask, from its edge colour to its hot one.
#pragma name "ZARN/VfxFlow"
#include "ZARN_Shaders/vfx_state.inc"

property sampler2D _Noise;
property vec4 _ColH = (1, 1, 1, 1);
property vec4 _ColM = (0.7, 0.7, 0.7, 1);
property vec4 _ColE = (0.4, 0.4, 0.4, 1);
property vec4 _Tile = (1, 1, 0, 0);
property float _Speed = 1;
property float _Boost = 1;
property float _Opa = 1;

#ifdef FRAGMENT
void main() {
    float stream = texture(_Noise, vUv * _Tile.xy - vec2(GameTime() * _Speed, 0)).r;
    float heat = clamp(texture(_MainTex, vUv).a * (0.4 + stream), 0.0, 1.0);
    vec3 color = mix(mix(_ColE.rgb, _ColM.rgb, min(2.0 * heat, 1.0)), _ColH.rgb, heat * heat * heat);
    outColor = vec4(color * vColor.rgb * _Boost, _Opa) * heat * vColor.a;
}
#endif
