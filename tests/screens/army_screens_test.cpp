// Training, brewing and research, against the development server.
#include "core/clock.hpp"
#include "core/lookup.hpp"
#include "data/progression.hpp"
#include "data/troop_tables.hpp"
#include "engine/particles/particle_system.hpp"
#include "net/client.hpp"
#include "screens/army/troop_lab.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_spell.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/install.hpp"
#include "server/town/storage.hpp"
#include "session/events.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/screens/town_panels_test.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/tools.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;
using Data::UnitID;
using testing::ElementsAre;

// Drives the training, brewing and research panels through their buttons and compares them with
// what the server makes of it. A press shows on the panel at once, while the answer comes later,
// so tests wait with Await() or AwaitSync() before they rely on it. EditOnServer() and
// server->Do() change the server's side without telling the client; Receive() hands the client a
// message directly.
class ArmyScreens : public Testing::TownPanelsTest {
protected:
    void BuildPanels(Handle<Node> canvas) override { BuildArmyScreens(canvas); }

    void SignInGrown(const char* seed = "midgame") {
        SignIn({.seeds = {seed}, .login = "hero_99"});
    }

    /// By the button on the building's options bar.
    static void OpenFrom(BuildingID kind, const std::string& button) {
        // The options bar belongs to the selected building, so the selection has to come before
        // the press. The sync at the end lets the panel start from the server's numbers.
        Select(First(kind));
        Press(button + "/Button");
        AwaitSync();
    }

    static Handle<UI_Unit> Card(UnitID kind) {
        return Showing("UI_Unit_" + Data::ToString(kind))->Get<UI_Unit>();
    }

    /// "archer x3" for each tile in view.
    static std::vector<std::string> Tiles() {
        std::vector<std::string> tiles;
        for (const auto& tile : Showing("Train")->GetAllInTree<UI_UnitsTraining>()) {
            // A tile scaled to zero is still in the tree but not in view. Skipping it is what
            // makes five queued troops read as three entries when neighbours of a kind share a
            // tile.
            if (tile->GetNode()->LocalScale().x > 0) {
                const std::string count = tile->GetNode()->Find<Label>("~ZARN_TrainCnt")->Text();
                tiles.push_back(Data::ToString(tile->id) + " " + count);
            }
        }
        return tiles;
    }

    static void ReceiveLab(const ZarnTroopLabState& state) {
        Receive(RequestsID::TROOPLAB, TroopLabOperation::State, state);
    }

    /// Lets time pass on the server, and has the client hear of it.
    static void Skip(double seconds) {
        Clock::Advance(seconds);
        AwaitSync();
    }
};

TEST_F(ArmyScreens, TroopsQueueInRunsFinishInOrderAndCanBeCancelled) {
    SignInGrown();
    OpenFrom(BuildingID::barracks, "ButtonTrain");
    // The town already has troops, so later counts are compared with these.
    const int archers = Card(UnitID::archer)->haveCount();
    const int swordsmen = Card(UnitID::barbarian)->haveCount();
    // The last archer comes after a barbarian and so starts a run of its own instead of joining
    // the first three.
    for (const char* kind : {"archer", "archer", "archer", "barbarian", "archer"}) {
        Press(fmt::format("UI_Unit_{}/Button", kind));
    }
    EXPECT_THAT(Tiles(), ElementsAre("archer x3", "barbarian x1", "archer x1")) << "at once";
    // This refers to the live list, so it follows the queue through every later step.
    const auto& queue = UI_Train::instanse->queue->trainigItems;
    // The tiles appear before the server has answered; waiting here makes sure that the
    // cancellation below concerns a troop the server knows.
    Await([&] { return std::ranges::all_of(queue, &UI_UnitsTraining::IsConfirmed); });
    RunFor(2);
    EXPECT_THAT(Tiles(), ElementsAre("archer x3", "barbarian x1", "archer x1")) << "confirmed";
    PhotographBoth("train_full");

    const Handle<UI_UnitsTraining> cancelled = queue.front();
    // A full store has no room for the refund, and that makes Remove() ask first instead of
    // cancelling straight away.
    Player::instanse->elixir = Player::instanse->maxElixir;
    cancelled->Remove();
    EXPECT_TRUE(ShowsText("Kho Lương không đủ chỗ: mất"));
    PhotographBoth("train_cancel");
    // The question has to outlive a sync, since it is answered only afterwards.
    AwaitSync();
    Press("Question/Button0");
    AwaitSync();
    RunFrames(3);
    EXPECT_THAT(Tiles(), ElementsAre("archer x2", "barbarian x1", "archer x1"));
    EXPECT_GT(queue.at(0)->_bar->fillAmount, 0) << "the cancelled one holds nobody up";
    // Only the front of the queue makes progress.
    EXPECT_EQ(queue.at(1)->_bar->fillAmount, 0);

    // The time of one archer finishes one archer and leaves the barbarian waiting behind the
    // second.
    Skip(RowAt(UnitID::archer, 1)->trainTime);
    EXPECT_EQ(Card(UnitID::archer)->haveCount(), archers + 1);
    EXPECT_EQ(Card(UnitID::barbarian)->haveCount(), swordsmen);
    Skip(600);
    // Four archers were queued and one was cancelled, so three arrive in the end.
    EXPECT_EQ(Card(UnitID::archer)->haveCount(), archers + 3);
    EXPECT_EQ(Card(UnitID::barbarian)->haveCount(), swordsmen + 1);
    EXPECT_THAT(Tiles(), testing::IsEmpty());

    Press("Train/Elements/ButtonClose");
    EXPECT_TRUE(Stage::IsShowing(Stage::View::Home));
}

