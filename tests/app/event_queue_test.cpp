// The queues of the 10v10 events on the home screen, against the real server.
#include "realtime/party/event_queue.hpp"

#include <algorithm>
#include <array>

#include <gmock/gmock.h>

#include "base/home/ui_main.hpp"
#include "battle/ui_search.hpp"
#include "engine/scene/time.hpp"
#include "realtime/doors.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/match_call.hpp"
#include "realtime/party/party.hpp"
#include "server/rooms/arranged.hpp"
#include "session/player.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/net/additions.hpp"
#include "tests/support/net/slow_relay.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

class EventQueueTest : public Testing::GameTest {
protected:
    static ZARN_BfQueue& Queue() { return *ZARN_BfQueue::I; }
    static BfQueueStatus& Status() { return Queue().state.status; }
    // An active client may still be waiting for its room, so joined is asked as well, and only
    // after Active, as it goes through the instance.
    static bool IsInRoom() { return ZARN_MpLab::Active() && ZARN_MpLab::I->link.joined; }
};

TEST_F(EventQueueTest, LeadsIntoABattleAndBackIntoIt) {
    SignIn({.seeds = {"sect", "brisk"}, .login = "hero_99"});
    PlayUntil([] { return Queue().state.got && Queue().icon.hud->ActiveSelf(); });
    PhotographBoth("battlefield_icon");
    Press("~ZARN_BFHome/Elements/BFIcon/Btn");
    RunFrames(2);
    PhotographBoth("battlefield_queue");
    Press("Reg");
    EXPECT_TRUE(Status().registered);
    PlayUntil([] { return Status().count == 1; });
    // The server's clock is moved on instead of waiting; the registered player is then led into
    // the room without pressing anything.
    server->SkipSeconds(12);
    PlayUntil(IsInRoom);
    const std::string key = ZARN_MpLab::KeyOverride.value();
    EXPECT_TRUE(key.starts_with('q') && key.ends_with("@bf")) << key;

    ZARN_MpLab::Exit();
    // Leaving the match brings a rejoin key in the queue's status. The same icon that opened the
    // queue before then leads straight back, into the room with the first key.
    PlayUntil([] { return !Status().rejoinKey.empty(); });
    RunFrames(2);
    Photograph("battlefield_rejoin");
    Press("~ZARN_BFHome/Elements/BFIcon/Btn");
    PlayUntil(IsInRoom);
    EXPECT_EQ(ZARN_MpLab::KeyOverride, key);
}

TEST_F(EventQueueTest, TheDaysNewsWaitsForTheCallToTheClansWarAndForEachOther) {
    SignIn({.seeds = {"midgame", "sect", "guildcombat", "brisk"}, .login = "hero_99"});
    constexpr float kReadable = 2;  // seconds
    constexpr std::array kNews{"BANG CHIẾN: Giao Chiến đến", "HÔM NAY: Trận Địa",
                               "TRẬN ĐỊA 10v10: báo danh", "THỦ ẢI 3v3: báo danh"};
    std::vector<std::string> told;
    float since = 0;
    PlayUntil([&] {
        const std::string& text = ToastLine::instance->toastText->Text();
        // One toast shows for many frames, so only a text that differs from the last one told is
        // recorded. With a text first seen at 10 s, the next one passes at 12.5 s and fails at
        // 11.5 s.
        if (ToastLine::instance->IsShowing() && (told.empty() || told.back() != text)) {
            EXPECT_TRUE(told.empty() || Time::Now() - since > kReadable) << text << " is too early";
            since = Time::Now();
            told.push_back(text);
        }
        // The entries are beginnings of texts, and the wait ends when each has been seen, in
        // whatever order; only the first place is checked below.
        return std::ranges::all_of(kNews, [&](std::string_view news) {
            return std::ranges::any_of(told,
                                       [&](const auto& text) { return text.starts_with(news); });
        });
    });
    EXPECT_THAT(told.front(), testing::StartsWith(kNews.front()));
    EXPECT_LE(told.size(), kNews.size() + 1) << "Kharu has a call, too, if it is open";
}

TEST_F(EventQueueTest, WhoeverComesBackToAMatchThatIsOverHearsSo) {
    SignIn({.seeds = {"sect"}, .login = "hero_99"});
    PlayUntil([] { return ZARN_MpParty::HomeShown() && Player::instanse; });
    for (const char* key : {"qover@bf", "qover@thuai", "qover@kv"}) {
        EnterWorldRoom(key);
        PlayUntil([] { return ShowsText("Trận đấu đã kết thúc."); });
        PlayUntil([] { return !ZARN_MpLab::Active(); });
        // The next round looks for the same words, so this toast has to be gone first.
        PlayUntil([] { return !ToastLine::instance->IsShowing(); });
    }
}

