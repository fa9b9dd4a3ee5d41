/*
 * Carries the session's news and questions to the town on the grid. FollowSession connects events
 * and answers to a home screen, while InstallTownAnswers fills two hooks that give the session a
 * result. The hooks are not tied to a home screen, so they check UI_Main::instanse themselves. The
 * connected handlers use it directly, which relies on UI_Main::OnCreated setting it before it
 * calls FollowSession.
 */
#include "base/home/town_answers.hpp"

#include "base/home/ui_main.hpp"
#include "base/ui_build.hpp"
#include "session/answers/town.hpp"
#include "session/events.hpp"
#include "session/hooks.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

SessionHooks::Costs UnconfirmedCosts() {
    SessionHooks::Costs costs;
    if (!UI_Main::instanse) {
        return costs;
    }
    // Two waiting buildings at 100 and 250 gold add 350 to costs.gold. Adopt() takes a building
    // off this list once a record confirms it, which ends its share.
    for (const Handle<Building>& building : UI_Main::instanse->_grid->unidentifiedBuildings) {
        costs.gold += building->placeGoldCost;
        costs.elixir += building->placeElixirCost;
        costs.darkElixir += building->placeDarkElixirCost;
        costs.gems += building->placeGemCost;
    }
    return costs;
}

/// No sync moves a building, so a refused one has to go back here.
bool SettleMove(const SessionHooks::MoveAnswer& answer) {
    const Handle<Building> building =
        UI_Main::instanse ? UI_Main::instanse->_grid->GetBuilding(answer.databaseID) : nullptr;
    if (!building) {
        return false;
    }
    // A refusal leads back to the original cell. Both outcomes clear the waiting flag below, or
    // Match() would go on treating the move as unanswered.
    const Int2 cell = answer.accepted ? Int2(answer.x, answer.y)
                                      : Int2(building->originalX(), building->originalY());
    building->PlacedOnGrid(cell.x, cell.y, /*notMovingIntended=*/true);
    building->waitingReplaceResponse = false;
    return true;
}

void Collected(std::int64_t databaseID, int amount) {
    const Handle<Building> mine = UI_Main::instanse->_grid->GetBuilding(databaseID);
    if (!mine) {
        return;
    }
    mine->collecting = false;
    // The local store drops at once, without waiting for a sync: 300 gold less 120 collected
    // leaves 180.
    if (mine->id == BuildingID::goldmine) {
        mine->data().goldStorage -= amount;
    } else if (mine->id == BuildingID::elixirmine) {
        mine->data().elixirStorage -= amount;
    } else if (mine->id == BuildingID::darkelixirmine) {
        mine->data().darkStorage -= amount;
    }
    mine->AdjustUI(false);
}

/// The refusal names no building, and any of them may have been raised ahead of the server.
void LevelChangeRefused() {
    for (const Handle<Building>& building : UI_Main::instanse->_grid->AllBuildings()) {
        building->TrustNextRecord();
    }
    // Asked for after the loop, so that the records it brings find each building already told.
    Player::RushSync();
}

}  // namespace

void FollowSession(UI_Main& home) {
    SessionEvents::resourcesChanged.Connect(&home, &UI_Main::ShowResources);
    SessionEvents::profileChanged.Connect(&home, &UI_Main::ShowPlayer);
    SessionEvents::townSynced.Connect(&home, &UI_Main::DataSynced);
    SessionEvents::unreadReportsChanged.Connect(&home, &UI_Main::ChangeUnreadBattleReports);
    Answers::collected.Connect(&home, Collected);
    Answers::levelChangeRefused.Connect(&home, LevelChangeRefused);
    Answers::buildAnswered.Connect(
        &home, [](bool accepted) { UI_Build::instanse->BuildAnswered(accepted); });
}

void InstallTownAnswers() {
    SessionHooks::unconfirmedCosts.Fill(UnconfirmedCosts);
    SessionHooks::settleMovedBuilding.Fill(SettleMove);
}

}  // namespace Orvessa::Keepwright
