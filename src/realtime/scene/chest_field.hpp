// What two teams that fight for a chest find in their arena: a camp for each, and the chest.
#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/node.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Of the flags and the rings, by team.
inline constexpr std::array<Color, 2> kTeamColors = {{{0.25f, 0.65f, 1.0f}, {1.0f, 0.32f, 0.22f}}};

/// What players call the flags, by team.
inline constexpr std::array<std::string_view, 2> kTeamFlags = {"CỜ XANH", "CỜ ĐỎ"};

/// Where a team starts, and takes the chest to: a round platform on the ground, with a ring of
/// light where the chest is taken.
class MpCamp {
public:
    static constexpr float kPlatformRadius = 2.25f;
    static constexpr float kPlatformHeight = 0.47f;

    /// Gives the points in which its fires burn. None without its model.
    static std::vector<Vec3> Camp(Handle<Node> root, int team, Vec3 at);
};

class MpChestField : public MpLayer {
public:
    using MpLayer::MpLayer;

    Handle<Node> chestGo;
    Handle<Node> chestBeam;  ///< shows from afar where it lies

private:
    void Furnish() override;
    void Draw(float dt) override;

    float PlatformY(MpPoint point) const;
    void AddCamps();
    void AddDefences(int team) const;
    void AddChest();
};

}  // namespace Orvessa::Keepwright
