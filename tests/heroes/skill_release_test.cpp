/*
 * Checks when the effects of a skill go off and what ends a wait for them. The release lookup and
 * KinematicRelease are fed by hand; most tests deploy a hero, cast through SectPlaySkill, queue
 * effects with QueueSkillRelease and let time run before they look at the playing clip. The cast
 * has to come first, because with no skill under way the queue refuses the effect. The last test
 * reads the course of the fixed skills from the signals they send.
 */
#include "heroes/attack/skill_release.hpp"

#include <gmock/gmock.h>

#include "heroes/attack/fixed_skills.hpp"
#include "heroes/attack/release_times.hpp"
#include "heroes/signals.hpp"
#include "stage/runner.hpp"
#include "tests/heroes/attack_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

using testing::ElementsAre;

constexpr Vec3 kTarget{5, 0, 0};

TEST(ReleaseTimes, ComeFromTheTableOrTheLength) {
    // SK_TV_823 releases at 0.5 on a two-second clip but at 0.4 on one of half a second, so a
    // listed time is kept inside a short clip. SK_A goes by its length, and its share falls as the
    // clip grows: 0.18 / 0.4 = 0.45, then 0.38, then 0.8 / 3 = 0.27.
    const struct {
        const char* name;
        float length, release;
    } cases[] = {{"SK_A", 0.4f, 0.18f},
                 {"SK_A", 1, 0.38f},
                 {"SK_A", 3, 0.8f},
                 {"Rig|SK_TV_823", 0.5f, 0.4f},
                 {"SK_TV_823", 2, 0.5f}};
    for (const auto& c : cases) {
        const auto clip = std::make_shared<AnimationClip>(c.name);
        clip->length = c.length;
        EXPECT_FLOAT_EQ(ReleaseTimes::ReleaseOf(clip), c.release) << c.name << c.length;
    }
    // Only the last row counts: the first starts with #, the second has no third column and the
    // third has no number there. A|D comes twice and ends as .5, read despite the blank before it
    // and the carriage return after it.
    EXPECT_EQ(
        ReleaseTimes::ParseMarkers("#A|B\t1\t2\nA|B\t1\nA|C\t\tsoon\nA|D\t\t1\nA|D\t\t .5\r\n"),
        (ReleaseTimes::Markers{{"A|D", 0.5f}}));
}

TEST_F(AttackTest, TheMotionAndTheMarkersAgreeOnTheRelease) {
    const auto releaseWith = [](std::vector<std::string> options) {
        Launch(std::move(options));
        const Hero hero = Deploy("TV");
        SkillRelease& skills = *hero->Layers().skills;
        skills.SectPlaySkill("SKILL_TV_50", kTarget);
        return std::pair(skills.RelT(skills.ClipOf("TV_50")), skills.RelT(skills.ClipOf("TV_46")));
    };
    const auto [marked, markedCall] = releaseWith({});
    const float measured = releaseWith({"-zarnrnd01", "1"}).first;
    EXPECT_NE(measured, marked);
    EXPECT_NEAR(measured, marked, 0.1f);
    EXPECT_EQ(markedCall, 1);
    EXPECT_FLOAT_EQ(releaseWith({"-zarnrelmarker", "0"}).second, 0.38f * 1.75f);
}

TEST_F(AttackTest, AnEmptyHandIsMeasuredInPlaceOfABladeAndTrustedOnlyWhenFast) {
    Launch({"-zarnrnd01", "1"});
    const Hero hero = Deploy("CB");
    hero->Rig().FindT("WEAPON_SPEAR")->SetActive(false);
    SkillRelease& skills = *hero->Layers().skills;
    skills.SectPlaySkill("SKILL_CB_131", kTarget);
    EXPECT_TRUE(logs.Has("long ban tay"));
    EXPECT_NEAR(skills.RelT(skills.ClipOf("CB_131")), 0.42f, 0.03f)
        << "just before the punch lands";

    // A top speed of 2.9 is too slow to trust, so the 0.38 passed in comes back. In an even
    // spread, sample 13 of 0 to 16 would stand at 13/16 = 0.81, yet the result is 0.65: a late
    // peak does not push the release that far.
    const std::vector<KinematicRelease::Sample> slow(17, {.speed = 2.9f});
    EXPECT_EQ(KinematicRelease::Derive(slow, 1, 0.38f).release, 0.38f);
    std::vector<KinematicRelease::Sample> late = slow;
    late[13].speed = 9;
    EXPECT_EQ(KinematicRelease::Derive(late, 1, 0.38f).release, 0.65f);
}

TEST_F(AttackTest, EffectsWaitForTheReleaseOfTheirOwnSkill) {
    const Hero hero = Deploy("VD");
    SkillRelease& skills = *hero->Layers().skills;
    EXPECT_EQ(skills.SectPlaySkill("SKILL_VD_1", kTarget), 0);
    EXPECT_FALSE(skills.QueueSkillRelease([] {}));

    std::vector<std::string> released;
    const auto cast = [&](const char* skillId) {
        EXPECT_GT(skills.SectPlaySkill(skillId, kTarget), 0);
        // Throws so that the next effect proves that the rest still run; two casts make the two
        // errors counted below.
        EXPECT_TRUE(skills.QueueSkillRelease([] { throw std::runtime_error("lost"); }));
        skills.QueueSkillRelease([&] {
            released.push_back(Playing(hero));
            EXPECT_NEAR(TimeOf(hero), 0.48f, 0.04f);
        });
    };
    cast("SKILL_VD_159");
    // The first skill has not released yet, so the next cast has to wait its turn and its effects
    // must not go off with the first clip.
    RunFor(0.2f);
    cast("SKILL_VD_162");
    Request(hero);
    EXPECT_EQ(Playing(hero), "SK_VD_159") << "neither a skill nor an attack breaks into it";
    RunFor(0.6f);
    // The second has hurried its wind-up, as it started late.
    EXPECT_THAT(released, ElementsAre("SK_VD_159", "SK_VD_162"));
    EXPECT_EQ(logs.Count("VFX loi: lost"), 2);

    RunFor(1);
    Request(hero);
    EXPECT_EQ(Playing(hero), "ATTACK");
}

