// Shows in a widget what a camera drew over a clear ground: its colour is premultiplied.
#pragma name "ZARN/UIPremul"
#pragma queue Transparent
#pragma blend One OneMinusSrcAlpha
#pragma depth_test Off
#pragma depth_write Off
#pragma cull Off
#include "Engine/textured.inc"

#ifdef FRAGMENT
void main() {
    // The picture is some times larger than the widget, and one tap would leave its edges jagged.
    vec2 x = dFdx(vUv) * 0.25;
    vec2 y = dFdy(vUv) * 0.25;
    vec4 mean = 0.25 * (texture(_MainTex, vUv + x + y) + texture(_MainTex, vUv + x - y) +
                        texture(_MainTex, vUv - x + y) + texture(_MainTex, vUv - x - y));
    outColor = mean * vec4(vColor.rgb, 1.0) * vColor.a;
}
#endif
