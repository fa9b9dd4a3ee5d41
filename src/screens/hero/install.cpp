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
#include "screens/hero/home/hero_level_hud.hpp"
#include "screens/hero/home/nav_bar.hpp"
#include "screens/hero/home/newbie_quest.hpp"
#include "screens/hero/home/next_goal.hpp"
#include "screens/hero/home/upgrade_clarity.hpp"
#include "screens/hero/hooks.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/sect/choose_screen.hpp"
#include "screens/hero/sect/library_screen.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/sect/sect_screen.hpp"
#include "session/router.hpp"
#include "stage/raid.hpp"
#include "stage/stage.hpp"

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
}

void AttachToTown() {
    UpgradeHooks::openSect.Fill([] { ZARN_SliceUI::I->OpenSect(); });
    UpgradeHooks::openArmy.Fill([] { ZARN_SliceUI::I->OpenArmy(); });
    UpgradeHooks::openTangKinh.Fill([] { ZARN_SliceUI::I->OpenTangKinh(); });
    UpgradeHooks::clarifyUpgrade.Fill(ZARN_UpgradeClarity::Apply);
    BaseHooks::showPremiumIcons.Fill(ZARN_UpgradeClarity::KnbIcons);
    ZARN_HeroLevelHud::Hook();
}

void AttachToBattles() {
    ZARN_HeroInjuryUI::Hook();
    Stage::RaidHooks::refusesHero.Fill(
        [](Data::Unit& hero) { return !ZARN_HeroInjuryUI::PrepareDeploy(hero); });
    Stage::RaidEvents::displayed.Connect(
        [] { BattleStrip::SetBattleHud(Stage::raid.type == Data::BattleType::quest); });
    Stage::panelChanged.Connect([](Stage::Panel panel, bool open) {
        if (panel == Stage::Panel::Search) {
            ZARN_ArmyPick::Show(open);
        }
    });
}

}  // namespace

void InstallHeroScreens() {
    using namespace HeroHooks;
    Hooks::Declare({&showLivePortrait, &forge, &bank, &enterWorldRoom});
    RegisterPanels();
    AttachToTown();
    AttachToBattles();
    AnswerRouter::Claim(ZARN_Daily::ID, ZARN_Daily::OnPacket);
    ZARN_SliceUI::accountChanged.Connect([] { ZARN_Daily::state.reset(); });

    Application::started.Connect(ZARN_SliceUI::Boot);
    Application::started.Connect(NavBar::Boot);
    Application::started.Connect(BattleStrip::Boot);
    Application::started.Connect(ZARN_NewbieQuest::Boot);
    Application::started.Connect(ZARN_NextGoal::Boot);
}

}  // namespace Orvessa::Keepwright
