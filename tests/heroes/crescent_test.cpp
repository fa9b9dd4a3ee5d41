// Leaves pictures/hero_crescent.png, a row for each wave and facing, and pictures/hero_heal.png.
#include <gmock/gmock.h>

#include "effects/numbers/float_text.hpp"
#include "effects/profiles.hpp"
#include "effects/vfx.hpp"
#include "engine/audio/audio_source.hpp"
#include "engine/scene/registry.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/crescent/heal_seal.hpp"
#include "heroes/death.hpp"
#include "heroes/look/hero_look.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

class Crescent : public HeroTest {
protected:
    static constexpr Vec3 kOrigin{0};
    static constexpr Vec3 kEnd{4, 0, 0};

    // Prepares a fresh hero and may be called repeatedly in one test. The options are set before
    // Deploy so that the new hero is built under them, and the two frames let the old one go and
    // the new one settle. References taken from Layer or Rig belong to the earlier hero and must
    // be fetched again.
    void Begin(std::vector<std::string> options = {}) {
        if (hero) {
            hero->GetNode()->Destroy();
        }
        Launch(std::move(options));
        hero = Deploy();
        RunFrames(2);
    }

    ChargedCrescent& Layer() const { return *hero->Layers().crescent; }
    const HeroAction& Action() const { return hero->Rig().action; }

    /// Stops in the frame of the release.
    void RunToRelease() const {
        // The log keeps growing over a test, so the count is compared with its value on entry; a
        // release that happened before the call is not seen. The limit is 200 frames, which is 4 s
        // at 20 ms a frame. When it is reached, the assertion leaves this helper alone and the
        // calling test goes on.
        const int before = log.Count("EV SK24_PROJECTILE_DEPART");
        for (int left = 200; log.Count("EV SK24_PROJECTILE_DEPART") == before; --left) {
            ASSERT_GT(left, 0);
            RunFrames();
        }
    }

    static int Numbers() { return Count(FindAll<ZARN_FloatText>()); }
    // Counts the renderers of the effects by their name prefix. The glow on the blade is left out
    // because it belongs to the charging, before a wave exists. The heal's parts are found by the
    // same prefix, which the heal test relies on.
    static int PartsShown() {
        return static_cast<int>(std::ranges::count_if(FindAll<Renderer>(), [](const auto& part) {
            const std::string& name = part->GetNode()->Name();
            return name.starts_with("~SK24_") && name != "~SK24_Charge";
        }));
    }

    const LogCapture log;
    Hero hero;
};

TEST_F(Crescent, NoWaveLeavesWithoutTheServersWord) {
    enum class Verdict { Accept, Refuse, None };
    // A prompt cast lasts 1.925 s. One answered at 1.425 s ends 1.3 s after its answer, since the
    // clock has waited short of the commit. An answer at 1.7 s finds the cast given up and starts
    // a whole new one: 1.7 + 1.925 = 3.625. A refusal ends it 0.2 s later.
    const struct {
        const char* name;
        float after;
        Verdict verdict;
        float endsAt;  ///< seconds from the press
    } cases[] = {{"prompt", 0.3f, Verdict::Accept, 1.925f},
                 {"late", 1.425f, Verdict::Accept, 2.725f},
                 {"after it gave up", 1.7f, Verdict::Accept, 3.625f},
                 {"refused", 0.3f, Verdict::Refuse, 0.5f},
                 {"lost", 1.5f, Verdict::None, 1.825f}};
    Begin();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        // The counter is shared by all heroes and keeps its value between casts, so the check
        // below uses the difference.
        const int releases = CrescentStats::Sk24Releases;
        ASSERT_TRUE(Layer().Sk24Predict(kEnd));
        EXPECT_TRUE(Layer().Sk24MoveLocked());
        RunFor(c.after);
        // Without an answer the clock may not pass the commit point, even after 1.7 s.
        EXPECT_LT(Action().sk24T, ChargedCrescent::SK_COMMIT_T);
        if (c.verdict == Verdict::Accept) {
            Layer().Sk24Accept(kOrigin, kEnd);
        }
        if (c.verdict != Verdict::None) {
            Layer().Sk24Reject();  // which comes too late for an accepted cast
        }
        // Brings the cast to 0.1 s before its expected end, where it must still run though walking
        // is free again. The next 0.2 s take it 0.1 s past the end.
        RunFor(c.endsAt - c.after - 0.1f);
        EXPECT_TRUE(Action().Sk24Active());
        EXPECT_FALSE(Layer().Sk24MoveLocked());
        RunFor(0.2f);
        EXPECT_FALSE(Action().Sk24Active());
        EXPECT_EQ(hero->Rig().graph.Weight(HeroSlot::SK24), 0);
        EXPECT_EQ(CrescentStats::Sk24Releases - releases, c.verdict == Verdict::Accept ? 1 : 0);
    }
    // These two are the lost answer and the one that came after the cast had given up. The release
    // time is derived a single time for the five casts of this hero.
    EXPECT_EQ(log.Count("NO_SERVER_ANSWER"), 2);
    EXPECT_EQ(log.Count("SK24_RELEASE_DERIVE"), 1);
    EXPECT_NEAR(Layer().SK_RELEASE_T(), SK_RELEASE_AUTHORED, 0.07f);
}

