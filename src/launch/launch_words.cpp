/*
 * Turns raw text into launch words and looks up the value that follows a key. `WordsOfPlatform`
 * chooses the source: a web page's address, a file in the data folder, or no words at all. Both
 * searches compare neighbouring words, so they do not tell an option from a value.
 */
#include "launch/launch_words.hpp"

#include "core/files.hpp"
#include "core/numbers.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A "%" that two hexadecimal digits do not follow stays as it is.
std::string PercentDecoded(std::string_view text) {
    std::string decoded;
    for (std::size_t at = 0; at < text.size(); ++at) {
        const bool mayBeEscape = text[at] == '%' && at + 2 < text.size();
        if (const auto byte = mayBeEscape ? Parse::Hex(text.substr(at + 1, 2)) : std::nullopt) {
            decoded += static_cast<char>(*byte);
            at += 2;
        } else {
            decoded += text[at];
        }
    }
    return decoded;
}

}  // namespace

std::optional<std::string> WordAfterFirst(const Words& words, std::string_view key) {
    // Starting at 1 leaves out a key that is the last word, and an empty list is never indexed.
    for (std::size_t value = 1; value < words.size(); ++value) {
        if (words[value - 1] == key) {
            return words[value];
        }
    }
    return std::nullopt;
}

std::optional<std::string> WordAfterLast(const Words& words, std::string_view key) {
    // A signed index lets an empty list start at -1, which ends the loop at once.
    for (int value = Count(words) - 1; value > 0; --value) {
        if (words[value - 1] == key) {
            return words[value];
        }
    }
    return std::nullopt;
}

Words WordsOfPageAddress(std::string_view address) {
    constexpr std::string_view kParameter = "zarn=";
    const std::size_t start = address.find(kParameter);
    if (start == std::string_view::npos) {
        return {};
    }
    std::string_view value = address.substr(start + kParameter.size());
    value = value.substr(0, value.find('&'));
    // Plus signs go before decoding, so that an encoded one survives, and the split comes after
    // it, so that %20 parts words too: "a%2Bb+c%20d" gives "a+b", "c" and "d".
    return Strings::Words(PercentDecoded(Strings::Replace(value, "+", " ")), " ");
}

Words WordsOfArgumentsFile(std::string_view text) {
    return Strings::Words(text, " \n\r");
}

Words WordsOfPlatform(const PlatformFacts& platform, const std::filesystem::path& dataFolder) {
    if (platform.IsWeb()) {
        return WordsOfPageAddress(platform.pageAddress);
    }
    if (platform.kind == PlatformKind::Android && platform.appIdentifier.ends_with(".bftest")) {
        return WordsOfArgumentsFile(Files::ReadText(dataFolder / "zarn_args.txt").value_or(""));
    }
    return {};
}

}  // namespace Orvessa::Keepwright
