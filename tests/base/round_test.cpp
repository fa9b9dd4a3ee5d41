// A round of the town, played with the mouse against the server.
#include "base/building/floating_widgets.hpp"
#include "base/ui_build.hpp"
#include "base/ui_building_options.hpp"
#include "base/ui_shop.hpp"
#include "engine/platform/screen.hpp"
#include "net/client.hpp"
#include "server/town/town.hpp"
#include "session/events.hpp"
#include "tests/support/base/town_test.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using enum Data::BuildingID;

// Plays building, moving, collecting, boosting and finishing in the town, and checks that client
// and server end up agreeing. Each test starts signed in with a hall of level 3. EditOnServer
// changes the server's town, and AwaitSync brings that to the client; tests that want a refusal
// leave the wait out, so the client acts on old knowledge. The client shows a purchase or a move
// at once and takes it back if the server says no, which is why many checks come in pairs, before
// and after a sync. Most purchases go to kFreeCell.
constexpr Int2 kFreeCell{28, 29};

class Round : public TownTest {
protected:
    void SetUp() override {
        SignIn();
        // The level is raised on the server, so the sync that follows is needed before a test may
        // rely on it.
        EditOnServer([](Server::Town& town) { town.Find(First(townhall)->databaseID)->level = 3; });
        AwaitSync();
    }

    // The shop must list the kind, because the result of the search is dereferenced as it is.
    static Handle<UI_Building> Entry(Data::BuildingID kind) {
        const auto& entries = UI_Shop::instanse->ui_buildings;
        return *std::ranges::find(entries, kind, [](const auto& entry) { return entry->id; });
    }

    /// Takes the kind from the shop and drags it to the cell.
    static Handle<Building> Buy(Data::BuildingID kind, Int2 cell) {
        Press("Button_Shop");
        Click(Entry(kind)->_button);
        // The building is still only being placed: the caller has to confirm or cancel it, and
        // until then buildInstanse points to it.
        const Handle<Building> building = Building::buildInstanse;
        LookAt(CellOf(building), 9);
        DragCell(CellOf(building), cell);
        return building;
    }

    // Returns when the server has answered, whether it took the move or refused it; the caller
    // checks the cell to learn which.
    static void MoveAndAwait(Handle<Building> building, Int2 cell) {
        DragCell(CellOf(building), cell);
        Await([&] { return !building->waitingReplaceResponse; });
    }
};

TEST_F(Round, BuysFinishesAndMovesABuildingThatOutlastsARestart) {
    const Handle<Building> bought = Buy(elixirmine, {20, 20});
    // The cell is taken, so the base is red, and confirming must leave the placement open instead
    // of buying or ending it.
    EXPECT_EQ(bought->look._baseArea->color, kRed);
    Press("ButtonConfirm");
    ASSERT_EQ(Building::buildInstanse, bought);

    DragCell({20, 20}, kFreeCell);
    EXPECT_EQ(bought->look._baseArea->color, kGreen);
    Press("ButtonConfirm");
    EXPECT_FALSE(Building::selectedInstanse) << "the tap fell through its own button";
    // 150 of the 2000 gold is gone before any sync, as the client charges at once. The Vietnamese
    // text groups thousands with a dot.
    EXPECT_EQ(TextOf("UI_Resource_Gold/Text"), "1.850");
    AwaitSync();
    ASSERT_TRUE(bought);
    // By now the server's answer has given the building its databaseID, and the grid must find the
    // same object under it, not a second copy.
    EXPECT_EQ(Grid().GetBuilding(bought->databaseID), bought);
    EXPECT_EQ(bought->level(), 0);
    EXPECT_TRUE(bought->buildBar->IsActive());
    // Free builders come first, then the total: the only one is at work.
    EXPECT_EQ(TextOf("UI_Builders/Text"), "0/1");
    EXPECT_EQ(Player::instanse->gold, 1850);

    Press("Button_Shop");
    EXPECT_FALSE(Entry(goldmine)->_button->interactable) << "the builder is busy";
    Click(Entry(goldmine)->_button);
    EXPECT_TRUE(MessageBox::isActive()) << "it says so";
    MessageBox::Close();
    EXPECT_TRUE(Entry(buildershut)->_button->interactable) << "a hut needs no builder";
    Press("ButtonClose");
    PlayUntil([&] { return bought->level() == 1; });
    AwaitSync();
    EXPECT_FALSE(bought->buildBar->IsActive());
    EXPECT_EQ(TextOf("UI_Builders/Text"), "1/1");

    Select(bought);
    MoveAndAwait(bought, kFreeCell + Int2(1, -1));
    // Only the number is carried over the restart. The building is looked up by it in the newly
    // launched town, so cell and level must have come from the server.
    const std::int64_t id = bought->databaseID;
    server->Restart();
    Launch(server->Port(), {"-zarnslice"});
    PlayUntil([&] { return UI_Main::instanse && Grid().GetBuilding(id); });
    EXPECT_EQ(CellOf(Grid().GetBuilding(id)), kFreeCell + Int2(1, -1));
    EXPECT_EQ(Grid().GetBuilding(id)->level(), 1);
}

