/*
 * Turns requests by profile id into running effects: it looks up the profile, takes a player from
 * the pool or a status from the host, starts it and counts it. Skills and reflections are played
 * on pooled objects, while statuses are recorded on the host under their module key, which is how
 * later calls find them to refresh, pulse or end. Prewarm fills the texture caches and the pool
 * ahead of the first request.
 */
#include "effects/vfx.hpp"

#include "core/strings.hpp"
#include "effects/modules/reflect.hpp"
#include "effects/playback/pool.hpp"
#include "effects/playback/registry.hpp"
#include "effects/playback/run.hpp"
#include "effects/textures/motifs.hpp"
#include "engine/scene/time.hpp"
#include "sprites/beauty_raw.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Draws no skills.
constexpr OnWhenOne HidesSkills{"-zarnnovfx"};

}  // namespace

float ZARN_Vfx::CharH() {
    constexpr float kFigurePixels = 95;
    return ZARN_TempArt::WorldPerPx() * kFigurePixels * ZARN_TempArt::CHAR_SCALE;
}

bool ZARN_Vfx::NoVfx() {
    return HidesSkills() || ZARN_BeautyRaw::On();
}

std::string ZARN_Vfx::OldOr(std::string_view id) {
    // "VFX_PALM_FIRE_01" becomes "VFX_PALM_FIRE_OLD". An id without "_01" stays as it is, so
    // either branch below gives the same id.
    const std::string old = Strings::Replace(id, "_01", "_OLD");
    return UseOld() && ZARN_VfxDB::Get(old) ? old : std::string(id);
}

Handle<ZARN_VfxRun> ZARN_Vfx::PlaySkill(std::string_view profileId, const VfxSkill& skill) {
    const VfxProfile profile = ZARN_VfxDB::Get(profileId);
    // Checked before the pool is asked, so a refused request takes no run and is not counted.
    if (!profile || NoVfx()) {
        return {};
    }
    const auto run = ZARN_VfxPool::Get<ZARN_VfxRun>("RUN");
    run->Play(profile, skill);
    ++skillsPlayed;
    return run;
}

Handle<ZARN_VfxStatus> ZARN_Vfx::Aura(std::string_view profileId, Handle<ZARN_VfxHost> host,
                                      bool team) {
    constexpr float kForGood = 9999;
    const VfxProfile profile = ZARN_VfxDB::Get(profileId);
    if (!profile || !host) {
        return {};
    }
    // A profile without an aura module falls back to its persistent stage.
    const VfxStageJ& stage = profile->aura.module.empty() ? profile->persistent : profile->aura;
    // The suffix gives the team form a key of its own, so both forms can be live on one host.
    const std::string key = team ? stage.module + "_TEAM" : stage.module;
    Status(key, profile, host, kForGood);
    // Looked up again because Status returns nothing; the handle is null if no status was started.
    return host->LiveStatus(key);
}

void ZARN_Vfx::Status(std::string_view moduleId, VfxProfile profile, Handle<ZARN_VfxHost> host,
                      float duration, float tick) {
    if (!host || ZARN_BeautyRaw::On()) {
        return;
    }
    if (const auto live = host->LiveStatus(moduleId)) {
        // Only the duration reaches a live status; the profile and tick of this call are dropped.
        live->Refresh(duration);
    } else if (const auto status = ZARN_VfxModules::NewStatus(moduleId)) {
        status->Play(std::move(profile), host, duration, tick);
        // Replaces a finished status left under the same key.
        host->statuses[std::string(moduleId)] = status;
        ++statusesApplied;
    }
}

void ZARN_Vfx::StatusTick(std::string_view moduleId, Handle<ZARN_VfxHost> host) {
    if (const auto status = host ? host->LiveStatus(moduleId) : nullptr) {
        status->TickPulse();
    }
}

void ZARN_Vfx::ClearStatus(std::string_view moduleId, Handle<ZARN_VfxHost> host) {
    if (const auto status = host ? host->LiveStatus(moduleId) : nullptr) {
        // The entry stays in the host's map; LiveStatus passes over it once it is no longer alive.
        status->End();
    }
}

void ZARN_Vfx::Reflect(std::string_view profileId, Handle<ZARN_VfxHost> defender,
                       Handle<ZARN_VfxHost> attacker, float scale) {
    const VfxProfile profile = ZARN_VfxDB::Get(profileId);
    if (!profile || !defender) {
        return;
    }
    const VfxStageJ& stage = profile->reflect;
    // Any module but the heavy one, even an empty one, plays the light form.
    const std::string_view key = stage.module == ZARN_VfxReflect::kHeavyKey
                                     ? ZARN_VfxReflect::kHeavyKey
                                     : ZARN_VfxReflect::kLightKey;
    ZARN_VfxPool::Get<ZARN_VfxReflect>(key)->Play(profile, {.defender = defender,
                                                            .attacker = attacker,
                                                            .scale = stage.scale * scale,
                                                            .intensity = stage.intensity});
    ++reflects;
    ZARN_VfxSound::Play(profile->sound.impact);
}

float ZARN_Vfx::Prewarm() {
    const float started = Time::Real();
    for (const VfxMotif& motif : VfxMotifs()) {
        ZARN_VfxTex::Get(motif.key);
    }
    for (const char* part : {"@dragon_head", "@dragon_claw", "@dragon_tail", "@dragon_body"}) {
        // Authored files that are missing are logged here, during warming, instead of in the
        // middle of play.
        ZARN_VfxTex::Get(part);
    }
    for (const VfxFlipbook& book :
         {kFireballBook, kBlastBook, kFlameBook, kSmokeBook, kCloudBook}) {
        ZARN_VfxTex::Get(book.texture);
    }
    // Runs after the textures are cached, so it only cuts frames. The other three books get no
    // frames in this loop.
    for (const VfxFlipbook& book : {kFireballBook, kBlastBook}) {
        ZARN_VfxTex::Sheet(book.texture, book.columns, book.rows);
    }
    ZARN_VfxDB::Load();
    ZARN_VfxPool::Warm();
    return Time::Real() - started;
}

}  // namespace Orvessa::Keepwright
