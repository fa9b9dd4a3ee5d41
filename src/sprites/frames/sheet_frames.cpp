/*
 * Cuts a sheet into equal cells and makes one sprite of each, all on the same texture and with the
 * same pivot.
 */
#include "sprites/frames/sheet_frames.hpp"

namespace Orvessa::Keepwright {

std::vector<Ref<Sprite>> SheetFrames(const Ref<Texture>& sheet, Int2 cells, Vec2 pivot) {
    const Vec2 cell = Int2(sheet->Width(), sheet->Height()) / cells;
    std::vector<Ref<Sprite>> frames;
    for (int row = 1; row <= cells.y; ++row) {
        for (int column = 0; column < cells.x; ++column) {
            // Rects are measured from the bottom, so in a sheet 400 high, row 1 of 4 has its lower
            // edge at 300.
            const Vec2 corner(column * cell.x, sheet->Height() - row * cell.y);
            frames.push_back(std::make_shared<Sprite>(
                sheet, SpriteOptions{.rect = Rect::Between(corner, corner + cell),
                                     .pivot = pivot,
                                     .pixelsPerUnit = cell.x}));
        }
    }
    return frames;
}

}  // namespace Orvessa::Keepwright
