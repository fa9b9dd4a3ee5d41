/*
 * Lights 3D figures with the constants of the header. The handles that `Rig` returns can be passed
 * to `Exclusive`, so that the figures' own lights keep the layer it takes from the others.
 */
#include "sprites/look.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/registry.hpp"

namespace Orvessa::Keepwright {

std::array<Handle<Light>, 3> ZARN_Look::Rig(Handle<Node> parent, LayerMask layers,
                                            const std::string& prefix) {
    const auto make = [&](const char* name, Color color, float intensity, Vec3 angles) {
        return AddDirectionalLight(
            prefix + name, parent,
            {.color = color, .intensity = intensity, .angles = angles, .layers = layers});
    };
    // The intensities are options, read anew for each rig, while the colours and angles are fixed.
    return {make("Key", KEY_C, KEY_I(), KEY_R), make("Fill", FILL_C, FILL_I(), FILL_R),
            make("Rim", RIM_C, RIM_I(), RIM_R)};
}

void ZARN_Look::Exclusive(int layer, std::span<const Handle<Light>> kept) {
    for (const Handle<Light>& light : FindAll<Light>()) {
        if (std::ranges::count(kept, light) == 0) {
            // Clears a single bit: with layer 25, a light on layers 3 and 25 goes on lighting 3.
            light->layers &= ~LayerBit(layer);
        }
    }
}

void ZARN_Look::Ambient() {
    Orvessa::Ambient() = {.sky = AMB_SKY, .equator = AMB_EQ, .ground = AMB_GR};
}

std::string ZARN_Look::Line() {
    return fmt::format(
        "[LOOK] ZARN_LOOK_V1 key {} fill {} rim {} | ambient sky {} | layer nhan vat phu {}",
        Format::Number(KEY_I()), Format::Number(FILL_I()), Format::Number(RIM_I()),
        Format::Rgba(AMB_SKY), CHAR_LAYER);
}

}  // namespace Orvessa::Keepwright
