// A bird in the sky. White vertices take its first colour, black ones its second, and red ones show
// only on a kind with such a detail.
#pragma name "ZARN/W3DBird"
#pragma queue Opaque
#pragma tag RenderType Opaque
#pragma cull Off
#include "Engine/lighting.inc"

property vec4 _Color = (1, 1, 1, 1);
property vec4 _Color2 = (0, 0, 0, 1);
property float _Detail = 0;

uniform vec4 _W3DWeatherDimB;

VARYING vec3 vColor;

#ifdef VERTEX
const float kFastest = 32.0;  // the pace for a red of 1
const float kTurn = 6.2832;
const float kSwing = 6.0;  // height for each step away from the body
const vec3 kCrown = vec3(0.78, 0.14, 0.1);

void main() {
    // The renderer's colour holds the wings' pace, swing and phase.
    float beat = sin(GameTime() * aTint.r * kFastest + aTint.b * kTurn);
    vec3 point = aPosition;
    point.y += beat * aTint.g * kSwing * abs(point.x);

    vec3 color = mix(_Color2.rgb, _Color.rgb, aColor.g);
    color = mix(color, kCrown, _Detail * aColor.r * (1.0 - aColor.g));
    vec3 light = AmbientLight(WorldNormal()) + 0.5 * uLightColors[0].rgb;
    vColor = color * light * (1.0 - _W3DWeatherDimB.rgb);
    gl_Position = ToClip(ObjectToRelative(point));
}
#endif

#ifdef FRAGMENT
void main() { outColor = vec4(vColor, 1.0); }
#endif