TEST_F(Crescent, ASecondPressRestartsOnlyWithoutTheGuardAndASectHasNoCrescent) {
    for (const bool guarded : {true, false}) {
        Begin({"-zarnsk24guard", guarded ? "1" : "0"});
        Layer().Sk24Predict(kEnd);
        RunFor(0.5f);
        EXPECT_EQ(Layer().Sk24Predict(kEnd), !guarded);
        // With the guard the refused press leaves the clock at 0.5; without it the clock starts
        // again from 0.
        EXPECT_NEAR(Action().sk24T, guarded ? 0.5f : 0, 0.03f);
    }
    hero = Deploy("NM");
    // A sect hero does have both layers, so callers need no check for null, but playing them has
    // no effect.
    Layer().Sk24Accept(kOrigin, kEnd);
    hero->Layers().heal->Sk26Play();
    EXPECT_FALSE(Action().Sk24Active() || hero->Layers().heal->Sk26Active());
}

TEST_F(Crescent, EachNumberComesWhenTheWaveReachesItsTarget) {
    LookAtMeadow(6);
    Begin();
    // The wave runs from x = 0 to x = 4. The targets lie behind the hero, on the way, on the way
    // but soon destroyed, and beyond the end.
    const CrescentTarget targets[] = {
        {NodeAt({-1, 0})}, {NodeAt({2, 0}), /*master=*/true}, {NodeAt({3, 0})}, {NodeAt({9, 0})}};
    Layer().Sk24Accept(kOrigin, kEnd);
    Layer().Sk24Confirm(targets, 120);
    targets[2].obj->Destroy();
    RunFor(0.8f);
    EXPECT_EQ(Numbers(), 0);
    RunToRelease();
    // The target at x = -1 is already behind the wave, so its number appears in the frame of the
    // release.
    EXPECT_EQ(Numbers(), 1);
    RunFor(0.1f);
    EXPECT_EQ(Numbers(), 2);
    EXPECT_TRUE(Layer().Sk24MoveLocked());
    RunFor(0.14f);
    // The last two have come: the one destroyed at x = 3 and the one at x = 9, which the wave
    // never reaches but which is not left without its number.
    EXPECT_EQ(Numbers(), 4);
    EXPECT_EQ(log.Count("SK24_TARGET_CONTACT"), 3) << "the fallen one shows only its number";
    EXPECT_FALSE(Layer().Sk24MoveLocked());

    RunFor(1.5f);
    // The cast is long over by now, since at least 0.8 + 0.24 + 1.5 = 2.54 s have passed. The
    // target at x = 9 was the third contact, and confirming it again logs #3 once more instead of
    // #4.
    Layer().Sk24Confirm(std::span(targets).last(1), 120);
    RunFrames();
    EXPECT_EQ(log.Count("SK24_TARGET_CONTACT #3"), 2) << "a late hit shows; its target counts once";
}

TEST_F(Crescent, TheWaveAloneIsSilentAndShowsNoNumber) {
    // Naming layers switches off those not named: the wave remains, while numbers, sounds and the
    // charging glow must go.
    Begin({"-zarnsk24layers", "proj,impacts"});
    Layer().Sk24Accept(kOrigin, kEnd);
    Layer().Sk24Confirm(std::array{CrescentTarget{NodeAt({0, 0})}}, 120);
    RunToRelease();
    EXPECT_TRUE(Node::FindActive("~SK24_EdgeLiftProd"));
    EXPECT_EQ(Numbers(), 0);
    EXPECT_FALSE(log.Has("SFX TEMP_PROC") || log.Has("CHARGE_VISIBLE"));
}

