// However a battle goes, the player gets home.
#include <gmock/gmock.h>

#include "base/camera/camera_controller.hpp"
#include "battle/ui_search.hpp"
#include "core/clock.hpp"
#include "data/economy.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "net/client.hpp"
#include "net/tidewire.hpp"
#include "server/hero/state.hpp"
#include "server/town/town.hpp"
#include "session/player.hpp"
#include "session/revenge.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/net/slow_relay.hpp"
#include "ui/dialogs/conn_dialog.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// The leave button's path. Besides pressing it, tests read its absence as the sign that a request
// is still waiting for its answer.
constexpr const char* kLeave = "InfoPanel/ButtonClose";

// Drives raids to different ends and checks where the player lands and what it cost. Requests go
// to the fixture's server. To make an answer late or missing, a test clears its listeners, cuts
// Player off from the packets or puts a slow relay between; to forge one, it hands the packet in
// with Receive.
class WaysOut : public RaidTest {
protected:
    // Waits for the phase to leave Starting, not for a running battle, so it returns after a
    // refused start as well. The caller has to check which of the two happened.
    static void StartEarly() {
        Press("~ZARN_StartBattle");
        Await([] { return Stage::raid.phase != Stage::RaidPhase::Starting; });
    }

    static void LoseConnectionAndRetry() {
        // Once this is answered, the server has had the requests before it.
        const DateTime synced = Player::instanse->lastUpdate;
        Player::instanse->SendSyncRequest();
        Await([&] { return Player::instanse->lastUpdate != synced; });
        // Held from before the cut, so that the wait after the retry can tell the old battle
        // screen from a new one. The wait ends once that screen is gone and a Player exists whose
        // units have been loaded.
        const Handle<UI_Battle> lost = UI_Battle::instanse;
        Client::instance()->Disconnect();
        PlayUntil([] { return ZARN_ConnDialog::IsOpen(); });
        Press("Root/Retry");
        PlayUntil(
            [&] { return !lost && Player::instanse && !Player::instanse->data.units.empty(); });
    }

    // Captures from the fixture's construction on, so counts taken in a test also cover what was
    // logged while signing in.
    const LogCapture log;
};

TEST_F(WaysOut, TheNextOpponentIsAnotherAndCostsGold) {
    SignInToRaid(/*opponents=*/2);
    const int gold = Player::instanse->gold;
    Search();
    const std::int64_t first = Raid().session.target;
    Press("ButtonNext");
    AwaitPreparation();
    EXPECT_NE(Raid().session.target, first);
    EXPECT_EQ(Grid().buildings.size(), Raid().field.buildingsOnGrid.size());
    // Two searches have been paid for, the first and the next one. Doubling the last charge holds
    // only while both cost the same.
    const int left = gold - 2 * UI_Search::lastFindCharged;
    EXPECT_EQ(Player::instanse->gold, left) << "no sync comes in a battle";
    Press(kLeave);
    EXPECT_EQ(Player::instanse->gold, left) << "none has come yet";
}

TEST_F(WaysOut, TheLastGoldBuysNoFurtherOpponent) {
    SignInToRaid(/*opponents=*/2);
    // Leaves the town exactly the price of one search. The edit is made on the server, so the sync
    // has to arrive before Search, or the client would still count its old gold.
    EditOnServer(
        [](Server::Town& town) { town.stock.gold = Data::GetBattleSearchCost(town.HallLevel()); });
    AwaitSync();
    Search();
    EXPECT_FALSE(Showing("ButtonNext")->Get<Button>()->interactable);
}

