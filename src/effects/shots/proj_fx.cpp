/*
 * Dresses the flying shots of ballistas, catapults and sorcerers with sprites, trails and particle
 * streams, and plays the burst where they land. A siege shot is driven by its caller: Attach
 * builds a Live, Tick follows the motion frame by frame, and Detach lets the trails fade and hands
 * over to Impact. An orb drives itself through a component on the projectile's node, whose
 * destruction sets off the burst. Attach, AttachOrb and Impact check the switch and the effect
 * sheet first, so the helpers they call can count on both. Sorting orders are relative to the core
 * sprite's or to the one passed in.
 */
#include "effects/shots/proj_fx.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/flat/fx.hpp"
#include "effects/shots/effect_sheet.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/sfx.hpp"
#include "services/resources/res.hpp"
#include "stage/fight_end.hpp"
#include "world3d/fire/building_burn.hpp"

namespace Orvessa::Keepwright {
using namespace SheetParts;
namespace {

// ---- The bolt of a ballista and the stone of a catapult in flight

void DressBolt(ZARN_ProjFx::Live& live, Handle<Node> shot, int order) {
    // The bolt's own sprite stays in view, so both trails lie beneath it: with the bolt at order
    // 10, the bright streak is at 9 and the wider, longer-lasting wind at 8.
    live.trails = {Trail(shot, {.name = "streak",
                                .time = 0.14f,
                                .width = 0.12f,
                                .color = {1, 0.95f, 0.8f, 0.95f},
                                .additive = true,
                                .order = order - 1}),
                   Trail(shot, {.name = "wind",
                                .time = 0.38f,
                                .width = 0.32f,
                                .color = {0.85f, 0.88f, 0.92f, 0.35f},
                                .order = order - 2})};
}

// With order 10, the smoke is at 8, the fire at 9, the comet at 10 and the embers at 11. The glow
// gets no order here; the Tick that Attach makes straight afterwards puts it at 9.
void DressBoulder(ZARN_ProjFx::Live& live, Handle<Node> shot, int order) {
    // Smoke lives 0.9 to 1.5 seconds and fire at most 0.3, so a long dark tail follows a short
    // flame. It is not additive, because added light cannot darken what lies behind it.
    const Particles smoke{.name = "smoke",
                          .tile = SheetTile::Smoke,
                          .additive = false,
                          .order = order - 2,
                          .life = {0.9f, 1.5f},
                          .size = {0.55f, 0.85f},
                          .color = {0.13f, 0.11f, 0.1f},
                          .fade = {0.85f, 0.6f},
                          .grow = Curve::Linear(0.6f, 2.4f),
                          .gravity = -0.04f,
                          .drift = {{-0.15f, 0.15f, 0}, {0.15f, 0.35f, 0}},
                          .turn = {0, 360}};
    const Particles fire{.name = "fire",
                         .tile = SheetTile::Glow,
                         .order = order - 1,
                         .life = {0.18f, 0.3f},
                         .size = {0.5f, 0.8f},
                         .color = {1, 0.5f, 0.15f},
                         .fade = {0.9f, 0.5f},
                         .grow = Curve::Linear(1, 0.3f)};
    const Particles embers{.name = "embers",
                           .order = order + 1,
                           .life = {0.4f, 0.8f},
                           .size = {0.18f, 0.32f},
                           .speed = {0.2f, 0.8f},
                           .color = {1, 0.7f, 0.3f},
                           .fade = {.mid = 0.8f},
                           .gravity = 0.25f};
    live.comet = Spr(shot, "comet", SheetTile::Comet, 1.25f);
    live.comet->sortingOrder = order;
    live.glow = Spr(shot, "glow", SheetTile::Glow, 1.4f, {1, 0.55f, 0.2f, 0.75f});
    // Smoke and fire are counted by distance, so the tail is equally dense at any speed. Embers
    // come by the second: 26 of them, living 0.4 to 0.8 seconds each, keep roughly 10 to 21 in the
    // air.
    live.ps = {Stream(shot, smoke, {.perDistance = 5.5f}), Stream(shot, fire, {.perDistance = 7}),
               Stream(shot, embers, {.perSecond = 26})};
}

// ---- A sorcerer's orb, in flight and when it bursts

/// Added by `ZARN_ProjFx::AttachOrb`, in place of the projectile's own sprite.
class OrbFx : public Component {
public:
    // The core may be null: Order then gives 0 and HideCore does nothing.
    explicit OrbFx(Handle<SpriteRenderer> core) : core_(core) {}

private:
    void OnCreated() override;
    void LateUpdate() override;
    void OnDestroyed() override;
    void HideCore() const;
    // Read afresh at each use, so the orb follows a core whose order changes in flight, even
    // though that core is hidden.
    int Order() const { return core_ ? core_->sortingOrder : 0; }

