/*
 * Takes a run through a stronghold battle, from the list of stages to the loot and back to the
 * town. EnterStronghold opens the list, presses the stage's button and waits for the battle;
 * DeployHero places the hero and waits until the battle has started; the ending steps surrender if
 * need be, wait for the loot and accept it. StartHeroBattle and EndBattle wrap these for hero
 * tests and add logs. Most waits are fatal, so later steps can rely on the screen they need.
 */
#include "autopilot/steps/battle.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "battle/screen/ui_battle.hpp"
#include "combat/combat_hud.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "screens/hero/battle/loot_screen.hpp"
#include "screens/hero/battle/strongholds_screen.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

Handle<Button> StageButton(int stage) {
    const auto& buttons = ZARN_SliceUI::I->Panel<StrongholdsScreen>().stageButtons;
    // Stages count from 1 and buttons from 0, so stage 1 is the first button. Stage 0, or one past
    // the end, gives an empty handle.
    return InRange(stage - 1, buttons) ? buttons[stage - 1] : Handle<Button>();
}

void LogBattleHero(Autopilot& run) {
    // Comes from the server's data and not from the simulation, so it can be read before the hero
    // is placed.
    const Data::Unit hero = BattleHero(run);
    std::vector<std::string> slots;
    for (const Data::ZarnHeroSlot& skill : hero.zarnSlots) {
        slots.push_back(fmt::format("{} tm={} cd={} nl={}", skill.name,
                                    Combat::TargetModeName(skill.targetMode),
                                    Format::Number(skill.cooldown), Format::Number(skill.cost)));
    }
    run.L("NHAN VAT (server gui): Cong {} Mau {} | o: {} | tu ra chieu cu: {}/{}",
          Format::Number(hero.damage), hero.health, Strings::Join(slots, " | "),
          Format::Number(hero.zarnSkillCooldown), Format::Number(hero.zarnSkill2Cooldown));
}

void LogHudCounters(Autopilot& run, std::string_view tag) {
    // Without a HUD there are no counters, and the line is left out.
    if (!ZARN_CombatHud::I) {
        return;
    }
    const Combat::HeroControls& controls = ZARN_CombatHud::I->controls;
    const Combat::CommandCounters& count = controls.casts.counters;
    run.L(
        "HUD {}: lenh gui {} (chieu {}, di {}, che do {}) | server xac nhan OK {} / TU CHOI {} | "
        "lech du doan {} | huy {} | chan tai client {}",
        tag, count.cmdsSent, count.castsSent, count.movesSent, count.modesSent, count.acksOk,
        count.acksReject, count.ackMismatch, controls.aim.cancels, count.localRejects);
}

}  // namespace

Steps StartHeroBattle(Autopilot& run, int stage, int decoys) {
    co_await EnterStronghold(run, stage);
    LogBattleHero(run);
    run.L("HUD truoc khi tha nhan vat: hien={}", Format::Bool(ZARN_CombatHud::Visible()));
    co_await Cam(run, Cell(22, 14), /*zoom=*/2.6f, /*settle=*/0.4f);
    // Has to come before the hero is placed, since the HUD is expected to appear with it.
    co_await run.Shot("03a_HUD_HIDDEN_BEFORE_DEPLOY");

    co_await DeployHero(run, {22, 12});
    co_await run.Wait(ZARN_CombatHud::Visible, 5, "HUD hien sau khi tha nhan vat", /*fatal=*/true);
    for (int slot = 0; slot < Sim::kHeroSlots; ++slot) {
        // Sent for each slot once the battle has started, and before the decoys and the test's own
        // casts.
        UI_Battle::instanse->ZarnSend({.type = Data::ZarnCmdType::kAutoCast, .slot = slot, .b = 0});
    }
    co_await Seconds(0.3f);

    if (decoys > 0) {
        const int tried = co_await DeployRows(Data::UnitID::barbarian, decoys, {20, 9});
        run.L("tha {} Dao Binh lam moi (hut ten thu thanh)", tried);
    }
    // Following starts last, after the fixed view for the picture and the placing of troops.
    StartFollowCam(run);
}

Steps EndBattle(Autopilot& run, std::string tag) {
    if (SurrenderUnlessOver(run)) {
        run.L("ket thuc tran (dau hang) {}", tag);
    }
    co_await WaitForLoot(run);
    // Logged while the battle's screen is still there, because TakeLoot leaves it and the HUD may
    // go with it.
    LogHudCounters(run, tag);
    co_await TakeLoot(run, /*pause=*/1);
}

Steps WaitCastResolved(Autopilot& run, int slot, float timeout, int ok0) {
    const float limit = Time::Now() + timeout;
    // `ok0` is the slot's count from before the cast, so the caller has to read it first. With 2
    // before, a 3 ends the wait and logs NHAN; if it is still 2 when the time is up, KHONG is
    // logged and the run goes on.
    co_await Until([=] { return Time::Now() >= limit || Probe::C(slot) != ok0; });
    run.L("mo phong: ra chieu slot{} = {} | {}", slot + 1, Probe::C(slot) > ok0 ? "NHAN" : "KHONG",
          Probe::HeroStr());
}

bool InBattle() {
    return UI_Battle::instanse && UI_Battle::instanse->isActive();
}

