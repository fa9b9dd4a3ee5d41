// Plays the 3D effect of every skill that has one. A new row of a sect joins by itself.
#include "engine/scene/fixed_step.hpp"
#include "engine/scene/registry.hpp"
#include "skills/dispatch/sects.hpp"
#include "skills/layer/skill_bench.hpp"
#include "skills/toolkit/rocks.hpp"
#include "skills/toolkit/trail.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/react/world_react.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Keepwright::Skills;

enum class Mishap { None, HeroGoes, TargetGoes, WorldGoes };

class EveryEffect : public SkillTest {
protected:
    void Enter() {
        SignIn({.options = {"-zarnbench", "1", "-zarnworldreact", "1", "-zarnlightpool", "1"}});
        ASSERT_TRUE(ZARN_SkillBench::On());
    }

    /// Makes what the first effects leave for good: batches, the mixer's voices, the camera's
    /// motions.
    void PlayAllOnce() {
        const FixedStep pace(0.05f);
        for (const SkillEffect& effect : AllSectEffects()) {
            PlayOut(effect);
        }
    }

    /// False for NaN too.
    static bool IsSound(Vec3 point) { return Length(point) < 1000; }

    static bool IsPlaying() { return ZARN_SkillBench::IsPlaying(); }

    static void CheckQuads(std::string_view skill) {
        for (const Fx& quad : LiveQuads::All()) {
            ASSERT_TRUE(IsSound(quad.p) && IsSound(quad.v) && quad.SizeNow() < 100) << skill;
        }
    }

    /// Gives the most quads that it showed at once.
    int PlayOut(const SkillEffect& effect, Mishap mishap = Mishap::None) {
        constexpr float kLongest = 10;
        constexpr float kMishapAt = 0.3f;
        PlayEffects(effect.skillId, CastAtTarget(/*cells=*/2));
        EXPECT_TRUE(IsPlaying()) << effect.skillId;
        const float started = Time::Now();
        std::size_t most = 0;
        while (IsPlaying() && Time::Now() - started < kLongest) {
            RunFrames();
            CheckQuads(effect.skillId);
            most = std::max(most, LiveQuads::All().size());
            if (Time::Now() - started > kMishapAt) {
                Suffer(mishap);
            }
        }
        EXPECT_FALSE(IsPlaying()) << effect.skillId << " goes on for ever";
        return static_cast<int>(most);
    }

    void Suffer(Mishap mishap) {
        if (mishap == Mishap::HeroGoes && hero) {
            hero->GetNode()->Destroy();
        } else if (mishap == Mishap::TargetGoes && target) {
            target->Destroy();
        } else if (mishap == Mishap::WorldGoes) {
            ZARN_World3D::SetShow(false);
        }
    }

    static bool StrikesNothing(std::string_view skill) {
        constexpr std::string_view kHarmless[] = {"SKILL_CL_177", "SKILL_CL_191", "SKILL_MG_194",
                                                  "SKILL_MG_861"};
        return std::ranges::count(kHarmless, skill) > 0;
    }
};

TEST_F(EveryEffect, EndsOnTimeAtAnyPaceAndLeavesNothing) {
    Enter();
    PlayAllOnce();
    for (const int framesPerSecond : {20, 60}) {
        const FixedStep pace(1.0f / framesPerSecond);
        for (const SkillEffect& effect : AllSectEffects()) {
            const std::size_t nodes = Node::Roots().size();
            const int impacts = ZARN_WorldReact::Impacts;
            EXPECT_GT(PlayOut(effect), 0) << effect.skillId;
            RunFrames(2);
            EXPECT_EQ(Node::Roots().size(), nodes) << effect.skillId;
            EXPECT_EQ(ZARN_WorldReact::Impacts > impacts, !StrikesNothing(effect.skillId))
                << effect.skillId;
        }
    }
}

TEST_F(EveryEffect, OutlivesItsHeroItsTargetAndItsWorld) {
    Enter();
    PlayAllOnce();
    const FixedStep pace(0.05f);
    for (const Mishap mishap : {Mishap::HeroGoes, Mishap::TargetGoes, Mishap::WorldGoes}) {
        const std::size_t nodes = Node::Roots().size();
        for (const SkillEffect& effect : AllSectEffects()) {
            if (ZARN_SkillBench::On()) {
                PlayOut(effect, mishap);
            }
        }
        RunFrames(2);
        EXPECT_LE(Node::Roots().size(), nodes);
    }
    EXPECT_TRUE(LiveQuads::All().empty());
}

TEST_F(EveryEffect, IsPainted) {
    Enter();
    const FixedStep pace(0.05f);
    for (const SkillEffect& effect : AllSectEffects()) {
        PlayEffects(effect.skillId, CastAtTarget());
        std::vector<Bitmap> moments;
        for (int i = 0; i < 6; ++i) {
            const Bitmap screen = Draw();
            const Int2 middle(screen.Width() / 2, screen.Height() / 2);
            moments.push_back(screen.Cropped({middle.x - 200, middle.y - 250, 400, 400}));
            RunFrames(6);
        }
        KeepPicture(Strip(moments, 3), fmt::format("skill_{}", effect.skillId));
        ZARN_SkillBench::ClearAll();
    }
}

TEST_F(EveryEffect, OwnsItsStonesAndTrails) {
    Enter();
    const FixedStep pace(0.05f);
    PlayOut(AllSectEffects().front());
    const std::size_t nodes = Node::Roots().size();
    Trail trail;
    ZARN_SkillBench::Play(*Aim::Of(CastAtTarget()), [&trail](Seq& fx) {
        if (fx.First()) {
            SpawnRocks(fx, fx.aim.g, /*count=*/8, /*power=*/2);
            trail = MakeTrail(fx, {0.4f, 0.9f, 1}, /*width=*/0.3f, /*mostPoints=*/16);
        }
        trail.Push(fx.aim.Along(fx.t) + kUp * (1 + std::sin(6 * fx.t)));
        return fx.t < 1;
    });
    RunFrames(8);
    EXPECT_EQ(Node::Roots().size(), nodes + 9);
    EXPECT_EQ(trail.strip->mesh->VertexCount(), 16);
    Photograph("skill_stones_and_trail");
    RunFrames(15);
    EXPECT_EQ(Node::Roots().size(), nodes);
}

}  // namespace
}  // namespace Orvessa::Testing
