/*
 * Shares four point-light slots among flashes, sends them to the shaders as global arrays, and
 * gives each element its colour. A flash calls Take for a slot and an owner number, then Set
 * whenever its brightness changes, which uploads all the slots.
 */
#include "skills/scenery/fx_lights.hpp"

#include <algorithm>
#include <array>

#include "engine/render/properties.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr int kLights = 4;

std::array<Vec4, kLights> fxlL{};  ///< position and range
std::array<Vec4, kLights> fxlC{};  ///< colour
std::array<int, kLights> fxlOwner{};
int fxlNext = 0;
int lastOwner = 0;

void FxUpload() {
    const bool anyLit = std::ranges::any_of(fxlC, [](Vec4 color) { return color != Vec4(0); });
    ShaderGlobals().SetVectorArray("_ZarnFxL", fxlL);
    ShaderGlobals().SetVectorArray("_ZarnFxC", fxlC);
    ShaderGlobals().SetFloat("_ZarnFxOn", anyLit ? 1 : 0);
}

}  // namespace

Color ElCol(WorldImpact::El element) {
    using enum WorldImpact::El;
    switch (element) {
        case HOA:
            return {1, 0.52f, 0.18f};
        case BANG:
            return {0.5f, 0.78f, 1};
        case THUY:
            return {0.35f, 0.65f, 1};
        case DOC:
            return {0.45f, 1, 0.28f};
        case KIM:
            return {1, 0.88f, 0.55f};
        case THO:
            return {0.95f, 0.7f, 0.38f};
        case LOI:
            break;
    }
    return {0.72f, 0.76f, 1};
}

FxLight FxLight::Take(Vec3 at, float range) {
    // Slots go round 0, 1, 2, 3, 0, so a fifth Take gets the slot taken longest ago, lit or not.
    const int slot = std::exchange(fxlNext, (fxlNext + 1) % kLights);
    fxlL[slot] = Vec4(at, range);
    fxlC[slot] = Vec4(0);
    fxlOwner[slot] = ++lastOwner;
    return {slot, lastOwner};
}

void FxLight::Set(Color color) const {
    if (fxlOwner[slot_] == owner_) {
        // The fourth part stays 0, so black equals Vec4(0) and counts as unlit in FxUpload.
        fxlC[slot_] = {color.r, color.g, color.b, 0};
        FxUpload();
    }
}

}  // namespace Orvessa::Keepwright::Skills
