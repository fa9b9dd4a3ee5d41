/*
 * Looks through the scene's sprite renderers on a timer, picks out the template's ground by node
 * name and gives it the sprites loaded in Start, with colours to match. Apply can run over the
 * same renderers again and again, since SwapKeepSize leaves alone one that already has its sprite.
 */
#include "home/ground/template_restyle.hpp"

#include "base/camera/camera_controller.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {
namespace {

// Nothing for a renderer with next to no width or height, since SwapKeepSize divides by the size.
std::optional<Vec2> DrawnSize(const SpriteRenderer& renderer) {
    const Vec2 size = renderer.WorldBounds().Size();
    return std::min(size.x, size.y) > 0.0001f ? std::optional(size) : std::nullopt;
}

// PLOT does not pass this test, so a base that Apply has coloured is left alone until it turns
// green again.
bool IsGreen(Color color) {
    return color.r < 0.35f && color.b < 0.35f && color.g > 0.65f;
}

}  // namespace

void ZARN_World::Boot() {
    if (!_i) {
        _i = CreatePersistent<ZARN_World>("~ZARN_World");
    }
}

void ZARN_World::SwapKeepSize(Handle<SpriteRenderer> renderer, const Ref<Sprite>& sprite) {
    if (!renderer || !sprite || renderer->sprite == sprite) {
        return;
    }
    const std::optional<Vec2> before = DrawnSize(*renderer);
    if (!before) {
        return;
    }
    renderer->sprite = sprite;
    if (const std::optional<Vec2> after = DrawnSize(*renderer)) {
        const Handle<Node> node = renderer;
        // If it was drawn 2 by 2 and is now 4 by 1, the node's scale is multiplied by 0.5 and 2.
        node->SetLocalScale(node->LocalScale() * Vec3(*before / *after, 1));
    }
}

void ZARN_World::Start() {
    sGround = ZARN_Art::S("zarn_ground");
    sGrid = ZARN_Art::S("zarn_grid");
    sBase = ZARN_Art::S("zarn_basetile");
}

void ZARN_World::Update() {
    if (timer.IsDue(Time::Now())) {
        Apply();
    }
}

void ZARN_World::Apply() const {
    constexpr Color kGridWhilePlacing{1, 0.97f, 0.88f, 0.42f};
    const bool placing =
        CameraController::instanse && CameraController::instanse->isPlacingBuilding;
    for (const Handle<SpriteRenderer>& renderer : FindAll<SpriteRenderer>(Inactive::Include)) {
        const std::string& name = renderer->GetNode()->Name();
        if (name == "grass") {
            SwapKeepSize(renderer, sGround);
            renderer->color = kWhite;
        } else if (name == "grid") {
            SwapKeepSize(renderer, sGrid);
            // While nothing is being placed the grid is made clear, not switched off.
            renderer->color = placing ? kGridWhilePlacing : kGridWhilePlacing.WithAlpha(0);
        } else if (name == "base" && IsGreen(renderer->color)) {
            SwapKeepSize(renderer, sBase);
            renderer->color = PLOT;
        }
    }
}

}  // namespace Orvessa::Keepwright
