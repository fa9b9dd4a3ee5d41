/*
 * Runs a measured stretch of battle and writes out how the hero's figure kept pace with the
 * simulation and what the frames cost. PerfBattle sets up the extra particles and the probe, then
 * Fight loops once a frame: film, particles, camera, an optional scripted dance, a table row and
 * an optional cast. Afterwards the sound traces, counters and tables are saved, and the result
 * screen is photographed if asked for. Most choices come from launch options, and the file tag
 * joins the outputs of one run.
 */
#include "autopilot/driver/autopilot.hpp"
#include "autopilot/recording/filmed_table.hpp"
#include "autopilot/recording/perf_probe.hpp"
#include "autopilot/scenarios/recordings/fight_facts.hpp"
#include "autopilot/scenarios/recordings/particle_show.hpp"
#include "autopilot/scenarios/recordings/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/fingers.hpp"
#include "autopilot/steps/hero_orders.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/screen/ui_battle.hpp"
#include "combat/controls/picking.hpp"
#include "core/log.hpp"
#include "effects/flat/fx_pool.hpp"
#include "effects/overlay/overlay_sprites.hpp"
#include "engine/math/vectors.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/combo_phrases.hpp"
#include "heroes/blade/slice_layer.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/gait/locomotion.hpp"
#include "heroes/room_effects/wow_layer.hpp"
#include "screens/hero/battle/result_screen.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/audio_rec.hpp"
#include "services/audio/battle_sfx.hpp"
#include "skills/particles/particle_files.hpp"
#include "skills/particles/sect_seals.hpp"
#include "skills/spear/counts.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/view/cameras.hpp"

namespace Orvessa::Keepwright {
namespace {

// Works with any pool type that has the static counters Created, Reused and Recycled.
template <class Pool>
std::string PoolStr(std::string_view name) {
    return fmt::format("{} tao {} dung lai {} tra {}", name, Pool::Created, Pool::Reused,
                       Pool::Recycled);
}

void LogSounds(Autopilot& run) {
    const auto battle = Probe::Sim();
    // Without a battle the figures come from an empty Statistics, so the line is still logged.
    const Sim::Statistics stats = battle ? battle->stats : Sim::Statistics();
    // Guards the name read below, as the battle or its zarnKim switch may be missing.
    const bool hasMetal = battle && battle->switches.zarnKim;
    run.L(
        "AUDIO {} | phan don {} (sim {} lan, {} st, giet {}) | kim {} | giam {} | am cu {} chan {}",
        ZARN_AudioMix::Stats(), ZARN_AudioMix::Reflects, stats.zarnReflectEvents,
        RoundToInt(stats.zarnReflectDealt), stats.zarnReflectKills,
        hasMetal ? battle->switches.zarnKim->name : "TAT", RoundToInt(stats.zarnKimMitigated),
        ZARN_BattleSfx::Played, ZARN_BattleSfx::Throttled);
}

/// Sounds, pooled sprites and the spear sect's lights.
void LogFightCounters(Autopilot& run) {
    LogSounds(run);
    run.L("QOPOOL {} | {}", PoolStr<ZARN_QoFx>("qo"), PoolStr<ZARN_KnFx>("kn"));
    run.L("FXPOOL {} | hero_skips {} | close_impacts {}", ZARN_FxPool::Stats(),
          WowLayer::WowHeroSkips, WowLayer::WowCloseImpacts);
    if (ZARN_TvVfx3D::Flag()) {
        run.L("TVVFX {} | w3d fx frames {}", SpearSect::Stats(), EffectCamera::FxFrames);
        run.L("TVVFXCAT {}", SpearSect::CatStats());
    }
}

/// `summary` is the probe's.
void LogPerformance(Autopilot& run, std::string_view summary, int casts) {
    // The casts let through stand next to the crescent's own count of releases, so the two can be
    // compared.
    run.L("PERF {} | sk24_casts {} | sk24_releases {} | wow_peak {} | {}", summary, casts,
          CrescentStats::Sk24Releases, WowLayer::WowPeakSprites, CoStat());
}

/// The way from the hero to the nearest building.
struct WayToNearest {
    // These defaults remain when no building is alive or there is no battle: the direction is then
    // to the right, and the distance is too large to count as close.
    Vec2 direction{1, 0};
    float distance = 1e9f;  ///< cells

    static WayToNearest Now();
};

/// A fixed dance of steps and crescents, to see how the figure's legs and blade go together.
class MoveAndAttack {
public:
    explicit MoveAndAttack(Autopilot& run) : run_(run) {}

    /// Once a frame, with the seconds since the beginning. The crescent's slot may be -1.
    void Tick(float elapsed, int slot);

    bool IsManual() const { return manualOn; }
    int Casts() const { return casts_; }

private:
    Vec2 StepAt(float elapsed, const WayToNearest& way);

    Autopilot& run_;
    bool manualOn = false;
    float pulseT = 0;
    int pulseN = 0;
    int casts_ = 0;
};

/// Seconds since the beginning.
struct Span {
    float from = 0;
    float until = 0;

