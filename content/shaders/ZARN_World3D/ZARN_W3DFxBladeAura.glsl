// A shell of light around an enhanced weapon, with waves that run from its hilt to its point.
#pragma name "ZARN/W3DFxBladeAura"
#pragma queue Transparent
#pragma blend One OneMinusSrcAlpha
#pragma depth_write Off
#include "Engine/common.inc"

property vec4 _Color = (1, 1, 1, 1);
property float _Intensity = 1;
property float _Pulse = 0;  // 1 in a full swing
property float _Fire = 0;
// In the mesh's space: the way the blade runs, where its hilt and point lie on that, and the
// shell's thickness.
property vec4 _Axis = (0, 1, 0, 0);
property vec4 _AxisRange = (0, 1, 0, 0);
property float _Inflate = 0.01;

VARYING float vAlong;
VARYING float vRim;

#ifdef VERTEX
void main() {
    float span = _AxisRange.y - _AxisRange.x;
    vAlong = (dot(aPosition, _Axis.xyz) - _AxisRange.x) / (abs(span) > 1e-5 ? span : 1.0);
    float swell = _Inflate * (0.5 + 0.3 * _Intensity + 0.3 * _Pulse);
    vec3 place = ObjectToRelative(Skin(vec4(aPosition + aNormal * swell, 1.0)));
    vRim = 1.0 - abs(dot(WorldNormal(), TowardsViewer(place)));
    gl_Position = ToClip(place);
}
#endif

#ifdef FRAGMENT
const vec3 kFlame = vec3(1.0, 0.5, 0.1);
const float kCover = 0.7;  // of the steel, so that the hue shows on a bright blade too

void main() {
    float wave = 0.5 + 0.5 * sin(vAlong * 9.0 - GameTime() * 5.0);
    float flicker = 0.5 + 0.5 * sin(vAlong * 23.0 - GameTime() * 13.0 + 3.0 * wave);
    vec3 hue = mix(_Color.rgb, kFlame, _Fire * smoothstep(0.5, 1.2, vAlong * 0.7 + flicker * 0.6));
    float light = _Intensity * (0.2 + 0.3 * vRim + 0.25 * wave + 0.2 * _Pulse);
    light = min(light * mix(0.35, 1.0, smoothstep(0.15, 0.75, vAlong)), 0.95);
    outColor = vec4(hue, kCover) * light;
}
#endif