TEST_F(ArmyScreens, TheXOfAQueueEndsWithItsKind) {
    SignInGrown();
    OpenFrom(BuildingID::barracks, "ButtonTrain");
    for (const char* kind : {"archer", "barbarian", "barbarian", "barbarian"}) {
        Press(fmt::format("UI_Unit_{}/Button", kind));
    }
    const auto& queue = UI_Train::instanse->queue->trainigItems;
    Await([&] { return std::ranges::all_of(queue, &UI_UnitsTraining::IsConfirmed); });
    RunFrames();
    // The place is kept, not the tile: once the archer is gone, the barbarians' tile moves under
    // the same point.
    const Vec2 first = Testing::CenterOf(Showing("UI_UnitsTraining_archer/Plate/ButtonRemove"));
    Testing::DoubleClickAt(first);
    AwaitSync();
    // The first click removes the archer. The second lands on the barbarians, but belongs to a
    // press on another kind, so all three stay.
    EXPECT_THAT(Tiles(), ElementsAre("barbarian x3"));
    Testing::DoubleClickAt(first);
    AwaitSync();
    // Now both clicks meet the same kind, and three become one.
    EXPECT_THAT(Tiles(), ElementsAre("barbarian x1"));
    Testing::PressMouse(first);
    // The sync arrives while the button is down. The release still has to count, so the tile under
    // the mouse must not be replaced.
    AwaitSync();
    Testing::ReleaseMouse(first);
    RunFrames();
    EXPECT_THAT(Tiles(), testing::IsEmpty()) << "a press outlives a sync";
}

TEST_F(ArmyScreens, ACardThatIsHeldTrainsOneAfterAnother) {
    SignInGrown();
    OpenFrom(BuildingID::barracks, "ButtonTrain");
    const Vec2 card = Testing::CenterOf(Card(UnitID::barbarian)->_button->GetNode());
    const auto& queue = UI_Train::instanse->queue->trainigItems;
    Testing::PressMouse(card);
    // A short hold does nothing yet. After 0.9 seconds in all, at least two have been trained.
    RunFor(0.3f);
    EXPECT_TRUE(queue.empty());
    RunFor(0.6f);
    const std::size_t trained = queue.size();
    EXPECT_GE(trained, 2u);
    Testing::ReleaseMouse(card);
    EXPECT_EQ(queue.size(), trained) << "the release is no tap";
}

