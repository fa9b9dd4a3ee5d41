/*
 * Dresses a projectile as a glowing orb and bursts where it ends. OnCreated hides the plain core
 * and attaches a comet, a glow and a stream of embers. LateUpdate turns the comet along the way
 * travelled and records the position, which OnDestroyed then uses for the impact.
 */
#include "effects/shots/orb_fx.hpp"

#include "effects/shots/proj_fx.hpp"
#include "effects/shots/sheet_parts.hpp"
#include "engine/platform/application.hpp"

namespace Orvessa::Keepwright {
namespace {

using SheetParts::Burst;

constexpr Color kSparkPink{1, 0.6f, 1};

void PlayImpact(Vec3 at, int order) {
    const Handle<Node> impact = Node::Create("~ZARN_OrbImpact");
    impact->SetPosition(at);
    // Outlasts the longest burst, which lives 0.4 seconds.
    impact->DestroyAfter(1.5f);
    Burst(impact, 1,
          {.name = "flash",
           .tile = SheetTile::Glow,
           .order = order + 2,
           .life = 0.25f,
           .size = {1.2f, 1.5f},
           .color = {0.95f, 0.55f, 1},
           .fade = {.mid = 0.3f},
           .grow = Curve::Linear(1, 1.6f)});
    // The ring lies one step below the flash and grows to between 1.92 and 2.16 cells.
    Burst(impact, 1,
          {.name = "ring",
           .tile = SheetTile::OrbRing,
           .order = order + 1,
           .life = 0.35f,
           .size = {0.8f, 0.9f},
           .color = {0.9f, 0.5f, 1},
           .fade = {0.9f, 0.5f},
           .grow = Curve::Linear(1, 2.4f)});
    Burst(impact, 8,
          {.name = "sparks",
           .order = order + 2,
           .life = 0.4f,
           .size = {0.14f, 0.24f},
           .speed = {0.8f, 1.6f},
           .color = kSparkPink,
           .fade = {.mid = 0.6f}});
}

}  // namespace

void OrbFx::OnCreated() {
    HideCore();
    comet_ = SheetParts::Spr(GetNode(), "orb_comet", SheetTile::Comet, 0.9f, {1, 0.55f, 1});
    glow_ = SheetParts::Spr(GetNode(), "orb_glow", SheetTile::Glow, 0.9f, {0.85f, 0.4f, 1, 0.8f});
    const SheetParts::Particles embers{.name = "orb_embers",
                                       .order = Order(),
                                       .life = {0.3f, 0.55f},
                                       .size = {0.14f, 0.26f},
                                       .color = kSparkPink,
                                       .fade = {.mid = 0.7f},
                                       .grow = Curve::Linear(1, 0.2f)};
    embers_ = SheetParts::Stream(GetNode(), embers, {.perDistance = 9});
}

void OrbFx::HideCore() const {
    if (core_) {
        core_->SetEnabled(false);
    }
}

void OrbFx::LateUpdate() {
    // Repeated each frame, so the core stays hidden even if something else shows it again.
    HideCore();
    const Vec3 here = GetNode()->Position();
    // In the first frame there is no last position, so the motion is zero and the comet isn't
    // turned.
    SheetParts::PointAlong(comet_, here - last_.value_or(here));
    last_ = here;
    comet_->sortingOrder = Order() + 1;
    glow_->sortingOrder = Order();
}

void OrbFx::OnDestroyed() {
    // An orb that never reached LateUpdate has no place for an impact, and no new nodes should be
    // made while the program quits.
    if (!last_ || Application::IsQuitting()) {
        return;
    }
    // The embers live up to 0.55 seconds, so they fade out fully before this ends.
    LetDieOut(embers_, 0.8f);
    if (ZARN_ProjFx::On()) {
        PlayImpact(*last_, Order());
    }
}

}  // namespace Orvessa::Keepwright
