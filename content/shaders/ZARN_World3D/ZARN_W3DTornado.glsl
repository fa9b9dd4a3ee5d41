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
property float _Freq = 7;                     // how many streaks there are
property float _SpinU = 1;                    // turns a second
property float _RiseV = 1;                    // how often each winds around it on its way up

VARYING vec2 vUv;
VARYING float vFade;
VARYING float vFacing;

#ifdef VERTEX
void main() {
    vec3 place = RelativePosition();
    gl_Position = ToClip(place);
    vFacing = abs(dot(WorldNormal(), TowardsViewer(place)));
    vUv = aUv;
    vFade = VertexColor().a;
}
#endif

#ifdef FRAGMENT
const float kTurn = 6.2831853;
const float kOpacity = 3.4;  // against a sunlit town
const float kMost = 0.6;     // whoever stands in it shows

void main() {
    float around = (vUv.x - GameTime() * _SpinU) * kTurn;
    // A few long ones wind round and round it, so that they never look like upright rays.
    float winding = around + vUv.y * kTurn * 2.6 * _RiseV;
    float streak = 0.5 + 0.5 * sin(floor(0.3 * _Freq) * winding + 0.8 * sin(2.0 * around));
    float tuft = 0.5 + 0.5 * sin(2.0 * around - vUv.y * 5.0 + 1.7 * sin(vUv.y * 11.0 - GameTime() * _RiseV));
    float wind = (0.15 + 1.1 * streak * streak * (0.45 + 0.55 * tuft)) * _Den;
    float ends = smoothstep(0.0, 0.08, vUv.y) * smoothstep(1.0, 0.75, vUv.y) *
                 smoothstep(0.0, 0.4, vFacing);
    float cover = kMost * (1.0 - exp(-wind * ends * vFade * kOpacity));
    outColor = vec4(mix(_Dust.rgb, _Wind.rgb, vUv.y), cover);
}
#endif
