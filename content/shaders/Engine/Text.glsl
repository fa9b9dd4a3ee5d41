// Glyphs from the atlas. Each vertex says in aExtra:
//   x  the atlas channel that holds the glyph
//   y  the distance field's value at the rim, or below 0 for a glyph that holds plain coverage
//   z  its height above the baseline, in pixels
//   w  1 to move that baseline onto a pixel row
#pragma name "Text/Default"
#include "Engine/blended_state.inc"
#include "Engine/common.inc"

property sampler2D _MainTex;

VARYING vec2 vUv;
VARYING vec4 vColor;
flat VARYING vec4 vChannel;
flat VARYING float vEdge;

#ifdef VERTEX
// Just off a half, where centred text lands and the corners of a quad could round apart.
const float kRounding = 0.53;

void main() {
    vec3 position = aPosition;
    float baseline = position.y - aExtra.z;
    position.y += (floor(baseline + kRounding) - baseline) * aExtra.w;
    gl_Position = ToClip(ObjectToRelative(position));
    vUv = aUv;
    vColor = aColor;
    vChannel = vec4(equal(ivec4(aExtra.x), ivec4(0, 1, 2, 3)));
    vEdge = aExtra.y;
}
#endif

#ifdef FRAGMENT
// How far in uv a field runs from 0 to 1: GlyphAtlas's 2 * kFieldSpread / kPageSide.
const float kFieldRange = 18.0 / 1024.0;
// Blending without gamma makes light letters on a dark ground look thin.
const float kThickening = 0.3;
// Above a half, so that strokes thinner than a pixel stay solid inside their outline.
const float kAtRim = 0.62;

void main() {
    float value = dot(texture(_MainTex, vUv), vChannel);
    vec4 uvPerPixel = vec4(dFdx(vUv), dFdy(vUv));
    float pixelsInRange = kFieldRange * inversesqrt(0.5 * dot(uvPerPixel, uvPerPixel));
    // Far away the fade would grow wider than the field, and show the quad.
    float sharpness = max(pixelsInRange, 2.0);
    float coverage = vEdge < 0.0 ? value : clamp((value - vEdge) * sharpness + kAtRim, 0.0, 1.0);
    coverage += kThickening * coverage * (1.0 - coverage);
    outColor = vec4(vColor.rgb, vColor.a * coverage);
}
#endif
