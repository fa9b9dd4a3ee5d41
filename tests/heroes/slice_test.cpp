/*
 * Checks how a core sequence becomes timed hits, sounds and blade roll, and what a deployed hero
 * makes of them in its swing. SliceEvents and FindStand are tested on strings and made-up swings.
 * The hero tests start an attack, run to a moment of its clock and then look at the trail, the
 * target, the particles and the shared SliceCsv log. That log is cleared once the hero has
 * settled, since rows from its set-up would upset the counts.
 */
#include "core/strings.hpp"
#include "effects/weight/camera_motion.hpp"
#include "engine/audio/audio_source.hpp"
#include "heroes/blade/slice_layer.hpp"
#include "heroes/blade/trace_log.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

constexpr const char* kOneHit = "C:7.4-31.4#17:0.065~13^20.2";
constexpr const char* kTwoHits = "C:7.4-22/6#17:0.065~13^20.2!,B:9-31#17:0.08~13^20.2";

SliceEvents EventsOf(std::string_view sequence) {
    SliceEvents events;
    events.BuildEvents(CoreSequence::ParseCore(sequence)->coreSegs);
    return events;
}

TEST(SliceEvents, TimesEachHitAndHoldsItsMomentsApart) {
    // Times count from the start of the attack at 24 frames a second. For kOneHit the contact is
    // (17 - 7.4) / 24 = 0.4, the swing (13 - 7.4) / 24 = 0.2333, the end of the hold 0.4 + 0.065
    // and the follow 0.465 + (20.2 - 17) / 24 = 0.5983.
    const struct {
        const char* sequence;
        float swing, contact, holdEnd, follow;
    } cases[] = {{kOneHit, 0.2333f, 0.4f, 0.465f, 0.5983f},
                 {"C:1-25#13", 0.4f, 0.5f, 0.57f, 1.07f},
                 {"C:1-25#13:0.1~12.9^13", 0.46f, 0.5f, 0.6f, 0.63f},
                 {"A:1-25/6!,C:1-25#13:0", 1.65f, 1.75f, 1.75f, 2.25f}};
    // The second case has only a hit frame: the swing then comes 0.1 before the contact, the hold
    // lasts 0.07 and the follow waits for the end of the clip. The third shows the least gaps,
    // 0.04 before the contact and 0.03 after the hold. In the fourth the first clip takes 24/24 +
    // 6/24 = 1.25 s, which moves all that follows.
    for (const auto& c : cases) {
        const SlHit hit = EventsOf(c.sequence).slHits.at(0);
        EXPECT_LT(Distance(Vec4(hit.swing, hit.contact, hit.holdEnd, hit.follow),
                           Vec4(c.swing, c.contact, c.holdEnd, c.follow)),
                  1e-3f)
            << c.sequence;
    }
    EXPECT_TRUE(EventsOf("C:1-25").slSfx.empty());
}

TEST(SliceEvents, SoundsPeakOnTheirMomentAndComeOnceInEachAttack) {
    SliceEvents events = EventsOf(kOneHit);
    const auto names = [&events](float time) {
        std::string heard;
        for (const SlSfx& sound : events.TakeSounds(time)) {
            heard += Strings::Replace(sound.n, "TEMP_PROC", "");
        }
        return heard;
    };
    EXPECT_EQ(names(0.13f), "");
    EXPECT_EQ(names(0.25f), "_cloth_effort_light_dadao_whoosh_low");
    // Given out before the contact at 0.4, since a whoosh needs time to reach its peak; the impact
    // is still held back.
    EXPECT_EQ(names(0.39f), "_edge_whoosh");
    EXPECT_EQ(names(9), "_impact_wood");
    // Without this, sounds already taken would stay silent in the next attack.
    events.Rearm();
    EXPECT_EQ(names(0.14f), "_cloth");
}

TEST(SliceEvents, OnlyAHitOnTheSecondClipRollsTheBlade) {
    EXPECT_EQ(EventsOf(kOneHit).RollW(0.4f, 0.1f, 0.2f), 0);
    const SliceEvents events = EventsOf("B:1-25#13:0^19");
    // The contact is at (13 - 1) / 24 = 0.5 and the follow at 0.5 + (19 - 13) / 24 = 0.75. The
    // roll grows over the 0.1 before the contact, so 0.45 gives a half; it is full until the
    // follow and fades over 0.2, so 0.85 gives a half again.
    for (const Vec2 c : {Vec2(-1, 0), {0.4f, 0}, {0.45f, 0.5f}, {0.7f, 1}, {0.85f, 0.5f}, {1, 0}}) {
        EXPECT_NEAR(events.RollW(c.x, 0.1f, 0.2f), c.y, 1e-4f) << c.x;
    }
}

