/*
 * Plays the clan war through its screen and checks both what the screen offers and what the server
 * refuses. Each phase arrives in town, opens the war's screen with GwarPanel for a fresh state,
 * and then judges GwarState and the visible buttons. GwarAttackV1 depends most on order: a visit,
 * two attacks that each use up an order, and a third that must be refused. Several checks send a
 * request straight to the service, because the screen does not offer the button for it.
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
#include "engine/scene/registry.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/ui_chat.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Bool;

constexpr Int2 kFreeCell{3, 1};  ///< in every base that is attacked

UI_Battle& Screen() {
    return *UI_Battle::instanse;
}

std::string LootText() {
    return Screen().loot.zarnLootGold->Text();
}

bool IsHomeHidden() {
    // A main screen that does not exist counts as hidden too.
    return !UI_Main::instanse || !UI_Main::instanse->isActive();
}

// ---- A visit

Steps CheckVisit(Autopilot& run) {
    // An early start is tried on purpose. A visit must not turn into a battle, so ZarnStarted
    // still has to be false two seconds later.
    Screen().ZarnEarlyStart();
    co_await Seconds(2);
    const bool hidden = !IsOnOffer(Screen().ZarnStartButton());
    // A visit shows the enemy's base without a way to fight: neither the start button nor the next
    // one is on offer, the war's screen is closed, and the loot's text says "XEM".
    const bool passed = Screen().isActive() && !Screen().ZarnStarted() && hidden &&
                        !IsOnOffer(Screen().ZarnNextButton()) && !ZARN_GuildWarUI::IsOpen() &&
                        Strings::Contains(LootText(), "XEM");
    LogCheck(run, passed,
             "XEM can cu doi thu: man 3D, XUAT CHIEN an={}, ep bat dau -> vao tran={} | '{}'",
             Bool(hidden), Bool(Screen().ZarnStarted()), LootText());
}

Steps VisitEnemy(Autopilot& run) {
    const Handle<Button> visit = FindButton("DScout");
    if (!visit) {
        // Without the button the visit is recorded as a failure and skipped, and the phase goes on
        // to its attacks.
        run.Fail("FAIL khong co nut XEM");
        co_return;
    }
    co_await PbClick(run, visit, "xem");
    // A timeout is not fatal, because CheckVisit then judges what is on the screen.
    co_await run.Wait(OpponentLoaded, 20, "XEM: man 3D can cu doi thu", /*fatal=*/false);
    co_await Seconds(1.5f);
    co_await run.Shot("gwar_SCOUT");
    co_await CheckVisit(run);
    Screen().ZarnCloseBattle();
    co_await run.Wait(Autopilot::Home, 15, "XEM: ve nha", /*fatal=*/false);
    co_await Seconds(2);
    // The visit closed the war's screen, and the next attack needs its buttons, so it is opened
    // again; the empty name means no picture.
    co_await GwarPanel(run, "");
}

// ---- An attack

void CheckPreparation(Autopilot& run, std::string_view tag) {
    // In a clan war the opponent is fixed, so the button for the next one must be hidden. The home
    // screen and the war's screen must be gone as well, and the loot's text must name the war.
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
    co_await run.Wait(BattleStarted, 8, tag + ": server xac nhan bat dau", /*fatal=*/false);
    // Only the hero is placed, and no troops.
    const bool deployed = PlaceHero(kFreeCell);
    run.L("{}: tha Chuong Mon={}, danh {} s", tag, Bool(deployed), fight);
    // The full time is waited out, without watching for an earlier end of the battle.
    co_await Seconds(static_cast<float>(fight));
    LogCheck(run, IsHomeHidden(), "{}: trong tran HUD nha an={}", tag, Bool(IsHomeHidden()));
    co_await run.Shot("gwar_BATTLE_" + tag);
}