TEST_F(WaysOut, ATownIsSeenWholeAndThenHomeAsBefore) {
    SignInToRaid();
    CameraController& camera = *CameraController::instanse;
    std::vector<float> zooms;
    // One zoom is close and one is far. The raid must show the town at the same zoom from either,
    // and going home must restore the one that was set.
    for (const float atHome : {3.5f, 12.0f}) {
        camera.ZarnSetZoom(atHome);
        Search();
        RunFor(2);
        zooms.push_back(camera.ZarnZoom());
        for (const BuildingOnGrid& shown : Raid().field.buildingsOnGrid) {
            // Reads as an implication: a building that can be attacked must have its position
            // inside the screen, while the others may lie outside it.
            EXPECT_TRUE(!Battle::IsBuildingCanBeAttacked(shown.building->id) ||
                        Rect::Between({}, Screen::Size())
                            .Contains(camera.WorldToScreen(shown.building->GetNode()->Position())));
        }
        GoHomeBy(kLeave);
        EXPECT_EQ(camera.ZarnZoom(), atHome);
    }
    EXPECT_EQ(zooms[0], zooms[1]);
}

TEST_F(WaysOut, NoNextOpponentLeadsHomeWithAMessage) {
    SignInToRaid();
    Search();
    Press("ButtonNext");
    Await([] { return MessageBox::isActive(); });
    EXPECT_TRUE(ShowsText("Không tìm thấy đối thủ khác"));
    // A failed search for the next opponent gives up the current raid too: the message stands over
    // the home view and the raid is no longer active.
    EXPECT_TRUE(Stage::IsShowing(Stage::View::Home));
    EXPECT_FALSE(Raid().isActive());
}

TEST_F(WaysOut, AFirstSearchThatFindsNobodyStaysOpen) {
    SignInToRaid(/*opponents=*/0);
    Press("Button_Battle");
    Press("ButtonSearch");
    Await([] { return MessageBox::isActive(); });
    EXPECT_TRUE(ShowsText("Không tìm thấy đối thủ khác"));
    // Unlike a failed search for the next opponent, this one has no raid to leave, so the search
    // screen stays up and the home view stays hidden beneath it.
    EXPECT_TRUE(UI_Search::instanse->isActive());
    EXPECT_FALSE(Stage::IsShowing(Stage::View::Home)) << "its buttons would lie over the search";
}

TEST_F(WaysOut, AnIgnoredSearchBringsBackTheLeaveButton) {
    SignInToRaid();
    Search();
    Answers::findResponded.Clear();
    Press("ButtonNext");
    EXPECT_FALSE(Showing(kLeave));
    // An answer made by hand, with 0 for the opponent and kIgnored in place of a town. It must end
    // the wait at once, without the time limit having to run out.
    Receive(RequestsID::BATTLEFIND, std::int64_t{0}, UI_Search::kIgnored, 0);
    EXPECT_TRUE(ShowsText("Không tìm thấy đối thủ khác"));
    GoHomeBy(kLeave);
}

TEST_F(WaysOut, AnUnansweredSearchBringsBackTheLeaveButtonAndNobodyFollowsHome) {
    SignInToRaid(/*opponents=*/2);
    Search();
    auto& packets = Keepwright::Tidewire::OnPacketReceived;
    // With Player off the packet event, the server's answer arrives but goes unread. Player is
    // connected again before going home, so that the late answer below does get through.
    packets.Disconnect(Player::instanse.Get());
    Press("ButtonNext");
    // The limit is bracketed from both sides: after 11.5 s the button is still hidden, and by 12.5
    // s the message has come and the player can leave.
    RunFor(11.5f);
    EXPECT_FALSE(Showing(kLeave));
    RunFor(1);
    EXPECT_TRUE(ShowsText("Máy chủ chưa trả lời"));
    Photograph("raid_no_opponent");
    packets.Connect(Player::instanse.Get(), &Player::ReceivedPaket);
    GoHomeBy(kLeave);

    const Data::OpponentData late{.id = 7, .data = Data::Player(), .buildings = {{}}};
    // The town asked for before arrives once the player is home. It must not pull him back into a
    // raid.
    Receive(RequestsID::BATTLEFIND, late.id, late, 1, /*charged=*/10, "match");
    EXPECT_TRUE(Stage::IsShowing(Stage::View::Home));
}

