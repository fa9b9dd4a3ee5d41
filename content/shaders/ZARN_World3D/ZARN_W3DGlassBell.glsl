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
VARYING float vGloss;

#ifdef VERTEX
void main() {
    vec3 place = RelativePosition();
    gl_Position = ToClip(place);
    vUv = aUv;
    vColor = VertexColor();
    vec3 normal = WorldNormal();
    vec3 viewer = TowardsViewer(place);
    vEdge = pow(max(1.0 - abs(dot(normal, viewer)), 0.0), _RimPow);
    // Light from over the viewer's left shoulder, drawn out along the wall as on polished metal
    vec3 halfway = normalize(viewer + vec3(-0.8, 0.4, 0.0));
    float turned = dot(normalize(normal.xz + 1e-4), normalize(halfway.xz + 1e-4));
    vGloss = pow(max(turned, 0.0), 24.0);
}
#endif

#ifdef FRAGMENT
void main() {
    vec4 color = texture(_MainTex, vUv) * vColor;
    // Dark glass would only dirty what is behind it: it takes the colour of its rim.
    vec3 glass = color.rgb + 0.6 * _RimCol.rgb;
    float solid = min(mix(_Body, 1.0, vEdge) + 0.45 * vGloss + 0.35 * _Flash, 1.0);
    outColor = vec4(glass + _RimCol.rgb * (vEdge + 0.4 * vGloss + 0.5 * _Flash), color.a * solid);
}
#endif