TEST_F(Crescent, WithoutItsProfileAHitIsCountedButShowsNothing) {
    {
        // The profiles have to be loaded while the empty content is in place, as the ordinary
        // content returns at the end of this block, before the hero is built.
        const TemporaryContent nothing({});
        ZARN_VfxDB::Forget();
        ZARN_VfxDB::Load();
    }
    Begin({"-zarnsk24vfx", "1"});
    Layer().Sk24Accept(kOrigin, kEnd);
    Layer().Sk24Confirm(std::array{CrescentTarget{NodeAt({0, 0})}}, 120);
    RunToRelease();
    EXPECT_TRUE(log.Has("SK24_TARGET_CONTACT #1"));
    EXPECT_FALSE(log.Has("SFX TEMP_PROC_impact"));
    EXPECT_EQ(PartsShown() + Numbers(), 0);
    // Drops the empty profiles, which would otherwise stay loaded for the tests that follow.
    ZARN_VfxDB::Forget();
}

TEST_F(Crescent, WithoutTheMixerItPlaysPlainClipsAndTwoHitsAtOnceSoundOnce) {
    Begin({"-zarnaudio2", "0"});
    Layer().Sk24Accept(kOrigin, kEnd);
    // Both stand at x = 0, so the wave reaches them in the same frame: two numbers, yet one sound.
    const CrescentTarget sideBySide[] = {{NodeAt({0, 0})}, {NodeAt({0, 1})}};
    Layer().Sk24Confirm(sideBySide, 120);
    RunToRelease();
    EXPECT_EQ(Numbers(), 2);
    EXPECT_EQ(log.Count("SFX TEMP_PROC_impact"), 1);
    const auto players = Node::FindActive("~SK24_Audio")->GetAllInTree<AudioSource>();
    EXPECT_TRUE(std::ranges::any_of(players, [](const auto& each) { return each->IsPlaying(); }));
}

TEST_F(Crescent, TheWaveIsWellBowedWhicheverWayItIsThrown) {
    for (int degrees = 0; degrees < 360; degrees += 45) {
        Begin();
        Layer().Sk24Accept(kOrigin, Euler(0, 0, degrees) * kEnd);
        RunToRelease();
        constexpr int kAcross = 4;
        // The mesh holds four points for each step along the wave. The first point and the fourth
        // from the end are therefore the same corner of the first and last step, and the line
        // between them is the chord.
        const std::vector<Vec3>& points =
            Node::FindActive("~SK24_EdgeLiftProd")->Get<MeshRenderer>()->mesh->Data().positions;
        const Vec3 chord = Normalized(points[points.size() - kAcross] - points.front());
        float bow = 0;
        for (const Vec3 point : points) {
            // Taking away the part along the chord leaves a point's distance from it; the largest
            // is the depth of the bow.
            bow = std::max(bow, Length(ProjectOnPlane(point - points.front(), chord)));
        }
        EXPECT_GT(bow, 0.4f * ZARN_Vfx::CharH()) << degrees;
    }
}

TEST_F(Crescent, TheWaveIsAsLongOnAFastDisplay) {
    const auto length = [this](float framesPerSecond) {
        // The step holds until the lambda returns, so the whole cast runs at this rate. At 144
        // frames a second the 200 frames of RunToRelease are just 1.39 s, which the release still
        // has to fit into.
        const FixedStep pace(1 / framesPerSecond);
        Begin();
        Layer().Sk24Accept(kOrigin, kEnd);
        RunToRelease();
        constexpr int kAcross = 4;
        const std::vector<Vec3>& points =
            Node::FindActive("~SK24_EdgeLiftProd")->Get<MeshRenderer>()->mesh->Data().positions;
        return Distance(points.front(), points[points.size() - kAcross]);
    };
    const float usual = length(60);
    EXPECT_NEAR(length(144), usual, 0.1f * usual);
}