TEST_F(Round, WhatIsFinishedWhileSelectedOffersItsNextLevel) {
    const Handle<Building> bought = Buy(elixirmine, kFreeCell);
    Press("ButtonConfirm");
    AwaitSync();
    Select(bought);
    EXPECT_TRUE(ShowsText("đang xây") && Showing("ButtonInstant") && Showing("~ZARN_CancelBuild"));
    // The selection stays as it is while the work ends, so the options have to change by
    // themselves, without a new tap.
    PlayUntil([&] { return bought->level() == 1; });
    AwaitSync();
    EXPECT_TRUE(ShowsText("Cấp 1") && Showing("ButtonUpgrade"));
    EXPECT_FALSE(Showing("ButtonInstant") || Showing("~ZARN_CancelBuild"));
}

TEST_F(Round, ARefusedBuildingLeavesNeitherCellsNorCostsBehind) {
    const Handle<Building> bought = Buy(elixirmine, kFreeCell);
    // The obstacle appears on the server after the client has found the cell free, at {30, 31},
    // which the mine would cover. Without a sync in between, the client lets the purchase through
    // and the server has to refuse it.
    EditOnServer(
        [](Server::Town& town) { town.Add(obstacle, 1, {kFreeCell.x + 2, kFreeCell.y + 2}); });
    Press("ButtonConfirm");
    // The handle turns empty once the refused building is destroyed. Gold must then be back at the
    // full 2000.
    Await([&] { return !bought; });
    EXPECT_TRUE(Grid().unidentifiedBuildings.empty());
    AwaitSync();
    EXPECT_EQ(Player::instanse->gold, 2000);
}

TEST_F(Round, ABuildingWhoseAnswerWasLostWaitsForNoOther) {
    const Handle<Building> bought = Buy(elixirmine, kFreeCell);
    // With the connection cut, the purchase is charged on the client but never answered.
    Client::instance()->Disconnect(/*callEvent=*/false);
    Press("ButtonConfirm");
    EXPECT_LT(Player::instanse->gold, 2000);
    SessionEvents::signedIn.Raise();  // after a cut in a room, the town is still there
    RunFrames();
    // Signing in again settles the open purchase: the building goes and its price comes back,
    // without waiting for an answer that cannot arrive.
    EXPECT_FALSE(bought);
    EXPECT_EQ(Player::instanse->gold, 2000);
}

TEST_F(Round, CancellingOrLeavingEndsAPlacementAndAShortPurseRefusesIt) {
    // Three placements end in three ways: the first by its cancel button, the second by opening
    // the shop over it, the third by a confirm that cannot be paid. None may leave a building or
    // the placing state behind.
    const Handle<Building> cancelled = Buy(elixirmine, kFreeCell);
    Press("ButtonCancel");
    const Handle<Building> left = Buy(goldmine, kFreeCell);
    Press("Button_Shop");
    Press("ButtonClose");
    const Handle<Building> tooDear = Buy(goldmine, kFreeCell);
    // A gold mine costs elixir, and emptying the client's own purse is enough, because the refusal
    // comes before anything is sent.
    Player::instanse->elixir = 0;
    UI_Build::instanse->Confirm();
    EXPECT_FALSE(UI_Shop::instanse->PlaceBuilding(goldmine));
    RunFrames(2);
    EXPECT_FALSE(cancelled || left || tooDear || View().isPlacingBuilding);
    EXPECT_TRUE(ShowsText("Không đủ tài nguyên để xây."));
}

