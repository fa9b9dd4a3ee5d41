/*
 * Turns the element of a hit into the look it leaves on a figure: a list of particle layers and a
 * factor for the body's colour. The two functions switch over the element separately and share no
 * state of their own, so a new element needs a case in both to get a full look. Each has a default
 * branch, so an element without a case still gets an answer. The caller owns the returned list,
 * while the tint depends on the moment and has to be asked for again as time passes.
 */
#include "figures/statuses/status_looks.hpp"

#include "core/random.hpp"

namespace Orvessa::Keepwright {

// A layer names only what differs from the defaults in StatusLayer, so a missing tile means a
// plain dot and a missing order means 2. C++ wants designated initialisers in the order of
// declaration, so moving a field in the struct means moving it here too.
std::vector<StatusLayer> StatusLayersOf(WorldImpact::El element) {
    using enum WorldImpact::El;
    using enum SheetTile;
    switch (element) {
        // The order values stack the three layers: smoke at -1, glow at 1, sparks at the default 2
        // on top. Smoke is not additive, because adding a nearly black colour would hardly show.
        case HOA:
            return {{.tile = Spark,
                     .additive = true,
                     .rate = 18,
                     .life = {0.35f, 0.7f},
                     .size = {0.12f, 0.24f},
                     .color = {1, 0.6f, 0.2f},
                     .rise = {0.4f, 0.9f},
                     .radius = 0.3f,
                     .alpha = 0.2f},
                    {.tile = Glow,
                     .additive = true,
                     .order = 1,
                     .rate = 7,
                     .life = {0.25f, 0.45f},
                     .size = {0.35f, 0.55f},
                     .color = {1, 0.45f, 0.1f},
                     .rise = {0.2f, 0.5f},
                     .radius = 0.18f,
                     .alpha = 0.6f},
                    {.tile = Smoke,
                     .order = -1,
                     .rate = 5,
                     .life = {0.9f, 1.4f},
                     .size = {0.4f, 0.6f},
                     .color = {0.12f, 0.1f, 0.1f},
                     .rise = {0.5f, 0.9f},
                     .radius = 0.2f,
                     .alpha = 0.7f}};
        // The rise ranges span zero, so some particles sink while others drift up.
        case BANG:
            return {{.rate = 14,
                     .life = {0.5f, 0.9f},
                     .size = {0.06f, 0.12f},
                     .color = {0.8f, 0.95f, 1},
                     .rise = {-0.05f, 0.15f},
                     .radius = 0.28f,
                     .alpha = 0.9f},
                    {.tile = Smoke,
                     .order = 1,
                     .rate = 4,
                     .life = {0.8f, 1.2f},
                     .size = {0.45f, 0.7f},
                     .color = {0.75f, 0.9f, 1},
                     .rise = {-0.1f, 0.1f},
                     .radius = 0.2f,
                     .alpha = 0.5f}};
        // Both ends of the rise range are negative, so each drop starts downwards.
        case THUY:
            return {{.rate = 12,
                     .life = {0.5f, 0.8f},
                     .size = {0.05f, 0.09f},
                     .color = {0.55f, 0.75f, 1},
                     .rise = {-0.6f, -0.3f},
                     .alpha = 0.9f,
                     .gravity = 0.6f}};
        case DOC:
            return {{.rate = 10,
                     .life = {0.6f, 1.1f},
                     .size = {0.07f, 0.15f},
                     .color = {0.45f, 0.95f, 0.3f},
                     .rise = {0.3f, 0.6f},
                     .alpha = 0.85f},
                    {.tile = Smoke,
                     .order = 1,
                     .rate = 4,
                     .life = {0.9f, 1.4f},
                     .size = {0.45f, 0.7f},
                     .color = {0.35f, 0.75f, 0.2f},
                     .rise = {0.1f, 0.3f},
                     .radius = 0.2f,
                     .alpha = 0.55f}};
        // Smoke is listed first, but what puts it under the dots is its order of 1 against their
        // default 2.
        case THO:
            return {{.tile = Smoke,
                     .order = 1,
                     .rate = 5,
                     .life = {0.7f, 1.1f},
                     .size = {0.35f, 0.55f},
                     .color = {0.7f, 0.62f, 0.5f},
                     .rise = {0.05f, 0.2f},
                     .alpha = 0.6f},
                    {.rate = 8,
                     .life = {0.4f, 0.7f},
                     .size = {0.05f, 0.1f},
                     .color = {0.5f, 0.42f, 0.32f},
                     .rise = {-0.5f, -0.2f},
                     .gravity = 0.8f}};
        // These sparks live shorter than any other layer here, so they flash almost in place: at
        // most 0.3 x 0.16, or about 0.05 cells of rise.
        case LOI:
            return {{.tile = Spark,
                     .additive = true,
                     .rate = 22,
                     .life = {0.08f, 0.16f},
                     .size = {0.15f, 0.3f},
                     .color = {0.75f, 0.85f, 1},
                     .rise = {-0.3f, 0.3f},
                     .radius = 0.3f}};
        // Takes each value without a case above, so the list is never empty. The dark red drops
        // are not additive, for the same reason as the smoke of HOA.
        default:
            return {{.tile = Spark,
                     .additive = true,
                     .rate = 10,
                     .life = {0.15f, 0.3f},
                     .size = {0.1f, 0.2f},
                     .color = {1, 0.92f, 0.65f},
                     .rise = {-0.2f, 0.4f}},
                    {.rate = 6,
                     .life = {0.4f, 0.7f},
                     .size = {0.04f, 0.08f},
                     .color = {0.5f, 0.02f, 0.02f},
                     .rise = {-0.5f, -0.2f},
                     .radius = 0.2f,
                     .gravity = 0.9f}};
    }
}

// Only HOA uses the age. LOI draws from the shared random source instead, so two calls in one
// frame can disagree.
Color StatusTintOf(WorldImpact::El element, float age) {
    using enum WorldImpact::El;
    switch (element) {
        case HOA:
            // The weight runs from 0 to 0.5, so the tint swings from the dark colour to halfway
            // towards the bright one and back. At age 0 the weight is 0.25 and red is 0.55 + 0.25
            // x 0.7 = 0.725.
            return Lerp(Color{0.55f, 0.4f, 0.32f}, Color{1.25f, 0.75f, 0.45f},
                        0.25f * (1 + std::sin(18 * age)));
        case BANG:
            return {0.68f, 0.88f, 1.2f};
        case THUY:
            return {0.72f, 0.8f, 0.95f};
        case DOC:
            return {0.62f, 1, 0.5f};
        case THO:
            return {0.82f, 0.74f, 0.62f};
        case LOI:
            // About one call in four flashes. Nothing is remembered between calls, so the pace of
            // the flicker follows how often the caller asks.
            return Random::Shared().Chance(0.25f) ? Color{1.6f, 1.7f, 2} : kWhite;
        default:
            return kWhite;
    }
}

}  // namespace Orvessa::Keepwright
