// What text layout and editing need to know about single characters.
#pragma once

namespace Orvessa {

/// A tone mark, vowel sign or joiner: it belongs to the character before it.
bool IsAttached(char32_t character);
/// A control or formatting character, which takes no room and needs no glyph.
bool IsInvisible(char32_t character);
/// A space at which a line may end.
bool IsBreakingSpace(char32_t character);
bool IsInWord(char32_t character);
/// A letter of a right-to-left script, or a mark that turns the reading direction.
bool AffectsDirection(char32_t character);

}  // namespace Orvessa
