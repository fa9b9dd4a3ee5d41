// The last lines of a team's chat, each for a while.
#pragma once

#include <deque>
#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

class MpChatFeed {
public:
    struct Rules {
        float seconds = 7.0f;  ///< that a line stays
        int most = 5;          ///< lines at once
    };
    explicit MpChatFeed(const Rules& rules) : rules_(rules) {}

    /// An empty message adds nothing. Times are in seconds of any clock.
    void AddChat(std::string_view who, std::string_view message, float now);
    /// Forgets what is over, and gives the rest as a rich text, the newest line last.
    std::string TextAt(float now);

private:
    struct Line {
        float until = 0.0f;
        std::string text;
    };

    Rules rules_;
    std::deque<Line> lines_;
};

}  // namespace Orvessa::Keepwright
