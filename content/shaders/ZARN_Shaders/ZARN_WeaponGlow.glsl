// The sheath of a sect's better weapons. Each element moves in a way of its own.
#pragma name "ZARN/WeaponGlow"
#include "ZARN_Shaders/weapon_shell.inc"

property vec4 _GlowColor = (1, 0.82, 0.3, 1);
property float _Mode = 0;  // metal, water, wood, fire, earth
property vec4 _Axis = (0, 1, 0, 0);
property float _Len = 1;
property float _Thick = 0.01;
property float _Intensity = 1;
property float _Speed = 1;
property float _Burst = 0;

#ifdef VERTEX
// Widened, or it would be under a pixel in battle.
void main() { PlaceShell(_Axis.xyz, _Len, _Thick * 3.0); }
#endif

#ifdef FRAGMENT
// Waves to the blade, and waves a second.
const vec2 kWaves[5] =
    vec2[](vec2(1.0, 0.8), vec2(3.0, 1.2), vec2(2.0, 0.5), vec2(5.0, 3.0), vec2(0.0, 0.5));

void main() {
    float time = GameTime() * _Speed;
    vec2 wave = kWaves[clamp(int(_Mode), 0, 4)];
    float ripple = 0.8 + 0.2 * sin(6.283 * (vAlong * wave.x - time * wave.y));
    outColor = ShellColor(_GlowColor.rgb, 1.4 * _Intensity * (ripple + _Burst * Sweep(time * 0.5)));
}
#endif
