/*
 * Lowers the node of a building's guard by a remembered distance. Copies share one Shift, whose
 * destructor raises the guard again when the last copy goes.
 */
#include "skills/ngu_doc/pulled_guard.hpp"

#include "sprites/skins/guard_skin.hpp"

namespace Orvessa::Keepwright::Skills {

struct PulledGuard::Shift {
    explicit Shift(Handle<Node> sprite) : sprite(sprite) {}
    // A copy would carry its own `lowered`, and its destructor would raise the guard a second
    // time.
    Shift(const Shift&) = delete;
    ~Shift() { Lower(0); }

    /// Only by the change, since the guard may be moving.
    void Lower(float distance) {
        if (sprite && distance != lowered) {
            // After Lower(0.5), Lower(0.2) raises the guard by 0.3.
            sprite->SetPosition(sprite->Position() - kUp * (distance - lowered));
            lowered = distance;
        }
    }

    const Handle<Node> sprite;
    float lowered = 0;
};

PulledGuard::PulledGuard(Handle<Node> building) {
    const Handle<ZARN_GuardSkin> guard = building ? building->Get<ZARN_GuardSkin>() : nullptr;
    if (guard && guard->ds) {
        shift_ = std::make_shared<Shift>(guard->ds->GetNode());
    }
}

void PulledGuard::Lower(float distance) const {
    if (shift_) {
        shift_->Lower(distance);
    }
}

}  // namespace Orvessa::Keepwright::Skills
