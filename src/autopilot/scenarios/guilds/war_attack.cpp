/*
 * Plays a clan war from the attacker's side: a visit to an enemy base, two attacks that use up
 * both orders, and a third request that the server must refuse. Control passes back and forth
 * between the clan war panel and the battle screen, and the panel is opened again after each
 * battle screen so that an enemy can be selected there. The checks expect ordersLeft to fall from
 * 2 to 1 to 0, so the turns cannot be reordered or left out.
 */
#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/scenarios/guilds/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/strings.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Bool;

constexpr Int2 kFreeCell{3, 1};  ///< in every base that is attacked

// The battle screen must exist by now, since the pointer is followed without a test.
UI_Battle& Screen() {
    return *UI_Battle::instanse;
}

std::string LootText() {
    return Screen().loot.zarnLootGold->Text();
}

// A home screen that does not exist counts as hidden, just like one that exists but is inactive.
bool IsHomeHidden() {
    return !UI_Main::instanse || !UI_Main::instanse->isActive();
}

// ---- A visit

Steps CheckVisit(Autopilot& run) {
    // Asks for an early start on purpose. On a visit this must change nothing, so the check below
    // wants ZarnStarted() still false, with the start and next buttons not on offer.
    Screen().ZarnEarlyStart();
    co_await Seconds(2);
    const bool hidden = !IsOnOffer(Screen().ZarnStartButton());
    const bool passed = Screen().isActive() && !Screen().ZarnStarted() && hidden &&
                        !IsOnOffer(Screen().ZarnNextButton()) && !ZARN_GuildWarUI::IsOpen() &&
                        Strings::Contains(LootText(), "XEM");
    LogCheck(run, passed,
             "XEM can cu doi thu: man 3D, XUAT CHIEN an={}, ep bat dau -> vao tran={} | '{}'",
             Bool(hidden), Bool(Screen().ZarnStarted()), LootText());
}

// Needs an enemy selected in the panel, which GwarAttackV1 does just before. It ends by opening
// the panel again, because GwarOneAttack begins by selecting an enemy there.
Steps VisitEnemy(Autopilot& run) {
    const Handle<Button> visit = FindButton("DScout");
    if (!visit) {
        run.Fail("FAIL khong co nut XEM");
        co_return;
    }
    co_await PbClick(run, visit, "xem");
    // Not fatal, so a base that fails to load in time still gets its picture and its check.
    co_await run.Wait(OpponentLoaded, Driver::Patience(20), "XEM: man 3D can cu doi thu",
                      /*fatal=*/false);
    co_await Seconds(1.5f);
    co_await run.Shot("gwar_SCOUT");
    co_await CheckVisit(run);
    Screen().ZarnCloseBattle();
    co_await run.Wait(Autopilot::Home, Driver::Patience(15), "XEM: ve nha", /*fatal=*/false);
    co_await Seconds(2);
    co_await GwarPanel(run, "");
}

// ---- An attack

void CheckPreparation(Autopilot& run, std::string_view tag) {
    // Read once and kept, so that the verdict and the logged text speak of the same moment.
    const bool nextHidden = !IsOnOffer(Screen().ZarnNextButton());
    const bool panelClosed = !ZARN_GuildWarUI::IsOpen();
    LogCheck(
        run,
        IsHomeHidden() && nextHidden && panelClosed && Strings::Contains(LootText(), "Bang Chiến"),
        "{}: man xem can cu | KE TIEP an={} | bang dong={} | HUD nha an={} | bang loot '{}'", tag,
        Bool(nextHidden), Bool(panelClosed), Bool(IsHomeHidden()), LootText());
}

Steps FightAlone(Autopilot& run, std::string tag, int fight) {
    co_await PbClick(run, Screen().ZarnStartButton(), "xuat_chien");
    co_await run.Wait(BattleStarted, Driver::Patience(8), tag + ": server xac nhan bat dau",
                      /*fatal=*/false);
    // Whether the hero could be placed is only logged. The fight goes on for its full time either
    // way.
    const bool deployed = PlaceHero(kFreeCell);
    run.L("{}: tha Chuong Mon={}, danh {} s", tag, Bool(deployed), fight);
    co_await Seconds(static_cast<float>(fight));
    // Has to come before PbEndAndClose, while the fight is still on screen: the home screen must
    // stay hidden during a battle, not only while it is being prepared.
    LogCheck(run, IsHomeHidden(), "{}: trong tran HUD nha an={}", tag, Bool(IsHomeHidden()));
    co_await run.Shot("gwar_BATTLE_" + tag);
}

