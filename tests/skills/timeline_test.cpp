// Plays the modular hero's three moves, and leaves a strip of each in pictures/.
#include "effects/numbers/held_numbers.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "skills/timeline/move_timeline.hpp"
#include "skills/timeline/pieces.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class MoveTimeline : public HeroTest {
protected:
    // The timeline is installed before the test's body runs, so it is in place when the first move
    // is played.
    MoveTimeline() {
        ZARN_TLSkillFx::InstallMoveTimeline();
        target = NodeAt(kAt);
    }

    // Deploys a new hero with each call and gives it two frames before the move starts. The caller
    // has to destroy it if another is to follow.
    Hero Begin(int move) {
        const Hero hero = Deploy();
        RunFrames(2);
        hero->Layers().fixedSkills->PlaySkill(
            move, {.SkillTarget = Vec3(kAt, 0), .SkillDir = kRight, .SkillTargetObj = target});
        return hero;
    }

    /// Every other frame, around the hero and its target.
    static void Film(std::string_view name, int pictures) {
        std::vector<Bitmap> moments;
        for (int i = 0; i < pictures; ++i) {
            const Bitmap screen = Draw();
            const Int2 middle(screen.Width() / 2, screen.Height() / 2);
            // The cut reaches 120 pixels to the left of the middle and 320 to the right, because
            // the target stands to the right of the hero.
            moments.push_back(screen.Cropped({middle.x - 120, middle.y - 140, 440, 260}));
            RunFrames(1);
        }
        KeepPicture(Strip(moments, 4), name);
    }

    /// Gives whether it is held.
    bool OfferNumber() {
        return NumberHolders::Offer({.show = [this] { ++shown; }, .isSkill = true});
    }

    static constexpr Vec2 kAt{2.5f, 0};
    Handle<Node> target;
    int shown = 0;
};

TEST_F(MoveTimeline, ShowsEachMove) {
    LookAtMeadow(5);
    Launch({"-zarn3dskill", "1", "-zarn3dfx", "1"});
    const FixedStep pace(0.05f);
    for (const int move : {0, 1, 2}) {
        const Hero hero = Begin(move);
        Film(fmt::format("skill_move_{}", "abc"[move]), 16);
        hero->GetNode()->Destroy();
        // With the hero gone, its effects must still run out, so nothing may be left after 3
        // seconds.
        RunFor(3);
        EXPECT_EQ(ZARN_TLSkillFx::ActiveFx(), 0);
    }
    // The count runs over the whole loop: three moves, one contact each.
    EXPECT_EQ(ZARN_TLSkillFx::Contacts, 3);
    EXPECT_GT(ZARN_TLSkillFx::PeakFx, 30);
}

TEST_F(MoveTimeline, TheNightModelsCutThrowsTheBladesLight) {
    LookAtMeadow(5);
    Launch({});
    // This hero is deployed under the first options and kept through the second launch. Begin
    // would deploy a new one, so the move is started by hand below.
    const Hero hero = Deploy();
    RunFrames(2);
    // The modular hero stands in for their model.
    Launch({"-zarn3dnative", "", "-zarn3dnight", "1", "-zarn3dskill", "1", "-zarn3dfx", "1"});
    const FixedStep pace(0.05f);
    hero->Layers().fixedSkills->PlaySkill(
        0, {.SkillTarget = Vec3(kAt, 0), .SkillDir = kRight, .SkillTargetObj = target});
    // Offered while the move has yet to land, so the number is held, and it must have shown by the
    // end of the film.
    EXPECT_TRUE(OfferNumber());
    Film("skill_move_night", 24);
    EXPECT_EQ(shown, 1);
    RunFor(3);
    EXPECT_EQ(ZARN_TLSkillFx::ActiveFx(), 0);
}

TEST_F(MoveTimeline, HoldsNumbersUntilTheBlowLands) {
    // Runs with the effects drawn and not drawn, since the numbers must keep the same time either
    // way.
    for (const char* drawn : {"0", "1"}) {
        Launch({"-zarn3dskill", "1", "-zarn3dfx", drawn});
        for (const int move : {0, 1, 2}) {
            shown = 0;
            const Hero hero = Begin(move);
            EXPECT_TRUE(OfferNumber());
            // The contact falls between 0.5 and 1.5 seconds after the offer. Once it is over, a
            // new number is turned down instead of being held for a blow that won't come.
            RunFor(0.5f);
            EXPECT_EQ(shown, 0) << move;
            RunFor(1);
            EXPECT_EQ(shown, 1) << move;
            EXPECT_FALSE(OfferNumber()) << "its contact is over";
            hero->GetNode()->Destroy();
            RunFor(1);
        }
    }
}

TEST_F(MoveTimeline, AMoveThatIsCutOffShowsItsNumbersUnlessTheBattleCloses) {
    Launch({"-zarn3dskill", "1"});
    const Hero hero = Begin(0);
    // Starts another move over the running one while a number is held. The number belongs to the
    // first move, so it must still show, and just once.
    const auto interrupt = [&] {
        EXPECT_TRUE(OfferNumber());
        hero->Layers().fixedSkills->PlaySkill(2, {.SkillTarget = Vec3(kAt, 0)});
    };
    interrupt();
    RunFor(2);
    EXPECT_EQ(shown, 1);

    hero->Layers().fixedSkills->PlaySkill(0, {.SkillTarget = Vec3(kAt, 0)});
    EXPECT_TRUE(OfferNumber());
    // Here the number is dropped, not shown, so shown stays at the 1 from the interrupted move.
    NumberHolders::Clear();
    RunFor(2);
    EXPECT_EQ(shown, 1);
}

TEST_F(MoveTimeline, ItsStudiesNeedNoMove) {
    LookAtMeadow(5);
    const FixedStep pace(0.05f);
    const Hero hero = Begin(0);
    // Lets the move end first, so that the effects counted at the end come from the two studies,
    // which are called directly on the hero.
    RunFor(3);
    ZARN_TLSkillFx::StressContact(*hero, Vec3(kAt, 0));
    ZARN_TLSkillFx::DharmaStudy(*hero, /*avatar=*/true, 0.3f);
    Film("skill_move_studies", 8);
    EXPECT_GT(ZARN_TLSkillFx::ActiveFx(), 0);
}

}  // namespace
}  // namespace Orvessa::Testing
