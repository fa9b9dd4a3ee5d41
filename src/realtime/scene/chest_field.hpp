// What two teams that fight for a chest find in their arena: a camp for each, and the chest.
#pragma once

#include <array>
#include <string_view>

#include "engine/scene/node.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// What players call the flags, by team.
inline constexpr std::array<std::string_view, 2> kTeamFlags = {"CỜ XANH", "CỜ ĐỎ"};

class MpChestField : public MpLayer {
public:
    using MpLayer::MpLayer;

    Handle<Node> chestGo;
    Handle<Node> chestBeam;  ///< shows from afar where it lies

    /// The foe on whose head the chest is, if it lies under that point of the screen; 0 is none.
    int CarrierUnder(Vec2 screen) const;

private:
    void Furnish() override;
    void Draw(float dt) override;

    /// Null while nobody carries the chest.
    const Ent* Carrier() const;
    float PlatformY(MpPoint point) const;
    void AddCamps();
    void AddDefences(int team) const;
    void AddChest();
};

}  // namespace Orvessa::Keepwright
