// A soft blob that darkens the ground toward `_Shade` where its texture is bright.
#pragma name "ZARN/ContactShadow"
#pragma queue 2500
#pragma blend DstColor Zero
#pragma depth_write Off
#pragma cull Off
#include "Engine/textured.inc"

property vec4 _Shade = (0.42, 0.4, 0.36, 1);
property float _Strength = 0.85;

#ifdef FRAGMENT
void main() {
    vec4 texel = texture(_MainTex, vUv);
    outColor = vec4(mix(vec3(1.0), _Shade.rgb, texel.r * texel.a * _Strength), 1.0);
}
#endif
