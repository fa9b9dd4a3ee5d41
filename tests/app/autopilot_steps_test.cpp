// The autopilot's steps that no phase takes yet, and the refusals of those that phases do take.
#include <gmock/gmock.h>

#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "engine/scene/registry.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/core/log_capture.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using enum Data::BuildingID;

/// The driver is held in its stay at home, while the test takes steps with it.
class AutopilotSteps : public GameTest {
protected:
    // The long wait at home keeps the driver from acting between the test's own steps, and its
    // output goes into the temporary folder. The driver is looked up after SignIn, which starts
    // the game with these options.
    void SetUp() override {
        SignIn(
            {.options = {"-zarnphase", "steps", "-zarnhomewait", "9999", "-zarnout", out / "run"}});
        run = FindFirst<Autopilot>();
    }

    // Plays the game until the steps have ended, whether they succeed or not; the caller has to
    // look at failed or at the log.
    void Take(Steps steps) {
        const RunningSteps running = run->Run(std::move(steps));
        PlayUntil([&] { return !running.IsRunning(); });
    }

    TemporaryFolder out;
    LogCapture log;
    Handle<Autopilot> run;
};

TEST_F(AutopilotSteps, BuildUpgradeAndEnter) {
    Take(BuildBuilding(*run, voduong));
    // Building the same thing again is not a failure: the step reports that it is there already.
    Take(BuildBuilding(*run, voduong));
    EXPECT_TRUE(log.Has("voduong da co"));
    Take(OpenViaBuilding(*run, voduong, "sect"));
    Take(CloseToHome(*run));
    Take(UpgradeBuilding(*run, goldmine, 2));
    EXPECT_EQ(DataLevel(goldmine), 2);
    // Checked before the next step, which is meant to fail and would hide an earlier failure.
    EXPECT_FALSE(run->failed);

    Take(OpenViaBuilding(*run, tangkinh, "tangkinh"));
    EXPECT_TRUE(log.Has("khong thay cong trinh tangkinh"));
    EXPECT_TRUE(run->failed);
}

TEST_F(AutopilotSteps, AHeroFightsBarehandedAndTakesTheWeaponUpAgain) {
    // The key is read while the weapon is still worn, since the slot is emptied below.
    const std::string weapon = Eq("vukhi")->key;
    Take(OpenGearPanel(*run));
    Take(UnequipSlot(*run, "vukhi"));
    EXPECT_THAT(Look(), testing::HasSubstr("mac:  | tui: " + weapon));
    Take(CloseToHome(*run));

    Take(FightHeroOnly(*run, 1, "BARE", 5));
    EXPECT_TRUE(log.Has("dau hang sau 5s"));
    EXPECT_TRUE(log.Has("KET QUA BARE (server): Cong 30 "));

    Take(OpenGearPanel(*run));
    Take(EquipKey(*run, weapon));
    // The second call finds the weapon already in hand and passes over it, unlike the last key,
    // which is refused and sets failed.
    Take(EquipKey(*run, weapon));
    EXPECT_TRUE(log.Has("-> bo qua"));
    EXPECT_FALSE(run->failed);

    Take(EquipKey(*run, "ITEM_ARMOR_T1"));
    EXPECT_TRUE(run->failed);
}

}  // namespace
}  // namespace Orvessa::Testing
