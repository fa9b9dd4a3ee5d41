// The cinematic look: a bright pass, one step of blur, and the composition.
#include "Engine/blit.inc"

property sampler2D _Bloom;
property vec4 _BlurDir;    // in texels
property vec4 _Focus;      // x and y in the viewport; z is the aspect
property vec4 _WorldRect;  // the world in view: corner and size
property vec4 _Shadow;
property vec4 _Mid;
property vec4 _High;
property float _Time2;
property float _Threshold;
property float _BloomK;
property float _Vignette;
property float _Contrast;
property float _Sat;
property float _FocusK;
property float _FocusR;
property float _CloudK;
property float _HazeK;

float Luma(vec3 color) { return dot(color, vec3(0.299, 0.587, 0.114)); }

// The mean of four samples around the pixel, so many texels out.
vec3 Around(float texels) {
    vec2 reach = SourceTexel() * texels;
    vec2 across = vec2(reach.x, -reach.y);
    return 0.25 * (texture(_MainTex, vUv + reach) + texture(_MainTex, vUv - reach) +
                   texture(_MainTex, vUv + across) + texture(_MainTex, vUv - across)).rgb;
}

#pragma pass
#ifdef FRAGMENT
void main() {
    vec3 color = Around(1.0);
    outColor = vec4(color * smoothstep(_Threshold - 0.1, _Threshold + 0.2, Luma(color)), 1.0);
}
#endif

#pragma pass
#ifdef FRAGMENT
// Nine Gaussian taps in five samples.
void main() {
    vec2 inner = _BlurDir.xy * SourceTexel() * 1.385;
    vec2 outer = _BlurDir.xy * SourceTexel() * 3.231;
    outColor = texture(_MainTex, vUv) * 0.228 +
               (texture(_MainTex, vUv + inner) + texture(_MainTex, vUv - inner)) * 0.316 +
               (texture(_MainTex, vUv + outer) + texture(_MainTex, vUv - outer)) * 0.070;
}
#endif

#pragma pass
#ifdef FRAGMENT
const vec3 kHaze = vec3(1.0, 0.92, 0.78);

// 0 in the sun and 1 under a cloud. Clouds lie on the world, so they move when the camera does.
float CloudShade() {
    vec2 at = (_WorldRect.xy + vUv * _WorldRect.zw) * vec2(0.35, 0.7) + _Time2 * vec2(0.05, 0.02);
    return smoothstep(0.1, 1.2, sin(at.x + 1.7 * sin(at.y * 0.6)) + sin(at.y + sin(at.x * 0.8)));
}

vec3 Grade(vec3 color) {
    float luma = Luma(color);
    vec3 tint = mix(mix(_Shadow.rgb, _Mid.rgb, smoothstep(0.0, 0.45, luma)), _High.rgb,
                    smoothstep(0.55, 1.0, luma));
    return (mix(vec3(luma), color, _Sat) * tint - 0.5) * _Contrast + 0.5;
}

void main() {
    float fromFocus = length((vUv - _Focus.xy) * vec2(_Focus.z, 1.0));
    float unfocused = smoothstep(_FocusR, _FocusR + 0.5, fromFocus);
    vec3 color = mix(texture(_MainTex, vUv).rgb, Around(1.5), min(unfocused * _FocusK * 3.0, 1.0));
    color *= (1.0 - 0.5 * _FocusK * unfocused) * (1.0 - 0.5 * _CloudK * CloudShade());
    color = mix(color, kHaze, 0.5 * _HazeK * smoothstep(0.55, 1.1, vUv.y));
    color = Grade(color + texture(_Bloom, vUv).rgb * _BloomK);
    outColor = vec4(color * (1.0 - _Vignette * smoothstep(0.35, 0.95, length(vUv - 0.5))), 1.0);
}
#endif
