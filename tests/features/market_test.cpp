/*
 * Plays the market's screen as a signed-in player against a test server, while a second player or
 * the server's own data supplies the other side of each deal. A press or a model's Send asks the
 * server; the answer replaces that model's state and the widgets follow some frames later, which
 * is why the tests wait for state first and run frames before they read labels. What the player
 * has typed or chosen lives apart in each model's desk, and many tests are about which of the two
 * wins. The models, the last message and the ticker are static, so they are reached without an
 * instance. Some tests hand made-up answers to the client through Receive to show states that are
 * hard to reach by play.
 */
#include "features/market/market.hpp"

#include "core/strings.hpp"
#include "core/verbatim.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/registry.hpp"
#include "features/install.hpp"
#include "features/market/deal_parts.hpp"
#include "features/market/item_cells.hpp"
#include "features/market/rao_ticker.hpp"
#include "screens/hooks.hpp"
#include "server/town/storage.hpp"
#include "services/language/i18n.hpp"
#include "session/requests.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/net/slow_relay.hpp"
#include "tests/support/screens/town_panels_test.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Market = ZARN_Market;

class MarketScreen : public TownPanelsTest {
protected:
    void BuildPanels(Handle<Node>) override {}
    void InstallModules() override {
        TownPanelsTest::InstallModules();
        InstallFeatures();
    }

    // Signing in comes first because FinishMarket looks up the town by the signed-in player's id.
    void SignInWithMarket() {
        SignIn({.seeds = {"trader"}, .login = "hero_99"});
        FinishMarket();
    }
    // Puts a level 1 market straight into the town on the server, with no building time or cost.
    // The cell has to be free in the towns these tests sign in to.
    void FinishMarket() {
        server->Do([](Server::Realm& realm) {
            constexpr Server::Cell kFreeCell{27, 14};
            Server::EditTown(realm, Player::instanse->data.id, [&](Server::Town& town) {
                town.Add(Data::BuildingID::cho, 1, kFreeCell);
            });
        });
    }

    // Opens a tab and waits until it has data to show. On a second opening the old state already
    // satisfies these waits, so it is PassLock's sync that makes sure the new answers are in.
    static void Open(MarketTab tab) {
        Market::Open(tab);
        Await([] { return Market::market.state && Market::trade.state; });
        // Ads and letters have models of their own, which the other tabs do not wait for; on those
        // tabs this condition is true at once.
        Await([tab] { return tab != MarketTab::Ads || Market::rao.state; });
        Await([tab] { return tab != MarketTab::Mail || Market::pm.state; });
        PassLock();
    }
    /// Every answer of the market's locks its buttons for a moment.
    static void PassLock() {
        AwaitSync();  // the server has answered all that was asked before
        // Outlasts the lock, so that a press right after this one is taken.
        RunFor(0.7f);
        RunFrames(2);
    }
    /// Presses a button that deals, and waits for the outcome.
    template <class Model>
    static void Deal(const Model& model, std::string_view button) {
        // Read before the press, so that a quick answer is not missed. The count belongs to the
        // model passed in, while lastOk and lastMessage are shared by the market's models: with
        // the wrong model the wait would not see its outcome.
        const int before = model.results;
        Press(button);
        Await([&] { return model.results != before; });
        EXPECT_TRUE(MarketCounter::lastOk) << button << ": " << MarketCounter::lastMessage;
        PassLock();
    }

    // Brings both players into an open trade. The invitation has to reach a client whose market is
    // still closed, and it is accepted through the model rather than a button; the tab is opened
    // last, when there is a trade to show.
    static void BeginTradeWith(Trader& other) {
        other.Trade(TradeOperation::Invite, std::to_string(Player::instanse->data.id));
        Await([] { return Market::trade.Status() == "incoming"; });
        Market::trade.TradeSend(TradeOperation::Accept);
        Await([] { return Market::trade.Status() == "open"; });
        Open(MarketTab::Trade);
    }

    // These names go into the pictures' names and nowhere else; the tab buttons have their own,
    // such as Tabreq and Tabpm.
    static constexpr std::pair<MarketTab, const char*> kTabs[] = {
        {MarketTab::Buy, "buy"}, {MarketTab::Sell, "sell"}, {MarketTab::Request, "request"},
        {MarketTab::Ads, "ads"}, {MarketTab::Mail, "mail"}, {MarketTab::Trade, "trade"}};
    static void PhotographTabs(const std::string& name) {
        for (const auto& [tab, tabName] : kTabs) {
            Open(tab);
            PhotographBoth("market_" + name + "_" + tabName);
        }
    }
};

