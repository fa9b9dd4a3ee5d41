// A weapon in the studio: its rarity shines in a gem at the guard, along the edge and in a sweep.
#pragma name "ZARN/CsWeapon"
#include "ZARN_Shaders/weapon_steel.inc"

property sampler2D _EmisTex;
property vec4 _GlowColor = (1, 1, 1, 1);
property vec4 _Axis = (0, 1, 0, 0);
property float _Len = 1;
property float _Gem = 0;
property float _Edge = 0;
property float _Sweep = 0;

#ifdef VERTEX
void main() { PlaceSteel(vec3(0.0), _Axis.xyz * _Len); }
#endif

#ifdef FRAGMENT
float Band(float centre) { return exp(-(vAlong - centre) * (vAlong - centre) * 200.0); }

void main() {
    float gem = _Gem * Band(0.12) * texture(_EmisTex, vUv).r;
    float sweep = _Sweep * Band(fract(GameTime() * 0.35) * 1.8 - 0.3);
    float edge = _Edge * (0.2 + 0.6 * vRim) * step(0.12, vAlong);
    outColor = vec4(SteelColor() + _GlowColor.rgb * 0.35 * (gem + sweep + edge), 1.0);
}
#endif
