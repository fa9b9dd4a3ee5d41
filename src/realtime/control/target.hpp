// Something that the own hero can aim at.
#pragma once

#include <string_view>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Where its code begins. The server knows targets by the same codes.
struct MpTargetCode {
    static constexpr int kNone = 0;
    static constexpr int kCreature = 1000;  ///< a monster or a soldier; a hero's is its entity
};

/// Each mode lists its living enemies of this kind; heroes are there already. Lengths are in
/// metres.
struct MpTarget {
    enum Kind { Hero, Creature, Structure };

    int code = MpTargetCode::kNone;
    Kind kind = Creature;
    Vec3 at{0.0f};
    float radius = 0.0f;  ///< of a structure
    float reach = 2.0f;   ///< from which a blow strikes it, counted from its edge
    float sight = 7.0f;   ///< within which it is aimed at by itself; 0 is never
    float chase = 9.5f;   ///< from which auto-attack walks up to it
    float markWidth = 1.3f;
    std::string_view name{};  ///< untranslated; heroes have names of their own
    Handle<Node> host{};      ///< what effects follow; may be empty
};

}  // namespace Orvessa::Keepwright
