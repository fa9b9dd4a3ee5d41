/*
 * Checks the rules by which stones, wash stones, charms and gear are laid into the forge, without
 * a page or a server. The forge reads two sources that the fixture fills: st, with the tables and
 * the counts in stock, and owned, a shared snapshot of the bag. Put decides by the current mode
 * what an item may do and returns a text for the player, empty when there is nothing to say. Tests
 * change st in place, but replace the bag as a whole through Own.
 */
#include "features/forge/forge_staging.hpp"

#include <gmock/gmock.h>

namespace Orvessa::Keepwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr std::int64_t kSword = 1;

/// Of level 1 to 10 there are twenty stones each, and of every tier nine wash stones.
class ForgeStagingTest : public testing::Test {
protected:
    ForgeStagingTest() {
        // The tables have twelve rows, found by the present plus of the item: row 0 is for going
        // from +0 to +1, and row 11 is the last.
        ZarnForgeState tables;
        tables.needPts.assign(12, 40);
        tables.maxRate.assign(12, 70);
        tables.minStone.assign(12, 1);
        tables.luck = {{.id = kSword, .luck = 5}};
        ZarnState bag;
        bag.items = {Gear(kSword, "tim", "A;B;ELEM:3")};
        bag.items.front().affixText = {"Công +5", "Né +1", "Máu +9", "Hệ Thuỷ"};
        // The count goes into the tables alone. The bag entry carries no count and only gives Put
        // an item with the right key.
        const auto add = [&](std::string_view prefix, int level, int count,
                             std::vector<ZarnForgeRow>& rows) {
            rows.push_back({.lv = level, .count = count});
            bag.items.push_back({.id = 100 + level + std::ssize(bag.items),
                                 .key = fmt::format("{}{}", prefix, level),
                                 .kind = "material"});
        };
        for (int level = 1; level <= kTopStoneLevel; ++level) {
            add(kForgeStonePrefix, level, 20, tables.stones);
        }
        for (int tier = 1; tier <= kTopWashTier; ++tier) {
            add(kWashStonePrefix, tier, 9, tables.tay);
        }
        bag.items.push_back({.id = 99, .key = std::string(kCharmKey), .kind = "material"});
        forge.st = tables;
        Own(bag);
    }

    static ZarnItem Gear(std::int64_t id, std::string rarity, std::string affix = "") {
        return {.id = id, .name = "Kiếm", .rarity = rarity, .rarityName = "Tím", .affix = affix};
    }
    void Own(const ZarnState& bag) { forge.owned = std::make_shared<const ZarnState>(bag); }
    // The snapshot is const and may be shared, so a copy is changed and put in its place. The gear
    // must stay the first item of the bag.
    void SetPlus(int plus) {
        ZarnState bag = *forge.owned;
        bag.items.front().plus = plus;
        Own(bag);
    }

    std::string Put(std::string_view key, int slot = -1) {
        for (const ZarnItem& item : forge.owned->items) {
            if (item.key == key) {
                return forge.Put(item, slot);
            }
        }
        // A key that is not in the bag is a mistake in the test, and must not pass for an answer
        // of the forge.
        throw std::invalid_argument(std::string(key));
    }
    std::string PutStone(int level, int slot = -1) {
        return Put(fmt::format("{}{}", kForgeStonePrefix, level), slot);
    }
    std::string PutWashStone(int tier) { return Put(fmt::format("{}{}", kWashStonePrefix, tier)); }

    ForgeStaging forge;
};

TEST_F(ForgeStagingTest, WhatIsNoGearDoesNotCountAsTheItemInTheForge) {
    // 99 is the charm, which is in the bag but is no gear.
    forge.sel = 99;
    EXPECT_EQ(PutStone(1), "Bỏ trang bị vào lò trước.");
}

TEST_F(ForgeStagingTest, OneTapAddsAsManyStonesAsTheFullRateNeeds) {
    EXPECT_EQ(PutStone(2), "Bỏ trang bị vào lò trước.");
    forge.Put(*forge.Find(kSword), -1);
    PutStone(2, 3);
    EXPECT_EQ(forge.slotN[3], 10) << "ten of four points each make forty";
    forge.RemoveStone(3);
    // Slot 0 is asked for, but nine stones of this level still lie in slot 3, so the tenth joins
    // them there.
    PutStone(2, 0);
    EXPECT_EQ(forge.StonesText(), "2:10") << "the level keeps to its slot";
    forge.TakeOut(3);
    EXPECT_EQ(forge.StonesText(), "");

    // With a million points wanted, the twenty stones in stock are the limit for each tap. The
    // levels go in out of order to show that StonesText sorts them by level and not by slot.
    forge.st->needPts[0] = 1'000'000;
    for (const int level : {4, 1, 3, 2, 5, 6}) {
        PutStone(level);
    }
    EXPECT_EQ(forge.StonesText(), "1:20,2:20,3:20,4:20,5:20,6:20");
    EXPECT_EQ(PutStone(7), "Lò đã đủ 6 ô Tinh Thiết.");
    EXPECT_EQ(PutStone(3), "Đã bỏ hết Tinh Thiết cấp 3.");
    // AddStone takes a slot, not a level: slot 2 got the third stone of the loop, which is of
    // level 3.
    EXPECT_EQ(forge.AddStone(2), "Đã bỏ hết Tinh Thiết cấp 3.");
}

