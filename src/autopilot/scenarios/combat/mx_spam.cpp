/*
 * Keeps the hero striking and films it, one row of the table for each frame. Once a first plain
 * blow has landed, `MxSpamBattle` hands the battle to a `Taskmaster` at the end of every frame,
 * and the order it gives, if any, goes into that frame's row. Enough blows, too much time, the end
 * of the battle or the loss of the hero stops the loop; the table is saved after each of these.
 */
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/scenarios/combat/swing_film.hpp"
#include "autopilot/steps/aiming.hpp"
#include "autopilot/steps/hud.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/modular/mx_stats.hpp"

namespace Orvessa::Keepwright {
namespace {

using Probe::HeroHits;

/// Sends the hero on whenever it has nothing left to strike.
class Taskmaster {
public:
    /// Every frame with a living hero. Gives the building of a new order, or -1.
    int Tick(const Battle& battle);
    int cmds = 0;

private:
    bool IsIdle(const Battle& battle) const;

    int lastHits_ = HeroHits();
    float lastHitT_ = Time::Now();
    // So far back that the gap between orders cannot hold up the first: at clock 0, 99 seconds
    // seem to have passed.
    float lastCmdT_ = -99;
};

bool Taskmaster::IsIdle(const Battle& battle) const {
    constexpr float kLongestPause = 2.2f;
    // A living target is not enough: with the last blow at 10.0, the hero counts as idle just
    // after 12.2.
    return !Probe::McAlive(battle._units[battle.ZarnHeroIndex()].target) ||
           Time::Now() - lastHitT_ > kLongestPause;
}

int Taskmaster::Tick(const Battle& battle) {
    constexpr float kBetweenOrders = 2;
    // Stores the new count while comparing the old one with it. This has to come before `IsIdle`,
    // which reads `lastHitT_`.
    if (std::exchange(lastHits_, HeroHits()) != HeroHits()) {
        lastHitT_ = Time::Now();
    }
    if (!IsIdle(battle) || Time::Now() - lastCmdT_ <= kBetweenOrders) {
        return -1;
    }
    const int building = MxNearestAlive(battle);
    // When no building is found the clock of orders stays as it was, so the next frame searches
    // again.
    if (building >= 0) {
        TestPort::RawCmd({.type = Data::ZarnCmdType::kAttack, .slot = 0, .b = building});
        lastCmdT_ = Time::Now();
        ++cmds;
    }
    return building;
}

std::string RowOf(int hits, int ordered) {
    const int target = Probe::HeroU()->target;
    return fmt::format("{},{},{},{}", hits, target, Probe::KindOf(target),
                       ordered >= 0 ? fmt::format("ATTACK_{}", ordered) : "");
}

}  // namespace

Steps MxSpamBattle(Autopilot& run, Data::Unit hero) {
    const int want = ToInt(run.NumberOption("-zarnmxspamn", 55));
    const float longest = run.NumberOption("-zarnmxspamsec", 85);
    co_await AwaitPlainBlows(run, std::move(hero), 1, "MXSPAM");
    SwingFilm film(run, "heroHits,target,targetId,cmd", {.digits = 4, .jpegQuality = 85});
    // Taken after the wait, so the blows landed by then do not count: from 1, a goal of 55 is met
    // at 56.
    const int hitsBefore = HeroHits();
    const auto landed = [hitsBefore] { return HeroHits() - hitsBefore; };
    Taskmaster taskmaster;
    while (film.Elapsed() < longest && Probe::Sim() && !Probe::Sim()->end && landed() < want) {
        co_await EndOfFrame();
        if (Probe::McOver()) {
            run.L("MXSPAM: nhan vat nga / mat sau {} nhat", landed());
            break;
        }
        const int ordered = taskmaster.Tick(*Probe::Sim());
        if (ordered >= 0) {
            run.L("MXSPAM lenh danh {} ({}) sau {} nhat", ordered, Probe::KindOf(ordered),
                  landed());
        }
        film.AddRow(RowOf(landed(), ordered));
    }
    const float seconds = film.Elapsed();
    film.End();
    run.L("MXSPAM xong {} nhat mo phong trong {} s | lenh {} | MX {} | {}",
          Probe::Sim() ? landed() : -1, Format::Number(seconds, "0.0"), taskmaster.cmds,
          MxStats::MxStat(), MxStats::MxPerfStat());
}

}  // namespace Orvessa::Keepwright
