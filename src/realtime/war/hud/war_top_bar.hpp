// The bar at the top of a war's HUD: what the player has, and which villages stand.
#pragma once

#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/command/war_score.hpp"

namespace Orvessa::Keepwright {

/// It also clears away what the HUD has for a battlefield.
class MpWarTopBar : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    void Build();
    void HideBattlefieldHud() const;
    void WriteTop();

    struct Standing {
        WarScore score;
        std::optional<WarPurse> purse;
        bool inEnglish = false;

        bool operator==(const Standing&) const = default;
    };

    Handle<Label> kvTop;
    std::optional<Standing> shown_;
};

}  // namespace Orvessa::Keepwright
