/*
 * Passes the elements on to the wetness that ZARN_RndSurface keeps, and shows what came of it.
 * RndSurfaceEvent picks the case; for ice and fire the surface answers with a list of places, and
 * each place gets frost or steam. Dry ground gives an empty list and so no effect, which is why
 * water has to come first.
 */
#include "skills/nga_mi/ground_surface.hpp"

#include "core/log.hpp"
#include "skills/nga_mi/frost_crystals.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/scenery/cells.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

void Freeze(Vec3 at, float radius) {
    constexpr int kMostLogged = 20;
    const std::vector<Vec3> frozen = ZARN_RndSurface::Freeze(at, radius);
    for (const Vec3 place : frozen) {
        // The frost is an effect of its own, so it goes on after this call. It stands at `place`;
        // the aim has no length, because both its ends are the point of impact.
        GroundFrost({.from = at, .g = at}, Gd(place, 0), Roll(0.32f, 0.5f)());
    }
    // Hits on wet and on dry ground count together towards the limit, which keeps a long fight
    // from filling the log.
    if (ZARN_RndSurface::FrostOnWet + ZARN_RndSurface::FrostNoWet <= kMostLogged) {
        Log::Info("[RND01] BANG tai {}{}", Format::Vector(at, "0.0"),
                  frozen.empty() ? " -> dat kho, khong dong suong"
                                 : fmt::format(" -> DAT UOT dong suong {} cum", frozen.size()));
    }
}

void Heat(Vec3 at, float radius) {
    constexpr int kMostLogged = 10;
    const std::vector<Vec3> dried = ZARN_RndSurface::Heat(at, radius);
    for (const Vec3 place : dried) {
        // Two puffs for each dried place, scattered by up to 0.15 m so that they don't coincide.
        for (int puff = 0; puff < 2; ++puff) {
            LiveQuads::Add(FK::BILL, ND_CLOUD,
                           {.at = place + kUp * 0.2f + InBall() * 0.15f,
                            .life = 1.4f,
                            .size = {0.14f, 0.36f},
                            .color = {0.95f, 0.97f, 1, 0.42f},
                            .alpha = true,
                            .fin = 0.12f,
                            .v = kUp * 0.7f});
        }
    }
    if (!dried.empty() && ZARN_RndSurface::SteamOnWet <= kMostLogged) {
        Log::Info("[RND01] HOA tren dat uot -> boc hoi {} o", dried.size());
    }
}

}  // namespace

void RndWetMark(Vec3 at) {
    LayDecal(W_WET, {.at = Gd(at, 0.041f),
                     .life = 9,
                     .size = {0.28f, 0.38f},
                     .color = kWhite.WithAlpha(0.64f),
                     .alpha = true,
                     .fin = 0.02f,
                     .hold = 0.55f,
                     .rot = kAnyAngle});
}

// Any other element leaves the ground as it is.
void RndSurfaceEvent(WorldImpact::El element, Vec3 at, float radius) {
    constexpr float kWetness = 0.8f;
    if (element == THUY) {
        ZARN_RndSurface::Water(at, radius, kWetness);
    } else if (element == BANG) {
        Freeze(at, radius);
    } else if (element == HOA) {
        Heat(at, radius);
    }
}

}  // namespace Orvessa::Keepwright::Skills