TEST_F(Crescent, TheBladeGlowsFromThePressOrOnlyJustBeforeTheRelease) {
    // Gives the size of the glow as its number of vertices, with 0 also standing for a node that
    // is not there.
    const auto glow = [] {
        const Handle<Node> node = Node::FindActive("~SK24_Charge");
        return node ? node->Get<MeshRenderer>()->mesh->VertexCount() : 0;
    };
    for (const bool atOnce : {false, true}) {
        Begin({"-zarnsk24t", atOnce ? "2" : "1"});
        const Handle<ZARN_WeaponEnergy> plainSabre = hero->Layers().look->WpnEnergy;
        EXPECT_EQ(plainSabre->Level(), 0);
        Layer().Sk24Accept(kOrigin, kEnd);
        RunFor(0.3f);
        EXPECT_EQ(glow(), atOnce ? 21 : 0);
        RunFor(0.5f);
        EXPECT_EQ(glow(), 21);
        EXPECT_GT(plainSabre->Level(), 0.6f);
        // The log is not emptied between the passes. The check works because the late glow, which
        // gives no cue, is tried first.
        EXPECT_EQ(log.Count("COMMIT_CUE"), atOnce ? 1 : 0);
        RunToRelease();
        RunFrames();
        EXPECT_EQ(glow(), 0);
    }
}

