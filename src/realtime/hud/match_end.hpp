// How a match of a room ends for the player.
#pragma once

#include <optional>
#include <string_view>

namespace Orvessa::Keepwright {

class MpHud;

class MpMatchEnd {
public:
    /// Whether the server made this room for one match. Another room plays on.
    static bool IsArranged();

    /// 1 is a victory, 0 a draw and -1 a defeat. A line below it may say more.
    static void ShowResult(const MpHud& hud, int result, std::string_view more = "");
    static void HideResult(const MpHud& hud);

    /// Each frame after the end: a war, or a match that the server had arranged, is left after so
    /// many seconds.
    void LeaveAfter(float seconds);

private:
    std::optional<float> endSeenAt;  ///< unscaled time
};

}  // namespace Orvessa::Keepwright
