/*
 * Moves a town's doors once a step and answers walkers who want to get past each other or through
 * a doorway. Tick comes first: it sets each door's lock, turns its leaf, then counts who stands in
 * the doorway and who overlaps nearby. Walkers then call Hold, EnterBuilding or ExitBuilding,
 * which pass the decision on to passages and thresholds. Crowding scales a walker's pace by the
 * distance to whoever is ahead, and shifts one who has been blocked too long sideways.
 */
#include "home/doors/action_world.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/lookup.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {

// ---- Crowding

namespace {

bool IsAbout(const Civ& civ) {
    return !civ.hidden && !civ.deadT;
}

// The limit is a squared length, so a shift of about 0.0003 units since lastPos already counts as
// moving.
bool IsMoving(const Civ& civ) {
    return LengthSquared(civ.pos - civ.lastPos) > 1e-7f;
}

/// The pace that someone heading so can keep behind another.
float PaceBehind(const Civ& civ, Vec2 heading, const Civ& other) {
    constexpr float kNear = 0.55f;
    constexpr float kTouching = 0.3f;
    constexpr float kAhead = 0.35f;  // cosines
    constexpr float kStraightAhead = 0.8f;
    const float distance = Distance(civ.pos, other.pos);
    // The lower bound keeps the division below away from zero, and two walkers on one spot keep
    // their full pace and can part.
    if (distance > kNear || distance < 0.0001f) {
        return 1;
    }
    // The higher number gives way, unless the other stands right before it.
    const float ahead = Dot(heading, (other.pos - civ.pos) / distance);
    // Walker 7 slows for walker 3 anywhere within about 70 degrees of its heading, but 3 slows for
    // 7 only within about 37 degrees. Two who meet head on therefore both slow, and the sidestep
    // in Yield gets them apart.
    if (ahead < kAhead || (other.id >= civ.id && ahead <= kStraightAhead)) {
        return 1;
    }
    // Falls evenly from 1 at 0.55 to 0 at 0.3; at a distance of 0.4 the pace is 0.4.
    return Clamp01((distance - kTouching) * 4);
}

}  // namespace

float Crowding::Yield(const Crowd& crowd, Civ& civ) {
    constexpr float kPatience = 1.2f;
    const Vec2 heading = civ.Arrived() ? Vec2(0.0f) : Normalized(civ.path[civ.pi] - civ.pos);
    if (heading == Vec2(0.0f)) {
        return 1;
    }
    float pace = 1;
    for (const Civ& other : crowd.civs) {
        if (other.id != civ.id && IsAbout(other)) {
            pace = std::min(pace, PaceBehind(civ, heading, other));
        }
    }
    float& stood = stuck[civ.id];
    // A single step at a pace of 0.05 or more clears the time, so only an unbroken standstill adds
    // up. A new walker's entry starts at 0.
    stood = pace < 0.05f ? stood + crowd.step : 0;
    YieldFrames += pace < 1;
    if (stood > kPatience) {
        // The shift is at right angles to the heading, so two who face each other move to opposite
        // sides. It goes on in each step until the pace recovers, because the time is not reset
        // here.
        civ.pos += Vec2(heading.y, -heading.x) * (0.5f * crowd.step);
        ++YieldUnstick;
        return 0.35f;
    }
    return pace;
}

void Crowding::CountPile(const Crowd& crowd, Vec2 point,
                         const std::function<std::string(int walker)>& planOf) {
    constexpr float kAround = 2.5f;
    constexpr float kTouching = 0.3f;
    constexpr int kBetweenLines = 25;
    std::vector<const Civ*> near;
    for (const Civ& civ : crowd.civs) {
        if (IsAbout(civ) && Distance(civ.pos, point) <= kAround) {
            near.push_back(&civ);
        }
    }
    for (std::size_t i = 0; i < near.size(); ++i) {
        // Starting at i + 1 takes each pair once; three people who all overlap make three pairs.
        for (std::size_t j = i + 1; j < near.size(); ++j) {
            const Civ& a = *near[i];
            const Civ& b = *near[j];
            // The counter stands last in the condition, so it rises only for a touching pair of
            // which at least one moves. The first such pair is logged, then the 26th, the 51st and
            // so on.
            if ((IsMoving(a) || IsMoving(b)) && Distance(a.pos, b.pos) < kTouching &&
                PileFrames++ % kBetweenLines == 0) {
                Log::Info("[AW] CHEN #{} {} voi #{} {} tai ({},{})", a.id, planOf(a.id), b.id,
                          planOf(b.id), Format::Number(a.pos.x, "0.0"),
                          Format::Number(a.pos.y, "0.0"));
            }
        }
    }
}

// ---- ZARN_ActionWorld

namespace {

/// Cells from a door's middle that it may cover.
constexpr int kDoorReach = 3;

std::string Describe(const Door& door) {
    const DoorCounts& counts = door.counts;
    // Without a finished wait there is no average, and the dash avoids dividing by zero.
    const std::string wait =
        counts.waitN < 1 ? "-"
                         : Format::Number(counts.waitSum / static_cast<float>(counts.waitN), "0.0");
    return fmt::format(
        "cua#{} {} goc {} mo {} qua {} xuyen {} dong-len-nguoi {} mo-lai {} hang-max {} cho-TB {}s "
        "khoa {} tu-choi {}",
        door.id, Data::ToString(door.st), Format::Number(door.ang, "0"), counts.opens,
        counts.passes, counts.violations, counts.closeOnActor, counts.reopens, counts.maxQueue,
        wait, Format::Bool(door.locked), counts.denied);
}

}  // namespace

