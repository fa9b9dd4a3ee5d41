/*
 * Tests the store's resource, shield and gem pages against the player's stock and the server's
 * replies. The tests open a page with Open, press a pack's button or read its price, and check
 * what the player's data, the buttons and the texts then show. A purchase that goes through the
 * relay can be held back, which lets a test press again while the first reply is still due.
 */
#include "screens/ui_store.hpp"
#include "services/language/i18n.hpp"
#include "tests/support/net/slow_relay.hpp"
#include "tests/support/screens/town_panels_test.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuyResourcePack;

class StorePanel : public Testing::TownPanelsTest {
protected:
    void BuildPanels(Handle<Node> canvas) override { UI_Store::Build(canvas); }

    static UI_Store& Store() { return *UI_Store::instanse; }
    // Uses the enum's value as the index, so resourcePacks has to keep the order of
    // BuyResourcePack; at() throws for a value beyond the list.
    static UI_ResourcePack& Pack(BuyResourcePack pack) {
        return *Store().resourcePacks.at(static_cast<std::size_t>(pack));
    }
};

// The gold and elixir prices fit one gem for each started thousand: 12345 gold costs 13, and half
// of 42000 elixir costs 21.
TEST_F(StorePanel, PricesAResourcePackByTheRoomThatIsLeft) {
    SignIn();
    Player& player = *Player::instanse;
    // Twenty gems are one too few for the pack priced 21, so that one is disabled for want of gems
    // and the two priced 0 for want of room.
    player.data.gems = 20;
    const struct {
        BuyResourcePack pack;
        int room;
        const char* price;
        bool enabled;
    } cases[] = {{BuyResourcePack::gold_100, 12345, "13", true},
                 {BuyResourcePack::gold_10, 9, "0", false},
                 {BuyResourcePack::elixir_100, -5, "0", false},
                 {BuyResourcePack::elixir_50, 42000, "21", false},
                 {BuyResourcePack::dark_50, 3, "1", true}};
    for (const auto& [pack, room, price, enabled] : cases) {
        player.maxGold = player.gold + room;
        player.maxElixir = player.elixir + room;
        player.maxDarkElixir = player.darkElixir + room;
        Store().Open(UI_Store::kResources);
        EXPECT_EQ(Pack(pack)._priceText->Text(), price) << room;
        EXPECT_EQ(Pack(pack)._button->interactable, enabled) << room;
    }
}

TEST_F(StorePanel, SellsResourcesAndPricesThemAgain) {
    Testing::SlowRelay relay([this] { return server->Port(); });
    SignIn({.seeds = {"midgame"}, .login = "hero_99", .relayPort = relay.Port()});
    Store().Open(UI_Store::kResources);
    PhotographBoth("store_resources");
    constexpr double kUntilAllIsPressed = 60;  // seconds
    // The first purchase stays unanswered through the presses below; reopening the store must not
    // let a second one slip past it.
    relay.SetDelay(kUntilAllIsPressed);
    Press("gold_100/Card/Buy");
    EXPECT_FALSE(Pack(BuyResourcePack::elixir_100)._button->interactable);
    Store().Open(UI_Store::kResources);
    Press("elixir_100/Card/Buy");
    EXPECT_TRUE(ShowsText("Máy chủ chưa trả lời."));
    relay.SetDelay(0);
    PlayUntil([] { return TextOf("Body/Gold") == WrittenNumber(Player::instanse->maxGold); });
    EXPECT_TRUE(Pack(BuyResourcePack::elixir_100)._button->interactable);
    EXPECT_FALSE(Pack(BuyResourcePack::gold_100)._button->interactable);
}

TEST_F(StorePanel, SellsAShieldAfterAskingAndThenCoolsDown) {
    SignIn({.seeds = {"midgame"}, .login = "hero_99"});
    const int gems = Player::instanse->data.gems;
    Store().Open(UI_Store::kShields);
    RunFrames(2);
    // Answer 1 declines and 0 buys, so the two presses cost 100 gems just once.
    for (const int answer : {1, 0}) {
        Press("ShieldPack2/Card/Buy");
        EXPECT_TRUE(ShowsText("Mua gói khiên bảo vệ?"));
        MessageBox::instance->ButtonClicked(MessageBox::kQuestion, answer);
    }
    Await([] { return ShowsText("Đã mua và kích hoạt khiên bảo vệ thành công."); });
    MessageBox::instance->ButtonClicked(MessageBox::kNotice, 0);
    AwaitSync();
    RunFrames();
    EXPECT_EQ(Player::instanse->data.gems, gems - 100);
    EXPECT_FALSE(Store().shieldPacks[1]->_button->interactable);
    EXPECT_TRUE(Store().shieldPacks[0]->_button->interactable);
    PhotographBoth("store_shields");
}

TEST_F(StorePanel, GemPacksWaitForThePurchaseService) {
    SignIn();
    Receive(RequestsID::BUYGEM, 1, 2);
    EXPECT_TRUE(ShowsText("Đã mua gói thành công.")) << "even while the store is closed";
    MessageBox::Close();
    Store().Open(UI_Store::kGems);
    PhotographBoth("store_gems");
    EXPECT_FALSE(Store().gemPacks[2]->_button->interactable);
    Store().ServiceStarted();
    EXPECT_TRUE(Store().gemPacks[2]->_button->interactable);
    // Pack numbers start at 1, so index 2 gives 3 and an unknown id can give 0.
    EXPECT_EQ(Store().GetGemPackNumber(Store().gemPacks[2]->id), 3);
    EXPECT_EQ(Store().GetGemPackNumber("other"), 0);
}

}  // namespace
}  // namespace Orvessa::Keepwright