/// A level blade that sweeps round the hero, and points straight ahead at frame 17.75.
SampledSwing LevelSwing(float height, float reach) {
    SampledSwing swing{.hitFrame = 17, .poses = {}};
    for (float frame = 15.5f; frame <= 19; frame += 0.25f) {
        // At the hit frame 17 the blade is still 82.5 degrees short of the front, and at 17.5 only
        // 27.5, so the search has to look past hitFrame.
        const Vec3 way = Euler(0, (frame - 17.75f) * 110, 0) * kForward;
        swing.poses.push_back({frame, {.tip = kUp * height + way * reach, .butt = kUp * height}});
    }
    return swing;
}

TEST(StandSearch, PutsTheTargetAheadOnTheBladesPathAndRaisesItOnlyIfItMust) {
    const SampledSwing chest[] = {LevelSwing(1.3f, 1.2f)};
    const TargetStand stand = FindStand(chest, kForward).value();
    EXPECT_EQ(stand.raise, 0);
    EXPECT_NEAR(stand.passes.at(0).frame, 17.5f, 0.3f)
        << "at frame 17 the blade is not yet in front";
    EXPECT_LT(Distance(stand.at + kUp * 1.3f, stand.passes[0].point), 0.03f);

    const SampledSwing high[] = {LevelSwing(1.7f, 0.5f)};
    // A blade at 1.7 passes too high for the target on the ground, hence the raise. A reach of 0.5
    // must not draw the target nearer than 0.8.
    EXPECT_EQ(FindStand(high, kForward)->raise, 0.16f);
    EXPECT_GE(Length(FindStand(high, kForward)->at), 0.8f);

    // The order counts: a blade at 1.1 is accepted as the second swing, but as the first it leaves
    // no stand at all.
    const SampledSwing lowFirst[] = {LevelSwing(1.1f, 1.2f), chest[0]};
    const SampledSwing lowSecond[] = {chest[0], LevelSwing(1.1f, 1.2f)};
    EXPECT_FALSE(FindStand(lowFirst, kForward));
    EXPECT_TRUE(FindStand(lowSecond, kForward));
}

class SliceTest : public HeroTest {
protected:
    /// The modular hero, turned to the right of the picture, with its contacts sampled.
    Hero Ready(std::vector<std::string> options) {
        Launch(std::move(options));
        LookAtMeadow(2.6f)->GetNode()->SetPosition({0, 1, -10});
        const Hero hero = Deploy();
        hero->Rig().motion.forceYaw = true;
        hero->Rig().motion.forcedYawDeg = 120;
        RunFrames(12);
        SliceCsv.Clear();
        return hero;
    }

    // ASSERT needs a function that returns nothing, and it leaves only this one: after 3 s without
    // success the test itself goes on.
    static void RunTo(Hero hero, float attackTime) {
        ASSERT_TRUE(RunUntil([&] { return hero->Rig().action.atkT >= attackTime; }, 3));
    }

    // Turns each match into @ and counts the pieces between, so a@b@c gives 3 - 1 = 2. The log
    // itself must hold no @.
    static int Logged(std::string_view part) {
        return Count(Strings::Words(Strings::Replace(SliceCsv.Text(), part, "@"), "@")) - 1;
    }

    /// Every other frame from a moment of the attack on.
    static void KeepStrip(Hero hero, std::string_view name, float from, int count) {
        hero->Rig().action.Start();
        RunTo(hero, from);
        std::vector<Bitmap> pictures;
        for (int i = 0; i < count; ++i) {
            pictures.push_back(Portrait(hero));
            RunFrames();
        }
        KeepPicture(Strip(pictures, 4), name);
    }
};

TEST_F(SliceTest, TheBladeLandsOnTheHiddenTargetOnceInEachSwing) {
    const Hero hero = Ready({});
    SliceLayer& slice = *hero->Layers().slice;
    const SlHit& hit = slice.Events().slHits.at(0);
    EXPECT_EQ(logs.Count("SLICE hinh nhan cach nguoi"), 1);
    EXPECT_FALSE(slice.Target()->Root()->ActiveSelf());
    EXPECT_EQ(hit.contact, hero->Rig().graph.core->coreSegs[0].hitAt);

    hero->Rig().action.Start();
    RunTo(hero, hit.contact);
    const HeroMarks& marks = hero->Rig().marks;
    EXPECT_LT(NearestTouch(marks.mRoot->Position(), marks.mTip->Position(), *slice.Target()).gap,
              0);
    EXPECT_GT(slice.Trail().VertexCount(), 0);

    // Restarts the attack right after its contact, so the first swing never gets to its follow:
    // two contacts in the log, but one follow.
    hero->Rig().action.Start();
    RunFor(1.3f);
    EXPECT_EQ(Logged("ATTACK_1_CONTACT"), 2);
    EXPECT_EQ(Logged("ATTACK_1_FOLLOW"), 1);
    EXPECT_EQ(Logged("TEMP_PROC_impact_wood"), 2);
    EXPECT_EQ(slice.Trail().VertexCount(), 0);
    const std::string lastRow = Strings::Words(SliceCsv.Text(), "\n").back();
    EXPECT_EQ(Strings::Split(lastRow, ',').size(), Strings::Split(kSliceCsvHeader, ',').size());
    KeepStrip(hero, "blade_swing", 0.26f, 12);
}

