// A long evening of raids leaves nothing behind.
#include "autopilot/steps/ui_audit.hpp"
#include "tests/support/app/town_game_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class Rounds : public Testing::TownGameTest {
protected:
    static void RaidAndReturn() {
        Search();
        LookAt({12, 12});
        Deploy(Data::UnitID::chuongmon, {12, 12});
        EXPECT_TRUE(Raid().IsRunning());
        FightFor(30);
        Raid().Surrender();
        PlayOut();
        Raid()._okButton->clicked.Raise();
        AwaitSync();
        RunFor(2);
    }
};

TEST_F(Rounds, ObjectAndTextureCountsStayLevel) {
    constexpr int kRounds = 20;
    constexpr int kRoundsToFillCaches = 5;
    constexpr int kLaterRounds = kRounds - kRoundsToFillCaches;
    SignInToRaid();
    for (int round = 0; round < kRoundsToFillCaches; ++round) {
        RaidAndReturn();
    }
    std::map<std::string, int> before = Census();
    for (int round = 0; round < kLaterRounds; ++round) {
        RaidAndReturn();
    }
    // A leak is at least one a round. Less is a pool that grew, or a sound that had not yet played.
    for (const auto& [type, count] : Census()) {
        EXPECT_LT(count - before[type], kLaterRounds) << type;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
