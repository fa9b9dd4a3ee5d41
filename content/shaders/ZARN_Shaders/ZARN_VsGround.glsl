// The flat ground of a battle.
#pragma name "ZARN/VsGround"
#include "ZARN_Shaders/flat_ground.inc"

#ifdef FRAGMENT
void main() {
    vec3 patches = Patches();
    vec3 mask = Mask();
    outColor = vec4(Graded(WithDirt(Grass(patches), mask.r, patches), mask.g), 1.0);
}
#endif
