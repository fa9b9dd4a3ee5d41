/*
 * Tests the channel that brings a feature its server state, and the lock that keeps a second order
 * back until the first is answered. Packets are built here and passed straight to the router,
 * which calls the listener registered for their id. Keep stores a state and counts it when it
 * reports an outcome, and Send tells a shared lock which order is under way. What NoteState learns
 * about the server is static and so holds for every lock.
 */
#include "features/channel.hpp"

#include "data/market_state.hpp"
#include "data/premium_state.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class FeatureChannelTest : public SceneTest {
protected:
    // The fields are packed in the order given, so they have to match what the listener's channel
    // reads: the operation first, then the state.
    template <class... Fields>
    static void Receive(RequestsID id, const Fields&... fields) {
        Packet packet = MakeMessage(id, fields...);
        packet.ReadInt();  // the id, which the session has read
        AnswerRouter::Route(id, packet);
    }
};

TEST_F(FeatureChannelTest, KeepsTheWholeStateAndCountsOutcomesUntilTheAccountChanges) {
    FeatureChannel<ZarnMarketState> market{RequestsID::MARKET, "[MARKET]"};
    int last = 0;
    // The channel does not store an answer by itself; the listener decides to by calling Keep.
    market.Listen([&](int operation, ZarnMarketState answer) {
        last = operation;
        market.Keep(std::move(answer));
    });

    Receive(RequestsID::MARKET, MarketOperation::View, ZarnMarketState{.silver = 7});
    EXPECT_EQ(last, 1);
    EXPECT_EQ(market.state->silver, 7);
    EXPECT_EQ(market.results, 0);

    // An outcome that is not marked as ok counts as a refusal and is logged with its message.
    const ZarnMarketState refusal{.hasResult = true, .message = "Không đủ Bạc"};
    Receive(RequestsID::MARKET, MarketOperation::Buy, refusal);
    EXPECT_EQ(market.results, 1);
    EXPECT_TRUE(logs.Has("[MARKET] TU CHOI | Không đủ Bạc"));

    // A number takes the state's place. Reading it throws through the router to the caller, before
    // the listener could keep anything.
    EXPECT_ANY_THROW(Receive(RequestsID::MARKET, MarketOperation::Buy, 1000));
    EXPECT_EQ(market.state->message, refusal.message) << "an unreadable answer changes nothing";

    SessionEvents::accountChanged.Raise();
    EXPECT_FALSE(market.state);
}

TEST_F(FeatureChannelTest, AStateWithoutAMarkOfItsOwnAlwaysReportsAnOutcome) {
    FeatureChannel<ZarnRedeemState> codes{RequestsID::REDEEM};
    // There is no hasResult to set here, so keeping the state is itself counted as an outcome.
    codes.Keep({.ok = true});
    EXPECT_EQ(codes.results, 1);
}

TEST_F(FeatureChannelTest, OnlyTheAnswerToItsOrderEndsALockThatChannelsShare) {
    // Declared before the channels because they hold its address and must be gone before it is.
    OrderLock lock;
    const FeatureChannel<ZarnMarketState> market{RequestsID::MARKET, "", &lock};
    const FeatureChannel<ZarnTradeState> trade{RequestsID::TRADE, "", &lock};
    market.Listen([](int, const ZarnMarketState&) {});
    trade.Listen([](int, const ZarnTradeState&) {});

    // Sent before the lock is taken, so its answer must not end the wait that starts afterwards.
    market.Send(MarketOperation::Withdraw);
    ASSERT_TRUE(lock.Take());
    market.Send(MarketOperation::Buy);
    // A look sent while the lock is on must not replace Buy as the order waited for.
    market.Send(MarketOperation::View);
    const ZarnMarketState outcome{.hasResult = true};
    Receive(RequestsID::MARKET, MarketOperation::Withdraw, outcome);
    Receive(RequestsID::MARKET, MarketOperation::View, outcome);
    // The operation has Buy's number but comes in on another channel; the number alone is not
    // enough to match.
    Receive(RequestsID::TRADE, static_cast<int>(MarketOperation::Buy),
            ZarnTradeState{.hasResult = true});
    EXPECT_TRUE(lock.IsOn());
    Receive(RequestsID::MARKET, MarketOperation::Buy, outcome);
    EXPECT_FALSE(lock.IsOn());
}

TEST_F(FeatureChannelTest, WhereTheServerNamesNoOrdersAnyOutcomeEndsTheWait) {
    OrderLock lock;
    const FeatureChannel<ZarnMarketState> market{RequestsID::MARKET, "", &lock};
    constexpr int kUnasked = 9;
    // The listed operations are news that nobody ordered, and their outcomes leave the lock on.
    market.Listen([](int, const ZarnMarketState&) {}, {kUnasked});
    const ZarnMarketState outcome{.hasResult = true};

    // With such a server an answer comes back as operation 0 and cannot be matched to its order,
    // so the next outcome has to do.
    OrderLock::NoteState(/*namesOrder=*/false);
    ASSERT_TRUE(lock.Take());
    market.Send(MarketOperation::Buy);
    Receive(RequestsID::MARKET, 0, ZarnMarketState{});
    Receive(RequestsID::MARKET, kUnasked, outcome);
    EXPECT_TRUE(lock.IsOn()) << "a mere look, and news";
    Receive(RequestsID::MARKET, 0, outcome);
    EXPECT_FALSE(lock.IsOn());

    // Having named an order once outweighs a later state that names none, so from here an exact
    // match is required again.
    OrderLock::NoteState(/*namesOrder=*/true);
    OrderLock::NoteState(/*namesOrder=*/false);
    ASSERT_TRUE(lock.Take());
    market.Send(MarketOperation::Buy);
    Receive(RequestsID::MARKET, 0, outcome);
    EXPECT_TRUE(lock.IsOn()) << "the server has named an order before, so this is another's answer";
}

TEST_F(FeatureChannelTest, RequestIdsAreHexadecimalAndDiffer) {
    // The argument counts characters and not bytes, so 20 gives twenty hexadecimal digits.
    const std::string id = NewRequestId(20);
    EXPECT_EQ(id.size(), 20u);
    EXPECT_EQ(id.find_first_not_of("0123456789abcdef"), std::string::npos);
    EXPECT_NE(id, NewRequestId(20));
}

}  // namespace
}  // namespace Orvessa::Testing
