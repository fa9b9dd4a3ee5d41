/*
 * Plays the hero by writing to the same controls that a player's input fills. Each call picks a
 * goal, lets a nearby foe change it and press buttons, and then sets the stick; a spell of
 * wandering overrides that stick last. With a circle radius set in test mode, running in a circle
 * replaces all of this. The chances are rolled anew at each call, so how often something happens
 * depends on how often the bot is asked.
 */
#include "realtime/control/room_bot.hpp"

#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {

using namespace ZarnMpCore;

namespace {

/// In test mode the bot runs in a circle of this radius.
constexpr NumberOption CircleRadius{"-zarnmpcircle"};

constexpr int kNoTeam = -1;  // it trusts in no gate

bool Chance(float probability) {
    return Random::Shared().Chance(probability);
}

}  // namespace

bool MpRoomBot::BotThink(MpControls& controls) {
    if (RunInCircle(controls)) {
        return true;
    }
    const Ent* foe = nullptr;
    for (const auto& [number, entity] : lab.entities.ents) {
        // Of several standing foes the last in the map's order is kept; distance plays no part.
        foe = entity.team != lab.link.myTeam && !entity.IsDown() ? &entity : foe;
    }
    MpPoint goal = GoalOf(foe);
    // Without a foe `Fight` is not called, and an attack held from before would go on.
    controls.atkHeld = false;
    if (foe != nullptr) {
        goal = Fight(controls, *foe).value_or(goal);
    }
    const bool isThere = Distance(lab.hero.pred.Place(), goal) <= 0.2f;
    controls.joy = isThere ? Vec2(0.0f) : WayTo(goal);
    // Asked in each of these calls, even when the hero has arrived, because its timer runs inside.
    if (Wanders()) {
        controls.joy = botWander;
    }
    return true;
}

/// For measuring movement.
bool MpRoomBot::RunInCircle(MpControls& controls) {
    constexpr float kAhead = 0.7f;  // radians
    const float radius = CircleRadius();
    if (!ZARN_Device::TestMode() || radius <= 0.0f) {
        return false;
    }
    const ZarnMpGrid* grid = lab.Grid();
    const MpPoint own = lab.hero.pred.Place();
    const MpPoint centre = grid != nullptr ? MpPoint{grid->CX, grid->CZ} : MpPoint();
    const float angle = std::atan2(own.z - centre.z, own.x - centre.x) + kAhead;
    // The target stays 0.7 radians ahead on the circle, so the hero does not catch up with it and
    // is drawn back if he strays. At angle 0 with a radius of 5 it lies at about (3.8, 3.2) from
    // the centre.
    const MpPoint target = centre + MpPoint{std::cos(angle), std::sin(angle)} * radius;
    controls.joy = walker_.Towards(grid, own, target, kNoTeam);
    controls.atkHeld = false;
    return true;
}

MpPoint MpRoomBot::GoalOf(const Ent* foe) const {
    const RoomObjective& chest = lab.entities.objective;
    // Carrying the chest home comes before fetching it, and that before the foe. With none of
    // these the bot makes for the default point.
    if (lab.hero.pred.carry) {
        return lab.HomeOf(lab.link.myTeam);
    }
    if (chest.state == MpCodes::CHEST_LIES) {
        return {chest.x, chest.z};
    }
    return foe != nullptr ? OnFloor(foe->vis) : MpPoint();
}

std::optional<MpPoint> MpRoomBot::Fight(MpControls& controls, const Ent& foe) const {
    const Mover& own = lab.hero.pred;
    const float distance = glm::length(foe.vis - InRoom(own.Place()));
    controls.atkHeld = distance < 2.0f && Chance(0.85f);
    // `ClearLatches` drops skills and dashes while the hero carries, so none are pressed. Giving
    // no goal keeps him on his way home.
    if (own.carry) {
        return std::nullopt;
    }
    for (int slot = 0; slot < kSlots; ++slot) {
        // The roll comes last, so it is made just for a skill that is ready and in reach. At 0.06
        // that takes about 17 calls on average. Lower slots are asked first, and one press ends
        // the search.
        if (distance < SafeReachOf(slot) && Cd(own, slot) == 0 && Chance(0.06f)) {
            controls.skL[slot] = true;
            break;
        }
    }
    if (distance < 2.5f && own.dashCd == 0 && Chance(0.02f)) {
        controls.dashLatch = true;
    }
    // Rolled afresh in each call, so within 4 m the bot wavers between the foe and its former
    // goal, even a chest.
    const bool chases = distance < 4.0f && Chance(0.5f);
    return chases ? std::optional(OnFloor(foe.vis)) : std::nullopt;
}

Vec2 MpRoomBot::WayTo(MpPoint goal) {
    const MpPoint own = lab.hero.pred.Place();
    // With a grid the walker finds the way; without one he goes straight and steers around rocks.
    if (const ZarnMpGrid* grid = lab.Grid()) {
        return walker_.Towards(grid, own, goal, kNoTeam);
    }
    return MpTargeting::StickTo({}, AvoidRocks(own, goal - own), Time::UnscaledDelta());
}

/// Now and then, in the open arena.
bool MpRoomBot::Wanders() {
    constexpr float kPause = 6.0f;  // seconds
    constexpr float kWandering = 0.8f;
    botWanderT -= Time::UnscaledDelta();
    // The timer falls from 0.8 through 0 to below -6 before a new spell can start, so two starts
    // lie at least 6.8 s apart. After that a chance of 0.01 adds about 100 calls on average.
    if (botWanderT < -kPause && lab.Grid() == nullptr && Chance(0.01f)) {
        botWanderT = kWandering;
        const MpPoint way = DirectionOf(Random::Shared().Range(0, 360));
        botWander = {way.x, way.z};
    }
    return botWanderT > 0.0f;
}

}  // namespace Orvessa::Keepwright
