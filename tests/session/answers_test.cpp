/*
 * Hands the client answers as a server would send them and checks what follows: toasts, hurried
 * syncs, signals to the screens and the state in Player and ZARN_SliceClient. Receive takes the
 * request's id and then the packet's fields in order, so leaving out the last ones makes an answer
 * that ends early. The Answer tests sign in first, whereas the attack bar and troop order tests
 * work without a session. Much of the state is static, so tests set or reset the parts on which
 * they depend.
 */
#include <gmock/gmock.h>

#include "data/building_limits.hpp"
#include "data/elements.hpp"
#include "session/answers/battle.hpp"
#include "session/answers/clan.hpp"
#include "session/answers/readers.hpp"
#include "session/answers/town.hpp"
#include "session/hooks.hpp"
#include "session/router.hpp"
#include "session/slice_client.hpp"
#include "sim/state/switches.hpp"
#include "tests/support/session/session_test.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using enum RequestsID;
using testing::ElementsAre;

class Answer : public SessionTest {
protected:
    Answer() { SignIn(); }

    /// Keeps what the signal brings from now on.
    template <class... Args>
    auto& Heard(Signal<Args...>& signal) {
        // The connected slot shares this list, so the returned reference holds while screen_ keeps
        // the connection. decay_t stores values, so what was heard stays readable after the signal
        // has returned.
        auto heard = std::make_shared<std::vector<std::tuple<std::decay_t<Args>...>>>();
        signal.Connect(&screen_, [heard](Args... args) { heard->emplace_back(args...); });
        return *heard;
    }

    /// These two tell what happened since they were last asked.
    static bool Rushed() { return std::exchange(Player::instanse->timer, 5.0f) == 0.0f; }
    static std::string Toasted() {
        const std::string text = ToastLine::instance->toastText->Text();
        // Clears the line, so that the next call sees only a newer toast.
        Toast("");
        return text;
    }

private:
    Subscriber screen_;
};

TEST_F(Answer, StatusesToastAndRushByTheirTables) {
    expectedExceptions = 2;  // by the answers that are cut off
    Player::instanse->townHallLevel = 2;
    // A row without a toast expects none. BUYSHIELD with status 1 must rush although its reading
    // fails, so the failure does not undo the rush.
    const struct {
        RequestsID id;
        int status;
        bool rushes;
        const char* toast = "";
    } cases[] = {{BUILD, 1, true},
                 {BUILD, 2, false, "Không đủ tài nguyên để xây."},
                 {BUILD, 6, true, "Đã đạt giới hạn công trình của Nhà Chính cấp 2."},
                 {UPGRADE, 4, false},
                 {UPGRADE, 5, true, "Không còn thợ rảnh."},
                 {INSTANTBUILD, 2, false},
                 {TRAIN, 3, false, "Trại quân không còn đủ chỗ cho loại quân này."},
                 {TRAIN, 5, false},
                 {CANCELBREW, 1, true},
                 {BOOST, 0, true},
                 {BUYSHIELD, 0, false},
                 {BUYSHIELD, 1, true},  // cut off, as is the next: the pack is missing
                 {BUYRESOURCE, 1, true},
                 {RENAME, 1, true},
                 {BYUGOLD, 1, false},
                 {SECTCHOOSE, 1, false}};
    for (const auto& c : cases) {
        Receive(c.id, c.status);
        // An answer rushes the next sync by setting the timer to 0; Rushed puts it back to 5 for
        // the next row.
        EXPECT_EQ(Rushed(), c.rushes) << static_cast<int>(c.id) << "/" << c.status;
        EXPECT_EQ(Toasted(), c.toast) << static_cast<int>(c.id) << "/" << c.status;
    }
    EXPECT_EQ(logs.Count("Nothing happend."), 2);

    Player::lastBuildWasWall = true;
    // With as many walls as level 2 allows and a wall as the last order, status 6 speaks of the
    // wall limit. The same status named the building limit in the table above.
    Player::instanse->data.buildings.assign(Data::ZarnWallCap(2), {.id = Data::BuildingID::wall});
    Receive(BUILD, 6);
    EXPECT_EQ(Toasted(), "Đã đạt giới hạn tường của Nhà Chính cấp 2.");
}

TEST_F(Answer, ResearchReplacesOrAppends) {
    auto& held = Player::instanse->initializationData.research;
    held.clear();
    // The third answer has the id of the first, so it replaces that entry in place: two entries
    // remain, and the first has level 2.
    for (const auto& [id, level] : {std::pair(7, 1), {8, 1}, {7, 2}}) {
        Receive(RESEARCH, 1,
                Data::Research{.id = id, .type = Data::ResearchType::unit, .level = level});
    }
    ASSERT_EQ(held.size(), 2u);
    EXPECT_EQ(held[0].level, 2);
}

