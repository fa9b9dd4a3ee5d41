// A thin, glassy thing: clear where it faces the viewer, and bright at its edge.
#pragma name "ZARN/W3DGlassBell"
#pragma queue Transparent
#pragma blend SrcAlpha OneMinusSrcAlpha
#pragma depth_write Off
#pragma cull Off
#include "Engine/common.inc"

property sampler2D _MainTex;
property vec4 _RimCol = (0.5, 0.24, 0.75, 1);
property float _Body = 0.55;   // how solid its middle is
property float _RimPow = 2.4;
property float _Flash = 0;     // 1 when it has just been struck

VARYING vec2 vUv;
VARYING vec4 vColor;
VARYING float vEdge;

#ifdef VERTEX
void main() {
    vec3 place = RelativePosition();
    gl_Position = ToClip(place);
    vUv = aUv;
    vColor = VertexColor();
    vEdge = pow(1.0 - abs(dot(WorldNormal(), TowardsViewer(place))), _RimPow);
}
#endif

#ifdef FRAGMENT
void main() {
    vec4 color = texture(_MainTex, vUv) * vColor;
    float solid = min(mix(_Body, 1.0, vEdge) + 0.35 * _Flash, 1.0);
    outColor = vec4(color.rgb + _RimCol.rgb * (vEdge + 0.5 * _Flash), color.a * solid);
}
#endif
