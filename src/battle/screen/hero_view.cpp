#include "battle/screen/hero_view.hpp"

#include "base/camera/camera_controller.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

std::optional<Vec2> PlaceOfHero() {
    const Sim::Unit* hero = Stage::HeroUnit();
    return hero && hero->IsAlive() ? std::optional(Vec2(Stage::SimToWorld(hero->position)))
                                   : std::nullopt;
}

}  // namespace

void HeroView::Follow() {
    constexpr float kLeash = 0.3f;  // of the way from the middle to the upper edge
    const CameraController& camera = *CameraController::instanse;
    std::optional<Vec2> goal;
    if (const auto hero = PlaceOfHero()) {
        const Vec2 way = *hero - Vec2(camera._root->Position());
        const float tooFar = 1 - kLeash * camera.ZarnZoom() / std::max(glm::length(way), 0.01f);
        goal = tooFar > 0 ? std::optional(*hero - way * (1 - tooFar)) : std::nullopt;
    }
    glide_.Toward(goal);
}

void HeroView::Find() {
    if (const auto hero = PlaceOfHero()) {
        CameraController& camera = *CameraController::instanse;
        camera.FocusCamera(Vec3(*hero, 0), camera.ZarnZoom());
        camera.AdjustBounds();
        glide_ = {};
    }
}

}  // namespace Orvessa::Keepwright
