// Tests that raid towns, against the development server.
#pragma once

#include "battle/screen/ui_battle.hpp"
#include "tests/support/base/town_test.hpp"

namespace Orvessa::Testing {

/// A `TownTest` with the battle's screens.
///
///     SignInToRaid();
///     Search();
///     Deploy(UnitID::barbarian, {12, 12}, 5);  // a cell that is in view
///     PlayOut();
class RaidTest : public TownTest {
protected:
    void InstallModules() override;
    void BuildScreens() override;

    static Keepwright::UI_Battle& Raid() { return *Keepwright::UI_Battle::instanse; }

    /// As a player with an army, in a realm of that many computer towns of one hall level.
    void SignInToRaid(int opponents = 1, int hallLevel = 2, Start start = Midgame());
    static Start Midgame() { return {.seeds = {"midgame"}, .login = "hero_99"}; }

    /// For a battle that the test displays by itself: the server would refuse to start another than
    /// it has offered, and the player would be sent home.
    void Offer(Keepwright::Data::BattleType type);

    /// From the home screen, by its buttons, until a battle can be started.
    static void Search();
    static void AwaitPreparation();
    /// Taps the card, and then the cell once for each troop. The first starts the battle.
    /// A troop steps aside from a cell that is taken.
    static void Deploy(Handle<Keepwright::DeployItem> card, Int2 cell, int count = 1);
    static void Deploy(Keepwright::Data::UnitID kind, Int2 cell, int count = 1);

    /// Runs a frame for each step of the simulation, until the condition holds.
    static void FightUntil(const std::function<bool()>& condition);
    static void FightFor(int steps);
    /// Until the end panel shows.
    static void PlayOut();

    /// Opens the replay of the latest battle, from the list of reports on show.
    static void OpenLatestReplay();

    /// Presses the button, and expects the player's own town with nothing of the battle left.
    static void GoHomeBy(std::string_view button);
};

}  // namespace Orvessa::Testing