TEST_F(WaysOut, ASearchThatIsStillToBeAnsweredIsNotPaidTwice) {
    SignInToRaid(/*opponents=*/2);
    Press("Button_Battle");
    const int gold = Player::instanse->gold;
    UI_Search::instanse->Find();
    // Giving up does not take back the request already sent. The second Find has to wait for that
    // same answer, so one search is logged and one charge is taken.
    UI_Search::instanse->GiveUp();
    UI_Search::instanse->Find();
    AwaitPreparation();
    // Leaves time for a second request or charge to show itself before the gold and the log are
    // read.
    RunFor(2);
    EXPECT_EQ(Player::instanse->gold, gold - UI_Search::lastFindCharged);
    EXPECT_EQ(log.Count("TIM TRAN"), 1);
}

TEST_F(WaysOut, ATownThatCostNothingAnswersTheSearchUnlessAnotherWasAskedFor) {
    SignInToRaid();
    Keepwright::Tidewire::OnPacketReceived.Disconnect(Player::instanse.Get());
    const Data::OpponentData town{.id = 7, .data = Data::Player(), .buildings = {{}}};
    // Each row says what else is asked for while a search is pending, and whether the search is
    // still pending after a town that cost nothing. A free town settles the search unless a
    // revenge or a guild war attack is awaited; a revenge answered with an empty text no longer
    // counts. The rows share one session and run in this order.
    const struct {
        void (*askForAnother)();
        bool isSearching;
    } cases[] = {{[] {}, false},
                 {[] { Revenge::Take(/*reportID=*/1); }, true},
                 {[] { Receive(RequestsID::REVENGE, 0, ""); }, false},
                 {[] { Stage::guildWar.attacking = true; }, true}};
    for (const auto& c : cases) {
        // A toast left from the row before would be read as this row's.
        PlayUntil([] { return !ToastLine::instance->IsShowing(); });
        UI_Search::instanse->Find();
        c.askForAnother();
        Receive(RequestsID::BATTLEFIND, town.id, town, 1, /*charged=*/0, "match");
        // This second Find is the probe: it complains only if the first search is still
        // unanswered.
        UI_Search::instanse->Find();
        EXPECT_EQ(ShowsText("Máy chủ chưa trả lời lần tìm trước"), c.isSearching) << &c - cases;
        // A charged town settles whichever search is pending now, the first one or the probe's, so
        // that the next row starts with none.
        Receive(RequestsID::BATTLEFIND, town.id, town, 1, /*charged=*/10, "match");
    }
}

TEST_F(WaysOut, ASearchForNobodyToSendIsNotPaid) {
    SignInToRaid();
    Press("Button_Battle");
    // Emptied on the client alone. Find must refuse by itself, before anything is sent, which is
    // why the log holds no search.
    Player::instanse->data.units.clear();
    UI_Search::instanse->Find();
    EXPECT_TRUE(ShowsText("Bạn chưa có quân để xuất chiến."));
    RunFor(2);
    EXPECT_EQ(log.Count("TIM TRAN"), 0);
}

TEST_F(WaysOut, AResultThatComesAfterThePlayerHasLeftIsReadAtHome) {
    SignInToRaid();
    Search();
    GoHomeBy(kLeave);
    Receive(RequestsID::BATTLEEND, 0, 0, 0, 0, 0, 0, 0);  // the server knows of no battle
    RunFrames(2);
    EXPECT_FALSE(ShowsText("Trận vừa rồi"));
    // The stars, gold, food and trophies sent here, 2, 300, 200 and 9, come back in the text. The
    // all-zero result before it must stay silent.
    Receive(RequestsID::BATTLEEND, 2, 12, 300, 200, 0, /*trophies=*/9, 800, 64, 1,
            Data::BattleType::normal);
    RunFrames(2);
    EXPECT_TRUE(ShowsText("Trận vừa rồi: 2 sao, +300 Vàng, +200 Lương, Uy Danh +9"));
    PhotographBoth("raid_late_result");
}

