#include "heroes/blade/held_blade.hpp"

#include "core/strings.hpp"
#include "heroes/look/model_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

bool IsShown(Handle<MeshRenderer> renderer) {
    return renderer && renderer->IsActive();
}

bool IsMainWeapon(std::string_view name) {
    return name.starts_with("WEAPON_SPEAR") && !Strings::Contains(name, "TASSEL") &&
           !name.ends_with("_L");
}

}  // namespace

Handle<MeshRenderer> HeldBlade::RndBlade() {
    if (IsShown(rndBlade_)) {
        return rndBlade_;
    }
    rndBlade_ = {};
    if (!model_) {
        return {};
    }
    for (const Handle<MeshRenderer>& renderer : model_->GetAllInTree<MeshRenderer>()) {
        if (IsShown(renderer) && IsMainWeapon(renderer->GetNode()->Name())) {
            rndBlade_ = renderer;
            break;
        }
    }
    return rndBlade_;
}

std::optional<BladeEnds> HeldBlade::RndBladeRoom() {
    const Handle<MeshRenderer> blade = RndBlade();
    if (!blade || !blade->mesh) {
        return std::nullopt;
    }
    if (!rightHand_) {
        rightHand_ = model_->FindDeep("RightHand");
    }
    if (!rightHand_) {
        return std::nullopt;
    }

    const Bounds& bounds = blade->mesh->LocalBounds();
    const int axis = LongAxis(bounds).index;
    Vec3 half(0);
    half[axis] = bounds.extents[axis];
    BladeEnds ends{.tip = blade->GetNode()->ToWorld(bounds.center + half),
                   .butt = blade->GetNode()->ToWorld(bounds.center - half)};
    const Vec3 hand = rightHand_->Position();
    if (Distance(ends.tip, hand) < Distance(ends.butt, hand)) {
        std::swap(ends.tip, ends.butt);
    }
    return ends;
}

}  // namespace Orvessa::Keepwright
