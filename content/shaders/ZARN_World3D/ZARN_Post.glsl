// The 3D view's grade. The first three passes make the bloom, and each of the others the picture:
// the last one with a flash and a film's effects.
#pragma name "Hidden/ZARN_Post"
#pragma depth_test Off
#pragma depth_write Off
#pragma cull Off
#include "Engine/blit.inc"

property sampler2D _Bloom;
property vec4 _Thresh;    // threshold, knee, strength of the bloom; reach of the first taps
property vec4 _Grade;     // contrast, saturation, exposure, warmth
property vec4 _Lift;      // a colour added to the shadows, and its strength
property vec4 _Gain;      // a tint of the highlights, and its strength
property vec4 _Haze;      // its colour and amount, towards the top of the picture
property vec4 _Vig;       // strength, the radius that stays clear, what is left of a flash
property vec4 _FlashCol;  // the flash, and its strength
property vec4 _Cine;      // the height of the bars, the push, and the point that it pushes to

const vec3 kLuma = vec3(0.3, 0.59, 0.11);
const float kUnderBar = 0.45;  // what is left of the light under a film bar
const float kSoftEdge = 0.35;  // of the bar's height

#ifdef FRAGMENT
// The mean of two opposite taps. Passes take turns with the diagonal, and so blur evenly.
vec3 Pair(vec2 texels) {
    vec2 reach = SourceTexel() * texels;
    return (texture(_MainTex, vUv + reach).rgb + texture(_MainTex, vUv - reach).rgb) * 0.5;
}

vec3 Graded(vec3 color) {
    color = min(color * _Grade.z, 1.0);
    float luma = dot(color, kLuma);
    color = mix(vec3(luma), color, _Grade.y);
    color = mix(color, color * color * (3.0 - 2.0 * color), _Grade.x * 0.6);
    color *= 1.0 + vec3(0.03, 0.0, -0.03) * _Grade.w;
    color += _Lift.rgb * (_Lift.w * (1.0 - luma));
    return color * mix(vec3(1.0), _Gain.rgb, _Gain.w * luma);
}

// What the source shows at `uv`, under the haze and the vignette of this place on the screen.
vec3 Picture(vec2 uv) {
    vec3 color = Graded(texture(_MainTex, uv).rgb + texture(_Bloom, uv).rgb * _Thresh.z);
    color = mix(color, _Haze.rgb, _Haze.w * 0.6 * vUv.y * vUv.y * vUv.y);

    vec2 offCentre = vUv - 0.5;
    float corner = (dot(offCentre, offCentre) * 2.0 - _Vig.y * _Vig.y) / (1.0 - _Vig.y * _Vig.y);
    return color * (1.0 - _Vig.x * clamp(corner, 0.0, 1.0));
}
#endif

#pragma pass
#ifdef FRAGMENT
void main() {
    vec3 color = _Thresh.w > 0.0 ? Pair(vec2(_Thresh.w * 0.5)) : texture(_MainTex, vUv).rgb;
    float peak = max(color.r, max(color.g, color.b));
    outColor = vec4(color * smoothstep(_Thresh.x - _Thresh.y, _Thresh.x + _Thresh.y, peak), 1.0);
}
#endif

#pragma pass
#ifdef FRAGMENT
void main() { outColor = vec4((Pair(vec2(1.0, 1.0)) + Pair(vec2(1.0, -1.0))) * 0.5, 1.0); }
#endif

#pragma pass
#pragma blend SrcAlpha OneMinusSrcAlpha
#ifdef FRAGMENT
// Mixed into the larger level and not added, which eight bits would soon cut off.
void main() { outColor = vec4(texture(_MainTex, vUv).rgb, 0.7); }
#endif

#pragma pass
#ifdef FRAGMENT
void main() { outColor = vec4(Picture(vUv), 1.0); }
#endif

#pragma pass
#ifdef FRAGMENT
void main() {
    vec3 color = Picture(mix(vUv, _Cine.zw, _Cine.y)) + _FlashCol.rgb * (_FlashCol.a * _Vig.z);
    // Soft only within its own height, so that a bar of none leaves no line at the edge.
    float intoBar = (abs(vUv.y - 0.5) - 0.5 + _Cine.x) / max(_Cine.x, 0.00001);
    outColor = vec4(color * mix(1.0, kUnderBar, smoothstep(0.0, kSoftEdge, intoBar)), 1.0);
}
#endif
