// The standard lit surface: a colour map, metal and gloss, an optional normal map, and a glow.
// It is lit at its vertices, which on low-poly models looks the same and in software costs far
// less, unless a map or the keyword _PER_PIXEL asks for more. _MATTE takes the highlight away.
#pragma name "Engine/Lit"
#pragma keywords _NORMALMAP _METALLICGLOSSMAP _PER_PIXEL _CUTOUT _MATTE
#include "Engine/opaque_state.inc"
#include "Engine/shadow.inc"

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
uniform float _MainTex_MipBias;
uniform float _BumpMap_MipBias;

#if defined(_NORMALMAP) || defined(_METALLICGLOSSMAP) || defined(_PER_PIXEL)
#define LIT_PER_PIXEL
#endif

VARYING vec2 vUv;
VARYING vec4 vColor;
#ifdef LIT_PER_PIXEL
VARYING vec3 vNormal;
VARYING vec3 vPosition;
#else
VARYING vec3 vAdded;
#ifdef SHADOWED
VARYING vec3 vColorInShadow;
VARYING vec3 vAddedInShadow;
#endif
#endif

// The surface shows as its colour times `tinted`, plus `added`. Finish is metal and smoothness.
void Shade(vec3 position, vec3 normal, vec2 finish, out vec3 tinted, out vec3 added) {
    vec3 direct = DirectionalLight(normal) + PointLight(position, normal);
#ifdef _MATTE
    vec3 shine = vec3(0.0);
#else
    vec3 shine = Highlight(position, normal, finish.y);
#endif
    // Nothing is there to mirror, so metal keeps half of its diffuse light.
    tinted = AmbientLight(normal) + direct * (1.0 - 0.5 * finish.x) + shine * finish.x;
    added = shine * (0.08 * (1.0 - finish.x)) + _EmissionColor.rgb;
}

#ifdef VERTEX
void main() {
    vec3 position = RelativePosition();
    gl_Position = ToClip(position);
    vUv = aUv * _MainTex_ST.xy + _MainTex_ST.zw;
    vColor = VertexColor() * _Color;
    vec3 normal = WorldNormal();
#ifdef SHADOWED
    PlaceInShadowMap(position, normal);
#endif
#ifdef LIT_PER_PIXEL
    vPosition = position;
    vNormal = normal;
#else
    vec2 finish = vec2(_Metallic, _Glossiness);
    vec3 tinted;
    Shade(position, normal, finish, tinted, vAdded);
#ifdef SHADOWED
    EnterShadow(1.0);
    Shade(position, normal, finish, vColorInShadow, vAddedInShadow);
    vColorInShadow *= vColor.rgb;
#endif
    vColor.rgb *= tinted;
#endif
}
#endif

#ifdef FRAGMENT
#ifdef LIT_PER_PIXEL
vec3 Lit(vec3 texel) {
    vec3 normal = normalize(vNormal);
#ifdef _NORMALMAP
    vec3 bump = texture(_BumpMap, vUv, _BumpMap_MipBias).rgb;
    normal = BumpedNormal(normal, vPosition, vUv, bump, _BumpScale);
#endif
#ifdef _METALLICGLOSSMAP
    vec2 finish = texture(_MetallicGlossMap, vUv).ra * vec2(1.0, _GlossMapScale);
#else
    vec2 finish = vec2(_Metallic, _Glossiness);
#endif
#ifdef SHADOWED
    EnterShadow(ShadowDepth());
#endif
    vec3 tinted;
    vec3 added;
    Shade(vPosition, normal, finish, tinted, added);
    return texel * vColor.rgb * tinted + added;
}
#elif defined(SHADOWED)
vec3 Lit(vec3 texel) {
    return mix(texel * vColor.rgb + vAdded, texel * vColorInShadow + vAddedInShadow, ShadowDepth());
}
#else
vec3 Lit(vec3 texel) { return texel * vColor.rgb + vAdded; }
#endif

void main() {
    vec4 texel = texture(_MainTex, vUv, _MainTex_MipBias);
    float alpha = texel.a * vColor.a;
#ifdef _CUTOUT
    if (alpha < _Cutoff) discard;
#endif
    outColor = vec4(Lit(texel.rgb), _DstBlend == 0.0 ? 1.0 : alpha);
}
#endif
