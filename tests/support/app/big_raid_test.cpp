/*
 * Brings the game into a raid with a crowd on the field. The hero lands first, and once the combat
 * display is up the troops are put straight into the simulation, after which a few seconds pass
 * for them to move.
 */
#include "tests/support/app/big_raid_test.hpp"

#include "combat/combat_hud.hpp"
#include "session/slice_client.hpp"
#include "sprites/temp_art.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

void BigRaidTest::StartBigRaid(const std::string& route, std::vector<std::string> options) {
    constexpr Int2 kLanding{6, 8};
    SignInToRaid(1, 5,
                 {.seeds = {route, "veteran"}, .options = std::move(options), .login = "hero_99"});
    Await([] { return ZARN_SliceClient::PvpHero().has_value(); });
    Search();
    RunFor(0.5f);
    LookAt(kLanding, 4);
    Deploy(Data::UnitID::chuongmon, kLanding);
    FightUntil(ZARN_CombatHud::Visible);
    LandTroops();
    LookAt({16, 16}, 10);
    RunFor(4);
}

void BigRaidTest::LandTroops() {
    const auto& kinds = ZARN_TempArt::TROOP_VISUAL;
    for (int i = 0; i < kTroops; ++i) {
        Data::Unit troop = Samples::Troop();
        // Takes the kinds in the map's order and starts over when they run out.
        troop.id = std::next(kinds.begin(), i % Count(kinds))->first;
        troop.databaseID = 5000 + i;
        troop.health = 100000;
        troop.damage = 1;
        // Forms two arms from (8, 8): troop 98 starts at (8, 32) and troop 99 at (32, 8). Four
        // troops share each step.
        Int2 cell = i % 2 == 0 ? Int2(8, 8 + i / 4) : Int2(8 + i / 4, 8);
        while (!Raid().Sim()->CanAddUnit(cell.x, cell.y)) {
            // Moves diagonally, as from (8, 12) to (7, 11), until the simulation takes the cell.
            cell -= 1;
        }
        Raid().Sim()->AddUnit(troop, cell.x, cell.y, Raid().field.UnitCallbacks());
    }
}

}  // namespace Orvessa::Testing