// Starts without the market building, so the Sell tab has to say so; the building is then added
// under the same session and the next opening shows the two free places for requests.
TEST_F(MarketScreen, ANewPlayersTabsSayWhatIsMissing) {
    SignIn();
    PhotographTabs("empty");
    Open(MarketTab::Sell);
    EXPECT_THAT(TextOf("MH"), testing::HasSubstr("Chưa có CHỢ"));
    FinishMarket();
    Open(MarketTab::Request);
    EXPECT_EQ(TextOf("MyH"), "CẦU MUA CỦA BẠN (0/2)");
    // The main interface is inactive while the market is open, and closing has to bring it back.
    EXPECT_FALSE(UI_Main::instanse->isActive());
    Press("Page/Close");
    EXPECT_FALSE(Market::IsOpen());
    EXPECT_TRUE(UI_Main::instanse->isActive());
}

TEST_F(MarketScreen, ALivingMarketFillsEveryTab) {
    SignIn({.seeds = {"trader", "clanmate", "stalls"}, .login = "hero_99"});
    PhotographTabs("full");
}

TEST_F(MarketScreen, AnItemSaysInRedWhatItsReaderLacks) {
    SignIn();
    // The player's hall is at level 2 and the slot "nhan" opens at 3, so an item for that slot is
    // out of reach by one level.
    ZarnState state{.townHallLevel = 2};
    state.slots = {{.id = "nhan", .unlockTH = 3}};
    ZARN_SliceClient::state = std::make_shared<const ZarnState>(state);
    // A required level alone brings no red text; levelOk has to be false as well. The third item
    // has the same requirement but fails by its weapon type, so that is the reason it names.
    const std::pair<ZarnItem, const char*> cases[] = {
        {{.slot = "vukhi", .requiredSectLevel = 2}, ""},
        {{.slot = "vukhi", .requiredSectLevel = 2, .levelOk = false}, "phái cấp 2+"},
        {{.slot = "vukhi", .weaponType = "thuong", .compatible = false, .requiredSectLevel = 2},
         "nhánh dùng Thương"},
        {{.slot = "nhan"}, "Nhà Chính cấp 3"},
    };
    // Each case is taken by copy, since the fields that all cards share are filled in below.
    for (auto [item, missing] : cases) {
        item.rarityName = "Xanh";
        item.itemLevel = 4;
        item.serial = "000012";
        // A canvas for each case keeps FindDeep from finding the card of an earlier one.
        const Handle<Node> page = Kit::MakeCanvas("Page", 0)->GetNode();
        ItemCard(page, "Card", item, {0, 0, 420, 90});
        // Built for the empty reason, too, but then left out of the comparison: a fitting item's
        // line ends after its serial.
        const std::string red = fmt::format(" · <color=#FF8073>{}</color>", missing);
        EXPECT_EQ(page->FindDeep("CardId")->Get<Label>()->Text(),
                  "Xanh · cấp 4 · mã 000012" + (*missing == 0 ? "" : red));
    }
    EXPECT_EQ(MisfitNote({.slot = "vukhi"}), "");
    EXPECT_THAT(MisfitNote({.slot = "nhan"}), testing::HasSubstr("Nhà Chính cấp 3"));
}

TEST_F(MarketScreen, GoodsAreBoughtSoldAskedForAndTakenBack) {
    SignInWithMarket();
    // The name contains a markup tag, and the row in the shop has to begin with it letter for
    // letter.
    Trader other(*server, "<size=900>Lan");
    const std::int64_t sword = other.Give("ITEM_KIEM_BLUE");
    other.Market(MarketOperation::List, std::to_string(sword), "bac", "50");
    other.Market(MarketOperation::Request, "ITEM_DAO_BLUE", "bac", "40");

    Open(MarketTab::Buy);
    const std::int64_t silver = Market::market.state->silver;
    EXPECT_THAT(TextOf("VSe0"), testing::StartsWith("<size=900>Lan"));
    Deal(Market::market, "VB0");
    EXPECT_EQ(Market::market.state->silver, silver - 50);
    // The sword keeps its id when it changes hands, so the same number finds it in the buyer's
    // bag.
    EXPECT_NE(MarketGoods::FindInBag(sword), nullptr);
    // What was just bought stays in its row, sold out and with a dead button, instead of vanishing
    // under the pointer.
    EXPECT_EQ(TextOf("VB0"), "HẾT HÀNG");
    EXPECT_FALSE(Showing("VB0")->Get<Button>()->interactable);
    PhotographBoth("market_bought");
    ZarnMarketState endless = *Market::market.state;
    // Without this the copied answer would bring the purchase's outcome a second time.
    endless.hasResult = false;
    endless.view[0].expiresSec = 0;  // a server's own goods may never run out
    Receive(RequestsID::MARKET, 0, endless);
    RunFrames(2);
    // With expiresSec at 0 the row is for sale, so zero must not be read as time that has run out.
    EXPECT_EQ(TextOf("VB0"), "MUA");

    Open(MarketTab::Sell);
    // Chooses by id and not by a row's button, because the sword's place in the bag is not known
    // here.
    Market::SelectForSale(sword, 101);
    RunFrames(2);
    // Of the price of 101 the fee takes 4, and 101 - 4 = 97 is what the seller is told he gets.
    EXPECT_THAT(TextOf("STx"), testing::HasSubstr("97 Bạc (phí 4)"));
    PhotographBoth("market_sell_form");
    Deal(Market::market, "SBtn");
    EXPECT_EQ(Market::market.state->mine.size(), 1u);
    // Listed goods leave the bag at once and come back when the listing is withdrawn, which is a
    // deal with an outcome like any other.
    EXPECT_EQ(MarketGoods::FindInBag(sword), nullptr);
    Deal(Market::market, "MB0");
    EXPECT_NE(MarketGoods::FindInBag(sword), nullptr);

    Open(MarketTab::Request);
    Deal(Market::market, "QB0");
    // Choosing a kind comes before posting: RNew sends the request that the desk describes.
    Press("RK0");
    Deal(Market::market, "RNew");
    EXPECT_EQ(Market::market.state->myRequests.size(), 1u);
    PhotographBoth("market_requests");
    Deal(Market::market, "MQB0");
    EXPECT_TRUE(Market::market.state->myRequests.empty());
}

