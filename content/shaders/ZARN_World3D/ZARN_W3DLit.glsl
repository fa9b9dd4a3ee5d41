// Buildings, walls, rocks and trunks: the vertices' colour over a pattern.
#pragma name "ZARN/W3DLit"
#pragma keywords _NORMALMAP
#pragma queue Opaque
#pragma tag RenderType Opaque
#include "ZARN_World3D/town_surface.inc"

property vec4 _Tint = (1, 1, 1, 1);
property sampler2D _BumpMap = normal;

uniform vec4 _W3DWeatherDimB;
uniform vec4 _W3DWeatherDim;

#ifdef _NORMALMAP
VARYING vec3 vNormal;
VARYING vec3 vPosition;
#endif

#ifdef VERTEX
const vec3 kLamplight = vec3(1.0, 0.69, 0.32);

// Windows, lanterns and flames show their lamps by night and in rain: fully at an alpha of a half.
vec3 Lamp() {
    float dark = smoothstep(0.1, 0.3, _W3DWeatherDim.r) * (1.0 - _Burn);
    return kLamplight * (2.0 * (1.0 - aColor.a) * dark);
}

void main() {
    vec3 relative = RelativePosition();
    vec3 normal = WorldNormal();
    ShadeVertex(relative, normal, (VertexColor() * _Color * _Tint).rgb, _W3DWeatherDimB);
    vColor = max(vColor, Lamp());
#ifdef _NORMALMAP
    vNormal = normal;
    vPosition = relative;
#endif
}
#endif

#ifdef FRAGMENT
void main() {
    vec3 color = texture(_MainTex, vUv).rgb * vColor;
#ifdef _NORMALMAP
    // The relief only adds to, or takes from, the light that the vertices gave.
    vec3 normal = normalize(vNormal);
    vec3 bumped = BumpedNormal(normal, vPosition, vUv, texture(_BumpMap, vUv).rgb, 1.0);
    color *= (DirectionalLight(bumped) + 0.6) / (DirectionalLight(normal) + 0.6);
#endif
    if (IsSeenThrough()) discard;
    outColor = vec4(color + vCover, 1.0);
}
#endif
