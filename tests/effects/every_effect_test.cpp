// Plays all the profiles and all the modules that the game has.
#include <map>
#include <set>

#include <nlohmann/json.hpp>

#include "core/files.hpp"
#include "effects/playback/pool.hpp"
#include "effects/playback/registry.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/effects/duel_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// Says what goes wrong while PlayOut plays a profile. TargetDies strikes 0.6 seconds after the
// cast, BattleEnds removes both figures at 60% of the cast, and AimedAtItself makes the caster its
// own target. None is the undisturbed run.
enum class Mishap { None, TargetDies, BattleEnds, AimedAtItself };

// PlayOut runs a whole profile and Start a single module. Both act on the caster and the target
// that ResetFigures puts up, so the tests call it before each run; an earlier one may have
// destroyed them.
class EveryEffect : public DuelTest {
protected:
    /// Plays the profile to its end, and gives the most that it drew in one frame.
    int PlayOut(const VfxProfileJ& profile, Mishap mishap) {
        const Host aimedAt = mishap == Mishap::AimedAtItself ? caster : target;
        ZARN_Vfx::PlaySkill(profile.id,
                            {.caster = caster, .target = aimedAt, .at = aimedAt->Feet()});
        const float started = Time::Now();
        // The longest flight here, and then the longest that a hit or a status lingers.
        const float limit =
            profile.cast.time + 0.8f + std::max(profile.status.duration + 1.7f, 2.0f);
        int most = 0;
        // With a cast of 0.5 and a status of 3 seconds the limit is 0.5 + 0.8 + 4.7 = 6; without a
        // status it is 0.5 + 0.8 + 2 = 3.3. An effect that outstays it ends the loop as well, and
        // then fails the caller's check of the pool.
        while (ZARN_Vfx::active > 0 && Time::Now() - started < limit) {
            RunFrames();
            most = std::max(most, CountSoundlyDrawn());
            // The condition stays true on the later frames, so Destroy is called again for figures
            // that are already gone.
            if (Time::Now() - started > 0.6f * profile.cast.time && mishap == Mishap::BattleEnds) {
                Destroy(Handle<Node>(caster));
                Destroy(Handle<Node>(target));
            }
            if (Time::Now() - started > profile.cast.time + 0.6f && mishap == Mishap::TargetDies) {
                Destroy(Handle<Node>(target));
            }
        }
        return most;
    }

    /// NaN fails the comparison too.
    static int CountSoundlyDrawn() {
        const std::vector<Handle<Renderer>> drawn = Drawn();
        for (const Handle<Renderer>& renderer : drawn) {
            const Bounds bounds = renderer->WorldBounds();
            // One sum catches a stray place, a runaway size and an overblown colour, since each
            // length alone can push it past 20.
            const float reach =
                Length(bounds.center) + Length(bounds.extents) + Length(renderer->color.ToVec4());
            EXPECT_LT(reach, 20) << renderer->GetNode()->Path();
        }
        return Count(drawn);
    }

    /// Draws the moment once more.
    static Bitmap DrawWithoutEffects() {
        // Sets forcedOff and leaves Enabled alone: the modules switch Enabled themselves, and
        // turning it back on for all would show pictures that were meant to be off.
        const auto hide = [](bool hidden) {
            for (const auto& renderer :
                 Node::FindActive("~ZARN_VFX_POOL")->GetAllInTree<Renderer>(Inactive::Include)) {
                renderer->forcedOff = hidden;
            }
        };
        hide(true);
        // Draw runs a frame, so the clock stands still for it. Otherwise the bare picture would
        // show a later moment than the one it is compared with.
        Time::SetScale(0);
        Bitmap picture = Draw();
        Time::SetScale(1);
        hide(false);
        return picture;
    }

