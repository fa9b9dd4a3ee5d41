/*
 * Connects the battle to the rest of the game by filling hooks that the town, the raid's stage and
 * the session call, and builds the battle's screens. The handlers look up the screen instances
 * only when called, so the hooks can be filled before the screens exist, but must not be called
 * until then.
 */
#include "battle/install.hpp"

#include "base/hooks.hpp"
#include "battle/field/field_templates.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/screen/battle_session.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/ui_battle_reports.hpp"
#include "battle/ui_scout.hpp"
#include "battle/ui_search.hpp"
#include "session/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

bool OpenStronghold(const Data::OpponentData& stronghold) {
    // An opponent without buildings is refused before the screen is touched. Missing player data
    // is replaced by a default player.
    return stronghold.buildings &&
           UI_Battle::instanse->Display(stronghold.data.value_or(Data::Player{}),
                                        *stronghold.buildings, stronghold.id,
                                        Data::BattleType::quest);
}

void AttachToTown() {
    BaseHooks::openSearch.Fill([] { UI_Search::instanse->SetStatus(true); });
    BaseHooks::openBattleReports.Fill([] { UI_BattleReports::instanse->Open(); });
    // Also true just after the selected card has run out, when nothing is selected any more.
    BaseHooks::hasDeployChoice.Fill([] {
        const DeployBar& bar = UI_Battle::instanse->bar;
        return bar.Selected() || bar.HasJustRunOut();
    });
    BaseHooks::placeUnit.Fill([](int x, int y) { UI_Battle::instanse->PlaceUnit(x, y); });
}

void TakeOrders() {
    using namespace Stage::RaidHooks;
    // Seven hooks are declared, but only five get a handler below.
    Hooks::Declare({&display, &sendCommand, &selectSpell, &surrender, &closeBattle, &refusesHero,
                    &awaitsVerdict});
    display.Fill([](const auto&... town) { return UI_Battle::instanse->Display(town...); });
    sendCommand.Fill([](Data::ZarnCmd command) { return UI_Battle::instanse->ZarnSend(command); });
    selectSpell.Fill([](Data::SpellID kind) { UI_Battle::instanse->SpellSelected(kind); });
    surrender.Fill([] { UI_Battle::instanse->Surrender(); });
    closeBattle.Fill([] { UI_Battle::instanse->ZarnCloseBattle(); });
}

}  // namespace

void InstallBattle() {
    AttachToTown();
    TakeOrders();
    ZARN_SliceBattle::Install();
    BattleSession::Install();
    SessionHooks::openStronghold.Fill(OpenStronghold);
}

void BuildBattleScreens(Handle<Node> canvas) {
    // The templates come first, so that they are ready for the screens that copy them.
    FieldTemplates::Build();
    UI_Battle::Build(canvas);
    UI_Scout::Build(canvas);
    UI_Search::Build(canvas);
    UI_BattleReports::Build(canvas);
}

}  // namespace Orvessa::Keepwright