TEST_F(MarketScreen, WhoeverClosesItBeforeTheAnswerReadsTheOutcomeOnceAtHome) {
    SignInWithMarket();
    Open(MarketTab::Sell);
    const int before = Market::market.results;
    Press("B0");
    // Lets the press reach the desk, since the next line reads selItem from it.
    RunFrames(2);
    Market::market.Send(MarketOperation::List, std::to_string(Market::market.desk.selItem), "bac",
                        "50");
    // No frame runs between sending and closing, so the answer is taken in with the market already
    // closed.
    Market::Close();
    Await([=] { return Market::market.results > before; });
    RunFrames(2);
    EXPECT_TRUE(ShowsText(MarketCounter::lastMessage)) << MarketCounter::lastMessage;
    PhotographBoth("market_closed_before_the_answer");
    Open(MarketTab::Sell);
    // The message has been read at home, so the market must not show it again when it reopens.
    EXPECT_EQ(TextOf("Msg"), "");
}

TEST_F(MarketScreen, EachThingThatIsChosenBringsItsOwnPriceInSilver) {
    SignInWithMarket();
    Trader other(*server, "Lan");
    // The offered piece gives the conversation a button, MMo0, that puts this kind into the
    // player's own offer form.
    other.Mail(MailOperation::Have, std::to_string(Player::instanse->data.id),
               std::to_string(other.Give("ITEM_TINH_THIET_1")));
    Open(MarketTab::Sell);
    Market::market.desk.sellCur = "knb";
    Press("B0");
    EXPECT_EQ(Market::market.desk.sellCur, "bac");

    // Each form is first set to 4500 in "knb" and then something is chosen in it, so a form that
    // fails to take over the new price still shows these values. It runs twice, hence the
    // resetting.
    const auto chooseAll = [&] {
        Open(MarketTab::Request);
        Market::market.desk.reqCur = "knb";
        Market::market.desk.reqPrice = 4500;
        Press("RK0");
        Open(MarketTab::Ads);
        Market::rao.desk.Write("mua");
        Market::rao.desk.rCur = "knb";
        Market::rao.desk.rPrice = 4500;
        // The desk was written to directly, so the form has to be built anew before FC0 can be
        // pressed.
        Market::Rebuild();
        RunFrames(2);
        Press("FC0");
        Market::OpenThread(other.Account(), {}, 4500, "knb");
        Await([] { return Market::pm.state && Market::pm.state->partner > 0; });
        RunFrames(2);
        Press("MMo0");
    };
    chooseAll();
    const auto priceOf = [](std::string_view key) { return Market::market.FindKind(key)->price; };
    EXPECT_EQ(Market::market.desk.reqCur, "bac");
    EXPECT_EQ(Market::market.desk.reqPrice, priceOf(Market::market.desk.reqKey));
    EXPECT_EQ(Market::rao.desk.rCur, "bac");
    EXPECT_EQ(Market::rao.desk.rPrice, priceOf(Market::rao.desk.rKey));
    EXPECT_EQ(Market::pm.desk.ofCur, "bac");
    EXPECT_EQ(Market::pm.desk.ofPrice, priceOf("ITEM_TINH_THIET_1"));

    // A kind without a price has nothing to bring, so in the second round all three forms must
    // keep 4500 "knb".
    for (ZarnCatalogEntry& kind : Market::market.state->catalog) {
        kind.price = 0;  // as from servers that name none
    }
    chooseAll();
    for (const auto& [currency, price] :
         {std::pair(Market::market.desk.reqCur, Market::market.desk.reqPrice),
          std::pair(Market::rao.desk.rCur, Market::rao.desk.rPrice),
          std::pair(Market::pm.desk.ofCur, Market::pm.desk.ofPrice)}) {
        EXPECT_EQ(currency, "knb");
        EXPECT_EQ(price, 4500);
    }
}