// The number is the door's index in Doors, from 0. The returned reference, like a pointer from
// DoorOf, is invalid once a later Add makes the vector grow.
Door& ZARN_ActionWorld::Add(Door door) {
    door.id = Count(Doors);
    return Doors.emplace_back(std::move(door));
}

// Buildings are matched by the low corner of their footprint, not by pointer, so another object
// for the same site still finds its door.
Door* ZARN_ActionWorld::DoorOf(const SitePtr& building) {
    return FindWhere(Doors, [&](const Door& door) {
        return building && door.building && door.site.foot.Min() == building->foot.Min();
    });
}

CityGrid ZARN_ActionWorld::GridFor(CityGrid grid, std::string_view role) const {
    for (const Door& door : Doors) {
        const Int2 first = CellAt(door.center) - kDoorReach;
        const CellRect around{first.x, first.y, 2 * kDoorReach + 1, 2 * kDoorReach + 1};
        // Walks the 7 by 7 cells around the door row by row: index 9 is column 2 of row 1. CanPass
        // stands in the condition so that a door open to the role is skipped at once. Door cells
        // further out than kDoorReach would stay unblocked.
        for (int cell = 0; !door.CanPass(role) && cell < around.width * around.height; ++cell) {
            const Int2 place = around.Min() + Int2(cell % around.width, cell / around.width);
            // A cell is blocked when its middle lies in the door's rectangle; touching it at the
            // edge is not enough.
            if (door.InRect(Vec2(place) + 0.5f)) {
                grid.MarkBlocked({place.x, place.y, 1, 1});
            }
        }
    }
    return grid;
}

Vec2 ZARN_ActionWorld::Beside(Vec2 point) const {
    constexpr float kMargin = 0.1f;
    for (const Door& door : Doors) {
        if (door.InRect(point)) {
            // Depth is signed along nIn, so the point leaves on the side where it already is. With
            // halfD 0.5 and depth 0.2 it moves by 0.4, to 0.6.
            const float depth = Dot(point - door.center, door.nIn);
            return point + door.nIn * (Sign(depth) * (door.halfD + kMargin) - depth);
        }
    }
    return point;
}

void ZARN_ActionWorld::Tick(const Crowd& crowd) {
    const auto planOf = [this](int walker) { return passages.PlanTag(walker); };
    for (Door& door : Doors) {
        // Worked out anew in each step, so a value set elsewhere lasts until the next Tick at
        // most.
        door.locked = door.def->S("lockOn", "-") == Data::ToString(crowd.Level);
        door.Move(crowd.step, crowd.now);
        // Comes after Move, so that people are checked against the door's state in this step.
        CheckCrossing(crowd, door);
        crowding.CountPile(crowd, door.center, planOf);
    }
}

void ZARN_ActionWorld::CheckCrossing(const Crowd& crowd, Door& door) {
    constexpr float kPassable = 0.85f;
    constexpr int kMostLines = 5;
    // A door that is opening counts as shut below 85 percent of its swing: with a swing of 90
    // degrees, up to 76.5. A closing door is not shut here; closeOnActor counts that case.
    const bool isShut =
        door.st == DS::CLOSED || (door.st == DS::OPENING && door.ang < kPassable * door.Swing());
    for (const Civ& civ : crowd.civs) {
        if (civ.hidden || civ.deadT || !door.InRect(civ.pos)) {
            continue;
        }
        door.counts.closeOnActor += door.st == DS::CLOSING;
        // Counts people per step, so someone who stays in the doorway adds one each time. The
        // count goes on after the five logged lines.
        if (isShut && ++door.counts.violations <= kMostLines) {
            Log::Info("[AW] VI PHAM: #{} trong o cua #{} khi {} goc {}", civ.id, door.id,
                      Data::ToString(door.st), Format::Number(door.ang, "0"));
        }
    }
}

bool ZARN_ActionWorld::EnterBuilding(Crowd& crowd, Civ& civ, const SitePtr& building) {
    Door* door = DoorOf(building);
    return !door || thresholds.EnterBuilding(crowd, civ, *door);
}

bool ZARN_ActionWorld::ExitBuilding(Crowd& crowd, Civ& civ, const SitePtr& building) {
    Door* door = DoorOf(building);
    return !door || thresholds.ExitBuilding(crowd, civ, *door);
}

bool ZARN_ActionWorld::Hold(Crowd& crowd, Civ& civ, float& pace) {
    // Runs even when the answer turns out to be waiting, so the standstill time still grows and a
    // sidestep can still happen.
    pace = crowding.Yield(crowd, civ);
    return passages.Hold(crowd, civ, pace);
}

// All these places must let go of the walker: a number left in a door's queue or inside set would
// keep that door from closing.
void ZARN_ActionWorld::Drop(Civ& civ) {
    thresholds.Drop(civ);
    passages.Drop(civ.id);
    for (Door& door : Doors) {
        door.Forget(civ.id);
    }
}

std::optional<HandReach> ZARN_ActionWorld::ReachOf(const Civ& civ) const {
    // A reach at a building's threshold goes before one from a passage.
    const std::optional<HandReach> reach = thresholds.ReachOf(civ, Doors);
    return reach ? reach : passages.ReachOf(civ);
}

std::string ZARN_ActionWorld::Stat() const {
    std::vector<std::string> texts;
    std::ranges::transform(Doors, std::back_inserter(texts), Describe);
    return fmt::format("{} | chen {} | ke hoach {}", Strings::Join(texts, " | "),
                       crowding.PileFrames, passages.Count());
}

}  // namespace Orvessa::Keepwright
