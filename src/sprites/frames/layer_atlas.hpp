// Packs and paints the layered frames of a hero into one picture.
#pragma once

#include <vector>

#include "sprites/frames/frame_set.hpp"

namespace Orvessa::Keepwright {

/// One layer's share of a frame.
struct LayerPatch {
    const Bitmap* sheet = nullptr;
    FrameJ frame;
};

/// The patches of a frame; later ones cover earlier ones.
using LayerStack = std::vector<LayerPatch>;

/// A patch that lies outside its sheet, or a frame that the atlas has no room for, is left out
/// with a warning.
class LayerAtlas {
public:
    static constexpr int kWidth = 2048;

    explicit LayerAtlas(std::vector<LayerStack> stacks);

    /// One for each stack, on a new texture, with its origin at the feet.
    std::vector<Ref<Sprite>> Sprites() const;
    /// For each stack, the solid pixel farthest from the chest, in units from the feet.
    std::vector<Vec2> Tips() const;

private:
    /// Gives every stack its cell, and returns the height that they need.
    int Pack(std::vector<LayerStack>& stacks);
    void Paint(const LayerPatch& patch, const FrameJ& cell);
    Vec2 TipOf(const FrameJ& cell) const;

    std::vector<FrameJ> cells_;  ///< each frame's place in the atlas and on the canvas
    Bitmap pixels_;
};

}  // namespace Orvessa::Keepwright
