// Stored battles must play out the same in every build. A change of these hashes breaks every
// replay.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "tests/support/sim/raid.hpp"

namespace Orvessa::Keepwright::Samples {
namespace {

/// The state hash at every 100th frame.
std::string Hashes(Replay& replay) {
    // Every hash is followed by a blank, the last one too, so the expected strings below must end
    // in a blank. Frames after the last multiple of 100 are played but leave no hash.
    std::string hashes;
    while (replay.Step()) {
        if (replay.Played().frameCount % 100 == 0) {
            hashes += fmt::format("{:08x} ", StateHash(replay.Played()));
        }
    }
    return hashes;
}

// Twenty-four hashes, so the replay must pass exactly twenty-four sampled frames; a battle that
// ends earlier or later fails as surely as one that plays out differently.
constexpr std::string_view kPlainRules =
    "87ee2989 93891d0b d4bfc998 0cdf74f4 7aad92c2 6d85ee0f 9f4829ca c7e668c2 "
    "2c746908 a7dc3b45 5aea78cc 62f6a9cf d0d16506 726dd36d 2119fe32 a93cadbc "
    "37639652 fc244224 0e08fade 2446264a 5b54c806 9d00d875 05e5f872 ac9bb2c3 ";
constexpr std::string_view kBalanceSets =
    "45a503a1 d211a24e 43608c4a 197da052 60d8160f 376ed9b5 f0ae2fe9 3dc4679d "
    "2fc01b90 098d6300 2507ae88 68b1b42f 0d069383 2d0f082d 3edcfeb2 9dabec0e "
    "660edec5 de1069d2 d07168e6 0b524edd 2f835fe5 2de72c87 0be9eed8 86c04e88 ";

TEST(RecordedRaids, UnderThePlainRulesWithEitherSearch) {
    // Both settings are held to the same string, so keeping the search trees may not change a
    // single sampled state.
    for (const bool keep : {true, false}) {
        Replay replay(Raid(1), {.mendedFallsAndHeals = false, .keepSearchTrees = keep});
        EXPECT_EQ(Hashes(replay), kPlainRules);

        // The floors show that this raid really goes through wall breaking, wall groups, casts and
        // slams, so equal hashes say something about those rules.
        const Battle& battle = replay.Played();
        EXPECT_EQ(battle._buildings.size(), 310u);
        EXPECT_GT(battle.stats.zarnWallsBroken, 10);
        EXPECT_GT(battle.stats.wallGroupJoins, 10);
        EXPECT_GT(battle.stats.zarnAutoCasts, 10);
        EXPECT_GT(battle.stats.zarnSlamHits, 10);
    }
}

TEST(RecordedRaids, UnderTheBalanceSets) {
    Replay replay(Raid(2), {.mendedFallsAndHeals = false,
                            .zarnKim = Sim::ZarnKimParams::Preset("B"),
                            .zarnRoute = Sim::ZarnRouteParams::Preset("SECT_01_R2"),
                            .elements = Data::ElementTuningNamed("B")});
    EXPECT_EQ(Hashes(replay), kBalanceSets);
    // Without reflected hits the hashes would not cover that part of the balance sets.
    EXPECT_GT(replay.Played().stats.zarnReflectEvents, 10);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Samples
