/*
 * Drives heroes through attack requests, marches and simulated time, and checks the poses, delayed
 * hit numbers, debris, accent meshes and combo states that come of it. A request may start a swing
 * at once, wait until the hero stands still, or lead the combo on to its next phrase. Numbers
 * offered during a swing wait in one shared queue until the player's contact, a cut or a time
 * limit lets them go. Options that choose the attack path have to be launched before the hero is
 * deployed.
 */
#include <gmock/gmock.h>

#include "heroes/attack/combo_phrases.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/attack/mx_contact.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/blade/room_fx.hpp"
#include "heroes/hooks.hpp"
#include "tests/heroes/attack_test.hpp"
#include "tests/support/core/log_capture.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

TEST_F(AttackTest, ARestartedSwingGrowsOutOfThePoseItInterrupts) {
    const Hero hero = Deploy();
    const Handle<Node> hand = hero->Rig().FindT("RightHand");
    Request(hero, "mg01");
    EXPECT_FALSE(hero->Rig().action.Plays());

    Request(hero);
    RunFor(0.2f);
    const Vec3 woundUp = hand->Position();
    Request(hero);
    EXPECT_LT(TimeOf(hero), 0.03f);
    // Measured right after the restart. It has to be less than half of the way covered two frames
    // later, which shows a blend out of the old pose and not a snap to the new one.
    const float jump = Distance(hand->Position(), woundUp);
    RunFrames(2);
    EXPECT_LT(jump, Distance(hand->Position(), woundUp) / 2);

    // While the touch joystick is hooked in, a request leaves the running swing alone, so its time
    // stays above 0.07 s; a restart would put it below 0.03 s. The hook is shared, so it is
    // cleared before anything else runs.
    HeroHooks::touchJoystick.Fill([] { return 0.0f; });
    Request(hero);
    HeroHooks::touchJoystick.Clear();
    EXPECT_GT(TimeOf(hero), 0.07f) << "a second tap does not restart it";
}

TEST_F(AttackTest, TheModularHeroStopsBeforeItSwingsOnEitherPath) {
    const Vec2 pace(1, 0);
    for (const char* mx : {"1", "0"}) {
        Launch({"-zarn3dmx", mx, "-zarncoreseq", "B:7-29#17,A:10-28#17"});
        const Hero hero = Deploy();
        const auto swings = [&] { return hero->Rig().action.Plays(); };
        // The request is made on the march and has to wait for the hero to stop. After 0.3 s more
        // of walking it still counts and the swing follows within 0.5 s; after 0.7 s it has
        // lapsed.
        for (const auto& [walksOn, swingsThen] : {std::pair{0.3f, true}, {0.7f, false}}) {
            March(hero, pace, 0.5f);
            hero->Rig().driver->PlayOnce("at01");
            March(hero, pace, walksOn);
            EXPECT_FALSE(swings()) << mx;
            EXPECT_EQ(RunUntil(swings, 0.5f), swingsThen) << mx << " after " << walksOn;
        }
        Remove(hero);
    }
}

TEST_F(AttackTest, TheModularHeroNeverKeepsANumberForGood) {
    const Hero hero = Deploy();
    int shown = 0;
    const auto offer = [&] { return MxNumbers::MxPresentHit([&] { ++shown; }, 1); };
    EXPECT_TRUE(offer());
    RunFor(0.7f);
    offer();
    EXPECT_EQ(shown, 0);
    // The first number has now waited 0.84 s and the second 0.14 s, yet both come out: when the
    // oldest reaches its limit, the whole queue is emptied.
    RunFor(0.14f);
    EXPECT_EQ(shown, 2) << "the younger leaves with the older";

    Request(hero);
    offer();
    // Walking off cuts the swing, and the number is let go with it after 0.2 s, well before the
    // waiting limit could do so.
    March(hero, {2, 0}, 0.2f);
    EXPECT_FALSE(hero->Rig().action.Plays());
    EXPECT_EQ(shown, 3) << "the swing was cut";

    HeroModels::DevSectOverride = "NM";
    EXPECT_FALSE(offer());
}

