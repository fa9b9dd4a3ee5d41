/*
 * Draws the light behind a hero's blade and finds the building that the blade cuts into. Each tick
 * takes the blade's present ends and compares the tip with its place one tick earlier; that speed
 * sets the strength of the new ribbon sample and decides whether the move may count as a cut.
 * Without a blade or an attack, no sample is added and the old ones fade together. The mesh is
 * rebuilt from the samples at the end of the tick in either case. The clip that has struck is
 * remembered, so that later frames of the same play do not strike again.
 */
#include "heroes/blade/blade_layer.hpp"

#include "base/building/building.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "engine/scene/time.hpp"
#include "figures/hits/hit_mat.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/blade/blade_stats.hpp"
#include "heroes/blade/held_blade.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {

// ---- BladeRibbon

namespace {

constexpr const char* kName = "RND01_TRAIL";

/// Clear at the inner edge, and brightest along the tip's path, where it ends softly.
Ref<Texture> PaintAcross() {
    constexpr float kSoftEdge = 0.2f;
    const Ref<Texture> texture = PaintAlpha({4, 32}, [](Vec2 point) {
        const float outward = (point.y + 1) / 2;
        // The last factor only matters in the outer fifth: at point.y = 0.8, outward is 0.9, and
        // 0.1 / 0.2 leaves half of the brightness.
        return Lerp(0.35f, 1, outward) * SmoothStep(0, 1, outward) *
               SmoothStep(0, 1, (1 - outward) / kSoftEdge);
    });
    texture->SetName(kName);
    return texture;
}

/// Empty without its shader.
Handle<MeshRenderer> MakeBladeRibbon() {
    // Shared by the ribbons of all blades. It stays empty when the shader does not load, so the
    // next call tries again.
    static Ref<Material> rndTrailMat;
    if (!rndTrailMat) {
        const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd");
        if (!shader) {
            return {};
        }
        rndTrailMat = std::make_shared<Material>(shader, kName);
        rndTrailMat->SetMainTexture(PaintAcross());
    }
    return MakeRibbon({.name = "~RND01_TRAIL", .layer = ZARN_World3D::FX_LAYER}, rndTrailMat);
}

}  // namespace

Color BladeRibbon::RndElemColor() {
    using enum ZARN_WorldReact::El;
    switch (ZARN_WorldReact::HeroElement()) {
        case HOA:
            return {1, 0.55f, 0.2f, 0.9f};
        case BANG:
        case THUY:
            return {0.55f, 0.85f, 1, 0.9f};
        case DOC:
            return {0.5f, 1, 0.45f, 0.85f};
        case THO:
            return {1, 0.82f, 0.45f, 0.85f};
        case LOI:
            return {0.75f, 0.6f, 1, 0.9f};
        case KIM:
            break;
    }
    // KIM arrives here through its break, as does a value that no case names.
    return {0.92f, 0.95f, 1, 0.85f};
}

BladeRibbon::~BladeRibbon() {
    Destroy(Handle<Node>(ribbon_));
}

void BladeRibbon::Add(const TrailSample& sample) {
    frames_.Pass(Time::Delta());
    frames_.Add(samples_, sample);
    if (Count(samples_) > kMaxSamples) {
        samples_.erase(samples_.begin());
    }
}

void BladeRibbon::RndTrailFade(float dt) {
    constexpr float kFadeSeconds = 0.22f;
    // From 1 the fade takes 0.22 s, so a frame of 0.022 s takes off a tenth. The lower bound gives
    // exactly 0, which the comparison below relies on. Clearing the samples then keeps a later
    // attack from being joined to the points of this one.
    rFade_ = std::max(rFade_ - dt / kFadeSeconds, 0.0f);
    if (rFade_ == 0) {
        samples_.clear();
    }
}

void BladeRibbon::RndTrailBuild() {
    constexpr int kRowsPerSample = 5;  // a quick swing turns far between two frames
    // A strip needs two rows of points. Once the fade has cleared the samples, this branch is what
    // empties the mesh that was drawn last.
    if (Count(samples_) < 2) {
        Hide();
        return;
    }
    if (!ribbon_) {
        ribbon_ = MakeBladeRibbon();
    }
    if (!ribbon_) {
        return;
    }
    const Color element = RndElemColor();
    RibbonBuilder strip(ClearRibbon(*ribbon_), RibbonSides::One);
    for (const TrailRow& row : SmoothTrail(samples_, kRowsPerSample)) {
        // The square makes the light fall off quickly along the ribbon: at full strength and
        // unfaded, a row at 0.5 keeps a quarter of the element's alpha.
        const Color color =
            element.WithAlpha(element.a * rFade_ * row.along * row.along * row.strength);
        strip.Row({{row.inner, color, {row.along, 0}}, {row.tip, color, {row.along, 1}}});
    }
    ZARN_World3D::FxWant();
}

void BladeRibbon::Hide() {
    // A mesh that is already empty is left alone, as this runs in each frame without a ribbon.
    if (ribbon_ && ribbon_->mesh->VertexCount() > 0) {
        ClearRibbon(*ribbon_);
    }
}

// ---- BladeLayer