TEST_F(WaysOut, SurrenderEndsAfterTheNextStep) {
    SignInToRaid();
    Search();
    // A command is refused with -1 both before the battle runs and after it has ended.
    EXPECT_EQ(Raid().ZarnSend({}), -1);
    StartEarly();
    FightFor(30);
    Press("ButtonSurrender");
    PlayOut();
    // No troop was put down, so none is alive, yet some are left on the cards. The surrender alone
    // ends this battle.
    EXPECT_TRUE(log.Has("[ZARN_END] surrender=True alive=False left=True"));
    EXPECT_EQ(TextOf("EndPanel/Title"), "THUA TRẬN");
    EXPECT_FALSE(Showing("EndPanel/Star1"));
    EXPECT_EQ(Raid().ZarnSend({}), -1);
    Photograph("raid_defeat");

    // The room left in each store. The rows below are built from it, since the panel judges a full
    // store by comparing the loot with this room.
    const int gold = Player::instanse->maxGold - Player::instanse->gold;
    const int elixir = Player::instanse->maxElixir - Player::instanse->elixir;
    const struct {
        int gold;
        int elixir;
        std::string_view full;
    } cases[] = {{0, 0, ""},
                 {gold, 0, "Kho Vàng đã đầy, không chứa thêm được."},
                 {0, elixir, "Kho Lương đã đầy, không chứa thêm được."},
                 {gold, elixir, "Kho đã đầy, không chứa thêm được."},
                 {gold + 1, elixir + 1, ""}};  // a store has grown during the battle
    for (const auto& c : cases) {
        Raid().ShowResult({.lootGold = c.gold, .lootElixir = c.elixir});
        EXPECT_EQ(TextOf("EndPanel/Overflow"), c.full) << c.gold << " " << c.elixir;
        EXPECT_EQ(TextOf("EndPanel/gold"), std::to_string(c.gold));
    }
    // The same gold that gave the note above gives none when the result takes no goods.
    Raid().ShowResult({.lootGold = gold, .takesGoods = false});
    EXPECT_EQ(TextOf("EndPanel/Overflow"), "");
    GoHomeBy("ButtonOk");
}

TEST_F(WaysOut, TheCountdownStartsTheBattleAndItsClockEndsIt) {
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/1);
    Search();
    RunFor(1.5f);
    EXPECT_EQ(TextOf("Info/Timer"), "00:28");
    // Jumps over the whole preparation, so the countdown starts the battle without a press.
    Clock::Advance(Data::battlePrepDuration);
    Await([] { return Raid().IsRunning(); });

    // A device that has fallen behind still takes every step, one a frame, and shows how much of
    // the fight is left.
    Clock::Advance(Data::battleDuration + 1);
    RunFrames(10);
    EXPECT_EQ(Raid().Sim()->frameCount, 10);
    // 2400 steps fill two minutes, so a second has 20 steps. Ten steps leave 119.5 s, shown as
    // 01:59: the timer follows the steps taken, not the clock that has already run out.
    EXPECT_EQ(TextOf("Info/Timer"), "01:59");
    PlayOut();
    EXPECT_TRUE(log.Has("[ZARN_END] het gio/100% f=2400 pct=0"));
    Press("ButtonOk");  // meant for the field
    // A tap that lands just as the panel comes up must not close it. The later one does.
    EXPECT_TRUE(Showing("EndPanel"));
    GoHomeBy("ButtonOk");
}

TEST_F(WaysOut, OnTheGameClockAStoppedGameStopsTheBattle) {
    Start start = Midgame();
    start.options = {"-zarnsimgameclock", "1"};
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/1, start);
    Search();
    StartEarly();
    FightFor(21);
    // With the option set, the steps follow the game's time, so at scale 0 the next FightFor
    // passes without adding any. The count stays near the 21 from before.
    Time::SetScale(0);
    FightFor(40);
    EXPECT_NEAR(Raid().Sim()->frameCount, 21, 2);
}