TEST_F(ArmyScreens, AHeldCardStopsAtTheFirstRefusal) {
    const Testing::LogCapture log;
    SignInGrown();
    OpenFrom(BuildingID::barracks, "ButtonTrain");
    // Only the server's stock is emptied. The client still believes that it can pay, so it goes on
    // sending until it is refused.
    EditOnServer([](Server::Town& town) { town.stock = {}; });
    const Vec2 card = Testing::CenterOf(Card(UnitID::barbarian)->_button->GetNode());
    Testing::PressMouse(card);
    RunFor(0.6f);
    Await([&] { return log.Count("No resources.") > 0; });
    AwaitSync();  // after the answers to what was under way
    // Several requests may be under way when the first refusal arrives. Their refusals are let in
    // before counting, so any further one would come from a hold that did not stop.
    const int refused = log.Count("No resources.");
    RunFor(1);
    AwaitSync();
    EXPECT_EQ(log.Count("No resources."), refused);
    Testing::ReleaseMouse(card);
}

TEST_F(ArmyScreens, ATapThatTheServerRefusesLeavesNoTile) {
    const Testing::LogCapture log;
    SignInGrown();
    OpenFrom(BuildingID::barracks, "ButtonTrain");
    Press("UI_Unit_barbarian/Button");
    AwaitSync();
    // The first barbarian is already confirmed. It has to stay when the two taps after it are
    // refused, even though one of them is of the same kind.
    EditOnServer([](Server::Town& town) { town.stock = {}; });
    Press("UI_Unit_archer/Button");
    Press("UI_Unit_barbarian/Button");
    Await([&] { return log.Count("No resources.") == 2; });
    EXPECT_THAT(Tiles(), ElementsAre("barbarian x1"));
}

TEST_F(ArmyScreens, ATapWhoseAnswerWasLostLeavesNoTile) {
    SignInGrown();
    OpenFrom(BuildingID::barracks, "ButtonTrain");
    // No event is raised, so the client does not react to the loss and the next tap goes nowhere.
    Client::instance()->Disconnect(/*callEvent=*/false);
    Press("UI_Unit_barbarian/Button");
    EXPECT_THAT(Tiles(), ElementsAre("barbarian x1"));
    // Signing in again is when tiles still without an answer are dropped.
    SessionEvents::signedIn.Raise();
    RunFrames();
    EXPECT_THAT(Tiles(), testing::IsEmpty());
}

TEST_F(ArmyScreens, TheQueuePassesOverWhatHasNoRecordOrTakesNoTimeAndShrinksToFit) {
    SignIn();
    UI_Train::instanse->Open();
    AwaitSync();
    // The client's own rows are changed, so that nothu trains in no time while the other kinds
    // keep theirs.
    for (Data::ServerUnit& row : Player::instanse->initializationData.serverUnits) {
        row.trainTime = row.id == UnitID::nothu ? 0 : row.trainTime;
    }
    for (const UnitID kind : {UnitID::golem, UnitID::nothu, UnitID::archer}) {
        UI_Train::instanse->StartTrainUnit(kind);
    }
    RunFrames(3);
    EXPECT_THAT(Tiles(), ElementsAre("archer x1"));
    // The archer was queued last, yet it makes progress because the two before it are passed over.
    EXPECT_GT(UI_Train::instanse->queue->trainigItems.back()->_bar->fillAmount, 0);

    // The kinds alternate and the first follows an archer, so no neighbours merge and the queue
    // shows 21 tiles, more than fit at full size.
    for (int i = 0; i < 20; ++i) {
        UI_Train::instanse->StartTrainUnit(i % 2 == 0 ? UnitID::barbarian : UnitID::archer);
    }
    RunFrames();
    EXPECT_FLOAT_EQ(Showing("Queue/Grid")->LocalScale().x, 0.6f);
}

