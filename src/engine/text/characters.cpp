/*
 * Sorts single characters into the groups that layout and editing ask about, with cheap range
 * checks ahead of some Unicode lookups.
 */
#include "engine/text/characters.hpp"

#include <fribidi.h>
#include <hb.h>

#include "core/unicode.hpp"

namespace Orvessa {
namespace {

constexpr char32_t kFirstCombiningMark = 0x300;
constexpr char32_t kFirstRightToLeft = 0x590;
constexpr char32_t kNoBreakSpace = 0xA0;
constexpr char32_t kNonJoiner = 0x200C;
constexpr char32_t kJoiner = 0x200D;

}  // namespace

bool IsAttached(char32_t character) {
    // Marks start at U+0300, so plain Latin text is answered without a lookup.
    return character >= kFirstCombiningMark &&
           (character == kNonJoiner || character == kJoiner || Unicode::IsMark(character));
}

bool IsInvisible(char32_t character) {
    const hb_unicode_general_category_t category =
        hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
    return category == HB_UNICODE_GENERAL_CATEGORY_CONTROL ||
           category == HB_UNICODE_GENERAL_CATEGORY_FORMAT;
}

bool IsBreakingSpace(char32_t character) {
    return character != kNoBreakSpace && Unicode::IsSpace(character);
}

bool IsInWord(char32_t character) {
    // Attached characters count, so that an "e" followed by the combining accent U+0301 does not
    // split its word.
    return Unicode::IsLetter(character) || Unicode::IsDigit(character) || IsAttached(character) ||
           character == U'_';
}

bool AffectsDirection(char32_t character) {
    if (character < kFirstRightToLeft) {
        return false;
    }
    const FriBidiCharType type = fribidi_get_bidi_type(character);
    // Explicit and isolate controls count even when they turn the text left to right, since they
    // too alter the order of reading.
    return FRIBIDI_IS_RTL(type) || FRIBIDI_IS_EXPLICIT(type) || FRIBIDI_IS_ISOLATE(type);
}

}  // namespace Orvessa
