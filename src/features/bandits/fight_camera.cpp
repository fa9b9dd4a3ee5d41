#include "features/bandits/fight_camera.hpp"

#include <algorithm>

#include "base/camera/camera_controller.hpp"
#include "data/building.hpp"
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
    const auto hero = std::ranges::find_if(battle._buildings, [](const Battle::Building& each) {
        return each.IsStanding() && each.building.zarnTag == Data::BuildingTag::kDefendingMaster;
    });
    return hero == battle._buildings.end()
               ? std::nullopt
               : std::optional(Vec2(Stage::SimToWorld(hero->worldCenterPosition)));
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
    const Vec2 gang = sum / count;
    return hero && glm::distance(*hero, gang) <= kInOneView ? (gang + *hero) / 2.0f : gang;
}

void FightCamera::Follow(const Battle& battle) {
    const Vec2 shown = CameraController::instanse->_root->Position();
    glide_.Toward(MiddleOfFight(LivingBandits(battle), StandingHero(battle), shown));
}

}  // namespace Orvessa::Keepwright
