/*
 * Connects the screens to the rest of the game without the lower modules having to include them.
 * `InstallScreens` fills the hooks those modules call, subscribes to their events, and queues the
 * `Boot` functions for the application's start. The two `Build...Screens` functions make the
 * panels on a given canvas. The hook lambdas look up their screen when they are called, not when
 * they are filled, so installing can come before any screen exists; the screen must be there by
 * the time its button is pressed.
 */
#include "screens/install.hpp"

#include "base/hooks.hpp"
#include "engine/platform/application.hpp"
#include "screens/army/troop_lab.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_spell.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/clan/clan_badge.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/clan/ui_war_layout.hpp"
#include "screens/hero/army_pick.hpp"
#include "screens/hero/army_screen.hpp"
#include "screens/hero/battle/battle_strip.hpp"
#include "screens/hero/battle/loot_screen.hpp"
#include "screens/hero/battle/result_screen.hpp"
#include "screens/hero/battle/strongholds_screen.hpp"
#include "screens/hero/daily.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/home/away_report.hpp"
#include "screens/hero/home/goal_cards.hpp"
#include "screens/hero/home/loot_chest.hpp"
#include "screens/hero/home/nav_bar.hpp"
#include "screens/hero/sect/choose_screen.hpp"
#include "screens/hero/sect/library_screen.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/sect/sect_screen.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/hooks.hpp"
#include "screens/tower.hpp"
#include "screens/ui_chat.hpp"
#include "screens/ui_info.hpp"
#include "screens/ui_players_ranking.hpp"
#include "screens/ui_settings.hpp"
#include "session/events.hpp"
#include "session/hero_injury.hpp"
#include "session/router.hpp"
#include "stage/raid.hpp"
#include "stage/stage.hpp"
#include "ui/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

/// One line a panel.
void RegisterPanels() {
    // Registering makes no panel: it stores a maker under the class's `kName`. The name must be
    // unique, as a second class with the same one would replace the first, and `Open` does nothing
    // for a name left out here.
    ZARN_SliceUI::Register<ChooseScreen>();
    ZARN_SliceUI::Register<SectScreen>();
    ZARN_SliceUI::Register<LoadoutScreen>();
    ZARN_SliceUI::Register<LibraryScreen>();
    ZARN_SliceUI::Register<ArmyScreen>();
    ZARN_SliceUI::Register<DailyScreen>();
    ZARN_SliceUI::Register<GearScreen>();
    ZARN_SliceUI::Register<StrongholdsScreen>();
}

void AttachToTown() {
    // `I` is read at each press, because the host is booted only after this hook is filled.
    UpgradeHooks::openSect.Fill([] { ZARN_SliceUI::I->OpenSect(); });
    UpgradeHooks::openArmy.Fill([] { ZARN_SliceUI::I->OpenArmy(); });
    UpgradeHooks::openTangKinh.Fill([] { ZARN_SliceUI::I->OpenTangKinh(); });
    ZARN_HeroLevelHud::Hook();
}

void AttachToBattles() {
    ZARN_HeroInjuryUI::Hook();
    // The hook asks whether the hero is refused, while `PrepareDeploy` answers whether the hero
    // may go, hence the negation.
    Stage::RaidHooks::refusesHero.Fill(
        [](Data::Unit& hero) { return !ZARN_HeroInjuryUI::PrepareDeploy(hero); });
    // Called for every raid shown, not just quests, so that any other battle type passes false and
    // turns the strip's battle display off.
    Stage::RaidEvents::displayed.Connect(
        [] { BattleStrip::SetBattleHud(Stage::raid.type == Data::BattleType::quest); });
    // Panel changes of all kinds arrive here; only the search panel matters. Passing `open` on
    // means the same handler shows the army pick and hides it again.
    Stage::panelChanged.Connect([](Stage::Panel panel, bool open) {
        if (panel == Stage::Panel::Search) {
            ZARN_ArmyPick::Show(open);
        }
    });
}

// Handles the result of every raid, but the loot screen is asked for only when the battle was a
// PvE one.
void ShowResult(const Stage::RaidResult& result) {
    ZARN_ResultScreen::Apply(result);
    ZARN_ResultSeal::Apply(result.endPanel, result.title->GetRect(), result.victory, {});
    if (ZARN_SliceClient::inPve) {
        LootScreen::ShowLootWhenReady();
    }
}