/// One turn: `fight` seconds in the first enemy base, and the server's word on it.
Steps GwarOneAttack(Autopilot& run, std::string tag, int fight) {
    // The attack button belongs to a selected base, so the selection comes before the search for
    // it.
    co_await GwarSelectFirst();
    const Handle<Button> attack = FindButton("DHit");
    if (!attack) {
        run.Fail("FAIL {}: khong co nut DANH", tag);
        co_return;
    }
    // `result` is a reference to the service's live text and `before` a copy of it. The wait below
    // needs both: it ends when the live text no longer equals the copy.
    const std::string& result = ZARN_GuildWarUI::war.desk.lastResult;
    const std::string before = result;
    co_await PbClick(run, attack, "danh_" + tag);
    co_await run.Wait(OpponentLoaded, 25, tag + ": can cu doi thu tai xong", /*fatal=*/false);
    co_await Seconds(0.8f);
    CheckPreparation(run, tag);
    co_await run.Shot("gwar_PRE_" + tag);
    co_await FightAlone(run, tag, fight);
    co_await PbEndAndClose(run, tag);
    // The text must change within 8 seconds and also speak of "CHIẾN CÔNG"; words left from the
    // turn before are not accepted.
    const bool told = co_await AwaitAnswer([&] { return result != before; }, 8);
    LogCheck(run, told && Strings::Contains(result, "CHIẾN CÔNG"), "{}: server bao -> {}", tag,
             result);
}

// ---- What the screen says between them

void CheckMatch(Autopilot& run) {
    const ZarnGwarState& state = GwarState();
    // Nothing may have been spent yet: the player is in the roster with both orders left, and the
    // war is in its fighting stage.
    LogCheck(run,
             !state.enemies.empty() && state.inRoster && state.ordersLeft == 2 &&
                 state.warStage == "giaochien",
             "bang tran: {} | doi thu {} | Quan Lenh {} | chien cong {}-{}", state.stage,
             state.enemies.size(), state.ordersLeft, state.meritUs, state.meritThem);
}

void CheckFirstTurn(Autopilot& run) {
    const ZarnGwarState& state = GwarState();
    // One attack takes the orders from 2 to 1. The text's arguments are worked out even when the
    // check fails, so the best score is read only if there is an enemy.
    LogCheck(run, state.ordersLeft == 1 && !state.enemies.empty(),
             "sau luot 1: Quan Lenh {} | chien cong ta {} | can cu tot nhat {}", state.ordersLeft,
             state.meritUs, state.enemies.empty() ? 0 : state.enemies.front().best);
}

Steps CheckThirdTurn(Autopilot& run) {
    co_await GwarSelectFirst();
    const bool offered = bool(FindButton("DHit"));
    // Two attacks take the orders from 2 to 0, and the attack button must have gone with them.
    LogCheck(run, !GwarState().enemies.empty() && GwarState().ordersLeft == 0 && !offered,
             "sau luot 2: Quan Lenh {} | nut DANH con={}", GwarState().ordersLeft, Bool(offered));

    // The screen no longer offers an attack, so the request is sent directly to see that the
    // server refuses it too. No battle may have opened.
    co_await AskGuildWarInVain(GuildWarOperation::Attack, std::to_string(FirstEnemy()));
    LogCheck(run,
             !GwarState().ok && Strings::Contains(GwarState().message, "Quân Lệnh") && !InBattle(),
             "luot 3 bi server tu choi: {}", GwarState().message);
    co_await Seconds(0.8f);
    co_await run.Shot("gwar_REFUSE_3");
    ZARN_GuildWarUI::Close();
}

// The size of a full side: it sets the bases expected on the map and the members to pick.
constexpr int kTeam = 20;

Steps ShowClanAndChat(Autopilot& run) {
    UI_Clan::instanse->Open();
    co_await Seconds(2.5f);
    co_await run.Shot("guild_PROFILE");
    UI_Clan::instanse->Close();
    co_await Seconds(0.5f);

    const Handle<UI_Chat> chat = UI_Chat::instanse;
    chat->Open();
    co_await Seconds(1.5f);
    chat->_inputMessage->SetText("Anh em vào Bang Chiến, đánh nhà số 1 bên địch!");
    chat->Send();
    // The chat is waited for until its log begins with the server's reply; the picture is taken
    // after that.
    co_await AwaitAnswer([] { return UI_Chat::lastSendLog.starts_with("server tra"); }, 10);
    co_await Seconds(2.5f);
    co_await run.Shot("guild_CHAT");
    run.L("CHAT bang: {}", UI_Chat::lastSendLog);
    chat->Close();
    co_await Seconds(0.5f);
}

/// The bases of a side bear the numbers 1 to 20, in order.
bool IsNumbered(const std::vector<ZarnGwarMember>& side) {
    // The number at index 0 must be 1, at index 1 it must be 2, and so on, so gaps, duplicates and
    // a wrong order all fail.
    for (int i = 0; i < Count(side); ++i) {
        if (side[i].num != i + 1) {
            return false;
        }
    }
    // The loop also passes short and empty lists, so the length is checked separately: 19
    // well-numbered bases are not enough.
    return Count(side) == kTeam;
}