TEST_F(ArmyScreens, ACardSaysWhyItCannotTrain) {
    SignIn();
    UI_Train::instanse->Open();
    AwaitSync();
    PhotographBoth("train_empty");
    EXPECT_EQ(Card(UnitID::archer)->_titleText->Text(), "Cung Thủ");
    // The card names the level the main hall needs, here 2, where a price would otherwise stand.
    EXPECT_EQ(Card(UnitID::thuongbinh)->_resourceText->Text(), "N.Chính 2");
    Press("UI_Unit_kybinh/Button");
    EXPECT_TRUE(ShowsText("(đang cấp 1) và Doanh trại lên cấp"));
    PhotographBoth("train_locked");
    MessageBox::Close();

    Player& player = *Player::instanse;
    player.elixir = 0;
    // Without camps there is no room for troops, hence the "/0". The client's data is edited
    // directly and no sync may run before the checks, as it would bring the camps back.
    std::erase_if(player.data.buildings,
                  [](const auto& b) { return b.id == BuildingID::armycamp; });
    UI_Train::instanse->Initialize();
    UI_Train::instanse->Sync();
    EXPECT_EQ(Card(UnitID::barbarian)->lockMsg, "Không đủ Lương thực để luyện.");
    EXPECT_TRUE(ShowsText("/0") && ShowsText("Chưa có Trại Quân"));
    EXPECT_THAT(Testing::UntranslatedTexts(), testing::IsEmpty());
}

TEST_F(ArmyScreens, AKindIsLearnedFromItsCard) {
    SignInGrown();
    // With the table emptied, kinds beyond the starters have to be learned again, and their cards
    // offer that instead of training.
    server->Do([](Server::Realm& realm) { realm.db.Run("DELETE FROM learned_troops"); });
    UI_Train::instanse->Open();
    Await([] { return Card(UnitID::thuongbinh)->learnMode; });
    PhotographBoth("train_learn");
    RunFrames();
    // The second press falls while the first is being answered or just after it. It must neither
    // learn again nor train.
    Testing::DoubleClick(Showing("UI_Unit_thuongbinh/Button"));
    Await([] { return ZARN_TroopLab::Results == 1; });
    EXPECT_TRUE(ZARN_TroopLab::Learned(UnitID::thuongbinh));
    EXPECT_FALSE(Card(UnitID::thuongbinh)->learnMode);
    // A second answer would have arrived by now.
    RunFor(0.6f);
    EXPECT_EQ(ZARN_TroopLab::Results, 1) << "a double press learns once";
    EXPECT_THAT(Tiles(), testing::IsEmpty()) << "and trains nobody";
    // The message holds the troop's Vietnamese name, so each kind that can be learned needs an
    // English version that is found with the name in place.
    for (const Data::ZarnTroopUnlock& kind : Data::ZARN_TROOP_UNLOCK) {
        if (!Data::IsStarterTroop(kind.id)) {
            EXPECT_THAT(ZARN_I18N::InEnglish(fmt::format("Đã học binh pháp {}!",
                                                         Data::ZarnTroopDef(kind.id)->nameVI)),
                        testing::StartsWith("You can now train "));
        }
    }

    EditOnServer([](Server::Town& town) { town.stock.gold = 100; });
    AwaitSync();
    ZarnTroopLabState dear;
    dear.ids = {"thuongbinh", "nothu"};
    // There are two kinds and two gold prices but only one food price, so nothu has no complete
    // price and Cost() gives nothing for it.
    dear.unlockGold = {1500, 7};
    dear.unlockFood = {2000};
    ReceiveLab(dear);
    // Food comes first and gold carries the v: 2000 reads as 2k and 1500 as 1,5k.
    EXPECT_EQ(Card(UnitID::thuongbinh)->_resourceText->Text(), "HỌC 2k+1,5kv");
    EXPECT_EQ(Card(UnitID::thuongbinh)->_resourceText->color, kShortOfResources);
    EXPECT_EQ(Card(UnitID::thuongbinh)->_housingText->Text(), "3 chỗ");
    EXPECT_FALSE(ZARN_TroopLab::Cost(UnitID::nothu)) << "its price is cut off";
    Press("UI_Unit_thuongbinh/Button");
    // The price is 1500 gold and the town has 100, so 1400 is missing.
    EXPECT_TRUE(ShowsText("— thiếu 1.400 Vàng. Nâng Kho"));
    EXPECT_THAT(Testing::UntranslatedTexts(), testing::IsEmpty());
}

TEST_F(ArmyScreens, TheCardsCanBeRows) {
    SignIn({.seeds = {"midgame"}, .options = {"-zarnui3train", "1"}, .login = "hero_99"});
    UI_Train::instanse->Open();
    RunFrames(2);
    const Vec2 size = Kit::Rect(Card(UnitID::archer))->Size();
    // As a row, a card is 3.1 times as wide as it is high.
    EXPECT_NEAR(size.x / size.y, 3.1f, 0.01f);
    Photograph("train_rows");
}

