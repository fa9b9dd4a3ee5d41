// A dragon of light: its colours glow, and its edge burns. Its renderer's colour fades it.
#pragma name "ZARN/W3DFxDragon"
#pragma queue Transparent
#pragma blend SrcAlpha OneMinusSrcAlpha
#include "Engine/common.inc"

property sampler2D _MainTex;

VARYING vec2 vUv;
VARYING vec4 vColor;
VARYING vec3 vFire;

#ifdef VERTEX
const vec3 kEdge = vec3(1.0, 0.66, 0.22);

void main() {
    vec3 place = RelativePosition();
    vec3 normal = WorldNormal();
    vec3 viewer = TowardsViewer(place);
    float edge = 1.0 - abs(dot(normal, viewer));
    float sun = max(dot(normal, normalize(viewer + vec3(-0.3, 1.0, 0.0))), 0.0);
    gl_Position = ToClip(place);
    vUv = aUv;
    vColor = VertexColor() * vec4(vec3(0.6 + 0.6 * sun), 1.0);
    vFire = kEdge * (0.5 * edge * edge);
}
#endif

#ifdef FRAGMENT
void main() {
    outColor = vec4(texture(_MainTex, vUv).rgb * vColor.rgb + vFire, vColor.a);
}
#endif
