// The timeline, statuses, the pool and the host, on profiles of the tests' own.
#include "effects/install.hpp"
#include "effects/modules/nga_mi_perf.hpp"
#include "effects/overlay/overlay_sprites.hpp"
#include "effects/overlay/vfx_qo.hpp"
#include "effects/playback/pool.hpp"
#include "effects/playback/registry.hpp"
#include "effects/playback/run.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "sprites/dir_sprite.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/effects/duel_test.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// Runs small profiles written inside the tests, and some of the game's own, and checks them by
// what is playing, drawn or logged at a given time. Define loads a profile named X, Cast plays it
// from caster to target, and Overlay finds the glow or flash on a figure's body. Waits add up
// within a test, so later checks depend on the RunFor calls before them.
class Playback : public DuelTest {
protected:
    static void LoadFile(const std::string& text) {
        const TemporaryContent content({{"ZARN_VFX/VFX_PROFILES.json", text}});
        // Without forgetting, Load would keep the profiles read earlier. The file is there only
        // until content goes out of scope, so it has to be read before this returns.
        ZARN_VfxDB::Forget();
        ZARN_VfxDB::Load();
    }

    /// Makes these members the profile "X".
    static void Define(const std::string& members) {
        LoadFile(R"({"profiles": [{"id": "X", )" + members + "}]}");
    }

    Handle<ZARN_VfxRun> Cast(const char* id = "X") const {
        return ZARN_Vfx::PlaySkill(id, {.caster = caster, .target = target, .at = target->Feet()});
    }

    static Handle<SpriteRenderer> Overlay(Host host, const char* name) {
        return host->body->GetNode()->Find<SpriteRenderer>(name);
    }
};

TEST_F(Playback, ReadsProfilesOnceAndSurvivesABadFile) {
    // Two of the four profiles count: both A_01 share one place, and the one without an id is left
    // out. Skill 0 is not mapped at all, while skill 7 is, although its profile is not in the
    // file.
    LoadFile(
        R"({"skillMap": [{"skillId": 0, "profile": "A"}, {"skillId": 7, "effectId": "e", "profile": "gone"}],
        "profiles": [{"id": "A_01", "element": "Lightning"}, {"id": "A_01", "element": "fire"},
                     {"id": "A_OLD"}, {"element": "WOOD"}]})");
    EXPECT_EQ(ZARN_VfxDB::All().size(), 2u);
    EXPECT_EQ(ZARN_VfxDB::Get("A_01")->pal.mid, Color::Hex(0xff8a2a));
    EXPECT_EQ(ZARN_VfxDB::Get("A_OLD")->el, VfxElement::NEUTRAL);
    EXPECT_EQ(ZARN_VfxDB::ForSkill(0), std::nullopt);
    EXPECT_EQ(ZARN_VfxDB::ForSkill(7), "gone");
    EXPECT_EQ(ZARN_VfxDB::ForEffect("e"), "gone");

    EXPECT_EQ(ZARN_Vfx::OldOr("A_01"), "A_01");
    // With the switch on, the ending is exchanged only where such a profile exists: there is
    // A_OLD, but no B_OLD.
    LaunchWith({"-zarnvfxold", "1"});
    EXPECT_EQ(ZARN_Vfx::OldOr("A_01"), "A_OLD");
    EXPECT_EQ(ZARN_Vfx::OldOr("B_01"), "B_01");

    LoadFile("{not json");
    EXPECT_FALSE(Cast("A_01"));
    EXPECT_EQ(logs.Errors().size(), 1u);

    // Has to outlive both casts, as the first of them looks for the file. The second shows that a
    // missing file is not reported again.
    const TemporaryContent nothing({});
    ZARN_VfxDB::Forget();
    EXPECT_FALSE(Cast());
    EXPECT_FALSE(Cast());
    EXPECT_EQ(logs.Count("thieu VFX_PROFILES.json"), 1);
}

