// The bar at the top of a war's HUD: what the player has, and which villages stand.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/ui/label.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// How much of each side's villages is left, as the bar at the top tells it.
struct WarScore {
    struct Side {
        int halls = 0;
        int standing = 0;
        int destroyed = 0;  ///< percent of all its buildings, which decides the war

        bool operator==(const Side&) const = default;
    };

    Side own;
    Side enemy;

    bool operator==(const WarScore&) const = default;
};

WarScore KvScoreOf(const BfMatch& match, int team);

/// What the player has.
struct WarPurse {
    int gold = 0;  ///< for the war
    int silver = 0;
    int elixir = 0;

    bool operator==(const WarPurse&) const = default;
};

/// A rich text.
std::string KvTopText(const WarScore& score, const std::optional<WarPurse>& purse);

/// The bar itself. It also clears away what the HUD has for a battlefield.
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
        std::string_view whyAway;  ///< while the player has no place, and the rest may be untrue
        bool inEnglish = false;

        bool operator==(const Standing&) const = default;
    };

    Handle<Label> kvTop;
    std::optional<Standing> shown_;
};

}  // namespace Orvessa::Keepwright
