/*
 * Trims, splits, joins and replaces text by its bytes; only the comparison without case looks at
 * characters, through `Unicode`. The trimming functions return views into the text they are given,
 * so that text must outlive the result, while the others that return text build new strings.
 */
#include "core/strings.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/unicode.hpp"

namespace Orvessa::Strings {

std::string_view Trim(std::string_view text, std::string_view letters) {
    return TrimEnd(TrimStart(text, letters), letters);
}

std::string_view TrimStart(std::string_view text, std::string_view letters) {
    // When every letter is to be trimmed, the search gives `npos`; `min` turns that into the
    // text's end, since `substr` throws beyond it.
    return text.substr(std::min(text.find_first_not_of(letters), text.size()));
}

std::string_view TrimEnd(std::string_view text, std::string_view letters) {
    const std::size_t last = text.find_last_not_of(letters);
    return text.substr(0, last == std::string_view::npos ? 0 : last + 1);
}

bool IsBlank(std::string_view text) {
    return TrimStart(text).empty();
}

bool Contains(std::string_view text, std::string_view part) {
    return text.find(part) != std::string_view::npos;
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    // Both sides are lowered one character at a time, so "ß" does not equal "SS". Invalid bytes
    // become U+FFFD and so equal one another.
    return Unicode::ToLower(a) == Unicode::ToLower(b);
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    // `<=` lets a last empty piece through: after "a," the start is 2, the text's size, and "" is
    // added. The next start, 3, ends the loop.
    for (std::size_t start = 0; start <= text.size();) {
        const std::size_t end = std::min(text.find(separator, start), text.size());
        pieces.emplace_back(text.substr(start, end - start));
        start = end + 1;
    }
    return pieces;
}

std::vector<std::string> Words(std::string_view text, std::string_view separators) {
    std::vector<std::string> words;
    // Trimming before each test means that a word is never empty, so each round removes something
    // and the loop ends.
    for (text = TrimStart(text, separators); !text.empty(); text = TrimStart(text, separators)) {
        words.emplace_back(text.substr(0, text.find_first_of(separators)));
        text.remove_prefix(words.back().size());
    }
    return words;
}

std::string Join(std::span<const std::string> pieces, std::string_view separator) {
    return fmt::format("{}", fmt::join(pieces, separator));
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
    std::string result;
    // An empty `from` would be found forever, so it leaves the text as it is. What was put in is
    // not searched again: "aaa" with "aa" replaced by "a" gives "aa".
    while (!from.empty() && Contains(text, from)) {
        const std::size_t at = text.find(from);
        result.append(text.substr(0, at)).append(to);
        text.remove_prefix(at + from.size());
    }
    return result.append(text);
}

}  // namespace Orvessa::Strings
