// What the sect of monks does beyond an effect of each skill.
#include "engine/scene/time.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "skills/thieu_lam/golden_bell.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Keepwright::Skills;

// Plays effects both through their skills and by direct calls such as AlahanStart and KimChungHit,
// which need no cast.
class Monks : public SkillTest {};

TEST_F(Monks, TheGoldenBellRingsOnceForBlowsInQuickSuccession) {
    EnterWithEffects();
    const FixedStep pace(0.05f);
    // A reference, so that it follows the counter, while the next line keeps a copy to compare
    // with.
    const int& rings = ZARN_SkillBench::counts.KimChungReflects;
    const int before = rings;
    KimChungHit();
    EXPECT_EQ(rings, before) << "there is no bell yet";

    AlahanStart(hero->GetNode(), 2);
    RunFrames(8);
    KimChungHit();
    // The second blow comes 0.1 s after the first and must stay silent. The third comes 0.3 s
    // after it and rings again, so the pause between two rings lies between these times.
    RunFrames(2);
    KimChungHit();
    EXPECT_EQ(rings, before + 1);
    Photograph("golden_bell");
    RunFrames(4);
    KimChungHit();
    EXPECT_EQ(rings, before + 2);
}

TEST_F(Monks, TheGoldenBellEndsOnTimeWithTheBattleAndWithItsHero) {
    EnterWithEffects();
    const FixedStep pace(0.05f);
    AlahanStart(hero->GetNode(), 0.2f);
    // Runs 0.4 s, twice what was asked for, so the bell stands only by its least duration.
    RunFrames(8);
    EXPECT_TRUE(KimChungOn()) << "half a second is the least";
    AlahanStart(hero->GetNode(), 1);
    // Now 0.7 s after the first start, the bell would be gone if the second call had not prolonged
    // it.
    RunFrames(6);
    EXPECT_TRUE(KimChungOn()) << "a second one prolongs it";
    AwaitTheEnd();
    EXPECT_FALSE(KimChungOn());

    AlahanStart(hero->GetNode(), 5);
    RunFrames(2);
    ZARN_SkillBench::ClearAll();
    EXPECT_FALSE(KimChungOn());

    AlahanStart(hero->GetNode(), 5);
    // The hero goes before a frame has run. The bell had 5 s left and must still come to its end
    // without him.
    hero->GetNode()->Destroy();
    AwaitTheEnd();
}

TEST_F(Monks, PicturesAloneShowEverySkillAtAnyPace) {
    EnterWithEffects({"-zarntlwow", "0"});
    // Numbers for the pictures alone. They can differ from those in ImpactsOf: SKILL_SL_CON_36
    // strikes 4 times here and 8 times there.
    const struct {
        std::string_view skill;
        int impacts;
    } cases[] = {{"SKILL_SL_CON_31", 4}, {"SKILL_SL_CON_36", 4}, {"SKILL_SL_CON_822", 1},
                 {"SKILL_SL_DAO_21", 1}, {"SKILL_SL_DAO_27", 1}, {"SKILL_SL_DAO_820", 0}};
    for (const int framesPerSecond : {20, 60}) {
        const FixedStep pace(1.0f / framesPerSecond);
        for (const auto& c : cases) {
            const int before = ZARN_WorldReact::Impacts;
            EXPECT_TRUE(Sig(c.skill, CastAtTarget())) << c.skill;
            AwaitTheEnd();
            EXPECT_EQ(ZARN_WorldReact::Impacts - before, c.impacts) << c.skill;
        }
    }
}

TEST_F(Monks, ArhatsWithoutBonesPlayAtAnyPace) {
    EnterWithEffects();
    // The steps are made once and each is played at both paces, so a play must not depend on what
    // the one before it did.
    const struct {
        EffectStep step;
        int impacts;
    } arhats[] = {{TlwArhat(), 0}, {TlwArhatSlam(), 1}};
    std::vector<Bitmap> moments;
    for (const int framesPerSecond : {20, 60}) {
        const FixedStep pace(1.0f / framesPerSecond);
        for (const auto& arhat : arhats) {
            const int before = ZARN_WorldReact::Impacts;
            ZARN_SkillBench::Play(*Aim::Of(CastAtTarget(/*cells=*/2)), arhat.step);
            for (int i = 0; i < 3; ++i) {
                // Comes to 6 frames at 20 and 18 at 60, which is 0.3 s at either pace, so the rows
                // of the strip show the same moments.
                RunFrames(framesPerSecond * 3 / 10);
                moments.push_back(Draw());
            }
            AwaitTheEnd();
            EXPECT_EQ(ZARN_WorldReact::Impacts - before, arhat.impacts);
        }
    }
    KeepPicture(Strip(moments, 3), "older_arhats");
}

}  // namespace
}  // namespace Orvessa::Testing
