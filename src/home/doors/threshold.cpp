/*
 * Takes people through the door of a house in either direction, one step per call. The trip kept
 * for each walker remembers direction, start and waiting time between calls, while the `Door`
 * decides who is first and whether there is room. Control goes from waiting to `StepUp`, which
 * flips the trip to walking, and ends in `WalkTo`, which releases the door and the trip. The
 * caller repeats the same call until it returns true.
 */
#include "home/doors/threshold.hpp"

namespace Orvessa::Keepwright {
namespace {

// The fallback for a definition without `cap`: one person in the doorway at a time.
constexpr float kUsualRoom = 1;

/// Just behind the front.
Vec2 InnerPoint(const Door& door) {
    return door.facade + door.nIn * 0.35f;
}

/// The line zigzags out from where its first one stands.
Vec2 PlaceInLine(const Door& door, Vec2 first, int place) {
    // Place 3 stands 1.8 cells out and 0.4 cells along `tan`.
    return first - door.nIn * (0.6f * static_cast<float>(place)) +
           door.tan * (place % 2 != 0 ? 0.4f : -0.4f);
}

}  // namespace

void Creak(Crowd& crowd, const Door& door) {
    crowd.sounds.push_back({.name = "ZARN_SFX3/mat_wood_crack_01",
                            .cell = door.center,
                            .volume = 0.25f,
                            .isDoor = true});
}

void TurnToward(Civ& civ, Vec2 point, float seconds) {
    constexpr float kTurnSpeed = 360;  // degrees a second
    // Standing on the point gives no direction to turn to.
    if (LengthSquared(point - civ.pos) > 1e-6f) {
        civ.yaw = MoveTowardsAngle(civ.yaw, HeadingOf(point - civ.pos), kTurnSpeed * seconds);
    }
}

bool Thresholds::EnterBuilding(Crowd& crowd, Civ& civ, Door& door) {
    constexpr float kPatience = 0.45f;
    Trip& trip = TripOf(civ, door, /*goesIn=*/true);
    if (trip.walks) {
        const Vec2 target = InnerPoint(door);
        const float whole = std::max(Distance(target, trip.from), 0.1f);
        // Taken from the position before this step's move. On arrival `Drop` sets the height back
        // to 0.
        civ.height = door.sill * Clamp01(1 - Distance(target, civ.pos) / whole);
        return WalkTo(crowd, civ, door, target);
    }
    TurnToward(civ, door.facade, crowd.step);
    if (const int place = door.PlaceOf(civ.id); place > 0) {
        civ.pos = MoveTowards(civ.pos, PlaceInLine(door, trip.from, place), 0.8f * crowd.step);
        return false;
    }
    if (StepUp(crowd, civ, door, trip, kPatience)) {
        // From here on `from` is the start of the climb and no longer the head of the line.
        trip.from = civ.pos;
    }
    return false;
}

bool Thresholds::ExitBuilding(Crowd& crowd, Civ& civ, Door& door) {
    constexpr float kPatience = 0.25f;
    Trip& trip = TripOf(civ, door, /*goesIn=*/false);
    if (trip.walks) {
        const Vec2 target = door.site.doorOut;
        const float whole = std::max(Distance(target, InnerPoint(door)), 0.1f);
        civ.height = door.sill * Clamp01(Distance(target, civ.pos) / whole);
        return WalkTo(crowd, civ, door, target);
    }
    civ.hidden = true;
    civ.pos = civ.lastPos = InnerPoint(door);
    // They stay hidden at the inner point until they are first and there is room, then appear at
    // sill height because the walk starts indoors.
    if (door.PlaceOf(civ.id) == 0 && StepUp(crowd, civ, door, trip, kPatience)) {
        civ.hidden = false;
        civ.height = door.sill;
    }
    return false;
}

void Thresholds::Drop(Civ& civ) {
    trips.erase(civ.id);
    civ.height = 0;
}

std::optional<HandReach> Thresholds::ReachOf(const Civ& civ, const std::vector<Door>& doors) const {
    const auto found = trips.find(civ.id);
    if (found == trips.end() || !found->second.goesIn || found->second.walks) {
        return std::nullopt;
    }
    // Works only if the door's id is its index in `doors`.
    const Door& door = doors[found->second.door];
    const float weight = door.HandWeight(found->second.t, /*lettingGo=*/0.5f);
    if (door.PlaceOf(civ.id) != 0 || weight <= 0) {
        return std::nullopt;
    }
    return HandReach{.point = door.facade + door.tan * (0.6f * door.halfW) - door.nIn * 0.12f,
                     .height = door.sill + door.def->F("reach", 1),
                     .weight = weight};
}

Thresholds::Trip& Thresholds::TripOf(const Civ& civ, Door& door, bool goesIn) {
    const auto [entry, isNew] = trips.try_emplace(civ.id);
    // Turning round replaces the whole trip, so the waiting time and `walks` start again from
    // nothing.
    if (isNew || entry->second.goesIn != goesIn) {
        entry->second = {.door = door.id, .goesIn = goesIn, .from = civ.pos};
        door.Join(civ.id);
    }
    return entry->second;
}

bool Thresholds::StepUp(Crowd& crowd, const Civ& civ, Door& door, Trip& trip, float patience) {
    if (door.Push(trip.t, patience, crowd.step)) {
        Creak(crowd, door);
    }
    // A door that is still OPENING offers no room, so the push and the step in fall into different
    // calls.
    if (!door.HasRoom(kUsualRoom)) {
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
    // The door is released before the trip goes. After `Drop` the caller's reference to the trip
    // is dead.
    door.StepOut(civ.id, crowd.now);
    Drop(civ);
    return true;
}

}  // namespace Orvessa::Keepwright
