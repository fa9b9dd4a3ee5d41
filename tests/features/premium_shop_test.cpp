/*
 * Plays the premium shop and the home counters as a player would, by pressing buttons on the built
 * screens and then reading texts, gems and logs. Orders and mere looks share one channel: its
 * state is the last answer known, and its results grow when an order is settled, so a test waits
 * on that count and not on time. Odd or oversized answers are handed in directly with Receive. The
 * buttons rest after an order, so a test that orders again first lets 1.1 s pass.
 */
#include "features/shop/premium_shop.hpp"

#include "engine/input/input.hpp"
#include "engine/ui/input_field.hpp"
#include "features/shop/closed_alpha.hpp"
#include "features/shop/home_counters.hpp"
#include "features/shop/money_house.hpp"
#include "tests/support/features/feature_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class PremiumShop : public Testing::FeatureTest {
protected:
    // Waits for an answer to this very opening; with the old state left in place, has_value()
    // would be true at once.
    static void Open() {
        ZARN_BaoCac::channel.state.reset();  // or a late answer would come between two presses
        ZARN_BaoCac::Open(/*topUp=*/false);
        Await([] { return ZARN_BaoCac::channel.state.has_value(); });
        RunFor(1.1f);  // the buttons sleep for a moment after each order
    }
    static int Gems() { return Player::instanse->data.gems; }
    // The count is read before the press, so an answer that comes at once is still seen as new.
    // Refusals count as results too.
    static void PressAndAwaitOutcome(std::string_view button) {
        const int results = ZARN_BaoCac::channel.results;
        Press(button);
        Await([=] { return ZARN_BaoCac::channel.results > results; });
        RunFrames();
    }
};

TEST_F(PremiumShop, SellsOnceATapAndTellsWhyNot) {
    Enter({"shopper", "testers"});
    ZARN_BaoCac::Open(/*topUp=*/true);
    EXPECT_TRUE(ShowsText("Đang tải…"));
    Open();
    PhotographBoth("premium_shop");
    EXPECT_TRUE(ShowsText("THỬ NGHIỆM") && ShowsText("Không mua bán mã"));

    PressAndAwaitOutcome("Root/CB0");
    EXPECT_EQ(TextOf("Root/Res"), "Bạn không đủ 20 KNB.");
    EXPECT_FALSE(CanPress("Root/P1")) << "a moment longer, for a double press";
    Open();
    EXPECT_FALSE(Showing("Root/Res")) << "it would read as if it had just happened";
    PressAndAwaitOutcome("Root/P1");
    // The shopper starts with 5 gems, too few for the good at 20, and the pack adds 300.
    EXPECT_EQ(Gems(), 305);
    RunFor(1.1f);

    const int results = ZARN_BaoCac::channel.results;
    Press("Root/CB0");
    ZarnPremiumState look = *ZARN_BaoCac::channel.state;
    // The copied state may still carry the result of the pack bought above; with it, the look
    // would pass for the answer to the order.
    look.hasResult = false;
    Receive(RequestsID::BAOCAC, PremiumOperation::State, look);
    EXPECT_EQ(TextOf("Root/CB0"), "…") << "a mere look settles no order";
    Press("Root/CB0");
    Await([=] { return ZARN_BaoCac::channel.results > results; });
    // This third press falls in the rest after the order, as the second fell in the wait for its
    // answer. One order goes through, so 305 gems become 285 and not 265 or 245.
    Press("Root/CB0");
    AwaitSync();
    EXPECT_EQ(ZARN_BaoCac::channel.results, results + 1);
    EXPECT_EQ(Gems(), 285);
    EXPECT_TRUE(ShowsText("20 KNB · hôm nay 1/3"));
    PhotographBoth("premium_shop_bought");
}

TEST_F(PremiumShop, TheMonthCardPaysOnceADay) {
    Enter({"shopper", "testers"});
    Open();
    PressAndAwaitOutcome("Root/P2");
    RunFor(1.1f);
    PressAndAwaitOutcome("Root/CB8");
    RunFor(1.1f);
    PhotographBoth("premium_shop_month");
    EXPECT_TRUE(Showing("Root/CM8") && CanPress("Root/CB8")) << "it can be prolonged at any time";
    PressAndAwaitOutcome("Root/CM8");
    EXPECT_FALSE(Showing("Root/CM8"));
    EXPECT_EQ(Gems(), 815);

    constexpr double kDay = 24 * 3600;
    // The claim button went away when the day was paid. Moving the server's clock by a whole day
    // must bring it back without a new opening.
    server->SkipSeconds(kDay);
    PlayUntil([] { return bool(Showing("Root/CM8")); });  // the page has stayed open
}

