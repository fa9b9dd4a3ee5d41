/*
 * Lays pictures out in rows of up to ten square cells, each shrunk to fit and captioned with its
 * file's stem. The sheet has scale 1, so lengths here are pixels.
 */
#include "content/generator/kit/paint/contact_sheet.hpp"

#include <algorithm>

#include "content/generator/kit/paint/sprite.hpp"
#include "core/files.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kColumns = 10;
constexpr int kCell = 176;
constexpr float kMargin = 16;
constexpr Colour kBackground = Hex(0x4a5348);

void DrawCell(Canvas& sheet, const std::filesystem::path& file, Box cell) {
    const Canvas picture = DecodePng(AsBytes(Files::ReadText(file).value_or("")));
    const Point size{picture.Width(), picture.Height()};
    // The longer side may take 176 - 32 = 144 pixels, and small pictures are never enlarged. A
    // picture of 288 by 144 gets half sizes of 72 and 36.
    const Point half =
        size * std::min(1.0f, (kCell - 2 * kMargin) / std::max(size.x, size.y)) / 2.0f;
    // Moved up by 8, the tallest picture ends 152 down the cell, clear of the caption at 156.
    const Point centre = cell.Centre() - Point{0, kMargin / 2};
    sheet.Place(picture,
                {centre.x - half.x, centre.y - half.y, centre.x + half.x, centre.y + half.y});
    const Box caption{cell.left + 4, cell.bottom - kMargin - 4, cell.right - 4, cell.bottom - 7};
    sheet.Fill(Lettering(file.stem().string(), caption), kCream);
}

}  // namespace

Canvas ContactSheet(std::span<const std::filesystem::path> files) {
    const int count = static_cast<int>(files.size());
    // Rows are rounded up: 23 files need (23 + 9) / 10 = 3.
    Canvas sheet(std::min(count, kColumns) * kCell, (count + kColumns - 1) / kColumns * kCell);
    sheet.Cover(kBackground);
    for (int i = 0; i < count; ++i) {
        const Point corner{i % kColumns * kCell, i / kColumns * kCell};
        DrawCell(sheet, files[i], {corner.x, corner.y, corner.x + kCell, corner.y + kCell});
    }
    return sheet;
}

}  // namespace Orvessa::Keepwright::Content::Paint
