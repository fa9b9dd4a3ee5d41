// Plays the dragon of flat pictures, and leaves a strip of each flight in pictures/.
#include "core/files.hpp"
#include "core/strings.hpp"
#include "devtools/dragon_study.hpp"
#include "devtools/mzr_rig_test.hpp"
#include "devtools/pilot_director.hpp"
#include "engine/assets/resources.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "skills/timeline/pieces.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
using namespace Keepwright;
namespace {

// Films ZARN_DragonStudy as it flies from a deployed hero to kTarget. The tests poll IsFlying
// frame by frame and do not ask the flight for its length, so its end is the moment when no such
// component is found in the scene. Moment supplies the pictures of the film.
class DragonStudy : public HeroTest {
protected:
    static constexpr Vec3 kTarget{2.5f, 0, 0};

    static bool IsFlying() { return bool(FindFirst<ZARN_DragonStudy>()); }
    // The crop reaches 160 pixels to one side of the middle and 320 to the other, which leaves
    // more room on the side of kTarget, 2.5 units from the origin.
    static Bitmap Moment() {
        const Bitmap screen = Draw();
        const Int2 middle(screen.Width() / 2, screen.Height() / 2);
        return screen.Cropped({middle.x - 160, middle.y - 140, 480, 320});
    }
};

TEST_F(DragonStudy, FliesAndStrikesOnceBeforeItIsGone) {
    constexpr float kFrame = 0.04f;
    LookAtMeadow(5);
    const FixedStep pace(kFrame);
    // Mode 1 takes one and a half times as long as mode 2 throughout: 2.328 / 1.552 and 2.88 /
    // 1.92 both give 1.5.
    const struct {
        int mode;
        float strikes, ends;  // seconds
    } cases[] = {{1, 2.328f, 2.88f}, {2, 1.552f, 1.92f}};
    for (const auto& c : cases) {
        const Hero hero = Deploy();
        RunFrames(2);
        ZARN_DragonStudy::Play(hero, c.mode, kTarget);
        std::vector<Bitmap> film;
        float struckAt = 0;
        float time = 0;
        for (; IsFlying(); time += kFrame) {
            // One picture for every fourth frame: with one taken, the next is due at 1 * 4 * 0.04
            // = 0.16 seconds. Drawing runs a frame too, so both branches move the flight on by one
            // kFrame and time stays true.
            if (film.size() * 4 * kFrame <= time) {
                film.push_back(Moment());
            } else {
                RunFrames(1);
            }
            // Keeps the first moment at which a strike effect is alive; zero stands for none so
            // far.
            struckAt = struckAt == 0 && ZARN_TLSkillFx::ActiveFx() > 0 ? time : struckAt;
        }
        KeepPicture(Strip(film, 4), fmt::format("dragon_study_{}", c.mode));
        // Time is read in steps of 0.04 seconds, so both moments may be off by up to 0.06.
        EXPECT_NEAR(struckAt, c.strikes, 1.5f * kFrame) << c.mode;
        EXPECT_NEAR(time, c.ends, 1.5f * kFrame) << c.mode;
        // The strike must die out before the next mode plays, or its effect would be taken for the
        // next strike.
        hero->GetNode()->Destroy();
        RunFor(3);
        EXPECT_EQ(ZARN_TLSkillFx::ActiveFx(), 0);
    }
}

TEST_F(DragonStudy, EndsWithItsHero) {
    const Hero hero = Deploy();
    ZARN_DragonStudy::Play(hero, 2, kTarget);
    RunFrames(3);
    EXPECT_TRUE(IsFlying());
    // The flight was still going on after three frames, so its end within the next two comes from
    // the loss of the hero.
    hero->GetNode()->Destroy();
    RunFrames(2);
    EXPECT_FALSE(IsFlying());
}

TEST_F(SceneTest, APropShowsOneFacingAndItsFirstNumberedPicture) {
    Resources::SetFolder(ContentFolder());
    // Of Front and front only the earlier is shown, and 13 stays hidden after 2. Yet 100 and
    // banner2 are both shown, so not every name with digits counts as one more numbered picture.
    const struct {
        const char* name;
        bool shown;
    } cases[] = {{"Grass_tile", false}, {"left", false}, {"Front", true},   {"front", false},
                 {"2", true},           {"13", false},   {"100", true},     {"ab", true},
                 {"shadow2", false},    {"back", false}, {"banner2", true}, {"missing", false}};
    KitTemplate pattern;
    for (const auto& c : cases) {
        const bool hasArt = std::string_view(c.name) != "missing";
        pattern.push_back({.name = c.name, .path = hasArt ? "Town/base" : "Town/nothing"});
    }
    const Handle<Node> prop = Prop(pattern, {1, 2, 0}, /*order=*/300);
    // A hidden part still has its renderer, switched off, and so does the part whose path has no
    // art. The loop relies on that when it pairs pictures with cases by index.
    const auto pictures = prop->GetAllInTree<SpriteRenderer>(Inactive::Include);
    ASSERT_EQ(pictures.size(), std::size(cases));
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        EXPECT_EQ(pictures[i]->Enabled(), cases[i].shown) << cases[i].name;
        EXPECT_EQ(pictures[i]->sortingOrder, 300);
    }
    EXPECT_FALSE(Prop({}, {}, 0));
}

