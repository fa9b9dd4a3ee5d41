// Raids and replays in the 3D view.
#include <regex>

#include "battle/screen/ui_battle.hpp"
#include "core/parse.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/sim/raid.hpp"
#include "world3d/install.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::LogCapture;

// Runs raids and replays with the 3D view installed on top of the usual modules. Much of what it
// checks is read from the log, where the view reports its own measurements and how often it built
// a scene.
class WorldRaid : public Testing::RaidTest {
protected:
    void InstallModules() override {
        RaidTest::InstallModules();
        InstallWorld3D();
    }
};

TEST_F(WorldRaid, UnitsAndBuildingsLieWithinAPixelOfThe2DView) {
    constexpr Int2 kLanding{10, 14};
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/4);
    // Starts after signing in, so the counts and errors below belong to the raid and the way home.
    const LogCapture log;
    Search();
    Photograph("world_battle_cover");
    EXPECT_TRUE(ZARN_World3D::Shown() && !ZARN_World3D::InHome());

    LookAt(kLanding, 6);
    RunFor(1);
    Deploy(Data::UnitID::barbarian, kLanding, 5);
    // The two views must agree both close up and far out, where a pixel covers a different stretch
    // of ground.
    for (const auto& [name, zoom] : {std::pair("near", 3.0f), {"far", 9.0f}}) {
        LookAt(kLanding + 3, zoom);
        FightFor(50);
        Photograph(fmt::format("world_battle_{}", name));
    }
    ZARN_World3D::SetOverlay(true);
    Photograph("world_battle_overlay");

    // Takes four numbers from a report: the largest gap in pixels, the number of samples, a second
    // gap in pixels, and a last value that must stay under 0.01.
    const std::regex report(
        R"(LOGIC 3D vs 2D: max (\S+) px.*\(n (\d+)\).*2D max (\S+) px.*max (\S+) o)");
    int unitSamples = 0;
    for (const std::string& line : log.Lines()) {
        if (std::smatch found; std::regex_search(line, found, report)) {
            unitSamples += Parse::Int(found.str(2)).value();
            EXPECT_LT(Parse::Float(found.str(1)).value(), 1) << line;
            EXPECT_LT(Parse::Float(found.str(3)).value(), 1) << line;
            EXPECT_LT(Parse::Float(found.str(4)).value(), 0.01f) << line;
        }
    }
    // Without matching lines the loop would check nothing and pass. Two reports of 60 and 50
    // samples make 110, which is enough.
    EXPECT_GT(unitSamples, 100);
    EXPECT_TRUE(log.Has("[W3D] TARGET "));
    // The ground may be reported once in the whole raid, however often the camera moved.
    EXPECT_EQ(log.Count("[W3D] GROUND "), 1);

    Stage::RaidHooks::surrender();
    PlayOut();
    Stage::RaidHooks::closeBattle();
    PlayUntil([] { return ZARN_World3D::InHome(); });
    EXPECT_TRUE(log.Has("DUNG LAI (bo cuc nen khong doi)"));
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});
}

TEST_F(WorldRaid, AReplayIsBuiltAndFramedOnceEachTimeItOpens) {
    SignIn({.options = {"-zarnreplay3ddiag", "1"}});
    const LogCapture log;
    for (const int opened : {1, 2}) {
        Receive(RequestsID::BATTLEREPORT, 1, Samples::Raid(1), Data::Player{.name = "x"});
        RunFrames(2);
        // A replay must not be taken for a live battle.
        EXPECT_FALSE(ZARN_World3D::LiveSim());

        // Neither a building that falls nor a screen that resets the camera costs the scene.
        Destroy(Stage::Buildings().front().node);
        Camera::Main()->clear = CameraClear::Color;
        RunFor(2);
        EXPECT_EQ(Camera::Main()->clear, CameraClear::DepthOnly);
        // The log spans both openings, so the count should be 1 after the first and 2 after the
        // second. A rebuild in between would push it higher.
        EXPECT_EQ(log.Count("TRAN PHAT LAI dung 3D"), opened);
        EXPECT_EQ(log.Count("XEM LAI: khung camera"), opened);
        GoHomeBy("ButtonBack");
    }
    EXPECT_FALSE(log.Has("ALIGN"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
