// An apparition: a solid shape of light, clearer in its middle than at its edge. Its renderer's
// colour tints and fades it.
#pragma name "ZARN/W3DFxPhantom"
#pragma queue Transparent
#pragma blend SrcAlpha OneMinusSrcAlpha
#include "Engine/common.inc"
#include "ZARN_World3D/skill_model.inc"

property sampler2D _MainTex;
property float _Burst = 0;  // how much it flares up

VARYING vec2 vUv;
VARYING vec4 vColor;
VARYING vec4 vGleam;  // light of its own, and how solid it is there
VARYING float vHeight;

#ifdef VERTEX
void main() {
    vec3 place = RelativePosition();
    vec3 normal = WorldNormal();
    vec3 viewer = TowardsViewer(place);
    float edge = 1.0 - abs(dot(normal, viewer));
    float sun = ShoulderLight(normal, viewer);
    gl_Position = ToClip(place);
    vUv = aUv;
    vHeight = ToWorld(place).y;
    vColor = VertexColor() * vec4(vec3(0.45 + 0.95 * sun), 1.0);
    vGleam = vec4(mix(aTint.rgb, vec3(1.0), 0.25) * (0.7 * edge * edge + _Burst),
                  mix(0.62, 1.0, edge) + _Burst);
}
#endif

#ifdef FRAGMENT
void main() {
    vec4 color = texture(_MainTex, vUv) * vColor;
    // It is drawn over the ground, and may still be halfway out of it.
    if (vHeight < 0.0) discard;
    outColor = vec4(color.rgb + vGleam.rgb, color.a * min(vGleam.a, 1.0));
}
#endif
