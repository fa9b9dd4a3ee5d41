#include "heroes/plus/plus_weapon.hpp"

#include "core/log.hpp"
#include "engine/math/color_text.hpp"
#include "engine/scene/time.hpp"
#include "heroes/blade/sect/blade_layer.hpp"
#include "heroes/plus/plus_aura_runner.hpp"
#include "stage/room.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSpeedSmoothing = 0.6f;  ///< a frame
constexpr float kPulseDecay = 3;         ///< a second
constexpr float kLeastSwing = 0.02f;

/// Model units a second, from no swing to a full one.
constexpr Between<float> kBladeSpeeds{2.5f, 9};
constexpr Between<float> kPalmSpeeds{1, 4};

// A palm strikes when so fast a swing loses so much in one frame.
constexpr float kStrikeFrom = 0.55f;
constexpr float kStrikeDrop = 0.25f;
constexpr float kPalmLifeShare = 0.6f;
constexpr float kPalmInner = 0.35f;

}  // namespace

PlusWeapon::PlusWeapon(HeroRig& rig)
    : rig_(rig), palm_(rig.model), aura_(rig.model), slash_(rig.host), sparks_(rig.host) {}

bool PlusWeapon::IsOwnHero() const {
    return !rig_.instSect || Stage::room.ownFigure == rig_.figure;
}

PlusLook PlusWeapon::WantedLook() const {
    return !PlusAuraRunner::Off && IsOwnHero() ? PlusAuraRunner::Own() : PlusLook{};
}

void PlusWeapon::PlusWeaponTick(float dt) {
    UpdateLook();
    if (look_.tier == 0) {
        slash_.PlusTrailClear();
        return;
    }
    const std::optional<Edge> edge = FindEdge();
    const bool attacks = rig_.action.Plays() && rig_.clips.slots.at(rig_.action.actIdx);
    const float speed = MeasureSwing(edge, dt);
    if (edge && edge->isPalm) {
        const bool stops = lastSwing_ > kStrikeFrom && speed < lastSwing_ - kStrikeDrop;
        LightPalms(edge->ends.tip, attacks && stops, dt);
    }
    lastSwing_ = speed;

    const float swing = attacks ? speed : 0;
    pulse_ = std::max(swing, pulse_ - kPulseDecay * dt);
    aura_.Show(look_, pulse_);

    rig_.layers.blade->HideRibbon();
    slash_.Age(dt, LifeOf(edge));
    if (edge) {
        Cut(*edge, swing, dt);
    }
    slash_.PlusTrailBuild(look_);
    if (!slash_.IsEmpty() || look_.Sparkles()) {
        ZARN_World3D::FxWant();
    }
}

void PlusWeapon::PlusFxDetach() {
    aura_.PlusAuraAttach(false);
    slash_.PlusTrailClear();
    sparks_.Clear();
    look_.tier = 0;
}

void PlusWeapon::UpdateLook() {
    if (const PlusLook wanted = WantedLook(); wanted != look_) {
        look_ = wanted;
        scan_.Hurry();
        if (look_.tier > 0) {
            Log::Info("[PLUS12] vu khi bac {} mau {}: {} phai {}", look_.tier,
                      Format::Rgba(look_.color), rig_.host->Name(), rig_.code);
        }
    }
    if (scan_.IsDue(Time::Unscaled())) {
        aura_.PlusAuraAttach(look_.tier > 0);
    }
}

std::optional<PlusWeapon::Edge> PlusWeapon::FindEdge() {
    if (const auto blade = rig_.layers.blade->RndBladeRoom(); blade && !palm_.Outreaches(*blade)) {
        return Edge{.ends = *blade};
    }
    if (const auto reach = palm_.PalmSeg()) {
        return Edge{.ends = *reach, .isPalm = true};
    }
    return std::nullopt;
}

float PlusWeapon::MeasureSwing(const std::optional<Edge>& edge, float dt) {
    float speed = 0;
    if (edge) {
        const Vec3 tip = rig_.model->ToLocal(edge->ends.tip);
        speed = Distance(tip, std::exchange(lastTip_, tip).value_or(tip)) / dt;
    }
    tipSpeed_ = Lerp(tipSpeed_, speed, kSpeedSmoothing);
    const Between<float>& range = edge && edge->isPalm ? kPalmSpeeds : kBladeSpeeds;
    return InverseLerp(range.low, range.high, tipSpeed_);
}

void PlusWeapon::LightPalms(Vec3 tip, bool strikes, float dt) {
    std::vector<Vec3> hands;
    for (const Handle<Node>& hand : {palm_.Right().hand, palm_.Left().hand}) {
        if (const auto at = hand ? rig_.To3DRoom(hand->Position()) : std::nullopt) {
            hands.push_back(*at);
        }
    }
    sparks_.HandGlow(look_, hands, RoomToWorldScale(), dt);
    if (const auto at = strikes ? rig_.To3DRoom(tip) : std::nullopt) {
        sparks_.PalmBurst(look_, *at, RoomToWorldScale());
    }
}

void PlusWeapon::Cut(const Edge& edge, float swing, float dt) {
    const auto at = [&](float share) { return rig_.To3DRoom(edge.ends.At(share)); };
    const auto inner = at(edge.isPalm ? kPalmInner : PW_INNER.at(look_.tier));
    const auto outer = at(edge.isPalm ? 1 : 1 + PW_EXT.at(look_.tier));
    const auto tip = at(1);
    if (!inner || !outer || !tip) {
        return;
    }
    if (swing > kLeastSwing) {
        slash_.Add({.tip = *outer, .inner = *inner, .strength = swing, .life = LifeOf(edge)});
    }
    if (!edge.isPalm && look_.Sparkles()) {
        sparks_.PlusParticles(look_, *inner, *tip, swing, dt);
    }
}

float PlusWeapon::LifeOf(const std::optional<Edge>& edge) const {
    return PW_LIFE.at(look_.tier) * (edge && edge->isPalm ? kPalmLifeShare : 1);
}

float PlusWeapon::RoomToWorldScale() const {
    const auto ground = rig_.To3DRoom(rig_.RoomGround());
    const auto above = rig_.To3DRoom(rig_.RoomGround() + kUp);
    return ground && above ? Distance(*ground, *above) : 1;
}

}  // namespace Orvessa::Keepwright
