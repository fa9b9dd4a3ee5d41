/*
 * Keeps chat lines in order of arrival and drops them by number in AddChat and by age in TextAt.
 */
#include "realtime/chat/chat_feed.hpp"

#include "core/numbers.hpp"
#include "engine/text/rich_text.hpp"

namespace Orvessa::Keepwright {

void MpChatFeed::AddChat(std::string_view who, std::string_view message, float now) {
    if (message.empty()) {
        return;
    }
    lines_.push_back(
        {.until = now + rules_.seconds,
         .text = "<color=#8FD3FF>" + Literal(who) + ":</color> " + Literal(message) + "\n"});
    // The oldest go first, even if their time isn't over.
    while (Count(lines_) > rules_.most) {
        lines_.pop_front();
    }
}

std::string MpChatFeed::TextAt(float now) {
    std::string text;
    // A line still shows at exactly its last moment.
    std::erase_if(lines_, [now](const Line& line) { return line.until < now; });
    for (const Line& line : lines_) {
        text += line.text;
    }
    return text;
}

}  // namespace Orvessa::Keepwright
