#include "autopilot/recording/shot_log.hpp"
#include "autopilot/scenarios/trailers/followed_fight.hpp"
#include "autopilot/scenarios/trailers/phases.hpp"
#include "autopilot/scenarios/trailers/room_trailer.hpp"
#include "autopilot/scenarios/war/war_steps.hpp"
#include "realtime/war/fights/fight_probes.hpp"
#include "realtime/war/probes.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace KvProbes;
using BfProbes::AdDenseFight;

constexpr NumberOption Zoom{"-zarnadzoom", 3.8f, 3.8f};

/// So many who fight in one place are worth a film.
constexpr NumberOption FightersNeeded{"-zarnadneed", 8, 8};

/// Real seconds after which anything is filmed.
constexpr NumberOption LongestWait{"-zarnadwait", 300, 300};

/// How much of the way to the fight the view has gone after this frame.
Vec3 Nearer(Vec3 view, Vec3 aim, float rate) {
    return Lerp(view, aim, Clamp01(Time::UnscaledDelta() * rate));
}

Steps RaiseArmy() {
    for (int round = 0; round < 3; ++round) {
        co_await BuyOneOfEach();
    }
    co_await Seconds(4);
}

/// Everybody marches on the nearest village of an enemy. Gives where it is.
std::optional<Vec3> Attack() {
    const std::optional<Vec3> village = KvTestAttackEnemyPlot();
    KvTestSelectAll(true);
    if (village) {
        KvTestCommand(*village);
        KvTestHeroGo(*village);
    }
    return village;
}

/// Watches the own squads until enough fight in one place. Gives where the view is then.
StepsOf<Vec3> AwaitFight(Autopilot& run, std::optional<Vec3> village) {
    Vec3 view = KvFirstMinePos().value_or(village.value_or(Vec3(0.0f)));
    Vec3 aim = view;
    int fighters = 0;
    const float began = Time::Real();
    const auto waited = [began] { return Time::Real() - began; };
    Pace looking(1);
    Pace logging(30);
    while (waited() < LongestWait()) {
        if (looking.IsDue()) {
            const std::optional<BfProbes::Crowd> fight = AdDenseFight();
            fighters = fight ? fight->count : 0;
            aim = fight ? fight->middle : KvFirstMinePos().value_or(aim);
            if (static_cast<float>(fighters) >= FightersNeeded()) {
                break;
            }
        }
        if (village && logging.IsDue()) {
            run.L("ADKV cho {} s cum {}", Format::Number(waited(), "0"), fighters);
        }
        view = Nearer(view, aim, 3);
        ViewInWar(view);
        co_await NextFrame();
    }
    run.L("ADKV bat dau quay sau {} s | cum {}", Format::Number(waited(), "0"), fighters);
    co_return view;
}

/// Films the densest fight, from where the view is.
Steps AdFollowRec(Autopilot& run, std::string name, float secs, Vec3 view) {
    ZARN_ContentRecorder::Begin(FilmFile(run, name));
    FollowedFight fight{.aim = view};
    Pace looking(1);
    while (IsFilming(secs)) {
        if (looking.IsDue()) {
            const std::optional<BfProbes::Crowd> densest = AdDenseFight();
            fight.Update(densest);
            run.L("ADMAT {} {} cum {} danh {}", name,
                  Format::Number(ZARN_ContentRecorder::Seconds(), "0"),
                  densest ? densest->count : 0, BfProbes::AdFightCount());
        }
        view = Nearer(view, fight.aim, 1.4f);
        ViewInWar(view);
        co_await NextFrame();
    }
    co_await ZARN_ContentRecorder::End();
}

}  // namespace

Steps AdKv(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 60, "ve thanh");
    co_await Seconds(2);
    co_await EnterWar(run, NewTrailerRoom("kv"));
    co_await Seconds(14);
    co_await RaiseArmy();
    const std::optional<Vec3> village = Attack();
    run.L("ADKV tan cong {} | {}", village ? Format::Vector(*village) : "", KvStats());
    ZoomInWar(Zoom());
    const Vec3 view = co_await AwaitFight(run, village);
    co_await AdFollowRec(run, "ad_kv", TrailerSeconds.Or(80), view);
    LeaveWar();
    co_await Seconds(3);
}

}  // namespace Orvessa::Keepwright