TEST_F(ForgeStagingTest, StonesThatWouldAddNothingStayOut) {
    constexpr const char* kEnough = "Đã đủ Tinh Thiết cho lần ép này.";
    forge.sel = kSword;
    PutStone(2);
    // Nine stones of four points make 36, so four points are missing. One stone of level 3 covers
    // them, and after it not even a single point is wanted.
    forge.RemoveStone(0);
    EXPECT_EQ(PutStone(3), "") << "the last stone may be worth more than is missing";
    EXPECT_EQ(PutStone(1), kEnough);
    EXPECT_EQ(forge.AddStone(0), kEnough);
    EXPECT_EQ(forge.StonesText(), "2:9,3:1");

    forge.ClearStones();
    // Ten stones give 40 of 41 points, about 97 percent, and 5 of luck would lift that past 100.
    // An eleventh stone goes in all the same.
    forge.st->needPts[0] = 41;
    forge.st->maxRate[0] = 100;
    PutStone(2);
    EXPECT_EQ(forge.StonesText(), "2:11") << "part of a stone is a stone, whatever the luck";
}

TEST_F(ForgeStagingTest, TheOddsFollowThePointsAndTheTables) {
    const ZarnItem& sword = *forge.Find(kSword);
    forge.sel = kSword;
    EXPECT_EQ(forge.Rate(sword).rate, 0) << "luck alone forges nothing";
    // Set by hand, since Put could not lay thirty: only twenty of level 1 are in stock. 30 of 40
    // points make 52.5, luck makes it 57.5, and the fraction is dropped.
    forge.slotLv[0] = 1;
    forge.slotN[0] = 30;
    EXPECT_EQ(forge.Rate(sword).rate, 57) << "three quarters of 70, and 5 of luck";

    // What the tables lack cannot be staged, however the item came to it.
    forge.ClearStones();
    // -1 lies before the first row of the tables, 12 just behind the last and 99 far behind it.
    // None may be used as an index.
    for (const int plus : {-1, 12, 99}) {
        SetPlus(plus);
        EXPECT_EQ(PutStone(2), plus < 0 ? "" : "Đã đạt tối đa +11 (đồ Tím).");
        // Found again, because SetPlus has replaced the bag.
        EXPECT_EQ(forge.Rate(*forge.Find(kSword)).rate, 0);
        EXPECT_EQ(forge.StonesText(), "");
    }
    SetPlus(11);
    EXPECT_EQ(PutStone(2), "") << "its kind allows no more, but the forge takes stones";
    forge.ClearStones();
    SetPlus(3);
    forge.st->minStone[3] = 2;
    EXPECT_EQ(PutStone(1), "Lên +4 cần Tinh Thiết từ cấp 2 trở lên.");
    // Level 2 is high enough now, but where no points are needed no stone is taken.
    forge.st->needPts[3] = 0;
    PutStone(2);
    EXPECT_EQ(forge.StonesText(), "");
}

TEST_F(ForgeStagingTest, ACharmOnlyGoesWithALevelThatCanBeLost) {
    forge.sel = kSword;
    SetPlus(8);
    // The level is judged before the stock: there is no charm in the tables yet, but the text
    // speaks of the level. From +8 the goal is +9, from +9 it is +10.
    EXPECT_EQ(Put(kCharmKey), "Hộ Phù chỉ dùng khi cường hoá từ +10 trở lên.");
    SetPlus(9);
    EXPECT_THAT(forge.PutCharm(), testing::StartsWith("Bạn không có Hộ Phù."));
    EXPECT_FALSE(forge.useHoPhu);
    // The number in the tables decides, not the charm that has been in the bag from the start.
    forge.st->hoPhu = 1;
    EXPECT_EQ(Put(kCharmKey), "");
    EXPECT_TRUE(forge.useHoPhu);
}

