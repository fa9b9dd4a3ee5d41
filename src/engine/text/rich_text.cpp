/*
 * Turns tagged text into decoded characters with a style index for each. The parser stops at every
 * '<', asks the set of open tags whether the bracketed piece is a tag, and if so appends the text
 * before it and adds a new style. Appended characters take the last style in the list, so the text
 * has to go in before the style does.
 */
#include "engine/text/rich_text.hpp"

#include <algorithm>
#include <charconv>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "core/verbatim.hpp"

namespace Orvessa {
namespace {

constexpr std::size_t kLongestTag = 24;
constexpr float kLargestSize = 1000;
constexpr std::string_view kWordJoiner = "\u2060";

struct SizeTag {
    float factor = 0;
    float fixed = 0;
};

// Sets one field and leaves the other 0, so that TagStyle::SizeIn can add them up: in a label of
// size 20, "150%" gives 20 * 1.5 + 0 = 30 and "18" gives 20 * 0 + 18 = 18.
std::optional<SizeTag> ParseSize(std::string_view text) {
    const bool percent = text.ends_with('%');
    text.remove_suffix(percent ? 1 : 0);
    float value = 0;
    // The number must fill the whole text, so "12px" is refused. Empty or overflowing input leaves
    // `value` at 0, which fails the range check, and so does NaN.
    if (std::from_chars(text.begin(), text.end(), value).ptr != text.end() ||
        !(value > 0 && value <= kLargestSize)) {
        return std::nullopt;
    }
    return percent ? SizeTag{.factor = value / 100} : SizeTag{.fixed = value};
}

/// The tags that are open at one place in a text.
class OpenTags {
public:
    /// `tag` is what stands between the angle brackets. False when it is none of ours.
    bool Apply(std::string_view tag) {
        if (tag == "b" || tag == "/b") {
            // A count, so that <b><b></b> is still bold. It stops at 0, or a stray </b> would
            // cancel the next <b>.
            bold_ = std::max(0, bold_ + (tag == "b" ? 1 : -1));
            return true;
        }
        if (tag == "/color") {
            return Close(colors_);
        }
        if (tag == "/size") {
            return Close(sizes_);
        }
        if (constexpr std::string_view kColor = "color="; tag.starts_with(kColor)) {
            return Open(colors_, Color::Parse(tag.substr(kColor.size())));
        }
        if (constexpr std::string_view kSize = "size="; tag.starts_with(kSize)) {
            return Open(sizes_, ParseSize(tag.substr(kSize.size())));
        }
        return false;
    }

    TagStyle Style() const {
        const SizeTag size = sizes_.empty() ? SizeTag{.factor = 1} : sizes_.back();
        return {.color = colors_.empty() ? std::nullopt : std::optional(colors_.back()),
                .bold = bold_ > 0,
                .sizeFactor = size.factor,
                .fixedSize = size.fixed};
    }

private:
    template <class T>
    static bool Open(std::vector<T>& stack, const std::optional<T>& value) {
        if (value) {
            stack.push_back(*value);
        }
        return value.has_value();
    }

    // True even when nothing is open, so a stray closing tag is taken out of the text.
    static bool Close(auto& stack) {
        if (!stack.empty()) {
            stack.pop_back();
        }
        return true;
    }

    std::vector<Color> colors_;
    std::vector<SizeTag> sizes_;
    int bold_ = 0;
};

void Append(StyledText& styled, std::string_view text) {
    styled.characters += Unicode::Decode(text);
    styled.styleOf.resize(styled.characters.size(),
                          static_cast<std::uint32_t>(styled.styles.size() - 1));
}

}  // namespace

StyledText ParseRichText(std::string_view text) {
    StyledText styled;
    OpenTags tags;
    std::size_t copied = 0;
    // After a '<' that starts no tag the search goes on right behind it: in "<3 <b>" the piece "3
    // <b" is refused, and <b> is still found.
    for (std::size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        const std::string_view rest = text.substr(at + 1, kLongestTag);
        const std::size_t length = rest.find('>');
        if (length != rest.npos && tags.Apply(rest.substr(0, length))) {
            Append(styled, text.substr(copied, at - copied));
            styled.styles.push_back(tags.Style());
            copied = at + length + 2;
        }
    }
    Append(styled, text.substr(copied));
    return styled;
}

StyledText ParsePlainText(std::string_view text) {
    StyledText styled;
    Append(styled, text);
    return styled;
}

std::string Untagged(std::string_view sentence) {
    return Strings::Replace(sentence, "<", "<" + std::string(kWordJoiner));
}

std::string Literal(std::string_view text) {
    return Verbatim(Untagged(text));
}

}  // namespace Orvessa
