// The look that the theme gives to one label, image or button, chosen by names and sizes.
#pragma once

#include <string>

#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright::ThemeStyle {

inline constexpr Color TXT = Color::Hex(0xF4EAD6);        ///< on dark wood
inline constexpr Color TXT_PAPER = Color::Hex(0x30261E);  ///< on paper
inline constexpr Color GOLD = Color::Hex(0xF2D07C);       ///< amounts and prices
inline constexpr Color CREAM = Color::Hex(0xFCF0D6);      ///< on buttons

/// The child to which a themed button's own picture moves.
inline constexpr const char* kIconName = "~ZARN_Icon";

// None of these asks for a `ZARN_NoTheme` marker: that is the caller's to do.
void Apply(Label& label);
void Apply(Image& image);
void Apply(Button& button);

/// The lower-cased names of a node and its ancestors, at most `depth`, each followed by "/".
std::string Chain(Handle<Node> node, int depth);

/// It already shows one of the game's own sprites.
bool IsOurs(const Image& image);

/// Its name or its small square shape says that it is a picture, not a plate.
bool LooksLikeIcon(const Image& image);

}  // namespace Orvessa::Keepwright::ThemeStyle
