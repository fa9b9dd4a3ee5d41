/*
 * Moves the hero's figure towards its simulated place plus a lead, and returns false for a figure
 * that it leaves to the caller. Drive reads the steering state, lets HeroLead::Advance grow or
 * shrink the lead, then closes the gap at a limited speed. The lead and its timers are shared
 * static state, so only one hero can be led at a time.
 */
#include "combat/hero_predict.hpp"

#include "base/battle_pieces.hpp"
#include "combat/combat_hud.hpp"
#include "combat/controls/picking.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/time.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Seconds that an order takes to the server and back.
constexpr NumberOption GivenLatency{"-zarnpredlat", -1};

bool IsHeld(const Sim::Unit& hero) {
    return hero.zarnCastLock > 0 || hero.zarnBodyLock > 0 || hero.zarnStun > 0 ||
           hero.zarnRoot > 0 || hero.zarnDashDur > 0;
}

/// The world vector of one second's walk.
Vec3 Stride(const Sim::Unit& hero, Vec2 direction) {
    // Subtracting the image of the origin leaves a pure displacement, whatever offset the mapping
    // adds.
    return Combat::BattleToWorld(direction * hero.unit.moveSpeed * Sim::kCell) -
           Combat::BattleToWorld({0, 0});
}

}  // namespace

void Combat::HeroLead::Advance(const Frame& frame) {
    constexpr float kLeastStep = 0.0001f;
    constexpr float kPatience = 0.25f;  // seconds
    constexpr float kLeastSpeed = 0.5f;
    constexpr float kHaste = 1.6f;
    constexpr float kLeastLatency = 0.05f;

    const bool moved = Distance(frame.simPosition, lastSim_) > kLeastStep;
    lastSim_ = frame.simPosition;
    stillT_ = moved ? 0 : stillT_ + frame.seconds;
    holdT_ = frame.steering ? holdT_ + frame.seconds : 0;
    // With a latency of 0.22, steering must last over 0.47 seconds and the stillness over 0.25,
    // because the simulation cannot answer an order sooner.
    blocked = holdT_ > frame.latency + kPatience && stillT_ > kPatience;

    float speed = std::max(Length(frame.velocity), kLeastSpeed) * kHaste;
    if (!frame.steering) {
        // After release the lead drains at a rate set by its own length: 0.66 at a latency of 0.22
        // starts at 3 a second, and the rate stops falling at 0.8.
        speed = std::max(speed, Length(lead) / std::max(frame.latency, kLeastLatency));
    }
    const Vec3 wanted = frame.steering && !blocked ? frame.velocity * frame.latency : Vec3(0);
    lead = MoveTowards(lead, wanted, speed * frame.seconds);
}

float ZARN_HeroPredict::Lat() {
    const float given = GivenLatency();
    const float usual = Platform().IsMobile() ? 0.3f : 0.22f;
    return given >= 0 ? given : usual;
}

bool ZARN_HeroPredict::Drive(Handle<Node> figure) {
    constexpr float kLongestFrame = 0.1f;
    constexpr float kWalkShare = 1.25f;  // the figure is at least this much faster than the hero,
    constexpr float kCatchUpRate = 12;   // and closes a wide gap at this rate
    // Other figures pass through here every frame, so this exit must not reset the lead.
    if (!figure || figure != Stage::HeroNode()) {
        return false;
    }
    const Sim::Unit* hero = ZARN_CombatHud::I ? ZARN_CombatHud::I->controls.link.Hero() : nullptr;
    if (hero == nullptr || !hero->IsAlive() || !On()) {
        ahead_ = {};
        return false;
    }
    const Combat::MoveSender& moves = ZARN_CombatHud::I->controls.moves;
    const bool steering = moves.PredOn && !IsHeld(*hero);
    // Without steering the direction is arbitrary; only the length counts, as a floor for the
    // catch-up speed.
    const Vec3 stride = Stride(*hero, steering ? moves.PredDir : Vec2(1, 0));
    const float seconds = std::min(Time::Delta(), kLongestFrame);
    ahead_.Advance({.seconds = seconds,
                    .latency = Lat(),
                    .steering = steering,
                    .velocity = steering ? stride : Vec3(0),
                    .simPosition = Combat::ToVec(hero->position)});

    const Vec3 target = figure->Get<BattleUnit>()->Walk(seconds) + ahead_.lead;
    const float gap = Distance(figure->Position(), target);
    // At 3 units a second the floor is 3.75; beyond a gap of 0.31 the second term takes over.
    const float speed = std::max(kWalkShare * Length(stride), kCatchUpRate * gap);
    figure->SetPosition(MoveTowards(figure->Position(), target, speed * seconds));
    ++Frames;
    if (steering) {
        Report(gap);
    }
    return true;
}

void ZARN_HeroPredict::Report(float gap) {
    constexpr float kLogGap = 5;
    if (Time::Unscaled() < logT_) {
        return;
    }
    logT_ = Time::Unscaled() + kLogGap;
    Log::Info("[PREDICT] tay: di truoc {} (tre {} s) | lech hinh-dich {}{}",
              Format::Number(Length(ahead_.lead), "0.00"), Format::Number(Lat(), "0.00"),
              Format::Number(gap, "0.00"), ahead_.blocked ? " | BI CHAN" : "");
}

}  // namespace Orvessa::Keepwright
