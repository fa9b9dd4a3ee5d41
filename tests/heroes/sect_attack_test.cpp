/*
 * Tests a hero's attacks from the request to their outcome: which clip plays, how it is heard, how
 * walking holds or cuts it, and when its numbers and strikes appear. Most cases deploy a hero, ask
 * for an attack, let frames run and then look at the rig's action and clip. Sounds are counted
 * through a counter shared by the whole program, so tests compare it before and after. Stage
 * settings and launch options are shared too, and have to be set before the attack they should
 * affect.
 */
#include <gmock/gmock.h>

#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/flinch.hpp"
#include "heroes/signals.hpp"
#include "services/audio/audio_mix.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"
#include "tests/heroes/attack_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

using testing::ElementsAre;

TEST_F(AttackTest, EveryHeroSwingsItsArmAndComesToRest) {
    std::vector<std::string> codes(std::begin(kSectCodes), std::end(kSectCodes));
    // The empty code adds the hero without a sect to the list.
    codes.emplace_back();
    for (const std::string& code : codes) {
        SCOPED_TRACE(code);
        const Hero hero = Deploy(code);
        ASSERT_TRUE(hero);
        const HeroRig& rig = hero->Rig();
        // Measured in the model's own space, so that moving or turning the whole figure does not
        // pass for a swing of the arm.
        const auto hand = [&] { return rig.model->ToLocal(rig.FindT("RightHand")->Position()); };
        RunFrames(10);
        const Vec3 rest = hand();
        const int sounds = ZARN_AudioMix::Req;
        Request(hero);
        float reach = 0;
        EXPECT_TRUE(RunUntil(
            [&] {
                // The condition also does the measuring: it is evaluated as the frames run and
                // keeps the farthest distance from rest, since by the time the action ends the
                // hand may be back.
                reach = std::max(reach, Distance(hand(), rest));
                return !rig.action.Plays();
            },
            1.5f));
        EXPECT_GT(reach, 0.05f);
        if (!code.empty()) {  // the sabre's slices sound by themselves
            EXPECT_EQ(ZARN_AudioMix::Req - sounds, 1);
        }
        Remove(hero);
    }
}

TEST_F(AttackTest, OnlyTheAttackersBladeIsHeardAndRoomsSoundItThemselves) {
    const struct {
        const char* whose;
        bool isAttacker = false;
        bool isInRoom = false;
        int sounds = 0;
    } cases[] = {
        {.whose = "another player's, in a replay", .isAttacker = true, .sounds = 1},
        {.whose = "a defender's"},
        {.whose = "one in a room", .isAttacker = true, .isInRoom = true},
    };
    for (const auto& [whose, isAttacker, isInRoom, sounds] : cases) {
        const std::string visual = "VYP:a0:h0:w0";
        const Handle<Node> unit = NodeAt({0, 0});
        const Hero hero = ZARN_Char3D::AttachRemote(unit, ZARN_DirSprite::Attach(unit, visual),
                                                    1.1f, "SECT_06", visual, "SECT_06_R1");
        ASSERT_TRUE(hero);
        // An empty handle means this unit is not the attacker, which is how the defender's case is
        // made.
        Stage::SetHeroNode(isAttacker ? unit : Handle<Node>());
        Stage::room.inWorld = isInRoom;
        const int before = ZARN_AudioMix::Req;
        Request(hero);
        // Long enough for a sound that comes late in the swing to be counted as well.
        RunFor(1.5f);
        EXPECT_EQ(ZARN_AudioMix::Req - before, sounds) << whose;
        Remove(hero);
    }
}

