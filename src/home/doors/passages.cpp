/*
 * Moves people through doors in small steps: `Thresholds` takes them in and out of houses, and
 * `Passages` takes them through gates that cut their path. Both keep a record per walker, while
 * the line and the set of those inside belong to the `Door`. At a house the record starts on the
 * first call, waits for an open door with room, and then leads to a fixed point. At a gate
 * `Annotate` has to come first, since it bends the path and makes the plan that `Hold` follows.
 * Once someone is beyond the gate, `Hold` releases it and plans the next one.
 */
#include "home/doors/passages.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {
namespace {

/// The noise of a door that starts to move.
void Creak(Crowd& crowd, const Door& door) {
    crowd.sounds.push_back({.name = "ZARN_SFX3/mat_wood_crack_01",
                            .cell = door.center,
                            .volume = 0.25f,
                            .isDoor = true});
}

/// Turns someone toward a point, a little in each step.
void TurnToward(Civ& civ, Vec2 point, float seconds) {
    constexpr float kTurnSpeed = 360;  // degrees a second
    // Closer than 0.001 cells there is no usable direction, so the heading stays as it was.
    if (LengthSquared(point - civ.pos) > 1e-6f) {
        civ.yaw = MoveTowardsAngle(civ.yaw, HeadingOf(point - civ.pos), kTurnSpeed * seconds);
    }
}

}  // namespace

// ---- Thresholds

namespace {

/// Just behind the front.
Vec2 InnerPoint(const Door& door) {
    return door.facade + door.nIn * 0.35f;
}

/// The line zigzags out from where its first one stands.
Vec2 PlaceInLine(const Door& door, Vec2 first, int place) {
    // Places 1 and 2 stand 0.6 and 1.2 cells out, 0.4 cells to either side of the middle.
    return first - door.nIn * (0.6f * static_cast<float>(place)) +
           door.tan * (place % 2 != 0 ? 0.4f : -0.4f);
}

}  // namespace

// Two phases share the trip: they queue until `StepUp` succeeds, and from then on `walks` sends
// each call to `WalkTo`, the one branch that can return true.
bool Thresholds::EnterBuilding(Crowd& crowd, Civ& civ, Door& door) {
    constexpr float kPatience = 0.45f;
    Trip& trip = TripOf(civ, door, /*goesIn=*/true);
    if (trip.walks) {
        const Vec2 target = InnerPoint(door);
        // The lower bound keeps the division sound when they start almost at the target. With 1
        // cell in all and 0.25 left, they stand at 0.75 of the sill.
        const float whole = std::max(Distance(target, trip.from), 0.1f);
        civ.height = door.sill * Clamp01(1 - Distance(target, civ.pos) / whole);
        return WalkTo(crowd, civ, door, target);
    }
    TurnToward(civ, door.facade, crowd.step);
    if (const int place = door.PlaceOf(civ.id); place > 0) {
        // The line is laid out from the spot where this walker's own trip began.
        civ.pos = MoveTowards(civ.pos, PlaceInLine(door, trip.from, place), 0.8f * crowd.step);
        return false;
    }
    if (StepUp(crowd, civ, door, trip, kPatience)) {
        // The climb is measured from where they step in, since waiting in line may have moved them
        // from where the trip began.
        trip.from = civ.pos;
    }
    return false;
}

bool Thresholds::ExitBuilding(Crowd& crowd, Civ& civ, Door& door) {
    constexpr float kPatience = 0.25f;
    Trip& trip = TripOf(civ, door, /*goesIn=*/false);
    if (trip.walks) {
        const Vec2 target = door.site.doorOut;
        // The climb runs backwards here: the full sill at the inner point, and 0 at `doorOut`.
        const float whole = std::max(Distance(target, InnerPoint(door)), 0.1f);
        civ.height = door.sill * Clamp01(Distance(target, civ.pos) / whole);
        return WalkTo(crowd, civ, door, target);
    }
    civ.hidden = true;
    // Both positions are set, so that the jump indoors leaves no distance between them. The walk
    // out starts here too, which `whole` above relies on.
    civ.pos = civ.lastPos = InnerPoint(door);
    if (door.PlaceOf(civ.id) == 0 && StepUp(crowd, civ, door, trip, kPatience)) {
        civ.hidden = false;
        civ.height = door.sill;
    }
    return false;
}

