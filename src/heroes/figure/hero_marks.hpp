// The points of a hero's weapon and feet that effects follow. Any may be missing.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

struct HeroMarks {
    /// Only a figure with a core sequence uses the authored marks.
    HeroMarks(Handle<Node> model, bool hasCore);

    bool HasWholeBlade() const { return mTip && mMid && mEdge && mRoot; }
    /// Takes away the roll and the lag that layers have put on the weapon.
    void ResetPivot() const;

    // Authored, along the great sabre.
    Handle<Node> mTip;
    Handle<Node> mMid;
    Handle<Node> mEdge;
    Handle<Node> mRoot;
    Handle<Node> footL;
    Handle<Node> footR;

    mutable Handle<Node> dmHand;  ///< where hand effects start; found when it is first asked for

    Handle<Node> wPivot;  ///< between hand and weapon
    Quat wPivotBase;      ///< its local rotation at rest

    // Made by the oldest trail, for models that have no marks.
    Handle<Node> tipT;
    Handle<Node> rootT;
    Vec3 prevTip{0.0f};  ///< where `tipT` was in the room a frame ago
};

}  // namespace Orvessa::Keepwright