TEST_F(AttackTest, QuickAttacksChainAndLoneOnesThrust) {
    // The pause is the time from one request to the next. At 2 seconds the TV hero goes through
    // three clips and wraps to the first, at 3 the chain has lapsed and it starts over, and the
    // options shorten the chain to two clips or switch it off.
    const struct {
        const char* code;
        std::vector<std::string> options;
        float pause;
        std::vector<std::string> clips;
    } cases[] = {
        {"TV", {}, 2, {"ATTACK", "ATTACK2", "ATTACK3", "ATTACK"}},
        {"TV", {}, 3, {"ATTACK", "ATTACK"}},
        {"TV", {"-zarntvq", "0"}, 1.5f, {"ATTACK", "ATTACK2", "ATTACK"}},
        {"TV", {"-zarntvchain", "0"}, 1, {"ATTACK", "ATTACK"}},
        {"VD", {}, 2.1f, {"ATTACK", "ATTACK"}},
        {"NM", {}, 0.5f, {"NMH_ATTACK", "NMH_ATTACK2", "NMH_ATTACK"}},
    };
    for (const auto& c : cases) {
        Launch(c.options);
        const Hero hero = Deploy(c.code);
        for (const std::string& clip : c.clips) {
            Request(hero);
            // Read before any frame runs, so the clip has to be chosen within the request itself.
            EXPECT_EQ(Playing(hero), clip) << c.code << " every " << c.pause;
            RunFor(c.pause);
        }
        Remove(hero);
    }
}

TEST_F(AttackTest, ARoomsFigureFacesItsTargetAndTakesTheAdvancedAttacksInTurn) {
    const Hero hero = ZARN_Char3D::AttachCode(NodeAt({}), 1, "TY");
    HeroClips& clips = hero->Rig().clips;
    // Filled by hand with one base clip and one advanced clip, so the turns must go base,
    // advanced, base. The sweep clip is the one reported as ATTACK2.
    clips.advBaseAtk = clips.slots[HeroSlot::ATTACK];
    clips.advAtk = {clips.tvSweepClip};
    for (const char* clip : {"ATTACK", "ATTACK2", "ATTACK"}) {
        hero->Layers().chain->MpNormalAttack({-5, 0, 0}, /*hasTarget=*/true);
        RunFor(0.3f);
        EXPECT_EQ(Playing(hero), clip);
        // The target lies at negative x. A value below -0.99 allows the figure to be about 8
        // degrees off.
        EXPECT_LT(hero->Rig().model->Forward().x, -0.99f);
        RunFor(2);
    }
    // Compares the counter itself and not a difference, so it relies on the count being zero when
    // the test begins.
    EXPECT_EQ(ZARN_AudioMix::Req, 0) << "its room lets blows sound";
}

TEST_F(AttackTest, ASectHeroStopsBeforeItSwings) {
    const Hero hero = Deploy("VD");
    const Vec2 pace(1, 0);
    March(hero, pace, 0.5f);
    // Asked for in mid-walk, the swing is held back: nothing plays during the next 0.1 seconds of
    // walking, and it starts once the hero stands.
    hero->Rig().driver->PlayOnce("at01");
    March(hero, pace, 0.1f);
    EXPECT_EQ(Playing(hero), "");
    EXPECT_TRUE(RunUntil([&] { return Playing(hero) == "ATTACK"; }, 0.3f));

    March(hero, pace, 0.16f);
    EXPECT_EQ(Playing(hero), "") << "walking on ends the swing";

    hero->Rig().driver->PlayOnce("at01");
    // This time the walk outlasts the wait. The request must lapse, not stay queued until the hero
    // stops.
    March(hero, pace, 0.6f);
    EXPECT_FALSE(RunUntil([&] { return hero->Rig().action.Plays(); }, 1)) << "it was dropped";
}

TEST_F(AttackTest, AHeroThatMaySwingOnTheWalkDropsOnlyItsRecovery) {
    for (const auto& [moveCut, recovers] : {std::pair{"1", false}, {"0", true}}) {
        // With stopping first switched off the swing starts on the walk. Both heroes are still
        // swinging at 0.6 seconds, and by 0.74 only the one without the cut is still in its
        // recovery.
        Launch({"-zarnstopfirst", "0", "-zarnmovecut", moveCut});
        const Hero hero = Deploy("VD");
        Request(hero);
        March(hero, {1, 0}, 0.6f);
        EXPECT_EQ(Playing(hero), "ATTACK");
        March(hero, {1, 0}, 0.14f);
        EXPECT_EQ(hero->Rig().action.Plays(), recovers);
        Remove(hero);
    }
}