    // Half open, so 13.5 belongs to the casts and no longer to the sidesteps.
    bool Has(float time) const { return time >= from && time < until; }
};
// The timetable in seconds. Casting begins as the sidesteps end, and the step back falls inside
// the casting. Seeing all of it takes a fight of at least 17 seconds, more than the 15 that
// PerfBattle uses by default.
constexpr float kTakesOver = 8;
constexpr Span kWalksUp{9, 10};
constexpr Span kSidesteps{12, 13.5f};
constexpr Span kStepsBack{15.5f, 15.9f};
constexpr Span kCasts{13.5f, 17};

WayToNearest WayToNearest::Now() {
    WayToNearest way;
    const auto battle = Probe::Sim();
    for (int index = 0; battle && index < Count(battle->_buildings); ++index) {
        const Vec2 to =
            Combat::ToVec(battle->_buildings[index].worldCenterPosition) - Probe::HeroPos();
        // Only living buildings compete. If the hero stands right on one, the direction becomes
        // zero instead of a division by zero.
        if (Combat::Alive(*battle, index) && Length(to) < way.distance) {
            way.distance = Length(to);
            way.direction = way.distance > 1e-5f ? to / way.distance : Vec2(0);
        }
    }
    return way;
}

void MoveAndAttack::Tick(float elapsed, int slot) {
    // Until the takeover nothing is steered, so the hero's own behaviour is on record first.
    if (elapsed < kTakesOver) {
        return;
    }
    if (!manualOn) {
        manualOn = true;
        // The tap toggles the mode, so it is sent once and only if the hero is not manual yet;
        // otherwise it would switch manual control off.
        if (!Probe::HeroIsManual()) {
            run_.Run(TapAt(650, TestPort::ToggleScreen()));
        }
    }
    const WayToNearest way = WayToNearest::Now();
    // Sent in every frame, also with a zero step, so the hero stands still between the moves.
    Steer(StepAt(elapsed, way));
    if (kCasts.Has(elapsed) && slot >= 0 && IsReady(slot)) {
        casts_ += TestPort::CastDirDirect(slot, way.direction) ? 1 : 0;
    }
}

Vec2 MoveAndAttack::StepAt(float elapsed, const WayToNearest& way) {
    constexpr float kClose = 1.2f;  // cells
    constexpr float kPulse = 0.12f;
    // A quarter turn clockwise: (1, 0) becomes (0, -1). The step back in the timetable uses its
    // opposite.
    const Vec2 aside(way.direction.y, -way.direction.x);
    // Once within 1.2 cells the hero stops, even if the second set aside for walking is not over.
    if (kWalksUp.Has(elapsed) && way.distance > kClose) {
        return way.direction;
    }
    if (kSidesteps.Has(elapsed)) {
        // Even pulses step aside and odd ones stand, beginning with a step. The timer restarts
        // from zero after passing 0.12, so a pulse lasts whole frames: at 60 frames a second that
        // is 8 frames, about 0.133 seconds.
        pulseT += Time::Delta();
        if (pulseT > kPulse) {
            pulseT = 0;
            ++pulseN;
        }
        return pulseN % 2 == 0 ? aside : Vec2(0);
    }
    return kStepsBack.Has(elapsed) ? -aside : Vec2(0);
}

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
        // The values follow the heading in rows_ column by column, so both must change together.
        // Without a figure the speed is -1, the state is empty, and the crescent and the legs are
        // 0.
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
        // Keeps the four columns of the film's table, with "2D" in the place of the state when
        // there is no figure.
        return fmt::format("0,0,2D,{}", SectSeals::SealPlays);
    }
    return fmt::format("{},{},{},{}", Format::Number(figure->Rig().motion.LocoMps, "0.00"),
                       Format::Number(figure->Layers().locomotion->LegsWeight(), "0.00"),
                       figure->Layers().combo->ComboStateName(), SectSeals::SealPlays);
}

/// The optional film of the fight.
class PerfFilm {
public:
    // The film exists only if the option is on; Frame and End do nothing without it, so Fight can
    // call them regardless.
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
        // Waits until the frame has been drawn before it is added.
        co_await EndOfFrame();
        // Before the first frame is added, the moment is noted in the log and in the audio trace,
        // so pictures and sound can be lined up later.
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
    // Without a zoom above zero the camera is left alone.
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
    // The loss of the hero ends the loop early, and the film and table are still finished with the
    // rows so far.
    while (Time::Now() - began < seconds && Probe::HeroU() != nullptr) {
        co_await film.Frame();
        // Read after the film's wait, so the dance and the table row use the same, current time.
        const float elapsed = Time::Now() - began;
        show.Tick();
        FollowHero();
        if (dances) {
            dance.Tick(elapsed, slot);
        }
        alignment.Add(elapsed, dance.IsManual());
        // Independent of the dance: both may cast in one run. Each counts only the casts that were
        // accepted, and the sum is returned.
        if (castsAlways && slot >= 0 && IsReady(slot)) {
            casts += TestPort::CastDirDirect(slot, WayToNearest::Now().direction) ? 1 : 0;
        }
        co_await NextFrame();
    }
    film.End();
    // The rows are gathered in memory during the fight and written once, after the loop.
    run.Save(run.PathFor(fmt::format("align_{}.csv", tag)), alignment.Text());
    co_return casts + dance.Casts();
}

/// Photographs the end of the battle, once it has come.
Steps ShootResult(Autopilot& run, std::string tag) {
    const float began = Time::Now();
    // Gives up after 150 seconds, or as soon as the battle screen is gone. The log tells whether
    // the end was shown, and both pictures are taken in any case.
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
    // Without a tag of its own the run is named after its mode, so an idle run saves
    // align_idle.csv. Two runs in the same mode need tags to be told apart.
    const std::string tag = FileTag.Or(Mode());
    if (!StartsAtOnce()) {
        // Waits up to 10 seconds for the hero's first hit, so that the measuring starts in the
        // middle of a fight.
        co_await UntilHeroHits(1, 10);
    }
    // The effects are started and given half a second before the probe begins, which keeps their
    // start out of the measurement.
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
    // Waits for a result only while the battle screen still exists.
    if (AwaitsResult() && UI_Battle::instanse) {
        co_await ShootResult(run, tag);
    }
}

}  // namespace Orvessa::Keepwright