bool BattleStarted() {
    return UI_Battle::instanse && UI_Battle::instanse->ZarnStarted();
}

bool HasResult() {
    return ZARN_SliceClient::lastResult.has_value();
}

bool LootVisible() {
    return LootScreen::instance && LootScreen::instance->LootVisible();
}

bool EndShown() {
    // The screen can exist while its end panel is hidden, so both are asked.
    return UI_Battle::instanse && UI_Battle::instanse->_endPanel->ActiveInHierarchy();
}

Steps OpenStrongholds(Autopilot& run, int stage) {
    ZARN_SliceUI::I->OpenPve();
    const auto isListed = [stage] {
        // The panel may open before its buttons are there, and MarchOn needs the button.
        return ZARN_SliceUI::I->OpenPanelName() == "pve" && StageButton(stage);
    };
    co_await run.Wait(isListed, 10, "panel cu diem", /*fatal=*/true);
}

Steps MarchOn(Autopilot& run, int stage, std::string note) {
    run.Click(StageButton(stage), fmt::format("XUAT QUAN [{}]{}", stage, note));
    co_await AwaitStronghold(run);
}

Steps AwaitStronghold(Autopilot& run) {
    // Both are needed: an active battle screen alone could belong to another kind of battle.
    co_await run.Require([] { return InBattle() && ZARN_SliceClient::inPve; }, 15, "vao tran");
}

Steps EnterStronghold(Autopilot& run, int stage, std::string note) {
    co_await OpenStrongholds(run, stage);
    co_await Seconds(0.6f);
    co_await MarchOn(run, stage, note);
    // Gives the battle's screen a moment before the next step acts on it.
    co_await Seconds(1.2f);
}

Data::Unit BattleHero(Autopilot& run) {
    if (!ZARN_SliceClient::battleHero) {
        run.Abort("KHONG CO O NHAN VAT");
    }
    // Relies on Abort not returning, as the hero is read here without another test.
    return *ZARN_SliceClient::battleHero;
}

bool PlaceHero(Int2 cell) {
    if (!InBattle()) {
        return false;
    }
    for (const Handle<UI_BattleUnit> card : UI_Battle::instanse->bar.units) {
        if (card->id == Data::UnitID::chuongmon) {
            // The card is selected first, because PlaceUnit is given only a cell and no kind.
            card->Select();
            UI_Battle::instanse->PlaceUnit(cell.x, cell.y);
            // Means that the card was found and the cell tried, not that the placing was accepted;
            // DeployHero waits for the battle's start to learn that.
            return true;
        }
    }
    return false;
}

Steps DeployHero(Autopilot& run, Int2 cell) {
    if (!PlaceHero(cell)) {
        run.Abort("KHONG CO O NHAN VAT");
    }
    co_await run.Wait(BattleStarted, 15, "server xac nhan tran", /*fatal=*/true);
}

StepsOf<int> DeployRows(Data::UnitID kind, int count, Int2 first, RowShape rows) {
    const Handle<UI_Battle> screen = UI_Battle::instanse;
    screen->UnitSelected(kind);
    int tried = 0;
    // The screen and the selection are tested again after each pause, as the battle may close or
    // the selection may lapse before `count` is reached. The result counts attempts, not troops
    // that were placed.
    while (tried < count && screen && screen->bar.selectedUnit >= 0) {
        // Fills a row along x, then moves on by `step` in y. With rows of 5, a step of 2 and a
        // first cell of (20, 9), attempt 7 goes to (22, 11).
        screen->PlaceUnit(first.x + tried % rows.length, first.y + tried / rows.length * rows.step);
        ++tried;
        co_await Seconds(rows.pause);
    }
    co_return tried;
}

void StartFollowCam(Autopilot& run) {
    // Set before the steps start, so they find following switched on. They run beside the
    // scenario, which doesn't wait for them.
    run.camFollow = true;
    run.Run(FollowCam(run));
}

bool SurrenderUnlessOver(Autopilot& run) {
    // Following ends in either case, even when there is nothing left to surrender.
    run.camFollow = false;
    // Visible loot means that the battle already has its result. The return value tells the caller
    // whether it was this call that surrendered.
    if (!UI_Battle::instanse || LootVisible()) {
        return false;
    }
    UI_Battle::instanse->Surrender();
    return true;
}

Steps WaitForLoot(Autopilot& run) {
    // Serves battles that ended by themselves as well as surrendered ones, as both lead to the
    // loot.
    co_await run.Wait(LootVisible, 60, "ket qua server", /*fatal=*/true);
}

Steps TakeLoot(Autopilot& run, float pause) {
    co_await Seconds(pause);
    // The button is looked up after the pause, and only while the loot still shows.
    run.Click(LootVisible() ? LootScreen::instance->btnLootOk : Handle<Button>(), "NHAN");
    co_await run.Wait(Autopilot::Home, 15, "ve thanh", /*fatal=*/true);
}

Steps GiveUpAndGoHome(Autopilot& run) {
    // The answer doesn't matter here, since the loot is awaited either way.
    SurrenderUnlessOver(run);
    co_await WaitForLoot(run);
    co_await TakeLoot(run, /*pause=*/0.8f);
}

}  // namespace Orvessa::Keepwright
