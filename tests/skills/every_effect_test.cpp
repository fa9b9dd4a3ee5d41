// Plays the 3D effect of every skill that has one. A new row of a sect joins by itself.
#include <map>

#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "skills/cast_routes.hpp"
#include "skills/sects.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/live_shapes.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Keepwright::Skills;

// What befalls the scene while an effect plays; PlayOut hands it to Suffer.
enum class Mishap { None, HeroGoes, TargetGoes, WorldGoes };

// Plays skills from AllSkills to their end and checks what they show, strike and leave. The checks
// of nodes hold only after PlayAllOnce, since a first play makes nodes that stay.
class EveryEffect : public SkillTest {
protected:
    // The caller's options follow the fixed ones. The ASSERT leaves only this helper when it
    // fails, not the test that called it.
    void Enter(std::vector<std::string> more = {}) {
        std::vector<std::string> options{"-zarnbench",     "1", "-zarnworldreact", "1",
                                         "-zarnlightpool", "1"};
        std::ranges::move(more, std::back_inserter(options));
        SignIn({.options = std::move(options)});
        ASSERT_TRUE(ZARN_SkillBench::On());
    }

    /// Makes what the first effects leave for good: batches, the mixer's voices, the camera's
    /// motions.
    void PlayAllOnce() {
        const FixedStep pace(0.05f);
        for (const SectSkill& skill : AllSkills()) {
            PlayOut(skill);
        }
    }

    /// False for NaN too.
    static bool IsSound(Vec3 point) { return Length(point) < 1000; }

    static bool IsPlaying() { return ZARN_SkillBench::IsPlaying(); }

    // A size that is NaN fails too, as it is not less than 100.
    static void CheckQuads(std::string_view skill) {
        for (const Fx& quad : LiveQuads::All()) {
            ASSERT_TRUE(IsSound(quad.p) && IsSound(quad.v) && quad.SizeNow() < 100) << skill;
        }
    }

    /// Gives the most quads that it showed at once.
    int PlayOut(const SectSkill& skill, Mishap mishap = Mishap::None) {
        // Both times are in seconds of the game's clock, counted from the cast. The limit keeps an
        // effect that never ends from hanging the test; the check after the loop then reports it.
        constexpr float kLongest = 10;
        constexpr float kMishapAt = 0.3f;
        PlayEffects(skill.id, CastAtTarget(/*cells=*/2));
        EXPECT_TRUE(IsPlaying()) << skill.id;
        const float started = Time::Now();
        std::size_t most = 0;
        while (IsPlaying() && Time::Now() - started < kLongest) {
            RunFrames();
            CheckQuads(skill.id);
            most = std::max(most, LiveQuads::All().size());
            // This holds in each frame after the moment has passed, so Suffer is called again and
            // again until the effect ends.
            if (Time::Now() - started > kMishapAt) {
                Suffer(mishap);
            }
        }
        EXPECT_FALSE(IsPlaying()) << skill.id << " goes on for ever";
        return static_cast<int>(most);
    }

    // The steps are 0.05 s and about 0.017 s. An effect that counts frames where it should count
    // time would strike another number of times or outlast its limit at one of them. The prefix
    // picks the skills, such as those of one sect.
    void PlayAtBothPaces(std::string_view prefix) {
        for (const int framesPerSecond : {20, 60}) {
            const FixedStep pace(1.0f / framesPerSecond);
            for (const SectSkill& skill : AllSkills()) {
                if (skill.id.starts_with(prefix)) {
                    PlayTidily(skill);
                }
            }
        }
    }

    // Takes the number of root nodes and of impacts before the play and compares afterwards. The
    // nodes must be equal, so a node too few fails as well as one left over.
    void PlayTidily(const SectSkill& skill) {
        const std::size_t nodes = Node::Roots().size();
        const int before = ZARN_WorldReact::Impacts;
        EXPECT_GT(PlayOut(skill), 0) << skill.id;
        // Chips of stone fly on for a moment.
        const auto isTidy = [nodes] { return Node::Roots().size() == nodes; };
        // The effect itself has ended by now; up to 3 s more are granted for the nodes that
        // outlast it.
        EXPECT_TRUE(RunUntil(isTidy, 3)) << skill.id;
        EXPECT_EQ(ZARN_WorldReact::Impacts - before, ImpactsOf(skill.id)) << skill.id;
    }

    // Does no harm when called again: the handles are tested before something is destroyed, and
    // hiding the world twice changes nothing more.
    void Suffer(Mishap mishap) {
        if (mishap == Mishap::HeroGoes && hero) {
            hero->GetNode()->Destroy();
        } else if (mishap == Mishap::TargetGoes && target) {
            target->Destroy();
        } else if (mishap == Mishap::WorldGoes) {
            ZARN_World3D::SetShow(false);
        }
    }