    Handle<SpriteRenderer> core_;
    Handle<SpriteRenderer> comet_;
    Handle<SpriteRenderer> glow_;
    // Kept so that OnDestroyed can let the embers already in the air fade out.
    Handle<Node> embers_;
    // Empty until the first LateUpdate, which is how OnDestroyed recognises an orb that never got
    // a frame of flight.
    std::optional<Vec3> last_;  ///< where it was in the frame before
};

// Shared by the embers in flight and the sparks of the burst, so that one seems to turn into the
// other.
constexpr Color kSparkPink{1, 0.6f, 1};

void OrbBursts(Vec3 at, int order) {
    // The burst needs a node of its own, because the projectile's node is being destroyed when
    // this runs.
    const Handle<Node> impact = Stage::EndWithFight(Node::Create("~ZARN_OrbImpact"));
    impact->SetPosition(at);
    // Well beyond the longest life used here, the 0.4 seconds of the sparks.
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

// The comet and the glow get their orders in LateUpdate, whereas the embers take theirs once,
// here, and keep it.
void OrbFx::OnCreated() {
    HideCore();
    comet_ = Spr(GetNode(), "orb_comet", SheetTile::Comet, 0.9f, {1, 0.55f, 1});
    glow_ = Spr(GetNode(), "orb_glow", SheetTile::Glow, 0.9f, {0.85f, 0.4f, 1, 0.8f});
    const Particles embers{.name = "orb_embers",
                           .order = Order(),
                           .life = {0.3f, 0.55f},
                           .size = {0.14f, 0.26f},
                           .color = kSparkPink,
                           .fade = {.mid = 0.7f},
                           .grow = Curve::Linear(1, 0.2f)};
    embers_ = Stream(GetNode(), embers, {.perDistance = 9});
}

void OrbFx::HideCore() const {
    if (core_) {
        core_->SetEnabled(false);
    }
}

void OrbFx::LateUpdate() {
    // Hiding the core again each frame keeps it out of sight even if other code enables it during
    // the flight.
    HideCore();
    const Vec3 here = GetNode()->Position();
    // In the first frame last_ is empty, so the motion is zero and gives the comet no direction.
    // Later it is the step since the frame before: from (2, 1) to (2.5, 1) it is (0.5, 0).
    PointAlong(comet_, here - last_.value_or(here));
    last_ = here;
    comet_->sortingOrder = Order() + 1;
    glow_->sortingOrder = Order();
}

void OrbFx::OnDestroyed() {
    // Without a known place there is nowhere to burst. While the application quits, a burst would
    // only add nodes to a scene that is being torn down.
    if (!last_ || Application::IsQuitting()) {
        return;
    }
    // Longer than the 0.55 seconds that an ember can live, so none is cut short.
    LetDieOut(embers_, 0.8f);
    if (ZARN_ProjFx::On()) {
        // Bursts where the last LateUpdate saw the orb, not where a later move may have put it.
        OrbBursts(*last_, Order());
    }
}

// ---- Where a bolt or a stone strikes

/// A catapult's stone bursts in a filmed blast; otherwise in plain sprites.
constexpr OnUnlessZero HasFilmedBlast{"-zarnfiresim"};

constexpr float kImpactSeconds = 3;
constexpr float kBlastSeconds = 1.6f;
constexpr int kBlastSide = 6;

// Gives null when the texture is not there, which SimBlast passes on as a refusal.
Ref<Material> LoadBlast() {
    const Ref<Texture> sheet = ZARN_Res::Load<Texture>("ZARN_FIRESIM/FIRE_BLAST_6x6");
    Log::Info("[FIRESIM] no vat ly: {}", Format::Bool(sheet != nullptr));
    return sheet ? EffectMaterial("FIRESIM_BLAST", sheet, /*additive=*/false) : nullptr;
}

// Used by both looks of a boulder: at order + 3 above the filmed fire, at order + 1 among the
// plain sprites.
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
    // The layers do not follow the order of the calls. From the bottom up they are the ring at
    // order - 1, smoke at order, rocks at + 1, crater and embers at + 2, and the flash at + 3.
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

bool ZARN_ProjFx::Ready() {
    return EffectSheet::Get() != nullptr;
}

Ref<Sprite> ZARN_ProjFx::Tile(int index) {
    const EffectSheet* sheet = EffectSheet::Get();
    return sheet && InRange(index, sheet->tiles) ? sheet->tiles[index] : nullptr;
}

Ref<Material> ZARN_ProjFx::AddMat() {
    return Ready() ? EffectSheet::Get()->addM : nullptr;
}

// Returns nothing, and adds nothing to the shot, for units other than these two. The caller keeps
// the result and must call Detach while the shot still exists.
std::optional<ZARN_ProjFx::Live> ZARN_ProjFx::Attach(Handle<Node> shot, Data::UnitID owner,
                                                     Handle<SpriteRenderer> core) {
    if (!On() || !Ready() || !shot) {
        return std::nullopt;
    }
    const int order = core ? core->sortingOrder : 0;
    Live live{.owner = owner};
    if (owner == Data::UnitID::siegeballista) {
        DressBolt(live, shot, order);
    } else if (owner == Data::UnitID::siegecatapult) {
        // Only the stone gives way to its comet. A bolt's hideCore stays null, so its sprite
        // remains in view.
        live.hideCore = core;
        DressBoulder(live, shot, order);
        // Hides the stone and sets the glow's order at once instead of a frame later. Zero motion
        // has no direction, so the comet keeps the order that DressBoulder gave it.
        live.Tick(Vec3(0), order);
    } else {
        return std::nullopt;
    }
    return live;
}

bool ZARN_ProjFx::AttachOrb(Handle<Node> projectile, Handle<SpriteRenderer> core) {
    if (!On() || !Ready() || !projectile) {
        return false;
    }
    // The component lives on the projectile's node, so the caller has nothing to hold, tick or
    // detach.
    projectile->Add<OrbFx>(core);
    return true;
}

// Touches only the core, comet and glow, none of which a bolt has. Trails and particle streams
// keep the orders they got in Attach.
void ZARN_ProjFx::Live::Tick(Vec3 motion, int order) const {
    if (hideCore) {
        hideCore->SetEnabled(false);
    }
    // A frame without motion leaves the comet's order as it was, while the glow's is set
    // regardless.
    if (PointAlong(comet, motion)) {
        comet->sortingOrder = order;
    }
    if (glow) {
        glow->sortingOrder = order - 1;
    }
}

void ZARN_ProjFx::Live::Detach(Vec3 at) const {
    for (const Handle<Node>& particles : ps) {
        // Covers the smoke, the longest-lived of the streams at up to 1.5 seconds.
        LetDieOut(particles, 2.2f);
    }
    for (const Handle<Node>& trail : trails) {
        // Covers the bolt's wind trail, which lasts 0.38 seconds.
        LetDieOut(trail, 0.6f);
    }
    // A bolt has no comet, so its impact is layered from 0: dust at 0 and sparks at 1.
    Impact(owner, at, comet ? comet->sortingOrder : 0);
}

void ZARN_ProjFx::Impact(Data::UnitID owner, Vec3 at, int order) {
    if (!On() || !Ready()) {
        return;
    }
    const Handle<Node> impact = Stage::EndWithFight(Node::Create("~ZARN_ProjImpact"));
    impact->SetPosition(at);
    impact->DestroyAfter(kImpactSeconds);
    if (owner == Data::UnitID::siegeballista) {
        BoltBursts(impact, order);
    } else if (owner == Data::UnitID::siegecatapult) {
        // Fire, scorch mark and sound come with every boulder that gets this far, whichever look
        // follows.
        ZARN_BuildingBurn::IgniteAt2D(at, /*radiusCells=*/1);
        ZARN_BuildingBurn::ScorchAt2D(at, /*radiusCells=*/1);
        ZARN_Sfx::At2D("sg_boulder_impact", at, ZarnPrio::ImportantImpact, 1);
        if (SimBlast(impact, at, order)) {
            // SimBlast draws its fire at order + 2, so debris at + 3 flies in front of it.
            ThrowRocks(impact, order + 3);
            ThrowEmbers(impact, order + 3);
        } else {
            PlainBoulderBursts(impact, order);
        }
    }
}

// Refuses before adding anything to the parent, so the caller can play the plain look on the same
// node.
bool ZARN_ProjFx::SimBlast(Handle<Node> parent, Vec3 at, int order) {
    if (!HasFilmedBlast()) {
        return false;
    }
    // Loaded at the first blast and then kept. A failed load is kept too, so every later boulder
    // gets the plain look without another try.
    static const Ref<Material> simM = LoadBlast();
    if (!simM) {
        return false;
    }
    // Of the 36 cells it skips the first 6, and 5/6 of a cycle plays the other 30 in 1.6 seconds,
    // about 19 a second. A full cycle would run past the last cell. The alpha still stands at 0.95
    // after 0.96 seconds and then falls to 0.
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
    // This particle system is built directly rather than through SheetParts, so lengths given in
    // cells must be multiplied by the cell size here.
    node->SetPosition(at + kUp * (0.55f * ZARN_FX::CellSize()));
    const Handle<ParticleSystem> fire = node->Add<ParticleSystem>(blast, simM);
    fire->sortingOrder = order + 2;
    fire->Play();
    // Records the point of impact itself, not the raised centre of the fire.
    LastBlastAt = at;
    LastBlastT = Time::Now();
    return true;
}

}  // namespace Orvessa::Keepwright
