#include "features/shop/money_house.hpp"

#include <gtest/gtest.h>

#include "engine/input/input.hpp"
#include "session/player.hpp"
#include "tests/support/features/feature_test.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

class MoneyHouse : public Testing::FeatureTest {
protected:
    static const ZarnExchangeState& Purse() { return *ZARN_TienTrang::channel.state; }
    static void AwaitAnswer() {
        Await([] { return !ZARN_TienTrang::lock.IsOn(); });
        RunFrames();
    }
};

TEST_F(MoneyHouse, ChangesMoneyAndAsksBeforeThePremiumCurrencyGoes) {
    Enter({"trader"});
    ZARN_TienTrang::Open();
    Await([] { return ZARN_TienTrang::channel.state.has_value(); });
    PhotographBoth("money_house");

    const ZarnExchangeState before = Purse();
    Press("R/CA0");
    Press("R/CG0");
    EXPECT_EQ(TextOf("R/CG0"), "…");
    AwaitAnswer();
    EXPECT_EQ(Purse().gold, before.gold - 110);
    EXPECT_EQ(Purse().silver, before.silver + 110);

    Press("R/CG2");
    PhotographBoth("money_house_confirm");
    Input::InjectKeyStroke(Key::Escape);
    RunFrames();
    EXPECT_FALSE(Showing("R/KcYes"));
    Press("R/CG2");
    Press("R/KcYes");
    AwaitAnswer();
    EXPECT_EQ(Purse().knb, before.knb - 1);
    EXPECT_EQ(Purse().gold, before.gold - 110 + 20);
}

TEST_F(MoneyHouse, SaysWhyNothingCanBeExchanged) {
    Enter({"trader"});
    ZARN_TienTrang::Open();
    Await([] { return ZARN_TienTrang::channel.state.has_value(); });
    ZARN_TienTrang::channel.state->boughtToday = Purse().dayVangBuy;
    ZARN_TienTrang::channel.state->knb = 0;
    ZARN_TienTrang::Change([](ExchangeAmounts&) {});
    RunFrames();
    for (const char* button : {"R/CA0", "R/CX0", "R/CG0"}) {
        ToastLine::instance->Show("", kWhite);
        Press(button);
        EXPECT_EQ(TextOf("R/CV0"), "0") << button;
        EXPECT_THAT(ToastLine::instance->toastText->Text(), testing::HasSubstr("Hôm nay"))
            << button;
        EXPECT_FALSE(ZARN_TienTrang::lock.IsOn()) << button;
    }
    Press("R/CG2");
    EXPECT_EQ(ZARN_TienTrang::AwaitingConfirmation(), 0) << "there is nothing to confirm";
    PhotographBoth("money_house_nothing");

    ZARN_TienTrang::channel.state->boughtToday = 0;
    ZARN_TienTrang::Change([](ExchangeAmounts&) {});
    EXPECT_EQ(TextOf("R/CV0"), "100") << "the chosen amount was kept";
}

TEST_F(MoneyHouse, OffersNoMoreGoldThanTheStoresCanTake) {
    Enter({"trader"});
    ZARN_TienTrang::Open();
    Await([] { return ZARN_TienTrang::channel.state.has_value(); });
    const auto leaveRoom = [](int room) {
        Player::instanse->maxGold = static_cast<int>(Purse().gold) + room;
        ZARN_TienTrang::Change([](ExchangeAmounts&) {});
    };
    leaveRoom(50);
    for (const auto& [button, amount, most] :
         {std::tuple("R/CX1", "R/CV1", "50"), std::tuple("R/CX2", "R/CV2", "2")}) {
        Press(button);
        EXPECT_EQ(TextOf(amount), most);
    }
    leaveRoom(0);
    Press("R/CG2");
    EXPECT_EQ(ZARN_TienTrang::AwaitingConfirmation(), 0);
    EXPECT_EQ(ToastLine::instance->toastText->Text(), "Kho Vàng không đủ chỗ.");
}

TEST_F(MoneyHouse, StaysClosedWhenTheAnswerComesAsItCloses) {
    Enter({"trader"});
    ZARN_TienTrang::Open();
    Await([] { return ZARN_TienTrang::channel.state.has_value(); });
    ZARN_TienTrang::lock.Take();
    ZARN_TienTrang::Change([](ExchangeAmounts&) {});
    RunFrames();
    ZARN_TienTrang::lock.Answered();
    ZARN_TienTrang::Close();
    RunFrames();
    EXPECT_FALSE(ZARN_TienTrang::IsOpen());
}

TEST(ExchangeAmounts, KeepToTheMoneyAndTheDay) {
    const ZarnExchangeState rich{.boughtToday = 1800, .gold = 1500, .knb = 5'000'000'000};
    const ZarnExchangeState poor{.silver = 50};
    const struct {
        const char* what;
        ZarnExchangeState state;
        int card;
        int chosen;  ///< more than at first
        int most;
        int kept;
    } cases[] = {
        {"the day's limit", rich, kGoldToSilver, 900, 200, 200},
        {"less than the smallest step", poor, kSilverToGold, 0, 4, 10},
        {"no money leaves the amount to the server", poor, kGoldToSilver, 900, 0, 1000},
        {"a limit that a server has lowered since",
         {.boughtToday = 9000, .gold = 9},
         kGoldToSilver,
         0,
         0,
         100},
        {"more than an int holds", rich, kGemsToGold, 200'000, 100'000, 100'000},
    };
    for (const auto& c : cases) {
        ExchangeAmounts amounts;
        amounts.Add(c.card, c.chosen);
        amounts.Limit(c.state, c.card);
        EXPECT_EQ(MostNow(c.state, c.card), c.most) << c.what;
        EXPECT_EQ(amounts[c.card], c.kept) << c.what;
    }
}

TEST(ExchangeAmounts, StepNeverBelowTheSmallestNorOverTheTop) {
    ExchangeAmounts amounts;
    amounts.Subtract(kSilverToGold);
    EXPECT_EQ(amounts[kSilverToGold], 10);
    amounts.Add(kGemsToGold, std::numeric_limits<int>::max());
    EXPECT_EQ(amounts[kGemsToGold], std::numeric_limits<int>::max());
    amounts.SetMost({}, kGemsToGold);
    EXPECT_EQ(amounts[kGemsToGold], 1);
}

TEST(PendingExchange, KeepsItsIdUntilItIsAnswered) {
    PendingExchange pending;
    const int first = pending.IdFor(5);
    EXPECT_GT(first, 0);
    pending.Answered(first + 1);
    EXPECT_EQ(pending.IdFor(5), first);
    const int other = pending.IdFor(6);
    EXPECT_NE(other, first);
    pending.Answered(other);
    EXPECT_NE(pending.IdFor(6), other);
}

}  // namespace

}  // namespace Orvessa::Keepwright
