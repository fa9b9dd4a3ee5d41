// Draws a mesh into the shadow map: its depth alone, from both sides.
#pragma name "Engine/ShadowCaster"
#pragma color_write Off
#pragma cull Off
#pragma depth_bias 4
#include "Engine/common.inc"

#ifdef VERTEX
void main() { gl_Position = ClipPosition(); }
#endif

#ifdef FRAGMENT
void main() { outColor = vec4(0.0); }
#endif