void AttachResults() {
    Stage::RaidEvents::resultArrived.Connect(ShowResult);
    UiHooks::sectSealPath.Fill(ZARN_ResultSeal::OwnPath);
    UiHooks::animateSeal.Fill([](Handle<Node> seal) { ZARN_ResultSeal::Init(seal); });
    // The chest follows each state that arrives, and a change of account makes it drop what it
    // holds.
    ZARN_SliceClient::StateArrived.Connect(ZARN_LootChest::OnState);
    SessionEvents::accountChanged.Connect(ZARN_LootChest::Forget);
}

/// Lists the hero's panels, and has their host and the home cards made when the game starts.
void InstallHeroScreens() {
    using namespace HeroHooks;
    // These hooks are called by the screens and declared here, but not filled here: their answers
    // belong to the modules above. The hooks filled further down go the other way, from lower
    // modules into the screens.
    Hooks::Declare({&forge, &bank, &enterWorldRoom, &openForge, &marketIsOpen, &marketCalls});
    RegisterPanels();
    AttachToTown();
    AttachToBattles();
    AttachResults();
    ZARN_Daily::Install();

    // These are only subscriptions, so `InstallScreens` has to run before `started` fires, or none
    // of the hero screens would boot.
    Application::started.Connect(ZARN_SliceUI::Boot);
    Application::started.Connect(NavBar::Boot);
    Application::started.Connect(BattleStrip::Boot);
    Application::started.Connect(ZARN_NewbieQuest::Boot);
    Application::started.Connect(ZARN_NextGoal::Boot);
    Application::started.Connect(LootScreen::Boot);
    Application::started.Connect(ZARN_Result::Boot);
    Application::started.Connect(ZARN_AwayReport::Boot);
}

/// Puts training, brewing and research behind the buttons of their buildings.
void InstallArmyScreens() {
    // Gives answers with the lab's packet id to `OnPacket`; `ZARN_TroopLab::Level`, which the
    // troop sheet reads, belongs to the same class.
    AnswerRouter::Claim(ZARN_TroopLab::ID, ZARN_TroopLab::OnPacket);
    BaseHooks::openTrain.Fill([] { UI_Train::instanse->Open(); });
    BaseHooks::openSpells.Fill([] { UI_Spell::instanse->SetStatus(true); });
    BaseHooks::openResearch.Fill([] { UI_Research::instanse->SetStatus(true); });
    // Kind and level are passed through unchanged; the level selects the name and picture in
    // `OpenBuildingInfo`.
    BaseHooks::openBuildingInfo.Fill(
        [](Data::BuildingID kind, int level) { UI_Info::instanse->OpenBuildingInfo(kind, level); });
}

void InstallClanScreens() {
    Hooks::Declare({&ClanHooks::openGuildWar, &UI_Chat::fixTypedCharacter});
    BaseHooks::openClan.Fill([] { UI_Clan::instanse->Open(); });
    BaseHooks::openChat.Fill([] { UI_Chat::instanse->Open(); });
    BaseHooks::openRanking.Fill([] { UI_PlayersRanking::instanse->Open(); });
}

}  // namespace

// The single entry point for wiring. It builds no army or clan panels: those need a canvas and
// come from the two functions below.
void InstallScreens() {
    InstallHeroScreens();
    InstallArmyScreens();
    InstallClanScreens();
    InstallSettings();
    InstallTower();
}

// `UI_Info` is built along with the army screens, and the `openBuildingInfo` hook filled in
// `InstallArmyScreens` depends on it as much as the training, spell and research hooks depend on
// theirs.
void BuildArmyScreens(Handle<Node> canvas) {
    UI_Train::Build(canvas);
    UI_Spell::Build(canvas);
    UI_Research::Build(canvas);
    UI_Info::Build(canvas);
}

// Makes the chat, ranking and clan panels that the hooks of `InstallClanScreens` open, together
// with the war layout and the colour picker, which have no hook there.
void BuildClanScreens(Handle<Node> canvas) {
    UI_WarLayout::Build(canvas);
    UI_PlayersRanking::Build(canvas);
    UI_Chat::Build(canvas);
    UI_Clan::Build(canvas);
    UI_ColorPicker::Build(canvas);
}

}  // namespace Orvessa::Keepwright