TEST_F(MarketScreen, ABuyerIsOfferedThePlainestPiece) {
    constexpr const char* kSword = "ITEM_KIEM_BLUE";
    SignInWithMarket();
    Trader other(*server, "Lan");
    other.Board(AdsOperation::Post, fmt::format("mua:{}", kSword), "bac:50", "0:0");
    // Each gift below overwrites this id, so it ends as that of the last piece: plus 0 and roll 5.
    std::int64_t plainest = 0;
    server->Do([&](Server::Realm& realm) {
        const std::int64_t player = Player::instanse->data.id;
        Server::EditHero(realm, player, [&](Server::Hero& hero) {
            std::erase_if(hero.items, [](const auto& item) { return item.key == kSword; });
            // The lowest roll, 1, belongs to the piece at plus 6, so the plus has to count before
            // the roll; among the two at plus 0, the 5 beats the 9.
            for (const auto& [plus, roll] : {std::pair(6, 1), std::pair(0, 9), std::pair(0, 5)}) {
                plainest = hero.Give(kSword).id;
                hero.FindItem(plainest)->plus = plus;
                hero.FindItem(plainest)->roll = roll;
            }
        });
    });
    // The bag was changed on the server directly, and the client learns of it by asking.
    ZARN_SliceClient::RequestState();
    Await([&] { return MarketGoods::FindInBag(plainest) != nullptr; });
    Open(MarketTab::Ads);
    Press("PH0");
    Await([] { return Market::pm.state && !Market::pm.state->messages.empty(); });
    EXPECT_EQ(Market::pm.state->messages.back().itemId, plainest);
}

TEST_F(MarketScreen, EachPressOfAStepCountsHoweverFastTheyCome) {
    SignIn();
    Open(MarketTab::Request);
    const std::int64_t before = Market::market.desk.reqPrice;
    const Vec2 step = CenterOf(Showing("RPp1"));
    // Two whole clicks go in before a frame runs. A step is worth 10, so both count if the price
    // rises by 20; one press per frame would give 10.
    for (const bool down : {true, false, true, false}) {
        Input::Inject(MouseButtonEvent{.down = down, .position = step});
    }
    RunFrames(2);
    EXPECT_EQ(Market::market.desk.reqPrice, before + 20);
    EXPECT_EQ(TextOf("RPVT"), std::to_string(before + 20));
}

TEST_F(MarketScreen, TwoPlayersTradeFaceToFace) {
    SignInWithMarket();
    Trader other(*server, "Lan");
    const std::int64_t ring = other.Give("ITEM_RING_BLUE");
    other.Arrange([](Server::Town& town) { town.stock.gems += 3; });  // earned
    other.Trade(TradeOperation::Invite, std::to_string(Player::instanse->data.id));
    // The invitation has to be noticed with the market closed.
    Await([] { return ShowsText("mời bạn GIAO DỊCH"); });  // a toast, over the town
    Open(MarketTab::Trade);
    PhotographBoth("market_trade_incoming");
    Press("TIa");
    Await([] { return Market::trade.Status() == "open"; });

    other.Trade(TradeOperation::Offer, std::to_string(ring), "3", "4");
    Open(MarketTab::Trade);
    // Read before P0 is pressed, because P0 stands for the first thing in the bag.
    const std::int64_t given = MarketGoods::Bag().front().id;
    Press("P0");
    RunFrames(2);
    Press("TBp1");
    RunFrames(2);
    Press("TUp");
    // TBp1 has put up 10 for this side and the other's offer ends with 4, so both offers are in
    // before the trade goes on.
    Await([] { return Market::trade.state->myBac == 10 && Market::trade.state->theirBac == 4; });
    RunFrames(2);
    PhotographBoth("market_trade_open");

    // The offer on its way holds 10 while the desk already says 11. Lock has to bring the newer
    // amount along, or the player would lock a sum he no longer sees.
    Market::trade.SendOffer();  // and before that is answered, something is added and locked
    ++Market::trade.desk.trBac;
    Market::trade.Lock();
    Await([] { return Market::trade.state->myLocked; });
    EXPECT_EQ(Market::trade.state->myBac, 11);
    // A "0" with the same operation opens the lock again.
    Market::trade.TradeSend(TradeOperation::Lock, "0");
    Await([] { return !Market::trade.state->myLocked; });
    PassLock();

    Press("TBp0");  // typed, but not put up
    RunFrames(2);
    Press("TLock");
    Await([] { return Market::trade.state->myLocked; });
    EXPECT_EQ(Market::trade.state->myBac, 12);
    other.Trade(TradeOperation::Lock, "1");
    // The countdown starts when both sides are locked, and from then on the bag's buttons are
    // gone, so nothing can be swapped before the confirmation.
    PlayUntil([] { return Market::trade.state->countdown > 0; });
    RunFrames(2);
    EXPECT_EQ(TextOf("TConf"), "XÁC NHẬN (5)");
    EXPECT_FALSE(Showing("P0"));
    // Moves the server's clock past the five seconds on the button instead of waiting them out.
    server->SkipSeconds(6);
    PlayUntil([] { return Market::trade.state->countdown <= 0; });
    RunFrames(2);
    Press("TConf");
    Await([] { return Market::trade.state->myConfirmed; });
    other.Trade(TradeOperation::Confirm);
    // The trade's status goes empty when it is over, which may come before the new bag does; hence
    // a second wait for the ring.
    PlayUntil([] { return Market::trade.Status().empty(); });
    PlayUntil([&] { return MarketGoods::FindInBag(ring) != nullptr; });
    EXPECT_EQ(MarketGoods::FindInBag(given), nullptr);
    // The desk must not carry this offer into the next trade.
    EXPECT_TRUE(Market::trade.desk.IsOfferEmpty());
}

