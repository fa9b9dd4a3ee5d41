/*
 * Switches renderers off and remembers which, so that the same ones can be switched on again.
 * HideFor only registers a building; Apply2D then rescans the registered ones, at most every
 * quarter second unless forced. Once shown is false, Apply2D restores what is in hidden2D but
 * keeps hide2DSrc, so a later scan hides those buildings again.
 */
#include "world3d/city/hidden_sprites.hpp"

#include "base/building/building.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Keepwright {
namespace {

/// No model shows how far a defence reaches, nor that a mine is boosted.
bool IsMark(const Node& node, Handle<Building> building) {
    if (!building) {
        return false;
    }
    const BuildingLook& look = building->look;
    return std::ranges::any_of(
        std::array{look._rangeEffects, look._blindRangeEffects, look._boostEffects},
        [&](Handle<Node> mark) { return mark && node.IsInside(mark); });
}

}  // namespace

void HiddenSprites::HideFor(Handle<Node> building) {
    hide2DSrc.insert(building);
}

void HiddenSprites::Rescan(Handle<Node> building) {
    if (shown && hide2DSrc.contains(building)) {
        for (const auto& renderer : building->GetAllInTree<Renderer>(Inactive::Include)) {
            if (!IsMark(*renderer->GetNode(), building->Get<Building>())) {
                HideFlat(renderer);
            }
        }
    }
}

void HiddenSprites::Hide(Handle<Renderer> renderer) {
    renderer->SetEnabled(false);
    hidden2D.insert(renderer);
}

void HiddenSprites::HideFlat(Handle<Renderer> renderer) {
    // A renderer that is already off is not recorded, or the restore would switch on something
    // that was off before the city came.
    if (renderer->Enabled() && renderer->GetNode()->Layer() != KitLibrary::Layer) {
        Hide(renderer);
    }
}

void HiddenSprites::Apply2D(bool force) {
    constexpr float kScanSeconds = 0.25f;
    if (!shown) {
        // The set is emptied as it is restored, so further calls while the city is not shown find
        // nothing to do.
        for (const Handle<Renderer>& renderer : std::exchange(hidden2D, {})) {
            if (renderer) {
                renderer->SetEnabled(true);
            }
        }
        return;
    }
    if (!force && Time::Unscaled() < scan2D) {
        return;
    }

    scan2D = Time::Unscaled() + kScanSeconds;
    // Empty handles must go before the loop, because Rescan dereferences the ones it is given.
    std::erase_if(hide2DSrc, std::logical_not());
    for (const Handle<Node>& building : hide2DSrc) {
        Rescan(building);
    }
    if (everySprite) {
        for (const Handle<SpriteRenderer>& sprite : FindAll<SpriteRenderer>()) {
            HideFlat(sprite);
        }
    }
}

}  // namespace Orvessa::Keepwright
