/*
 * Keeps the camera on a replayed fight, one small step per frame. Follow first checks whether the
 * view has moved since its own last step; if so, the player has taken over and it stays out of the
 * way from then on. Otherwise the living bandits and the standing hero yield a goal in world
 * coordinates, and the view glides toward it.
 */
#include "features/bandits/fight_camera.hpp"

#include <algorithm>
#include <cmath>

#include "base/camera/camera_controller.hpp"
#include "data/building.hpp"
#include "engine/scene/time.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

std::vector<Vec2> LivingBandits(const Battle& battle) {
    std::vector<Vec2> places;
    for (const Battle::Unit& bandit : battle._units) {
        if (bandit.IsAlive()) {
            places.emplace_back(Stage::SimToWorld(bandit.position));
        }
    }
    return places;
}

std::optional<Vec2> StandingHero(const Battle& battle) {
    // In a battle the hero is one of the buildings, told from the rest by his tag, so he is not
    // searched for among the units.
    const auto hero = std::ranges::find_if(battle._buildings, [](const Battle::Building& each) {
        return each.IsStanding() && each.building.zarnTag == Data::BuildingTag::kDefendingMaster;
    });
    return hero == battle._buildings.end()
               ? std::nullopt
               : std::optional(Vec2(Stage::SimToWorld(hero->worldCenterPosition)));
}

void GlideTo(Vec2 goal) {
    constexpr float kSeconds = 0.8f;
    CameraController& camera = *CameraController::instanse;
    // The share follows from the frame's length, which gives the glide the same pace at any frame
    // rate: 0.1 seconds cover about 12% of the way, 0.8 seconds about 63%.
    const float share = 1 - std::exp(-Time::Delta() / kSeconds);
    const Vec2 next = glm::mix(Vec2(camera._root->Position()), goal, share);
    camera.FocusCamera(Vec3(next, 0), camera.ZarnZoom());
    camera.AdjustBounds();
}

}  // namespace

std::optional<Vec2> MiddleOfFight(const std::vector<Vec2>& bandits, std::optional<Vec2> hero,
                                  Vec2 shown) {
    constexpr float kGang = 3;  // world units, like the next
    constexpr float kInOneView = 8;
    if (bandits.empty()) {
        return std::nullopt;
    }
    const Vec2 from = hero.value_or(shown);
    const Vec2 closest = *std::ranges::min_element(
        bandits, {}, [&](Vec2 bandit) { return glm::distance(bandit, from); });
    Vec2 sum{0.0f};
    float count = 0;
    for (const Vec2 bandit : bandits) {
        if (glm::distance(bandit, closest) <= kGang) {
            sum += bandit;
            ++count;
        }
    }
    // The closest bandit is within reach of itself, so count is at least 1. On one line, bandits
    // at 0, 2 and 10 with the hero at -4 give a gang middle of 1; he is 5 away, so the view goes
    // to -1.5.
    const Vec2 gang = sum / count;
    return hero && glm::distance(*hero, gang) <= kInOneView ? (gang + *hero) / 2.0f : gang;
}

void FightCamera::Follow(const Battle& battle) {
    constexpr float kSamePlace = 0.01f;
    const CameraController& camera = *CameraController::instanse;
    const Vec2 shown = camera._root->Position();
    isPlayers_ = isPlayers_ || (left_ && glm::distance(shown, *left_) > kSamePlace);
    if (isPlayers_ || camera.gestures.IsPanning()) {
        return;
    }
    if (const auto goal = MiddleOfFight(LivingBandits(battle), StandingHero(battle), shown)) {
        GlideTo(*goal);
    }
    // Read back after AdjustBounds, so that a correction made there does not pass for a move by
    // the player.
    left_ = camera._root->Position();
}

}  // namespace Orvessa::Keepwright
