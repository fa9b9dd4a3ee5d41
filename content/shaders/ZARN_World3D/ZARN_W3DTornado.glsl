// The wind of a twister: streaks that wind upward around its wall. Its mesh has u around and v
// upward, and its renderer's colour fades it.
#pragma name "ZARN/W3DTornado"
#pragma queue Transparent
#pragma blend SrcAlpha OneMinusSrcAlpha
#pragma depth_write Off
#pragma cull Off
#include "Engine/common.inc"

property vec4 _Dust = (0.72, 0.64, 0.52, 1);  // at the foot
property vec4 _Wind = (1, 1, 1, 1);           // at the top
property float _Den = 1;                      // how closely the streaks cover the wall
property float _Freq = 7;                     // streaks around it
property float _SpinU = 1;                    // turns a second
property float _RiseV = 1;                    // how steeply they climb

VARYING vec2 vUv;
VARYING float vFade;

#ifdef VERTEX
void main() {
    gl_Position = ClipPosition();
    vUv = aUv;
    vFade = VertexColor().a;
}
#endif

#ifdef FRAGMENT
const float kTurn = 6.2831853;
const float kOpacity = 2.4;  // against a sunlit town

void main() {
    float around = (vUv.x - GameTime() * _SpinU) * kTurn;
    float streak = sin(floor(_Freq) * around + vUv.y * 9.0 * _RiseV);
    float tuft = sin(2.0 * around - vUv.y * 5.0 + 1.7 * sin(vUv.y * 11.0 - GameTime() * _RiseV));
    float wind = clamp(0.5 + 0.35 * streak + 0.3 * tuft, 0.0, 1.0) * _Den;
    float ends = smoothstep(0.0, 0.08, vUv.y) * smoothstep(1.0, 0.75, vUv.y);
    outColor = vec4(mix(_Dust.rgb, _Wind.rgb, vUv.y), min(wind * ends * vFade * kOpacity, 1.0));
}
#endif
