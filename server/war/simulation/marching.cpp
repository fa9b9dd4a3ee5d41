// How soldiers walk: along their squad's way, each in its own place of the formation.
#include <algorithm>

#include "core/numbers.hpp"
#include "server/war/simulation/steps.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

constexpr float kArrived = 0.7f;  ///< metres from the end of a leg

/// Three abreast, behind the middle of the front row.
MpPoint PlaceInFormation(int place, MpPoint ahead) {
    // `ahead` has to be of length one for the gaps to hold. Place 1 is the middle of the front row
    // and gets no offset. Place 5 has column 1 and row 1: for `ahead` (1, 0) that is (-1.3, -1.3).
    constexpr int kAbreast = 3;
    constexpr float kGap = 1.3f;
    const MpPoint aside = {ahead.z, -ahead.x};
    const auto column = static_cast<float>(place % kAbreast - 1);
    const auto row = static_cast<float>(place / kAbreast);
    return aside * (kGap * column) - ahead * (kGap * row);
}

/// Works out where the next leg ends for a soldier.
void BeginLeg(const War& war, Soldier& soldier, const Squad& squad) {
    if (soldier.leg >= Count(squad.way)) {
        return;
    }
    const MpPoint end = squad.way[soldier.leg];
    // The formation is turned to the soldier's own direction of approach. If his place in it
    // cannot be walked to from the end of the leg, he makes for the end itself.
    const MpPoint own = end + PlaceInFormation(soldier.place, Direction(end - soldier.at));
    soldier.goal = war.ground.IsClear(end, own, soldier.team) ? own : end;
}

/// A squad on its way, and where it is.
struct Marcher {
    Squad* squad = nullptr;
    MpPoint at;
};

bool IsNear(MpPoint a, MpPoint b, float reach) {
    return (a - b).SquaredLength() < reach * reach;
}

bool HaveOneGoal(const Marcher& marcher, const Marcher& other) {
    constexpr float kOnePlace = 35.0f;  // metres: an army's formation at its goal
    return IsNear(marcher.squad->post, other.squad->post, kOnePlace);
}

/// Whoever has just passed a point of the route goes on with those who have yet to reach it.
bool GoTogether(const Marcher& marcher, const Marcher& other) {
    // This does not hold both ways: a squad whose `lastPost` is the other's `post` keeps company
    // with it, while the other, still short of that point, may not look to the one ahead.
    constexpr float kCompany = 45.0f;
    return IsNear(marcher.at, other.at, kCompany) &&
           (HaveOneGoal(marcher, other) ||
            IsNear(marcher.squad->lastPost, other.squad->post, 1.0f));
}

/// Whether the other has fallen so far behind that a marcher waits for it. Nobody waits for a
/// fight.
bool IsBehind(const Marcher& other, const Marcher& marcher) {
    constexpr float kGap = 12.0f;  // metres
    constexpr float kJustNow = 2.0f;
    const auto left = [](const Marcher& each) { return Distance(each.at, each.squad->post); };
    // With different goals, what the other has left is its way to its own post and on from there
    // to the marcher's. With one goal, 50 m left against 30 m is behind, as 50 > 30 + 12; against
    // 40 m it is not.
    const float between =
        HaveOneGoal(marcher, other) ? 0 : Distance(other.squad->post, marcher.squad->post);
    return left(other) + between > left(marcher) + kGap && other.squad->foughtSeconds > kJustNow;
}

/// Has it led back when it gets no further.
void NoticeIfStuck(War& war, int slot, MpPoint from, MpPoint to, float seconds) {
    constexpr float kLeastSpeed = 0.25f;  // metres a second
    constexpr float kPatience = 1.5f;
    Soldier& soldier = war.troops.soldiers[slot];
    // `from` is where he stood before this tick's step. In a tick of 0.1 seconds he must get
    // further than 0.025 m, and a single such tick starts the count afresh.
    if (Distance(from, soldier.at) > kLeastSpeed * seconds) {
        soldier.stuckSeconds = 0;
        return;
    }
    soldier.stuckSeconds += seconds;
    if (soldier.stuckSeconds > kPatience) {
        // Starting the count again spaces the requests, so the finder is not asked each tick. The
        // old detour is dropped, and he heads along the squad's way until `TakeWays` brings a new
        // one.
        soldier.stuckSeconds = 0;
        soldier.detour.clear();
        war.ways.Ask({.walker = StragglerOf(slot), .team = soldier.team, .from = from, .to = to});
    }
}

}  // namespace

// The offset is added to where each man stands, so this is meant for a squad whose men still share
// one place, and for one call only. A man whose place cannot be reached stays where he is.
void FormUp(War& war, int squad) {
    const MpPoint ahead{war.troops.squads[squad].team == 0 ? 1.0f : -1.0f, 0};
    for (const int slot : war.troops.squads[squad].men) {
        Soldier& soldier = war.troops.soldiers[slot];
        const MpPoint own = soldier.at + PlaceInFormation(soldier.place, ahead);
        soldier.facing = ahead;
        if (war.ground.IsClear(soldier.at, own, soldier.team)) {
            soldier.at = own;
        }
    }
}

void TakeOff(War& war, int slot) {
    // The squad's number is read before `Remove` gives up the slot. The squad's own request is
    // dropped only with its last man.
    const int squad = war.troops.soldiers[slot].squad;
    war.ways.Forget(StragglerOf(slot));
    war.troops.Remove(slot);
    if (war.troops.squads[squad].men.empty()) {
        war.ways.Forget(squad);
    }
}

