#include "battle/screen/hero_view.hpp"

#include "base/camera/camera_controller.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The best middle of the view: a foe above him is seen, too, with what he calls.
std::optional<Vec2> MiddleFor() {
    constexpr float kAbove = 0.15f;  // of the way from the middle to the upper edge
    const Sim::Unit* hero = Stage::HeroUnit();
    if (hero == nullptr || !hero->IsAlive()) {
        return std::nullopt;
    }
    return Vec2(Stage::SimToWorld(hero->position)) +
           Vec2(0, kAbove * CameraController::instanse->ZarnZoom());
}

}  // namespace

void HeroView::Follow() {
    constexpr float kLeash = 0.2f;  // like `kAbove`
    const CameraController& camera = *CameraController::instanse;
    std::optional<Vec2> goal;
    if (const auto middle = MiddleFor()) {
        const Vec2 way = *middle - Vec2(camera._root->Position());
        const float leash = kLeash * camera.ZarnZoom() / std::max(glm::length(way), 0.01f);
        goal = leash < 1 ? std::optional(*middle - way * leash) : std::nullopt;
    }
    glide_.Toward(goal);
}

void HeroView::Find() {
    if (const auto middle = MiddleFor()) {
        CameraController& camera = *CameraController::instanse;
        camera.FocusCamera(Vec3(*middle, 0), camera.ZarnZoom());
        camera.AdjustBounds();
        glide_ = {};
    }
}

}  // namespace Orvessa::Keepwright
