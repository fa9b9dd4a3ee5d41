#pragma once

#include <string>
#include <string_view>

/// Characters of UTF-8 text. A byte that is not valid UTF-8 reads as U+FFFD.
namespace Orvessa::Unicode {

inline constexpr char32_t kReplacement = 0xFFFD;

/// Reads the character at byte `at`, which must be inside the text, and moves `at` past it.
char32_t Next(std::string_view text, std::size_t& at);

std::u32string Decode(std::string_view text);
std::string Encode(std::u32string_view characters);
void Append(std::string& text, char32_t character);

/// Replaces every invalid byte, and keeps the rest.
std::string Repair(std::string_view text);

/// The length in UTF-16 units, which is what every text limit counts.
int Length(std::string_view text);
constexpr int Length(char32_t character) {
    return character > 0xFFFF ? 2 : 1;
}

/// The longest start of the text that has at most `units` UTF-16 units.
std::string_view Truncate(std::string_view text, int units);

std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

/// Joins letters and their accents into single characters (NFC), or takes them apart (NFD).
std::string Compose(std::string_view text);
std::string Decompose(std::string_view text);

bool IsLetter(char32_t character);
bool IsDigit(char32_t character);
bool IsSpace(char32_t character);
bool IsControl(char32_t character);
/// An accent that sits on the character before it.
bool IsMark(char32_t character);

}  // namespace Orvessa::Unicode

namespace Orvessa {

/// A text as it is typed on a keyboard that has no Vietnamese letters.
std::string WithoutAccents(std::string_view text);

}  // namespace Orvessa
