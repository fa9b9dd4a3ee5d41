/*
 * Films three short clips: the player's town, a battlefield and a war. Each scenario waits for the
 * home town, readies its scene, begins the recorder, drives the view or the hero while the film
 * runs, and awaits the recorder's end. The town film follows a fixed plan of camera moves, each
 * starting where the last one stopped. The other two loop frame by frame while IsFilming holds,
 * with Pace to thin out the probes and log lines. In the war, AwaitFight hands its view to
 * AdFollowRec, where a FollowedFight picks what to look at.
 */
#include "autopilot/scenarios/trailers.hpp"

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/recording/camera_moves.hpp"
#include "autopilot/recording/content_recorder.hpp"
#include "autopilot/scenarios/war/war_steps.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/verdict.hpp"
#include "base/upgrade/progression.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "net/wire/rooms/modes.hpp"
#include "realtime/battlefield/glory_board.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/fights/fight_probes.hpp"
#include "realtime/war/probes.hpp"

namespace Orvessa::Keepwright {
using namespace KvProbes;
namespace {

/// How long the film is.
constexpr NumberOption TrailerSeconds{"-zarnadsec"};

/// The film is shorter than that as yet.
bool IsFilming(float seconds) {
    // Without the first test, a loop on this would never end if the recorder stopped early, since
    // the seconds might no longer grow.
    return ZARN_ContentRecorder::Recording() && ZARN_ContentRecorder::Seconds() < seconds;
}

/// For what happens now, and then every so many real seconds.
class Pace {
public:
    explicit Pace(float seconds) : seconds_(seconds) {}

    bool IsDue() {
        // With next_ at 0 the first call is due at once. The wait counts from the moment of the
        // hit, so a late frame shifts all that follow: with 1 second, a hit at 11.3 sets 12.3. A
        // true answer uses up the turn, so ask once per frame.
        const float now = Time::Real();
        const bool due = now >= next_;
        next_ = due ? now + seconds_ : next_;
        return due;
    }

private:
    float seconds_;
    float next_ = 0;
};

// Names the film's file and is also passed to each camera move.
constexpr const char* kFilm = "ad_home";

/// The building that is raised in the film, the finest first. Empty when the town has none of them.
Handle<Building> Showpiece() {
    using enum Data::BuildingID;
    // The order of the list is the preference, and the first kind that the town has wins: with
    // both a goldmine and a goldstorage, the goldmine is raised.
    for (const Data::BuildingID kind :
         {voduong, donthu, goldmine, elixirmine, goldstorage, elixirstorage}) {
        if (const Handle<Building> building = HomeBuilding(kind)) {
            return building;
        }
    }
    return {};
}

struct TrailerPlan {
    explicit TrailerPlan(const TownFraming& framing)
        : hall(framing.hall),
          village(VillageZoom.Or(framing.Zoom(1.1f, 3.6f, 7))),
          close(framing.Zoom(0.7f, 2.8f, 5)) {
        // Half the length of the pan, which grows with the town but stops at 3: an extent of 5
        // gives 2.4, an extent of 10 would give 4.4 and is cut to 3.
        const Vec3 side(std::min(framing.bounds.extents.x * 0.4f + 0.4f, 3.0f), 0, 0);
        opening = {framing.bounds.center - side, village};
        panned = {framing.bounds.center + side, village - 0.3f};
    }