TEST_F(Round, ANewBuildingComesToTheMiddleWhereverThePlayerWasLooking) {
    // The second time its place is on the screen, but a button could come back above it.
    for (const bool isFarAway : {true, false}) {
        if (isFarAway) {
            View().ZarnPanEdge(1, 0, 3);
        } else {
            // The cell is read before the cancel, since the building to read it from goes away
            // with it.
            const Int2 place = CellOf(Building::buildInstanse);
            Press("ButtonCancel");
            // Fourteen cells to the side keeps the place on the screen but well off the middle, so
            // the view still has to move.
            LookAt(place + Int2(14, 0), 9);
        }
        RunFor(1);
        ASSERT_TRUE(UI_Shop::instanse->PlaceBuilding(goldmine));
        RunFor(2);
        const Vec2 place = ScreenAnchorOf(Building::buildInstanse);
        // The anchor may miss the middle by a twentieth of the screen's height, for example 36 on
        // a height of 720.
        EXPECT_LT(glm::distance(place, Screen::Size() / 2.0f), Screen::Size().y / 20) << isFarAway;
    }
}

TEST_F(Round, TheOpenShopFollowsWhatTheTownReceives) {
    const auto setStock = [&](int amount) {
        EditOnServer([=](Server::Town& town) { town.stock.elixir = amount; });
        AwaitSync();
    };
    setStock(0);
    Press("Button_Shop");
    EXPECT_FALSE(Entry(goldmine)->_button->interactable);
    // The shop is not opened again between the two amounts, so its button and footer must follow
    // the sync on their own.
    setStock(1200);
    EXPECT_TRUE(Entry(goldmine)->_button->interactable);
    EXPECT_EQ(TextOf("Shop/Elements/Footer/Elixir"), "1.200");
}

TEST_F(Round, EachHutCostsWhatItsCardShows) {
    for (const int price : {250, 500}) {
        // The gems are set back to 600 on each pass, so each price is taken from the same sum: 350
        // are left after the first hut and 100 after the second.
        EditOnServer([](Server::Town& town) { town.stock.gems = 600; });
        AwaitSync();
        // The price also spreads the huts out: 250 / 125 gives an offset of 2 and 500 / 125 gives
        // 4, so the second does not land on the first.
        Buy(buildershut, kFreeCell + Int2(0, price / 125));
        EXPECT_EQ(Entry(buildershut)->_resourceText->Text(), std::to_string(price));
        Press("ButtonConfirm");
        AwaitSync();
        EXPECT_EQ(Player::instanse->data.gems, 600 - price);
    }
    // One builder from the start and one for each hut. All are free, as a hut takes none of them
    // to build.
    EXPECT_EQ(TextOf("UI_Builders/Text"), "3/3");
}

TEST_F(Round, WallsChainJoinAndPartAgain) {
    EditOnServer([](Server::Town& town) {
        // The town's own walls would join the new ones and change which pieces show, so they go
        // first.
        std::erase_if(town.buildings, [](const auto& building) { return building.kind == wall; });
    });
    AwaitSync();
    ASSERT_FALSE(First(wall));
    UI_Shop::instanse->PlaceBuilding(wall, 24, 24);
    LookAt({24, 24}, 2);  // a cell is wider than the button
    // The point is taken once and pressed three times, which needs the button to stay there while
    // the chain moves on. The presses build at {24, 24}, {25, 24} and {26, 24}, and a fourth piece
    // waits to be placed.
    const Vec2 confirm = CenterOf(UI_Build::instanse->clickConfirmButton->GetNode());
    for (int i = 0; i < 3; ++i) {
        PressMouse(confirm);
        ReleaseMouse(confirm);
    }
    EXPECT_EQ(CellOf(Building::buildInstanse), Int2(26, 25)) << "it turns at the barracks";
    DragCell({26, 25}, {28, 25});
    AwaitSync();
    // Dragged to {28, 25}, the waiting piece has no room, so it cannot be confirmed.
    EXPECT_FALSE(UI_Build::instanse->clickConfirmButton->interactable);
    Press("ButtonCancel");

    // The cell must hold a wall: neither the building, its shown level nor its wall part is
    // checked.
    const auto pieces = [](Int2 cell) {
        return *Grid().GetBuildingAt(cell)->look.ShownLevel()->wall;
    };
    // The left piece of {25, 24} stands for its join with {26, 24}. Once that wall is removed the
    // piece must go, although the neighbour at {24, 24} is still there.
    EXPECT_TRUE(pieces({25, 24}).left->ActiveSelf());
    EXPECT_TRUE(pieces({26, 24}).center->ActiveSelf());
    const std::int64_t last = Grid().GetBuildingAt({26, 24})->databaseID;
    // The wall is selected before the server removes it, so its options must close along with it.
    Select(Grid().GetBuilding(last));
    EditOnServer([&](Server::Town& town) { town.Remove(last); });
    AwaitSync();
    RunFrames();
    EXPECT_FALSE(pieces({25, 24}).left->ActiveSelf());
    EXPECT_FALSE(UI_BuildingOptions::instanse->_elements->ActiveSelf());
}

