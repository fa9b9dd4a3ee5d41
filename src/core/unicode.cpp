/*
 * Reads, writes and classifies the characters of UTF-8 text with utf8proc. Decoding goes through
 * `Next` and encoding through `Append`, and both put U+FFFD for what is invalid, so text that has
 * passed through the two is valid UTF-8. Changing case and repairing are both a `MapEach`, and
 * normalising works on a repaired copy.
 */
#include "core/unicode.hpp"

#include <array>
#include <cstdlib>
#include <memory>

#include <utf8proc.h>

namespace Orvessa::Unicode {
namespace {

const utf8proc_uint8_t* BytesOf(std::string_view text) {
    return reinterpret_cast<const utf8proc_uint8_t*>(text.data());
}

// Relies on the order of utf8proc's enum, where related categories are neighbours: LU to LO are
// the letters, MN to ME the marks, ZS to ZP the separators.
bool InCategories(char32_t character, utf8proc_category_t first, utf8proc_category_t last) {
    const utf8proc_category_t category = utf8proc_category(static_cast<int>(character));
    return category >= first && category <= last;
}

// One character gives exactly one, so a case change that needs several letters cannot happen here.
// The number of bytes may still change.
std::string MapEach(std::string_view text, utf8proc_int32_t (*map)(utf8proc_int32_t)) {
    std::string result;
    for (std::size_t at = 0; at < text.size();) {
        Append(result, static_cast<char32_t>(map(static_cast<int>(Next(text, at)))));
    }
    return result;
}

std::string Normalise(std::string_view text, utf8proc_option_t form) {
    // `utf8proc_map` refuses a whole text for one invalid byte, hence the repair. Should it still
    // fail, the repaired text is returned unnormalised.
    const std::string valid = Repair(text);
    utf8proc_uint8_t* mapped = nullptr;
    const auto size = utf8proc_map(BytesOf(valid), std::ssize(valid), &mapped, form);
    // utf8proc allocates the result with `malloc`, so it must be released with `free`.
    const std::unique_ptr<utf8proc_uint8_t, decltype(&std::free)> owner(mapped, &std::free);
    return size < 0 ? valid : std::string(mapped, mapped + size);
}

}  // namespace

char32_t Next(std::string_view text, std::size_t& at) {
    const std::string_view rest = text.substr(at);
    utf8proc_int32_t character = 0;
    const auto size = utf8proc_iterate(BytesOf(rest), std::ssize(rest), &character);
    // An error has a negative size. Moving on by one byte then keeps the callers' loops going and
    // lets reading resume at the next byte.
    at += size > 0 ? static_cast<std::size_t>(size) : 1;
    return size > 0 ? static_cast<char32_t>(character) : kReplacement;
}

std::u32string Decode(std::string_view text) {
    std::u32string characters;
    for (std::size_t at = 0; at < text.size();) {
        characters += Next(text, at);
    }
    return characters;
}

std::string Encode(std::u32string_view characters) {
    std::string text;
    for (const char32_t character : characters) {
        Append(text, character);
    }
    return text;
}

void Append(std::string& text, char32_t character) {
    // `utf8proc_encode_char` does not check for surrogates, so they are replaced here, as are
    // values above U+10FFFF.
    const bool valid = utf8proc_codepoint_valid(static_cast<int>(character));
    std::array<utf8proc_uint8_t, 4> bytes{};
    const auto size =
        utf8proc_encode_char(static_cast<int>(valid ? character : kReplacement), bytes.data());
    text.append(bytes.begin(), bytes.begin() + size);
}

std::string Repair(std::string_view text) {
    return MapEach(text, [](utf8proc_int32_t character) { return character; });
}

int Length(std::string_view text) {
    int units = 0;
    for (std::size_t at = 0; at < text.size();) {
        units += Length(Next(text, at));
    }
    return units;
}

std::string_view Truncate(std::string_view text, int units) {
    std::size_t kept = 0;
    // `kept` follows only after a character has fitted; the break skips that step. With 2 units,
    // "a😀b" gives "a": the emoji needs two and one is left. The result is a view, with invalid
    // bytes still in it.
    for (std::size_t at = 0; at < text.size(); kept = at) {
        units -= Length(Next(text, at));
        if (units < 0) {
            break;
        }
    }
    return text.substr(0, kept);
}

std::string ToUpper(std::string_view text) {
    return MapEach(text, utf8proc_toupper);
}

std::string ToLower(std::string_view text) {
    return MapEach(text, utf8proc_tolower);
}

std::string Compose(std::string_view text) {
    return Normalise(text, UTF8PROC_COMPOSE);
}

std::string Decompose(std::string_view text) {
    return Normalise(text, UTF8PROC_DECOMPOSE);
}

bool IsLetter(char32_t character) {
    return InCategories(character, UTF8PROC_CATEGORY_LU, UTF8PROC_CATEGORY_LO);
}

// Decimal digits of any script count, so `Parse::Int` may not read what passes here.
bool IsDigit(char32_t character) {
    return InCategories(character, UTF8PROC_CATEGORY_ND, UTF8PROC_CATEGORY_ND);
}

bool IsSpace(char32_t character) {
    // Tab to carriage return are control characters by category, so they are tested by value.
    return (character >= U'\t' && character <= U'\r') ||
           InCategories(character, UTF8PROC_CATEGORY_ZS, UTF8PROC_CATEGORY_ZP);
}

bool IsControl(char32_t character) {
    return InCategories(character, UTF8PROC_CATEGORY_CC, UTF8PROC_CATEGORY_CC);
}

bool IsMark(char32_t character) {
    return InCategories(character, UTF8PROC_CATEGORY_MN, UTF8PROC_CATEGORY_ME);
}

}  // namespace Orvessa::Unicode

namespace Orvessa {

std::string WithoutAccents(std::string_view text) {
    std::string plain;
    for (const char32_t letter : Unicode::Decode(Unicode::Decompose(text))) {
        if (!Unicode::IsMark(letter)) {
            // The stroke of "đ" is no separate mark and survives decomposing, so both cases are
            // replaced by hand: "Đường" gives "Duong".
            Unicode::Append(plain, letter == U'đ' ? U'd' : letter == U'Đ' ? U'D' : letter);
        }
    }
    // Decomposing also took apart what has no accents, such as Korean syllables; this joins them
    // again.
    return Unicode::Compose(plain);
}

}  // namespace Orvessa