TEST_F(Playback, AVolleyLeavesInTurnAndLeavesItsStatusOnceOnEveryTarget) {
    Define(
        R"("cast": {"time": 0.2}, "impact": {"module": "IMPACT_SWORD"}, "sound": {"impact": "thud"},
        "projectile": {"module": "PROJECTILE_ICE", "count": 3, "stagger": 0.1},
        "status": {"module": "STATUS_STUN", "duration": 1})");
    const Host second = AddFigure({2, 1, 0});
    // The counter runs on across tests, so only its growth is checked.
    const int applied = ZARN_Vfx::statusesApplied;
    ZARN_Vfx::PlaySkill(
        "X",
        {.caster = caster, .at = target->Feet(), .flight = 0.4f, .targets = {{target, second}}});
    // The missiles leave at 0.2, 0.3 and 0.4 seconds and fly for 0.4, so they land at 0.6, 0.7 and
    // 0.8. The steps look at 0.16, 0.26, 0.36, 0.46, 0.66 and 0.86. Missiles that have landed
    // still count as playing, and both marks come with the first landing.
    const struct {
        float wait;
        int missiles;
        int landed;
        int marks;
    } steps[] = {{0.16f, 0, 0, 0}, {0.1f, 1, 0, 0}, {0.1f, 2, 0, 0},
                 {0.1f, 3, 0, 0},  {0.2f, 3, 1, 2}, {0.2f, 3, 3, 2}};
    for (const auto& step : steps) {
        RunFor(step.wait);
        SCOPED_TRACE(Time::Now());
        EXPECT_EQ(Playing("PROJECTILE_ICE"), step.missiles);
        EXPECT_EQ(ZARN_VfxSound::byId["thud"], step.landed);
        EXPECT_EQ(Playing("IMPACT_TARGET_MARK"), step.marks);
    }
    // The run is over after the last landing, even while its missiles are still playing.
    EXPECT_EQ(Playing("RUN"), 0);
    // Three landings on two figures, but one status for each figure.
    EXPECT_EQ(ZARN_Vfx::statusesApplied - applied, 2);
}

TEST_F(Playback, HoldsTheCountAndTheFlightToTheirLimits) {
    // A count of 12 is cut to 8 and 0 is raised to 1, and the flight is kept between 0.08 and 1.6
    // seconds. Without a projectile module the count is ignored and the impact comes without a
    // flight.
    const struct {
        const char* projectile;
        int impacts;
        float flight;
    } cases[] = {{R"("module": "PROJECTILE_PALM", "count": 12, "speed": 999)", 8, 0.08f},
                 {R"("module": "PROJECTILE_PALM", "count": 0, "speed": 0)", 1, 1.6f},
                 {R"("count": 5)", 1, 0}};
    for (const auto& c : cases) {
        // Doubled braces come out as single ones, so the text of each case becomes the projectile
        // object.
        Define(fmt::format(R"("impact": {{"module": "IMPACT_ICE"}}, "projectile": {{{}}})",
                           c.projectile));
        EXPECT_FLOAT_EQ(Cast()->EstFlight(0), c.flight) << c.projectile;
        RunFor(c.flight + 3 * kFrameSeconds);
        EXPECT_EQ(Playing("IMPACT_ICE"), c.impacts) << c.projectile;
        EXPECT_EQ(Playing("IMPACT_TARGET_MARK"), 0);
        ZARN_VfxPool::ReleaseAll();
    }
}

TEST_F(Playback, AMissileLeavesFromWhereItsDeadCasterStood) {
    Define(R"("cast": {"time": 0.2}, "projectile": {"module": "PROJECTILE_PALM", "speed": 1})");
    // Far from the target, so a missile that started anywhere else would give itself away. The
    // cast ends at 0.2 seconds, and 0.1 seconds into a slow flight the missile must still be near
    // 20.
    caster->GetNode()->SetPosition({20, 0, 0});
    Cast();
    caster->GetNode()->Destroy();
    RunFor(0.3f);
    ASSERT_FALSE(Drawn().empty());
    EXPECT_GT(Drawn().front()->WorldBounds().center.x, 15);
}

TEST_F(Playback, AStatusIsRefreshedPulsesAndFadesOut) {
    ZARN_Vfx::Status("STATUS_SHIELD", nullptr, target, 2, 0.5f);
    const Handle<ZARN_VfxStatus> status = target->LiveStatus("STATUS_SHIELD");
    // This call is shorter and names no pulse, and neither may replace what the first one set. At
    // 1.54 seconds the status is still at full strength, and just past its pulse at 3 * 0.5 = 1.5.
    ZARN_Vfx::Status("STATUS_SHIELD", nullptr, target, 1);
    RunFor(0.4f);
    EXPECT_EQ(status->TickK(), 0);
    RunFor(1.14f);
    EXPECT_GT(status->TickK(), 0.7f);
    EXPECT_EQ(status->Strength(), 1) << "the shorter refresh cut it short";
    EXPECT_TRUE(Overlay(target, "~vfx_glow")->Enabled());

    ZARN_Vfx::ClearStatus("STATUS_SHIELD", target);
    RunFor(0.1f);
    // A cleared status fades over 0.3 seconds, so 0.1 leaves two thirds.
    EXPECT_NEAR(status->Strength(), 2 / 3.0f, 0.01f);
    // Starting it again during the fade revives the same module, so one is playing and not two.
    ZARN_Vfx::Status("STATUS_SHIELD", nullptr, target, 1);
    RunFor(0.9f);
    EXPECT_EQ(status->Strength(), 1);
    EXPECT_EQ(Playing("STATUS_SHIELD"), 1);

    // A hidden host ends its statuses, and the glow must not be back when the host is.
    target->GetNode()->SetActive(false);
    RunFrames();
    EXPECT_FALSE(status->Alive());
    target->GetNode()->SetActive(true);
    RunFrames();
    EXPECT_FALSE(Overlay(target, "~vfx_glow")->Enabled());
}

