// Puts pictures of the content into the flat view.
#pragma once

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

}  // namespace Orvessa::Keepwright
