// The light of plain sprites. It hides a little of the scene, to keep its hue over sunlit grass.
#pragma name "ZARN/Additive"
#include "ZARN_Shaders/vfx_state.inc"

#ifdef FRAGMENT
const float kCover = 0.6;

void main() {
    vec4 color = texture(_MainTex, vUv) * vColor;
    float brightest = min(max(color.r, max(color.g, color.b)), 1.0);
    outColor = vec4(color.rgb, kCover * brightest) * color.a;
}
#endif