int BasesOnMap() {
    // The name alone could match other buttons that begin with N, so the parent must be the map as
    // well.
    return static_cast<int>(std::ranges::count_if(FindAll<Button>(), [](Handle<Button> button) {
        return button->GetNode()->Name().starts_with("N") &&
               button->GetNode()->Parent()->Name() == "MapContent";
    }));
}

void CheckMap(Autopilot& run) {
    const ZarnGwarState& state = GwarState();
    LogCheck(run, IsNumbered(state.enemies) && IsNumbered(state.allies),
             "ban do 20 vs 20, danh so 1..20: {} / {} | dien bien {} | chien cong {}-{} | {}",
             state.enemies.size(), state.allies.size(), state.log.size(), state.meritUs,
             state.meritThem, state.stage);
    // Both sides share one map, so 20 bases each make 40 buttons.
    LogCheck(run, BasesOnMap() == 2 * kTeam, "40 nha tren 1 ban do 2 dao (nut cham): {}",
             BasesOnMap());
}

Steps ShowBase(Autopilot& run, std::int64_t base, std::string shot) {
    ZARN_GuildWarUI::Select(base);
    co_await Seconds(0.4f);
    co_await run.Shot(shot);
}

Steps ScrollToBottom(Autopilot& run, std::int64_t lastBase) {
    // The last base is selected before the scrolling, and the list is moved after a short wait, so
    // that the picture is taken from the position set here.
    ZARN_GuildWarUI::Select(lastBase);
    co_await Seconds(0.2f);
    ZARN_GuildWarUI::I->mapScroll.list->SetPosition(kVertical, 0);
    co_await Seconds(0.4f);
    co_await run.Shot("gwar20_ENEMY_BOTTOM");
}

const TeamPick& Team() {
    return ZARN_GuildWarUI::war.desk.team;
}

/// The row of the first eligible member who has not been picked; empty without one.
Handle<Button> NextRow() {
    for (const ZarnGwarMember& member : GwarState().members) {
        const Handle<Button> row = FindButton(fmt::format("M{}", member.id));
        // A member needs a row on the screen, must be eligible and must not be in the team yet.
        if (row && member.eligible && !Team().Has(member.id)) {
            return row;
        }
    }
    return {};
}

StepsOf<int> PickTeam() {
    int picked = 0;
    // The row is searched for anew after every click, since a picked member no longer qualifies.
    // It ends after 20 clicks, or earlier when nobody eligible is left.
    for (Handle<Button> row = NextRow(); row && picked < kTeam; row = NextRow()) {
        PointerClick(row);
        // This counts clicks, not members accepted into the team, which is why GwarPick20V1 also
        // asks whether the team is full.
        ++picked;
        co_await NextFrame();
    }
    co_return picked;
}

}  // namespace

Steps GwarAttackV1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    // Gold and trophies are noted before anything is fought, for the comparison at the end.
    const int gold0 = Player::instanse->gold;
    const int cup0 = Player::instanse->data.trophies;
    co_await GwarPanel(run, "gwar_MATCH_PANEL");
    CheckMatch(run);
    co_await GwarSelectFirst();
    co_await run.Shot("gwar_MATCH_SEL");
    co_await VisitEnemy(run);
    // The first turn lasts 25 seconds and the second only 6; what the second has to do is use up
    // the last order.
    co_await GwarOneAttack(run, "L1", 25);
    // The check below reads the last state received, so the screen is opened again first to fetch
    // one that includes the attack.
    co_await GwarPanel(run, "gwar_AFTER_1");
    CheckFirstTurn(run);
    co_await GwarOneAttack(run, "L2", 6);
    co_await GwarPanel(run, "gwar_AFTER_2");
    co_await CheckThirdTurn(run);

    // The player's data must be brought up to date before the trophies are compared.
    co_await SyncAndPause(2);
    const int cup = Player::instanse->data.trophies;
    run.L("Vang {} -> {} (khong tru phi tim tran) | cup {} -> {} (Bang Chien khong doi cup)", gold0,
          Player::instanse->gold, cup0, cup);
    // Only the trophies decide: a war must leave them as they were, while the gold is just logged.
    if (cup != cup0) {
        run.Fail("FAIL cup doi");
    }
    co_await GiveVerdict(run);
}