TEST_F(WaysOut, RunningOutOfTroopsCountsAsASurrender) {
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/8);
    Player::instanse->data.units.resize(1);
    Player::instanse->timer = 1000;
    Search();
    LookAt({22, 22});
    Deploy(Raid().bar.units.back(), {22, 22});
    PlayOut();
    EXPECT_TRUE(log.Has("[ZARN_END] surrender=False alive=False left=False"));
    // The log line shows that the player gave no surrender, yet the battle sets its own flag once
    // no troop is alive or left to place.
    EXPECT_TRUE(Raid().Sim()->surrender);
    GoHomeBy("ButtonOk");
}

TEST_F(WaysOut, ARefusedStartLeadsHome) {
    SignInToRaid();
    Search();
    // The start names the match it belongs to, so a wrong id makes the server refuse it.
    UI_Search::lastMatchId = "stale";
    StartEarly();
    EXPECT_TRUE(log.Has("Battle is not confirmed by the server."));
    EXPECT_FALSE(Raid().isActive());
    EXPECT_TRUE(Stage::IsShowing(Stage::View::Home));
    EXPECT_TRUE(ShowsText("Máy chủ không cho bắt đầu"));
    MessageBox::Close();

    Search();
    // A refusal without a battle type or match reaches a raid still in preparation, which must
    // ignore it.
    Receive(RequestsID::BATTLESTART, false, false);  // to the last one
    EXPECT_TRUE(Raid().ZarnPreBattle());
    StartEarly();
    // While the battle runs, a refusal counts only if both type and match fit. The first has
    // another type, the second an old match, and neither may stop it; the one after them fits and
    // does.
    Receive(RequestsID::BATTLESTART, false, false, Data::BattleType::quest, "");
    Receive(RequestsID::BATTLESTART, false, false, Data::BattleType::normal, "stale");
    EXPECT_TRUE(Raid().IsRunning());
    Receive(RequestsID::BATTLESTART, false, false, Data::BattleType::normal,
            UI_Search::lastMatchId);
    EXPECT_FALSE(Raid().isActive());
}

TEST_F(WaysOut, AnUnansweredStartBringsBackTheLeaveButton) {
    SignInToRaid();
    Search();
    Answers::battleStarted.Clear();
    Press("~ZARN_StartBattle");
    // Starting has the same limit as searching: still waiting at 11.5 s, given up by 12.5 s.
    RunFor(11.5f);
    EXPECT_FALSE(Showing(kLeave));
    RunFor(1);
    EXPECT_TRUE(ShowsText("Máy chủ chưa trả lời"));
    GoHomeBy(kLeave);
}

TEST_F(WaysOut, AWithheldResultBringsBackTheLeaveButtonOnce) {
    SignInToRaid();
    Search();
    StartEarly();
    Answers::battleEnded.Clear();
    Press("ButtonSurrender");
    // Waits for the simulation's end alone, because with no listeners left for the result the end
    // panel will not come.
    FightUntil([] { return Raid().Sim()->end; });
    RunFor(11.5f);
    EXPECT_FALSE(Showing(kLeave));
    RunFor(2);
    // The wait goes on past the limit, so a complaint repeated in later frames would raise the
    // count above one.
    EXPECT_EQ(log.Count("BATTLEEND khong ve sau 12 s"), 1);
    Photograph("raid_no_result");
    GoHomeBy(kLeave);
}