TEST_F(Playback, TheOffSwitchesSpareWhatTheyShould) {
    LaunchWith({"-zarnnovfx", "1"});
    EXPECT_FALSE(Cast("VFX_PALM_FIRE_01"));
    // This aura passes true and plays although effects are off; the one below does not, and stays
    // away. A reflection still plays under -zarnbeautyraw.
    EXPECT_EQ(ZARN_Vfx::Aura("VFX_KIMCANG_GUARD_01", caster, true)->Key(), "STATUS_SHIELD_TEAM");

    LaunchWith({"-zarnbeautyraw", "1"});
    EXPECT_FALSE(ZARN_Vfx::Aura("VFX_ALAHAN_AURA_01", caster));
    ZARN_Vfx::Reflect("VFX_KIMCANG_GUARD_01", caster, {});
    EXPECT_EQ(Playing("REFLECT_KIMCANG"), 1);
}

TEST_F(Playback, AKeyOfTheWrongFamilyPlaysNothingAndAReflectFallsBack) {
    Define(
        R"("cast": {"module": "STATUS_BURN"}, "impact": {"module": "RUN"}, "status": {"module": "NONE"},
        "reflect": {"module": "IMPACT_ICE"})");
    // STATUS_BURN is no cast and RUN is no impact, so both are passed over, and the run is done
    // within a frame.
    Cast();
    RunFrames();
    EXPECT_EQ(ZARN_Vfx::active, 0);
    // An impact is no reflection, so the default one takes its place, and the flash falls on the
    // caster, whom it strikes.
    ZARN_Vfx::Reflect("X", target, caster);
    EXPECT_EQ(Playing("REFLECT_KIMQUANG"), 1);
    RunFor(0.2f);
    EXPECT_TRUE(Overlay(caster, "~vfx_flash")->Enabled());
}

TEST_F(Playback, ThePoolReusesModulesButNeverDestroyedOnes) {
    const int created = ZARN_VfxPool::created;
    ZARN_Vfx::Prewarm();
    // The second call finds its modules waiting and makes no more.
    ZARN_Vfx::Prewarm();
    EXPECT_EQ(ZARN_VfxPool::created - created, 32);

    // Prewarming left one IMPACT_ICE, so two at once need one more: 32 + 1 = 33. After 1.2 seconds
    // both are back, and the second round makes none.
    for (int round = 0; round < 2; ++round) {
        ZARN_VfxModules::Impact("IMPACT_ICE", nullptr, {});
        ZARN_VfxModules::Impact("IMPACT_ICE", nullptr, {});
        RunFor(1.2f);
    }
    EXPECT_EQ(ZARN_VfxPool::created - created, 33);

    ZARN_VfxModules::Impact("IMPACT_ICE", nullptr, {});
    // Takes the modules along with their node, the one that is playing included. The count must
    // drop with them, and the next call has to start from nothing.
    Node::FindActive("~ZARN_VFX_POOL")->DestroyNow();
    EXPECT_EQ(ZARN_Vfx::active, 0);
    ZARN_VfxModules::Impact("IMPACT_ICE", nullptr, {});
    EXPECT_EQ(Playing("IMPACT_ICE"), 1);
}

TEST_F(Playback, NothingOutlivesItsBattle) {
    InstallEffects();
    Stage::ShowBattle({});
    Cast("VFX_PALM_DRAGON_01");
    RunFor(0.6f);
    // Without something on show here, the empty screen at the end would prove nothing.
    ASSERT_FALSE(Drawn().empty());
    Stage::CloseBattle();
    RunFrames();
    EXPECT_TRUE(Drawn().empty());
}