TEST_F(ArmyScreens, SpellsBrewInTheOrderOfTheServerAndCanBeCancelled) {
    SignInGrown("fulltown");
    server->Do([](Server::Realm& realm) { realm.db.Run("DELETE FROM army"); });
    AwaitSync();
    OpenFrom(BuildingID::spellfactory, "ButtonSpell");
    PhotographBoth("spells_empty");
    const auto& queue = UI_Spell::instanse->brewingItems;
    for (const char* kind : {"lightning", "lightning", "bat"}) {
        Press(fmt::format("UI_SpellItem_{}/Button", kind));
    }
    ASSERT_EQ(queue.size(), 2u) << "bats are locked";
    // A spell has a positive id once the server has taken it. Until then it cannot be matched with
    // the server's order.
    Await([&] { return queue.at(0)->databaseID() > 0 && queue.at(1)->databaseID() > 0; });
    EXPECT_LT(queue[0]->databaseID(), queue[1]->databaseID());

    // The handle is kept to show later that the sync left this very object in place, not just an
    // equal one.
    const Handle<UI_SpellBrewing> first = queue[0];
    RunFor(4);
    AwaitSync();
    EXPECT_EQ(queue.at(0), first) << "it outlives a sync";
    EXPECT_GT(first->_bar->fillAmount, 0);
    EXPECT_EQ(queue.at(1)->_bar->fillAmount, 0);
    PhotographBoth("spells_full");

    queue[1]->Remove();
    AwaitSync();
    // This is time enough for two spells, but one was cancelled, so only one is ready.
    Skip(RowAt(Data::SpellID::lightning, 1)->brewTime * 2);
    EXPECT_TRUE(queue.empty());
    EXPECT_EQ(UI_Spell::instanse->uiSpells.front()->haveCount(), 1);
}

TEST_F(ArmyScreens, ATroopThatTheServerStillTrainsComesBackOnlyWithALaterSync) {
    SignInGrown();
    UI_Train::instanse->Open();
    Press("UI_Unit_barbarian/Button");
    const auto& queue = UI_Train::instanse->queue->trainigItems;
    Await([&] { return queue.size() == 1 && queue.front()->IsConfirmed(); });
    // A copy of the data while the barbarian is in training. Handing it over again plays the part
    // of a server that still has him in its queue.
    const Data::Player before = Player::instanse->data;
    const auto tilesAfterSync = [&] {
        Receive(RequestsID::SYNC, 1, before);
        RunFrames();
        return Tiles();
    };
    // Ten minutes pass on this tile alone, so the client thinks him finished before the server
    // does.
    queue.front()->UpdateStatus(600);
    RunFrames();
    EXPECT_THAT(Tiles(), testing::IsEmpty());
    EXPECT_THAT(tilesAfterSync(), ElementsAre("barbarian x1")) << "it had finished too early";

    queue.front()->Remove();
    // The client compares when a sync was asked for with when the troop was cancelled. This one is
    // older, so what it says about him is ignored.
    EXPECT_THAT(tilesAfterSync(), testing::IsEmpty()) << "asked for before the cancellation";
    // Moving the time of the request a second ahead makes the same data count as newer than the
    // cancellation, and now the server is believed.
    Player::instanse->lastUpdateSent = Clock::Steady().AddSeconds(1);
    EXPECT_THAT(tilesAfterSync(), ElementsAre("barbarian x1")) << "the server has kept it";
}

TEST_F(ArmyScreens, ASyncThatWasOnItsWayBringsBackACancelledSpellOnlyUntilTheNext) {
    SignInGrown("fulltown");
    server->Do([](Server::Realm& realm) { realm.db.Run("DELETE FROM army"); });
    AwaitSync();
    OpenFrom(BuildingID::spellfactory, "ButtonSpell");
    Press("UI_SpellItem_lightning/Button");
    const auto& queue = UI_Spell::instanse->brewingItems;
    Await([&] { return queue.size() == 1 && queue.front()->databaseID() > 0; });
    // The copy still holds the spell, as would a sync sent before the cancellation.
    const Data::Player before = Player::instanse->data;
    queue.front()->Remove();
    Receive(RequestsID::SYNC, 1, before);
    // The server's own sync comes last and has to clear whatever the old one brought back.
    AwaitSync();
    RunFrames();
    EXPECT_TRUE(queue.empty());
}

