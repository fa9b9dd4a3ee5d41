/*
 * Drives the effect lab as its user would, by clicks on the lines of its panel, and runs its
 * capture mode to the end. Open launches the program with the lab's options and boots it, after
 * which a test either presses lines and reads the counters of ZARN_Vfx, or waits for the program
 * to quit. The two capture tests provoke a failure and expect exit code 1 with the reason in the
 * log.
 */
#include "core/files.hpp"
#include "devtools/effect_lab/vfx_lab.hpp"
#include "effects/playback/pool.hpp"
#include "effects/playback/stages.hpp"
#include "effects/vfx.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "tests/support/sprites/sprite_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class EffectLab : public SpriteTest {
protected:
    void Open(std::vector<std::string> words) {
        std::vector<std::string> all = {"-zarnslice", "-zarnqodev",           "1",
                                        "-zarnout",   folder.Path().string(), "-zarnvfxlab"};
        // The extra words go last, right behind -zarnvfxlab, so that "capture" is read as its
        // mode.
        std::ranges::move(words, std::back_inserter(all));
        Launch(std::move(all));
        ZARN_VfxLab::Boot();
        // A second boot must not add a second lab, which the count below proves.
        ZARN_VfxLab::Boot();
        RunFrames(2);
        EXPECT_EQ(FindAll<ZARN_VfxLab>().size(), 1);
    }

    static void Press(int line) {
        const Vec2 place = LabPanel::Line(line).Center();
        // The panel counts y from the top and the input from the bottom. On a screen 720 high, a
        // line centred at y 30 is clicked at 690.
        Input::InjectClick({place.x, static_cast<float>(Screen::Height()) - place.y});
        RunFrames();
    }

    static bool IsPoisoned() {
        return std::ranges::any_of(FindAll<ZARN_VfxStatus>(), [](const auto& status) {
            return status->Alive() && status->Key() == "STATUS_POISON";
        });
    }

    const TemporaryFolder folder;
};

constexpr int kProfiles = Count(LabPanel::ids);
constexpr int kPlaysWhole = kProfiles;
// Lines are numbered from the top: the skills from 0, then six lines that start with the one for
// playing the whole, then the statuses with poison first, then the repeat. These sums must follow
// the order of the panel.
constexpr int kPoisons = kProfiles + 6;
constexpr int kRepeats = kPoisons + Count(LabPanel::kStatuses);

TEST_F(EffectLab, ThePanelPlaysTheSelectionAndTogglesAStatus) {
    Open({});
    Press(kProfiles - 1);  // a ward
    Press(kPlaysWhole);
    EXPECT_EQ(ZARN_Vfx::skillsPlayed, 0);
    // A ward counts as a reflection and not as a played skill.
    EXPECT_EQ(ZARN_Vfx::reflects, 1);

    Press(3);
    Press(kPlaysWhole);
    EXPECT_EQ(ZARN_Vfx::skillsPlayed, 1);
    EXPECT_GT(ZARN_VfxPool::ActiveCount(), 0);

    Press(kPoisons);
    EXPECT_TRUE(IsPoisoned());
    RunFor(0.6f);
    KeepPicture(Draw(), "effect_lab");
    Press(kPoisons);
    // The status may take a while to end after the second press, hence the wait instead of an
    // immediate check.
    EXPECT_TRUE(RunUntil([] { return !IsPoisoned(); }));

    Press(kRepeats);
    RunFor(4.5f);
    // One play from before and three repeats within 4.5 seconds.
    EXPECT_EQ(ZARN_Vfx::skillsPlayed, 4);
}

TEST_F(EffectLab, AnUnknownSkillFailsTheCapture) {
    // The word after -zarnvfxonly is taken as the skill's name even though it looks like an
    // option.
    Open({"capture", "-zarnvfxonly", "-zarnnophase"});
    EXPECT_TRUE(RunUntil(&Application::IsQuitting));
    EXPECT_EQ(Application::ExitCode(), 1);
    EXPECT_TRUE(logs.Has("RESULT FAIL khong co chieu '-zarnnophase'"));
    EXPECT_FALSE(logs.Has("RESULT OK"));
}

TEST_F(EffectLab, APictureThatCannotBeWrittenFailsTheCapture) {
    // A plain file takes the name of the folder for the pictures, so that writing them must fail.
    ASSERT_TRUE(Files::WriteText(folder / "frames", "no folder"));
    Open({"capture", "-zarnvfxonly", "27"});
    EXPECT_TRUE(RunUntil(&Application::IsQuitting));
    EXPECT_EQ(Application::ExitCode(), 1);
    EXPECT_TRUE(logs.Has("RESULT FAIL khong ghi duoc anh"));
}

}  // namespace
}  // namespace Orvessa::Testing
