// What the skills show when a model, a film or a picture is missing, or looks the wrong way.
#include "engine/scene/time.hpp"
#include "skills/nga_mi/wave_ring.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"
#include "skills/voz_eved/dragons.hpp"
#include "skills/voz_eved/voz_eved.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/heroes/borrowed_content.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Keepwright::Skills;

// Each test first removes or changes content and then calls Enter, so that the game signs in with
// the changed content already in its place.
class MissingArt : public SkillTest {
protected:
    void Enter() {
        SignIn({.options = {"-zarnbench", "1", "-zarnworldreact", "1"}});
        // The fixed step begins only after the sign-in and lasts as long as the fixture.
        pace_.emplace(0.05f);
    }

    /// Keeps a strip of what plays.
    static void Film(const std::string& name) {
        std::vector<Bitmap> moments;
        // Takes at least one picture, even of an effect that has just ended, and at most eight, 3
        // frames apart. An effect may thus still be playing when this returns.
        do {
            RunFrames(3);
            const Bitmap screen = Draw();
            moments.push_back(
                screen.Cropped({screen.Width() / 2 - 200, screen.Height() / 2 - 250, 400, 400}));
        } while (ZARN_SkillBench::IsPlaying() && moments.size() < 8);
        KeepPicture(Strip(moments, 4), name);
    }

    // Counts the quads alive at this moment, not those shown so far. The index is compared too,
    // because many pictures can share an atlas.
    static int CountOf(const Picture& picture) {
        return static_cast<int>(std::ranges::count_if(LiveQuads::All(), [&](const Fx& quad) {
            return quad.picture.atlas == picture.atlas && quad.picture.index == picture.index;
        }));
    }

    const LogCapture logs;
    const BorrowedContent content;

private:
    std::optional<FixedStep> pace_;
};

TEST_F(MissingArt, APlainHammerStandsIn) {
    content.Remove("ZARN_BENCH/TV_HAMMER/TV_HAMMER.glb");
    Enter();
    PlayEffects("SKILL_TV_53", CastAtTarget());
    // The double negation turns the handle into a plain bool, which the lambda then returns.
    const auto showsHammer = [] { return !!Node::FindActive("~MA_TVC_HAMMER_PROC"); };
    EXPECT_TRUE(RunUntil(showsHammer, 1));
    Film("plain_hammer");
}

TEST_F(MissingArt, WavesSwellWithoutTheWaterThatCurls) {
    content.Remove("ZARN_BENCH/NM_WATER_TEX.png");
    content.Remove("ZARN_BENCH/NMK_ATLAS.png");
    Enter();
    NmWaveRing(*Aim::Of(CastAtTarget()), {.at = Aim::Of(CastAtTarget())->g, .radius = 2});
    // Both counters are read before a frame runs, so the choice of the plain ring must fall within
    // the call itself.
    EXPECT_EQ(ZARN_SkillBench::counts.NmWaveE, 0);
    EXPECT_EQ(ZARN_SkillBench::counts.NmWaveRings, 1);
    RunFrames(1);
    EXPECT_TRUE(Node::FindActive("~NM_WAVE3D"));
    Film("plain_wave");
}

TEST_F(MissingArt, ASerpentThatLooksBackIsTurnedToItsTarget) {
    content.TurnModel("ZARN_BENCH/MG_SERPENT/MG_SERPENT.glb", "NECK");
    Enter();
    PlayEffects("SKILL_MG_202", CastAtTarget());
    Film("turned_serpent");
    // The turn is checked by the line that the skill logs; the strip of pictures only shows it to
    // the eye.
    EXPECT_TRUE(logs.Has("MG202 MANG huong mom=1.00"));
}

