// The overview of a war, and buying more squads for it.
#include "realtime/war/command/squads.hpp"

#include "tests/realtime/war/command/command_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using testing::ElementsAre;

constexpr int kSwords = 0;
constexpr int kArchers = 1;
constexpr int kCatapults = 10;

TEST(WarSquadsTest, KeepOnlyTheLastOverviewButTheGold) {
    WarSquads squads;
    const WarSquadState fighting{.hp = 80, .state = WarSquadState::kFights, .level = 3};
    // Squad 7 is the player's own and carries its state; squad 8 belongs to team 1. Only the own
    // one counts for the kind and for the men alive, 5 and not 14.
    squads.KvReadMini({.squads = {{.at = {10, 10}, .men = 5, .sid = 7, .kind = 4, .own = fighting},
                                  {.at = {11, 10}, .team = 1, .men = 9, .sid = 8, .kind = 2}},
                       .spots = {{12, 10}},
                       .gold = 450});
    EXPECT_EQ(squads.KvUtOf(7), 4);
    EXPECT_EQ(squads.KvUtOf(8), 0) << "an enemy's kind is not told";
    EXPECT_EQ(squads.KvAlive(), 5);
    // The distance must be below the limit: exactly 5 m away is not near, 4.9 m is.
    EXPECT_EQ(squads.KvOwnSquadNear({10, 15}, 5.0f), nullptr);
    EXPECT_EQ(squads.KvOwnSquadNear({10, 14.9f}, 5.0f)->sid, 7);

    // An empty overview removes squads and spots, but one that says nothing of gold leaves the
    // last known amount.
    squads.KvReadMini({});
    EXPECT_TRUE(squads.kvSq.empty() && squads.kvSqMine.empty() && squads.kvSpots.empty());
    EXPECT_EQ(squads.kvGold, 450);
}

class WarTroopShop : public WarCommandTest {};

TEST_F(WarTroopShop, RefusesWhatThePlayerCannotHave) {
    const struct {
        const char* what;
        int gold, squads, cap, kind;
        const char* told;
    } cases[] = {
        {"to the last coin", 200, 23, -1, kSwords, "Mua 6 Đao binh (-200 Vàng) — ra ở cổng làng"},
        {"gold", 199, 24, 1, kSwords, "Không đủ Vàng: cần 200, còn 199"},
        {"squads", 9000, 24, 1, kSwords, "Đã đủ 24 đội — mất bớt đội mới mua thêm được"},
        {"troops", 9000, 2, 12, kSwords, "Quân đã đầy (12/12) — mất bớt lính mới mua thêm được"},
        {"this kind", 9000, 2, 17, kSwords,
         "Chỉ còn chỗ cho 5 lính (12/17) — 6 Đao binh không vừa"},
        {"room for an engine's two", 9000, 2, 14, kCatapults,
         "Mua 2 Xe bắn đá (-600 Vàng) — ra ở cổng làng"},
        {"a building", 9000, 2, 0, kArchers, "Nhà làm Cung thủ đã sập"},
        {"no cap", 9000, 2, 0, kSwords, "Mua 6 Đao binh (-200 Vàng) — ra ở cổng làng"},
    };
    const std::vector<int> trades = {kSwords, kCatapults};
    // Each squad has 6 men, so two make 12. With a cap of 17 there is room for 5 and six swordsmen
    // are refused; with 14 the two of a catapult just fit. A cap of 0 or -1 limits nothing.
    for (const auto& c : cases) {
        WarSquads squads{.kvGold = c.gold, .kvCap = c.cap};
        squads.kvSqMine.assign(c.squads, {.men = 6});
        const WarPurchase purchase = KvBuyUnit(squads, c.kind, {.trades = trades});
        EXPECT_EQ(purchase.told, c.told) << c.what;
        EXPECT_EQ(purchase.made, purchase.told.starts_with("Mua")) << c.what;
        // The price is taken from the player's copy at once, and a refusal must leave it
        // untouched.
        EXPECT_EQ(squads.kvGold, c.gold - (purchase.made ? KV_UNITS[c.kind].cost : 0)) << c.what;
    }
}

TEST_F(WarTroopShop, SaysWhereTroopsAreOnceTheOwnVillageHasFallen) {
    const std::vector<int> trades = {kSwords};
    WarSquads squads{.kvGold = 200};
    EXPECT_EQ(KvBuyUnit(squads, kSwords, {.trades = trades, .isAllys = true}).told,
              "Mua 6 Đao binh (-200 Vàng) — ra ở cổng làng đồng minh gần nhất");
}

TEST_F(WarTroopShop, TakesTheTownsGoldUntilTheWarsIsKnown) {
    const std::vector<int> trades = {kSwords};
    WarSquads squads;
    // No overview has come yet, so the 300 of the town are used, and the 200 spent are taken from
    // them. From then on the squads hold the remaining 100 as the war's gold.
    EXPECT_TRUE(KvBuyUnit(squads, kSwords, {.trades = trades, .townGold = 300}).made);
    EXPECT_EQ(squads.kvGold, 100);
}

TEST_F(WarTroopShop, SellsWhatTheVillageTrains) {
    using enum Data::BuildingID;
    // The kinds come in rising order.
    EXPECT_THAT(KvTradesOf(std::vector{tangkinh, armycamp, townhall, voduong}),
                ElementsAre(4, 7, 8, 13));
    // Thousands are parted by a dot, and the cap is left out while it is unknown.
    EXPECT_EQ(KvBuyTitleText("MUA QUÂN", {.kvSqMine = {{.men = 6}}, .kvGold = 12500, .kvCap = 90}),
              "MUA QUÂN   <size=22><color=#FFFFFF>Vàng 12.500  ·  Quân 6/90</color></size>");
    EXPECT_EQ(KvBuyTitleText("MUA QUÂN", {}),
              "MUA QUÂN   <size=22><color=#FFFFFF>Vàng 0  ·  Quân 0</color></size>");
}

}  // namespace
}  // namespace Orvessa::Keepwright
