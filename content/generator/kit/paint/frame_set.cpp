/*
 * Paints an animation into one sheet, a row for each direction and a column for each frame, and
 * writes it beside a JSON description of the cells. The recipe's `paint` is called once for every
 * cell.
 */
#include "content/generator/kit/paint/frame_set.hpp"

#include <nlohmann/json.hpp>

namespace Orvessa::Keepwright::Content::Paint {

std::string WriteFrameSet(Output& output, const FrameSetRecipe& recipe) {
    const int side = recipe.side;
    Canvas sheet(side * recipe.frames, side * recipe.directions);
    // A lift moves the anchor below the frame's middle: with side 64 and lift 10 it is at y 42.
    nlohmann::json description = {{"dirs", recipe.directions},
                                  {"fpd", recipe.frames},
                                  {"anchorX", side / 2},
                                  {"anchorY", side / 2 + recipe.lift}};
    // Left out for the usual scale, so a missing "ppu" stands for that.
    if (recipe.pixelsPerUnit != kUsualPixelsPerUnit) {
        description["ppu"] = recipe.pixelsPerUnit;
    }
    // Four directions give turns of 90, 180, 270 and 360; a single one is painted unturned.
    for (int direction = 0; direction < recipe.directions; ++direction) {
        // A sheet's first direction is down the screen.
        const float turn = recipe.directions == 1 ? 0 : 90 + 360.0f * direction / recipe.directions;
        for (int index = 0; index < recipe.frames; ++index) {
            const float age = static_cast<float>(index) / recipe.frames;
            const Point corner(index * side, direction * side);
            sheet.Place(recipe.paint({.pixels = side, .turn = turn, .age = age}),
                        {corner.x, corner.y, corner.x + side, corner.y + side});
            // Rows are appended whole, so a frame's place in the list is direction * frames +
            // index.
            description["frames"].push_back(
                {{"x", index * side}, {"y", direction * side}, {"w", side}, {"h", side}});
        }
    }
    output.WriteText(recipe.path + ".json", description.dump());
    output.Write(recipe.path + ".png", EncodePng(sheet));
    return description.dump();
}

}  // namespace Orvessa::Keepwright::Content::Paint
