// A solid thing that glows with heat, most in its hollows and around its edge. Its renderer's
// colour tints and fades it.
#pragma name "ZARN/W3DFxMeteor"
#pragma queue Transparent
#pragma blend SrcAlpha OneMinusSrcAlpha
#include "Engine/common.inc"
#include "ZARN_World3D/skill_model.inc"

property sampler2D _MainTex;
property vec4 _Tint = (0.9, 0.2, 0.08, 1);  // of the heat
property float _Heat = 0;                   // 1 while it burns
property float _Glow = 0.15;                // how much of it the heat reaches
property float _Rim = 0.6;                  // and how much its edge

VARYING vec2 vUv;
VARYING vec4 vColor;
VARYING vec3 vHeat;
VARYING vec3 vPlace;

#ifdef VERTEX
void main() {
    vec3 place = RelativePosition();
    vec3 normal = WorldNormal();
    vec3 viewer = TowardsViewer(place);
    float edge = 1.0 - max(dot(normal, viewer), 0.0);
    float sun = ShoulderLight(normal, viewer);
    gl_Position = ToClip(place);
    vUv = aUv;
    vPlace = aPosition;
    vColor = VertexColor() * vec4(vec3(0.4 + 0.75 * sun), 1.0);
    vHeat = _Tint.rgb * (_Heat * _Rim * edge * edge);
}
#endif

#ifdef FRAGMENT
void main() {
    vec3 wave = sin(9.0 * vPlace + 2.0 * sin(7.0 * vPlace.yzx));
    float vein = 1.0 - abs(wave.x + wave.y + wave.z) / 1.5;
    vec3 fire = (_Tint.rgb + vec3(0.5, 0.35, 0.1) * vein) * (_Heat * _Glow * max(vein, 0.15));
    vec4 color = texture(_MainTex, vUv) * vColor;
    outColor = vec4(color.rgb + vHeat + fire, color.a);
}
#endif
