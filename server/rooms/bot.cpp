#include "server/rooms/bot.hpp"

#include "core/numbers.hpp"
#include "sim/rooms/mp_blows.hpp"
#include "sim/rooms/mp_steering.hpp"

namespace Orvessa::Keepwright::Server {

using namespace ZarnMpCore;

namespace {

constexpr float kAttackDistance = 2.0f;
constexpr float kChaseDistance = 4.0f;
constexpr int kWaypointTicks = 10;
constexpr int kMoodTicks = 45;

/// The chances of a press in one tick, which make a bot as slow as a person.
constexpr float kAttackChance = 0.5f;
constexpr float kSkillChance = 0.05f;
constexpr float kDashChance = 0.02f;

}  // namespace

std::uint8_t PressForFoe(Random& random, const RoomHero& hero, float foeDistance) {
    if (!hero.mover.carry) {
        for (int slot = 0; slot < kSlots; ++slot) {
            if (foeDistance < SafeReachOf(slot) && Cd(hero.mover, slot) == 0 &&
                random.Chance(kSkillChance)) {
                return Button::Skill(slot);
            }
        }
    }
    return foeDistance < kAttackDistance && random.Chance(kAttackChance) ? Button::kAttack : 0;
}

Input Bot::Think(Field& field, const RoomHero& hero, const BotAim& aim) {
    if (hero.IsDown()) {
        return {};
    }
    const RoomHero* foe = field.NearestFoe(hero);
    const float foeDistance = foe != nullptr ? Distance(hero.Place(), foe->Place()) : 1e9f;
    const std::uint8_t buttons = PressForFoe(field.random, hero, foeDistance);
    if (buttons != 0 && buttons != Button::kAttack) {
        return PushStick(Direction(foe->Place() - hero.Place()), buttons);
    }

    const bool chases =
        FeelsLikeChasing(field.random) && aim.mayChase && foeDistance < kChaseDistance;
    const MpPoint target = chases ? foe->Place() : aim.place;
    const float near = chases ? kAttackDistance * 0.6f : aim.near;
    if (Distance(hero.Place(), target) <= near + 0.2f) {
        return {.btn = buttons};
    }
    const bool dashes = !hero.mover.carry && field.random.Chance(kDashChance) &&
                        Distance(hero.Place(), target) > DASH_T * DASH_STEP;
    return PushStick(Steer(field, hero, target),
                     dashes ? static_cast<std::uint8_t>(buttons | Button::kDash) : buttons);
}

bool Bot::FeelsLikeChasing(Random& random) {
    if (--moodTicks_ <= 0) {
        moodTicks_ = kMoodTicks;
        chases_ = random.Chance(0.5f);
    }
    return chases_;
}

MpPoint Bot::Steer(Field& field, const RoomHero& hero, MpPoint target) {
    if (const std::optional<MpPoint> away = detour_.Way(field.random, hero.Place())) {
        return *away;
    }
    if (field.Grid() == nullptr) {
        return Direction(AvoidRocks(hero.Place(), target - hero.Place()));
    }
    if (--waypointTicks_ <= 0) {
        waypointTicks_ = kWaypointTicks;
        waypoint_ = field.Grid()->PathStep(hero.Place(), target, hero.Team()).value_or(target);
    }
    return Direction(waypoint_ - hero.Place());
}

}  // namespace Orvessa::Keepwright::Server
