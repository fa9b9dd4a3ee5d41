// Turns a picture into an apparition of gold, which fills from the ground up and burns away.
#pragma name "ZARN/DharmaV2"
#include "ZARN_Shaders/vfx_state.inc"

property float _Reveal = 1;
property float _Dissolve = 0;
property float _Alpha = 1;
property float _Occl = 0.85;   // how much of the scene it hides
property float _LumAlpha = 0;  // 1 for a picture on black
property float _Y0 = 0;        // the heights in the picture between which it fills
property float _Y1 = 1;

#ifdef FRAGMENT
const vec3 kShade = vec3(0.62, 0.26, 0.05);
const vec3 kLight = vec3(1.0, 0.93, 0.62);
const float kFront = 0.12;  // the width of the glowing edges

// Slow flames, 0..1.
float Flames(vec2 at) {
    float time = GameTime();
    float across = sin(at.x * 47.0 + 2.0 * sin(at.y * 19.0 - time * 3.0));
    float along = sin(at.y * 31.0 + 2.0 * sin(at.x * 29.0) - time * 4.0);
    return 0.5 + 0.25 * (across + along);
}

void main() {
    vec4 picture = texture(_MainTex, vUv);
    float light = max(picture.r, max(picture.g, picture.b));
    float shape = picture.a * mix(1.0, smoothstep(0.0, 0.55, light), _LumAlpha);
    vec3 gold = light < 0.5 ? mix(kShade, vColor.rgb, 2.0 * light)
                            : mix(vColor.rgb, kLight, 2.0 * light - 1.0);

    float height = clamp((vUv.y - _Y0) / (_Y1 - _Y0), 0.0, 1.0);
    float flames = Flames(vUv);
    float filled = smoothstep(0.0, kFront, _Reveal * (1.0 + kFront) - mix(height, flames, 0.1));
    float left = smoothstep(-kFront, 0.0, mix(height, flames, 0.4) - _Dissolve * (1.0 + kFront));
    float there = filled * left;
    gold = mix(kLight, gold, there);

    // The tint's alpha only softens its first and last moments.
    float alpha = shape * there * _Alpha * smoothstep(0.0, 0.15, vColor.a);
    outColor = vec4(gold * alpha, min(alpha, 1.0) * _Occl);
}
#endif
