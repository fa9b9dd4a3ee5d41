/*
 * Copies the active lights into two lists, strongest first, from which each layer takes its first
 * few. Collect comes first for a pass, as it empties the lists and forgets the last shadow map.
 * FindShadowLight then picks the first caster, and UseShadowMap leaves that light as the one
 * caster on the given layers.
 */
#include "engine/render/record/lighting.hpp"

#include <algorithm>
#include <utility>

#include "engine/render/graphics.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa {

AmbientLight& Ambient() {
    static AmbientLight ambient;
    return ambient;
}

void Lighting::Collect(const CameraView& view) {
    ambient_ = {Ambient().sky.ToVec4(), Ambient().equator.ToVec4(), Ambient().ground.ToVec4()};
    directional_.clear();
    points_.clear();
    shadowedLayers_ = 0;
    mostPoints_ = std::min(Graphics::Settings().pointLights, LightSlots::kCount);
    Light::ForEachActive([&](const Light& light) {
        const Node& node = *light.GetNode();
        const Vec4 color = light.color.Shaded(light.intensity).ToVec4();
        if (light.intensity <= 0) {
            return;
        }
        if (light.kind == LightKind::Directional) {
            // The place points towards the light, hence the minus; its w of 0 sets it apart from a
            // point light, whose w is above 0.
            InsertByStrength(
                directional_,
                {{-node.Forward(), 0}, color, light.layers, Clamp01(light.shadowStrength)});
        } else if (light.range > 0 && view.Sees({node.Position(), Vec3(light.range)})) {
            // Relative to the view's origin, like the rest of the pass. A range of 5 gives a w of
            // 0.04.
            const Vec4 place(node.Position() - view.origin, 1 / (light.range * light.range));
            InsertByStrength(points_, {place, color, light.layers});
        }
    });
}

std::optional<ShadowLight> Lighting::FindShadowLight(LayerMask layers) const {
    for (const Entry& light : directional_) {
        if (light.CastsOn(layers)) {
            return ShadowLight{.direction = -Vec3(light.place), .layers = light.layers & layers};
        }
    }
    return std::nullopt;
}

void Lighting::UseShadowMap(LayerMask layers, const ShadowLookup& lookup) {
    shadowedLayers_ = layers;
    shadow_ = lookup;
    bool isTaken = false;
    for (Entry& light : directional_) {
        // The first caster gets false from the exchange and keeps its strength; later ones get
        // true and lose theirs. Lights that cast nothing here never reach the exchange. Passing
        // the narrower layers that FindShadowLight returned still arrives at the same light.
        if (light.CastsOn(layers) && std::exchange(isTaken, true)) {
            light.shadowStrength = 0;
        }
    }
}

void Lighting::InsertByStrength(std::vector<Entry>& entries, const Entry& entry) {
    const auto strength = [](const Entry& light) {
        return light.color.x + light.color.y + light.color.z;
    };
    // Finds the first entry that is strictly weaker, so equal lights stay in the order they were
    // collected.
    const auto weaker =
        std::ranges::upper_bound(entries, strength(entry), std::greater(), strength);
    entries.insert(weaker, entry);
}

LightSlots Lighting::Strongest(const std::vector<Entry>& entries, int layer, int most) {
    LightSlots slots;
    for (const Entry& entry : entries) {
        // The list is sorted, so once the slots are full it is the weakest lights that go missing.
        if ((entry.layers & LayerBit(layer)) != 0 && slots.used < most) {
            slots.places[slots.used] = entry.place;
            slots.colors[slots.used] = entry.color;
            slots.shadowLosses[slots.used] = entry.shadowStrength;
            ++slots.used;
        }
    }
    return slots;
}

}  // namespace Orvessa
