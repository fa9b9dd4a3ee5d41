/*
 * Changes money in the money house and compares the purse before and after. Requests hold a lock
 * until their answer comes, and the tests wait on that lock; paying with the premium currency
 * first asks for a yes.
 */
#include "features/shop/money_house.hpp"

#include "tests/support/features/feature_test.hpp"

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

    // A copy, since Purse() refers to the channel's state, which the next answer changes.
    const ZarnExchangeState before = Purse();
    Press("R/CA0");
    Press("R/CG0");
    EXPECT_EQ(TextOf("R/CG0"), "…");
    AwaitAnswer();
    EXPECT_EQ(Purse().gold, before.gold - 110);
    EXPECT_EQ(Purse().silver, before.silver + 110);

    Press("R/CG2");
    PhotographBoth("money_house_confirm");
    Press("R/KcNo");
    EXPECT_FALSE(Showing("R/KcYes"));
    Press("R/CG2");
    Press("R/KcYes");
    AwaitAnswer();
    EXPECT_EQ(Purse().knb, before.knb - 1);
    // The refused question cost nothing: one KNB went, for 1000 gold.
    EXPECT_EQ(Purse().gold, before.gold - 110 + 1000);
}

TEST_F(MoneyHouse, StaysClosedWhenTheAnswerComesAsItCloses) {
    Enter({"trader"});
    ZARN_TienTrang::Open();
    Await([] { return ZARN_TienTrang::channel.state.has_value(); });
    ZARN_TienTrang::lock.Take();
    ZARN_TienTrang::Change([](ExchangeAmounts&) {});
    RunFrames();
    // Answer and closing fall between the same two frames, so a rebuild still due must not bring
    // the page back.
    ZARN_TienTrang::lock.Answered();
    ZARN_TienTrang::Close();
    RunFrames();
    EXPECT_FALSE(ZARN_TienTrang::IsOpen());
}

}  // namespace
}  // namespace Orvessa::Keepwright