// Clears the trip alone. The door's line and its insiders stay as they are, which is why `WalkTo`
// calls `StepOut` first.
void Thresholds::Drop(Civ& civ) {
    trips.erase(civ.id);
    civ.height = 0;
}

std::optional<HandReach> Thresholds::ReachOf(const Civ& civ, const std::vector<Door>& doors) const {
    const auto found = trips.find(civ.id);
    if (found == trips.end() || !found->second.goesIn || found->second.walks) {
        return std::nullopt;
    }
    // The trip holds the door's id, so `doors` must be the list in which that id is the index.
    const Door& door = doors[found->second.door];
    const float weight = door.HandWeight(found->second.t, /*lettingGo=*/0.5f);
    if (door.PlaceOf(civ.id) != 0 || weight <= 0) {
        return std::nullopt;
    }
    // With a half width of 0.5 the hand lies 0.3 cells from the middle, just outside the front.
    return HandReach{.point = door.facade + door.tan * (0.6f * door.halfW) - door.nIn * 0.12f,
                     .height = door.sill + door.def->F("reach", 1),
                     .weight = weight};
}

Thresholds::Trip& Thresholds::TripOf(const Civ& civ, Door& door, bool goesIn) {
    const auto [entry, isNew] = trips.try_emplace(civ.id);
    // A new trip or a change of direction starts afresh and joins the line once. The door is not
    // compared, so going to another door in the same direction needs `Drop` first.
    if (isNew || entry->second.goesIn != goesIn) {
        entry->second = {.door = door.id, .goesIn = goesIn, .from = civ.pos};
        door.Join(civ.id, /*isCounted=*/goesIn);
    }
    return entry->second;
}

bool Thresholds::StepUp(Crowd& crowd, const Civ& civ, Door& door, Trip& trip, float patience) {
    // The room that a house's door must offer before someone steps in.
    constexpr float kRoomAtHouse = 1;
    if (door.Push(trip.t, patience, crowd.step)) {
        Creak(crowd, door);
    }
    // Setting the door in motion is not enough, as `HasRoom` asks for the state OPEN. Without a
    // `cap` in the definition one person fits, and the next waits for their `StepOut`.
    if (!door.HasRoom(kRoomAtHouse)) {
        return false;
    }
    door.StepIn(civ.id, crowd.now);
    trip.walks = true;
    return true;
}

bool Thresholds::WalkTo(const Crowd& crowd, Civ& civ, Door& door, Vec2 target) {
    constexpr float kThere = 0.02f;
    TurnToward(civ, target, crowd.step);
    civ.pos = MoveTowards(civ.pos, target, 1.05f * crowd.step);
    if (Distance(civ.pos, target) >= kThere) {
        return false;
    }
    door.StepOut(civ.id, crowd.now);
    // This erases the trip that the callers still hold by reference, so they must return without
    // touching it again.
    Drop(civ);
    return true;
}

// ---- Passages

namespace {

/// The room that a gate must offer before someone steps in.
constexpr float kRoomAtGate = 2;

/// The line zigzags back from before the door.
Vec2 PlaceInLine(const Door& door, Vec2 first, float side, int place) {
    return first + door.nIn * (side * 0.7f * static_cast<float>(place)) +
           door.tan * (place % 2 != 0 ? 0.45f : -0.45f);
}

}  // namespace

// Plans for the first door only; `Hold` calls this again when that one is behind them. The old
// plan goes first, but points that it put into the path remain.
void Passages::Annotate(Civ& civ) {
    plans.erase(civ.id);
    Vec2 from = civ.pos;
    for (int next = civ.pi; next < Orvessa::Count(civ.path); from = civ.path[next++]) {
        const Door* door = FirstCrossed(from, civ.path[next]);
        if (!door) {
            continue;
        }
        constexpr float kBeyond = 0.9f;
        constexpr float kHalfLane = 0.55f;
        // The sign mirrors the points below: A lies on the side they come from, B on the far side,
        // and the two directions get opposite lanes.
        const float side = Sign(Dot(from - door->center, door->nIn));
        const float before = door->def->F(side > 0 ? "apprSwing" : "appr", 0.8f);
        // Those who come and those who go keep to their own half of a wide gate.
        const Vec2 doorway =
            door->center + door->tan * (side * std::max(door->halfW - kHalfLane, 0.0f));
        // With a half depth of 0.55 and the default approach of 0.8, A lies 1.35 cells before the
        // centre and B 1.45 beyond it. A half width of 2 puts the lane 1.45 cells off the middle.
        const Plan plan{.door = door->id,
                        .ci = next + 1,
                        .A = doorway + door->nIn * (side * (door->halfD + before)),
                        .B = doorway - door->nIn * (side * (door->halfD + kBeyond)),
                        .side = side};
        // A lands at `next`, the doorway at `next + 1`, which is `ci`, and B at `next + 2`. The
        // old point follows them.
        civ.path.insert(civ.path.begin() + next, {plan.A, doorway, plan.B});
        plans[civ.id] = plan;
        return;
    }
}