TEST_F(Answer, BattleAnswersMayLackTheirTails) {
    const auto& receipts = Heard(Answers::findReceipt);
    const auto& found = Heard(Answers::findResponded);
    Sim::ProcessSwitches().ZARN_MOVE_LOCK = false;
    // A search that fails with status 4 or 3 leaves the move lock off; only a found opponent turns
    // it on.
    Receive(BATTLEFIND, std::int64_t{0}, 4, 0);
    EXPECT_TRUE(found.empty());
    Receive(BATTLEFIND, std::int64_t{0}, 3, 0);
    EXPECT_EQ(Toasted(), "Không đủ Vàng để tìm trận.");
    EXPECT_FALSE(Sim::ProcessSwitches().ZARN_MOVE_LOCK);
    Receive(BATTLEFIND, std::int64_t{9}, Data::OpponentData{.id = 9}, 1, 50, "m1");
    EXPECT_TRUE(Sim::ProcessSwitches().ZARN_MOVE_LOCK);
    // All three answers give a receipt, but status 4 is not passed on as found. The opponent is
    // therefore at index 2 in one list and at 1 in the other.
    EXPECT_EQ(std::get<0>(receipts.at(2)).matchId, "m1");
    EXPECT_EQ(std::get<1>(found.at(1))->id, 9);

    const auto& starts = Heard(Answers::battleStarted);
    // A refusal has nothing after its two flags. In a confirmed start, a missing move lock counts
    // as 1, and the 2 sent at the end of the third answer replaces that.
    Receive(BATTLESTART, true, false);
    Receive(BATTLESTART, true, true, 30, 20, std::vector<Data::BattleStartBuildingData>(2));
    EXPECT_FALSE(std::get<0>(starts.at(0)).confirmed);
    EXPECT_EQ(std::get<0>(starts.at(1)).loseTrophies, 20);
    EXPECT_EQ(std::get<0>(starts.at(1)).moveLock, 1);
    Receive(BATTLESTART, true, true, 30, 20, std::vector<Data::BattleStartBuildingData>(2), 0, 2);
    EXPECT_EQ(std::get<0>(starts.at(2)).moveLock, 2);

    const auto& ends = Heard(Answers::battleEnded);
    // The short form ends with the frame, 7. The server's own result is then unknown, which
    // serverVictory shows as -1.
    Receive(BATTLEEND, 1, 2, 3, 4, 5, 6, 7);
    Receive(BATTLEEND, 1, 2, 3, 4, 5, 6, 7, 80, 1, 2);
    EXPECT_EQ(std::get<0>(ends.at(0)).frame, 7);
    EXPECT_EQ(std::get<0>(ends.at(0)).serverVictory, -1);
    EXPECT_EQ(std::get<0>(ends.at(1)).serverPercentage, 80);

    Player::instanse->unreadBattleReports = 3;
    // An empty list leaves the unread count at 3; a list with a report sets it to 0.
    Receive(BATTLEREPORTS, 1, std::vector<Data::BattleReportItem>());
    EXPECT_EQ(Player::instanse->unreadBattleReports, 3);
    Receive(BATTLEREPORTS, 1, std::vector<Data::BattleReportItem>(1));
    EXPECT_EQ(Player::instanse->unreadBattleReports, 0);
}

TEST_F(Answer, ClanAnswersReachTheirScreenAndANoticeCanBeClosed) {
    const auto& clans = Heard(Answers::clanOpened);
    Data::Clan clan;
    Receive(OPENCLAN, true, clan);
    // With a war id the list of war members follows the clan. Without one it is absent, and
    // warMembers stays empty instead of holding an empty list.
    clan.war.id = 4;
    Receive(OPENCLAN, true, clan, std::vector<Data::ClanMember>(3));
    EXPECT_FALSE(std::get<0>(clans.at(0)).warMembers);
    EXPECT_EQ(std::get<0>(clans.at(1)).warMembers->size(), 3u);

    const auto& promoted = Heard(Answers::promoteResponse);
    Receive(PROMOTEMEMBER, std::int64_t{5}, 1);
    // Status -1 with a name opens a message box and sends no signal, so only the first answer is
    // heard.
    Receive(PROMOTEMEMBER, std::int64_t{6}, -1, "An");
    EXPECT_THAT(promoted, ElementsAre(std::tuple(5, 1)));
    ASSERT_TRUE(MessageBox::isActive());
    Press("Button0");
    EXPECT_FALSE(MessageBox::isActive());
}

