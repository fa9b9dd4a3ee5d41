/*
 * Runs the filming from start to exit as one chain of steps. Game time is first tied to the film's
 * frame length; then come the skills in both forms, the battles, the measurements and the totals.
 * A list of skills given at launch replaces all of that with films of just those. Each way out
 * logs a RESULT line and then quits, so the last lines of the log tell how the run ended.
 */
#include "devtools/effect_lab/capture_program.hpp"

#include "core/strings.hpp"
#include "devtools/effect_lab/battle_scene.hpp"
#include "devtools/effect_lab/perf_report.hpp"
#include "devtools/effect_lab/skill_scripts.hpp"
#include "effects/blocks/vfx_mat.hpp"
#include "effects/blocks/vfx_sound.hpp"
#include "effects/playback/pool.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "effects/vfx.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "sprites/beauty_raw.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The only skills to film, with commas between them. "-" stands for the whole program.
constexpr TextOption OnlySkills{"-zarnvfxonly"};

// The field is the same in each; only the picture size, the length and the effects differ.
constexpr LabBattle kBattles[] = {
    {.tag = "BATTLE_READABILITY", .seconds = 4, .size = {1920, 1080}},
    {.tag = "PHONE_2400x1080", .seconds = 2.2f, .size = {2400, 1080}},
    {.tag = "TABLET_2048x1536", .seconds = 2.2f, .size = {2048, 1536}},
    {.tag = "BATTLE_NO_VFX", .withVfx = false, .seconds = 0.6f, .size = {1920, 1080}}};

/// With the profiles' effects only. Bare figures are filmed in both forms, since each moves them in
/// its own way, and either film is compared with them.
Steps FilmOnly(Lab& lab, std::string skills) {
    for (const std::string& skill : Strings::Split(skills, ',')) {
        // An unknown name ends the run on the spot: of "A,B,C" with B unknown, A is already filmed
        // and C is not reached.
        if (!co_await Seq(lab, skill, /*source=*/false)) {
            FailCapture(lab, fmt::format("khong co chieu '{}'", skill));
            co_return;
        }
        if (ZARN_BeautyRaw::On()) {
            co_await Seq(lab, skill, /*source=*/true);
        }
    }
    lab.log.L("RESULT OK (only)");
    // Counted in real time, because game time now moves by a fixed step for each frame, however
    // long that frame takes.
    co_await RealSeconds(0.3f);
    Application::Quit();
}

// Reads running counters of the effect classes, so it belongs after the last scene: what plays
// later is missing from these lines.
void LogTotals(Lab& lab) {
    lab.log.L(
        "DONE pooled={} created={} reused={} textures={} materials={} sounds={} skills={} "
        "reflects={} statuses={}",
        ZARN_VfxPool::Objects(), ZARN_VfxPool::created, ZARN_VfxPool::reused,
        ZARN_VfxTex::Generated(), ZARN_VfxMat::Count(), ZARN_VfxSound::calls,
        ZARN_Vfx::skillsPlayed, ZARN_Vfx::reflects, ZARN_Vfx::statusesApplied);
    std::string sounds;
    for (const auto& [id, count] : ZARN_VfxSound::byId) {
        sounds += fmt::format("{}={} ", id, count);
    }
    lab.log.L("SOUNDHOOKS {}", sounds);
}

}  // namespace

// The steps here return right after calling this; otherwise they could go on and log a success as
// well.
void FailCapture(Lab& lab, std::string_view why) {
    lab.log.L("RESULT FAIL {}", why);
    Application::Quit(1);
}

Steps CaptureAll(Lab& lab) {
    co_await NextFrame();
    co_await NextFrame();
    // Has to come before the first recording. At 1/25 s a frame, four seconds of game time make
    // about 100 pictures, even if writing them is slow.
    Time::SetCaptureStep(LabRecorder::kFrameSeconds);
    // Both an empty option and "-" fall through to the whole program.
    if (const std::string only = OnlySkills(); !only.empty() && only != "-") {
        co_await FilmOnly(lab, only);
        co_return;
    }
    for (const SkillScript& script : SkillScripts()) {
        for (const bool source : {true, false}) {
            co_await Seq(lab, std::string(script.skill), source);
        }
    }
    for (const LabBattle& battle : kBattles) {
        co_await Battle(lab, battle);
    }
    // A battle leaves its figures standing when it ends, and they would otherwise be there during
    // the measurements.
    lab.stage.Clear();
    if (!co_await PerfAll(lab)) {
        FailCapture(lab, "khong ghi duoc PERF_RAW.json");
        co_return;
    }
    LogTotals(lab);
    lab.log.L("RESULT OK");
    co_await RealSeconds(0.5f);
    Application::Quit();
}

}  // namespace Orvessa::Keepwright
