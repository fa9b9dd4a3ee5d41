/*
 * Turns an element into its five colours by using the enumerator's number as a row index, and
 * turns text into an element by comparing names.
 */
#include "effects/palette.hpp"

#include <array>

#include "core/strings.hpp"

namespace Orvessa::Keepwright {
namespace {

/// From five 0xRRGGBB values, brightest first.
constexpr VfxPalette P(std::array<std::uint32_t, 5> rgb) {
    return {.hot = Color::Hex(rgb[0]),
            .core = Color::Hex(rgb[1]),
            .mid = Color::Hex(rgb[2]),
            .edge = Color::Hex(rgb[3]),
            .dark = Color::Hex(rgb[4])};
}

// The rows must stand in the order of `VfxElement`, since nothing but position links them: FIRE is
// 4 and takes the fifth row. A new element needs its row at the same place.
constexpr std::array kPalettes{
    P({0xffffff, 0xf0f0f0, 0xc8c8d0, 0x8a8a96, 0x30303a}),  // neutral
    P({0xfffaf0, 0xffe7a8, 0xe8b654, 0xa8762c, 0x4a3514}),  // metal
    P({0xf4ffe8, 0xc9f29a, 0x7fc45a, 0x3f7a34, 0x1f3a1c}),  // wood
    P({0xf4fdff, 0xc6f0ff, 0x7cc8ec, 0x3b86b8, 0x163a52}),  // water
    P({0xfff6e0, 0xffd27a, 0xff8a2a, 0xc7401a, 0x3a1a10}),  // fire
    P({0xfff8ec, 0xf0d9a8, 0xc49a5a, 0x7d5a32, 0x3a2a1a}),  // earth
    P({0xf6ffc0, 0xc6f25a, 0x8a4aa0, 0x5a2a6a, 0x241428}),  // poison
};

}  // namespace

VfxPalette VfxPalette::Of(VfxElement element) {
    // A number outside the table, such as one cast from bad data, gives the neutral row.
    const int index = static_cast<int>(element);
    return InRange(index, kPalettes) ? kPalettes[index] : kPalettes.front();
}

VfxElement VfxPalette::Parse(std::string_view name) {
    for (const VfxElement element : Data::EnumValues<VfxElement>()) {
        if (Strings::EqualsIgnoreCase(Data::ToString(element), name)) {
            return element;
        }
    }
    return VfxElement::NEUTRAL;
}

}  // namespace Orvessa::Keepwright
