// Nothing burns in a town that nobody attacks.
#include <string>

#include "autopilot/driver/slowed_clock.hpp"
#include "autopilot/scenarios/audits/fire_steps.hpp"
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/scene/registry.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {
namespace {

// The particle fields count systems, not buildings, so one house may add several to houseFires.
// IsQuiet leaves out torches, sparks and smokes, which may go on in a town at peace.
struct FireCensus {
    /// Nothing burns that was set on fire, and nothing sounds so.
    bool IsQuiet() const { return lit == 0 && houseFires == 0 && voices == 0; }
    std::string Text() const;

    int lit = 0;         ///< buildings that the battle has set on fire
    int houseFires = 0;  ///< their flames
    int torchFires = 0;
    int sparks = 0;
    int smokes = 0;
    int voices = 0;  ///< fires that are heard
};

bool BelongsToTorch(Handle<Node> node) {
    // Starts at the node itself and climbs to the root. Running out of parents leaves a null
    // handle, which gives false.
    while (node && !node->Name().starts_with("~ZARN_Torch")) {
        node = node->Parent();
    }
    return bool(node);
}

bool IsFlame(const ParticleSystem& particles) {
    const Ref<Material> material = particles.GetMaterial();
    return material && material->Name().starts_with("FIRESIM_BURN");
}

void CountIn(FireCensus& census, const ParticleSystem& particles) {
    const std::string& name = particles.GetNode()->Name();
    // Flames are told by material and split by ancestor: the same material under a torch is
    // harmless to IsQuiet, elsewhere it breaks the quiet.
    if (IsFlame(particles)) {
        ++(BelongsToTorch(particles.GetNode()) ? census.torchFires : census.houseFires);
    } else if (Strings::Contains(name, "ember")) {
        ++census.sparks;
    } else if (Strings::Contains(Unicode::ToLower(name), "smoke") ||
               Strings::Contains(name, "~LIFE_")) {
        ++census.smokes;
    }
}

FireCensus FiCount() {
    // These two come from the fire code's own state, so a building marked as lit is noticed even
    // when no flame is drawn.
    FireCensus census{.lit = ZARN_BuildingBurn::LitCount(), .voices = FireAudio::Audible};
    for (const Handle<ParticleSystem>& particles : FindAll<ParticleSystem>()) {
        if (particles->IsActive() && particles->IsPlaying() && particles->ParticleCount() > 0) {
            CountIn(census, *particles);
        }
    }
    return census;
}

std::string FireCensus::Text() const {
    return fmt::format(
        "nha chay (trang thai) {} | lua dot nha {} | lua duoc dem {} | tia lua lo ren {} | khoi "
        "sinh hoat {} | giong tieng lua {} | thoi tiet {}",
        lit, houseFires, torchFires, sparks, smokes, voices, Data::ToString(worldWeather.Now));
}

/// Leaves a burning town for the next one, which must not have caught its fire.
Steps CheckNextTown(Autopilot& run, Tally& checks) {
    const Handle<UI_Battle> battle = UI_Battle::instanse;
    const Handle<Button> next = Shown("next", battle->ZarnNextButton());
    // No verdict is given in this case, only a line in the log, and the minutes that follow still
    // run.
    if (!OpponentLoaded() || !IsOnOffer(next)) {
        run.L("FIRE_IDLE_F: khong co nut KE TIEP (bo qua)");
        co_return;
    }
    // Sets one building alight by hand, so that there is a fire which could be carried over.
    if (const auto burnables = ZARN_W3DCity::TestBurnables(); !burnables.empty()) {
        ZARN_BuildingBurn::Of(burnables.front()).lit = true;
    }
    // Must be read before the click, since the wait below knows the new town by a target that
    // differs from this one.
    const std::int64_t left = battle->session.target;
    co_await PbClick(run, next, "ke_tiep");
    co_await run.Wait(
        [=] {
            // The buildings are waited for too; a count taken before they exist would find no fire
            // and prove nothing.
            return OpponentLoaded() && battle->session.target != left &&
                   !ZARN_W3DCity::TestBurnables().empty();
        },
        Driver::Patience(20), "can cu moi", /*fatal=*/false);
    co_await Seconds(4);
    checks.FaRes("FIRE_IDLE_F", ZARN_BuildingBurn::LitCount() == 0,
                 "sang can cu khac -> " + FiCount().Text());
    co_await run.Shot("FIRE_IDLE_F");
}

/// A minute in which nothing may burn.
struct QuietMinute {
    std::string_view id;
    std::string_view during;   ///< in the line of each sample
    std::string_view what;     ///< in the line of the verdict
    std::string_view samples;  ///< after the number of bad ones
};
// The last text follows the number: two bad samples read " (2 lan co lua that)" here and " (2)" in
// the idle battle.
constexpr QuietMinute kScouting{"A", "", "khong danh 60 s", " lan co lua that"};
constexpr QuietMinute kIdleBattle{"A2", " (tran, khong tha quan)", "tran khong tha quan 60 s", ""};

Steps WatchMinute(Autopilot& run, Tally& checks, QuietMinute minute) {
    constexpr int kFirst = 5;
    constexpr int kPause = 15;
    int bad = 0;
    for (int sample = 0; sample < 4; ++sample) {
        // Samples fall at 5, 20, 35 and 50 s of waiting, to which the pictures add their own time.
        co_await Seconds(sample == 0 ? kFirst : kPause);
        const FireCensus census = FiCount();
        run.L("FIRE_IDLE {} t={}s{}: {}", minute.id, kFirst + sample * kPause, minute.during,
              census.Text());
        bad += census.IsQuiet() ? 0 : 1;
        co_await run.Shot(fmt::format("FIRE_IDLE_{}_{}", minute.id, sample));
    }
    // One bad sample of the four is enough to fail the minute.
    run.L("FIRE_IDLE_{}: {} -> {}{}", minute.id, minute.what, checks.Count(bad == 0),
          bad == 0 ? "" : fmt::format(" ({}{})", bad, minute.samples));
}

}  // namespace

Steps RunFireIdle(Autopilot& run) {
    Tally checks(run);
    {
        // Lives only in this block, so it is gone before the minutes are watched.
        const SlowedClock slowed(1);  // or a stall could use up the countdown, and the next button
        co_await ScoutTown(run);
        co_await Seconds(3);
        co_await CheckNextTown(run, checks);
    }
    co_await WatchMinute(run, checks, kScouting);
    // The second minute needs a battle that has really started. The closing step below runs in
    // both cases.
    if (co_await PbStart(run)) {
        co_await WatchMinute(run, checks, kIdleBattle);
    }
    co_await PbEndAndClose(run, "fire_idle");
    checks.Score("FIRE_IDLE_RESULT");
}

}  // namespace Orvessa::Keepwright
