/*
 * Tests the exchange of money in its window against a server, and the rules for its amounts and
 * request ids without one. In the window a press sends the chosen amount, the answer raises the
 * channel's count of results and replaces the state, and the purse is then compared with a copy
 * taken before. The channel is static, so its state and count are read through the class.
 */
#include "features/shop/money_house.hpp"

#include <gtest/gtest.h>

#include "engine/input/input.hpp"
#include "services/language/i18n.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/features/feature_test.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

class MoneyHouse : public Testing::FeatureTest {
protected:
    // Needs a state, so a test waits for the first answer before it calls this. The reference
    // follows the live state; a "before" has to be a copy.
    static const ZarnExchangeState& Purse() { return *ZARN_TienTrang::channel.state; }
    // Waits for a result beyond the last one counted, so an answer that came before the call is
    // still accepted once.
    void AwaitAnswer() {
        Await([this] { return ZARN_TienTrang::channel.results > results_; });
        results_ = ZARN_TienTrang::channel.results;
        RunFor(0.7f);  // after a late one, the buttons rest
    }

private:
    // Starts from the current count, which need not be zero, as the channel outlives a single
    // test.
    int results_ = ZARN_TienTrang::channel.results;
};

TEST_F(MoneyHouse, ChangesMoneyAndAsksBeforeThePremiumCurrencyGoes) {
    Enter({"trader"});
    ZARN_TienTrang::Open();
    Await([] { return ZARN_TienTrang::channel.state.has_value(); });
    PhotographBoth("money_house");

    const ZarnExchangeState before = Purse();
    // Two steps of 10 raise the initial 100 to 120. The second click on the exchange button must
    // do nothing: the gold falls by 120 once.
    Testing::DoubleClick(Showing("R/CA0"));
    Testing::DoubleClick(Showing("R/CG0"));
    EXPECT_EQ(TextOf("R/CG0"), "…");
    AwaitAnswer();
    EXPECT_EQ(Purse().gold, before.gold - 120);
    EXPECT_EQ(Purse().silver, before.silver + 120);

    Press("R/CG2");
    PhotographBoth("money_house_confirm");
    // Escape refuses the exchange; the same button has to ask again afterwards.
    Input::InjectKeyStroke(Key::Escape);
    RunFrames();
    EXPECT_FALSE(Showing("R/KcYes"));
    Press("R/CG2");
    Press("R/KcYes");
    AwaitAnswer();
    EXPECT_EQ(Purse().knb, before.knb - 1);
    EXPECT_EQ(Purse().gold, before.gold - 120 + 100);
}

TEST_F(MoneyHouse, WithNothingLeftForTheDayTheAmountStaysAndTheServerRefuses) {
    Enter({"trader"});
    ZARN_TienTrang::Open();
    Await([] { return ZARN_TienTrang::channel.state.has_value(); });
    const ZarnExchangeState before = Purse();
    // The client now believes the day is used up, while the server still counts nothing sold. The
    // initial 10 on top of the full limit is therefore 10 too much, and the server refuses.
    ZARN_TienTrang::channel.state->soldToday = before.dayVangSell;
    ZARN_TienTrang::Change(
        [&](ExchangeAmounts& amounts) { amounts.Add(kSilverToGold, before.dayVangSell); });
    RunFrames();
    EXPECT_EQ(TextOf("R/CV1"), WrittenNumber(before.dayVangSell + 10));
    Press("R/CG1");
    AwaitAnswer();
    EXPECT_THAT(ToastLine::instance->toastText->Text(), testing::StartsWith("Hôm nay chỉ còn"));
    EXPECT_EQ(Purse().silver, before.silver);
}

TEST_F(MoneyHouse, StaysClosedWhenTheAnswerComesAsItCloses) {
    Enter({"trader"});
    ZARN_TienTrang::Open();
    Await([] { return ZARN_TienTrang::channel.state.has_value(); });
    ZARN_TienTrang::lock.Take();
    // Leaves a redraw pending as the answer and the closing arrive together; that redraw must not
    // open the window again.
    ZARN_TienTrang::Change([](ExchangeAmounts&) {});
    RunFrames();
    ZARN_TienTrang::lock.InputLock::Answered();
    ZARN_TienTrang::Close();
    RunFrames();
    EXPECT_FALSE(ZARN_TienTrang::IsOpen());
}

TEST(ExchangeAmounts, KeepToTheMoneyAndTheDay) {
    const ZarnExchangeState rich{.boughtToday = 1800, .gold = 1500, .knb = 5'000'000'000};
    const ZarnExchangeState poor{.silver = 50};
    // In the first case 1800 bought and 200 left make a limit of 2000, so 100 + 900 is cut to 200.
    // A most of 4 lies below the smallest amount, which stays at 10, and a most of 0 leaves the
    // amount alone.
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
    // Added to the initial 1 this would overflow, so the sum has to stop at the largest int.
    amounts.Add(kGemsToGold, std::numeric_limits<int>::max());
    EXPECT_EQ(amounts[kGemsToGold], std::numeric_limits<int>::max());
    // With an empty purse SetMost falls back to the smallest amount, unlike Limit, which would
    // keep the amount.
    amounts.SetMost({}, kGemsToGold);
    EXPECT_EQ(amounts[kGemsToGold], 1);
}

TEST(PendingExchange, KeepsItsIdUntilItIsAnswered) {
    PendingExchange pending;
    const int first = pending.IdFor(5);
    EXPECT_GT(first, 0);
    // An answer to another id leaves the exchange pending, so asking again for 5 repeats the first
    // id. A different exchange gets a new one, and so does the same exchange once answered.
    pending.Answered(first + 1);
    EXPECT_EQ(pending.IdFor(5), first);
    const int other = pending.IdFor(6);
    EXPECT_NE(other, first);
    pending.Answered(other);
    EXPECT_NE(pending.IdFor(6), other);
}

}  // namespace

}  // namespace Orvessa::Keepwright