TEST_F(Crescent, ASabreWithoutMarksStillThrowsAWaveAtTheAuthoredTime) {
    for (const char* variant : {"3", "2", "1"}) {
        Begin({"-zarnsk24vfx", variant});
        HeroMarks& marks = hero->Rig().marks;
        // The marks are cleared after Begin, which builds a new rig, and before the cast needs
        // them. The release then falls back on the authored time exactly, not on a time derived
        // from the swing.
        marks.mTip = marks.mMid = marks.mEdge = marks.mRoot = {};
        Layer().Sk24Accept(kOrigin, kEnd);
        RunToRelease();
        EXPECT_EQ(Layer().SK_RELEASE_T(), SK_RELEASE_AUTHORED);
        EXPECT_GT(PartsShown(), 0) << variant;
        RunFor(1);
    }
    EXPECT_EQ(log.Count(" diem 2"), 2);
    // Without marks no swing can be measured, so the three casts share the same fixed direction.
    EXPECT_EQ(log.Count("swing=(-1.00, 0.00)"), 3);
    EXPECT_FALSE(log.Has("CHARGE_VISIBLE"));
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(Crescent, ATargetJustBehindTheHeroFlashesBehindIt) {
    // The first number is the target's height above the hero in character heights, the second the
    // flash's sorting order against the card. If the card is at 10, a target at 0.5 flashes at 9,
    // behind the hero, and one at 1.3 flashes at 18, in front.
    for (const auto& [heights, order] : {std::pair(0.5f, -1), {1.3f, 8}}) {
        Begin();
        Layer().Sk24Accept(kOrigin, kEnd);
        Layer().Sk24Confirm(std::array{CrescentTarget{NodeAt({0, heights * ZARN_Vfx::CharH()})}},
                            0);
        RunToRelease();
        const auto flash = Node::FindActive("~SK24_Fx")->Get<SpriteRenderer>();
        EXPECT_EQ(flash->sortingOrder - hero->Rig().card.QuadOrder(), order);
    }
}

TEST_F(Crescent, TheBladeRollsByItsOptionAndNoFurther) {
    std::vector<Quat> rolled;
    for (const char* degrees : {"0", "65"}) {
        Begin({"-zarnsk24roll", degrees});
        Layer().Sk24Accept(kOrigin, kEnd);
        RunToRelease();
        // Fills the list as release and half a second later, first for 0 degrees and then for 65.
        // Entries 0 and 2 thus compare the releases, and 1 and 3 show that the roll has been taken
        // back.
        rolled.push_back(hero->Rig().marks.wPivot->LocalRotation());
        RunFor(0.5f);
        rolled.push_back(hero->Rig().marks.wPivot->LocalRotation());
    }
    EXPECT_NEAR(Angle(rolled[0], rolled[2]), 65, 2);
    EXPECT_NEAR(Angle(rolled[1], rolled[3]), 0, 2);
}

TEST_F(Crescent, NothingOutlivesAHeroThatDiesOrGoesInMidFlight) {
    for (const char* variant : {"3", "2", "1"}) {
        for (const bool dies : {true, false}) {
            Begin({"-zarnsk24vfx", variant});
            Layer().Sk24Accept(kOrigin, kEnd);
            Layer().Sk24Confirm(std::array{CrescentTarget{NodeAt({0, 0})}}, 0);
            RunFor(0.5f);
            // Starts the heal during the cast so that the effects of both are alive when the hero
            // goes.
            hero->Layers().heal->Sk26Play();
            RunToRelease();
            ASSERT_GT(PartsShown(), 0);
            if (dies) {
                ZARN_Death3D::TrySpawn(hero->GetNode());
                // Death has to stop the cast at once, before a frame has run: the lock is off and
                // a new press is refused, though the node still exists.
                EXPECT_FALSE(Layer().Sk24MoveLocked() || Layer().Sk24Predict(kEnd));
            } else {
                hero->GetNode()->Destroy();
            }
            RunFrames(2);
            EXPECT_EQ(PartsShown(), 0) << variant << dies;
            // The pool is counted too, because parts that were hidden and kept would pass the
            // check on shown parts.
            EXPECT_EQ(ZARN_FxPool::Total(), 0) << variant << dies;
        }
    }
}

TEST_F(Crescent, EveryWaveFliesToItsTargetAndEnds) {
    const std::pair<const char*, Vec3> casts[] = {{"3", {4, -1, 0}},
                                                  {"3", {-4, -1, 0}},
                                                  {"3", {1, 2.5f, 0}},
                                                  {"2", {4, -1, 0}},
                                                  {"1", {4, -1, 0}}};
    const Handle<Camera> camera = LookAtMeadow(8);
    std::vector<Bitmap> pictures;
    const auto film = [&] { pictures.push_back(Draw().Cropped({490, 240, 300, 260})); };
    for (const auto& [variant, end] : casts) {
        // Centres the view halfway along the flight, so that one fixed crop holds both hero and
        // wave.
        camera->GetNode()->SetPosition({end.x / 2, end.y / 2 + 0.5f, -10});
        Begin({"-zarnsk24vfx", variant});
        Layer().Sk24Accept(kOrigin, end);
        Layer().Sk24Confirm(std::array{CrescentTarget{NodeAt(Vec2(end) * 0.8f)}}, 240);
        RunFor(0.7f);
        film();
        RunToRelease();
        // Films on release and then 0.04, 0.09, 0.15 and 0.25 s after it. With the picture taken
        // before, that makes six for each cast, the width of a row. The last 1.5 s let the wave
        // end.
        for (const float step : {0.04f, 0.05f, 0.06f, 0.1f, 1.5f}) {
            film();
            RunFor(step);
        }
        const auto row = std::span(pictures).last(6);
        // Compares 0.09 s after the release with the moment before it: the wave in flight must
        // hide some of the meadow.
        EXPECT_LT(CountPixels(row[3], kMeadow), CountPixels(row[0], kMeadow)) << variant;
        EXPECT_EQ(PartsShown(), 0) << variant;
    }
    KeepPicture(Strip(pictures, 6), "hero_crescent");
}

TEST_F(Crescent, TheHealRaisesTheLeftHandAndFlashesOnce) {
    LookAtMeadow(5);
    std::vector<Bitmap> pictures;
    for (const char* variant : {"2", "1"}) {
        Begin({"-zarnsk26var", variant});
        // Turns the hero mostly towards the viewer, then lets it come to rest, so that the hand's
        // resting place is measured in the idle pose.
        March(hero, {0.3f, -1}, 0.3f);
        RunFor(0.5f);
        HealSeal& heal = *hero->Layers().heal;
        const Handle<Node> hand = hero->Rig().FindT("LeftHand");
        const Vec3 atRest = hand->Position();
        heal.Sk26Play();
        // The steps add up to 0.45 s, when the pose has its full weight. Another 0.45 s later the
        // heal is over and the hand is back.
        for (const float step : {0.04f, 0.08f, 0.08f, 0.1f, 0.15f}) {
            RunFor(step);
            pictures.push_back(Portrait(hero));
        }
        EXPECT_EQ(heal.Weight(), 1);
        EXPECT_GT(Distance(hand->Position(), atRest), 0.15f);
        EXPECT_GT(PartsShown(), 0);
        RunFor(0.45f);
        pictures.push_back(Portrait(hero));
        EXPECT_FALSE(heal.Sk26Active());
        EXPECT_LT(Distance(hand->Position(), atRest), 0.1f);
        EXPECT_EQ(PartsShown(), 0);
    }
    EXPECT_EQ(log.Count("EV SK26_RELEASE"), 2);
    KeepPicture(Strip(pictures, 6), "hero_heal");
}

}  // namespace
}  // namespace Orvessa::Keepwright