/// One turn: `fight` seconds in the first enemy base, and the server's word on it.
Steps GwarOneAttack(Autopilot& run, std::string tag, int fight) {
    co_await GwarSelectFirst();
    const Handle<Button> attack = FindButton("DHit");
    if (!attack) {
        run.Fail("FAIL {}: khong co nut DANH", tag);
        co_return;
    }
    // The reference follows the desk's text as it changes, while `before` keeps a copy from before
    // this turn. The server's word is recognised by the two being different, so the copy must be
    // taken before the attack is clicked.
    const std::string& result = ZARN_GuildWarUI::war.desk.lastResult;
    const std::string before = result;
    co_await PbClick(run, attack, "danh_" + tag);
    co_await run.Wait(OpponentLoaded, Driver::Patience(25), tag + ": can cu doi thu tai xong",
                      /*fatal=*/false);
    co_await Seconds(0.8f);
    CheckPreparation(run, tag);
    co_await run.Shot("gwar_PRE_" + tag);
    co_await FightAlone(run, tag, fight);
    co_await PbEndAndClose(run, tag);
    // Waits for the text to change before its content is judged. Without the wait, the second turn
    // could pass on the words left by the first.
    const bool told = co_await AwaitAnswer([&] { return result != before; }, 8);
    LogCheck(run, told && Strings::Contains(result, "CHIẾN CÔNG"), "{}: server bao -> {}", tag,
             result);
}

// ---- What the screen says between them

void CheckMatch(Autopilot& run) {
    // The starting point for the whole phase: this player is in the roster, the war is in its
    // fighting stage, and both orders are unused.
    const ZarnGwarState& state = GwarState();
    LogCheck(run,
             !state.enemies.empty() && state.inRoster && state.ordersLeft == 2 &&
                 state.warStage == "giaochien",
             "bang tran: {} | doi thu {} | Quan Lenh {} | chien cong {}-{}", state.stage,
             state.enemies.size(), state.ordersLeft, state.meritUs, state.meritThem);
}

void CheckFirstTurn(Autopilot& run) {
    const ZarnGwarState& state = GwarState();
    // The log text is built whether or not the check holds, so front() needs its own test for an
    // empty list.
    LogCheck(run, state.ordersLeft == 1 && !state.enemies.empty(),
             "sau luot 1: Quan Lenh {} | chien cong ta {} | can cu tot nhat {}", state.ordersLeft,
             state.meritUs, state.enemies.empty() ? 0 : state.enemies.front().best);
}

Steps CheckThirdTurn(Autopilot& run) {
    co_await GwarSelectFirst();
    // With no orders left, the panel must no longer show the attack button even though an enemy is
    // selected.
    const bool offered = bool(FindButton("DHit"));
    LogCheck(run, !GwarState().enemies.empty() && GwarState().ordersLeft == 0 && !offered,
             "sau luot 2: Quan Lenh {} | nut DANH con={}", GwarState().ordersLeft, Bool(offered));

    // Sends the attack straight to the server, because there should be no button left to click.
    // This tests the server's own refusal and not just the hidden button.
    co_await AskGuildWar(
        [] { ZARN_GuildWarUI::war.Send(GuildWarOperation::Attack, std::to_string(FirstEnemy())); });
    LogCheck(run,
             !GwarState().ok && Strings::Contains(GwarState().message, "Quân Lệnh") && !InBattle(),
             "luot 3 bi server tu choi: {}", GwarState().message);
    co_await Seconds(0.8f);
    co_await run.Shot("gwar_REFUSE_3");
    ZARN_GuildWarUI::Close();
}

}  // namespace

Steps GwarAttackV1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    // Gold and trophies are noted before the first visit, so the comparison at the end covers the
    // visit and both attacks.
    const int gold0 = Player::instanse->gold;
    const int cup0 = Player::instanse->data.trophies;
    co_await GwarPanel(run, "gwar_MATCH_PANEL");
    CheckMatch(run);
    co_await GwarSelectFirst();
    co_await run.Shot("gwar_MATCH_SEL");
    co_await VisitEnemy(run);
    co_await GwarOneAttack(run, "L1", 25);
    co_await GwarPanel(run, "gwar_AFTER_1");
    CheckFirstTurn(run);
    co_await GwarOneAttack(run, "L2", 6);
    co_await GwarPanel(run, "gwar_AFTER_2");
    co_await CheckThirdTurn(run);

    co_await SyncAndPause(2);
    const int cup = Player::instanse->data.trophies;
    run.L("Vang {} -> {} (khong tru phi tim tran) | cup {} -> {} (Bang Chien khong doi cup)", gold0,
          Player::instanse->gold, cup0, cup);
    // Gold is only reported in the log, but a change in trophies in either direction fails the
    // run.
    if (cup != cup0) {
        run.Fail("FAIL cup doi");
    }
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
