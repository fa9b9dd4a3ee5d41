#include "autopilot/recording/filmed_table.hpp"
#include "autopilot/recording/perf_probe.hpp"
#include "autopilot/scenarios/recordings/fight_counters.hpp"
#include "autopilot/scenarios/recordings/move_and_attack.hpp"
#include "autopilot/scenarios/recordings/opening.hpp"
#include "autopilot/scenarios/recordings/particle_show.hpp"
#include "autopilot/scenarios/recordings/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/combo/combo_phrases.hpp"
#include "heroes/blade/slice/slice_layer.hpp"
#include "heroes/gait/loco_log.hpp"
#include "heroes/gait/locomotion.hpp"
#include "screens/hero/results/result_seal.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/audio_rec.hpp"
#include "skills/particles/efk_lab.hpp"
#include "skills/particles/sect_seals.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnWhenOne StartsAtOnce{"-zarnperfnowait"};
constexpr TextOption Mode{"-zarnperfmode", "idle"};  ///< "skill" casts the crescent when it can
constexpr TextOption FileTag{"-zarnperftag"};
constexpr NumberOption FollowZoom{"-zarnperffollow"};
constexpr TextOption Script{"-zarnperfscript"};
constexpr OnWhenOne Films{"-zarnperfcap"};
constexpr OnWhenOne AwaitsResult{"-zarnperfresult"};

/// One row a frame: how the figure goes along with the simulation.
class Alignment {
public:
    void Add(float elapsed, bool isManual) {
        const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
        const Battle::Unit* hero = Probe::HeroU();
        rows_ += fmt::format(
            "{},{},{:d},{},{},{},{:d},{},{:d}\n", Precise(elapsed),
            figure ? Format::Number(figure->Rig().motion.LocoMps, "0.00") : "-1",
            hero != nullptr && hero->moving, Probe::HeroHits(), SliceLayer::SlVisualContacts,
            figure ? figure->Layers().combo->ComboStateName() : "",
            figure && figure->Rig().action.Sk24Active(),
            figure ? Format::Number(figure->Layers().locomotion->LegsWeight(), "0.00") : "0",
            isManual);
    }

    const std::string& Text() const { return rows_; }

private:
    std::string rows_ = "t,mps,sim_moving,hero_hits,visual_contacts,state,sk24,legs,manual\n";
};

std::string FilmRow() {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    if (!figure) {
        return fmt::format("0,0,2D,{}", SectSeals::SealPlays);
    }
    return fmt::format("{},{},{},{}", Format::Number(figure->Rig().motion.LocoMps, "0.00"),
                       Format::Number(figure->Layers().locomotion->LegsWeight(), "0.00"),
                       figure->Layers().combo->ComboStateName(), SectSeals::SealPlays);
}

/// The optional film of the fight.
class PerfFilm {
public:
    PerfFilm(Autopilot& run, std::string_view tag) {
        if (Films()) {
            film_.emplace(run, fmt::format("cap_{}", tag), "mps,w_legs,state,seal",
                          FilmedTable::Look{});
        }
    }

    Steps Frame() {
        if (!film_) {
            co_return;
        }
        co_await EndOfFrame();
        if (film_->Count() == 0) {
            Log::Info("[CAPFRAME0] frame={}", Time::FrameCount());
            ZARN_AudioMix::Trace("#FRAME0", /*volume=*/0, /*pitch=*/1);
        }
        film_->Add(FilmRow());
    }

    void End() {
        if (film_) {
            film_->End("frames.csv");
        }
    }

private:
    std::optional<FilmedTable> film_;
};

void FollowHero() {
    const Handle<Node> hero = Stage::HeroNode();
    if (FollowZoom() > 0 && hero) {
        CameraController::instanse->FocusCamera(hero->Position(), FollowZoom());
    }
}

/// Gives the casts that were let through.
StepsOf<int> Fight(Autopilot& run, float seconds, int slot, std::string tag, ParticleShow& show) {
    const bool castsAlways = Mode() == "skill";
    const bool dances = Script() == "moveatk";
    const float began = Time::Now();
    int casts = 0;
    MoveAndAttack dance(run);
    Alignment alignment;
    PerfFilm film(run, tag);
    while (Time::Now() - began < seconds && Probe::HeroU() != nullptr) {
        co_await film.Frame();
        const float elapsed = Time::Now() - began;
        show.Tick();
        FollowHero();
        if (dances) {
            dance.Tick(elapsed, slot);
        }
        alignment.Add(elapsed, dance.IsManual());
        if (castsAlways && slot >= 0 && IsReady(slot)) {
            casts += TestPort::CastDirDirect(slot, WayToNearest::Now().direction) ? 1 : 0;
        }
        co_await NextFrame();
    }
    film.End();
    run.Save(run.PathFor(fmt::format("align_{}.csv", tag)), alignment.Text());
    co_return casts + dance.Casts();
}

/// Photographs the end of the battle, once it has come.
Steps ShootResult(Autopilot& run, std::string tag) {
    const float began = Time::Now();
    co_await UntilOrAfter(150, [&] { return !UI_Battle::instanse || EndShown(); });
    run.L("KET QUA hien={} sau {} s | an {}", EndShown() ? "True" : "False",
          Format::Number(Time::Now() - began, "0"), ZARN_ResultSeal::Shown);
    co_await Seconds(0.25f);
    co_await run.Shot(fmt::format("RESULT_{}_a", tag));
    co_await Seconds(1.2f);
    co_await run.Shot(fmt::format("RESULT_{}_b", tag));
}

}  // namespace

Steps PerfBattle(Autopilot& run, Data::Unit hero) {
    const float seconds = run.NumberOption("-zarnperfsec", 15);
    const std::string tag = FileTag.Or(Mode());
    if (!StartsAtOnce()) {
        co_await UntilHeroHits(1, 10);
    }
    ParticleShow show(run);
    if (!show.IsEmpty()) {
        run.L("EFK dat {} hieu ung: {}", ZARN_EfkLab::Plays, show.Entries());
        co_await Seconds(0.5f);
    }
    const Handle<ZARN_PerfProbe> probe = ZARN_PerfProbe::Begin(tag);
    const int casts = co_await Fight(run, seconds, CrescentSlot(hero), tag, show);
    ZARN_AudioMix::TraceFlush();
    ZARN_AudioRec::SaveNow();
    LogFightCounters(run);
    if (!show.IsEmpty()) {
        run.L("EFK peak instances {} plays {}", show.MostInstances(), ZARN_EfkLab::Plays);
    }
    const std::string summary = probe->End(run.outDir);
    if (HeroSwitches::LocoLogOn()) {
        run.Save(run.PathFor(fmt::format("loco_{}.csv", tag)), LocoLog().Text());
    }
    LogPerformance(run, summary, casts);
    if (AwaitsResult() && UI_Battle::instanse) {
        co_await ShootResult(run, tag);
    }
}

}  // namespace Orvessa::Keepwright