// Samples the leg at most 0.2 cells apart: 1.1 cells give 6 samples, and a very short leg still
// gets 2. A door that already holds the start is passed over, or someone in a doorway would be led
// through it again.
const Door* Passages::FirstCrossed(Vec2 from, Vec2 to) const {
    constexpr float kSpacing = 0.2f;
    const int samples = std::max(CeilToInt(Distance(from, to) / kSpacing), 2);
    for (int sample = 1; sample <= samples; ++sample) {
        const Vec2 point = Lerp(from, to, static_cast<float>(sample) / static_cast<float>(samples));
        for (const Door& door : doors_) {
            if (door.InRect(point) && !door.InRect(from)) {
                return &door;
            }
        }
    }
    return nullptr;
}

bool Passages::Hold(Crowd& crowd, Civ& civ, float& pace) {
    const auto found = plans.find(civ.id);
    if (found == plans.end()) {
        return false;
    }
    Plan& plan = found->second;
    Door& door = doors_[plan.door];
    // `Annotate` erases this plan and may make another, so `plan` must not be used after it.
    if (HasPassed(civ, plan, door)) {
        door.StepOut(civ.id, crowd.now);
        Annotate(civ);
        return false;
    }
    if (plan.entered) {
        return false;
    }
    // While A is still their next point they approach; once it is the doorway, they wait for leave
    // to step in.
    return civ.pi < plan.ci ? Approach(crowd, civ, plan, pace) : WaitAtDoor(crowd, civ, plan);
}

bool Passages::IsAtDoor(const Civ& civ) const {
    const auto found = plans.find(civ.id);
    return found != plans.end() && !found->second.entered && civ.pi == found->second.ci;
}

std::string Passages::PlanTag(int walker) const {
    const auto found = plans.find(walker);
    if (found == plans.end()) {
        return "khong-ke-hoach";
    }
    const Plan& plan = found->second;
    // Someone with a plan but no place in line shows as `hang-1`; the first in line from within is
    // `hang0/trong`.
    const std::string place =
        plan.entered ? "dang-qua" : fmt::format("hang{}", doors_[plan.door].PlaceOf(walker));
    return place + (plan.side > 0 ? "/trong" : "/ngoai");
}

// Either the path has moved on past B, or they have entered and now stand on the far side, clear
// of the door and within 0.25 cells of B.
bool Passages::HasPassed(const Civ& civ, const Plan& plan, const Door& door) {
    constexpr float kThere = 0.25f;
    const bool isBeyond = plan.side * Dot(civ.pos - door.center, door.nIn) < 0;
    return civ.pi > plan.ci + 1 || (plan.entered && isBeyond && !door.InRect(civ.pos) &&
                                    Distance(civ.pos, plan.B) < kThere);
}

// They take a place from 3 cells away, but stand still in the line only within 2.6. The first one
// keeps walking to A, slowed while the door has no room.
bool Passages::Approach(const Crowd& crowd, Civ& civ, Plan& plan, float& pace) {
    constexpr float kJoinsLine = 3;
    constexpr float kStandsInLine = 2.6f;
    Door& door = doors_[plan.door];
    const float distance = Distance(civ.pos, plan.A);
    const int place = distance < kJoinsLine ? door.Join(civ.id) : door.PlaceOf(civ.id);
    if (place == 0 && door.HasRoom(kRoomAtGate)) {
        return false;
    }
    // At A this gives 0.3 of their pace, at 0.8 cells 0.8, and from 1.12 cells on the full pace.
    pace = std::min(1.0f, distance / 1.6f + 0.3f);
    if (distance >= kStandsInLine || place < 1) {
        return false;
    }
    civ.pos = MoveTowards(civ.pos, PlaceInLine(door, plan.A, plan.side, place), crowd.step);
    TurnToward(civ, door.center, crowd.step);
    // Set once, so the wait counts from the first step in line and carries over into `WaitAtDoor`.
    plan.waitT0 = plan.waitT0.value_or(crowd.now);
    return true;
}

