/*
 * Connects the hero screens to the rest of the game. InstallHeroScreens declares the hooks,
 * registers the panels and fills the hooks and events of town, battle and results. It also
 * connects the Boot functions to Application::started, so the screens are made when that event
 * fires and not during the install itself. Code that runs here must therefore not count on the
 * host or the home cards being there.
 */
#include "screens/hero/install.hpp"

#include "base/hooks.hpp"
#include "base/upgrade/hooks.hpp"
#include "engine/platform/application.hpp"
#include "screens/hero/army/army_pick.hpp"
#include "screens/hero/army/army_screen.hpp"
#include "screens/hero/battle/battle_strip.hpp"
#include "screens/hero/battle/hero_injury.hpp"
#include "screens/hero/daily/daily.hpp"
#include "screens/hero/daily/daily_screen.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/home/hero_level_hud.hpp"
#include "screens/hero/home/nav_bar.hpp"
#include "screens/hero/home/newbie_quest.hpp"
#include "screens/hero/home/next_goal.hpp"
#include "screens/hero/home/upgrade_clarity.hpp"
#include "screens/hero/hooks.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/notices/away_report.hpp"
#include "screens/hero/notices/loot_chest.hpp"
#include "screens/hero/results/result_screen.hpp"
#include "screens/hero/results/result_seal.hpp"
#include "screens/hero/results/result_sweeper.hpp"
#include "screens/hero/sect/choose_screen.hpp"
#include "screens/hero/sect/library_screen.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/sect/sect_screen.hpp"
#include "screens/hero/strongholds/loot_screen.hpp"
#include "screens/hero/strongholds/strongholds_screen.hpp"
#include "session/events.hpp"
#include "session/router.hpp"
#include "stage/raid.hpp"
#include "stage/stage.hpp"
#include "ui/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

/// One line a panel.
void RegisterPanels() {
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
    // `ZARN_SliceUI::I` is read when the hook is called, not now: at this point the host's Boot
    // has merely been connected to the start of the game.
    UpgradeHooks::openSect.Fill([] { ZARN_SliceUI::I->OpenSect(); });
    UpgradeHooks::openArmy.Fill([] { ZARN_SliceUI::I->OpenArmy(); });
    UpgradeHooks::openTangKinh.Fill([] { ZARN_SliceUI::I->OpenTangKinh(); });
    UpgradeHooks::clarifyUpgrade.Fill(ZARN_UpgradeClarity::Apply);
    BaseHooks::showPremiumIcons.Fill(ZARN_UpgradeClarity::KnbIcons);
    ZARN_HeroLevelHud::Hook();
}

void AttachToBattles() {
    ZARN_HeroInjuryUI::Hook();
    // The two sides ask opposite questions: PrepareDeploy says whether the hero may go, the hook
    // whether he is refused, hence the negation.
    Stage::RaidHooks::refusesHero.Fill(
        [](Data::Unit& hero) { return !ZARN_HeroInjuryUI::PrepareDeploy(hero); });
    Stage::RaidEvents::displayed.Connect([] {
        // The argument is true for quest battles and false for the other types, so each displayed
        // raid sets the strip anew and nothing carries over from the last one.
        BattleStrip::SetBattleHud(Stage::raid.type == Data::BattleType::quest);
        ZARN_ResultScreen::NoteLevel();
    });
    Stage::panelChanged.Connect([](Stage::Panel panel, bool open) {
        // Army pick follows the search panel alone, both when it opens and when it closes. Other
        // panels leave it as it is.
        if (panel == Stage::Panel::Search) {
            ZARN_ArmyPick::Show(open);
        }
    });
}

// The result screen takes the result first, and the seal is then placed by the title's rectangle
// on the same end panel. Loot is shown only after a PvE fight, as `inPve` tells at that moment.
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
    // The chest hears of each state that arrives, and Forget runs on a change of account, so that
    // what it remembers from one account isn't applied to the next.
    ZARN_SliceClient::StateArrived.Connect(ZARN_LootChest::OnState);
    SessionEvents::accountChanged.Connect(ZARN_LootChest::Forget);
}

}  // namespace

void InstallHeroScreens() {
    using namespace HeroHooks;
    // Declares the five hooks of HeroHooks. This function fills none of them; the ones filled
    // above belong to the town, raid and UI layers.
    Hooks::Declare({&forge, &bank, &enterWorldRoom, &openForge, &marketIsOpen});
    RegisterPanels();
    AttachToTown();
    AttachToBattles();
    AttachResults();
    AnswerRouter::Claim(ZARN_Daily::ID, ZARN_Daily::OnPacket);

    // NavBar::Boot needs ZARN_SliceUI to exist, so the host is connected ahead of it. Keep the
    // host first when adding to this list.
    Application::started.Connect(ZARN_SliceUI::Boot);
    Application::started.Connect(NavBar::Boot);
    Application::started.Connect(BattleStrip::Boot);
    Application::started.Connect(ZARN_NewbieQuest::Boot);
    Application::started.Connect(ZARN_NextGoal::Boot);
    Application::started.Connect(LootScreen::Boot);
    Application::started.Connect(ZARN_Result::Boot);
    Application::started.Connect(ZARN_AwayReport::Boot);
}

}  // namespace Orvessa::Keepwright