    Vec3 hall;
    float village;  ///< the zoom of the whole town
    float close;
    CameraShot opening;
    CameraShot panned;
};

/// As a player does it, with time to look at each step.
Steps Raise(Autopilot& run, Handle<Building> building) {
    building->Selected();
    co_await Seconds(1.2f);
    UI_BuildingUpgrade::instanse->Open();
    co_await Seconds(2.4f);
    UI_BuildingUpgrade::instanse->Upgrade();
    co_await Seconds(7);
    // Not fatal, so the film goes on even if no builder gets busy in time. The log line below then
    // shows 0.
    co_await run.Wait([] { return BusyBuilders() > 0; }, 5, "server nhan nang cap",
                      /*fatal=*/false);
    run.L("ADHOME da bam nang cap, dang xay={}", BusyBuilders());
}

// A coroutine keeps its by-value parameters in its own frame, so plan and showpiece last through
// every co_await here. The run is only referred to and must outlive the film.
Steps PlayTrailer(Autopilot& run, TrailerPlan plan, Handle<Building> showpiece) {
    co_await Move(run, kFilm, {"PAN", plan.opening, plan.panned, 10});
    // Without a building to raise, the second move closes in on the main hall and the film ends
    // there.
    if (!showpiece) {
        co_await Move(run, kFilm, {"VE_NHA_CHINH", plan.panned, {plan.hall, plan.close}, 12});
        co_return;
    }
    // Closer than the plan's near zoom, but not below 2.6: a close of 5 gives 3.5, a close of 3
    // would give 2.1 and becomes 2.6.
    const CameraShot nearby{showpiece->GetNode()->Position(), std::max(plan.close * 0.7f, 2.6f)};
    co_await Move(run, kFilm, {"VAO_NHA", plan.panned, nearby, 4});
    co_await Raise(run, showpiece);
    Deselect(showpiece);
    co_await Move(run, kFilm, {"RA_XA", nearby, {plan.hall, plan.village}, 7});
}

/// Seconds of the battle before the film.
constexpr NumberOption Lead{"-zarnadlead", 15, 15};

// SeekFoe and LogBattle share this distance, so the logged flag tells whether the hero would be
// sent on.
constexpr float kNear = 9;  // metres

void SeekFoe() {
    const std::optional<Vec3> foe = BfProbes::AdNearestFoe();
    // The hero gets no new target while an enemy is this near, so that a fight under way is not
    // broken off by a march.
    if (foe && !BfProbes::BfTestEnemyNear(kNear)) {
        BfProbes::AdBfGo(*foe);
    }
}

void LogBattle(Autopilot& run) {
    run.L("ADMAT ad_bf {} gan {} danh {} {}", Format::Number(ZARN_ContentRecorder::Seconds(), "0"),
          Format::Bool(BfProbes::BfTestEnemyNear(kNear)), BfProbes::AdFightCount(),
          MpGloryBoard::BfGloryDesc());
}

using BfProbes::AdDenseFight;

constexpr NumberOption Zoom{"-zarnadzoom", 3.8f, 3.8f};

/// So many who fight in one place are worth a film.
constexpr NumberOption FightersNeeded{"-zarnadneed", 8, 8};

/// Real seconds after which anything is filmed.
constexpr NumberOption LongestWait{"-zarnadwait", 300, 300};

/// How much of the way to the fight the view has gone after this frame.
Vec3 Nearer(Vec3 view, Vec3 aim, float rate) {
    // Clamped so that a long frame lands on the aim and not beyond it. At rate 3, a frame of 0.02
    // s covers 6 % of what is left, and one of 0.5 s covers all of it.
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
    // Selection comes before the command. Without a village everything is still selected, but
    // nobody is sent anywhere.
    KvTestSelectAll(true);
    if (village) {
        KvTestCommand(*village);
        KvTestHeroGo(*village);
    }
    return village;
}

/// Watches the own squads until enough fight in one place. Gives where the view is then.
StepsOf<Vec3> AwaitFight(Autopilot& run, std::optional<Vec3> village) {
    // The view starts at the first own position, else at the village, else at the origin.
    Vec3 view = KvFirstMinePos().value_or(village.value_or(Vec3(0.0f)));
    Vec3 aim = view;
    int fighters = 0;
    const float began = Time::Real();
    const auto waited = [began] { return Time::Real() - began; };
    Pace looking(1);
    Pace logging(30);
    // Leaves by the break when the crowd is large enough, or else by time; both ways lead to
    // filming.
    while (waited() < LongestWait()) {
        if (looking.IsDue()) {
            const std::optional<BfProbes::Crowd> fight = AdDenseFight();
            fighters = fight ? fight->count : 0;
            // Without a fight the view stays with the own squads, and with no squad either it
            // keeps its last aim.
            aim = fight ? fight->middle : KvFirstMinePos().value_or(aim);
            if (static_cast<float>(fighters) >= FightersNeeded()) {
                break;
            }
        }
        // The village is tested first, so without a target these progress lines are left out
        // altogether.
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
    // Starts with the view as its aim and no fight, so the first crowd found is taken wherever it
    // is.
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
        // Runs on each frame though the aim changes at most once a second, which turns the jumps
        // of the aim into a glide.
        view = Nearer(view, fight.aim, 1.4f);
        ViewInWar(view);
        co_await NextFrame();
    }
    co_await ZARN_ContentRecorder::End();
}

}  // namespace

// A fight within 15 metres counts as the same one, and its place and size are refreshed even if it
// shrinks. One further off must have more than 4 extra fighters: against 10, a crowd of 14 is
// ignored and one of 15 is taken. Without any fight the aim stays put, and the 0 lets the next
// fight win at once.
void FollowedFight::Update(const std::optional<BfProbes::Crowd>& densest) {
    constexpr float kSameFight = 15;  // metres
    constexpr int kWorthLeaving = 4;  // more fighters
    if (!densest) {
        cur = 0;
        return;
    }
    if (cur == 0 || glm::distance(densest->middle, aim) < kSameFight ||
        densest->count > cur + kWorthLeaving) {
        aim = densest->middle;
        cur = densest->count;
    }
}

Steps AdHome(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 90, "ve thanh");
    co_await Seconds(7);
    co_await DismissNotice();

