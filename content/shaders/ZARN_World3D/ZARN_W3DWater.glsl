// A wave that runs over the ground. Its mesh has v from the wave's foot to its lip, and its
// vertices' colour says where there is water; its renderer's colour fades it.
#pragma name "ZARN/W3DWater"
#pragma queue Transparent
#pragma blend SrcAlpha OneMinusSrcAlpha
#pragma cull Off
#include "Engine/common.inc"

property sampler2D _MainTex;  // light where the water foams
property vec4 _Rim = (0.8, 0.96, 1, 0.6);  // the light that shines through, and how strong it is
property float _Foam = 0.8;
property float _Scroll = 0;  // how far the water has run up the wave, in pictures
property float _Dis = 0;     // how much of it has broken up

VARYING vec2 vUv;
VARYING vec4 vColor;
VARYING vec3 vLight;
VARYING float vHeight;

#ifdef VERTEX
void main() {
    vec3 place = RelativePosition();
    vec3 normal = WorldNormal();
    vec3 viewer = TowardsViewer(place);
    float facing = abs(dot(normal, viewer));
    float edge = 1.0 - facing;
    gl_Position = ToClip(place);
    vUv = aUv;
    vHeight = ToWorld(place).y;
    vColor = VertexColor();
    vLight = vec3(0.6 + 0.5 * facing) + _Rim.rgb * (_Rim.a * edge * edge);
}
#endif

#ifdef FRAGMENT
const vec3 kDeep = vec3(0.1, 0.38, 0.62);
const vec3 kShallow = vec3(0.42, 0.76, 0.92);
const vec3 kWhite = vec3(0.96, 1.0, 1.0);

void main() {
    // The water is drawn out as it climbs, and turns to foam at the lip.
    float streak = texture(_MainTex, vec2(vUv.x, 0.35 * vUv.y - 0.5 * _Scroll)).r;
    float drops = texture(_MainTex, vec2(2.0, 1.6) * vUv - vec2(0.1, _Scroll)).r;
    // It is drawn over the ground, which its foot sinks into.
    if (vHeight < 0.0) discard;
    float lip = smoothstep(0.35, 1.0, vUv.y);
    float foam = smoothstep(0.62 - 0.3 * lip, 0.85 - 0.2 * lip, 0.6 * streak + 0.4 * drops) * _Foam;
    vec3 water = mix(kDeep, kShallow, clamp(0.9 * vUv.y + 0.9 * (streak - 0.5), 0.0, 1.0));
    float whole = smoothstep(_Dis - 0.15, _Dis + 0.05, max(streak, drops) + 0.02);
    outColor = vec4(mix(water, kWhite, min(foam, 1.0)) * vLight * vColor.rgb,
                    vColor.a * whole * (0.72 + 0.28 * max(foam, lip)));
}
#endif
