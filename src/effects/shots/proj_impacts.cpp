// Where the shots of siege engines land.
#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/flat/fx.hpp"
#include "effects/shots/proj_fx.hpp"
#include "effects/shots/sheet_parts.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/audio/sfx.hpp"
#include "services/resources/res.hpp"
#include "world3d/fire/building_burn.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A catapult's stone bursts in a filmed blast; otherwise in plain sprites.
constexpr OnUnlessZero HasFilmedBlast{"-zarnfiresim"};

using SheetParts::Burst;

constexpr float kImpactSeconds = 3;
constexpr float kBlastSeconds = 1.6f;
// Columns and rows alike, so the sheet has 36 cells. SimBlast also derives its first cell and its
// share of a cycle from this number, so a sheet with another grid needs only this changed, as long
// as it is square.
constexpr int kBlastSide = 6;

// The log line is written whether or not the texture was found. SimBlast calls this once only, so
// it appears at most once in a run.
Ref<Material> LoadBlast() {
    const Ref<Texture> sheet = ZARN_Res::Load<Texture>("ZARN_FIRESIM/FIRE_BLAST_6x6");
    Log::Info("[FIRESIM] no vat ly: {}", Format::Bool(sheet != nullptr));
    return sheet ? EffectMaterial("FIRESIM_BLAST", sheet, /*additive=*/false) : nullptr;
}

// The order comes from the caller, because the rocks must clear a different layer in each look of
// the blast.
void ThrowRocks(Handle<Node> impact, int order) {
    Burst(impact, 7,
          {.name = "rocks",
           .tile = SheetTile::Rock,
           .order = order,
           .life = 0.7f,
           .size = {0.25f, 0.45f},
           .speed = {1.6f, 2.6f},
           .gravity = 1.1f});
}

void ThrowEmbers(Handle<Node> impact, int order) {
    Burst(impact, 14,
          {.name = "embers",
           .order = order,
           .life = 0.8f,
           .size = {0.2f, 0.35f},
           .speed = {1.2f, 2.4f},
           .color = {1, 0.7f, 0.3f},
           .fade = {.mid = 0.8f},
           .gravity = 0.6f});
}

/// Stands in for the ball of fire.
void PlainBoulderBursts(Handle<Node> impact, int order) {
    // The light parts are brief and the dirt lingers: the flash is gone within 0.22 seconds and
    // the crater within 0.45, while the ring takes up to 0.6 and the smoke up to 1.8. The flash
    // therefore lies on top without hiding the rest for long.
    Burst(impact, 1,
          {.name = "crater",
           .tile = SheetTile::Crater,
           .order = order + 2,
           .life = 0.45f,
           .size = {1.6f, 2.4f},
           .color = {1, 0.75f, 0.45f},
           .fade = {.mid = 0.4f}});
    Burst(impact, 1,
          {.name = "flash",
           .tile = SheetTile::Glow,
           .order = order + 3,
           .life = 0.22f,
           .size = {2.6f, 3.2f},
           .color = {1, 0.8f, 0.5f},
           .fade = {.mid = 0.2f},
           .grow = Curve::Linear(1, 1.4f)});
    Burst(impact, 1,
          {.name = "ring",
           .tile = SheetTile::ShockRing,
           .additive = false,
           .order = order - 1,
           .life = 0.6f,
           .size = {1.2f, 1.4f},
           .color = {0.75f, 0.65f, 0.55f},
           .fade = {.birth = 0.9f},
           .grow = Curve::Linear(1, 3.2f)});
    ThrowRocks(impact, order + 1);
    Burst(impact, 7,
          {.name = "smoke",
           .tile = SheetTile::Smoke,
           .additive = false,
           .order = order,
           .life = 1.8f,
           .size = {0.7f, 1},
           .speed = {0.1f, 0.25f},
           .color = {0.18f, 0.16f, 0.15f},
           .fade = {0.6f, 0.4f},
           .grow = Curve::Linear(1, 2.2f),
           .drift = {{-0.1f, 0.7f, 0}, {0.1f, 1.2f, 0}}});
    ThrowEmbers(impact, order + 2);
}