TEST_F(SliceTest, OnlyAHiddenTargetGoesAlongWhenTheHeroTurnsInItsSwing) {
    for (const bool isHidden : {true, false}) {
        const Hero hero = Ready({"-zarnvslayers", isHidden ? "contact" : "contact,target"});
        hero->Rig().action.Start();
        // Turned only after the start, when the target has its place already. A gap that begins
        // with -0. means a blade inside the body; the -1.000 logged without a target does not
        // match.
        hero->Rig().motion.forcedYawDeg += 60;
        RunFor(0.5f);
        EXPECT_EQ(Logged("ATTACK_1_CONTACT"), 1);
        EXPECT_EQ(Logged("blade_gap_m=-0."), isHidden ? 1 : 0) << "it cuts into the body";
        hero->GetNode()->Destroy();
    }
}

TEST_F(SliceTest, WithoutTheMixerItsSoundsArePlainClips) {
    const Hero hero = Ready({"-zarnaudio2", "0"});
    const auto players = hero->Rig().room.GetNode()->GetAllInTree<AudioSource>();
    const auto playing = [&players] {
        return std::ranges::count_if(players, [](auto player) { return player->IsPlaying(); });
    };
    hero->Layers().slice->PlaySfx("absent", 1);
    EXPECT_TRUE(logs.Has("SLICE thieu am absent"));
    EXPECT_EQ(playing(), 0);

    hero->Rig().action.Start();
    RunFor(0.5f);
    EXPECT_GT(playing(), 0);
    // Still the one line from the absent sound, so the swing found all of its own.
    EXPECT_EQ(logs.Count("thieu am"), 1);
}

TEST_F(SliceTest, WithoutAnAccentTheTrailsModeGivesItsWidthAndItsSparks) {
    const struct {
        const char* mode;
        int columns;
        bool sparks;
    } cases[] = {{"1", 2, false}, {"wide", 3, false}, {"3", 3, true}};
    for (const auto& c : cases) {
        const Hero hero = Ready({"-zarnmxaccent", "0", "-zarntrailmode", c.mode});
        hero->Rig().action.Start();
        RunTo(hero, 0.38f);
        const SliceTrail& trail = hero->Layers().slice->Trail();
        // Four steps join each pair of neighbouring samples, so n samples make 4 * (n - 1) + 1
        // rows: three give 9 rows, which is 18 vertices in two columns and 27 in three.
        EXPECT_EQ(trail.VertexCount(), c.columns * (4 * Count(trail.Samples()) - 3)) << c.mode;
        const auto sparks = hero->Rig().room.GetNode()->Find<ParticleSystem>("~SLICE_Sparks");
        EXPECT_EQ(sparks && sparks->ParticleCount() > 0, c.sparks) << c.mode;
    }
}

TEST_F(SliceTest, TrailFlashAndDebrisStandStillInTheHold) {
    const Hero hero = Ready({"-zarn3dmx", "0", "-zarncoreseq", "C:7.4-31.4#17:0.2~13^20.2"});
    SliceLayer& slice = *hero->Layers().slice;
    const SlHit& hit = slice.Events().slHits.at(0);
    const auto flash = hero->Rig().room.GetNode()->Find<MeshRenderer>("~SLICE_Flash");
    hero->Rig().action.Start();
    RunTo(hero, hit.contact);
    const Handle<ParticleSystem> chips = slice.Debris().slChips;
    ASSERT_EQ(chips->ParticleCount(), 6);
    EXPECT_EQ(Logged("blade_gap_m=-1.000"), 1) << "no dummy was put in its way";
    const Vec3 chip = chips->Particles()[0].position;
    const int vertices = slice.Trail().VertexCount();

    // The hold lasts from 0.4 to 0.6. This run ends near 0.56, inside it, and the next one near
    // 0.7, when the chips must have moved on.
    RunFor(0.16f);
    EXPECT_TRUE(flash->Enabled());
    EXPECT_EQ(chips->Particles()[0].position, chip);
    EXPECT_EQ(slice.Trail().VertexCount(), vertices);
    RunFor(0.14f);
    EXPECT_FALSE(flash->Enabled());
    EXPECT_GT(Distance(chips->Particles()[0].position, chip), 0.05f);
}

