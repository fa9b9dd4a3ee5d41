// Cloth on a pole: its texture runs away from the pole, and waves run along it.
#pragma name "ZARN/W3DFlag"
#pragma queue Opaque
#pragma tag RenderType Opaque
#pragma cull Off
#include "ZARN_World3D/town_surface.inc"

uniform vec4 _W3DWeatherDimB;
uniform vec4 _W3DFlag;  // how far it strays, how fast, and how level it streams

#ifdef VERTEX
const float kWaves = 7.0;
const float kTurn = 6.2832;

// The cloth hangs in the model's y-z plane. Its renderer's alpha sets it apart from the others.
vec3 Fluttering(vec3 point) {
    float away = aUv.x;
    float wave = sin(kWaves * away + point.y * 2.0 - GameTime() * _W3DFlag.y + aTint.a * kTurn);
    point.x += _W3DFlag.x * 1.6 * away * wave;
    point.y -= (1.0 - _W3DFlag.z) * 0.45 * away * away;
    return point;
}

void main() {
    vec3 relative = ObjectToRelative(Fluttering(aPosition));
    vec3 normal = normalize(WorldNormal() + vec3(0.0, 0.35, 0.0));  // too steep for snow
    ShadeVertex(relative, normal, aColor.rgb * _Color.rgb, _W3DWeatherDimB);
}
#endif

#ifdef FRAGMENT
void main() {
    outColor = vec4(texture(_MainTex, vUv).rgb * vColor + vCover, 1.0);
    if (IsSeenThrough()) discard;
}
#endif
