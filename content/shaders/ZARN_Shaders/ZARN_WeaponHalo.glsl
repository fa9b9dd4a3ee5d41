// The halo that tells a weapon's rarity on the gear screen.
#pragma name "ZARN/WeaponHalo"
#include "ZARN_Shaders/weapon_shell.inc"

property vec4 _GlowColor = (1, 1, 1, 1);
property vec4 _Axis = (0, 1, 0, 0);
property float _Len = 1;
property float _Thick = 0.01;
property float _Intensity = 1;
property float _Sweep = 0;

#ifdef VERTEX
void main() { PlaceShell(_Axis.xyz, _Len, _Thick * 2.0); }
#endif

#ifdef FRAGMENT
void main() {
    outColor = ShellColor(_GlowColor.rgb, sqrt(_Intensity) * (0.9 + _Sweep * Sweep(GameTime() * 0.35)));
}
#endif
