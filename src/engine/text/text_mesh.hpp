// The quads that draw a laid-out text.
#pragma once

#include <vector>

#include "engine/render/assets/material.hpp"
#include "engine/render/record/vertex.hpp"
#include "engine/text/text_layout.hpp"

namespace Orvessa {

/// Quads of one atlas page, four vertices each.
struct TextQuads {
    Ref<Texture> page;
    std::vector<Vertex> vertices;
};

/// In drawing order: every outline, then every letter. Nearly always it has one entry.
using TextMesh = std::vector<TextQuads>;

struct TextPlacement {
    Vec2 origin{};    ///< of the layout's box
    float scale = 1;  ///< of the layout's lengths
    /// Screen pixels for each unit, when the text will stand upright and still on the screen; else
    /// 0. Its baselines are then put on pixel rows, and small letters are fitted to them.
    float pixelsPerUnit = 0;

    bool operator==(const TextPlacement&) const = default;
};

TextMesh BuildTextMesh(const TextLayout& layout, const TextPaint& paint, TextPlacement placement);

/// The shared materials for these quads. The one for the world is hidden behind solid things.
const Ref<Material>& ScreenTextMaterial();
const Ref<Material>& WorldTextMaterial();

}  // namespace Orvessa