    /// How often it strikes the scenery. Those that are not listed strike once.
    static int ImpactsOf(std::string_view skill) {
        // A skill needs a row here only when its number is not 1, and one that strikes nothing
        // must be listed with 0. The numbers hold at both paces.
        constexpr std::pair<std::string_view, int> kImpacts[] = {
            {"SKILL_CB_131", 2},    {"SKILL_CB_134", 3},     {"SKILL_CL_177", 0},
            {"SKILL_CL_181", 4},    {"SKILL_CL_188", 4},     {"SKILL_CL_190", 4},
            {"SKILL_CL_191", 0},    {"SKILL_CL_192", 8},     {"SKILL_DM_62", 2},
            {"SKILL_DM_66", 6},     {"SKILL_DM_69", 3},      {"SKILL_DM_74", 7},
            {"SKILL_DT_229", 3},    {"SKILL_DT_230", 0},     {"SKILL_MG_194", 0},
            {"SKILL_MG_861", 0},    {"SKILL_ND_80", 2},      {"SKILL_ND_83", 2},
            {"SKILL_ND_833", 6},    {"SKILL_ND_90", 2},      {"SKILL_NM_96", 2},
            {"SKILL_NM_99", 2},     {"SKILL_NM_110", 0},     {"SKILL_NM_835", 0},
            {"SKILL_SL_CON_25", 0}, {"SKILL_SL_CON_29", 2},  {"SKILL_SL_CON_31", 4},
            {"SKILL_SL_CON_36", 8}, {"SKILL_SL_CON_822", 2}, {"SKILL_SL_DAO_21", 2},
            {"SKILL_NM_837", 3},    {"SKILL_NM_867", 0},     {"SKILL_TY_122", 0},
            {"SKILL_TY_123", 5},    {"SKILL_TN_151", 0},     {"SKILL_TN_153", 9},
            {"SKILL_TV_38", 2},     {"SKILL_TV_50", 2},      {"SKILL_TV_55", 0},
            {"SKILL_TV_56", 2},     {"SKILL_TY_839", 0},     {"SKILL_VD_161", 0},
            {"SKILL_VD_165", 3},
        };
        // Compares by the first of each pair. For an id without a row the search gives the end of
        // the array, which must not be read, hence the test before second.
        const auto* found =
            std::ranges::find(kImpacts, skill, &std::pair<std::string_view, int>::first);
        return found != std::end(kImpacts) ? found->second : 1;
    }
};

TEST_F(EveryEffect, EndsOnTimeAtAnyPaceAndLeavesNothing) {
    Enter();
    PlayAllOnce();
    PlayAtBothPaces("SKILL_");
}

TEST_F(EveryEffect, HammersAndTheirBellCanBePictures) {
    // The same table of impacts is used with this option at 0, so the other look must strike as
    // often as the usual one.
    Enter({"-zarntvc3d", "0"});
    PlayAllOnce();
    PlayAtBothPaces("SKILL_TV_");
}

TEST_F(EveryEffect, OutlivesItsHeroItsTargetAndItsWorld) {
    Enter();
    PlayAllOnce();
    const FixedStep pace(0.05f);
    for (const Mishap mishap : {Mishap::HeroGoes, Mishap::TargetGoes, Mishap::WorldGoes}) {
        // Hero and target must both stand before the nodes are counted. They are replaced again
        // before each skill, because the skill before may have lost one of them.
        ReplaceTheFallen();
        const std::size_t nodes = Node::Roots().size();
        for (const SectSkill& skill : AllSkills()) {
            ReplaceTheFallen();
            // WorldGoes leaves the world hidden, and the next skill has to begin in a visible one.
            ZARN_World3D::SetShow(true);
            PlayOut(skill, mishap);
        }
        RunFrames(2);
        // Fewer nodes are allowed here, since the last mishap may have taken the hero or the
        // target away.
        EXPECT_LE(Node::Roots().size(), nodes);
    }
    EXPECT_TRUE(LiveQuads::All().empty());
}

TEST_F(EveryEffect, ThatStaysWithItsHeroEndsWhereHeFalls) {
    Enter({"-zarntlwow", "0"});
    const FixedStep pace(0.05f);
    for (const char* skill : {"SKILL_MG_861", "SKILL_SL_DAO_820", "SKILL_TV_55", "SKILL_CL_177"}) {
        // The round before left the hero disabled. He is never destroyed here, so his handle stays
        // valid and the effects have to notice that he is disabled.
        hero->SetEnabled(true);
        PlayEffects(skill, CastAtTarget(/*cells=*/6));
        RunFrames(8);
        EXPECT_TRUE(IsPlaying()) << skill;
        hero->SetEnabled(false);  // as rooms leave the fallen
        RunFrames(2);
        EXPECT_FALSE(IsPlaying()) << skill;
        ZARN_SkillBench::ClearAll();
    }
}

TEST_F(EveryEffect, IsShownByACastInARaid) {
    Enter();
    const FixedStep pace(0.05f);
    for (const SectSkill& skill : AllSkills()) {
        if (skill.cast.route == Route::Palm) {
            continue;
        }
        HeroCast cast{.figure = hero->GetNode(), .building = target, .point = targetAt};
        cast.skill.skillId = skill.id;
        // The order matters: NmSkill has to accept the cast first, and then its effect must be
        // playing at once, before a frame has run.
        EXPECT_TRUE(ZARN_EfkNC::NmSkill(cast) && IsPlaying()) << skill.id;
        ZARN_SkillBench::ClearAll();
    }
}