TEST_F(MarketScreen, APressThatComesAsATradeIsLockedDoesNotUnlockItAgain) {
    // Stands between client and server so that answers can be held up; it comes before the
    // sign-in, which needs its port.
    SlowRelay relay([this] { return server->Port(); });
    SignIn({.seeds = {"trader"}, .login = "hero_99", .relayPort = relay.Port()});
    FinishMarket();
    Trader other(*server, "Lan");
    BeginTradeWith(other);
    Press("TBp0");
    RunFrames(2);

    // The delay starts after the trade is set up, so it holds up the lock alone.
    relay.SetDelay(1);
    Press("TLock");
    PlayUntil([] { return Market::trade.state->myLocked; });
    RunFrames(2);
    // The player pressed to lock, but by now the same button would unlock. A press this soon after
    // the answer has to be ignored.
    Press("TLock");
    relay.SetDelay(0);
    // Gives a wrongly sent unlock time to reach the server and come back, so that the checks below
    // would see it.
    RunFor(3);
    AwaitSync();
    EXPECT_TRUE(Market::trade.state->myLocked);
    EXPECT_EQ(Market::trade.state->myBac, 1);
}

TEST_F(MarketScreen, AnOutcomeStaysUntilTheNextOneOrAnotherTab) {
    SignInWithMarket();
    Trader other(*server, "Lan");
    Open(MarketTab::Trade);
    Market::trade.TradeSend(TradeOperation::Invite, other.Id());
    Await([] { return Market::trade.Status() == "invited"; });
    Market::trade.TradeSend(TradeOperation::Cancel);
    Await([] { return Market::trade.Status().empty(); });
    Market::trade.TradeSend(TradeOperation::Invite, other.Id());
    Await([] { return Strings::Contains(MarketCounter::lastMessage, "chưa nhận lời mời"); });
    // Other answers may come in these nine seconds, and they must not wipe the message; changing
    // the tab does.
    RunFor(9);
    EXPECT_THAT(TextOf("Msg"), testing::HasSubstr("chưa nhận lời mời"));
    Press("Tabbuy");
    RunFrames(2);
    EXPECT_EQ(TextOf("Msg"), "");
}

TEST_F(MarketScreen, AComputerTraderSaysWhatALockedOfferLacks) {
    SignIn({.seeds = {"trader", "stalls"}, .login = "hero_99"});
    Open(MarketTab::Trade);
    PlayUntil([] { return bool(Showing("OB0")); });
    Press("OB0");
    PlayUntil([] { return Market::trade.state && !Market::trade.state->theirItems.empty(); });
    RunFrames(2);
    Press("TBp0");
    RunFrames(2);
    // Emptied so that the wait below is met by this lock's answer and not by an older message.
    MarketCounter::lastMessage.clear();
    Press("TLock");
    PlayUntil([] { return Strings::Contains(MarketCounter::lastMessage, "Hãy đưa thêm"); });
    // One silver is too little for him: the offer stays as it was, but the lock is taken off.
    EXPECT_EQ(Market::trade.state->myBac, 1);
    EXPECT_FALSE(Market::trade.state->myLocked) << "he can add to it at once";
    PhotographBoth("market_trader");
}

