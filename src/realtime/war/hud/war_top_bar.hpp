// The bar at the top of a war's HUD: what the player has, and which villages stand.
#pragma once

#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// It also clears away what the HUD has for a battlefield.
class MpWarTopBar : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    void Build();
    void HideBattlefieldHud() const;
    void WriteTop() const;

    Handle<Label> kvTop;
};

}  // namespace Orvessa::Keepwright
