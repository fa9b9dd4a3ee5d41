// A blade with light flowing along it, from the guard up to `_Front`.
#pragma name "ZARN/WeaponEnergy"
#include "ZARN_Shaders/weapon_steel.inc"

property sampler2D _EnergyMask;
property vec4 _AxisO = (0, 0, 0, 0);
property vec4 _AxisT = (0, 1, 0, 0);
property vec4 _EnergyColor = (1, 0.72, 0.3, 1);
property vec4 _HotColor = (1, 0.95, 0.8, 1);
property float _Idle = 0;
property float _Flow = 0;
property float _Level = 0;
property float _Front = 1.2;
property float _EdgeHot = 0;
property float _Boost = 2.2;

#ifdef VERTEX
void main() { PlaceSteel(_AxisO.xyz, _AxisT.xyz); }
#endif

#ifdef FRAGMENT
void main() {
    // The axis starts at the pommel, and the hilt stays dark.
    float blade = smoothstep(0.22, 0.3, vAlong) * texture(_EnergyMask, vUv).r;
    float wave = pow(max(0.5 + 0.5 * sin(vAlong * 14.0 - GameTime() * 4.0), 0.0), 3.0);
    float reached = 1.0 - smoothstep(_Front - 0.15, _Front, vAlong);
    float energy = 0.25 * _Boost * (_Idle + _Flow * wave * 0.6 + _Level * reached * (1.0 + wave));
    vec3 glow = _EnergyColor.rgb * energy + _HotColor.rgb * _EdgeHot * (0.3 + 0.7 * vRim);
    outColor = vec4(SteelColor() + glow * blade, 1.0);
}
#endif
