#include "sprites/look.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "engine/math/color_text.hpp"
#include "engine/scene/registry.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr AmbientLight kAmbient{.sky = {0.52f, 0.58f, 0.66f},
                                .equator = {0.44f, 0.45f, 0.40f},
                                .ground = {0.24f, 0.21f, 0.16f}};

/// The intensities of the other two lights.
constexpr NumberOption FillIntensity{"-zarnlookfill", 0.3f};
constexpr NumberOption RimIntensity{"-zarnlookrim", 0.4f};

}  // namespace

DirectionalLight ZARN_Look::Key() {
    return {.color = KEY_C, .intensity = KEY_I(), .angles = {48, -40, 0}};
}

DirectionalLight ZARN_Look::Fill() {
    return {.color = {0.7f, 0.74f, 0.84f}, .intensity = FillIntensity(), .angles = {20, 150, 0}};
}

DirectionalLight ZARN_Look::Rim() {
    return {.color = {1, 0.86f, 0.62f}, .intensity = RimIntensity(), .angles = {28, 205, 0}};
}

std::array<Handle<Light>, 3> ZARN_Look::Rig(Handle<Node> parent, LayerMask layers,
                                            const std::string& prefix) {
    const auto make = [&](const char* name, DirectionalLight look) {
        look.layers = layers;
        return AddDirectionalLight(prefix + name, parent, look);
    };
    return {make("Key", Key()), make("Fill", Fill()), make("Rim", Rim())};
}

void ZARN_Look::Exclusive(int layer, std::span<const Handle<Light>> kept) {
    for (const Handle<Light>& light : FindAll<Light>()) {
        if (std::ranges::count(kept, light) == 0) {
            light->layers &= ~LayerBit(layer);
        }
    }
}

void ZARN_Look::Ambient() {
    Orvessa::Ambient() = kAmbient;
}

std::string ZARN_Look::Line() {
    return fmt::format(
        "[LOOK] ZARN_LOOK_V1 key {} fill {} rim {} | ambient sky {} | layer nhan vat phu {}",
        Format::Number(KEY_I()), Format::Number(Fill().intensity), Format::Number(Rim().intensity),
        Format::Rgba(kAmbient.sky), CHAR_LAYER);
}

}  // namespace Orvessa::Keepwright