bool Passages::WaitAtDoor(Crowd& crowd, Civ& civ, Plan& plan) {
    Door& door = doors_[plan.door];
    // Keeps the place of someone who is in line already, and adds whoever got here without one.
    door.Join(civ.id, /*isCounted=*/false);
    TurnToward(civ, door.center, crowd.step);
    plan.waitT0 = plan.waitT0.value_or(crowd.now);
    if (!door.CanPass(civ.kind)) {
        ++door.counts.denied;
        return true;
    }
    if (MayStepIn(crowd, civ, plan)) {
        door.StepIn(civ.id, crowd.now);
        door.counts.waitSum += crowd.now - *plan.waitT0;
        ++door.counts.waitN;
        plan.entered = true;
        return false;
    }
    // Whoever pushed from within clears the way of the leaves, keeping their offset along the
    // doorway. A half depth of 0.55 and a leaf of 2 cells send them 0.55 + 2.6 = 3.15 cells from
    // the centre.
    if (door.st == DS::OPENING && plan.backoff) {
        const float aside = Dot(civ.pos - door.center, door.tan);
        const float back = door.halfD + std::max(door.def->F("back", 2.1f), door.leafLen + 0.6f);
        const Vec2 clear = door.center + door.tan * aside + door.nIn * (plan.side * back);
        civ.pos = MoveTowards(civ.pos, clear, 0.9f * crowd.step);
    } else if (door.PlaceOf(civ.id) == 0) {
        OpenForFirst(crowd, plan);
    }
    return true;
}

/// One at a time, and nobody against those who come the other way.
bool Passages::MayStepIn(const Crowd& crowd, const Civ& civ, const Plan& plan) const {
    constexpr float kApart = 0.7f;  // seconds
    const Door& door = doors_[plan.door];
    // Insiders without a plan are not taken as coming the other way.
    const bool isClear = std::ranges::none_of(door.inside, [&](int other) {
        const auto theirs = plans.find(other);
        return theirs != plans.end() && theirs->second.side != plan.side;
    });
    // Room falls back to 2 without a `cap`, and the gap in time keeps two who share the doorway
    // from stepping in together.
    return isClear && door.PlaceOf(civ.id) == 0 && door.HasRoom(kRoomAtGate) &&
           crowd.now - door.lastEnter > kApart;
}

void Passages::OpenForFirst(Crowd& crowd, Plan& plan) {
    constexpr float kPatience = 0.45f;
    Door& door = doors_[plan.door];
    if (door.Push(plan.t, kPatience, crowd.step)) {
        // The leaves turn along `nIn`, so someone from within stands in their way and someone from
        // outside does not.
        plan.backoff = plan.side > 0;
        Creak(crowd, door);
    }
}

std::optional<HandReach> Passages::ReachOf(const Civ& civ) const {
    const auto found = plans.find(civ.id);
    if (found == plans.end() || found->second.entered) {
        return std::nullopt;
    }
    const Plan& plan = found->second;
    const Door& door = doors_[plan.door];
    // Whoever steps back from the opening leaves has to take their hands off at once.
    const bool hasLetGo = door.st == DS::OPENING && plan.backoff;
    const float weight = hasLetGo ? 0 : door.HandWeight(plan.t, /*lettingGo=*/0.6f);
    if (door.PlaceOf(civ.id) != 0 || weight <= 0) {
        return std::nullopt;
    }
    const float aside = Dot(civ.pos - door.center, door.tan);
    return HandReach{.point = door.center + door.tan * aside + door.nIn * (plan.side * 0.18f),
                     .height = door.def->F("reach", 1),
                     .weight = weight,
                     .bothHands = door.def->S("anim", "PULL1") == "PUSH2"};
}

}  // namespace Orvessa::Keepwright
