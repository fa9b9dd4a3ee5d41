/*
 * Wraps player text in a pair of invisible marks, and later finds it again by those marks, so that
 * a rewrite touches just what stands outside them.
 */
#include "core/verbatim.hpp"

#include <algorithm>

#include "core/unicode.hpp"

namespace Orvessa {
namespace {

constexpr std::string_view kBegin = "\u2068";
constexpr std::string_view kEnd = "\u2069";

/// Our own marks among them: a name that held one could end its own span.
bool IsDirectionMark(char32_t character) {
    return character == 0x061C || character == 0x200E || character == 0x200F ||
           (character >= 0x202A && character <= 0x202E) ||
           (character >= 0x2066 && character <= 0x2069);
}

}  // namespace

std::string Verbatim(std::string_view text) {
    std::u32string kept = Unicode::Decode(text);
    std::erase_if(kept, IsDirectionMark);
    return kept.empty() ? "" : std::string(kBegin) + Unicode::Encode(kept) + std::string(kEnd);
}

std::string RewriteAroundVerbatim(std::string_view sentence,
                                  const std::function<std::string(std::string_view)>& rewrite) {
    std::string result;
    while (!sentence.empty()) {
        // Without a begin mark this is the sentence's size: the whole rest is rewritten, nothing
        // is left to copy, and the loop ends after this pass.
        const std::size_t begin = std::min(sentence.find(kBegin), sentence.size());
        if (begin > 0) {
            result += rewrite(sentence.substr(0, begin));
        }
        const std::size_t end = sentence.find(kEnd, begin);
        // A span that lacks its end mark runs to the end of the sentence and is copied unchanged.
        const std::size_t next = end == sentence.npos ? sentence.size() : end + kEnd.size();
        result += sentence.substr(begin, next - begin);
        sentence.remove_prefix(next);
    }
    return result;
}

}  // namespace Orvessa
