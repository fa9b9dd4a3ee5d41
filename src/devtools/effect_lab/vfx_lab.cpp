/*
 * Opens the effect lab in test mode and runs it either as a capture that films, measures and
 * quits, or with a panel for use by hand. Boot creates the lab object, Start opens the log and the
 * stage and picks the mode, and LateUpdate drives the recorder and the panel. CaptureAll awaits
 * the skill films, the battles and the measurements one after another, as they share one stage. A
 * capture that fails ends the program with code 1.
 */
#include "devtools/effect_lab/vfx_lab.hpp"

#include "core/files.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "devtools/effect_lab/crowd.hpp"
#include "devtools/effect_lab/lab.hpp"
#include "devtools/effect_lab/perf_report.hpp"
#include "devtools/effect_lab/skill_scripts.hpp"
#include "effects/blocks/layer.hpp"
#include "effects/playback/pool.hpp"
#include "effects/playback/run.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "effects/vfx.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "sprites/beauty_raw.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A filmed scene that looks like a battle, without a simulation.
struct LabBattle {
    std::string_view tag;  ///< names the recording
    bool withVfx = true;
    float seconds = 0;  ///< of game time
    Int2 size{0};       ///< of the pictures
};

constexpr std::string_view kWard = "VFX_ALAHAN_AURA_01";
constexpr std::string_view kAreaSkill = "VFX_AOE_TUTUONG_01";

struct Field {
    LabTroops troops;
    Handle<ZARN_VfxHost> hero;
    Handle<ZARN_VfxHost> hero2;

    // Wraps round, so callers may pass growing counts; the list must not be empty, or the modulo
    // divides by zero.
    const Handle<ZARN_VfxHost>& Troop(int number) const { return troops[number % troops.size()]; }
};

Field PlaceAll(Lab& lab) {
    constexpr int kTroops = 26;
    constexpr int kRow = 9;
    lab.stage.Static("TEMP_VY_TOWNHALL_T2", {2.6f, 1.6f});
    lab.stage.Static("TEMP_VY_ARCHERTOWER_T1", {-2.8f, 2.2f});
    lab.stage.Static("TEMP_VY_BARRACKS_T1", {4.2f, -0.6f});
    Field field;
    for (int i = 0; i < kTroops; ++i) {
        const Vec2 cell = CellOf(i, kRow);
        // A fixed scatter, the same in each run: i = 1, 2, 3 give 7, 4, 1, which raise the troop
        // by 0.21, 0.12 and 0.03.
        const auto uneven = static_cast<float>(37 * i % 10);
        const Vec2 at(cell.x - 4.2f + cell.y * 0.35f, cell.y * 0.75f - 1.3f + uneven * 0.03f);
        field.troops.push_back(PlaceWalker(lab, i, at, {0.18f, 0.06f}));
    }
    const auto hero = [&lab](std::string_view visual, Vec2 at) {
        return lab.stage.Char({.visual = visual, .at = at, .facing = {0, -0.5f}, .scale = 1.1f});
    };
    field.hero = hero(LabCast::kGeneral, {3.6f, 0.4f});
    field.hero2 = hero(LabCast::kSwordHero, {-0.8f, 1.9f});
    return field;
}

/// Four of five troops suffer from something.
void StartLastingEffects(const Field& field) {
    ZARN_Vfx::Aura(kWard, field.hero);
    for (int i = 0; i < Count(field.troops); ++i) {
        // Leaves out 4, 9, 14, 19 and 24, so 21 of the 26 troops are afflicted.
        if (i % 5 != 4) {
            Afflict(field.troops[i], i);
        }
    }
}

void PlayNext(Lab& lab, const Field& field, int k) {
    // The - 1 keeps the last entry of kLabSkills out of the battle.
    const std::string_view profile = kLabSkills[k % (kLabSkills.size() - 1)];
    // 7 and the 26 troops share no factor, so 26 casts in a row pick 26 different targets: 0, 7,
    // 14, 21, then 28, which wraps to 2.
    const auto& target = field.Troop(7 * k);
    const auto& caster = k % 2 == 0 ? field.hero : field.hero2;
    VfxSkill skill{.caster = caster, .target = target, .at = target->Feet(), .applyStatus = false};
    if (profile == kAreaSkill) {
        skill.targets = {target, field.Troop(7 * k + 1)};
    }
    ZARN_Vfx::PlaySkill(profile, skill);
    LabStage::Anim(caster, SpriteAction::kAttack);
    // At k = 1, 4, 7 and so on a troop also strikes the first hero, who has worn this ward since
    // StartLastingEffects.
    if (k % 3 == 1) {
        Attack(lab, {.attacker = field.Troop(3 * k), .defender = field.hero, .profile = kWard});
    }
}

Steps PlayBattle(Lab& lab, LabBattle scene) {
    lab.stage.Clear();
    lab.stage.SetCam({0.3f, 0.6f}, 3.4f);
    const Field field = PlaceAll(lab);
    co_await NextFrame();
    lab.recorder.BeginRec(std::string(scene.tag), scene.size);
    if (scene.withVfx) {
        StartLastingEffects(field);
    }
    const float end = Time::Now() + scene.seconds;
    // The time is checked only before each round, so a film runs a little over: with 4 s a round
    // still starts at about 3.85, and recording ends near 4.4.
    for (int k = 0; Time::Now() < end; ++k) {
        if (scene.withVfx) {
            PlayNext(lab, field, k);
        }
        co_await Seconds(0.55f);
    }
    lab.recorder.EndRec();
}

/// The only skills to film, with commas between them. "-" stands for the whole program.
constexpr TextOption OnlySkills{"-zarnvfxonly"};

