#include "skills/layer/skill_bench.hpp"

#include "autopilot/scenarios/effects/bench_targets.hpp"
#include "autopilot/scenarios/effects/phases.hpp"
#include "autopilot/scenarios/effects/world_react_bench.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/frame_grabber.hpp"
#include "autopilot/steps/hud.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/pieces/building_points.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill/skill_release.hpp"
#include "heroes/figure/char_3d.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_mix.hpp"
#include "skills/dispatch/signatures.hpp"
#include "skills/doan_thi/dodge_stance.hpp"
#include "skills/particles/skill_particles.hpp"
#include "skills/voz_eved/dragon/dragons.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/react/world_react.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A skill, "TIEMLONG" for the diving dragons, or "WORLDREACT" for what blows do to the scenery.
constexpr TextOption Skill{"-zarnbenchskill", "SKILL_NM_96"};
/// Saves every frame.
constexpr OnUnlessZero SavesFrames{"-zarnbenchcap"};

constexpr std::string_view kPalm = "SKILL_NM_96";
constexpr std::string_view kWaveSteps = "SKILL_DT_219";
constexpr std::string_view kBell = "SKILL_TN_148";
constexpr std::string_view kDragons = "SKILL_CB_131";

/// Short names, and the skills that they stand for.
std::string SkillOf(const std::string& name) {
    constexpr std::pair<std::string_view, std::string_view> kShort[] = {
        {"TIEMLONG", "SKILL_CB_134"}, {"TN153", "SKILL_TN_153"}, {"TN156", "SKILL_TN_156"}};
    const auto* found =
        std::ranges::find(kShort, name, &std::pair<std::string_view, std::string_view>::first);
    return found != std::end(kShort) ? std::string(found->second) : name;
}

float SecondsOf(std::string_view skill) {
    constexpr std::pair<std::string_view, float> kNoSignatures[] = {{kDragons, 5.2f},
                                                                    {"SKILL_CB_134", 5.2f},
                                                                    {kBell, 5.2f},
                                                                    {"SKILL_DT_219", 4.6f},
                                                                    {"SKILL_DT_216", 2.4f}};
    const auto* found =
        std::ranges::find(kNoSignatures, skill, &std::pair<std::string_view, float>::first);
    if (found != std::end(kNoSignatures)) {
        return found->second;
    }
    return Skills::HasSig(skill) ? Skills::SigDur(skill) : 2.2f;
}

/// The older palm stands in for every skill but these when the new effects are off.
bool ShowsOldPalm(std::string_view skill) {
    constexpr std::string_view kNothing[] = {kDragons, "SKILL_CB_134", "SKILL_DT_216",
                                             "SKILL_TN_153", "SKILL_TN_156"};
    return std::ranges::count(kNothing, skill) == 0;
}

Steps BenchFakeDodges(Handle<Node> unit) {
    for (int blow = 0; blow < 4; ++blow) {
        co_await Seconds(0.55f);
        Skills::Dodge(unit);
    }
}

/// What plays does not depend on what the hero has learned.
void PlayEffect(Autopilot& run, const std::string& skill, const Skills::SkillCast& cast) {
    const Handle<Node> hero = cast.hero->GetNode();
    if (skill == kWaveSteps) {
        Skills::LangBaStart(hero, 3);
        run.Run(BenchFakeDodges(hero));
    } else if (Skills::Sig(skill, cast)) {
        return;
    } else if (ZARN_SkillBench::Flag()) {
        Skills::PlayEffects(Skills::HasEffect(skill) ? skill : kPalm, cast);
    } else if (ShowsOldPalm(skill)) {
        SkillParticles::PreviewNm96Old(hero, cast.to2);
    }
}

Steps CastAgainAndAgain(Autopilot& run, std::shared_ptr<FrameGrabber> film, std::string skill,
                        Handle<ZARN_Char3D> figure, Handle<Building> target, float zoom) {
    constexpr float kTowardsTarget = 0.45f;
    const int casts = RoundToInt(run.NumberOption("-zarnbenchn", 5));
    for (int i = 0; i < casts && figure && target; ++i) {
        const Vec3 hero = figure->GetNode()->Position();
        const Vec3 point = VisualCenter(*target);
        figure->Layers().skills->SectPlaySkill(skill, point);
        PlayEffect(run, skill,
                   {.hero = figure,
                    .to2 = point,
                    .target = target->GetNode(),
                    .cells = skill == kBell ? 2.2f : 0,
                    .extraHits = skill == kDragons ? Skills::HangLongCount(1) - 1 : 0});
        run.L("BENCH cast {} @ khung {}", i, film->dfFrame());
        co_await HoldCamera(Lerp(hero, point, kTowardsTarget) + kUp * 0.3f, zoom, SecondsOf(skill));
    }
}

void LogCounts(Autopilot& run) {
    const Skills::SkillCounts& counts = ZARN_SkillBench::counts;
    run.L(
        "BENCH xong | casts {} cham {} | CB casts {} cham {} rong hien {} | dinh dinh FX {} | "
        "khung "
        "FX {} | WOW seq {}",
        counts.Casts, counts.Contacts, counts.CbCasts, counts.CbContacts, counts.CbDragonShown,
        counts.PeakVerts, counts.Frames, counts.SeqCasts);
}

/// Neither too near to see the effect nor too far for the screen.
Handle<Building> ChooseTarget(Autopilot& run, Vec3 hero) {
    constexpr float kBest = 4.2f;
    const std::vector<BenchTarget> targets = BenchTargets(hero, 3, 6);
    const auto best = std::ranges::min_element(
        targets, {}, [](const BenchTarget& target) { return std::abs(target.distance - kBest); });
    if (best == targets.end()) {
        run.Abort("KHONG TIM DUOC CONG TRINH 3-6 m");
    }
    return best->building;
}

}  // namespace

Steps RunBenchNm96(Autopilot& run) {
    const float zoom = run.NumberOption("-zarnbenchzoom", 2.6f);
    const std::string name = Skill();
    co_await run.Require(Autopilot::Home, 60, "vao thanh");
    co_await Seconds(2);
    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/0);
    run.camFollow = false;
    TestPort::RawCmd({.type = Data::ZarnCmdType::kControlMode, .slot = 1});
    co_await Seconds(1);

    const Handle<Node> hero = Stage::HeroNode();
    const auto figure = hero ? hero->Get<ZARN_Char3D>() : Handle<ZARN_Char3D>();
    if (!figure) {
        run.Abort("KHONG CO NHAN VAT 3D");
    }
    const Handle<Building> target = ChooseTarget(run, hero->Position());
    run.L("BENCH {} | muc tieu {} | che do {} | zoom {}", name, Data::ToString(target->id),
          ZARN_SkillBench::Flag() ? "BENCHMARK" : "CU (EFK)", zoom);

    const auto film = std::make_shared<FrameGrabber>(run, "qa");
    if (SavesFrames()) {
        run.Run(DfCapture(film));
        film->dfCap = true;
    }
    film->DfMark("bench start");
    const bool strikesScenery = name == "WORLDREACT";
    if (strikesScenery) {
        co_await WorldReactBench(run, hero, zoom);
    } else {
        co_await CastAgainAndAgain(run, film, SkillOf(name), figure, target, zoom);
    }
    film->dfCap = false;
    film->DfMark("bench end");
    ZARN_AudioMix::TraceFlush();
    if (strikesScenery) {
        run.L("BENCH xong | WORLD REACTION | impacts {}", ZARN_WorldReact::Impacts);
    } else {
        LogCounts(run);
    }
}

}  // namespace Orvessa::Keepwright