TEST_F(AttackTest, ASectsNumbersAppearAsItsAttackLands) {
    const Hero hero = Deploy("NM");
    std::vector<std::string> shown;
    const auto show = [&](const char* what) { return [&, what] { shown.emplace_back(what); }; };
    // With no attack under way there is nothing for an extra to wait for, so it is refused.
    EXPECT_FALSE(SectNumbers::SectDeferExtra(show("alone")));

    Request(hero);
    EXPECT_TRUE(SectNumbers::SectDeferNum(show("first")));
    EXPECT_TRUE(SectNumbers::SectDeferExtra(show("element")));
    // Queued between two good ones: its exception must be reported once and must not keep "second"
    // from appearing.
    SectNumbers::SectDeferNum([] { throw std::runtime_error("gone"); });
    SectNumbers::SectDeferNum(show("second"));
    expectedExceptions = 1;
    const auto runsUntilShown = [&] {
        shown.clear();
        return RunUntil([&] {
            SectNumbers::SectNumTick();
            return !shown.empty();
        });
    };
    ASSERT_TRUE(runsUntilShown());
    EXPECT_NEAR(TimeOf(hero), 0.72f, 0.03f);
    // Numbers come in the order they were queued and extras after them, so "element" is last
    // although it was handed in before "second".
    EXPECT_THAT(shown, ElementsAre("first", "second", "element"));

    RunFor(0.5f);
    SectNumbers::SectDeferNum(show("just after"));
    // No tick runs in between, so a number offered this soon after the landing is shown within the
    // call.
    EXPECT_EQ(shown.back(), "just after");

    RunFor(0.2f);
    const float offered = Time::Now();
    SectNumbers::SectDeferNum(show("no attack"));
    ASSERT_TRUE(runsUntilShown());
    // With the attack too long past, the number waits about 0.31 seconds from when it was offered
    // and then appears by itself.
    EXPECT_NEAR(Time::Now() - offered, 0.31f, 0.02f);
}

TEST_F(AttackTest, TheSpearThrustsAsOftenAsASkillAsksAndHoldsNoNumbers) {
    const Hero hero = Deploy("TV");
    // False tells the caller that nothing was held back, so it has to show the number itself.
    EXPECT_FALSE(SectNumbers::SectDeferNum([] {}));
    std::vector<AttackEvents::SpearStrike> strikes;
    std::vector<std::string> events;
    AttackEvents::spearStruck.Connect(&listener,
                                      [&](const auto& strike) { strikes.push_back(strike); });
    AttackEvents::spearEvent.Connect(
        &listener, [&](HeroRig&, std::string_view event) { events.emplace_back(event); });

    hero->Layers().chain->SectPlayAttack({5, 0, 0}, 3);
    RunFor(2);
    ASSERT_EQ(strikes.size(), 3u);
    EXPECT_GT(strikes.back().tip.x, hero->Rig().M);
    EXPECT_GT(strikes.back().direction.x, 0);
    EXPECT_TRUE(strikes.back().isOfSkill);
    // Three strikes still make one attack: release and contact are each announced once.
    EXPECT_THAT(events, ElementsAre("TV_ATTACK_RELEASE", "TV_ATTACK_CONTACT"));

    Request(hero);
    RunFor(2);
    // The list is not cleared, so the ordinary attack adds a single strike to the skill's three.
    ASSERT_EQ(strikes.size(), 4u);
    EXPECT_FALSE(strikes.back().isOfSkill);
}

TEST_F(AttackTest, AStruckHeroLeansAwayAndRightsItself) {
    const Hero hero = Deploy("DM");
    const HeroRig& rig = hero->Rig();
    hero->Layers().flinch->HitFlinch({1, 0}, 5, kRed);
    RunFrames(2);
    // The blow pushes towards positive x, so the model's up axis tips that way, by more than about
    // 6 degrees and at most 12. The light sits on the opposite side, where the blow came from.
    EXPECT_GT(rig.model->Up().x, 0.1f);
    EXPECT_LE(Angle(rig.model->Up(), kUp), 12);
    const auto light = rig.room.GetNode()->Find<Light>("~ZARN3D_HitLight");
    EXPECT_LT(light->GetNode()->LocalPosition().x, 0);
    EXPECT_TRUE(light->Enabled());

    RunFor(0.32f);
    EXPECT_NEAR(rig.model->Up().x, 0, 1e-4f);
    EXPECT_FALSE(light->Enabled());
}

}  // namespace
}  // namespace Orvessa::Testing
