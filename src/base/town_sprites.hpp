// Puts pictures of the content into the flat view.
#pragma once

#include "core/numbers.hpp"
#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright {

struct PictureOptions {
    std::string path;
    Vec2 at{0.0f};
    std::optional<Vec2> size{};  ///< in the parent's units; the picture's own when absent
    int order = 0;
    Color color = kWhite;
};

/// A new child of `parent`. It shows nothing when the picture is missing.
Handle<SpriteRenderer> AddPicture(Handle<Node> parent, std::string name,
                                  const PictureOptions& options);

/// The sorting orders of the town's flat view, from the back to the front.
namespace TownSorting {

inline constexpr int kGrass = -32500;
inline constexpr int kFields = -32400;
inline constexpr int kGridLines = -32300;
inline constexpr int kRangeRings = -200;
inline constexpr int kSelection = -190;
/// A building that is placed or moved, and its base, lie over all the others.
inline constexpr int kBase = 8000;
inline constexpr int kLifted = 8001;

/// Whatever stands on the ground at that world height. What is lower on the screen is nearer.
inline int Standing(float y) {
    return 5000 - RoundToInt(100 * y);
}

}  // namespace TownSorting

}  // namespace Orvessa::Keepwright
