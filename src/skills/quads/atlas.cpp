/*
 * Finds the part of a texture that one picture covers, with cells counted from the top left while
 * y runs upward.
 */
#include "skills/quads/atlas.hpp"

namespace Orvessa::Keepwright::Skills {

Rect Atlas::Region(int index) const {
    // The second remainder brings negative numbers back: of 9 pictures, -1 gives cell 8.
    const int cell = (index % PictureCount() + PictureCount()) % PictureCount();
    const Vec2 side(1.0f / columns, 1.0f / rows);
    return Rect::Between(Vec2(cell % columns, rows - 1 - cell / columns) * side,
                         Vec2(cell % columns + 1, rows - cell / columns) * side);
}

}  // namespace Orvessa::Keepwright::Skills
