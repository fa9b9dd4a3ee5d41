/*
 * Feeds simulated pointers to the HUD and works out where they should go. `Finger` sends the
 * phases of a touch, and taps and drags are built on it. Targets come from the battle:
 * `ByDistance` sorts the buildings for the pickers, `DragTowards` and `EndOf` turn one into a
 * point on the screen, and `McBestDir` tries directions with `AimAlong`. Without a battle or a
 * hero these searches answer with -1 or a default.
 */
#include "autopilot/steps/fingers.hpp"

#include <algorithm>

#include "combat/combat_hud.hpp"
#include "combat/controls/picking.hpp"
#include "combat/test_port.hpp"
#include "engine/scene/time.hpp"
#include "sim/hero/aim.hpp"

namespace Orvessa::Keepwright {
namespace {

using Combat::Ptr;
using Combat::TestPort::SimPointer;

/// Two frames, so that the HUD sees it whichever of the two runs first.
Steps Give(int id, Vec2 point, Ptr::Phase phase) {
    SimPointer(id, point, phase);
    co_await NextFrame();
    co_await NextFrame();
}

// Reads the hero's unit by its index without a test, so the caller makes sure there is one, as the
// loop in `McBestDir` does.
StraightAim AimAlong(Vec2 direction, const Battle& battle, const Data::ZarnHeroSlot& skill) {
    const Sim::SkillLine line{.from = battle._units[battle.ZarnHeroIndex()].position,
                              .direction = {direction.x, direction.y}};
    StraightAim aim{.direction = direction};
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Battle::Building& building = battle._buildings[index];
        if (Combat::Alive(battle, index) && line.Reaches(building, skill)) {
            ++aim.bestN;
            aim.hitsMaster |= building.IsZarnMaster();
        }
    }
    return aim;
}

// The order of the members matters: the comparison takes the distance first, then the index. At
// equal distance the lower index wins, so (3.5, 7) comes before (3.5, 9).
struct Found {
    float distance = 0;  ///< cells from the hero
    int index = -1;

    auto operator<=>(const Found&) const = default;
};

/// All that can be attacked but walls, the nearest first. Nothing without a hero.
std::vector<Found> ByDistance(const Battle& battle) {
    const int hero = battle.ZarnHeroIndex();
    std::vector<Found> found;
    for (int index = 0; hero >= 0 && index < Count(battle._buildings); ++index) {
        if (Combat::Alive(battle, index) && !battle._buildings[index].IsWall()) {
            const Sim::BattleVector2 centre = battle._buildings[index].worldCenterPosition;
            found.push_back({centre.DistanceTo(battle._units[hero].position), index});
        }
    }
    std::ranges::sort(found);
    return found;
}

}  // namespace

Steps Finger::Press(Vec2 point) const {
    return Give(id_, point, Ptr::Began);
}

Steps Finger::Release(Vec2 point) const {
    return Give(id_, point, Ptr::Ended);
}

void Finger::Put(Vec2 point) const {
    SimPointer(id_, point, Ptr::Began);
}

void Finger::MoveTo(Vec2 point) const {
    SimPointer(id_, point, Ptr::Held);
}

void Finger::Lift(Vec2 point) const {
    SimPointer(id_, point, Ptr::Ended);
}

Steps Finger::HoldAt(Vec2 point, float seconds) const {
    return Slide(point, point, seconds);
}

// Time is added before the move, so frames of 0.04 seconds in a slide of 0.1 give the shares 0.4,
// 0.8 and 1.2. A slide of 0 seconds sends nothing.
Steps Finger::Slide(Vec2 from, Vec2 to, float seconds) const {
    for (float elapsed = 0; elapsed < seconds;) {
        elapsed += Time::Delta();
        MoveTo(from + (to - from) * SmoothStep(0, 1, elapsed / seconds));
        co_await NextFrame();
    }
}

