// Shows a filmed hero, whose picture has its alpha multiplied in, so that a glow stays a glow.
#pragma name "ZARN/RTPremul"
#include "ZARN_Shaders/vfx_state.inc"

property float _Fade = 1;

#ifdef FRAGMENT
void main() {
    vec4 film = texture(_MainTex, vUv);
    // As `Lifted` does, or the chips and trails of the room are lost against a sunlit town.
    outColor = film * (2.0 - film.a) * vec4(vColor.rgb, 1.0) * min(vColor.a, _Fade);
}
#endif
