#include "autopilot/scenarios/game_loop/army_on_the_edge.hpp"
#include "autopilot/scenarios/game_loop/loop_steps.hpp"
#include "autopilot/scenarios/game_loop/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/raid.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/search/ui_search.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/strongholds/loot_screen.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOption ArmyToSend{"-zarnarmy", "barbarian:10"};

/// Gives up after so many seconds, unless that is 0.
Steps AwaitResult(Autopilot& run, float surrender) {
    constexpr float kLongest = 150;
    const float began = Time::Now();
    bool gaveUp = surrender <= 0;
    while (!EndShown() && Time::Now() - began < kLongest) {
        if (!gaveUp && Time::Now() - began >= surrender) {
            gaveUp = true;
            UI_Battle::instanse->Surrender();
        }
        co_await NextFrame();
    }
    run.L("cho ket qua {} s", Format::Number(Time::Now() - began, "0"));
}

Steps LeaveResult(Autopilot& run) {
    if (LootVisible()) {
        run.Click(LootScreen::instance->btnLootOk, "NHAN");
    }
    if (InBattle()) {
        UI_Battle::instanse->ZarnCloseBattle();
    }
    co_await Seconds(1);
}

}  // namespace

Steps RunLoopResult(Autopilot& run) {
    const float surrender = run.NumberOption("-zarnsurrender", 0);
    const std::vector<TroopOrder> army = ParseArmy(run, ArmyToSend());
    co_await BeginAtHome(run, 2.5f);
    co_await FindDefender(run, {.tries = 400, .pause = 0.3f});
    run.L("phi tim tran: trang thai {}, tru {} Vang", UI_Search::lastFindStatus,
          UI_Search::lastFindCharged);
    co_await Seconds(2);

    const TownBox town = TownBox::OnShow();
    if (surrender <= 0) {
        PlaceHero({town.Middle(), town.Line()});
    }
    ArmyLine line(town, Total(army));
    for (const TroopOrder& order : army) {
        co_await line.Deploy(order);
    }
    run.L("THA quan ({}){}", ArmyToSend(),
          surrender > 0 ? fmt::format(" — dau hang sau {} s", Format::Number(surrender))
                        : " — danh toi het");
    co_await AwaitResult(run, surrender);
    run.L("man ket qua hien: {}", Format::Bool(EndShown()));
    run.L("da pha {}%", Format::Number(Probe::NeedSim(run).percentage * 100, "0"));
    co_await Seconds(2.5f);
    co_await run.Shot(LoopTag());
    co_await LeaveResult(run);
}

}  // namespace Orvessa::Keepwright
