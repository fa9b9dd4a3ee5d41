// A solid thing in a skill effect. Its light always comes from over the camera's shoulder, and its
// renderer's colour tints and fades it.
#pragma name "ZARN/W3DFxLit"
#pragma queue Transparent
#pragma blend SrcAlpha OneMinusSrcAlpha
#include "Engine/common.inc"
#include "ZARN_World3D/skill_model.inc"

property sampler2D _MainTex;
property float _Glow = 0;                    // light of its own
property vec4 _GlowCol = (1, 1, 1, 1);
property vec4 _Rim = (1, 1, 1, 0);           // a light around its edge, and how strong it is
property float _Dis = 0;                     // how much of it has crumbled away
property float _Dust = 0;                    // metres over the ground in which dust hides its foot

VARYING vec2 vUv;
VARYING vec4 vColor;
VARYING vec3 vLight;
VARYING float vHeight;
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
    vHeight = ToWorld(place).y;
    vPlace = aPosition;
    vColor = VertexColor();
    // Faint, or a green thing turns into one flat patch of neon.
    vec3 glow = 0.3 * _GlowCol.rgb * _Glow;
    vLight = vec3(0.4 + 0.75 * sun) + glow + _Rim.rgb * (0.7 * _Rim.a * edge * edge * edge);
}
#endif

#ifdef FRAGMENT
// Uneven and soft, 0..1.
float Grain() {
    vec3 wave = sin(13.0 * vPlace + 2.0 * sin(11.0 * vPlace.zxy));
    return 0.5 + (wave.x + wave.y + wave.z) / 6.0;
}

void main() {
    outColor = texture(_MainTex, vUv) * vColor * vec4(vLight, 1.0);
    // It is drawn over the ground, and may still be halfway out of it.
    if (vHeight < 0.0) discard;
    if (_Dis > 0.0 && Grain() < _Dis) discard;
    if (_Dust > 0.0) {
        float clear = smoothstep(0.0, _Dust, vHeight);
        outColor = vec4(mix(vec3(0.5, 0.4, 0.28), outColor.rgb, clear), outColor.a * clear);
    }
}
#endif
