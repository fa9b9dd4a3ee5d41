// How a match of a room ends for the player.
#pragma once

#include <optional>
#include <string_view>

namespace Orvessa::Keepwright {

class MpHud;

class MpMatchEnd {
public:
    /// 1 is a victory, 0 a draw and -1 a defeat. A line below it may say why.
    static void ShowResult(const MpHud& hud, int result, std::string_view why = "");
    static void HideResult(const MpHud& hud);

    /// Each frame after the end: a match that the server had arranged is left after so many
    /// seconds.
    void LeaveAfter(float seconds);

private:
    std::optional<float> endSeenAt;  ///< unscaled time
};

}  // namespace Orvessa::Keepwright