TEST_F(WaysOut, WhateverComesAfterAllEndsTheMessageThatItHasNot) {
    SlowRelay relay([this] { return server->Port(); });
    Start start = Midgame();
    start.relayPort = relay.Port();
    SignInToRaid(/*opponents=*/2, /*hallLevel=*/2, start);
    Press("Button_Battle");
    // Makes a round trip of 12.4 s, just over the limit of 12, so each answer comes after its
    // message. It is set only now, to keep signing in quick.
    relay.SetDelay(6.2);  // each way
    const auto isPrepared = [] {
        return Raid().ZarnPreBattle() && Raid().session.HasOpponentBytes();
    };
    // The rows are the steps of a single raid: each press needs the state that the row before
    // waited for, so they can't be reordered.
    const struct {
        const char* button;
        const char* message;
        std::function<bool()> comes;
    } cases[] = {
        {"ButtonSearch", "Máy chủ chưa trả lời lần tìm trước", isPrepared},
        {"ButtonNext", "Máy chủ chưa trả lời. Bấm RỜI TRẬN", isPrepared},
        {"~ZARN_StartBattle", "Máy chủ chưa trả lời. Bấm RỜI TRẬN",
         [] { return Raid().IsRunning(); }},
        {"ButtonSurrender", "Chưa nhận được kết quả", [] { return bool(Showing("EndPanel")); }},
    };
    for (const auto& c : cases) {
        Press(c.button);
        PlayUntil([&] { return ShowsText(c.message); });
        PlayUntil(c.comes);
        EXPECT_FALSE(ShowsText(c.message)) << c.button;
    }
}

TEST_F(WaysOut, ALateResultDoesNotEndTheNextBattle) {
    SignInToRaid();
    Search();
    // This result names no battle type or match. A raid in preparation must neither end nor show a
    // panel for it.
    Receive(RequestsID::BATTLEEND, 3, 1, 10, 10, 0, 5, 100);
    EXPECT_TRUE(Raid().ZarnPreBattle());
    EXPECT_FALSE(Showing("EndPanel"));
}

TEST_F(WaysOut, ALostConnectionLeadsHomeThroughTheDialog) {
    SignInToRaid();
    const std::size_t army = Player::instanse->data.units.size();
    Search();
    LookAt({5, 5});
    Deploy(Raid().bar.units.back(), {5, 5});
    FightFor(40);
    LoseConnectionAndRetry();
    EXPECT_TRUE(Stage::IsShowing(Stage::View::Home));
    EXPECT_FALSE(Stage::IsShowing(Stage::View::Battle) || Stage::RunningBattle());
    // The troop put down is lost although the player never saw a result. The rest of the army
    // comes home.
    EXPECT_EQ(Player::instanse->data.units.size(), army - 1);
}

TEST_F(WaysOut, OnlyAResultThatHasNotComeIsAskedForOverTheNextConnection) {
    // Declared before the relay because its callback writes here, so the list outlives it.
    std::vector<Bytes> ends;
    std::optional<SlowRelay> relay;
    relay.emplace([this] { return server->Port(); },
                  [&](const Bytes& frame, bool toServer) {
                      // The fifth byte of a frame is compared with the request's id. Only frames
                      // on their way to the server are kept.
                      if (toServer && frame.at(4) == static_cast<int>(RequestsID::BATTLEEND)) {
                          ends.push_back(frame);
                      }
                  });
    Start start = Midgame();
    start.relayPort = relay->Port();
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/2, start);
    // The first round gets its result and sends one BATTLEEND. The second does not, so it sends
    // one and asks again after reconnecting, which makes three frames in all.
    for (const bool comes : {true, false}) {
        Search();
        LookAt({5, 5});
        Deploy(Raid().bar.units.back(), {5, 5});
        FightFor(40);
        if (!comes) {
            Answers::battleEnded.Clear();
        }
        Press("ButtonSurrender");
        FightUntil([] { return Raid().Sim()->end; });
        if (comes) {
            PlayOut();
        }
        LoseConnectionAndRetry();
        AwaitSync();
        std::vector<std::string> missed;
        server->Do([&](Server::Realm& realm) {
            missed = Server::TakeMissed(realm, Player::instanse->initializationData.accountID);
        });
        // The server holds nothing for the player when the result was received, and one entry when
        // it was not.
        EXPECT_EQ(missed.size(), comes ? 0 : 1);
    }
    // Destroys the relay before the list is read, so that its callback can no longer add to it.
    relay.reset();
    // Stops the test here if the count is off, since the next line would index past the end.
    ASSERT_EQ(ends.size(), 3);
    EXPECT_EQ(ends[1], ends[2]) << "a server may have kept the battle for its player";
}

}  // namespace
}  // namespace Orvessa::Testing