TEST_F(Answer, AStateAnnouncesCancellationsAndARisingWallLimit) {
    ZARN_SliceClient::Forget();
    // The first limit, 25, is only remembered. A limit of 0 means that none was sent and leaves
    // the 25 for the later "25 → 50". A cancellation counts only at the start of the message, so
    // "x Đã huỷ" neither toasts nor rushes.
    const struct {
        ZarnState state;
        const char* toast;
        bool rushes;
    } cases[] = {{{.wallCap = 25}, "", false},
                 {{.wallCap = 0, .message = "Đã huỷ xây"}, "Đã huỷ xây", true},
                 {{.wallCap = 50, .message = "x Đã huỷ"}, "GIỚI HẠN TƯỜNG TĂNG  25 → 50", false}};
    for (const auto& c : cases) {
        Receive(STATE, c.state);
        EXPECT_EQ(Toasted(), c.toast);
        EXPECT_EQ(Rushed(), c.rushes);
    }
    EXPECT_EQ(Data::zarnWallCapFromServer, 50);

    // Removing a wall makes the next state rush, once: the second state after it does not.
    ZARN_SliceClient::RemoveWall(1);
    for (const bool rushes : {true, false}) {
        Receive(STATE, ZarnState());
        EXPECT_EQ(Rushed(), rushes);
    }
    Receive(STATE, "rubbish");
    EXPECT_TRUE(logs.Has("[ZARN] packet 100: "));
    // Three states from the table and two after the wall make 5; the unreadable one is not
    // counted.
    EXPECT_EQ(ZARN_SliceClient::stateVersion, 5);
}

TEST_F(Answer, OnlyTheAnswerToAnOrderEndsTheWaitForItIfTheServerNamesIt) {
    using Hub = ZARN_SliceClient;
    ASSERT_TRUE(Hub::lock.Take(OrderId{SECTUP}));
    Hub::troopOrders.Sent(FORMATION, "archer", 10);
    // While no state has named the order it answers, a state with a message ends the wait and
    // drops the troop order. CountOf then returns the 7 it is given and not the 10 that was sent.
    Receive(STATE, ZarnState{.message = "Đã nâng cấp."});
    EXPECT_FALSE(Hub::lock.IsOn()) << "so far, this server has named nothing";
    EXPECT_EQ(Hub::troopOrders.CountOf(FORMATION, "archer", 7), 7);

    // From here on the server is known to name orders, so only an answer to SECTUP ends the wait.
    // Neither the state without a name nor the one for GATE does; the running server's own reply
    // does.
    Receive(STATE, ZarnState{.answers = static_cast<int>(STATE)});
    Hub::SectUp();
    const int gate = static_cast<int>(GATE);
    Receive(STATE, ZarnState{.routeId = "R1", .message = "Tướng bị hạ gục."});
    Receive(STATE, ZarnState{.message = "Đã làm cổng.", .answers = gate});
    EXPECT_TRUE(Hub::lock.IsOn());
    Await([] { return !Hub::lock.IsOn(); });
    EXPECT_EQ(Hub::lastMessage, "Hãy gia nhập một môn phái trước.");
}

TEST_F(Answer, AStrongholdOpensItsBattleOrSaysWhyNot) {
    ASSERT_TRUE(ZARN_SliceClient::lock.Take(OrderId{PVEOPEN}));
    // Without a reason from the server, a standard text is shown, and the lock must be released so
    // that another order can be given.
    Receive(PVEOPEN, 0, "");
    EXPECT_EQ(Toasted(), "Chưa mở được cứ điểm này.");
    EXPECT_FALSE(ZARN_SliceClient::lock.IsOn());

    Receive(PVERESULT,
            ZarnBattleResult{.stage = 2, .victory = true, .items = {{.key = "a"}, {.key = "b"}}});
    EXPECT_TRUE(logs.Has("[ZARN] ket qua cu diem 2 thang=True do=a,b "));
    for (const bool opens : {true, false}) {
        // The hook sees inPve already true when it is called. If it returns false, inPve is taken
        // back.
        SessionHooks::openStronghold.Fill([=](auto&) { return opens && ZARN_SliceClient::inPve; });
        Receive(PVEOPEN, 1, Data::OpponentData{.id = -3}, Data::Unit{.health = 900});
        EXPECT_EQ(ZARN_SliceClient::inPve, opens);
    }
    SessionHooks::openStronghold.Clear();
    // The stage comes from the opponent's negative id: -3 is stage 3.
    EXPECT_EQ(ZARN_SliceClient::battleStage, 3);
    EXPECT_EQ(ZARN_SliceClient::battleHero->health, 900);
    // Opening a battle discards the result received before it.
    EXPECT_FALSE(ZARN_SliceClient::lastResult);
}