TEST_F(Round, AMovedBuildingKeepsItsButtons) {
    const Handle<Building> camp = First(barracks);
    Select(camp);
    AwaitSync();
    Client::instance()->Disconnect(/*callEvent=*/false);  // no answer comes
    DragCell(CellOf(camp), kFreeCell);
    RunFrames();
    EXPECT_TRUE(camp->waitingReplaceResponse);
    // While the move waits for an answer the building stays selected, and its options must not
    // vanish.
    EXPECT_TRUE(Showing("ButtonUpgrade") && Showing("ButtonTrain"));
}

TEST_F(Round, ABlockedOrRefusedMoveGoesBack) {
    const Handle<Building> camp = First(barracks);
    const Int2 home = CellOf(camp);
    Select(camp);
    // Three units of travel are below what counts as a drag, so the building stays where it is.
    Drag(ScreenOf(home), ScreenOf(home) - Vec2(0, 3));
    EXPECT_EQ(CellOf(camp), home) << "a tremor is no move";

    // Dropped on a taken cell, the building stays there with its base showing and nothing is sent.
    // A tap elsewhere then gives the move up and puts it back.
    DragCell(home, {21, 21});
    EXPECT_FALSE(camp->waitingReplaceResponse);
    EXPECT_TRUE(camp->look._baseArea->IsActive());
    TapCell({34, 24});
    EXPECT_EQ(CellOf(camp), home);

    Select(camp);
    PressMouse(ScreenOf(home));
    MoveMouse(ScreenOf(kFreeCell));
    EXPECT_EQ(CellOf(camp), kFreeCell);
    // The building follows the pressed mouse, but an abandoned press is no drop: it goes home and
    // asks the server nothing.
    AbandonMouse(ScreenOf(kFreeCell));
    EXPECT_EQ(CellOf(camp), home);
    EXPECT_FALSE(camp->waitingReplaceResponse);

    // The obstacle is not synced, so the client takes the cell for free and only the server's
    // refusal sends the building home.
    EditOnServer([](Server::Town& town) { town.Add(obstacle, 1, {kFreeCell.x, kFreeCell.y}); });
    MoveAndAwait(camp, kFreeCell);
    EXPECT_EQ(CellOf(camp), home);
}

TEST_F(Round, AMoveWhoseAnswerIsLostEndsWhereTheServerHasTheBuilding) {
    const Handle<Building> camp = First(barracks);
    const Int2 home = CellOf(camp);
    for (const Int2 cell : {home, kFreeCell}) {  // the move was lost, or only its answer
        EditOnServer(
            [&](Server::Town& town) { town.Find(camp->databaseID)->home = {cell.x, cell.y}; });
        // Puts the client by hand in the state of a move that has just been sent: moved to the
        // free cell and waiting. The server's town has the building at home in the first pass and
        // at the free cell in the second, and the sync must follow it either way and end the wait.
        camp->PlacedOnGrid(kFreeCell.x, kFreeCell.y, /*notMovingIntended=*/true);
        camp->waitingReplaceResponse = true;
        camp->lastMove = Clock::Steady();
        AwaitSync();
        EXPECT_EQ(CellOf(camp), cell);
        EXPECT_FALSE(camp->waitingReplaceResponse);
    }
}

