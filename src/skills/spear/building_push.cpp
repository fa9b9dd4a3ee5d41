// The push that a blow gives to a building.
#include <algorithm>
#include <cmath>

#include "skills/spear/counts.hpp"
#include "skills/spear/target.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

/// Leans a building back and flattens it a little. Only the difference to the last frame is
/// applied, so that several on one building add up, and it stands as before once all have ended.
class React {
public:
    React(Handle<Node> building, Vec3 direction, float metres)
        : t_(building), dir_(direction), s_(metres), life_(0.16f + metres) {}

    /// False once it has ended.
    bool Tick(float seconds) {
        if (!t_) {
            return false;
        }
        age_ += seconds;
        const float share = Clamp01(age_ / life_);
        const float swing = share < 1 ? std::sin(kPi * share) * (1 - 0.4f * share) : 0;
        Apply(dir_ * (s_ * swing), 1 - 0.5f * s_ * swing);
        return share < 1;
    }

private:
    void Apply(Vec3 offset, float height) {
        t_->SetPosition(t_->Position() + offset - std::exchange(appliedP_, offset));
        Vec3 scale = t_->LocalScale();
        scale.y *= height / std::exchange(appliedS_, height);
        t_->SetLocalScale(scale);
    }

    Handle<Node> t_;
    Vec3 dir_;
    float s_;
    float life_;
    float age_ = 0;
    Vec3 appliedP_{0};
    float appliedS_ = 1;
};

std::vector<React> reacts;

}  // namespace

void Tgt::Hit(Vec3 direction, float metres) const {
    const Vec3 level = Normalized(Vec3(direction.x, 0, direction.z));
    if (site && level != Vec3(0)) {
        reacts.emplace_back(site, level, metres);
        ++counts.Reacts;
    }
}

void TickReacts(float seconds) {
    std::erase_if(reacts, [seconds](React& react) { return !react.Tick(seconds); });
}

bool AnyReacts() {
    return !reacts.empty();
}

}  // namespace Orvessa::Keepwright::SpearSect
