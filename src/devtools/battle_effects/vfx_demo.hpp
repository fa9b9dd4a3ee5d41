#pragma once

#include <string>

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Plays one effect over and over in a battle of a test run, from the hero to the nearest building.
class ZARN_VfxDemo : public Component {
public:
    /// The hero takes the field.
    static void Ensure(Handle<Node> hero);

private:
    void Update() override;

    static inline Handle<ZARN_VfxDemo> inst;

    Handle<Node> hero_;
    float next = 3;  ///< in game time
    std::string id;  ///< the effect's profile
};

}  // namespace Orvessa::Keepwright