    /// Starts one module by itself: only the call of its own family takes the key.
    void Start(std::string_view key, const VfxProfile& profile) {
        const std::array points{Vec3(-2.4f, 1.6f, 0), Vec3(-2.5f, 1.85f, 0), Vec3(-2.4f, 2.1f, 0)};
        const VfxImpact impact{.at = target->Feet(), .host = target, .lead = 0.8f};
        ZARN_VfxModules::Cast(key, profile,
                              {.caster = caster, .to = impact.at, .time = 0.6f, .points = points});
        ZARN_VfxModules::Projectile(key, profile,
                                    {.from = caster->Body(), .to = target->Body(), .time = 0.7f});
        ZARN_VfxModules::Impact(key, profile, impact);
        ZARN_Vfx::Status(key, profile, target, 3, 0.5f);
        // Weapon takes no key and would play for every module, and Reflect needs the id of a
        // profile, which a module that no profile names cannot give.
        if (key == "WEAPON_ENERGY") {
            ZARN_VfxModules::Weapon(profile, caster, 0.8f, 1);
        } else if (key.starts_with("REFLECT")) {
            ZARN_Vfx::Reflect(profile->id, target, caster);
        }
    }

    /// About how long it has something to show.
    static float ShowTime(std::string_view key) {
        if (key.starts_with("REFLECT") || key == "IMPACT_BLADE_CROSS" || key == "IMPACT_SWORD") {
            return 0.3f;
        }
        if (key == "IMPACT_LOTUS_HEAL" || key == "IMPACT_ICE_PILLARS") {
            return 0.9f;
        }
        return key.starts_with("STATUS") ? 1.4f : 0.66f;
    }
};

// Collects the modules that a profile names. The weapon energy is not a module name, so any value
// in it counts as the key WEAPON_ENERGY.
std::set<std::string> KeysOf(const VfxProfileJ& profile) {
    return {profile.cast.module,
            profile.projectile.module,
            profile.impact.module,
            profile.telegraph.module,
            profile.persistent.module,
            profile.aura.module,
            profile.reflect.module,
            profile.status.module,
            profile.cast.weaponEnergy.empty() ? "" : "WEAPON_ENERGY"};
}

// Gives the first profile that names the module, in the order of the database, or null when none
// does; Start then plays the module without a profile.
VfxProfile ProfileUsing(std::string_view key) {
    for (const VfxProfile& profile : ZARN_VfxDB::All()) {
        if (KeysOf(*profile).contains(std::string(key))) {
            return profile;
        }
    }
    return nullptr;
}

TEST_F(EveryEffect, ProfileDrawsEndsOnTimeAndReturnsToThePool) {
    // Without a lower bound an empty database would let the loop below pass with nothing played.
    ASSERT_GE(ZARN_VfxDB::All().size(), 21u);
    for (const VfxProfile& profile : ZARN_VfxDB::All()) {
        for (const Mishap mishap :
             {Mishap::None, Mishap::TargetDies, Mishap::BattleEnds, Mishap::AimedAtItself}) {
            SCOPED_TRACE(fmt::format("{}, mishap {}", profile->id, static_cast<int>(mishap)));
            ResetFigures();
            EXPECT_GT(PlayOut(*profile, mishap), 0);
            // Asked before ReleaseAll, so it shows that the modules came back by themselves.
            EXPECT_EQ(ZARN_VfxPool::ActiveCount(), 0);
            EXPECT_TRUE(Drawn().empty());
            // The handle is empty where the mishap destroyed the target.
            EXPECT_TRUE(!target || target->statuses.empty());
            ZARN_VfxPool::ReleaseAll();
        }
    }
    EXPECT_EQ(logs.Lines(Log::Level::Warning), std::vector<std::string>());
}

TEST_F(EveryEffect, ProfilesCoverTheServersSkillsAndNameOnlyRealModules) {
    const auto skills =
        nlohmann::json::parse(*Files::ReadText(ServerTablesFolder() / "skills.json"));
    int named = 0;
    // Flattening turns the tree into paths and plain values, so profile names are found at any
    // depth.
    const nlohmann::json leaves = skills.flatten();
    for (const auto& [path, value] : leaves.items()) {
        if (path.ends_with("/vfxProfile") && value != "") {
            ++named;
            EXPECT_TRUE(ZARN_VfxDB::Get(value.get<std::string>())) << value;
        }
    }
    // Guards against a loop that matched nothing, as it would if the field were renamed.
    EXPECT_GT(named, 0);

    std::set<std::string> used{"IMPACT_TARGET_MARK"};  // The timeline plays this one by itself.
    for (const VfxProfile& profile : ZARN_VfxDB::All()) {
        used.merge(KeysOf(*profile));
    }
    used.erase("");
    const std::vector<std::string_view> all = ZARN_VfxModules::ALL();
    // Equal sets fail both ways: for a module that no profile uses, and for a name that no module
    // has.
    EXPECT_EQ(used, std::set<std::string>(all.begin(), all.end()));
}