TEST_F(SliceTest, SamplingBetweenFramesLeavesThePoseAsItWas) {
    const Hero traced = Ready({"-zarn3dmx", "0"});
    // A second launch sets the options of the next hero, while the first keeps its trail. The
    // plain hero must end without samples, although its list names trail after a blank; the other
    // lists here use commas alone.
    Launch({"-zarn3dmx", "0", "-zarnvslayers", "contact, trail"});
    const Hero plain = Deploy();
    plain->Rig().motion.forceYaw = true;
    plain->Rig().motion.forcedYawDeg = 120;
    RunFrames(12);
    traced->Rig().action.Start();
    plain->Rig().action.Start();
    RunTo(traced, 0.36f);

    const auto tipOf = [](Hero hero) {
        return hero->Rig().marks.mTip->Position() - hero->Rig().RoomGround();
    };
    EXPECT_TRUE(IsNear(tipOf(traced), tipOf(plain), 0.02f));
    EXPECT_TRUE(plain->Layers().slice->Trail().Samples().empty());
    const std::span<const TrailSample> samples = traced->Layers().slice->Trail().Samples();
    ASSERT_GE(Count(samples), 3);
    // Three samples to a frame have ages of 2/3, 1/3 and 0 of it. Their tips must lie apart too,
    // or they would be copies of one pose.
    EXPECT_NEAR(samples.last(3)[0].age, kFrameSeconds * 2 / 3, 1e-4f);
    EXPECT_GT(Distance(samples.last(3)[0].tip, samples.back().tip), 0.05f);
}

TEST_F(SliceTest, TheDummyReelsAndTheCameraIsKickedOnlyWhileItDraws) {
    const Hero hero = Ready({"-zarn3dmx", "0", "-zarncoreseq", kTwoHits, "-zarntrailmode", "3",
                             "-zarnvslayers", "trail,contact,target,cam"});
    ZARN_TLSkillFx::CamPush::Set(0.001f, 0.01f);
    const Handle<Node> camera = Camera::Main();
    const Vec3 rest = camera->Position();
    float farthest = 0;
    const Subscriber watcher;
    // Measured here because the kick is there only while the camera draws: once the frame is over,
    // the position is back at rest.
    Camera::preCull.Connect(&watcher, [&](Camera&) {
        farthest = std::max(farthest, Distance(camera->Position(), rest));
    });
    const IZarnHitTarget& dummy = *hero->Layers().slice->Target();
    EXPECT_TRUE(dummy.Root()->ActiveSelf());

    hero->Rig().action.Start();
    RunTo(hero, hero->Layers().slice->Events().slHits.at(1).holdEnd);
    EXPECT_TRUE(dummy.Busy());
    EXPECT_EQ(Count(dummy.Root()->GetAllInTree<MeshRenderer>()), 13 + 2) << "with two cuts";
    EXPECT_NEAR(farthest, 3 * 2 * 2.6f / 720, 0.002f);
    EXPECT_EQ(camera->Position(), rest);
    RunFor(2);
    EXPECT_FALSE(dummy.Busy());
    KeepStrip(hero, "blade_dummy", 0.32f, 12);
}

TEST_F(SliceTest, AModelWithoutMarksStillSwings) {
    const Hero hero = Deploy();
    hero->Rig().marks.mRoot->DestroyNow();
    hero->Rig().marks.mTip->DestroyNow();
    RunFrames(6);
    SliceCsv.Clear();
    hero->Rig().action.Start();
    RunFor(0.5f);
    EXPECT_TRUE(logs.Has("SLICE KHONG tim duoc"));
    // These values mean that nothing was measured; the contact is still logged, once.
    EXPECT_EQ(Logged("edge_to_vel_deg=-999,tip_speed=0.00,blade_gap_m=-1.000"), 1);
}

TEST_F(SliceTest, TheLogKeepsOnlyItsLatestLinesOutsideTestMode) {
    for (const bool testMode : {false, true}) {
        Launch(testMode ? std::vector<std::string>{"-zarnslice"} : std::vector<std::string>{});
        TraceLog log;
        for (int i = 0; i < 20000; ++i) {
            log.AppendLine("line " + std::to_string(i));
        }
        // The 20000 lines come to 208890 bytes, so the cap has to lie below that for this check to
        // tell the modes apart. What is cut off must end with a whole line, as the text has to
        // begin at the start of one.
        EXPECT_EQ(log.Text().size() > TraceLog::kMaxBytes, testMode);
        EXPECT_TRUE(log.Text().starts_with("line ") && log.Text().ends_with("line 19999\n"));
    }
}

}  // namespace
}  // namespace Orvessa::Testing
