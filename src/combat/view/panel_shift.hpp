// Moves the battle screen's score out of the skill buttons' corner, and back.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::Combat {

class PanelShift {
public:
    void MoveAside(Handle<Node> panel);
    void PutBack();

private:
    Handle<Node> moved_;
    Vec3 position_{0};  ///< both local
    Vec3 scale_{1};
};

}  // namespace Orvessa::Keepwright::Combat
