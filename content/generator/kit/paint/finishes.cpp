/*
 * Makes brushes from gradients and styles from brushes. Enamel, Gold and Steel all pass through
 * Solid, so a change to its edges reaches all three.
 */
#include "content/generator/kit/paint/finishes.hpp"

namespace Orvessa::Keepwright::Content::Paint {

Brush GoldLeaf() {
    return Vertical({Hex(0xffefb0), Hex(0xf3cb62), Hex(0xd9a03c), Hex(0xb07426)});
}

Brush Shaded(Colour colour) {
    return Vertical({Lighter(colour, 0.18f), colour, Darker(colour, 0.28f)});
}

Style Solid(Brush brush) {
    return {.fill = std::move(brush), .outline = 1.8f, .bevel = 2.6f, .shadow = 2.5f};
}

Style Enamel(Colour colour) {
    return Solid(Shaded(colour));
}

Style Gold() {
    return Solid(GoldLeaf());
}

Style Steel() {
    return Solid(Vertical({Hex(0xffffff), Hex(0xd5dde6), Hex(0xa9b5c4), Hex(0x77849a)}));
}

Style Flat(Colour colour) {
    return {.fill = colour};
}

// The negative bevel swaps lit and shaded edges, which makes the detail look sunken.
Style Engraved(Colour colour) {
    return {.fill = colour, .bevel = -1.4f};
}

}  // namespace Orvessa::Keepwright::Content::Paint