Steps McTap(int id, Vec2 point) {
    const Finger finger(id);
    co_await finger.Press(point);
    co_await finger.Release(point);
}

Steps TapAt(int id, Vec2 point) {
    constexpr float kTapSeconds = 0.08f;
    const Finger finger(id);
    co_await finger.Press(point);
    co_await Seconds(kTapSeconds);
    co_await finger.Release(point);
}

Steps DragAt(int id, Vec2 from, Vec2 to, float seconds, float hold) {
    const Finger finger(id);
    co_await finger.Press(from);
    co_await finger.Slide(from, to, seconds);
    // Puts the finger on `to` even if the slide lasted 0 seconds and sent no move.
    finger.MoveTo(to);
    co_await Seconds(hold);
    co_await finger.Release(to);
}

// Six cells make a full drag: 3 cells give a reach of 0.5 and 9 give 1.5, as nothing caps it here.
// No battle, no hero or an index out of range gives the default, whose reach is 0.
AimedDrag DragTowards(int building) {
    constexpr float kCellsAtFullDrag = 6;
    const auto battle = Probe::Sim();
    const Battle::Unit* hero = Probe::HeroU();
    if (!battle || hero == nullptr || !InRange(building, battle->_buildings)) {
        return {};
    }
    const float cells = battle->_buildings[building].worldCenterPosition.DistanceTo(hero->position);
    return {.direction = Probe::BScreen(building) - Probe::HeroScreen(),
            .reach = cells / kCellsAtFullDrag};
}

// With a reach of 0.5 and a HUD scale of 1, the finger ends 85 pixels from the button.
Vec2 EndOf(const AimedDrag& drag, Vec2 button) {
    constexpr float kFullDrag = 170;
    return button + Normalized(drag.direction) * drag.reach * kFullDrag * ZARN_CombatHud::Scale();
}

int PaPick(const Battle& battle, int exclude, bool farther) {
    std::vector<Found> found = ByDistance(battle);
    std::erase_if(found, [exclude](const Found& each) { return each.index == exclude; });
    if (found.empty()) {
        return -1;
    }
    // `exclude` is gone by now, so the second is counted among the rest. With one left, that one
    // is returned whatever `farther` says.
    return found[farther && found.size() > 1 ? 1 : 0].index;
}

int MxNearestAlive(const Battle& battle) {
    constexpr float kGuardReach = 9;
    const std::vector<Found> found = ByDistance(battle);
    const auto guard = std::ranges::find_if(found, [&](const Found& each) {
        return battle._buildings[each.index].building.id == Data::BuildingID::guard;
    });
    // The list is sorted, so this is the nearest guard. At 8 cells it goes before another building
    // at 4; at 9 the nearest building is taken.
    if (guard != found.end() && guard->distance < kGuardReach) {
        return guard->index;
    }
    return found.empty() ? -1 : found.front().index;
}

int PaPick(int exclude, bool farther) {
    return Probe::Sim() ? PaPick(*Probe::Sim(), exclude, farther) : -1;
}

StraightAim McBestDir(const Battle& battle, const Data::ZarnHeroSlot& skill, AimScore score) {
    constexpr int kDirections = 72;
    StraightAim best;
    for (int step = 0; battle.ZarnHeroIndex() >= 0 && step < kDirections; ++step) {
        // Steps of 5 degrees from the battle's x axis: step 18 is 90 degrees, about (0, 1).
        const float angle = 2 * kPi * static_cast<float>(step) / kDirections;
        const StraightAim aim = AimAlong({std::cos(angle), std::sin(angle)}, battle, skill);
        if (score(aim) > score(best)) {
            best = aim;
        }
    }
    return best;
}

StraightAim McBestDir(const Data::ZarnHeroSlot& skill, AimScore score) {
    return Probe::Sim() ? McBestDir(*Probe::Sim(), skill, score) : StraightAim();
}

}  // namespace Orvessa::Keepwright