TEST_F(ForgeStagingTest, FourStonesMakeOneOfTheNextLevel) {
    forge.ToggleMerge();
    forge.SetMergeTimes(9);
    PutWashStone(1);
    EXPECT_EQ(forge.MostMergeTimes(), 2) << "nine stones";
    forge.SetMergeTimes(50);
    EXPECT_EQ(forge.mergeTimes, 2);
    // 300 stones would do for 75 merges, but 50 is the most at once.
    forge.st->stones[0].count = 300;
    PutStone(1);
    forge.SetMergeTimes(1000);
    EXPECT_EQ(forge.mergeTimes, 50);
    forge.st->mergeFee = {3};
    forge.st->silver = 20;
    EXPECT_EQ(forge.MostMergeTimes(), 50) << "the server merges as often as it is paid for";
    // Three stones do not make a single merge, yet the number never falls below one. Settle brings
    // the chosen 50 down to it.
    forge.st->stones[0].count = 3;
    forge.Settle();
    EXPECT_EQ(forge.MostMergeTimes(), 1);
    EXPECT_EQ(forge.mergeTimes, 1);
    EXPECT_EQ(PutStone(10), "Tinh Thiết cấp 10 là cấp cao nhất.");
    EXPECT_EQ(PutWashStone(5), "Đá Tẩy Luyện bậc 5 là bậc cao nhất.");
    EXPECT_EQ(forge.Put(*forge.Find(kSword), -1),
              "Chế độ GHÉP chỉ nhận Tinh Thiết và Đá Tẩy Luyện.");
}

TEST_F(ForgeStagingTest, WashingTakesTheLinesAndStonesThatSuitTheItem) {
    EXPECT_EQ(PutWashStone(1), "Đá Tẩy Luyện dùng ở thẻ TẨY LUYỆN.");
    forge.ToggleTay();
    EXPECT_EQ(PutWashStone(2), "Bỏ trang bị vào lò trước.");
    forge.Put(*forge.Find(kSword), -1);
    EXPECT_EQ(PutWashStone(1), "Đồ Tím cần Đá Tẩy Luyện từ bậc 2 trở lên.");
    EXPECT_EQ(PutWashStone(2), "");
    forge.Settle();
    EXPECT_EQ(forge.tayTier, 2);
    EXPECT_EQ(PutStone(1), "Chế độ TẨY LUYỆN chỉ nhận trang bị và Đá Tẩy Luyện.");

    std::erase_if(forge.st->tay, [](const ZarnForgeRow& row) { return row.lv == 2; });
    forge.Settle();
    EXPECT_EQ(forge.tayTier, 2) << "the forge says that they are used up";

    // The affix has three parts and the text four lines. The parts belong to the last three, so
    // the first line is left out, and so is the one that goes with ELEM.
    EXPECT_THAT(ForgeStaging::TayLines(*forge.Find(kSword)), ElementsAre("Né +1", "Máu +9"));
    ZarnItem brief = Gear(2, "xanh", "A;B;C");
    // With fewer lines than parts, the lines there are have to do.
    brief.affixText = {"Công +5"};
    EXPECT_THAT(ForgeStaging::TayLines(brief), ElementsAre("Công +5"));
    EXPECT_THAT(ForgeStaging::TayLines(Gear(3, "xanh")), IsEmpty());
}

TEST_F(ForgeStagingTest, WhoHasNoStoneThatSuitsIsToldWhatIsMissing) {
    const ZarnState bag = *forge.owned;
    const auto keep = [&](std::initializer_list<std::string_view> keys) {
        // Each call starts from the full bag, so a later one can bring back what an earlier one
        // removed.
        ZarnState kept = bag;
        std::erase_if(kept.items, [&](const ZarnItem& item) {
            return item.id != kSword && std::ranges::find(keys, item.key) == keys.end();
        });
        Own(kept);
    };
    forge.sel = kSword;
    forge.st->minStone[0] = 2;
    keep({"ITEM_TINH_THIET_2", "ITEM_TAY_LUYEN_2"});
    EXPECT_EQ(forge.HowToAddStones(), "Kéo Tinh Thiết vào lò trước.");
    EXPECT_EQ(forge.WhyNoWashStone(), "");
    // The tables still list stones of each level; the advice goes by what is in the bag.
    keep({"ITEM_TINH_THIET_1", "ITEM_TAY_LUYEN_1"});
    EXPECT_EQ(forge.HowToAddStones(), "Lên +1 cần Tinh Thiết từ cấp 2 trở lên.");
    EXPECT_EQ(forge.WhyNoWashStone(), "Đồ Tím cần Đá Tẩy Luyện từ bậc 2 trở lên.");
    keep({});
    EXPECT_EQ(forge.HowToAddStones(), ForgeStaging::kNoStones);
    EXPECT_THAT(forge.WhyNoWashStone(), testing::StartsWith("Bạn chưa có Đá Tẩy Luyện."));
}

}  // namespace

}  // namespace Orvessa::Keepwright