// The dust is blended so that it can look dull, and the additive sparks lie one layer above it so
// that they are not veiled.
void BoltBursts(Handle<Node> impact, int order) {
    Burst(impact, 4,
          {.name = "dust",
           .tile = SheetTile::Smoke,
           .additive = false,
           .order = order,
           .life = 0.7f,
           .size = {0.45f, 0.7f},
           .speed = {0.4f, 0.9f},
           .color = {0.62f, 0.55f, 0.45f},
           .fade = {0.8f, 0.7f},
           .grow = Curve::Linear(1, 2)});
    Burst(impact, 8,
          {.name = "spark",
           .order = order + 1,
           .life = 0.35f,
           .size = {0.15f, 0.28f},
           .speed = {1.4f, 2.8f},
           .color = {1, 0.9f, 0.6f},
           .fade = {.mid = 0.6f},
           .gravity = 0.4f});
}

}  // namespace

// Attach is not needed first: this checks the switch and the sheet itself, and any caller may use
// it with a place and an order. A unit that is neither of the two siege engines gets no burst.
void ZARN_ProjFx::Impact(Data::UnitID owner, Vec3 at, int order) {
    if (!On() || !Ready()) {
        return;
    }
    const Handle<Node> impact = Node::Create("~ZARN_ProjImpact");
    // Placed before any particles are hung on it, so that they start at the point of impact.
    impact->SetPosition(at);
    impact->DestroyAfter(kImpactSeconds);
    if (owner == Data::UnitID::siegeballista) {
        BoltBursts(impact, order);
    } else if (owner == Data::UnitID::siegecatapult) {
        // These three do not depend on the filmed blast, so a boulder burns, scorches and sounds
        // the same in either look.
        ZARN_BuildingBurn::IgniteAt2D(at, /*radiusCells=*/1);
        ZARN_BuildingBurn::ScorchAt2D(at, /*radiusCells=*/1);
        ZARN_Sfx::At2D("sg_boulder_impact", at, ZarnPrio::ImportantImpact, 1);
        // The result chooses the look. The filmed blast brings only the ball of fire, so rocks and
        // embers are added here; the plain look throws its own.
        if (SimBlast(impact, at, order)) {
            ThrowRocks(impact, order + 3);
            ThrowEmbers(impact, order + 3);
        } else {
            PlainBoulderBursts(impact, order);
        }
    }
}

// Both refusals come before the child node is made, which leaves the parent bare for the plain
// sprites.
bool ZARN_ProjFx::SimBlast(Handle<Node> parent, Vec3 at, int order) {
    if (!HasFilmedBlast()) {
        return false;
    }
    // A static local is initialised when control first reaches it, so with the option switched off
    // the texture is never loaded.
    static const Ref<Material> simM = LoadBlast();
    if (!simM) {
        return false;
    }
    // One particle carries the whole film, and its life equals the playing time, so the last cell
    // coincides with the end of the fade. With 6 a side, play starts at cell 6 and covers 1 - 1/6
    // of the sheet, which ends at cell 35.
    const ParticleEffect blast{.duration = kBlastSeconds,
                               .capacity = 2,
                               .emission = {.bursts = {{.count = 1}}},
                               .start = {.life = kBlastSeconds, .size = 4.2f * ZARN_FX::CellSize()},
                               .overLife = {.color = {.alpha = {{0, 1}, {0.6f, 0.95f}, {1, 0}}}},
                               // It starts at the second row, with the fire already grown.
                               .sheet = {.columns = kBlastSide,
                                         .rows = kBlastSide,
                                         .firstCell = kBlastSide,
                                         .cycles = 1 - 1.0f / kBlastSide}};
    const Handle<Node> node = Node::Create("firesim", parent);
    // Raises the fire by about half a cell, so that most of a ball 4.2 cells wide does not sit
    // below the point of impact.
    node->SetPosition(at + kUp * (0.55f * ZARN_FX::CellSize()));
    const Handle<ParticleSystem> fire = node->Add<ParticleSystem>(blast, simM);
    fire->sortingOrder = order + 2;
    fire->Play();
    // Set only when the filmed blast really plays; plain bursts leave both values alone.
    LastBlastAt = at;
    LastBlastT = Time::Now();
    return true;
}

}  // namespace Orvessa::Keepwright
