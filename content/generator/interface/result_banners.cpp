// The pictures of a won, a drawn and a lost match. They have no words, so serve every language.
#include "content/generator/interface/emblems.hpp"
#include "content/generator/interface/tables.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kPixels = 520;

Emblem Ribbon(Colour colour, const Shape& stars, const Style& starStyle) {
    // The tails come first and reach in to x = 22, so the band, which starts at 15, covers their
    // inner ends.
    return {{Area("M2 70 H22 V88 H2 L9 79 Z").Mirrored(50), Enamel(Darker(colour, 0.3f))},
            {Area("M15 66 Q50 74 85 66 V84 Q50 92 15 84 Z"), Enamel(colour)},
            {stars, starStyle}};
}

Emblem Win() {
    // The side stars sit one unit higher than the middle one, because the band sags towards its
    // centre.
    const Shape stars = Star({50, 79}, 5, 10, 4.5f) + Star({30, 78}, 5, 7, 3.2f).Mirrored(50);
    return Emblem{{Star({50, 46}, 20, 46, 33), {.fill = GoldLeaf()}}} +
           Medallion(kLacquer).Placed(0.72f, {50, 46}) +
           Emblem{{Motif::Cup(), Gold()}}.Placed(0.46f, {50, 45}) + Ribbon(kLacquer, stars, Gold());
}

// Shares the medallion's size and place with the other two results. An equals sign on the ribbon
// stands where Win has its stars.
Emblem Draw() {
    return Medallion(kIndigo).Placed(0.72f, {50, 46}) + Emblems::Scales().Placed(0.48f, {50, 44}) +
           Ribbon(kIndigo, Line("M42 76 H58 M42 83 H58", 3), Steel());
}

Emblem Loss() {
    constexpr Colour kAsh = Hex(0x5a5058);
    // Subtracting a zigzag from top to bottom splits the shield, and the medallion shows through
    // the crack.
    const Shape broken = Motif::Shield() - Line("M56 0 L44 32 L58 50 L44 70 L52 100", 6);
    return Medallion(kAsh).Placed(0.72f, {50, 46}) +
           Emblem{{broken, Steel()}}.Placed(0.48f, {50, 45}) +
           Ribbon(kAsh, Motif::Cross().Fitted({44, 73, 56, 85}), Enamel(kLacquer));
}

}  // namespace

SpriteRecipes ResultBanners() {
    // Keeps only a pointer to the emblem's function, so the emblem is built when the recipe is
    // painted.
    const auto banner = [](const std::string& name, Emblem (*emblem)()) {
        return SpriteRecipe{.path = "ZARN_BF/result_" + name,
                            .paint = [emblem] { return emblem().Painted(kPixels); },
                            .border = {}};
    };
    return {banner("win", Win), banner("draw", Draw), banner("lose", Loss)};
}

}  // namespace Orvessa::Keepwright::Content::Paint
