/*
 * Plays one bandit raid from request to reward: it asks for the raid, waits until bandits are
 * visible, aims the camera at the gang, starts the fight and takes timed pictures. While the
 * replay shows, a probe beside it samples the battle frame by frame and logs how often walking
 * troops were inside standing walls. Order matters here: the gang's place is read after its
 * arrival, and the probe starts once the replay is up.
 */
#include "autopilot/scenarios/game_loop/loop_steps.hpp"
#include "autopilot/scenarios/game_loop/phases.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/ui_scout.hpp"
#include "data/constants.hpp"
#include "features/bandits/bandits.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Seconds between the gang's arrival and the first look at it.
constexpr NumberOption ArrivalPause{"-zarnbanditwait", 3.5f};
constexpr NumberOption Tactic{"-zarntactic"};
constexpr NumberOption FightZoom{"-zarnbanditzoom", 7};
constexpr NumberOption Pictures{"-zarnbanditseq"};  ///< of the fight, one a second

/// Where the gang waits; the origin without one.
Vec3 GangPlace() {
    // Averages the positions of the node's children: two at x = 2 and x = 6 give x = 4. A missing
    // or childless node skips the division, which would be by zero.
    const Handle<Node> gang = Node::FindActive("~ZARN_Bandits");
    const int size = gang ? gang->ChildCount() : 0;
    Vec3 sum{0};
    for (int i = 0; i < size; ++i) {
        sum += gang->Child(i)->Position();
    }
    return size > 0 ? sum / static_cast<float>(size) : sum;
}

/// Counts troops on foot that stand inside a wall.
class WallCrossings {
public:
    // Adds one sample per living, walking unit per call, so the totals are unit-frames and not
    // units: one soldier inside a wall for 30 frames adds 30 hits.
    void Watch(const Battle& battle) {
        for (const Battle::Unit& unit : battle._units) {
            const auto way = unit.unit.movement;
            const bool walks = way != Data::UnitMoveType::jump && way != Data::UnitMoveType::fly;
            if (unit.health > 0 && walks) {
                ++samples_;
                CompareWithWalls(battle, unit);
            }
        }
    }

    std::string Text() const {
        return fmt::format("{} / {} mau{}", hits_, samples_,
                           first_.empty() ? "" : " | dau tien: " + first_);
    }

private:
    void CompareWithWalls(const Battle& battle, const Battle::Unit& unit) {
        // The margin leaves out units that merely brush the edge of a cell. For a wall in column
        // 4, x = 4.5 counts, while 4.1 and 4.9 do not.
        constexpr float kEdge = 0.2f;  // cells
        const auto isWithin = [](float at, int cell) {
            const float share = at - static_cast<float>(cell);
            return share > kEdge && share < 1 - kEdge;
        };
        const Vec2 at(unit.position.x / Data::gridCellSize, unit.position.y / Data::gridCellSize);
        for (const Battle::Building& wall : battle._buildings) {
            const Data::Building& record = wall.building;
            if (wall.IsWall() && wall.health > 0 && isWithin(at.x, record.x) &&
                isWithin(at.y, record.y)) {
                ++hits_;
                // Keeps the first crossing as the example for the log; later ones just raise the
                // count.
                if (first_.empty()) {
                    first_ = fmt::format("{} o tuong ({},{}) tag {}", Data::ToString(unit.unit.id),
                                         record.x, record.y, record.zarnTag);
                }
            }
        }
    }

    int samples_ = 0;
    int hits_ = 0;
    std::string first_;
};

bool ReplayShows() {
    return UI_Scout::instanse && UI_Scout::instanse->isActive();
}

/// Runs beside the replay.
Steps WallCrossProbe(Autopilot& run) {
    WallCrossings crossings;
    while (ReplayShows()) {
        if (const auto battle = UI_Scout::instanse->field.battle) {
            crossings.Watch(*battle);
        }
        // Without this the loop would never hand control back, and the replay could not move on.
        co_await NextFrame();
    }
    run.L("XUYEN TUONG: {}", crossings.Text());
}

Steps MeetGang(Autopilot& run, Vec3 gang) {
    co_await Cam(run, gang + kUp, /*zoom=*/5.2f, /*settle=*/1);
    co_await run.Shot("BANDIT_SPAWN");
    ZARN_Bandit::I->Fight();
    co_await Seconds(0.8f);
    co_await run.Shot("BANDIT_BAY_TRAN");
    ZARN_Bandit::I->FightWith(static_cast<BanditTactic>(RoundToInt(Tactic())));
    // The probe's loop ends as soon as no replay is on show, so it must not start before this wait
    // is over.
    co_await run.Require(ReplayShows, 30, "phat lai tran Son Tac");
    run.Run(WallCrossProbe(run));
    co_await Seconds(1);
}

Steps WatchFight(Autopilot& run, Vec3 place) {
    co_await Cam(run, place, FightZoom(), /*settle=*/0.5f);
    // Zero pictures skip the loop. Three add at least three seconds before BANDIT_COMBAT and are
    // numbered 00 to 02.
    for (int picture = 0; picture < ToInt(Pictures()); ++picture) {
        co_await Seconds(1);
        co_await run.Shot(fmt::format("BANDIT_SEQ_{:02}", picture));
    }
    co_await Seconds(5.5f);
    co_await run.Shot("BANDIT_COMBAT");
    DumpUi(run, "SCOUT");
    co_await Seconds(5);
    co_await run.Shot("BANDIT_COMBAT_2");
}

}  // namespace

Steps FightBandits(Autopilot& run) {
    co_await BeginAtHome(run, 2.5f);
    ZARN_Bandit::Request(BanditOperation::RaidNow);
    // GangPlace gives the origin while there is no gang, so its call has to come after this wait.
    co_await run.Require([] { return ZARN_Bandit::visibleBandits > 0; }, 20, "Son Tac xuat hien");
    co_await Seconds(ArrivalPause());
    const Vec3 gang = GangPlace();
    const Handle<Building> hall = HomeBuilding(Data::BuildingID::townhall);
    co_await MeetGang(run, gang);
    constexpr float kWayToHall = 0.6f;
    // Aims 60% of the way from the gang to the hall: from x = 0 to x = 10 that is x = 6. Without a
    // hall the camera stays on the gang.
    co_await WatchFight(run, hall ? Lerp(gang, hall->GetNode()->Position(), kWayToHall) : gang);

    co_await run.Wait([] { return ZARN_Bandit::rewardVisible; }, 150, "bang thuong Son Tac",
                      /*fatal=*/true);
    co_await Seconds(1);
    co_await run.Shot("BANDIT_REWARD");
    ZARN_Bandit::I->CloseReward();
    co_await Seconds(1);
}

}  // namespace Orvessa::Keepwright
