/*
 * Turns recipes into picture files, and picture files back into canvases. A recipe's paint
 * function yields a canvas, which is encoded as PNG and handed to the output, with JSON beside it
 * for what the pixels cannot tell. Frame sets place many painted canvases on one sheet before
 * encoding it. The contact sheet goes the other way and decodes finished files into a grid.
 */
#include "content/generator/kit/paint/sprite.hpp"

#include <algorithm>
#include <memory>
#include <stdexcept>

#include <fmt/format.h>
#include <nlohmann/json.hpp>
#include <stb_image.h>

#include "content/generator/kit/output.hpp"
#include "core/files.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kChannels = 4;

// The first two values are used twice, so sides of 4 and ends of 8 give [4, 8, 4, 8]. Doubled
// braces print as single ones.
std::string Settings(const SpriteRecipe& recipe) {
    return fmt::format(R"({{"border": [{0}, {1}, {0}, {1}], "wrap": "{2}", "pixelsPerUnit": {3}}})",
                       recipe.border.sides, recipe.border.ends, recipe.tiles ? "repeat" : "clamp",
                       recipe.pixelsPerUnit);
}

constexpr int kColumns = 10;
constexpr int kCell = 176;
constexpr float kMargin = 16;
constexpr Colour kBackground = Hex(0x4a5348);

void DrawCell(Canvas& sheet, const std::filesystem::path& file, Box cell) {
    const Canvas picture = DecodePng(AsBytes(Files::ReadText(file).value_or("")));
    const Point size{picture.Width(), picture.Height()};
    // Half the size as shown. The longer side may take 144 pixels, so 288 by 144 is halved and
    // gives 72 by 36 here; smaller pictures are not enlarged.
    const Point half =
        size * std::min(1.0f, (kCell - 2 * kMargin) / std::max(size.x, size.y)) / 2.0f;
    // Raised by 8 pixels: a picture 144 high then ends 152 below the top of the cell, clear of the
    // caption that starts at 156.
    const Point centre = cell.Centre() - Point{0, kMargin / 2};
    sheet.Place(picture,
                {centre.x - half.x, centre.y - half.y, centre.x + half.x, centre.y + half.y});
    const Box caption{cell.left + 4, cell.bottom - kMargin - 4, cell.right - 4, cell.bottom - 7};
    sheet.Fill(Lettering(file.stem().string(), caption), kCream);
}

}  // namespace

void WriteSprites(Output& output, const SpriteRecipes& recipes) {
    // Paint functions may run at the same time, so they must not change anything they have in
    // common.
    ForEachInParallel(recipes.size(), [&](std::size_t index) {
        const SpriteRecipe& recipe = recipes[index];
        output.Write(recipe.path + ".png", EncodePng(recipe.paint()));
        if (recipe.tiles || recipe.border != Border{} ||
            recipe.pixelsPerUnit != kUsualPixelsPerUnit) {
            output.WriteText(recipe.path + ".sprite.json", Settings(recipe) + "\n");
        }
    });
}

Bytes EncodePng(const Canvas& picture) {
    return PngOf(picture.Width(), picture.Height(), picture.Bytes());
}

Canvas DecodePng(ByteView file) {
    int width = 0;
    int height = 0;
    const std::unique_ptr<stbi_uc, void (*)(void*)> pixels{
        stbi_load_from_memory(file.data(), static_cast<int>(file.size()), &width, &height, nullptr,
                              kChannels),
        stbi_image_free};
    if (!pixels) {
        throw std::runtime_error("cannot decode a picture");
    }
    Canvas picture(width, height);
    // A place is cut down to whole pixels: in a picture 10 wide, (3.5, 2.5) is pixel 23, at byte
    // 92. The brush borrows `pixels`, so it must not outlive this function.
    picture.Cover(Brush([&](Point at, const Box&) {
        const int index = static_cast<int>(at.y) * width + static_cast<int>(at.x);
        const stbi_uc* pixel = pixels.get() + index * kChannels;
        return Colour{pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
    }));
    return picture;
}

std::string WriteFrameSet(Output& output, const FrameSetRecipe& recipe) {
    const int side = recipe.side;
    Canvas sheet(side * recipe.frames, side * recipe.directions);
    nlohmann::json description = {{"dirs", recipe.directions},
                                  {"fpd", recipe.frames},
                                  {"anchorX", side / 2},
                                  {"anchorY", side / 2 + recipe.lift}};
    if (recipe.pixelsPerUnit != kUsualPixelsPerUnit) {
        description["ppu"] = recipe.pixelsPerUnit;
    }
    // One row for each direction. Four directions get turns of 90, 180, 270 and 360 degrees: down,
    // left, up and right.
    for (int direction = 0; direction < recipe.directions; ++direction) {
        // A sheet's first direction is down the screen.
        const float turn = recipe.directions == 1 ? 0 : 90 + 360.0f * direction / recipe.directions;
        for (int index = 0; index < recipe.frames; ++index) {
            // Divided by the count, not by the last index, so six frames run from 0 to 5/6 and a
            // loop does not show one moment twice.
            const float age = static_cast<float>(index) / recipe.frames;
            const Point corner(index * side, direction * side);
            sheet.Place(recipe.paint({.pixels = side, .turn = turn, .age = age}),
                        {corner.x, corner.y, corner.x + side, corner.y + side});
            description["frames"].push_back(
                {{"x", index * side}, {"y", direction * side}, {"w", side}, {"h", side}});
        }
    }
    output.WriteText(recipe.path + ".json", description.dump());
    output.Write(recipe.path + ".png", EncodePng(sheet));
    return description.dump();
}

Canvas ContactSheet(std::span<const std::filesystem::path> files) {
    const int count = static_cast<int>(files.size());
    // Rows are rounded up: 23 files need (23 + 9) / 10 = 3. The division has to come before the
    // multiplication by the cell size.
    Canvas sheet(std::min(count, kColumns) * kCell, (count + kColumns - 1) / kColumns * kCell);
    sheet.Cover(kBackground);
    for (int i = 0; i < count; ++i) {
        const Point corner{i % kColumns * kCell, i / kColumns * kCell};
        DrawCell(sheet, files[i], {corner.x, corner.y, corner.x + kCell, corner.y + kCell});
    }
    return sheet;
}

}  // namespace Orvessa::Keepwright::Content::Paint
