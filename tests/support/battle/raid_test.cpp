/*
 * Adds the battle's modules and screens to a town test and plays raids through the same cards,
 * cells and buttons as a player. The usual order is to sign in with opponents, search, deploy,
 * fight and go home. Setup that the interface cannot do, such as making opponents or offering a
 * battle, runs on the server. The fighting helpers share one loop that moves the clock by a
 * simulation step at a time and gives up after a fixed number of them.
 */
#include "tests/support/battle/raid_test.hpp"

#include "battle/install.hpp"
#include "battle/ui_battle_reports.hpp"
#include "battle/ui_scout.hpp"
#include "core/clock.hpp"
#include "engine/scene/registry.hpp"
#include "figures/install.hpp"
#include "heroes/install.hpp"
#include "server/battle/bots.hpp"
#include "server/battle/encounter.hpp"
#include "session/player.hpp"
#include "sprites/install.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"
#include "tests/support/engine/widget_input.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

void RaidTest::InstallModules() {
    TownTest::InstallModules();
    InstallSprites();
    InstallFigures();
    InstallHeroes();
    InstallBattle();
}

void RaidTest::BuildScreens() {
    TownTest::BuildScreens();
    BuildBattleScreens(Node::FindActive("Canvas"));
}

void RaidTest::SignInToRaid(int opponents, int hallLevel, Start start) {
    SignIn(std::move(start));
    server->Do([&](Server::Realm& realm) {
        // Counting from 1 gives each bot a name of its own; with 0 opponents none is added.
        for (int bot = 1; bot <= opponents; ++bot) {
            Server::CreateBot(realm, fmt::format("Trại Sơn Tặc {}", bot),
                              {.hallLevel = hallLevel, .maturity = 0.6});
        }
    });
}

void RaidTest::Offer(Data::BattleType type) {
    server->Do([type, player = Player::instanse->data.id](Server::Realm& realm) {
        Server::OfferBattle(realm, player, {.type = type});
    });
}

void RaidTest::Search() {
    Press("Button_Battle");
    Press("ButtonSearch");
    AwaitPreparation();
}

void RaidTest::AwaitPreparation() {
    // Both have to hold: the preparation phase alone does not mean that the opponent's data has
    // come.
    Await([] { return Raid().ZarnPreBattle() && Raid().session.HasOpponentBytes(); });
    RunFrames();
}

void RaidTest::Deploy(Handle<DeployItem> card, Int2 cell, int count) {
    // Only troop cards step aside; for another kind of card the cell is used as given. With x 12
    // and 11 taken, a troop meant for {12, 12} goes to {10, 12}, so the row needs a free cell to
    // the left. The search runs once, and the whole count is then tapped onto that cell.
    while (card.As<UI_BattleUnit>() && !Raid().Sim()->CanAddUnit(cell.x, cell.y)) {
        --cell.x;
    }
    ClickAt(card->GetNode()->Position());
    for (int troop = 0; troop < count; ++troop) {
        TapCell(cell);
        // The first tap may start the battle, and the next one has to wait until that start is
        // over. In later rounds the condition already holds.
        Await([] { return Stage::raid.phase != Stage::RaidPhase::Starting; });
    }
}

void RaidTest::Deploy(Data::UnitID kind, Int2 cell, int count) {
    for (const Handle<UI_BattleUnit>& card : Raid().bar.units) {
        if (card->id == kind) {
            return Deploy(card, cell, count);
        }
    }
    // Throws instead of returning, since a test that goes on without its troops would fail later
    // and less clearly.
    throw std::runtime_error("the bar has no such troop");
}

// The condition is checked before each step, so one that already holds runs nothing. The limit
// turns a battle that never gets there into an error instead of a hang.
void RaidTest::FightUntil(const std::function<bool()>& condition) {
    constexpr int kLongestBattle = 3200;
    for (int step = 0; !condition(); ++step) {
        if (step > kLongestBattle) {
            throw std::runtime_error("the battle never came to what the test waited for");
        }
        // The frame that follows brings the last `kFrameSeconds`, so that clock and frame together
        // make up one simulation step.
        Clock::Advance(Data::battleFrameRate - kFrameSeconds);
        RunFrames();
    }
}

void RaidTest::FightFor(int steps) {
    // The condition is asked once per step and counts down: for 3 it sees 3, 2, 1 and then 0,
    // which makes three steps. Anything above the limit in `FightUntil` throws.
    FightUntil([&] { return steps-- == 0; });
}

void RaidTest::PlayOut() {
    // The simulation ends first and the panel comes later, so there are two waits.
    FightUntil([] { return Raid().Sim()->end; });
    Await([] { return Raid()._endPanel->ActiveInHierarchy(); });
}

void RaidTest::OpenLatestReplay() {
    Await([] { return !UI_BattleReports::instanse->items.empty(); });
    RunFrames();
    Press("UI_BattleReportsItem/ButtonPlay");
    Await([] { return UI_Scout::instanse->isActive(); });
}

void RaidTest::GoHomeBy(std::string_view button) {
    RunFor(0.5f);  // a result that has just come takes no press
    Press(button);
    RunFrames();
    EXPECT_TRUE(Stage::IsShowing(Stage::View::Home));
    EXPECT_FALSE(Stage::AnyShowing({Stage::View::Battle, Stage::View::Scout}));
    EXPECT_FALSE(Stage::RunningBattle());
    EXPECT_TRUE(FindAll<BattleUnit>().empty());
    EXPECT_TRUE(FindAll<UI_Projectile>().empty());
    EXPECT_TRUE(FindAll<UI_SpellEffect>().empty());

    const std::vector<Data::Building>& town = Player::instanse->data.buildings;
    // The scene must hold as many buildings as the player's record, so neither the opponent's
    // buildings nor doubles may remain. The next check takes the first building, so the town must
    // not be empty.
    EXPECT_EQ(FindAll<Building>().size(), town.size());
    EXPECT_TRUE(Grid().GetBuilding(town.front().databaseID));
    AwaitSync();
}

}  // namespace Orvessa::Testing