TEST_F(ArmyScreens, EachResearchEndsRaisesItsLevelAndIsAnnouncedOnce) {
    SignInGrown();
    // The smoke rises from the laboratory in the 3D city, so a city with that building has to be
    // there.
    const WorldBuildings town = {{.building = First(BuildingID::laboratory)}};
    ZARN_W3DCity::Build({.parent = Node::Create("World"), .buildings = town, .home = true});
    server->Do([](Server::Realm& realm) { realm.db.Run("UPDATE research SET level = 1"); });
    // The level is set on both sides. If only the database changed, the client would still show
    // and check the old one.
    for (Data::Research& research : Player::instanse->initializationData.research) {
        research.level = 1;
    }
    OpenFrom(BuildingID::laboratory, "ButtonResearch");
    const Handle<UI_ResearchUnit> card = Showing("UI_ResearchUnit_archer")->Get<UI_ResearchUnit>();

    // The second round shows that the smoke, the new level and the message come again, and not
    // just the first time.
    for (const int level : {2, 3}) {
        Press("UI_ResearchUnit_archer/Button");
        Await([&] { return card->researching; });
        RunFor(1.1f);
        ASSERT_TRUE(Showing("~ZARN_LabFx/smoke"));
        EXPECT_GT(Showing("~ZARN_LabFx/smoke")->Get<ParticleSystem>()->ParticleCount(), 0);
        if (level == 2) {
            Press("UI_ResearchUnit_barbarian/Button");
            Await([] { return ShowsText("Đang có quân nâng cấp"); });
            PhotographBoth("research_full");
            // The button stays active during another research, so that a press can explain the
            // refusal.
            EXPECT_TRUE(Showing("UI_ResearchUnit_barbarian")
                            ->Get<UI_ResearchUnit>()
                            ->_button->interactable);
        }
        // The time belongs to the level being reached: going from 1 to 2 uses the row of level 2.
        Skip(RowAt(UnitID::archer, level)->researchTime);
        RunFor(2.2f);
        EXPECT_EQ(card->_levelText->Text(), fmt::format("+{}", level));
        // The log covers the whole test, but the level is part of the line, so each round counts
        // only its own.
        EXPECT_EQ(logs.Count(fmt::format("nghien cuu xong archer -> cap {}", level)), 1);
        EXPECT_FALSE(Showing("~ZARN_LabFx"));
        EXPECT_EQ(FindById(Player::instanse->data.units, UnitID::archer)->level, level);
    }
}

