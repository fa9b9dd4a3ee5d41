// The water palm, when the 3D layer does not draw it.
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/particles/effect_shots.hpp"
#include "skills/particles/sects/sequences.hpp"

namespace Orvessa::Keepwright::SkillParticles {

using namespace ZARN_EfkNC;

namespace {

void LogMoment(std::string_view moment, float began) {
    Log::Info("[NMEV] {} t={:.2f} frame={}", moment, Time::Now() - began, Time::FrameCount());
}

// Empty when the effect is missing, which is why the speed is set behind a check.
Handle<ParticlePlayer> Bolt(Vec3 from, Vec3 to, float speed) {
    const auto bolt = Play("NM96_BOLT", from, Stretched(to - from, 1.2f));
    if (bolt) {
        bolt->SetSpeed(speed);
    }
    return bolt;
}

}  // namespace

Steps Nm96(Shot shot) {
    // The bolt flies in the last 45 percent of the cast, so the water hits as the cast ends: for 1
    // second it leaves at 0.55 and plays at 0.233 / 0.45, about 0.52 of its speed.
    const float flight = shot.castTime * 0.45f;
    co_await Seconds(shot.castTime - flight);
    EffectShots::ShotSeq(
        {.name = "NEW_NM96", .at = Lerp(shot.from, shot.to, 0.5f), .count = 20, .maxPer = 3});
    Bolt(shot.from, shot.to, SpeedFor(0.233f, flight));
    co_await Seconds(flight);
    Play("NM_WATER_HIT", shot.to, Facing(1.3f));
}

Steps Nm96Hand(Shot shot) {
    const float began = Time::Now();
    co_await Seconds(0.6666667f);
    const Vec3 body = shot.figure ? shot.figure->GetNode()->Position() : shot.from;
    LogMoment("NM96_RELEASE", began);
    // The speed is 0.233 / 0.2, which fits the bolt to the wait below; change the two together.
    Bolt(HandOf(shot.figure, body), shot.to, 1.165f);
    co_await Seconds(0.2f);
    Play("NM_WATER_HIT", shot.to, Facing(1.3f));
    LogMoment("NM96_CONTACT", began);
}

}  // namespace Orvessa::Keepwright::SkillParticles
