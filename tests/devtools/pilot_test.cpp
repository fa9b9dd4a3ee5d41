// Plays the benchmark scenes, and leaves a picture of each in pictures/.
#include "core/files.hpp"
#include "core/strings.hpp"
#include "devtools/pilot_director.hpp"
#include "engine/assets/resources.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/scenes.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// The size is fixed because the report states it: its first line must begin with 640x360.
struct Pilot : PixelTest {
    Pilot() : PixelTest(640, 360) { Resources::SetFolder(ContentFolder()); }
};

TEST_F(Pilot, ReportsOnEachSceneAndFilmsIt) {
    const TemporaryFolder folder;
    Folders::SetData(folder / "");
    Graphics::Settings().seriesEvery = 60;
    // The scenes must be defined before the load, which asks for them by index.
    DefinePilotScenes(0);
    Scenes::Load(0);
    for (const char* scene : {"MEADOW", "VILLAGE"}) {
        RunFor(8);
        KeepPicture(Draw(), fmt::format("pilot_{}", scene));
        // The index is taken before the wait, so that a change can be seen. The meadow ends by a
        // change to the village, and the village by quitting; either must come within 30 seconds.
        const int index = Scenes::ActiveIndex();
        ASSERT_TRUE(RunUntil(
            [index] { return Scenes::ActiveIndex() != index || Application::IsQuitting(); }, 30));
    }
    EXPECT_TRUE(Application::IsQuitting());

    const std::optional<std::string> report = Files::ReadText(folder / "pilot_out/pilot_perf.txt");
    ASSERT_TRUE(report);
    const std::vector<std::string> lines = Strings::Split(*report, '\n');
    // Six lines and the empty piece after the last line break. The count is asserted first because
    // the lines are then read by index.
    ASSERT_EQ(lines.size(), 7) << *report;  // the last is empty
    EXPECT_TRUE(lines[0].starts_with("[MEADOW] 640x360 | ")) << lines[0];
    // The frames here are of equal length, so the average and the 95th percentile agree: 20 ms
    // each, and 1000 / 20 gives 50 a second.
    EXPECT_TRUE(Strings::Contains(lines[0], " | FPS avg 50.0 (20.00 ms) | P95 20.00 ms "));
    EXPECT_TRUE(lines[4].starts_with("[VILLAGE] median: batches ")) << lines[4];
    EXPECT_FALSE(Strings::Contains(lines[4], " tris 0"));
    // With a series of one picture every 60 frames, 0 and 120 are both due.
    for (const char* picture : {"MEADOW_f000.png", "MEADOW_f120.png", "VILLAGE_f120.png"}) {
        EXPECT_TRUE(std::filesystem::exists(folder / "pilot_out" / picture)) << picture;
    }
}

TEST_F(Pilot, EndsTheProgramWhenItsReportCannotBeWritten) {
    const TemporaryFolder folder;
    Folders::SetData(folder / "");
    // A file where the report's folder belongs makes the writing fail. The program must then still
    // quit, with code 1, instead of staying in the scene.
    ASSERT_TRUE(Files::WriteText(folder / "pilot_out", "no folder"));
    DefinePilotScenes(0);
    Scenes::Load(0);
    EXPECT_TRUE(RunUntil(&Application::IsQuitting, 30));
    EXPECT_EQ(Application::ExitCode(), 1);
    // The failed writing raises one exception, which the fixture is told to expect.
    expectedExceptions = 1;
}

}  // namespace
}  // namespace Orvessa::Testing