TEST_F(ArmyScreens, AResearchCardNamesWhatStandsInItsWay) {
    SignIn();
    UI_Research::instanse->SetStatus(true);
    Await([] { return ZARN_TroopLab::state.has_value(); });
    PhotographBoth("research_empty");
    // The server's answer is awaited first and then replaced by an empty one. The other way round,
    // it could arrive late and overwrite this.
    ReceiveLab({});

    const struct {
        UnitID kind;
        int level;
        int lab;
        std::string line;
        std::string reason;  ///< told to whoever presses the card
    } cases[] = {
        {UnitID::kybinh, 1, 3, "Chưa học binh pháp", "và Doanh trại lên cấp 4"},
        {UnitID::archer, 1, 0, "Cần xây Binh Pháp Viện", "Cần xây Binh Pháp Viện."},
        {UnitID::archer, 1, 3, Tools::SecondsToTimeFormat(RowAt(UnitID::archer, 2)->researchTime),
         "Cần nâng Nhà Chính lên cấp 2 (đang cấp 1) và Doanh trại lên cấp 2"},
        {UnitID::archer, 9, 7, "Cần Viện cấp 8", "lên cấp 8 (đang cấp 7)"},
        {UnitID::archer, 10, 8, "Cấp tối đa", ""}};
    for (const auto& [kind, level, lab, line, reason] : cases) {
        Data::Research research;
        research.type = Data::ResearchType::unit;
        research.globalID = Data::ToString(kind);
        research.level = level;
        Player::instanse->initializationData.research = {research};
        // The academy may rise while its page is open.
        std::vector<Data::Building>& town = Player::instanse->data.buildings;
        // The old academy goes before the new one is added, so there is just one. Level 0 stands
        // for an academy that is not built yet.
        std::erase_if(town, [](const Data::Building& building) {
            return building.id == BuildingID::laboratory;
        });
        town.push_back({.id = BuildingID::laboratory, .level = lab});
        // Raising the event makes the open page read the edited data without asking the server,
        // which would undo the edits.
        SessionEvents::synced.Raise();
        const Handle<Node> card = Showing("UI_ResearchUnit_" + Data::ToString(kind));
        EXPECT_TRUE(std::ranges::any_of(card->GetAllInTree<Label>(), [&](const auto& label) {
            return label->Text() == line;
        })) << line;
        EXPECT_FALSE(card->Get<UI_ResearchUnit>()->_button->interactable) << line;
        Press("UI_ResearchUnit_" + Data::ToString(kind) + "/Button");
        // The button is inactive, yet a press still opens a box with the reason. At the highest
        // level there is no reason to give, so no box appears.
        EXPECT_EQ(MessageBox::isActive(), !reason.empty()) << line;
        EXPECT_TRUE(reason.empty() || ShowsText(reason)) << line;
        // A box left open would make the next case see a message that is not its own.
        MessageBox::Close();
        EXPECT_THAT(Testing::UntranslatedTexts(), testing::IsEmpty());
    }
}

TEST_F(ArmyScreens, AResearchLeavesTheOtherCardsWithWhatCanStillBePaid) {
    SignInGrown();
    const auto goldFor = [](UnitID kind) {
        // The price is in the row of the next level, so ResearchedLevel() is raised by one.
        return RowAt(kind, ResearchedLevel(kind) + 1)->researchGold;
    };
    // Paying for the archer leaves exactly 1 gold, so the barbarian will lack his price less 1.
    const int missing = goldFor(UnitID::barbarian) - 1;
    EditOnServer([&](Server::Town& town) { town.stock.gold = goldFor(UnitID::archer) + 1; });
    AwaitSync();
    OpenFrom(BuildingID::laboratory, "ButtonResearch");
    const auto isOpen = [] {
        return Showing("UI_ResearchUnit_barbarian")->Get<UI_ResearchUnit>()->_button->interactable;
    };
    // The barbarian must be affordable at first, or the wait for his card to close would prove
    // nothing.
    Await(isOpen);
    Press("UI_ResearchUnit_archer/Button");
    Await([&] { return !isOpen(); });
    Press("UI_ResearchUnit_barbarian/Button");
    EXPECT_TRUE(ShowsText(fmt::format("còn thiếu {} Vàng.", WrittenNumber(missing))));
}

TEST_F(ArmyScreens, AResearchShowsItsPriceInBothGoods) {
    SignInGrown();
    UI_Research::instanse->SetStatus(true);
    Await([] { return ZARN_TroopLab::state.has_value(); });
    RunFrames(2);
    const UI_ResearchUnit& card = *Showing("UI_ResearchUnit_archer")->Get<UI_ResearchUnit>();
    // Food stands first and gold has the v, as on the training cards, but the numbers are written
    // in full.
    EXPECT_EQ(card._resourceText->Text(), "12.000+5.000v");
    PhotographBoth("research");
}

TEST_F(ArmyScreens, TheAcademyRefusesASpell) {
    SignInGrown("fulltown");
    UI_Research& screen = *UI_Research::instanse;
    // A spell's card is added by hand before the page opens, so that there is something for the
    // academy to refuse.
    screen.spells.push_back(AddWidget<UI_ResearchSpell>(
        screen._elements, "Lightning", Centered({260, 290}), Data::SpellID::lightning));
    screen.SetStatus(true);
    Press("Lightning/Button");
    Await([] { return ShowsText("Binh Pháp Viện chỉ nâng cấp quân."); });
}

}  // namespace
}  // namespace Orvessa::Keepwright
