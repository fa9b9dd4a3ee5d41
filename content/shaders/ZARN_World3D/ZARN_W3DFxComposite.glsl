// Puts a building's depth, and nothing else, into the effect camera's picture.
#pragma name "ZARN/W3DFxComposite"
#pragma queue Opaque
#pragma color_write Off
#pragma cull Off
#include "Engine/common.inc"

#ifdef VERTEX
void main() { gl_Position = ClipPosition(); }
#endif

#ifdef FRAGMENT
void main() { outColor = vec4(0.0); }
#endif