TEST_F(MarketScreen, AnOfferCanBeTakenBackAndLosesWhatLeavesTheBag) {
    SignInWithMarket();
    Trader other(*server, "Lan");
    BeginTradeWith(other);
    const std::int64_t item = MarketGoods::Bag().front().id;
    Press("P0");
    RunFrames(2);
    Press("TUp");
    Await([] { return Market::trade.state->myItems.size() == 1; });
    RunFrames(2);
    // A second press takes the item off the desk, while the server's state still lists it because
    // no new offer was sent. Opening the tab brings that state in again, and it must not refill
    // the desk.
    Press("P0");
    Open(MarketTab::Trade);  // the server still has the offer
    EXPECT_TRUE(Market::trade.desk.IsOfferEmpty());

    Press("P0");
    EXPECT_TRUE(Market::trade.desk.Holds(item));
    // An item can leave the bag by another way while it lies on the desk; the offer then has to
    // drop it, as it could not be handed over.
    Market::market.Send(MarketOperation::List, std::to_string(item), "bac", "50");
    Await([item] { return MarketGoods::FindInBag(item) == nullptr; });
    EXPECT_TRUE(Market::trade.desk.IsOfferEmpty());
}

TEST_F(MarketScreen, AServerMayListAnOfferInItsOwnOrderAndHoldItOutsideTheBag) {
    SignInWithMarket();
    Trader other(*server, "Lan");
    BeginTradeWith(other);
    // Pressed in this order so that the desk's order differs from the bag's.
    Press("P1");
    RunFrames(2);
    Press("P0");
    RunFrames(2);
    // A copy, since the live desk is compared with it after the two answers.
    const TradeDesk desk = Market::trade.desk;
    ASSERT_EQ(desk.trItems.size(), 2u);

    ZarnTradeState shown = *Market::trade.state;
    shown.myItems = {{.id = desk.trItems[1]}, {.id = desk.trItems[0]}};
    // The offer has to come before the smaller bag: an item that is in neither would be dropped
    // from the desk, as in the test before this one.
    Receive(RequestsID::TRADE, 0, shown);
    ZarnState bag = *ZARN_SliceClient::state;
    std::erase_if(bag.items, [&](const ZarnItem& item) { return desk.Holds(item.id); });
    Receive(RequestsID::STATE, bag);
    EXPECT_EQ(Market::trade.desk, desk);
    // The desk matches what the client was shown, so Lock sends no offer. The real server has
    // never heard of one, and its empty list proves that none went out.
    Market::trade.Lock();
    Await([] { return Market::trade.state->myLocked; });
    EXPECT_TRUE(Market::trade.state->myItems.empty()) << "the offer was up, and not to be sent";
}

TEST_F(MarketScreen, AClanMateGetsAGift) {
    SignIn({.seeds = {"trader", "clanmate"}, .login = "hero_99"});
    Open(MarketTab::Trade);
    Press("CG0");
    RunFrames(2);
    // A gift needs both a receiver and a thing; with CG0 alone the button stays dead.
    EXPECT_FALSE(Showing("GSend")->Get<Button>()->interactable);
    const std::int64_t given = MarketGoods::Bag().front().id;
    Press("G0");
    RunFrames(2);
    PhotographBoth("market_gift");
    Deal(Market::trade, "GSend");
    EXPECT_EQ(MarketGoods::FindInBag(given), nullptr);
}

TEST_F(MarketScreen, ALargeClanIsListedWhole) {
    SignInWithMarket();
    Open(MarketTab::Trade);
    ZarnTradeState state = *Market::trade.state;
    // Thirty rows are numbered from 0, so number 29 in each list shows that none was cut off.
    state.clanMates.assign(30, {.acc = 5, .name = "Lan"});
    state.online.assign(30, {.acc = 6, .name = "Mai", .on = true});
    Receive(RequestsID::TRADE, TradeOperation::State, state);
    RunFrames(2);
    EXPECT_TRUE(Showing("CG29") && Showing("OB29"));
    PhotographBoth("market_large_clan");
}

TEST_F(MarketScreen, WhatThePlayerHasAskedForIsListedWhole) {
    SignInWithMarket();
    Open(MarketTab::Sell);
    ZarnMarketState state = *Market::market.state;
    state.mine.assign(14, {.id = 7, .price = 50});
    state.myRequests.assign(5, {.id = 8, .price = 50});
    Receive(RequestsID::MARKET, 0, state);
    RunFrames(2);
    EXPECT_TRUE(Showing("MB13"));
    // Pressed instead of using Open, which would ask the server and replace the made-up state;
    // these tabs ask for nothing on their own.
    Press("Tabreq");
    RunFrames(2);
    EXPECT_TRUE(Showing("MQB4"));

    Open(MarketTab::Ads);
    Market::rao.desk.Write("mua");
    Market::rao.desk.raoCat = "vukhi";
    Market::Rebuild();
    RunFrames(2);
    const auto weapons = Market::market.KindsOf("vukhi").size();
    // The buttons count from 0, so the last weapon is at the number of kinds less one.
    EXPECT_TRUE(Showing("FC" + std::to_string(weapons - 1))) << "and so is what he can ask for";
}