    const TownFraming town = FrameOwnTown();
    const TrailerPlan plan(town);
    const Handle<Building> showpiece = Showpiece();
    run.L("ADHOME cong trinh {} | zoom {}/{} | xay {}", town.buildings,
          Format::Number(plan.village, "0.0"), Format::Number(plan.close, "0.0"),
          showpiece ? Data::ToString(showpiece->id) : "khong co");
    // Cut and settle before the recorder begins, so that the jump to the first shot is not in the
    // film.
    CutTo(plan.opening);
    co_await Seconds(1.5f);
    ZARN_ContentRecorder::Begin(FilmFile(run, kFilm));
    co_await PlayTrailer(run, plan, showpiece);
    co_await ZARN_ContentRecorder::End();
}

Steps AdBf(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 60, "ve thanh");
    co_await Seconds(2);
    // Both are set before Enter, so that they already hold when the room is entered.
    ZARN_MpLab::TestAuto = true;
    ZARN_MpLab::KeyOverride = NewTestRoom(GameModes::kBattlefield, "adclip");
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    co_await run.Require(ZARN_MpLab::Active, 15, "vao Tran Dia");
    co_await Seconds(Lead());

    ZARN_ContentRecorder::Begin(FilmFile(run, "ad_bf"));
    Pace seeking(1.5f);
    Pace logging(1);
    while (IsFilming(TrailerSeconds.Or(120))) {
        if (seeking.IsDue()) {
            SeekFoe();
        }
        if (logging.IsDue()) {
            LogBattle(run);
        }
        co_await NextFrame();
    }
    co_await ZARN_ContentRecorder::End();

    // Undone only after the film is closed, and before leaving the room.
    ZARN_MpLab::TestAuto = false;
    ZARN_MpLab::Exit();
    co_await Seconds(3);
    LogVerdict(run);
}

Steps AdKv(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 60, "ve thanh");
    co_await Seconds(2);
    co_await EnterWar(run, NewTestRoom(GameModes::kWar, "adclip"), /*patience=*/15);
    co_await Seconds(14);
    co_await RaiseArmy();
    const std::optional<Vec3> village = Attack();
    run.L("ADKV tan cong {} | {}", village ? Format::Vector(*village) : "", KvStats());
    ZoomInWar(Zoom());
    // The film starts from the very view that the wait ended with, so the camera does not jump.
    const Vec3 view = co_await AwaitFight(run, village);
    co_await AdFollowRec(run, "ad_kv", TrailerSeconds.Or(80), view);
    LeaveWar();
    co_await Seconds(3);
    LogVerdict(run);
}

}  // namespace Orvessa::Keepwright
