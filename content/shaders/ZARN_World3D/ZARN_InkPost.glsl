// Turns the graded picture into an ink painting: pale washes, dark outlines, paper and mist.
#pragma name "Hidden/ZARN_InkPost"
#pragma depth_test Off
#pragma depth_write Off
#pragma cull Off
#include "Engine/blit.inc"

property vec4 _Ink;  // how much of it; the strengths of lines, paper and mist

#ifdef FRAGMENT
const vec3 kLuma = vec3(0.3, 0.59, 0.11);
const vec3 kPaper = vec3(0.94, 0.9, 0.8);
const vec3 kInk = vec3(0.1, 0.09, 0.1);

float LumaAt(vec2 texels) {
    return dot(texture(_MainTex, vUv + texels * SourceTexel()).rgb, kLuma);
}

float Grain(vec2 pixel) {
    return fract(sin(dot(floor(pixel), vec2(12.9898, 78.233))) * 43758.5453);
}

void main() {
    vec3 color = texture(_MainTex, vUv).rgb;
    float luma = dot(color, kLuma);
    vec3 wash = mix(kInk, kPaper, smoothstep(0.05, 0.7, luma)) + (color - luma) * 0.35;

    float slope = length(vec2(LumaAt(vec2(1.5, 0.0)), LumaAt(vec2(0.0, 1.5))) - luma);
    wash = mix(wash, kInk, min(smoothstep(0.07, 0.25, slope) * _Ink.y, 1.0) * 0.8);
    wash = mix(wash, kPaper, smoothstep(0.55, 1.1, vUv.y) * _Ink.w);
    wash *= 1.0 - 0.07 * _Ink.z * Grain(gl_FragCoord.xy * vec2(0.3, 0.7));
    outColor = vec4(mix(color, wash, min(_Ink.x, 1.0)), 1.0);
}
#endif