TEST_F(AttackTest, AnInterruptionDropsWhatWaitsEvenFromInsideAnEffect) {
    const Hero hero = Deploy("CL");
    SkillRelease& skills = *hero->Layers().skills;
    skills.SectPlaySkill("SKILL_CL_175", kTarget);
    // Runs inside the release, while the effect after it is still queued; that one and the skill
    // cast next must both be dropped.
    skills.QueueSkillRelease([&] { skills.InterruptSkill(); });
    skills.QueueSkillRelease([] { ADD_FAILURE(); });
    skills.SectPlaySkill("SKILL_CL_178", kTarget);
    RunFor(0.6f);
    EXPECT_EQ(Playing(hero), "");
    EXPECT_FALSE(skills.SkillPending());
    RunFor(3);
}

TEST_F(AttackTest, ASkillWaitsForTheStopButAChargeDoesNot) {
    const Hero hero = Deploy("TV");
    SkillRelease& skills = *hero->Layers().skills;
    March(hero, {2, 0}, 0.5f);
    skills.SectPlaySkill("SKILL_TV_41", kTarget);
    // Still short of the half second allowed for stopping; the next 0.2 s goes past it.
    March(hero, {2, 0}, 0.4f);
    EXPECT_EQ(Playing(hero), "");
    March(hero, {2, 0}, 0.2f);
    EXPECT_EQ(Playing(hero), "SK_TV_41") << "after half a second it is cast on the walk";
    March(hero, {2, 0}, 0.4f);
    EXPECT_EQ(Playing(hero), "") << "and cut once it has released";

    skills.SectPlaySkill("SKILL_TV_823", kTarget);
    March(hero, {2, 0}, 0.9f);
    EXPECT_EQ(Playing(hero), "SK_TV_823");
}

TEST_F(AttackTest, WaitingForAReleaseEndsWhateverBecomesOfTheClip) {
    // The wait is given 1.2 and 0.1, and without a release it takes 1.1, even if the hero has
    // gone. A removal during a real cast, at 0.08 s, ends it almost at once, near 0.12.
    const struct {
        const char* skillId;
        bool isCast, dies;
        float seconds;
    } cases[] = {{"SKILL_MG_194", true, false, 0.38f},
                 {"SKILL_MG_194", true, true, 0.12f},
                 {"SKILL_MG_194", false, false, 1.1f},
                 {"SKILL_MG_194", false, true, 1.1f},
                 {"SKILL_MG_1", true, false, 1.1f}};
    for (const auto& c : cases) {
        const Hero hero = Deploy("MG");
        if (c.isCast) {
            hero->Layers().skills->SectPlaySkill(c.skillId, kTarget);
        }
        const float began = Time::Now();
        const RunningSteps wait =
            ZARN_TLSkillFx::Runner::Ensure().Run(WaitRelease(hero, c.skillId, 1.2f, 0.1f));
        RunFor(0.08f);
        if (c.dies) {
            Remove(hero);
        }
        EXPECT_TRUE(RunUntil([&] { return !wait.IsRunning(); }));
        EXPECT_NEAR(Time::Now() - began, c.seconds, 0.03f) << c.skillId << c.isCast << c.dies;
    }
}

TEST_F(AttackTest, AFixedSkillRunsItsCourseUnlessAnotherReplacesIt) {
    const Hero hero = Deploy();
    FixedSkills& skills = *hero->Layers().fixedSkills;
    std::vector<std::string> events;
    const auto note = [&](const char* what) {
        // The text is captured by value, as the parameter is gone by the time a signal fires; the
        // list of events lives on in the test.
        return [&, what](HeroRig&, int skill) { events.push_back(what + std::to_string(skill)); };
    };
    AttackEvents::fixedSkillBegan.Connect(&listener, note("began"));
    AttackEvents::fixedSkillLanded.Connect(&listener, note("landed"));
    AttackEvents::fixedSkillEnded.Connect(&listener, note("ended"));

    EXPECT_FALSE(skills.PlaySkill(-1, {}));
    EXPECT_FALSE(skills.PlaySkill(3, {}));
    ASSERT_TRUE(skills.PlaySkill(0, {.SkillTarget = kTarget}));
    RunFor(0.2f);
    // Replaces skill 0 before it lands, hence ended0 without landed0 below. The attack requested
    // next replaces nothing.
    skills.PlaySkill(2, {.SkillTarget = kTarget});
    Request(hero);
    EXPECT_EQ(skills.SkillIdx(), 2);
    RunFor(skills.SkillLen0(2) + 0.1f);
    EXPECT_EQ(skills.SkillIdx(), -1);
    EXPECT_THAT(events, ElementsAre("began0", "ended0", "began2", "landed2", "ended2"));
}

}  // namespace
}  // namespace Orvessa::Testing