TEST_F(MarketScreen, LettersThatCameMeanwhileAreToldAtTheSignIn) {
    SignInWithMarket();
    const Trader sender(*server, "Lan");
    // Written straight into the database, so the running client hears nothing of them until it
    // signs in again.
    server->Do([&](Server::Realm& realm) {
        for (int letter = 0; letter < 3; ++letter) {
            realm.db.Run(R"(INSERT INTO messages (sender, receiver, kind, text, offer, sent)
                            VALUES (?, ?, 0, 'Chào bạn!', 0, 0))",
                         sender.Account(), Player::instanse->data.id);
        }
    });
    Requests::Auth();
    Await([] { return ShowsText("[THƯ] 3 thư chưa đọc"); });
    EXPECT_EQ(HeroHooks::marketCalls(), "3") << "for the mark on the market's button";
    Open(MarketTab::Buy);
    EXPECT_EQ(TextOf("Tabpm"), "THƯ (3)");
    PhotographBoth("market_waiting_letters");
}

TEST_F(MarketScreen, TheTabsOfGoodsAskForNothing) {
    SignInWithMarket();
    Open(MarketTab::Buy);
    constexpr std::int64_t kMark = -7;  // which any answer would replace
    // The marks are set in the client's state alone, so they last as long as no answer comes in.
    Market::market.state->silver = kMark;
    Market::trade.state->walletBac = kMark;
    for (const char* tab : {"Tabsell", "Tabreq", "Tabbuy"}) {
        Press(tab);
        // Sixteen seconds on each tab leave room for a request that repeats by itself, and the
        // sync after the loop for its answer.
        RunFor(16);
    }
    AwaitSync();
    EXPECT_EQ(Market::market.state->silver, kMark);
    EXPECT_EQ(Market::trade.state->walletBac, kMark);
    EXPECT_FALSE(Market::rao.state || Market::pm.state);
}

TEST_F(MarketScreen, AnAdLeadsToAnOfferAndTheDeal) {
    SignInWithMarket();
    Trader other(*server, "Lan");
    const std::int64_t sword = other.Give("ITEM_KIEM_BLUE");
    other.Board(AdsOperation::Post, "ban:" + std::to_string(sword), "bac:50", "2:0");
    PlayUntil([] { return ZARN_RaoTicker::shown > 0; });
    Photograph("market_ticker_over_home");

    Open(MarketTab::Ads);
    Deal(Market::rao, "PW0");
    EXPECT_TRUE(Market::rao.Watches("ITEM_KIEM_BLUE"));
    // The player looks at the third page as the answer to his watching arrives with the first.
    // That outcome must not turn his page; a later answer of the board does, once it finds no such
    // page.
    Market::rao.desk.raoPage = 2;
    ZarnRaoState watched = *Market::rao.state;  // with the first page
    watched.hasResult = watched.ok = true;
    Receive(RequestsID::RAO, AdsOperation::Watch, watched);
    EXPECT_EQ(Market::rao.desk.raoPage, 2) << "the player stays where he was";
    Await([] { return Market::rao.desk.raoPage == 0; });  // the board has no such page
    Press("PO0");
    Await([] { return Market::pm.state && Market::pm.state->partner > 0; });
    RunFrames(2);
    PhotographBoth("market_offer_form");
    Deal(Market::pm, "NGo");
    // The offer's money is set aside while it waits; after the deal the line must no longer say
    // so.
    EXPECT_THAT(TextOf("OT0"), testing::HasSubstr("tiền đã ký gửi"));
    Deal(Market::pm, "Ph2");
    other.Mail(MailOperation::Have, std::to_string(Player::instanse->data.id),
               std::to_string(other.Give("ITEM_RING_BLUE")));
    PlayUntil([] { return ShowsText("TRẢ GIÁ"); });
    PhotographBoth("market_conversation");
    for (int letter = 0; letter < 9; ++letter) {
        other.Mail(MailOperation::Phrase, std::to_string(Player::instanse->data.id), "1");
    }
    // More than nine have to be there before the list can show that it leaves out the older ones:
    // MM0 to MM8 exist, MM9 does not.
    PlayUntil([] { return Market::pm.state->messages.size() > 9; });
    RunFrames(2);
    EXPECT_TRUE(Showing("MM8") && !Showing("MM9")) << "the last nine";

    // The other player opens the conversation to learn the offer's id, which accepting needs.
    const auto thread = other.Mail(MailOperation::Open, std::to_string(Player::instanse->data.id));
    EXPECT_TRUE(other.Mail(MailOperation::Accept, std::to_string(thread.offers.at(0).id)).ok);
    PlayUntil([&] { return MarketGoods::FindInBag(sword) != nullptr; });
    PlayUntil([] { return Strings::Contains(TextOf("OT0"), "ĐÃ ĐỒNG Ý"); });
    EXPECT_THAT(TextOf("OT0"), testing::Not(testing::HasSubstr("ký gửi")));
}