TEST_F(EveryEffect, IsPainted) {
    Enter();
    const FixedStep pace(0.05f);
    for (const SectSkill& skill : AllSkills()) {
        PlayEffects(skill.id, CastAtTarget());
        std::vector<Bitmap> moments;
        for (int i = 0; i < 6; ++i) {
            const Bitmap screen = Draw();
            const Int2 middle(screen.Width() / 2, screen.Height() / 2);
            moments.push_back(screen.Cropped({middle.x - 200, middle.y - 200, 400, 400}));
            // Spreads six pictures over the length of the effect. One of 3 s gives 3 / 0.3 = 10
            // frames between pictures; a very short one still moves on by 2.
            RunFrames(std::max(2, RoundToInt(SigDur(skill.id) / (6 * 0.05f))));
        }
        KeepPicture(Strip(moments, 3), fmt::format("skill_{}", skill.id));
        ZARN_SkillBench::ClearAll();
    }
}

TEST_F(EveryEffect, ThatDrawsAPictureAgainAndAgainDoesSoNoOftenerOnAFastDisplay) {
    Enter();
    // Counts for each picture how many quads were born with it while the skill played. The key is
    // the path of the atlas and the index within it.
    const auto born = [this](std::string_view skill, int framesPerSecond) {
        constexpr float kOneFrame = 0.02f;  // what is drawn anew in each frame may be
        const FixedStep pace(1.0f / framesPerSecond);
        std::map<std::pair<std::string_view, int>, int> pictures;
        int newest = 0;
        PlayEffects(skill, CastAtTarget(/*cells=*/2));
        while (IsPlaying()) {
            RunFrames();
            for (const Fx& quad : LiveQuads::All()) {
                // A quad is counted once, in the first frame that shows it, because later its id
                // is no longer above the newest one seen. This relies on ids that grow and on a
                // list that ends with the newest quad.
                const bool isNew = quad.id > newest && quad.life > kOneFrame;
                pictures[{quad.picture.atlas->path, quad.picture.index}] += isNew ? 1 : 0;
            }
            // An empty list keeps the old mark; falling back to 0 would not be wrong for new quads
            // but for old ones that are counted by it.
            newest = LiveQuads::All().empty() ? newest : LiveQuads::All().back().id;
        }
        ZARN_SkillBench::ClearAll();
        return pictures;
    };
    for (const char* skill :
         {"SKILL_CB_137", "SKILL_CB_491", "SKILL_CL_181", "SKILL_CL_188", "SKILL_DM_66"}) {
        // Not const, because looking up a picture that did not appear at 60 frames adds it with 0,
        // which leaves it a limit of 8. With 20 births at 60 frames the limit at 120 is 38, so a
        // birth in each frame, which gives about 40, fails.
        auto usual = born(skill, 60);
        for (const auto& [picture, count] : born(skill, 120)) {
            EXPECT_LE(count, 1.5f * static_cast<float>(usual[picture]) + 8)
                << skill << " " << picture.first << " " << picture.second;
        }
    }
}

TEST_F(EveryEffect, DrawsATrailAsLongOnAFastDisplay) {
    Enter();
    // Gives the distance between the ends of a trail after half a second of straight flight at a
    // speed in metres per second. With a point kept for each frame, 12 points at speed 6 would
    // span 1.1 m at 60 frames and only 0.46 m at 144.
    const auto length = [this](int framesPerSecond, float speed) {
        const FixedStep pace(1.0f / framesPerSecond);
        Trail trail;
        ZARN_SkillBench::Play(*Aim::Of(CastAtTarget()), [&](Seq& fx) {
            if (fx.First()) {
                trail = MakeTrail(fx, kWhite, /*width=*/0.3f, /*mostPoints=*/12);
            }
            trail.Push(fx.aim.from + kRight * (speed * fx.t));
            // The effect never ends by itself; ClearAll ends it. The trail is a local of the outer
            // lambda, so its points can still be read after that.
            return true;
        });
        RunFrames(framesPerSecond / 2);
        ZARN_SkillBench::ClearAll();
        return Distance(trail.pts.front(), trail.pts.back());
    };
    EXPECT_NEAR(length(144, 6), length(60, 6), 0.1f);
    EXPECT_NEAR(length(120, 2), length(60, 2), 0.1f);
}

TEST_F(EveryEffect, OwnsItsStonesAndTrails) {
    Enter();
    const FixedStep pace(0.05f);
    // One skill is played out first, so that nodes which a first effect leaves for good are
    // already in the count.
    PlayOut(AllSkills().front());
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
    // Eight stones and the one strip of the trail.
    EXPECT_EQ(Node::Roots().size(), nodes + 9);
    EXPECT_EQ(trail.strip->mesh->VertexCount(), 16);
    Photograph("skill_stones_and_trail");
    // With the 8 frames before, this makes 1.15 s, just past the second after which the step
    // returns false. Stones and strip must go with their effect.
    RunFrames(15);
    EXPECT_EQ(Node::Roots().size(), nodes);
}

}  // namespace
}  // namespace Orvessa::Testing
