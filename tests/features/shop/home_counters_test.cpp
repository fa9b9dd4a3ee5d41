/*
 * Checks the money counters of the home screen: a large sum of silver is put into the state and
 * given a second to show, the captions must leave it room, and the shop button must open the
 * premium shop.
 */
#include "features/shop/home_counters.hpp"

#include "features/shop/premium_shop.hpp"
#include "tests/support/features/feature_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class HomeCountersTest : public Testing::FeatureTest {};

TEST_F(HomeCountersTest, NameTheMoneyAndLeadToTheShop) {
    Enter({"sect"});
    Pretend([](ZarnState& state) { state.silver = 1234567; });
    RunFor(1);
    EXPECT_EQ(UI_Main::instanse->_darkText->Text(), "1234567");
    // The right margin of a caption is the room it leaves for its number.
    const auto roomOf = [](std::string_view caption) {
        return Showing(caption)->Get<Label>()->GetFormat().margins.right;
    };
    EXPECT_GT(roomOf("~ZARN_Cap_Bạc"), roomOf("~ZARN_Cap_Vàng")) << "longer numbers take more";
    PhotographBoth("home_counters");

    Press("Button_ResShop");
    EXPECT_TRUE(ZARN_BaoCac::IsOpen());
}

}  // namespace
}  // namespace Orvessa::Keepwright
