// The friends list against the real server.
#include "features/friends.hpp"

#include "engine/input/input.hpp"
#include "engine/ui/input_field.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Keepwright {
namespace {

class FriendsTest : public Testing::GameTest {
protected:
    FriendsTest() {
        SignIn({.seeds = {"sect"}, .login = "hero_99"});
        RunFrames(2);
    }

    static void Type(const std::string& text) {
        Input::Inject(TextEvent{text});
        RunFrames(2);
    }

    // The listener is connected before ask runs, so an answer that comes quickly is not missed.
    // The frames afterwards let the panel take up the new list.
    static void AwaitAnswer(const std::function<void()>& ask) {
        bool answered = false;
        Subscriber listener;
        ZARN_Friends::Changed.Connect(&listener, [&] { answered = true; });
        ask();
        Await([&] { return answered; });
        RunFrames(2);
    }

    static std::string Typed() { return Showing("~KeepName")->Get<InputField>()->Text(); }
};

TEST_F(FriendsTest, AddsInvitesAndRemovesAFriend) {
    Testing::TownPlayer online(*server, "<size=90>Lan");
    // Lan is kept in a variable and stays online through the test; Minh is a temporary that goes
    // away at once, which gives the list one absent friend.
    Testing::TownPlayer(*server, "Minh").GoAway();
    PhotographBoth("friends_button");
    AwaitAnswer([] { Press("Button_Friends"); });
    EXPECT_TRUE(ShowsText("Chưa có hảo hữu"));
    PhotographBoth("friends_none");

    Press("~KeepName");
    Type("Minh");
    AwaitAnswer([] {
        Input::InjectKeyStroke(Key::Enter);
        RunFrames(2);
    });
    Type("<size=90>Lan");
    AwaitAnswer([] { Press("R/Add"); });
    ASSERT_EQ(ZARN_Friends::List->size(), 2U);
    EXPECT_EQ(ZARN_Friends::List->back().id, online.Account());
    EXPECT_TRUE(ZARN_Friends::List->back().online);
    // Buttons carry the row's number: row 0 is Minh, who is away and cannot be invited, so Lan's
    // button is Inv1.
    EXPECT_FALSE(Showing("Inv0"));

    // An answer in the middle of a name disturbs nobody.
    Type("Hồ");
    AwaitAnswer(ZARN_Friends::Request);
    Type("ng");
    EXPECT_EQ(Typed(), "Hồng");

    std::int64_t invited = 0;
    AwaitAnswer([&] { ZARN_Friends::Open([&](std::int64_t id, const auto&) { invited = id; }); });
    PhotographBoth("friends");
    Press("Inv1");
    EXPECT_EQ(invited, online.Account());

    const Handle<Node> row = Showing("Del0");
    // The button is held while an answer arrives; a rebuilt row would have destroyed the node and
    // emptied the handle.
    Input::Inject(MouseButtonEvent{.down = true});
    AwaitAnswer(ZARN_Friends::Request);
    EXPECT_TRUE(row) << "a row is not drawn anew under a press";
    Input::Inject(MouseButtonEvent{.down = false});
    RunFrames(2);
    AwaitAnswer([] { Press("Del0"); });
    ASSERT_EQ(ZARN_Friends::List->size(), 1U);
    EXPECT_EQ(ZARN_Friends::List->front().id, online.Account());
    // Lan's row is 0 now that Minh is gone, so a second press at the same place would hit her. It
    // has no effect so soon, and brings no toast either.
    Press("Del0");
    AwaitAnswer(ZARN_Friends::Request);
    EXPECT_EQ(ZARN_Friends::List->size(), 1U) << "she has just moved up under the pointer";
    EXPECT_FALSE(ShowsText("Máy chủ chưa trả lời."));
    RunFor(1);
    // After the pause removing works again. The second call comes before the first is answered and
    // gets the toast instead.
    ZARN_Friends::Remove(0);
    ZARN_Friends::Remove(0);
    EXPECT_TRUE(ShowsText("Máy chủ chưa trả lời."));
    Press("R/Close");
    EXPECT_FALSE(ZARN_Friends::IsOpen());
}

TEST_F(FriendsTest, AFullListIsRebuiltWithoutLeavingAnythingBehind) {
    Packet full = MakeMessage(RequestsID::FRIENDS, FriendsOperation::List, "", kMostFriends);
    for (std::int64_t id = 1; id <= kMostFriends; ++id) {
        full.Write(id);
        full.Write(fmt::format("Bạn {}", id));
        full.Write(1);
    }
    AwaitAnswer([] { ZARN_Friends::Open(); });
    const auto rebuild = [&](int times) {
        for (int i = 0; i < times; ++i) {
            // Each round reads a fresh copy, so that full can be used again.
            Packet answer = full;
            Player::instanse->ReceivedPaket(answer);
            RunFrames();
        }
        return Showing("~ZARN_FriendsPanel")->Tree().size();
    };
    const std::size_t nodes = rebuild(1);
    // A single node left behind in each rebuild would make the tree 200 larger.
    EXPECT_EQ(rebuild(200), nodes);
    PhotographBoth("friends_full");
}

TEST_F(FriendsTest, AShortAnswerLeavesTheListAlone) {
    Receive(RequestsID::FRIENDS, 1, "", 1, std::int64_t{7}, "Lan", 1);
    // The count says two but one entry follows, so the whole answer is dropped and Lan remains.
    Receive(RequestsID::FRIENDS, 1, "", 2, std::int64_t{8}, "Minh", 1);
    ASSERT_EQ(ZARN_Friends::List->size(), 1U);
    EXPECT_EQ(ZARN_Friends::List->front().name, "Lan");
}

}  // namespace
}  // namespace Orvessa::Keepwright
