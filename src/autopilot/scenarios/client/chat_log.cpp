/*
 * Turns the chat list into short log texts: how many lines it holds, what the newest one says, and
 * which longer texts have characters their font cannot draw. The node tree is walked afresh on
 * each call, hidden nodes included, from the scroll view to its chat items and from an item to its
 * labels. Label text is decoded to code points and stripped of invisible ones before it is
 * measured or written.
 */
#include "autopilot/scenarios/client/chat_log.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "core/unicode.hpp"
#include "engine/text/characters.hpp"
#include "engine/ui/button.hpp"
#include "screens/chat/ui_chat_item.hpp"

namespace Orvessa::Keepwright {
namespace {

std::vector<Handle<UI_ChatItem>> LinesOf(Handle<ScrollView> grid) {
    return grid->GetNode()->GetAllInTree<UI_ChatItem>(Inactive::Include);
}

std::vector<Handle<Label>> TextsOf(Handle<UI_ChatItem> line) {
    return line->GetNode()->GetAllInTree<Label>(Inactive::Include);
}

/// Without what `Literal` adds, which is not there to be seen.
std::u32string Visible(const Label& label) {
    std::u32string text = Unicode::Decode(label.Text());
    std::erase_if(text, IsInvisible);
    return text;
}

}  // namespace

// ASCII is left out, so "aé" gives "00E9 " and a purely ASCII text gives an empty string.
// Invisible characters beyond ASCII do appear here, unlike in the chat texts below.
std::string Hex(std::string_view s) {
    std::string codes;
    for (const char32_t character : Unicode::Decode(s)) {
        if (character >= 0x80) {
            codes += fmt::format("{:04X} ", static_cast<unsigned>(character));
        }
    }
    return codes;
}

// -1 tells a missing list from an empty one, which gives 0.
int ChatItems(Handle<ScrollView> grid) {
    return grid ? Count(LinesOf(grid)) : -1;
}

std::string LastChatText(Handle<ScrollView> grid) {
    // A missing list is treated like an empty one, and both end in an empty string.
    const auto lines = grid ? LinesOf(grid) : std::vector<Handle<UI_ChatItem>>();
    std::string texts;
    if (!lines.empty()) {
        for (const Handle<Label>& label : TextsOf(lines.back())) {
            texts += Unicode::Encode(Visible(*label)) + " | ";
        }
    }
    return texts;
}

std::string LastChatTexts(Handle<ScrollView> grid) {
    constexpr std::size_t kShortest = 6;
    std::string texts;
    for (const Handle<UI_ChatItem>& line : LinesOf(grid)) {
        for (const Handle<Label>& label : TextsOf(line)) {
            const std::u32string text = Visible(*label);
            // The length is counted in code points after the invisible ones are gone, so five
            // visible letters are passed over and six are kept. Captions inside a button are not
            // chat text.
            if (text.size() < kShortest || label->GetNode()->GetInParents<Button>()) {
                continue;
            }
            // A breaking space needs no glyph, so its absence from the font does not count as
            // lacking.
            const auto lacking = std::ranges::count_if(text, [&](char32_t character) {
                return !IsBreakingSpace(character) && !label->GetFont()->CanDraw(character);
            });
            texts += fmt::format("[{}{}] ", Unicode::Encode(text),
                                 lacking > 0 ? fmt::format(" THIEU {} chu", lacking) : "");
        }
    }
    return texts;
}

}  // namespace Orvessa::Keepwright