TEST_F(MarketScreen, TheWaitForTheNextAdRunsDownBetweenTheAnswers) {
    SignInWithMarket();
    Open(MarketTab::Ads);
    Market::rao.desk.Write("ban");
    Market::rao.desk.rItem = MarketGoods::Bag().front().id;
    Market::Rebuild();
    RunFrames(2);
    Deal(Market::rao, "FGo");
    // The server's figure stays as it came; Waits takes off the time passed since, so after three
    // seconds it is lower by more than one.
    const int told = Market::rao.state->cooldownLeft;
    RunFor(3);
    EXPECT_EQ(Market::rao.state->cooldownLeft, told) << "nothing was asked meanwhile";
    EXPECT_LT(Market::rao.Waits().any, told - 1);
    EXPECT_EQ(TextOf("FGo"), fmt::format("CHỜ {} GIÂY", Market::rao.Waits().any));
}

TEST_F(MarketScreen, TheTickerStaysOffTheTownsOpenPanels) {
    SignInWithMarket();
    ZARN_RaoTicker::Show("Lan rao bán Kiếm", /*featured=*/false);
    const auto runsWith = [](Stage::Panel panel, bool isOpen) {
        Stage::SetOpen(panel, isOpen);
        RunFrames(2);
        return bool(Node::FindActive("~ZARN_RaoTickerCanvas"));
    };
    // Closed, open, closed: the last step shows that the ticker comes back and was not just
    // removed for good.
    for (const auto panel : {Stage::Panel::Settings, Stage::Panel::Other}) {
        EXPECT_TRUE(runsWith(panel, false));
        EXPECT_FALSE(runsWith(panel, true));
        EXPECT_TRUE(runsWith(panel, false));
    }
}

TEST_F(MarketScreen, TheTickerTranslatesNoPlayersName) {
    SignInWithMarket();
    ZARN_I18N::Set("en");
    // The name is marked to be kept as it is while the words around it are translated.
    ZARN_RaoTicker::Show(Verbatim("Thầy Đồ Nghệ") + " rao bán Kiếm", /*featured=*/false);
    RunFrames(2);
    EXPECT_TRUE(ShowsText("Thầy Đồ Nghệ sells"));
    ZARN_I18N::Set("vi");
    RunFrames(2);
    EXPECT_TRUE(ShowsText("rao bán Kiếm")) << "the running line changes its language, too";
}

TEST_F(MarketScreen, TypedTextSurvivesRebuildsThatLeaveNothingBehind) {
    SignIn({.seeds = {"trader", "stalls"}, .login = "hero_99"});
    ZARN_RaoTicker::Show("Lan rao bán Kiếm", /*featured=*/false);  // it is built for its first line
    Open(MarketTab::Ads);
    Press("~KeepSearch");
    Input::Inject(TextEvent{"đao"});
    RunFrames(2);
    // Counts inactive widgets as well, so hidden leftovers of a rebuild are found too.
    const auto widgets = [] { return FindAll<LayoutRect>(Inactive::Include).size(); };
    const std::size_t before = widgets();
    for (int i = 0; i < 200; ++i) {
        Market::Rebuild();
        RunFrames();
    }
    EXPECT_EQ(widgets(), before);
    EXPECT_EQ(Market::I->search.Text(), "đao");
    EXPECT_TRUE(Market::I->search.IsFocused());
}

TEST_F(MarketScreen, TheNextAccountSeesNothingOfTheLast) {
    SignInWithMarket();
    Open(MarketTab::Mail);
    // Values other than the initial ones, so that the change of account has something to clear.
    Market::market.desk.selItem = 7;
    Market::pm.desk.pmUnread = 2;
    SessionEvents::accountChanged.Raise();
    EXPECT_FALSE(Market::market.state || Market::trade.state || Market::pm.state);
    EXPECT_EQ(Market::market.desk.selItem, 0);
    EXPECT_EQ(Market::pm.desk.pmUnread, 0);
    EXPECT_EQ(MarketCounter::silver, 0);
}

// Seconds are cut off, not rounded, and time already past reads as zero. 25 * 3600 + 61 seconds
// give 25 hours and 1 minute: the hours do not turn into days.
TEST(MarketWordsTest, TellTheTimeLeft) {
    const struct {
        int seconds;
        const char* text;
    } cases[] = {{-5, "0 phút"},
                 {59, "0 phút"},
                 {3599, "59 phút"},
                 {3600, "1 giờ 0 phút"},
                 {25 * 3600 + 61, "25 giờ 1 phút"}};
    for (const auto& each : cases) {
        EXPECT_EQ(MarketWords::Time2(each.seconds), each.text);
    }
}

}  // namespace
}  // namespace Orvessa::Testing