TEST_F(PremiumShop, ACodePaysAndWhatIsTypedOutlastsARebuild) {
    Enter({"shopper"});
    Open();
    EXPECT_FALSE(Showing("Root/P0")) << "packs are for testers";
    ZARN_BaoCac::TestSetCode("  ZARN-CHAO-BANM-OI26 ");
    // Building the page anew makes a new input field, so the text has to be carried over for the
    // press below to send it.
    ZARN_BaoCac::I->Rebuild();
    RunFrames();
    Press("Root/Redeem");
    Await([] { return ZarnClosedAlpha::codes.results == 1; });
    AwaitSync();
    // The blanks around the code are cut off before it is sent: four groups of four and three
    // hyphens make 19. The log tells the length and keeps the code itself out.
    EXPECT_TRUE(logs.Has("[ZARN_REDEEM] gui ma (19 ky tu)"));
    EXPECT_FALSE(logs.Has("CHAO"));
    EXPECT_EQ(Gems(), 55);
    PhotographBoth("premium_shop_code");
    EXPECT_TRUE(Showing("Root/TRes"));
    const auto typed = [] { return Showing("~KeepCode")->Get<InputField>()->Text(); };
    EXPECT_EQ(typed(), "") << "the next code would be added to it";
    ZARN_BaoCac::TestSetCode("ZARN-NONE");
    Press("~KeepCode");
    // Enter in the field sends the code just as the button does, hence the second result.
    Input::InjectKeyStroke(Key::Enter);
    Await([] { return ZarnClosedAlpha::codes.results == 2; });
    EXPECT_EQ(typed(), "ZARN-NONE") << "it may be mended";
    // A lone blank counts as no code, so the player is asked for one.
    ZARN_BaoCac::TestSetCode(" ");
    Press("Root/Redeem");
    EXPECT_EQ(Announced(), "Hãy nhập mã trước.");
    EXPECT_FALSE(Showing("Root/TRes")) << "it tells of the press before";

    ZARN_BaoCac::Close();
    // With the page closed, the answer is announced instead. Both check marks and the blank after
    // the first are dropped; the blank before the second stays, which is why the expected text
    // ends in one.
    Receive(RequestsID::REDEEM, 1, ZarnRedeemState{.message = "✔ Đã nhận ✔"});
    EXPECT_EQ(Announced(), "Đã nhận ");
}

TEST_F(PremiumShop, ALostAnswerOrBalanceLeavesItUsable) {
    Enter({"shopper"});
    Open();
    const ZarnPremiumState before = *ZARN_BaoCac::channel.state;
    // This answer sets neither items nor a balance. The shop must keep the goods and gems it had,
    // or one failed order would empty the page.
    Receive(
        RequestsID::BAOCAC, PremiumOperation::Buy,
        ZarnPremiumState{.hasResult = true, .message = "Lỗi", .code = "SERVER_ERROR_NO_BALANCE"});
    EXPECT_EQ(ZARN_BaoCac::channel.state->items.size(), before.items.size());
    EXPECT_EQ(Gems(), 5);

    ZarnPremiumState rich = before;
    // More than an int can hold, so the gems stop at its maximum instead of wrapping round.
    rich.balance = 5'000'000'000;
    rich.items[2].usable = false;
    Receive(RequestsID::BAOCAC, PremiumOperation::State, rich);
    EXPECT_EQ(Gems(), std::numeric_limits<int>::max());
    EXPECT_EQ(TextOf("Root/CB2"), "SẮP CÓ");

    // Takes the lock with no request behind it, as if the answer had been lost. The button waits
    // until kLostAfter has passed and can then be used again.
    ZarnClosedAlpha::redeemBusy.Take();
    ZARN_BaoCac::I->Rebuild();
    EXPECT_EQ(TextOf("Root/Redeem"), "…");
    RunFor(kLostAfter + 0.1f);
    EXPECT_EQ(TextOf("Root/Redeem"), "NHẬP MÃ");

    SessionEvents::ended.Raise();
    SessionEvents::accountChanged.Raise();
    EXPECT_FALSE(ZARN_BaoCac::IsOpen() || ZARN_BaoCac::channel.state);
}

TEST_F(PremiumShop, MoreGoodsThanFitScrollAndStayWhereTheyWere) {
    Enter({"shopper"});
    Open();
    ZarnPremiumState more = *ZARN_BaoCac::channel.state;
    // The copy of the first good becomes the tenth, with index 9, and keeps the price of 20 that
    // the refusal at the end names.
    more.items.push_back(more.items.front());
    Receive(RequestsID::BAOCAC, PremiumOperation::State, more);
    RunFrames(2);
    PhotographBoth("premium_shop_ten_goods");
    const auto list = [] { return Showing("GoodsView")->Get<ScrollView>(); };
    // 1 is the top of the list and 0 the bottom. A repeated answer rebuilds the goods and must not
    // throw the player back to the top.
    EXPECT_EQ(list()->Position(kVertical), 1);
    list()->SetPosition(kVertical, 0);
    Receive(RequestsID::BAOCAC, PremiumOperation::State, more);
    RunFrames(2);
    EXPECT_EQ(list()->Position(kVertical), 0);
    PhotographBoth("premium_shop_tenth_good");
    PressAndAwaitOutcome("CB9");
    EXPECT_EQ(TextOf("Root/Res"), "Bạn không đủ 20 KNB.");
}

class HomeCountersTest : public Testing::FeatureTest {};

TEST_F(HomeCountersTest, NameTheMoneyAndLeadToWhereItIsHad) {
    Enter({"sect"});
    Pretend([](ZarnState& state) { state.silver = 1234567; });
    RunFor(1);
    EXPECT_EQ(UI_Main::instanse->_darkText->Text(), "1.234.567");
    // The right margin of a caption is the room it leaves for the number beside it.
    const auto roomOf = [](std::string_view caption) {
        return Showing(caption)->Get<Label>()->GetFormat().margins.right;
    };
    EXPECT_GT(roomOf("~ZARN_Cap_Bạc"), roomOf("~ZARN_Cap_Vàng")) << "longer numbers take more";
    PhotographBoth("home_counters");

    Press("Button_ResShop");
    EXPECT_TRUE(ZARN_BaoCac::IsOpen());
    // Closed first, so that the last check can tell that the silver button did not open the shop.
    ZARN_BaoCac::Close();
    Press("UI_Resource_Dark/ButtonAdd");
    EXPECT_TRUE(ZARN_TienTrang::IsOpen()) << "no shop sells silver";
    EXPECT_FALSE(ZARN_BaoCac::IsOpen());
}

}  // namespace

}  // namespace Orvessa::Keepwright