TEST_F(AttackTest, ADefendersBlowsAreNotThePlayers) {
    using namespace MxStats;
    Deploy();
    const Handle<Node> unit = NodeAt({3, 0});
    const std::string visual = "VYP:a0:h0:w0";
    const Hero defender = ZARN_Char3D::AttachRemote(unit, ZARN_DirSprite::Attach(unit, visual),
                                                    1.1f, "SECT_01", visual, "");
    ASSERT_TRUE(defender);
    // Both counters are static and count the player's swings. A full second of the defender's
    // attack has to leave them as they were.
    const std::array before = {MxStarts, MxContacts};
    Request(defender);
    RunFor(1);
    EXPECT_EQ((std::array{MxStarts, MxContacts}), before);

    int shown = 0;
    MxNumbers::MxPresentHit([&] { ++shown; }, 1);
    // The same cut that lets a number go for the player's hero has no effect on the queue when a
    // defender is the one who is cut.
    Request(defender);
    March(defender, {2, 0}, 0.2f);
    EXPECT_FALSE(defender->Rig().action.Plays());
    EXPECT_EQ(shown, 0) << "the number waits for the player's own blade";
}

TEST_F(AttackTest, AContactShowsTheNumbersAndThenTheirExtrasEvenIfOneFails) {
    const LogCapture log;
    Deploy();
    std::string shown;
    const auto showing = [&](char mark) { return [&shown, mark] { shown += mark; }; };
    // An extra is accepted when there is a number for it to follow. The queue is still empty here,
    // so this one is refused and its mark must not turn up in the text.
    EXPECT_FALSE(MxNumbers::MxDeferExtra(showing('!')));
    // The failing number goes first, so that "a" proves the rest of the queue is still shown after
    // an exception. The extra "x" is queued before "a" but comes out behind it, as numbers go
    // before extras.
    MxNumbers::MxPresentHit([] { throw std::runtime_error("gone"); }, 1);
    EXPECT_TRUE(MxNumbers::MxDeferExtra(showing('x')));
    MxNumbers::MxPresentHit(showing('a'), 1);
    MxNumbers::OnContact();
    EXPECT_EQ(shown, "ax");
    EXPECT_TRUE(log.Has("MX so sat thuong loi gone"));

    // At 0.05 s after the contact a number is shown at once. At 0.2 s holding off applies again,
    // so "!" stays in the queue until the test has read the text.
    RunFor(0.05f);
    MxNumbers::MxPresentHit(showing('b'), 1);
    RunFor(0.15f);
    MxNumbers::MxPresentHit(showing('!'), 1);
    Launch({"-zarnmxdefer", "0"});
    MxNumbers::MxPresentHit(showing('c'), 1);
    EXPECT_EQ(shown, "axbc") << "just after the contact, or with holding off, none waits";
}

TEST_F(AttackTest, DebrisFitsWhatTheTargetIsMadeOf) {
    using enum Data::BuildingID;
    // Counts are in the order chips, puffs, sparks: a cannon throws 8 sparks and nothing else, a
    // wall 7 chips and 2 puffs.
    const std::pair<Data::BuildingID, std::array<int, 3>> cases[] = {
        {cannon, {0, 0, 8}}, {wizardtower, {5, 4, 3}}, {guard, {3, 2, 0}}, {wall, {7, 2, 0}}};
    for (const auto& [kind, counts] : cases) {
        // New emitters for each case, or the particles of one target would be added to those of
        // the next.
        const auto emitter = [] { return RoomFx::MakePS(NodeAt({}), {.name = "Debris"}); };
        const MxDebris debris{.chips = emitter(), .puffs = emitter(), .sparks = emitter()};
        debris.Throw(MatOf(kind), {}, -kUp, kForward);
        EXPECT_EQ((std::array{debris.chips->ParticleCount(), debris.puffs->ParticleCount(),
                              debris.sparks->ParticleCount()}),
                  counts);
    }
}