TEST_F(EveryEffect, ModuleThrowsNoMoreOnAFastDisplay) {
    // For how long the particles of each set lived, all together.
    const auto lived = [this](std::string_view key, float framesPerSecond) {
        // Sets the length of a frame until the lambda returns, so each measurement has its own
        // rate.
        const FixedStep pace(1 / framesPerSecond);
        std::map<std::string, float> seconds;
        ResetFigures();
        Start(key, ProfileUsing(key));
        for (float age = 0; age < 2; age += Time::Delta()) {
            RunFrames();
            for (const Handle<ParticleSystem>& set : FindAll<ParticleSystem>()) {
                const Handle<Node> node = set->GetNode();
                // The two runs may get different objects, so a set is known by its parent's name
                // and its place there. Weighting by the frame time makes the rates comparable: 10
                // particles for 6 frames at 60 or for 12 frames at 120 both give 1 second.
                seconds[fmt::format("{}, child {}", node->Parent()->Name(),
                                    node->SiblingIndex())] +=
                    static_cast<float>(set->ParticleCount()) * Time::Delta();
            }
        }
        ZARN_VfxPool::ReleaseAll();
        return seconds;
    };
    for (const std::string_view key : ZARN_VfxModules::ALL()) {
        auto usual = lived(key, 60);
        for (const auto& [particles, seconds] : lived(key, 120)) {
            // A set that threw per frame would double at 120: from 3 seconds it would reach 6,
            // over the cap of 1.6 * 3 + 0.3 = 5.1. The 0.3 gives small sets some room, and is all
            // that a set absent from the slower run may have.
            EXPECT_LE(seconds, 1.6f * usual[particles] + 0.3f) << key << ": " << particles;
        }
    }
}

/// Leaves the contact sheets "effects_1" to "effects_3".
TEST_F(EveryEffect, ModuleChangesThePicture) {
    constexpr std::array kMoments{0.14f, 0.42f, 0.78f};
    constexpr int kRows = 6;
    const std::vector<std::string_view> keys = ZARN_VfxModules::ALL();
    // Two modules side by side with three moments each make six columns, so a sheet holds 12
    // modules.
    Bitmap sheet(6 * kWidth, kRows * kHeight);
    for (int i = 0; i < Count(keys); ++i) {
        ResetFigures();
        Start(keys[i], ProfileUsing(keys[i]));
        const float started = Time::Now();
        int changed = 0;
        for (int moment = 0; moment < Count(kMoments); ++moment) {
            // Draw adds a frame of its own, hence the frame taken off. The moments are fractions
            // of the show time: for the 1.4 seconds of a status they fall at 0.196, 0.588 and
            // 1.092.
            RunFor(kMoments[moment] * ShowTime(keys[i]) - (Time::Now() - started) - kFrameSeconds);
            const Bitmap picture = Draw();
            const Bitmap bare = DrawWithoutEffects();
            // Module 15 at moment 1 goes to column 1 * 3 + 1 = 4 and, as 15 / 2 % 6 = 1, to row 6
            // - 1 - 1 = 4, counted from y = 0.
            sheet.Paste(picture, (i % 2 * 3 + moment) * kWidth,
                        (kRows - 1 - i / 2 % kRows) * kHeight);
            // The grass that the effect hides, summed over the three moments, is the measure of
            // its mark on the picture.
            changed += CountPixels(bare, kGrass) - CountPixels(picture, kGrass);
        }
        EXPECT_GT(changed, 20) << keys[i];
        ZARN_VfxPool::ReleaseAll();
        // Keeps a sheet after each twelfth module and after the last one: i = 11 gives effects_1,
        // and i = 23 gives effects_2.
        if ((i + 1) % (2 * kRows) == 0 || i + 1 == Count(keys)) {
            KeepPicture(sheet, fmt::format("effects_{}", i / (2 * kRows) + 1));
        }
    }
    EXPECT_EQ(logs.Lines(Log::Level::Warning), std::vector<std::string>());
}

}  // namespace

}  // namespace Orvessa::Testing