TEST_F(EventQueueTest, ARoomThatOpensAMomentLaterIsWaitedFor) {
    SignIn({.seeds = {"sect"}, .login = "hero_99"});
    PlayUntil([] { return ZARN_MpParty::HomeShown() && Player::instanse; });
    EnterWorldRoom("qsoon@bf");
    constexpr int kPatience = 9;
    // An empty RoomJoined counts as a refusal. Refusals 1 to 9 leave the client active, and the
    // tenth, after the loop, ends it with the toast.
    for (int refusal = 0; refusal < kPatience; ++refusal) {
        Receive(RequestsID::ROOM_JOINED, RoomJoined());
        ASSERT_TRUE(ZARN_MpLab::Active()) << refusal;
    }
    Receive(RequestsID::ROOM_JOINED, RoomJoined());
    PlayUntil([] { return !ZARN_MpLab::Active(); });
    EXPECT_TRUE(ShowsText("Trận đấu đã kết thúc."));
}

TEST_F(EventQueueTest, AServerOfAnotherMakeNeedNotRepeatTheKeyThatItCalledWith) {
    // The relay leaves out the additions to messages. It has to exist before the sign-in, which
    // connects through its port.
    Testing::SlowRelay relay([this] { return server->Port(); }, Testing::LeaveOutAdditions);
    SignIn({.seeds = {"sect"}, .login = "hero_99", .relayPort = relay.Port()});
    PlayUntil([] { return ZARN_MpParty::HomeShown() && Player::instanse; });
    UI_Main::instanse->BattleButtonClicked();
    MatchCall::Begin("qcall@thuai");
    // With the search screen open the call is only held; closing that screen lets the client go
    // into the room.
    EXPECT_FALSE(ZARN_MpLab::Active());
    UI_Search::instanse->Close();
    PlayUntil([] { return ZARN_MpLab::Active(); });
    EXPECT_EQ(ZARN_MpLab::KeyOverride, "qcall@thuai");
}

TEST_F(EventQueueTest, A3v3MatchDoesNotTakeThePlaceOfOneThatHeHasRegisteredFor) {
    SignIn({.seeds = {"sect"}, .login = "hero_99"});
    PlayUntil([] { return ZARN_MpParty::HomeShown() && Player::instanse; });
    std::string war;
    // The match is arranged on the server, and its key comes back in war. The account is captured
    // as a value, so that the code run there does not reach into the client's player.
    server->Do([&war, account = Player::instanse->data.id](Server::Realm& realm) {
        war = realm.State<Server::ArrangedMatches>().Arrange(realm, "kv", {{account, 0}},
                                                             /*isOfficial=*/true);
    });
    UI_Main::instanse->BattleButtonClicked();
    MatchCall::Begin(war);
    // The second call gets a toast but not the place: war, called first, is the key that is
    // entered after the search closes.
    MatchCall::Begin("qother@thuai");
    EXPECT_TRUE(ShowsText("Đã ghép trận Thủ Ải, nhưng về làng là vào KHARU trước."));
    UI_Search::instanse->Close();
    PlayUntil([] { return ZARN_MpLab::Active(); });
    EXPECT_EQ(ZARN_MpLab::KeyOverride, war);
}

TEST_F(EventQueueTest, ShowsEveryStageOfBothEvents) {
    SignIn({.seeds = {"sect"}, .login = "hero_99"});
    PlayUntil([] { return ZARN_KvQueue::SlotsToday() && Queue().state.got; });
    RunFrames(2);
    PhotographBoth("both_event_icons");
    const struct {
        int stage;
        bool registered;
        bool hasIcon;
    } cases[] = {{0, false, false}, {1, true, true}, {2, false, false}, {2, true, true}};
    for (EventQueue* queue : std::initializer_list<EventQueue*>{&Queue(), &*ZARN_KvQueue::I}) {
        for (const auto& [stage, registered, hasIcon] : cases) {
            const std::string name = fmt::format("{}_{}{}", queue == &Queue() ? "bf" : "kv", stage,
                                                 registered ? "_registered" : "");
            queue->Open();
            AwaitSync();  // and so the answer to its request
            // Set by hand after the real answer, which would otherwise overwrite it.
            queue->state.status = {.window = stage,
                                   .reg = "18:50",
                                   .opn = "19:00",
                                   .cls = "19:30",
                                   .registered = registered,
                                   .secs = 75};
            RunFor(0.6f);
            PhotographBoth("queue_" + name);
            queue->Close();
            RunFrames(1);
            // The 10v10 queue's icon follows hasIcon, while the other queue's is expected at each
            // stage. For stage 0, unregistered, that means hidden for the first and shown for the
            // second.
            EXPECT_EQ(queue->icon.hud->ActiveSelf(), hasIcon || queue != &Queue()) << name;
        }
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
