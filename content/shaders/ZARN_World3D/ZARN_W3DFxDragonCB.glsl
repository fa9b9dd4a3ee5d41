// A dragon of fire: lit from within, with a bright edge.
#pragma name "ZARN/W3DFxDragonCB"
#pragma queue Transparent
#pragma blend SrcAlpha OneMinusSrcAlpha
#pragma cull Off
#include "Engine/common.inc"

property sampler2D _MainTex;
property float _Glow = 1;   // light of its own
property float _Rim = 0.8;  // how bright its edge is
property float _Fade = 1;
property float _Burst = 0;  // how near it is to bursting into flames

VARYING vec2 vUv;
VARYING vec3 vColor;
VARYING vec3 vFire;
VARYING float vHeight;

#ifdef VERTEX
const vec3 kEdge = vec3(1.0, 0.62, 0.2);
const vec3 kFlare = vec3(1.0, 0.8, 0.45);

void main() {
    vec3 place = RelativePosition();
    vec3 normal = WorldNormal();
    vec3 viewer = TowardsViewer(place);
    float facing = abs(dot(normal, viewer));
    float sun = max(dot(normal, normalize(viewer + vec3(-0.3, 1.0, 0.0))), 0.0);
    float edge = 1.0 - facing;
    gl_Position = ToClip(place);
    vUv = aUv;
    vHeight = ToWorld(place).y;
    vColor = VertexColor().rgb * (0.45 + 0.5 * sun + 0.35 * _Glow);
    vFire = kEdge * (_Rim * 0.5 * edge * edge) + kFlare * _Burst;
}
#endif

#ifdef FRAGMENT
void main() {
    outColor = vec4(texture(_MainTex, vUv).rgb * vColor + vFire, _Fade);
    // It is drawn over the ground, and may still be halfway out of it.
    if (vHeight < 0.0) discard;
}
#endif