TEST(MxAccent, ShowsOnlyWhereTheBladeWasFastAMomentAgo) {
    // The samples run from the oldest, at 0.07 s, to two new ones, of which the first is weakened
    // to 0.4. Three samples give 18 vertices for 'A'; 'C' puts 27 more into the same mesh.
    const TrailSample samples[] = {{.tip = {0, 0, 0}, .age = 0.07f},
                                   {.tip = {1, 0, 0}, .age = 0, .strength = 0.4f},
                                   {.tip = {2, 0, 0}, .age = 0}};
    MeshData steel;
    MxAccentMesh('A', samples, steel);
    ASSERT_EQ(steel.colors.size(), 18u);
    EXPECT_EQ(steel.colors[0].a, 0);
    EXPECT_EQ(steel.colors[8].a, 0);
    EXPECT_FLOAT_EQ(steel.colors[16].a, 0.95f);

    MeshData both;
    MxAccentMesh('C', samples, both);
    EXPECT_EQ(both.colors.size(), 18u + 27u);
    EXPECT_TRUE(both.IsConsistent());
}

TEST_F(AttackTest, TheComboChainsPhrasesWhileRequestsKeepComing) {
    // B lasts 0.98 s and may be left from 0.65 s on; N1 lasts 0.82 s.
    const struct {
        const char* singleCut;
        // Seconds from the first frame. A request at 0.3 s comes before B may be left, so it is
        // kept and N1 follows. One at 1.2 s finds B over and the hero on the way back to guard, so
        // the chain starts again with B.
        std::vector<float> requests;
        const char* states;
    } cases[] = {
        {"0", {0}, "ToPhrase_B Phrase_B ToGuard Idle "},
        {"0", {0, 0.3f}, "ToPhrase_B Phrase_B ToPhrase_N1 Phrase_N1 ToGuard Idle "},
        {"1", {0, 0.9f}, "ToPhrase_B Phrase_B ToPhrase_B Phrase_B ToGuard Idle "},
        {"0", {0, 1.2f}, "ToPhrase_B Phrase_B ToGuard ToPhrase_B Phrase_B ToGuard Idle "},
        {"0",
         {0, 0.3f, 1.9f},
         "ToPhrase_B Phrase_B ToPhrase_N1 Phrase_N1 ToPhrase_B Phrase_B ToGuard Idle "},
    };
    for (const auto& c : cases) {
        Launch({"-zarn3dmx", "0", "-zarncoreseq", "B:7-29#17,A:10-28#17", "-zarnsinglecut",
                c.singleCut, "-zarncombolog", "1"});
        const Hero hero = Deploy();
        const HeroGraph& graph = hero->Rig().graph;
        std::string states;
        for (int frame = 0; frame < 200; ++frame) {
            // Times are rounded to frame numbers, so that each request falls on exactly one frame.
            if (std::ranges::count(c.requests, frame,
                                   [](float time) { return RoundToInt(time / kFrameSeconds); })) {
                hero->Rig().driver->PlayOnce("at01");
            }
            RunFrames();
            const std::string state = hero->Layers().combo->ComboStateName() + " ";
            // Notes a state when it differs from the last one. The space in front matters:
            // "ToPhrase_B " also ends with "Phrase_B ", and without it the change from the one to
            // the other would be lost. The second comparison covers the first state, which has no
            // space before it.
            states += states.ends_with(" " + state) || states == state ? "" : state;
            float weight = 0;
            // The slots from CORE_A to GUARD share the body between them, so their weights have to
            // add up to 1 in the middle of a blend too.
            for (int input = HeroSlot::CORE_A; input <= HeroSlot::GUARD; ++input) {
                weight += graph.Weight(input);
            }
            ASSERT_NEAR(weight, 1, 1e-4f) << "the body goes slack in " << state;
        }
        EXPECT_EQ(states, c.states);
        EXPECT_THAT(CbLog.Text(), testing::HasSubstr(",Phrase_B,"));

        Request(hero);
        March(hero, {2, 0}, 0.2f);
        EXPECT_FALSE(hero->Layers().combo->ComboActive()) << "walking on ends it";
        Remove(hero);
    }
}

