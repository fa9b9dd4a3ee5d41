// What the sects of poison and of holy fire do beyond an effect of each skill.
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/time.hpp"
#include "skills/cast_routes.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "skills/thien_nhan/thien_nhan.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Keepwright::Skills;

class PoisonAndFire : public SkillTest {
protected:
    // The prey comes after the town has been entered. Tests watch its renderer's Enabled() to tell
    // whether it has been swallowed.
    void Enter(std::vector<std::string> options) {
        EnterWithEffects(std::move(options));
        prey = Node::Create("prey")->Add<SpriteRenderer>();
    }

    /// Since the 3D town has hidden the pictures of all buildings.
    SkillCast CastAtPrey() const {
        SkillCast cast = CastAtTarget();
        cast.target = prey->GetNode();
        return cast;
    }

    Handle<SpriteRenderer> prey;
};

TEST_F(PoisonAndFire, ASkillWithoutAnEffectStillBursts) {
    Enter({"-zarnefknc", "0"});
    const FixedStep pace(0.05f);
    HeroCast cast{.figure = hero->GetNode(), .building = target, .point = targetAt};
    cast.skill = {.skillId = "SKILL_DM_72", .targetMode = Data::ZarnTarget::TARGET_ENEMY};
    cast.skill.castTime = 0.4f;
    const int impacts = ZARN_WorldReact::Impacts;
    EXPECT_FALSE(ZARN_EfkNC::NmSkill(cast)) << "its profile plays, too";
    // The burst waits for the cast time of 0.4 seconds, which is 8 frames of 0.05. After 5 frames
    // (0.25 seconds) the count must stand still, and after 10 (0.5 seconds) it must have risen by
    // exactly one.
    RunFrames(5);
    EXPECT_EQ(ZARN_WorldReact::Impacts, impacts);
    RunFrames(5);
    EXPECT_EQ(ZARN_WorldReact::Impacts, impacts + 1);
    AwaitTheEnd();

    // The same skill aimed at its own caster must start nothing. The bench is shared, so the first
    // burst has to end before this is asked.
    cast.skill.targetMode = Data::ZarnTarget::SELF;
    ZARN_EfkNC::NmSkill(cast);
    EXPECT_FALSE(ZARN_SkillBench::IsPlaying());
}

TEST_F(PoisonAndFire, TheSerpentGivesBackWhatItSwallowed) {
    Enter({});
    const FixedStep pace(0.05f);
    // The first pass lets the effect run out, and the second cuts it off while the prey is still
    // hidden. Both ways must switch the renderer on again, or a building would stay invisible.
    for (const bool isStopped : {false, true}) {
        PlayEffects("SKILL_MG_202", CastAtPrey());
        EXPECT_TRUE(RunUntil([this] { return !prey->Enabled(); }, 2));
        if (isStopped) {
            ZARN_SkillBench::ClearAll();
        }
        AwaitTheEnd();
        EXPECT_TRUE(prey->Enabled());
    }
}

TEST_F(PoisonAndFire, ADragonOfFireCanReplaceTheSerpent) {
    Enter({"-zarnmgsnake", "0"});
    const FixedStep pace(0.05f);
    PlayEffects("SKILL_MG_202", CastAtPrey());
    std::vector<Bitmap> moments;
    // Eight pictures, 4 frames or 0.2 seconds apart, cover 1.6 seconds. The prey is checked with
    // each, since the dragon must not hide it even for a moment.
    for (int i = 0; i < 8; ++i) {
        RunFrames(4);
        const Bitmap screen = Draw();
        moments.push_back(
            screen.Cropped({screen.Width() / 2 - 200, screen.Height() / 2 - 250, 400, 400}));
        EXPECT_TRUE(prey->Enabled());
    }
    KeepPicture(Strip(moments, 4), "skill_fire_dragon");
    AwaitTheEnd();
}

TEST_F(PoisonAndFire, ABellComesDownWhereItsHeroFell) {
    Enter({});
    const FixedStep pace(0.05f);
    // Taken while the hero still exists, because its node is destroyed before the bell lands.
    const Vec3 fellAt = Gd(*ZARN_World3D::To3D(hero->GetNode()->Position()));
    PlayEffects("SKILL_TN_148", CastAtTarget());
    RunFrames(2);
    hero->GetNode()->Destroy();
    EXPECT_TRUE(RunUntil([] { return ZARN_SkillBench::counts.TbHits > 0; }, 2));
    int seals = 0;
    // Looks at the quads alive when the first hit is counted. A seal that lost its place along
    // with the hero would lie farther than 0.1 from where the hero fell.
    for (const Fx& quad : LiveQuads::All()) {
        if (quad.picture.atlas == &TB_ATLAS && quad.picture.index == B_SEAL.index) {
            ++seals;
            EXPECT_LT(Distance(Gd(quad.p), fellAt), 0.1f);
        }
    }
    EXPECT_GT(seals, 1) << "one from before, and what the blow leaves";
    AwaitTheEnd();
}

}  // namespace
}  // namespace Orvessa::Testing
