// A model once more, thrown flat onto the ground. The stencil lets each pixel darken only once,
// so order does not matter, and equal meshes can share a draw.
#pragma name "ZARN/W3DPlanarShadow"
#pragma keywords _CUTOUT
#pragma queue 2500
#pragma blend SrcAlpha OneMinusSrcAlpha
#pragma depth_write Off
#pragma cull _Cull
#pragma stencil NotEqual 1 Replace
#define TWO_BONES  // a shadow needs no more
#include "Engine/common.inc"

property vec4 _Color = (0.05, 0.06, 0.11, 0.32);
property sampler2D _MainTex;
property float _Cutoff = 0;
property float _Cull = 0;  // Off

uniform vec4 _ZarnSunDir;  // from the ground toward the sun

#ifdef _CUTOUT
VARYING vec2 vUv;
#endif

#ifdef VERTEX
const float kAboveGround = 0.02;

void main() {
    vec3 relative = RelativePosition();
    float height = ToWorld(relative).y;
    relative.xz -= _ZarnSunDir.xz * (max(height, 0.0) / max(_ZarnSunDir.y, 0.1));
    relative.y += kAboveGround - height;
    gl_Position = ToClip(relative);
#ifdef _CUTOUT
    vUv = aUv;
#endif
}
#endif

#ifdef FRAGMENT
void main() {
#ifdef _CUTOUT
    if (texture(_MainTex, vUv).a < _Cutoff) discard;
#endif
    outColor = _Color;
}
#endif