TEST_F(Answer, AcknowledgementsAreCappedAndAFeatureReadsItsOwnAnswer) {
    const auto& acknowledged = Heard(Answers::commandAcknowledged);
    // One hundred acknowledgements of five 32-bit numbers are announced and present, but only 64
    // are passed on.
    Receive(CMDACK, 100, Bytes(100 * 5 * sizeof(std::int32_t)));
    EXPECT_EQ(acknowledged.size(), 64u);

    int read = 0;
    AnswerRouter::Claim(FORGE, [&](Packet& packet) { read = packet.ReadInt(); });
    Receive(FORGE, 7);
    // An empty packet makes ReadInt throw before anything is assigned, so read keeps its 7. The
    // error is logged and goes no further.
    Receive(FORGE);
    // Claiming with nullptr gives the id back. BUILD belongs to the router's own answers and
    // cannot be claimed, not even with nullptr.
    AnswerRouter::Claim(FORGE, nullptr);
    EXPECT_EQ(read, 7);
    EXPECT_TRUE(logs.Has("[SLICENET] goi 142 loi: "));
    EXPECT_THROW(AnswerRouter::Claim(BUILD, nullptr), std::logic_error);
}

TEST(AttackBar, InterleavesKindsAndKeepsToGarrisonCarryAndFormation) {
    using enum Data::UnitID;
    std::vector<Data::Unit> units;
    for (const Data::UnitID kind : {giant, archer, giant, barbarian, archer, giant}) {
        // Count is taken before the unit is added, so databaseID equals the index, and the
        // garrison ids 1 and 2 below mean those positions.
        units.push_back({.id = kind, .databaseID = Count(units), .hosing = kind == giant ? 5 : 0});
    }
    // One of each kind is taken in turn: giant 0, archer 1, barbarian 3, then giant 2, archer 4,
    // giant 5. With a carry of 8, giant 0 uses 5, so giants 2 and 5 do not fit, yet archer 4
    // behind them is still taken. A formation of 2 giants leaves out giant 5 only when
    // formationSet is true, and kinds it does not name are not limited.
    const struct {
        std::optional<ZarnState> state;
        std::vector<int> taken;
    } cases[] = {{std::nullopt, {0, 1, 3, 2, 4, 5}},
                 {ZarnState{.garrisonUnitIds = {1, 2}}, {0, 3, 4, 5}},
                 {ZarnState{.armyCarry = 8}, {0, 1, 3, 4}},
                 {ZarnState{.army = {{.unitType = "giant", .formation = 2}}}, {0, 1, 3, 2, 4, 5}},
                 {ZarnState{.army = {{.unitType = "giant", .formation = 2}}, .formationSet = true},
                  {0, 1, 3, 2, 4}}};
    for (const auto& c : cases) {
        ZARN_SliceClient::state = c.state ? std::make_shared<ZarnState>(*c.state) : nullptr;
        // TakeForAttackBar counts what it has taken, so each case must start from zero.
        ZARN_SliceClient::ResetAttackBar();
        std::vector<int> taken = ZARN_SliceClient::AttackBarOrder(units);
        std::erase_if(taken,
                      [&](int index) { return !ZARN_SliceClient::TakeForAttackBar(units[index]); });
        EXPECT_EQ(taken, c.taken);
    }
}

TEST(TroopOrders, AreAnsweredOneByOneAlsoWhereNoStateNamesThem) {
    // Whether states name orders is remembered for the whole process, so the test sets it itself.
    OrderLock::NoteState(/*namesOrder=*/false);
    TroopOrders orders;
    constexpr int kHeld = 6;
    for (const int count : {5, 4}) {
        orders.Sent(FORMATION, "archer", count);
    }
    // Each empty answer settles the oldest order. After the first, the order for 4 still stands;
    // after the second none does, and CountOf returns the number held.
    orders.Answered({});
    EXPECT_EQ(orders.CountOf(FORMATION, "archer", kHeld), 4);
    orders.Answered({});
    EXPECT_EQ(orders.CountOf(FORMATION, "archer", kHeld), kHeld);
}

TEST_F(Answer, TheServersElementProfileOverrulesTheClients) {
    Data::ActiveElements().zarnElemClientFlag = "a";
    Answers::AdoptBattleRules("A", "find");
    EXPECT_FALSE(logs.Has("BI BO QUA"));
    // An empty profile from the server means BASELINE and still outranks the client's flag, which
    // the log reports as ignored. The first call agreed with the flag and reported nothing.
    Answers::AdoptBattleRules("", "war");
    EXPECT_TRUE(logs.Has("profile=BASELINE src=server ctx=war boss=x1 | CO -zarnelem a BI BO QUA"));
    // ActiveElements outlives the test, so it goes back to its defaults.
    Data::ActiveElements() = {};
}

}  // namespace
}  // namespace Orvessa::Testing
