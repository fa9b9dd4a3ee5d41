// The standard lit surface: a colour map, metal and gloss, an optional normal map, and a glow.
#pragma name "Engine/Lit"
#pragma keywords _NORMALMAP _METALLICGLOSSMAP _CUTOUT
#include "Engine/opaque_state.inc"
#include "Engine/lighting.inc"

property sampler2D _MainTex;
property vec4 _MainTex_ST = (1, 1, 0, 0);
property vec4 _Color = (1, 1, 1, 1);
property vec4 _EmissionColor = (0, 0, 0, 1);
property float _Metallic = 0;
property float _Glossiness = 0.2;
property sampler2D _MetallicGlossMap;  // metal in red, smoothness in alpha
property float _GlossMapScale = 1;
property sampler2D _BumpMap = normal;
property float _BumpScale = 1;
// No property: a material has one only when it is a cut-out.
uniform float _Cutoff;

VARYING vec2 vUv;
VARYING vec4 vColor;
VARYING vec3 vNormal;
VARYING vec3 vPosition;

#ifdef VERTEX
void main() {
    vPosition = RelativePosition();
    vNormal = WorldNormal();
    vUv = aUv * _MainTex_ST.xy + _MainTex_ST.zw;
    vColor = VertexColor() * _Color;
    gl_Position = ToClip(vPosition);
}
#endif

#ifdef FRAGMENT
void main() {
    vec4 base = texture(_MainTex, vUv) * vColor;
#ifdef _CUTOUT
    if (base.a < _Cutoff) discard;
#endif
    vec3 normal = normalize(gl_FrontFacing ? vNormal : -vNormal);
#ifdef _NORMALMAP
    normal = BumpedNormal(normal, vPosition, vUv, texture(_BumpMap, vUv).rgb, _BumpScale);
#endif
#ifdef _METALLICGLOSSMAP
    vec2 finish = texture(_MetallicGlossMap, vUv).ra * vec2(1.0, _GlossMapScale);
#else
    vec2 finish = vec2(_Metallic, _Glossiness);
#endif

    // Nothing is there to mirror, so metal keeps half of its diffuse light.
    vec3 direct = DirectionalLight(normal) + PointLight(vPosition, normal);
    vec3 diffuse = base.rgb * (AmbientLight(normal) + direct * (1.0 - 0.5 * finish.x));
    vec3 shine = mix(vec3(0.08), base.rgb, finish.x) * Highlight(vPosition, normal, finish.y);
    outColor = vec4(diffuse + shine + _EmissionColor.rgb, _DstBlend == 0.0 ? 1.0 : base.a);
}
#endif
