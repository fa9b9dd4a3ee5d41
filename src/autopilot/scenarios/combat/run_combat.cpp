#include "autopilot/scenarios/combat/run_combat.hpp"

#include <cmath>

#include "autopilot/scenarios/combat/arrow_stills.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/slice_ui.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/music.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kPanelSeconds = 5;

/// A slow sway to the sides, and a slower rise.
Vec3 Sway(float seconds) {
    return {1.2f * std::sin(0.35f * seconds), 0.08f * seconds, 0};
}

Steps FilmTown(Autopilot& run, float seconds, FrameSeries& frames) {
    const FixedStep step(1.0f / 30);
    const Handle<Camera> camera = Camera::Main();
    const Vec3 home = camera ? camera->GetNode()->Position() : Vec3(0.0f);
    const float began = Time::Now();
    bool panelOpen = false;
    for (float now = 0; now < seconds + kPanelSeconds; now = Time::Now() - began) {
        if (camera && now < seconds) {
            camera->GetNode()->SetPosition(home + Sway(now));
        }
        if (now >= seconds && !std::exchange(panelOpen, true)) {
            ZARN_SliceUI::I->OpenPve();
        }
        co_await EndOfFrame();
        run.Capture(frames);
        if (frames.Count() == 1) {
            ZARN_AudioMix::Trace("#FRAMEH0", /*volume=*/0, /*pitch=*/1);
        }
        co_await NextFrame();
    }
    if (camera) {
        camera->GetNode()->SetPosition(home);
    }
}

/// Films a slow look around the town, and at last the strongholds' panel, so that the music can be
/// judged against the pictures.
Steps HomeMusicCtx(Autopilot& run) {
    const float seconds = run.NumberOption("-zarnmuctxsec", 9);
    FrameSeries frames(run.PathFor("cap_home"), {.jpegQuality = 85});
    co_await Seconds(2);
    co_await FilmTown(run, seconds, frames);
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    run.L("MUCTX nha {} khung, nhac {}", frames.Count(), ZARN_Music::Mode());
    co_await Seconds(0.5f);
}

/// Takes stills of arrows beside the battle.
constexpr OnWhenOne CapturesArrows{"-zarnarrowcap"};

/// Films the town and its music before the battle.
constexpr OnWhenOne FilmsHomeMusic{"-zarnmuctx"};

/// The escort are "archer"s; otherwise swordsmen.
constexpr TextOption TroopKind{"-zarnperftroop"};

int CountOf(Autopilot& run, const Escort& escort) {
    if (escort.option.empty()) {
        return escort.count;
    }
    return ToInt(run.NumberOption(escort.option, static_cast<float>(escort.count)));
}

/// A phase whose count is an option has their card chosen even when none are to come.
Steps DeployTroops(Escort escort, int count) {
    const bool archers = TroopKind() == "archer";
    if (count > 0 || !escort.option.empty()) {
        co_await DeployRows(archers ? Data::UnitID::archer : Data::UnitID::barbarian, count,
                            {20, 10});
    }
}

}  // namespace

Steps LeaveHome(Autopilot& run) {
    const auto state = Autopilot::S();
    run.L("PHAI {} {} | hinh {} | loadout {}", state->sectId, state->sectName, state->heroVisual,
          LoadoutStr());
    if (FilmsHomeMusic()) {
        co_await HomeMusicCtx(run);
    }
}

Data::Unit ReportHero(Autopilot& run) {
    const Data::Unit hero = BattleHero(run);
    run.L("O CHIEU (server gui): {} | hao quang doc {} hoi {} | dan thuong {}",
          JoinEach(hero.zarnSlots, " | ", SlotStr), Format::Number(hero.zarnAuraDotPct),
          Format::Number(hero.zarnAuraRegenPct), hero.zarnBasicVfx);
    return hero;
}

Steps SendHero(Autopilot& run) {
    co_await Cam(run, Cell(22, 14), /*zoom=*/2, /*settle=*/0.4f);
    co_await DeployHero(run, {22, 11});
}

Steps RunCombat(Autopilot& run, Steps (*scenario)(Autopilot&, Data::Unit hero), Escort escort) {
    const int troops = CountOf(run, escort);
    co_await LeaveHome(run);
    co_await EnterStronghold(run, 1);
    const Data::Unit hero = ReportHero(run);
    co_await SendHero(run);
    co_await DeployTroops(escort, troops);
    StartFollowCam(run);
    if (CapturesArrows()) {
        run.Run(ArrowCaps(run));
    }
    co_await scenario(run, hero);

    co_await GiveUpAndGoHome(run);
}

}  // namespace Orvessa::Keepwright