TEST_F(Playback, GlowsAddUpAndAKnockComesBack) {
    const Handle<Node> visual = target->dir;
    const Vec3 rest = visual->LocalPosition();
    target->SetGlow("red", {1, 0, 0, 1});
    target->SetGlow("blue", {0, 0, 1, 0.5f});
    // Only the heading of the direction counts: a length of 5 still gives a knock of 0.2.
    target->HitReact({.flash = 0.1f, .direction = {5, 0, 0}, .knock = 0.2f});
    RunFrames(3);
    // Each glow is weighted by its alpha, so blue adds 1 * 0.5.
    EXPECT_EQ(Overlay(target, "~vfx_glow")->color, (Color{1, 0, 0.5f, 1}));
    EXPECT_NEAR(visual->LocalPosition().x - rest.x, 0.2f, 0.01f);
    RunFor(0.2f);
    EXPECT_TRUE(IsNear(visual->LocalPosition(), rest));
    EXPECT_FALSE(Overlay(target, "~vfx_flash")->Enabled());

    // A building flashes but stays where it is.
    target->isBuilding = true;
    target->HitReact({.flash = 0.1f, .direction = kRight, .knock = 0.2f});
    RunFrames(3);
    EXPECT_TRUE(IsNear(visual->LocalPosition(), rest));
    EXPECT_TRUE(Overlay(target, "~vfx_flash")->Enabled());
}

TEST_F(Playback, TheOverlayPlaysOnlyForDevelopersAndCleansUp) {
    Define(
        R"("qo": {"accent": "ff8800", "dart": true, "castFx": "twirl_01", "sparks": 4, "stateFx": "ring_01"})");
    // With the switch off the dart adds nothing to the flight, and no part of the overlay appears.
    EXPECT_EQ(Cast()->EstFlight(0), 0);
    RunFor(0.1f);
    EXPECT_TRUE(FindAll<ZARN_KnFx>().empty());

    LaunchWith({"-zarnqodev", "1"});
    Cast();
    // 600 seconds outlast the test, so the aura stays until its host is hidden.
    ZARN_VfxQo::AuraLoop("X", caster, 600);
    RunFor(0.1f);
    EXPECT_EQ(FindAll<ZARN_KnMover>().size(), 1u);
    RunFor(2);
    EXPECT_EQ(ZARN_VfxQo::impacts, 1);
    EXPECT_TRUE(FindAll<ZARN_KnMover>().empty());
    EXPECT_EQ(FindAll<ZARN_KnFx>().size(), 1u) << "only the aura is left";
    caster->GetNode()->SetActive(false);
    RunFrames();
    // Each effect that was handed out, new or reused, has come back.
    EXPECT_EQ(ZARN_KnFx::Recycled, ZARN_KnFx::Created + ZARN_KnFx::Reused);
}

TEST_F(Playback, AFrameSetTravelsInItsNewColourAndIsRecycledOnArrival) {
    // Holds for the next Play alone: the second one below gets the same node, but in plain white.
    ZARN_QoFx::NextRecolor = kRed;
    const Handle<Node> flying = ZARN_QoFx::Play(
        "ORIG_TL_QUORIL", {.action = "wlk", .moveTo = Vec3(4, 0, 0), .travel = 0.4f});
    RunFor(0.2f);
    // Half of the 0.4 seconds takes it over half of the 4 units.
    EXPECT_NEAR(flying->Position().x, 2, 0.01f);
    EXPECT_EQ(flying->Get<SpriteRenderer>()->color, kRed);
    RunFor(0.24f);
    EXPECT_FALSE(flying->ActiveSelf());
    EXPECT_EQ(Handle<Node>(ZARN_QoFx::Play("ORIG_TL_QUORIL", {.action = "wlk"})), flying);
    EXPECT_EQ(flying->Get<SpriteRenderer>()->color, kWhite);
}

TEST_F(Playback, TheWeaponOfALayeredHeroGlowsInItsOwnShape) {
    LaunchWith({"-zarnqodev", "1"});
    const Handle<Node> hero = Node::Create("Hero");
    // Gives the hero its layers before Of turns it into a host; without them there would be no
    // weapon shape to light up.
    ASSERT_TRUE(ZARN_DirSprite::Attach(hero, "VYP:a11:h11:w7"));
    ZARN_VfxModules::Weapon(nullptr, ZARN_VfxHost::Of(hero), 1, 1);
    RunFor(0.3f);
    EXPECT_GE(Drawn("WEAPON_ENERGY").size(), 5u);
}

TEST_F(Playback, TheProbeReportsEachLoadLevel) {
    LaunchWith({"-zarnnmperf", "1"});
    ZARN_NgaMiPerf::Ensure(caster);
    Time::SetCaptureStep(0.25f);
    // 144 frames of 0.25 seconds make 36 seconds. As the frames are all alike, the average, the
    // P95 and the maximum agree at 250 ms.
    RunFrames(4 * 36);
    // The step is global and would carry over into later tests.
    Time::SetCaptureStep(0);
    EXPECT_EQ(logs.Count("[ZARN_NMPERF] n="), 5);
    EXPECT_TRUE(logs.Has("avg_ms=250.00 p95_ms=250.00 max_ms=250.00 modules_live_max=0"));
}

}  // namespace

}  // namespace Orvessa::Testing
