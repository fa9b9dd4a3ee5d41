// Whole wars that only the computer fights.
#include <set>

#include <gtest/gtest.h>

#include "core/numbers.hpp"
#include "server/war/musters.hpp"
#include "server/war/simulation/war.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

/// What has come of a war, and how often each kind of news was heard.
struct Ending {
    Result result;
    double seconds = 0.0;
    double firstBlood = 0.0;         ///< seconds until the first soldier fell
    std::array<int, 2> destroyed{};  ///< percent, by team
    std::map<int, int> news;
    std::vector<int> fallen;  ///< men who were buried, by lord
    std::vector<int> lost;    ///< what the lords are told at the end

    // Leaves out the result, the first blood and the lists by lord. The seconds are compared
    // exactly, because a repeated war must take the very same steps.
    bool operator==(const Ending& other) const {
        return seconds == other.seconds && destroyed == other.destroyed && news == other.news;
    }
};

/// Whose man each number means, of those on the field.
class Rolls {
public:
    // Has to run before each step: the news of a death names only the soldier's number, and by
    // then he may no longer be on the field. Entries of men who are gone stay until their number
    // is given out again.
    void Read(const War& war) {
        for (const Soldier& soldier : war.troops.soldiers) {
            if (soldier.HoldsSlot()) {
                lords_[soldier.id] = war.troops.squads[soldier.squad].lord;
            }
        }
    }
    int LordOf(int id) const { return lords_.at(id); }

private:
    // The size is the first number of the kind after kCart, which leaves a place for each number
    // below it. Numbers not yet seen belong to nobody.
    std::vector<int> lords_ =
        std::vector<int>(WarSoldierId::Of(WarKind::kCart + 1, 0), Squad::kNobody);
};

// Fights one war to its end and sums it up. The seed goes into both the muster and the war, so the
// same seed and rules give the same course. The server is needed only to read the rules, the land
// and the lords; the war itself runs outside the realm.
Ending Fight(int seed, const std::function<void(Rules&)>& change) {
    constexpr int kHallLevel = 5;
    std::shared_ptr<const WarLand> land;
    struct Setup setup;
    Testing::TestServer server;
    server.Do([&](Realm& realm) {
        Rules rules = WarRulesOf(realm);
        change(rules);
        land = WarLandOf(realm);
        setup = BotWar(realm, rules, kHallLevel, static_cast<std::uint64_t>(seed));
    });
    War war(land->map, std::move(setup), static_cast<std::uint64_t>(seed));
    Ending ending{.fallen = std::vector<int>(war.lords.size())};
    Rolls rolls;
    while (!war.result) {
        rolls.Read(war);
        Advance(war);
        // Taking the news out empties the list, so nothing is counted twice in the next step.
        for (const News& news : std::exchange(war.news, {})) {
            ++ending.news[news.type];
            if (news.type != BfCodes::BE_NDIE) {
                continue;
            }
            // The news carries the soldier's number raised by CODE_NPC. Men without a lord are
            // left out, since no lord is told of their loss.
            if (const int lord = rolls.LordOf(news.b - BfCodes::CODE_NPC); lord != Squad::kNobody) {
                ++ending.fallen[lord];
            }
        }
        // Zero means that nobody has fallen yet, so only the first step with a death sets the
        // time.
        if (ending.firstBlood == 0 && ending.news.contains(BfCodes::BE_NDIE)) {
            ending.firstBlood = war.seconds;
        }
    }
    ending.result = *war.result;
    ending.seconds = war.seconds;
    std::ranges::transform(war.lords, std::back_inserter(ending.lost),
                           [](const Lord& lord) { return lord.deeds.lost; });
    ending.destroyed = {DestroyedPercent(war, 0), DestroyedPercent(war, 1)};
    return ending;
}

class BotWars : public testing::TestWithParam<int> {};

// The end of the range is excluded, so the seeds are 1 to 4.
INSTANTIATE_TEST_SUITE_P(, BotWars, testing::Range(1, 5));

TEST_P(BotWars, BothSidesSufferAndWhoeverSuffersLessWins) {
    constexpr double kQuarterOfAnHour = 900;
    const Ending ending =
        Fight(GetParam(), [](Rules& rules) { rules.battleSeconds = kQuarterOfAnHour; });
    EXPECT_LT(ending.firstBlood, 120);
    const auto [lost0, lost1] = ending.destroyed;
    EXPECT_GT(lost0, 0);
    EXPECT_GT(lost1, 0);
    const int winner = lost0 < lost1 ? 0 : 1;
    // The side with the smaller share destroyed wins, and equal shares are a draw.
    EXPECT_EQ(ending.result.winner, lost0 == lost1 ? int{BfCodes::DRAW} : winner);
    for (const int kind : {BfCodes::BE_NATK, BfCodes::BE_HITB, BfCodes::BE_BDOWN,
                           BfCodes::BE_KVSHOT, BfCodes::BE_CART, BfCodes::BE_CARTHIT}) {
        EXPECT_TRUE(ending.news.contains(kind)) << kind;
    }
    EXPECT_EQ(ending.news.at(BfCodes::BE_WIN), 1);
    // One list is counted from the news and the other kept by the war, so a man reported twice or
    // not at all makes them differ.
    EXPECT_EQ(ending.lost, ending.fallen) << "each man falls once";
}

void MakeSmall(Rules& rules) {
    rules.teamSize = 3;
    rules.battleSeconds = 420;
}

TEST(BotWar, ASeedRepeatsExactly) {
    const Ending first = Fight(1, MakeSmall);
    EXPECT_EQ(first, Fight(1, MakeSmall));
    EXPECT_FALSE(first == Fight(2, MakeSmall));
}

TEST(BotWar, EachSideWinsSome) {
    std::set<int> winners;
    // Stops as soon as both sides have won once, and fights at most 12 wars.
    for (int seed = 1; seed <= 12 && !(winners.contains(0) && winners.contains(1)); ++seed) {
        winners.insert(Fight(seed, MakeSmall).result.winner);
    }
    EXPECT_TRUE(winners.contains(0));
    EXPECT_TRUE(winners.contains(1));
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server::Kharu