constexpr LabBattle kBattles[] = {
    {.tag = "BATTLE_READABILITY", .seconds = 4, .size = {1920, 1080}},
    {.tag = "PHONE_2400x1080", .seconds = 2.2f, .size = {2400, 1080}},
    {.tag = "TABLET_2048x1536", .seconds = 2.2f, .size = {2048, 1536}},
    {.tag = "BATTLE_NO_VFX", .withVfx = false, .seconds = 0.6f, .size = {1920, 1080}}};

/// Logs why the run has failed, and ends the program.
void FailCapture(Lab& lab, std::string_view why) {
    lab.log.L("RESULT FAIL {}", why);
    // The steps that call this return right after it, so that they do not go on to log a success.
    Application::Quit(1);
}

/// With the profiles' effects only. Bare figures are filmed in both forms, since each moves them in
/// its own way, and either film is compared with them.
Steps FilmOnly(Lab& lab, std::string skills) {
    for (const std::string& skill : Strings::Split(skills, ',')) {
        if (!co_await Seq(lab, skill, /*source=*/false)) {
            FailCapture(lab, fmt::format("khong co chieu '{}'", skill));
            co_return;
        }
        if (ZARN_BeautyRaw::On()) {
            co_await Seq(lab, skill, /*source=*/true);
        }
    }
    lab.log.L("RESULT OK (only)");
    co_await RealSeconds(0.3f);
    Application::Quit();
}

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

/// Films all skills and battle scenes, measures, and ends the program: with a failure when
/// something could not be filmed or written.
Steps CaptureAll(Lab& lab) {
    co_await NextFrame();
    co_await NextFrame();
    // Ties game time to the length of one recorded picture before the first scene starts, so the
    // waits in the scripts match the films.
    Time::SetCaptureStep(LabRecorder::kFrameSeconds);
    if (const std::string only = OnlySkills(); !only.empty() && only != "-") {
        co_await FilmOnly(lab, only);
        co_return;
    }
    for (const std::string& skill : FilmedSkills()) {
        for (const bool source : {true, false}) {
            // The ids come from the script table itself, so Seq finds each of them and its result
            // can be dropped.
            co_await Seq(lab, skill, source);
        }
    }
    for (const LabBattle& battle : kBattles) {
        co_await PlayBattle(lab, battle);
    }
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

/// Opens the lab, in test mode.
constexpr OnWhenGiven OpensLab{"-zarnvfxlab"};
/// The word after it.
constexpr TextOption LabMode{OpensLab.word};

constexpr std::string_view kInteractive = "interactive";
constexpr std::string_view kCapture = "capture";

}  // namespace

void ZARN_VfxLab::Boot() {
    if (!OpensLab()) {
        return;
    }
    if (!ZARN_Device::TestMode()) {
        Log::Error("[ZARN_VFXLAB] can -zarnslice -zarndevice NN (khong dung thiet bi that)");
        return;
    }
    // A second Boot keeps the lab that is already there.
    if (!FindFirst<ZARN_VfxLab>()) {
        const std::string word = LabMode.Or(kInteractive);
        // A word that starts with a dash is the next option, not a mode, and means interactive.
        CreatePersistent<ZARN_VfxLab>("~ZARN_VFX_LAB",
                                      word.starts_with("-") ? std::string(kInteractive) : word);
    }
}

void ZARN_VfxLab::Start() {
    if (!OpenStage()) {
        return;
    }
    lab_->log.L("PREWARM ms={}", Format::Number(ZARN_Vfx::Prewarm() * 1000, "0"));
    lab_->log.L("mode={} CharH={} device={} engine={} gpu={}", mode,
                Format::Number(ZARN_Vfx::CharH(), "0.000"), ZARN_Device::Id(),
                Application::Version(), Platform().graphicsDevice);
    if (mode == kCapture) {
        Run(CaptureAll(*lab_));
    } else {
        // A word other than capture gets a panel, but LateUpdate draws it only in interactive
        // mode.
        panel_ = std::make_unique<LabPanel>(*lab_);
    }
}

/// False when the log cannot be written: then there is no lab.
bool ZARN_VfxLab::OpenStage() {
    const std::filesystem::path outDir = TestRun::OutputFolder.Or(Folders::Data().string());
    const std::filesystem::path file = outDir / Files::SafeName(fmt::format("lab_{}.log", mode));
    LabLog log;
    if (log.Open(file)) {
        // The opened log moves into the lab. Without it lab_ stays empty, and LateUpdate then does
        // nothing.
        lab_ = std::make_unique<Lab>(*this, outDir, std::move(log));
        return true;
    }
    Log::Error("[ZARN_VFXLAB] khong ghi duoc {}", file.string());
    if (mode == kCapture) {
        // A capture run has to be ended here, as no steps are started that would do it.
        Application::Quit(1);
    }
    return false;
}

void ZARN_VfxLab::LateUpdate() {
    if (!lab_) {
        return;
    }
    if (lastIsolate.IsDue(Time::Unscaled())) {
        lab_->stage.DisableOthers();
    }
    if (!lab_->recorder.Capture()) {
        // Stops the scenes first, so that CaptureAll cannot go on to log RESULT OK after the
        // failure.
        StopAllSteps();
        FailCapture(*lab_, "khong ghi duoc anh");
    }
    if (panel_) {
        panel_->Repeat();
    }
    // Start makes the panel in the same call as the lab, so panel_ is set here when the mode is
    // interactive.
    if (mode == kInteractive) {
        panel_->OnGui();
    }
}

}  // namespace Orvessa::Keepwright
