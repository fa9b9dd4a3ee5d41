// Plays the dragon of flat pictures, and leaves a strip of each flight in pictures/.
#include "devtools/dragon_study.hpp"

#include "engine/scene/fixed_step.hpp"
#include "engine/scene/registry.hpp"
#include "skills/timeline/pieces.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// The cropped picture has the middle of the screen 160 pixels from its left edge and 320 from its
// right one, which leaves more room on one side for the flight.
class DragonStudy : public HeroTest {
protected:
    static constexpr Vec3 kTarget{2.5f, 0, 0};

    static bool IsFlying() { return bool(FindFirst<ZARN_DragonStudy>()); }
    static Bitmap Moment() {
        const Bitmap screen = Draw();
        const Int2 middle(screen.Width() / 2, screen.Height() / 2);
        return screen.Cropped({middle.x - 160, middle.y - 140, 480, 320});
    }
};

TEST_F(DragonStudy, FliesAndStrikesOnceBeforeItIsGone) {
    constexpr float kFrame = 0.04f;
    LookAtMeadow(5);
    // Holds each frame at 0.04 seconds while it lives, so that time can be counted in passes of
    // the loop.
    const FixedStep pace(kFrame);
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
            // A picture is due every fourth frame, at 0, 0.16, 0.32 seconds and so on. Drawing it
            // stands for the frame of that pass, since time grows by one frame in either branch.
            if (film.size() * 4 * kFrame <= time) {
                film.push_back(Moment());
            } else {
                RunFrames(1);
            }
            // Keeps the first moment with a live effect; 0 means that there has been none yet.
            struckAt = struckAt == 0 && ZARN_TLSkillFx::ActiveFx() > 0 ? time : struckAt;
        }
        KeepPicture(Strip(film, 4), fmt::format("dragon_study_{}", c.mode));
        EXPECT_NEAR(struckAt, c.strikes, 1.5f * kFrame) << c.mode;
        EXPECT_NEAR(time, c.ends, 1.5f * kFrame) << c.mode;
        hero->GetNode()->Destroy();
        // The effects of this strike must be gone, or the next case would take them for its own
        // strike.
        RunFor(3);
        EXPECT_EQ(ZARN_TLSkillFx::ActiveFx(), 0);
    }
}

TEST_F(DragonStudy, EndsWithItsHero) {
    const Hero hero = Deploy();
    ZARN_DragonStudy::Play(hero, 2, kTarget);
    RunFrames(3);
    EXPECT_TRUE(IsFlying());
    hero->GetNode()->Destroy();
    RunFrames(2);
    EXPECT_FALSE(IsFlying());
}

}  // namespace
}  // namespace Orvessa::Testing