Steps GwarMap20V1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    co_await ShowClanAndChat(run);
    co_await GwarPanel(run, "gwar20_ENEMY");
    CheckMap(run);
    const ZarnGwarState& state = GwarState();
    // Both lists need an entry, because front() and back() are called on them below and have no
    // meaning for an empty list.
    if (state.enemies.empty() || state.allies.empty()) {
        run.Abort("FAIL ban do thieu mot phe");
    }
    co_await ShowBase(run, state.enemies.front().id, "gwar20_ENEMY_SEL1");
    LogCheck(run, FindButton("DScout") && FindButton("DHit"), "chon nha 1 dich -> co XEM + DANH");
    co_await ScrollToBottom(run, GwarState().enemies.back().id);
    co_await ShowBase(run, GwarState().allies.front().id, "gwar20_ALLY_SEL1");
    // With one of the clan's own bases selected, the attack button must not be there.
    LogCheck(run, !FindButton("DHit"), "phe ta: khong co nut DANH nha minh");
    // Base 0 stands for no selection, as in FirstEnemy.
    co_await ShowBase(run, 0, "gwar20_LOG");
    ZARN_GuildWarUI::Close();
    co_await GiveVerdict(run);
}

Steps GwarPick20V1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    co_await GwarPanel(run, "gwar_PICK_OPEN");
    run.L("bang: {} thanh vien, du dieu kien {}, quyen xep {}", GwarState().members.size(),
          GwarState().eligibleCount, Format::Bool(GwarState().canManage));
    // The size of the team is chosen before anyone is picked.
    if (const Handle<Button> size = FindButton("Size20")) {
        co_await PbClick(run, size, "co_20");
    } else {
        run.Fail("FAIL khong co nut co doi 20");
    }
    const int picked = co_await PickTeam();
    co_await Seconds(0.5f);
    co_await run.Shot("gwar_PICK_20");

    const Handle<Button> reg = FindButton("Reg");
    const bool ready = reg && reg->interactable;
    // Three things must agree: the button can be pressed, 20 rows were clicked, and the team
    // itself says it is full. With 18 eligible members the picking stops early and this fails.
    LogCheck(run, ready && picked == kTeam && Team().IsFull(),
             "chon {} nguoi, nut DANG KY san sang={}", picked, Format::Bool(ready));
    if (reg) {
        // The count is read before the click that sends the registration, so that its answer
        // cannot be missed.
        const int before = ZARN_GuildWarUI::war.results;
        co_await PbClick(run, reg, "dang_ky_20");
        co_await AwaitGuildWar(before);
        LogCheck(run, GwarState().ok && Strings::Contains(GwarState().message, "20 người"),
                 "server nhan doi 20: {}", GwarState().message);
        co_await Seconds(0.8f);
        co_await run.Shot("gwar_PICK_DONE");
    }
    ZARN_GuildWarUI::Close();
    co_await GiveVerdict(run);
}

Steps GwarTapketV1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    co_await GwarPanel(run, "gwar_TAPKET");
    co_await GwarSelectFirst();
    co_await run.Shot("gwar_TAPKET_SEL");
    // Each button found adds one, so the sum runs from 0 to 2; in this stage it must be 0 even
    // with an enemy selected.
    const int buttons = int{bool(FindButton("DScout"))} + int{bool(FindButton("DHit"))};
    LogCheck(run, GwarState().warStage == "tapket" && !GwarState().enemies.empty() && buttons == 0,
             "Tap Ket: {} | doi thu {} | nut XEM/DANH {}", GwarState().stage,
             GwarState().enemies.size(), buttons);

    // Since the screen has no button for it, the visit is requested directly; the refusal must
    // name the stage "Tập Kết".
    co_await AskGuildWarInVain(GuildWarOperation::Scout, std::to_string(FirstEnemy()));
    LogCheck(run, !GwarState().ok && Strings::Contains(GwarState().message, "Tập Kết"),
             "server tu choi XEM khi Tap Ket: {}", GwarState().message);
    ZARN_GuildWarUI::Close();
    co_await GiveVerdict(run);
}

Steps GwarLastV1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    co_await GwarPanel(run, "gwar_LAST");
    // After a war there is no opponent left, and the summary of the last one must report a victory
    // with "THẮNG".
    LogCheck(run, GwarState().enemies.empty() && Strings::Contains(GwarState().lastWar, "THẮNG"),
             "tran truoc: {}", GwarState().lastWar);
    ZARN_GuildWarUI::Close();
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
