// The flat ground of the home town, with paving (the mask's blue), the build grid and a footprint.
#pragma name "ZARN/HomeGround"
#include "ZARN_Shaders/flat_ground.inc"

property sampler2D _Pave;
// The grid's side; the cells over which the land turns wild; the dirt of the path round the town;
// how much darker the wild is.
property vec4 _Home = (45, 6, 0.62, 0.16);
property float _GridA = 0;
property vec4 _Foot = (0, 0, 0, 0);  // its first cell and its size
property vec4 _FootCol = (1, 1, 1, 1);

#ifdef FRAGMENT
// In cells; below 0 inside.
float Outside(vec2 corner, vec2 size) {
    vec2 beyond = abs(vCell - corner - size * 0.5) - size * 0.5;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0);
}

float GridLines() {
    vec2 pixels = abs(fract(vCell + 0.5) - 0.5) / fwidth(vCell);
    return 1.0 - min(min(pixels.x, pixels.y), 1.0);
}

void main() {
    vec3 patches = Patches();
    vec3 mask = Mask();
    float outside = Outside(vec2(0.0), _Home.xx);
    float path = _Home.z * (1.0 - smoothstep(0.3, 0.9, abs(outside - 0.9)));

    vec3 ground = Grass(patches) * (1.0 - _Home.w * smoothstep(0.0, _Home.y, outside));
    ground = WithDirt(ground, max(mask.r, path), patches);
    vec3 paving = texture(_Pave, vTile * 4.0).rgb * vec3(1.25, 1.2, 1.1);
    ground = Graded(mix(ground, paving, smoothstep(0.3, 0.7, mask.b)), mask.g);

    ground = mix(ground, vec3(1.0, 0.97, 0.88), _GridA * GridLines() * step(outside, 0.05));
    float foot = _Foot.z > 0.0 ? step(Outside(_Foot.xy, _Foot.zw), 0.0) : 0.0;
    outColor = vec4(mix(ground, _FootCol.rgb, 0.45 * _FootCol.a * foot), 1.0);
}
#endif
