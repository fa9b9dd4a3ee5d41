#pragma once

#include <optional>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// Glides the view after a fight, until the player moves it himself.
class ViewGlide {
public:
    /// Call in every frame while the fight goes on. Without a goal the view rests.
    void Toward(std::optional<Vec2> goal);

private:
    std::optional<Vec2> left_;  ///< where it last left the view
    bool isPlayers_ = false;
};

}  // namespace Orvessa::Keepwright
