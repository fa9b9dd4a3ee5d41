/*
 * Lays pictures out in a grid on a meadow-coloured sheet; it needs at least one, since the first
 * gives the size of all.
 */
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {

Bitmap Strip(std::span<const Bitmap> pictures, int perRow) {
    const int width = pictures.front().Width();
    const int height = pictures.front().Height();
    const int rows = (Count(pictures) + perRow - 1) / perRow;
    Bitmap strip(width * std::min(perRow, Count(pictures)), height * rows, Color32::From(kMeadow));
    for (int i = 0; i < Count(pictures); ++i) {
        // The first row gets the greatest y: of 10 pictures, 8 to a row, index 9 goes to column 1
        // at y 0.
        strip.Paste(pictures[i], width * (i % perRow), height * (rows - 1 - i / perRow));
    }
    return strip;
}

}  // namespace Orvessa::Testing