void TakeWays(War& war) {
    for (WayFinder::Found& found : war.ways.TakeFound()) {
        // Negative numbers are soldiers, those from `kFirstGeneral` generals, and the rest squads.
        // `StragglerOf` undoes itself: slot 7 asks as -8, and -1 - (-8) is 7 again. These ways are
        // reversed so that points can be taken off the back; a squad's stays in order, because
        // each man keeps his own `leg` in it.
        if (found.walker < 0 || found.walker >= kFirstGeneral) {
            std::ranges::reverse(found.way);
            (found.walker < 0 ? war.troops.soldiers[StragglerOf(found.walker)].detour
                              : war.lords[found.walker - kFirstGeneral].general.way) =
                std::move(found.way);
            continue;
        }
        Squad& squad = war.troops.squads[found.walker];
        squad.way = std::move(found.way);
        squad.awaitsWay = false;
        // The men's detours and pending requests belong to the old way, so they go. `squad.way` is
        // already the new one here, as `BeginLeg` reads it.
        for (const int slot : squad.men) {
            Soldier& soldier = war.troops.soldiers[slot];
            war.ways.Forget(StragglerOf(slot));
            soldier.detour.clear();
            soldier.leg = 0;
            BeginLeg(war, soldier, squad);
        }
    }
}

// One man with a leg still to go is enough. A squad without a way is not marching.
bool IsMarching(const War& war, const Squad& squad) {
    return std::ranges::any_of(
        squad.men, [&](int slot) { return war.troops.soldiers[slot].leg < Count(squad.way); });
}

void KeepTogether(War& war, int lord) {
    std::vector<Marcher> marchers;
    for (const int number : war.troops.living) {
        Squad& squad = war.troops.squads[number];
        if (squad.lord == lord) {
            squad.pace = squad.figures.speed;
            if (IsMarching(war, squad)) {
                marchers.push_back({&squad, war.troops.PlaceOf(squad)});
            }
        }
    }
    // Paces are lowered to the others' `figures.speed`, not to their `pace`, so the order of the
    // marchers does not matter. Each one also meets itself here, which changes nothing. Squads of
    // speed 3 and 2 both go at 2, and the one that waits at 1.4.
    for (const Marcher& marcher : marchers) {
        constexpr float kWaiting = 0.7f;
        bool waits = false;
        for (const Marcher& other : marchers) {
            if (GoTogether(marcher, other)) {
                marcher.squad->pace = std::min(marcher.squad->pace, other.squad->figures.speed);
                waits = waits || IsBehind(other, marcher);
            }
        }
        marcher.squad->pace *= waits ? kWaiting : 1.0f;
    }
}

int Walk(const War& war, Soldier& soldier, float speed, MpPoint to, float seconds) {
    const Ground& ground = war.ground;
    const MpPoint way = to - soldier.at;
    const float effort = static_cast<float>(std::max(ground.Effort(ground.CellOf(soldier.at)), 1));
    // Effort divides the step: at speed 2, in 0.1 seconds, level ground gives 0.2 m and an effort
    // of 20 gives 0.1 m. The least effort of 1 prevents a division by zero in deep water.
    const float step = speed * seconds * Ground::kEven / effort;
    const MpPoint next = way.Length() <= step ? to : soldier.at + Direction(way) * step;
    // Somebody whom a new village has enclosed walks out of it.
    const bool isEnclosed = !ground.IsOpen(ground.CellOf(soldier.at), soldier.team);
    soldier.facing = Direction(way);
    // When the full step is barred he tries its x part alone, then its z part, and so slides along
    // a wall. If all three are closed he stays.
    for (const MpPoint place :
         {next, MpPoint{next.x, soldier.at.z}, MpPoint{soldier.at.x, next.z}}) {
        if (isEnclosed || ground.IsOpen(ground.CellOf(place), soldier.team)) {
            soldier.at = place;
            break;
        }
    }
    return ground.HouseAt(ground.CellOf(next));
}

int FollowWay(War& war, int slot, float seconds) {
    Soldier& soldier = war.troops.soldiers[slot];
    const Squad& squad = war.troops.squads[soldier.squad];
    // A detour comes before the squad's way and is walked at his own full speed, not at the pace
    // of the company. `leg` and `goal` are kept meanwhile, so he takes up the way where he left
    // it.
    const bool isAstray = !soldier.detour.empty();
    const float pace = isAstray ? squad.figures.speed : std::min(squad.pace, squad.figures.speed);
    if (!isAstray && soldier.leg >= Count(squad.way)) {
        return Ground::kNobody;
    }
    const MpPoint from = soldier.at;
    const MpPoint end = isAstray ? soldier.detour.back() : squad.way[soldier.leg];
    if (!war.ground.IsOpen(war.ground.CellOf(end), soldier.team)) {
        return Walk(war, soldier, pace, end, seconds);  // the way leads through a wall
    }
    const MpPoint goal = isAstray ? end : soldier.goal;
    Walk(war, soldier, pace, goal, seconds);
    if (Distance(soldier.at, goal) > kArrived) {
        // The request is for `end`, the point of the way, and not for his own place beside it.
        NoticeIfStuck(war, slot, from, end, seconds);
        return Ground::kNobody;
    }
    soldier.stuckSeconds = 0;
    if (isAstray) {
        soldier.detour.pop_back();
    } else {
        ++soldier.leg;
        BeginLeg(war, soldier, squad);
    }
    return Ground::kNobody;
}

}  // namespace Orvessa::Keepwright::Server::Kharu
