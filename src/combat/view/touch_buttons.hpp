// The two buttons that only the touch layout has: attack, and the next target.
#pragma once

#include "combat/view/widgets.hpp"

namespace Orvessa::Keepwright::Combat {

class TouchButtons {
public:
    struct Look {
        bool pressed = false;
        bool waiting = false;  ///< for the joystick to be eased
        bool locked = false;
        std::string target{};  ///< its name
    };

    void Build(Handle<Node> safe);
    void Refresh(const Look& look);

    Handle<LayoutRect> atkRt, tgtRt;

private:
    void BuildAttackCaptions();

    Handle<Image> atkBg_, atkRing_, tgtBg_;
    Handle<Label> atkSub_;
};

}  // namespace Orvessa::Keepwright::Combat
