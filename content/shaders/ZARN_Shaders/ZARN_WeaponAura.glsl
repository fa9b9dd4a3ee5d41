// The flame round the modular hero's best sabre, which swells with the weapon's energy.
#pragma name "ZARN/WeaponAura"
#include "ZARN_Shaders/weapon_shell.inc"

property vec4 _AuraColor = (1, 0.66, 0.18, 1);
property float _Aura = 1;
property float _Level = 0;
property float _Speed = 0.9;
property float _Burst = 0;

#ifdef VERTEX
const float kSabreReach = 0.66;

void main() {
    float lick = sin(aPosition.y * 26.0 - GameTime() * _Speed * 7.0);
    PlaceShell(vec3(0.0, 1.0, 0.0), kSabreReach, (0.018 + 0.005 * lick) * (1.0 + _Level));
}
#endif

#ifdef FRAGMENT
void main() {
    float burst = _Burst * 0.6 * Sweep(GameTime() * _Speed * 0.5);
    outColor = ShellColor(_AuraColor.rgb, _Aura * (0.45 + 0.6 * _Level + burst));
}
#endif
