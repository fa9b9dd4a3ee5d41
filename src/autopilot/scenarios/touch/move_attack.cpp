#include "autopilot/scenarios/touch/mobile_cases.hpp"
#include "combat/touch/touch_options.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/modular/mx_stats.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kEased = 0.3f;

/// Across the line from the nearest building to the hero.
Vec2 PastNearest() {
    const int nearest = PaPick();
    const Vec2 away =
        nearest >= 0 ? Normalized(Probe::HeroScreen() - Probe::BScreen(nearest)) : Vec2(-1, 0);
    return {-away.y, away.x};
}

/// Seconds from the press of the attack button; -1 for what did not happen.
struct HeldAttack {
    float ordered = -1;
    float eased = -1;   ///< when the left thumb let the stick come back
    bool slid = false;  ///< it swung and walked at once
};

StepsOf<HeldAttack> HoldWhileRunning(TouchTrial& trial, Vec2 way, Vec2 button) {
    constexpr float kEasesAfter = 0.8f;
    const int orders = TouchCounts().mobAttacks;
    const int swings = MxStats::MxStarts;
    HeldAttack attack;
    trial.thumb.Put(button);
    trial.stick.Tilt(way);
    co_await NextFrame();
    co_await EachFrame(1.6f, [&](float elapsed) {
        if (elapsed > kEasesAfter && attack.eased < 0) {
            attack.eased = elapsed;
            trial.film.Mark("MA_EASE_STICK");
        }
        trial.stick.Tilt(way * (attack.eased < 0 ? 1 : kEased));
        trial.thumb.MoveTo(button);
        if (attack.ordered < 0 && TouchCounts().mobAttacks > orders) {
            attack.ordered = elapsed;
        }
        attack.slid |= MxStats::MxStarts != swings && HeroIsMoving();
    });
    co_return attack;
}

/// Gives the seconds until the stick had the hero again, or -1.
StepsOf<float> RegainSteering(const TouchTrial& trial, Vec2 way) {
    float regained = -1;
    co_await EachFrame(3, [&](float elapsed) {
        trial.stick.Tilt(way * kEased);
        if (regained < 0 && HeroIsSteered()) {
            regained = elapsed;
        }
    });
    co_return regained;
}

}  // namespace

Steps MoveAttack(TouchTrial& trial) {
    trial.film.Mark("MA_RUN");
    const Vec2 way = PastNearest();
    co_await trial.stick.Press();
    co_await trial.stick.Push({0, 0}, way, 0.1f);
    co_await trial.stick.Hold(way, 0.9f);

    const int blocked = TouchCounts().mobAttackBlockedB;
    const int swings = MxStats::MxStarts;
    const Vec2 button = TestPort::AttackScreen();
    trial.film.Mark("MA_PRESS");
    const HeldAttack attack = co_await HoldWhileRunning(trial, way, button);
    trial.film.Mark("MA_RELEASE_ATK");
    trial.thumb.Lift(button);
    const float regained = co_await RegainSteering(trial, way);
    co_await trial.stick.Release();
    co_await Seconds(0.2f);

    const std::string mode = Combat::MOB_ATK();
    const bool waitsForStick = mode == "B";
    const int held = TouchCounts().mobAttackBlockedB - blocked;
    const bool isTimely =
        waitsForStick ? held > 0 && attack.ordered > 0 && attack.ordered >= attack.eased - 0.05f
                      : attack.ordered >= 0 && attack.ordered < 0.1f;
    const std::string manner =
        waitsForStick ? fmt::format(" (B: cho tu luc buong can xuong 30% o {} s; bi chan {})",
                                    Hundredths(attack.eased), held)
                      : " (A: danh ngay)";
    trial.McRes("MOVE_ATTACK_" + mode, isTimely && regained >= 0,
                "dang chay (can 100%) -> GIU ĐÁNH: lenh danh luc {} s{}, nhat chem {}, vua chem "
                "vua truot={} | tha ĐÁNH -> can lai dieu khien sau {} s",
                Hundredths(attack.ordered), manner, MxStats::MxStarts - swings,
                Format::Bool(attack.slid), Hundredths(regained));
}

}  // namespace Orvessa::Keepwright