TEST_F(Round, CollectsAndBoostsAMine) {
    const Handle<Building> mine = First(goldmine);
    // Sets the mine's produce and the whole stock in one edit, then tells whether the collect
    // button shows. Amounts not named here fall back to their defaults.
    const auto fill = [&](int produce, int gold, int gems) {
        EditOnServer([&](Server::Town& town) {
            town.Find(mine->databaseID)->produce = produce;
            town.stock = {.gold = gold, .gems = gems};
        });
        AwaitSync();
        RunFrames();
        return mine->collectButton->IsActive();
    };
    LookAt(CellOf(mine));
    EXPECT_FALSE(fill(0, 0, 19));
    // With full gold stores there is no room for the produce, so no button is offered.
    EXPECT_FALSE(fill(500, Player::instanse->maxGold, 19));
    ASSERT_TRUE(fill(500, 0, 19));
    Click(mine->collectButton);
    AwaitSync();
    // The mine goes on producing between the edit and the click, hence the margin of 20.
    EXPECT_NEAR(Player::instanse->gold, 500, 20);
    EXPECT_FALSE(fill(500, 0, 19)) << "it rests for a minute";

    Select(mine);
    // One gem short: with 19 the cost is red and the press only closes the selection, while with
    // 20 the same press starts the boost.
    EXPECT_EQ(UI_BuildingOptions::instanse->boostCost->color, kRed);
    Press("ButtonBoost/Button");
    EXPECT_FALSE(Building::selectedInstanse);
    fill(0, 0, 20);
    EXPECT_FALSE(mine->look._boostEffects->ActiveSelf());
    Select(mine);
    Press("ButtonBoost/Button");
    AwaitSync();
    RunFrames();
    EXPECT_TRUE(mine->look._boostEffects->ActiveSelf());
    Select(mine);
    EXPECT_FALSE(Showing("ButtonBoost"));
}

TEST_F(Round, FinishesForThePriceShownAndUndoesARefusedFinish) {
    const Handle<Building> tower = First(cannon);
    // Starts empty and later holds the tower's work while it is taken off the server.
    std::optional<Server::Work> work;
    const std::int64_t id = tower->databaseID;
    const auto setGems = [&](int gems) {
        EditOnServer([&](Server::Town& town) { town.stock.gems = gems; });
    };
    EditOnServer([&](Server::Town& town) {
        town.Find(id)->work =
            Server::Work{.end = town.time.AddSeconds(900), .seconds = 20000, .paid = {}};
        town.stock.gems = 3;
    });
    AwaitSync();
    Select(tower);
    // The price follows the time left, not the 20000 seconds of the whole work: 300 seconds cost
    // one gem and 900 cost three.
    for (const auto& [seconds, price] : {std::pair(300, "1"), {900, "3"}}) {
        EditOnServer(
            [&](Server::Town& town) { town.Find(id)->work->end = town.time.AddSeconds(seconds); });
        AwaitSync();
        RunFrames();
        EXPECT_EQ(UI_BuildingOptions::instanse->instantCost->Text(), price);
    }

    // The client is not told and still counts three gems, so it sends the finish, and the server's
    // refusal must undo it.
    setGems(0);
    Player::instanse->timer = Player::instanse->syncTime;
    Press("ButtonInstant/Button");
    Await([&] { return logs.Has("No gems."); });
    AwaitSync();
    EXPECT_EQ(tower->level(), 1);
    EXPECT_TRUE(tower->isCons());

    setGems(3);
    AwaitSync();
    Select(tower);
    // Swapping with the empty value takes the work away, and the second swap puts the same work
    // back. The instant button thus disappears and returns while the tower stays selected.
    EditOnServer([&](Server::Town& town) { std::swap(town.Find(id)->work, work); });
    AwaitSync();
    RunFrames();
    ASSERT_FALSE(Showing("ButtonInstant"));
    EditOnServer([&](Server::Town& town) { std::swap(town.Find(id)->work, work); });
    AwaitSync();
    RunFrames();
    Press("ButtonInstant/Button");
    // A press right after the button has appeared is ignored, since the player may have aimed at
    // what was there before. After 0.6 seconds it counts.
    EXPECT_EQ(tower->level(), 1) << "it came under the player's finger";
    RunFor(0.6f);
    Press("ButtonInstant/Button");
    // The level rises at once on the client; the check after the sync shows that the server
    // agrees.
    EXPECT_EQ(tower->level(), 2);
    AwaitSync();
    EXPECT_EQ(tower->level(), 2);
    EXPECT_EQ(Player::instanse->data.gems, 0);
}

}  // namespace
}  // namespace Orvessa::Keepwright