TEST_F(AttackTest, ARequestJustAfterTheSecondPhraseSkipsTheWindUpOfTheFirst) {
    Launch({"-zarn3dmx", "0", "-zarncoreseq", "B:7-29#17,A:10-28#17"});
    // Asked 0.1 s after the return to guard began, B is entered at 8/24 = 0.333 s; asked 0.2 s
    // after, it starts from 0.
    for (const auto& [late, entry] : {std::pair{0.1f, 8.0f / 24}, {0.2f, 0.0f}}) {
        const Hero hero = Deploy();
        const ComboPhrases& combo = *hero->Layers().combo;
        Request(hero);
        // The second request is kept while B plays and leads on to N1, so the return to guard
        // below is the one after N1.
        Request(hero);
        ASSERT_TRUE(RunUntil([&] { return combo.ComboStateName() == "ToGuard"; }));
        RunFor(late);
        const float shown = TimeOf(hero);
        Request(hero);
        EXPECT_GT(TimeOf(hero), shown) << "the trail of N1 runs on";
        ASSERT_TRUE(RunUntil([&] { return combo.ComboStateName() == "Phrase_B"; }));
        // Exact, because the phrase's time has not moved on yet in the frame that first shows the
        // state.
        EXPECT_FLOAT_EQ(combo.PhraseTime(), entry);
        Remove(hero);
    }
}

bool Differs(Color32 one, Color32 other) {
    // The three channel differences are added up, and a sum of exactly 40 still counts as the same
    // colour. Slight changes of shading are passed over in this way.
    constexpr int kClearly = 40;
    return std::abs(one.r - other.r) + std::abs(one.g - other.g) + std::abs(one.b - other.b) >
           kClearly;
}

/// How many pixels change between the first picture and the one that differs most from it.
int Motion(std::span<const Bitmap> film) {
    // The first picture is also compared with itself, which gives 0, so one picture alone has no
    // motion. The pictures need to be of one size.
    int most = 0;
    for (const Bitmap& picture : film) {
        int changed = 0;
        for (std::size_t i = 0; i < picture.Pixels().size(); ++i) {
            changed += Differs(film.front().Pixels()[i], picture.Pixels()[i]) ? 1 : 0;
        }
        most = std::max(most, changed);
    }
    return most;
}

TEST_F(AttackTest, AttacksAndSkillsShowInThePicture) {
    constexpr int kFrames = 8;
    constexpr Vec3 kTarget{4, -1, 0};
    LookAtMeadow(7);
    std::vector<Bitmap> pictures;
    // Takes a portrait every fourth frame, eight in all, then waits 1.5 s for the move to end
    // before the next one is filmed. The list keeps growing for the strip at the end, so motion is
    // measured on its last eight.
    const auto film = [&](Hero hero) {
        for (int frame = 0; frame < kFrames; ++frame) {
            RunFrames(4);
            pictures.push_back(Portrait(hero));
        }
        RunFor(1.5f);
        return Motion(std::span(pictures).last(kFrames));
    };
    const std::pair<const char*, const char*> heroes[] = {
        {"", ""}, {"TV", "TV_53"}, {"NM", "NM_96"}, {"VD", "VD_165"}};
    for (const auto& [code, skill] : heroes) {
        const Hero hero = Deploy(code);
        March(hero, Normalized(Vec2(kTarget)), 0.3f);
        RunFor(0.5f);
        // The movement of the standing hero is the yardstick: an attack or a skill has to change
        // more than twice as many pixels.
        const int breath = film(hero);
        Request(hero);
        EXPECT_GT(film(hero), 2 * breath) << code << " does not attack";
        // When this returns 0, fixed skill 0 is asked for instead, so that heroes without such a
        // skill have something to film too.
        if (hero->Layers().skills->SectPlaySkill(skill, kTarget) == 0) {
            hero->Layers().fixedSkills->PlaySkill(0, {.SkillTarget = kTarget});
        }
        EXPECT_GT(film(hero), 2 * breath) << code << " does not cast";
        Remove(hero);
    }
    KeepPicture(Strip(pictures, kFrames), "hero_attacks");
}

}  // namespace
}  // namespace Orvessa::Testing
