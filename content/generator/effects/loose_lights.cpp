#include "content/generator/effects/formulas.hpp"
#include "content/generator/effects/tables.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// White, as opaque as the formula says, and clear towards its edge.
SpriteRecipe Light(std::string_view name, float (*strength)(Point at)) {
    const auto colourAt = [strength](Point at) {
        return Grey(1, std::min(strength(at), 1.0f) * Edge(1, 0.85f, glm::length(at)));
    };
    return {.path = "ZARN_VFX/kn_" + std::string(name),
            .paint = [colourAt] { return FromFormula(128, colourAt); }};
}

float Glow(Point at, float spread) {
    return Bell(glm::length(at), spread);
}

float Halo(Point at, float radius, float spread) {
    return Bell(glm::length(at) - radius, spread);
}

float Ray(float along, float across, float thickness) {
    return Bell(along, 0.45f) * Bell(across, thickness);
}

/// Round below, and drawn out above.
Canvas WaterDrop() {
    return FromFormula(32, [](Point at) {
        const float width = at.y < -0.2f ? 1 : 1 - 0.75f * (at.y + 0.2f) / 1.2f;
        const float distance = glm::length(Point(at.x / (0.6f * width), (at.y + 0.15f) / 0.8f));
        return Grey(0.85f + 0.15f * Bell(glm::length(at - Point(-0.15f, -0.1f)), 0.2f),
                    Edge(1, 0.7f, distance));
    });
}

float Twirl(Point at) {
    const float arms = std::sin(2 * AngleOf(at) + 8 * glm::length(at));
    return Edge(0, 1, arms) * Halo(at, 0.5f, 0.22f);
}

}  // namespace

SpriteRecipes LooseLights() {
    return {
        Light("light_01", [](Point at) { return Glow(at, 0.4f); }),
        Light("light_02",
              [](Point at) { return 0.5f * Glow(at, 0.4f) + 0.5f * Halo(at, 0.6f, 0.14f); }),
        Light("light_03", [](Point at) { return Glow(at, 0.15f) + 0.6f * Glow(at, 0.4f); }),
        Light("star_06", [](Point at) { return Ray(at.x, at.y, 0.08f) + Ray(at.y, at.x, 0.08f); }),
        Light("flare_01", [](Point at) { return Glow(at, 0.22f) + Ray(at.x, at.y, 0.04f); }),
        Light("spark_01", [](Point at) { return Ray(at.x, at.y, 0.14f); }),
        Light("trace_01", [](Point at) { return Ray(at.y, at.x, 0.1f); }),
        Light("ring_01",
              [](Point at) { return Halo(at, 0.78f, 0.05f) + 0.4f * Halo(at, 0.55f, 0.03f); }),
        Light("twirl_01", Twirl),
        {.path = "ZARN_LIFE/LIFE_DROP", .paint = WaterDrop},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