namespace {

// The tip's speed, in the model's units a second.
constexpr float kRibbonBegins = 2.5f;
constexpr float kRibbonFull = 9;
constexpr float kSlowestCut = 3;

// A tip cuts between these heights, in metres,
constexpr float kLowestCut = -0.3f;
constexpr float kHighestCut = 2;
// and for these seconds around its clip's release.
constexpr float kCutsBefore = 0.12f;
constexpr float kCutsAfter = 0.3f;

}  // namespace

// Members are initialised in the order of their declaration, so measures_ has to stay ahead of
// isOn_ in the class, which reads it.
BladeLayer::BladeLayer(HeroRig& rig)
    : rig_(rig),
      measures_(RND01()),
      isOn_(rig.IsSect() && (measures_ || BLADEFX())),
      held_(rig.model) {}

void BladeLayer::RndTick(float dt) {
    if (!isOn_) {
        return;
    }
    const std::optional<BladeEnds> blade = RndBladeRoom();
    if (measures_) {
        if (blade) {
            RndGrip(rig_, *blade);
        }
        bladeStats.RndSummary();
    }
    if (blade) {
        Follow(*blade, dt);
    } else {
        ribbon_.RndTrailFade(dt);
    }
    ribbon_.RndTrailBuild();
}

void BladeLayer::Follow(const BladeEnds& blade, float dt) {
    constexpr float kFreshAttack = 0.05f;  // seconds
    const Tip tip{.inModel = rig_.model->ToLocal(blade.tip), .inView = rig_.RoomToWorld(blade.tip)};
    // The tip is stored before the early return below, so that the first frame of an attack is
    // measured from the frame before it and not from the last attack. On the very first call there
    // is no earlier tip; the present one stands in, which gives speed 0 and no cut.
    const Tip before = std::exchange(previousTip_, tip).value_or(tip);
    if (!rig_.action.PlaysAttackSlot() || !rig_.clips.slots[HeroSlot::ATTACK]) {
        rContactClip_ = nullptr;
        ribbon_.RndTrailFade(dt);
        return;
    }

    // Measured within the model, so that a hero who walks or turns does not seem to swing. The
    // sweep for the buildings uses the 2D view instead, where they stand. The division needs a dt
    // above 0.
    const float speed = Distance(before.inModel, tip.inModel) / dt;
    Sample(blade, speed);
    ribbon_.Hold();
    const float height = blade.tip.y - rig_.RoomGround().y;
    if (speed > kSlowestCut && height > kLowestCut && height < kHighestCut) {
        Cut({.from = before.inView, .to = tip.inView, .height = height});
    }
    // A play that has just begun may strike again, even if it repeats the clip that struck last.
    if (rig_.action.atkT < kFreshAttack) {
        rContactClip_ = nullptr;
    }
}

void BladeLayer::Sample(const BladeEnds& blade, float speed) {
    constexpr float kRibbonInnerEdge = 0.55f;  // from butt to tip
    const std::optional<Vec3> tip = rig_.To3DRoom(blade.tip);
    const std::optional<Vec3> inner = rig_.To3DRoom(blade.At(kRibbonInnerEdge));
    if (tip && inner) {
        // Speed 2.5 gives strength 0, 5.75 gives 0.5 and 9 gives 1. Slow frames are still added,
        // so that the ribbon has no gaps.
        ribbon_.Add({.tip = *tip,
                     .inner = *inner,
                     .strength = InverseLerp(kRibbonBegins, kRibbonFull, speed)});
        ++bladeStats.RndTrailFrames;
    }
}

void BladeLayer::Cut(const BladeSweep& sweep) {
    constexpr int kLoggedContacts = 12;
    const Clip& clip = rig_.clips.slots[HeroSlot::ATTACK];
    if (clip == rContactClip_) {
        return;
    }
    // With a release at 0.50 s, contacts count from 0.38 s to 0.80 s. A fast move before that is
    // the wind-up and is only counted; one after it is the follow-through.
    const float sinceRelease = rig_.action.atkT - rig_.layers.skills->RelT(clip);
    if (sinceRelease < -kCutsBefore) {
        ++bladeStats.RndContactEarly;
        return;
    }
    if (sinceRelease > kCutsAfter) {
        return;
    }
    if (const Handle<Building> building = BuildingContact::RndContact(sweep)) {
        // Set only on a hit, so a sweep that meets nothing leaves the next frame free to try. It
        // also has to come before the log line, which takes the clip's name and length from it.
        rContactClip_ = clip;
        if (++bladeStats.RndContacts <= kLoggedContacts) {
            LogContact(*building, sweep.height);
        }
    }
}

void BladeLayer::LogContact(const Building& building, float height) const {
    Log::Info("[RND01] CHAM {} t={}s/{} vao {} ({}) do cao mui {} m",
              HeroClips::ShortName(rContactClip_), Format::Number(rig_.action.atkT, "0.00"),
              Format::Number(rContactClip_->length, "0.00"), Data::ToString(building.data().id),
              ZARN_HitMat::NameOf(ZARN_HitMat::Of(&building.data())),
              Format::Number(height, "0.00"));
}

}  // namespace Orvessa::Keepwright
