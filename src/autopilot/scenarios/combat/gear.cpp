/*
 * Runs two scenarios: one fights a stage to report the hero's critical and dodge chances, the
 * other sells items to the merchant. GearStatsV1 logs the chances from the town state and again
 * from the battle's hero, plays the fight, logs the simulation's roll counts, gives a verdict and
 * quits the application. BagSale needs its steps in order, because VisitMerchant opens the gear
 * panel that both sales then click on. Bag fill and silver are logged before and after the sales,
 * so their effect can be read from the log.
 */
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/slice_client.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFightSeconds = 45;
constexpr float kShotAt = 12;

// A hero with 25% critical chance, multiplier 1.5, 10% dodge and attack speed 1.25 reads "25%
// x1.50 | ne 10% | nhip danh 1.250".
std::string StatStr(const std::optional<Data::Unit>& hero) {
    if (!hero) {
        return "-";
    }
    return fmt::format("{}% x{} | ne {}% | nhip danh {}", hero->zarnCritPct,
                       Format::Number(hero->zarnCritMul, "0.00"), hero->zarnDodgePct,
                       Format::Number(hero->attackSpeed, "0.000"));
}

Steps Fight(Autopilot& run) {
    run.L("tha Chuong Mon={}", Format::Bool(PlaceHero({3, 1})));
    co_await run.Wait(BattleStarted, 15, "tran bat dau", /*fatal=*/false);
    // Emptied before the waits below, so whatever it holds afterwards arrived during this fight.
    ZARN_SliceClient::lastResult.reset();
    const float began = Time::Now();
    co_await UntilOrAfter(kShotAt, HasResult);
    // A fight decided within the first 12 seconds gets no picture.
    if (!HasResult()) {
        co_await run.Shot("gs_FIGHT");
    }
    // Waits for what is left of the 45 seconds, counted from `began`: if the first wait and the
    // shot took 12.5, then 32.5 remain.
    co_await UntilOrAfter(began + kFightSeconds - Time::Now(), HasResult);
    co_await EndUnlessJudged(run, /*pause=*/1.5f);
}

void LogRolls(Autopilot& run) {
    const auto battle = Probe::Sim();
    if (!battle) {
        run.L("CLIENT SIM: -");
        return;
    }
    const Sim::Statistics& stats = battle->stats;
    run.L("CLIENT SIM: chi mang {} ne {} ({} st) quay {} khung {}", stats.zarnGearCrits,
          stats.zarnGearDodges, RoundToInt(stats.zarnGearDodged), stats.zarnGearRolls,
          battle->frameCount);
}

std::string Fill() {
    return fmt::format("{}/{}", Autopilot::S()->bagUsed, Autopilot::S()->bagMax);
}

int Silver() {
    return Autopilot::S()->silver;
}

Steps VisitMerchant(Autopilot& run) {
    co_await run.Wait([] { return Autopilot::Home() && MerchantButton(); }, 20, "man nha",
                      /*fatal=*/true);
    run.L("TRUOC: Bac {} | tui {}", Silver(), Fill());
    run.Click(MerchantButton(), "THUONG NHAN");
    // An open panel is not enough: the state must also report the shop as open before the scenario
    // goes on.
    co_await run.Wait([] { return IsPanelOpen("gear") && Autopilot::S()->shopOpen; }, 10,
                      "phien Thuong Nhan", /*fatal=*/true);
    co_await Seconds(1);
    run.L("TUI: {} | Bac {}", Fill(), Silver());
    co_await run.Shot("INVENTORY_40_FULL");
}

Steps SellOneWhiteItem(Autopilot& run) {
    const std::optional<ZarnItem> white = InvFind([](const ZarnItem& item) {
        return !item.equipped && item.sellable && item.rarity == "trang";
    });
    // Ends this step alone; BagSale still goes on to the quick sale.
    if (!white) {
        run.Fail("SAI: khong co do trang de ban");
        co_return;
    }
    // The item is selected, and the panel given 0.8 seconds, before the sell button is clicked.
    GearPanel().SelectItem(white->id);
    co_await Seconds(0.8f);
    co_await ClickForAnswer(run, GearPanel().controls.btnSell, "BAN " + white->key, "SELL_OK");
    run.L("SAU BAN 1: tui {} | Bac {}", Fill(), Silver());
    co_await run.Shot("SILVER_SELL");

    GearPanel().SelectItem(0);
    co_await Seconds(0.8f);
    co_await run.Shot("INVENTORY_AFTER_SELL");
}

Steps QuickSell(Autopilot& run) {
    run.Click(GearPanel().controls.btnQuickSell, "BAN NHANH");
    // The first click just brings up the confirm box, so the answer is awaited on the Yes click
    // instead.
    co_await run.Wait(ConfirmBox::IsOpen, 3, "xac nhan ban nhanh", /*fatal=*/true);
    co_await ClickForAnswer(run, ConfirmBox::btnConfirmYes, "DONG Y", "QSELL_OK");
    run.L("SAU BAN NHANH: tui {} | Bac {}", Fill(), Silver());
    co_await run.Shot("SILVER_BALANCE");
}

}  // namespace

Steps GearStatsV1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    run.L("nhan vat (trang thai): chi mang {}", StatStr(Autopilot::S()->hero));

    ZARN_SliceClient::OpenStage(1);
    // `InBattle` is tested first, so the screen is not dereferenced outside a battle.
    co_await run.Wait([] { return InBattle() && UI_Battle::instanse->ZarnPreBattle(); }, 20,
                      "mo cu diem 1", /*fatal=*/false);
    // A copy, so the verdict still has these numbers after the battle screen is closed.
    const std::optional<Data::Unit> hero = ZARN_SliceClient::battleHero;
    run.L("nhan vat (tran): chi mang {}", StatStr(hero));
    co_await Seconds(1.5f);
    co_await Fight(run);
    // The counts belong to the simulation, so they are logged before the battle is closed.
    LogRolls(run);

    co_await Seconds(2);
    if (InBattle()) {
        UI_Battle::instanse->ZarnCloseBattle();
    }
    co_await AwaitAnswer(HasResult, 10);

    // One chance above zero is enough: 0% critical with 5% dodge passes, 0% for both fails, and so
    // does a missing hero. The logged roll counts play no part.
    const bool hasChances = hero && (hero->zarnCritPct > 0 || hero->zarnDodgePct > 0);
    run.L("RESULT: {}", hasChances && !run.failed ? "DONE" : "FAIL");
    co_await Seconds(0.5f);
    Application::Quit();
}

Steps BagSale(Autopilot& run) {
    co_await VisitMerchant(run);
    co_await SellOneWhiteItem(run);
    co_await QuickSell(run);
    run.Click(ZARN_SliceUI::I->btnClose, "DONG");
    co_await Seconds(0.8f);
}

}  // namespace Orvessa::Keepwright