TEST_F(MissingArt, AnArhatOfAnotherRigLandsOnItsTarget) {
    constexpr const char* kArhat = "ZARN_BENCH/TL_ARHAT_SLAM/TL_ARHAT_SLAM.glb";
    // Written over the model itself, with a prefix on the bone and another case and number in the
    // name of the clip. The effect must still find both, or the arhat would not come down where it
    // should.
    content.CopyModel(kArhat, kArhat, {{"Hips", "rig:Hips"}, {"SLAM", "rig|Slam_02"}});
    Enter();
    const Aim aim = *Aim::Of(CastAtTarget());
    ZARN_SkillBench::Play(aim, TlwArhatSlam3());
    // Stops at the first impact, so the hips are measured at the moment of landing and not after
    // the arhat has moved on.
    EXPECT_TRUE(RunUntil([] { return ZARN_WorldReact::Impacts > 0; }, 3)) << "it lands";
    const Handle<Node> hips = Node::FindActive("~SK_TL_ARHAT_SLAM")->FindDeep("rig:Hips");
    // Both points go through Gd, so that the height of the hips above the ground does not count.
    EXPECT_LT(Distance(Gd(hips->Position()), Gd(aim.g)), 0.2f);
}

TEST_F(MissingArt, ASpiderCrawlsByTheClipsOfAFileBesideIt) {
    constexpr const char* kSpider = "ZARN_BENCH/DM_SPIDER/DM_SPIDER.glb";
    // The copy must come first. The next line renames the clips within the model itself, and only
    // this file beside it then still has CRAWL and ATTACK.
    content.Copy(kSpider, "ZARN_BENCH/DM_SPIDER/MOVES.glb");
    content.CopyModel(kSpider, kSpider, {{"CRAWL", "POSE_1"}, {"ATTACK", "POSE_2"}});
    Enter();
    PlayEffects("SKILL_DM_62", CastAtTarget());
    // Lets the spider start before its leg is measured. The leg must then turn by more than a
    // degree within 2 frames, which a model stuck in one pose would not do.
    RunFrames(4);
    const Handle<Node> leg = Node::FindActive("~SK_DM_SPIDER")->FindDeep("LEG_0L");
    const Quat before = leg->LocalRotation();
    RunFrames(2);
    EXPECT_GT(Angle(leg->LocalRotation(), before), 1);
}

TEST_F(MissingArt, DragonsBurnWithTheirOwnPicturesWithoutFilms) {
    for (const char* film : {"fb_flame_16x4", "fb_fireball_8x8", "fb_smoke_8x8"}) {
        content.Remove(fmt::format("ZARN_VFX/{}.png", film));
    }
    Enter();
    CbDragon(CastAtTarget(), DragonKind::Erupt, /*count=*/2);
    // Waits until more than four quads with the painted flame live at once. The smoke is looked
    // for at that same moment, so it has to rise along with the fire.
    EXPECT_TRUE(RunUntil([] { return CountOf(C_FIRE) > 4; }, 3)) << "a blow and its pillar";
    EXPECT_GT(CountOf(C_SMOKE1), 0);
    Film("painted_fire");
}

TEST_F(MissingArt, AFanOfDragonsFliesWithoutTheSimplerModel) {
    content.Remove("ZARN_BENCH/CB_DRAGON_LOD/CB_DRAGON_LOD.glb");
    Enter();
    const FanTarget fan[] = {{targetAt}, {targetAt + kRight}, {targetAt - kRight}};
    CbDragonFan(hero, fan);
    RunFrames(16);
    // All three must be shown within 16 frames, or 0.8 s, though the model made for fans is gone.
    EXPECT_EQ(ZARN_SkillBench::counts.CbDragonShown, 3);
}

TEST_F(MissingArt, AnEruptionStrikesWithoutItsDragons) {
    content.Remove("ZARN_BENCH/CB_DRAGON/CB_DRAGON.glb");
    Enter();
    CbDragon(CastAtTarget(), DragonKind::Erupt, /*count=*/2);
    // The blow has to land by its own timing, within 0.8 s, since no dragon is there to bring it.
    EXPECT_TRUE(RunUntil([] { return ZARN_SkillBench::counts.CbContacts > 0; }, 0.8f));
    EXPECT_EQ(ZARN_SkillBench::counts.CbDragonShown, 0);
}

}  // namespace
}  // namespace Orvessa::Testing
