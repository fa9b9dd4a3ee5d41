/*
 * Checks the game's fixed tables against known answers: unlock levels, troop rows, building limits
 * per hall level, progression caps and the release table. The checks read the tables through their
 * public lookups, mostly from small arrays of cases. One lookup also depends on a global, the wall
 * cap from the server, so the test that sets it must put it back to 0 for the tests after it.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "data/building_limits.hpp"
#include "data/progression.hpp"
#include "data/release_table.hpp"
#include "data/troop_tables.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

// Flattens one hall level into "id count/maxLevel " pairs, so that a whole row, its order
// included, is compared as one text. It needs a level whose row has a building list: level 0 has a
// row without one, and value() throws there.
std::string LimitsAt(int level) {
    const BuildingAvailability row = GetTownHallLimits(level).value();
    std::string text;
    for (const BuildingCount& limit : row.buildings.value()) {
        text += fmt::format("{} {}/{} ", limit.id, limit.count, limit.maxLevel);
    }
    return text;
}

TEST(Unlocks, KindsUnlockAtExactlyTheirLevel) {
    const struct {
        UnitID id;
        int barracks, darkBarracks;
    } units[] = {{UnitID::archer, 2, 0},
                 {UnitID::siegeballista, 5, 0},
                 {UnitID::electrotitan, 16, 0},
                 {UnitID::minion, 0, 1}};
    for (const auto& unit : units) {
        EXPECT_TRUE(IsUnitUnlocked(unit.id, unit.barracks, unit.darkBarracks)) << ToString(unit.id);
        // Both levels drop by one, so the building that a unit does not need goes to -1. The
        // archer is asked with (2, 0) and then with (1, -1).
        EXPECT_FALSE(IsUnitUnlocked(unit.id, unit.barracks - 1, unit.darkBarracks - 1))
            << ToString(unit.id);
    }
    for (const UnitID never : {UnitID::chuongmon, UnitID::santac, UnitID::bat, UnitID{-1}}) {
        EXPECT_FALSE(IsUnitUnlocked(never, 99, 99)) << ToString(never);
    }
    EXPECT_TRUE(IsSpellUnlocked(SpellID::freeze, 4, 0));
    // Haste stays locked with 99 barracks and one dark barracks, so the first number cannot make
    // up for the second.
    EXPECT_FALSE(IsSpellUnlocked(SpellID::haste, 99, 1));
    EXPECT_FALSE(IsSpellUnlocked(SpellID::jump, 99, 99));
}

TEST(TroopTables, DefineEveryKindAfterTheHero) {
    for (const UnitID id : EnumValues<UnitID>()) {
        const ZarnSiegeDef* row = ZarnTroopDef(id);
        ASSERT_EQ(row != nullptr, id > UnitID::chuongmon) << ToString(id);
        // A kind without a row passes here, because the assertion above has already settled which
        // kinds may lack one.
        EXPECT_TRUE(!row || (row->id == id && ParseEnum<TargetPriority>(row->targetPriority)));
    }
}

TEST(BuildingLimits, FollowTheProgressionAndFreezeTheRest) {
    EXPECT_TRUE(LimitsAt(1).starts_with(
        "buildershut 5/1 townhall 1/11 cannon 1/1 archertower 1/1 mortor 0/0"));
    EXPECT_EQ(LimitsAt(4),
              "buildershut 5/1 clancastle 1/1 boomb 2/2 townhall 1/11 cannon 2/4 archertower 3/4 "
              "mortor 1/4 wall 125/4 armycamp 2/4 barracks 1/4 laboratory 1/3 voduong 1/4 "
              "tangkinh 1/4 donthu 1/4 cho 1/4 goldmine 4/7 elixirmine 4/7 goldstorage 2/7 "
              "elixirstorage 2/7 ");
    // Past level 11 the limits stop growing, up to 15, the last level with a row. Level 0 still
    // has a row, but without a building list, while 16 and -1 have no row.
    EXPECT_EQ(LimitsAt(15), LimitsAt(11));
    EXPECT_FALSE(GetTownHallLimits(0).value().buildings);
    EXPECT_FALSE(GetTownHallLimits(16) || GetTownHallLimits(-1));
    EXPECT_FALSE(GetBuildingLimits(0, "wall") || GetBuildingLimits(16, "wall") ||
                 GetBuildingLimits(4, "Wall"));
}

TEST(BuildingLimits, TheServersWallCapComesFirstThenTheCandidate) {
    const struct {
        int level, fromServer;
        bool candidate;
        // With no server value, 0, the tables decide: 50 at level 1, or 20 for the candidate. A
        // server value of 120 wins even at level 16, which has no cap of its own, but level 0
        // still gives 0.
        int cap;
    } cases[] = {{1, 0, false, 50},  {15, 0, false, 300},  {16, 0, false, 0}, {1, 0, true, 20},
                 {11, 0, true, 160}, {16, 120, true, 120}, {0, 120, true, 0}};
    for (const auto& c : cases) {
        zarnWallCapFromServer = c.fromServer;
        EXPECT_EQ(ZarnWallCap(c.level, c.candidate), c.cap) << c.level;
    }
    zarnWallCapFromServer = 77;
    EXPECT_EQ(ZarnWallCap(4), 77);
    // The server's cap reaches the lookup of a single building, and there just the wall.
    // LimitsByTable and the whole row of GetTownHallLimits keep the 125 of the table.
    EXPECT_EQ(GetBuildingLimits(4, "wall")->count, 77);
    EXPECT_EQ(LimitsByTable(4, "wall")->count, 125);
    EXPECT_EQ(GetBuildingLimits(4, "cannon")->count, 2);
    EXPECT_NE(LimitsAt(4).find("wall 125/4"), std::string::npos);
    zarnWallCapFromServer = 0;
}

TEST(Progression, CapsClampAtBothEnds) {
    const struct {
        int (*function)(int);
        int argument, value;
    } cases[] = {{ZarnHeroCap, 0, 5},
                 {ZarnHeroCap, 11, 30},
                 {ZarnGateCells, -1, 0},
                 {ZarnGateCells, 3, 6},
                 {ZarnTroopCapForLab, -1, 1},
                 {ZarnTroopCapForLab, 9, 10},
                 {ZarnSkillCapForVoduong, 9, 9},
                 {ZarnLabForTroopLevel, 1, 0},
                 {ZarnLabForTroopLevel, 9, 8},
                 {ZarnLabForTroopLevel, 11, 8},
                 {ZarnVoduongForSkillLevel, 4, 3}};
    for (const auto& c : cases) {
        // The distance from the start of the array is the index of the case, as a function pointer
        // would tell nothing in a failure. It needs c to be a reference: a copy would not lie in
        // the array.
        EXPECT_EQ(c.function(c.argument), c.value) << "case " << &c - cases;
    }
}

TEST(Progression, EveryHallUpgradeCanBeMetWithinTheLimitsBeforeIt) {
    for (const ZarnMhReq& requirement : ZARN_MH_REQ) {
        // A hall on its way to toLevel still has the limits of the level before. An upgrade to 6
        // is thus checked against level 5, since a requirement above that maximum could never be
        // met.
        const auto limit =
            GetBuildingLimits(requirement.toLevel - 1, ToString(requirement.building));
        EXPECT_GE(limit.value().maxLevel, requirement.minLevel) << requirement.toLevel;
    }
    ASSERT_EQ(ZarnMhReqFor(6).size(), 4u);
    EXPECT_EQ(ZarnMhReqFor(6).back().building, BuildingID::voduong);
    EXPECT_TRUE(ZarnMhReqFor(12).empty());
}

TEST(ReleaseTable, MatchesItsFingerprintAndExactIds) {
    EXPECT_EQ(ZarnReleaseTable::Fingerprint(), "aac26ff0080ee000");
    EXPECT_EQ(ZarnReleaseTable::Fingerprint({}), "cbf29ce484222325");
    // The float is compared exactly, since it should be the very constant of the table. An unknown
    // id gives -1, and a change of case or a shortened id counts as unknown.
    EXPECT_EQ(ZarnReleaseTable::Get("SKILL_CB_141"), 1.658f);
    for (const char* unknown : {"", "skill_cb_141", "SKILL_CB_14", "SKILL_ZZ_1"}) {
        EXPECT_EQ(ZarnReleaseTable::Get(unknown), -1.0f) << unknown;
    }
}

}  // namespace

}  // namespace Orvessa::Keepwright::Data
