// Chips, sparks, dust and qi in a hero's room. In a battle they are a few pixels wide, where the
// soft dot that they show would leave only its middle: this fills it out towards its edge.
#pragma name "ZARN/RoomSpeck"
#include "Engine/blended_state.inc"
#include "Engine/textured.inc"

property float _Feather = 1;        // the share of its radius over which it fades
property vec4 _Rim = (1, 1, 1, 1);  // tints its edge
property float _Heat = 0;           // whitens its middle, unless it is as thin as dust
property float _Pointed = 0;        // 1 cuts it to a splinter

#ifdef FRAGMENT
void main() {
    // The dot's alpha is the square of this.
    float inward = sqrt(texture(_MainTex, vUv).a);
    vec2 offCentre = abs(2.0 * vUv - 1.0);
    inward = mix(inward, 1.15 - offCentre.x - offCentre.y, _Pointed);
    vec3 color = vColor.rgb * mix(_Rim.rgb, vec3(1.0), smoothstep(0.15, 0.5, inward));
    color = mix(color, vec3(1.0), _Heat * vColor.a * smoothstep(0.3, 0.8, inward));
    outColor = vec4(color, vColor.a * smoothstep(0.0, _Feather, inward));
}
#endif