struct Pilot : PixelTest {
    Pilot() : PixelTest(640, 360) { Resources::SetFolder(ContentFolder()); }
};

TEST_F(Pilot, ReportsOnEachSceneAndFilmsIt) {
    const TemporaryFolder folder;
    // Sends the output to the temporary folder, so it has to come before the scenes start.
    Folders::SetData(folder / "");
    Graphics::Settings().seriesEvery = 60;
    DefinePilotScenes(0);
    Scenes::Load(0);
    for (const char* scene : {"MEADOW", "VILLAGE"}) {
        RunFor(8);
        KeepPicture(Draw(), fmt::format("pilot_{}", scene));
        const int index = Scenes::ActiveIndex();
        // After the last scene the index need not change, so quitting counts as moving on too.
        ASSERT_TRUE(RunUntil(
            [index] { return Scenes::ActiveIndex() != index || Application::IsQuitting(); }, 30));
    }
    EXPECT_TRUE(Application::IsQuitting());

    const std::optional<std::string> report = Files::ReadText(folder / "pilot_out/pilot_perf.txt");
    ASSERT_TRUE(report);
    const std::vector<std::string> lines = Strings::Split(*report, '\n');
    ASSERT_EQ(lines.size(), 7) << *report;  // the last is empty
    EXPECT_TRUE(lines[0].starts_with("[MEADOW] 640x360 | ")) << lines[0];
    // Each simulated frame lasts the same 20 ms, and 1 / 0.02 = 50, so the average and the P95
    // agree whatever the speed of the machine.
    EXPECT_TRUE(Strings::Contains(lines[0], " | FPS avg 50.0 (20.00 ms) | P95 20.00 ms "));
    EXPECT_TRUE(lines[4].starts_with("[VILLAGE] median: batches ")) << lines[4];
    // Zero triangles would mean that the figures were taken with nothing drawn.
    EXPECT_FALSE(Strings::Contains(lines[4], " tris 0"));
    for (const char* picture : {"MEADOW_f000.png", "MEADOW_f120.png", "VILLAGE_f120.png"}) {
        EXPECT_TRUE(std::filesystem::exists(folder / "pilot_out" / picture)) << picture;
    }
}

TEST_F(Pilot, EndsTheProgramWhenItsReportCannotBeWritten) {
    const TemporaryFolder folder;
    Folders::SetData(folder / "");
    // A plain file takes the name that the output folder needs, so the folder cannot be made.
    ASSERT_TRUE(Files::WriteText(folder / "pilot_out", "no folder"));
    DefinePilotScenes(0);
    Scenes::Load(0);
    EXPECT_TRUE(RunUntil(&Application::IsQuitting, 30));
    EXPECT_EQ(Application::ExitCode(), 1);
    // The failed write leaves one exception, which the fixture is told to expect.
    expectedExceptions = 1;
}

}  // namespace

}  // namespace Orvessa::Testing
