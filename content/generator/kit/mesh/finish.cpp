#include "content/generator/kit/mesh/finish.hpp"

#include <array>

#include "core/numbers.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr glm::ivec2 kBandPixels{128, 64};
/// The share of a band left unused at its top and bottom, against bleeding from its neighbours.
constexpr float kBandMargin = 0.03f;

/// A fixed number 0..1 for a cell of a grid that repeats after `columns`.
float Speckle(int column, int row, int columns) {
    return Random((column % columns + columns) % columns * 7919 + row * 104729).Value();
}

float Mottle(glm::vec2 at, glm::ivec2 cells) {
    const glm::vec2 scaled = at * glm::vec2(cells);
    const glm::ivec2 cell(scaled);
    const glm::vec2 t = glm::smoothstep(0.0f, 1.0f, glm::fract(scaled));
    const auto row = [&](int y) {
        return Lerp(Speckle(cell.x, y, cells.x), Speckle(cell.x + 1, y, cells.x), t.x);
    };
    return Lerp(row(cell.y), row((cell.y + 1) % cells.y), t.y);
}

/// One of the blocks that a surface is laid from.
struct Block {
    glm::vec2 within;  ///< 0..1 from its bottom left
    float luck;        ///< 0..1, the same all over the block
};

/// `stagger` shifts every other row by that share of a block.
Block BlockAt(glm::vec2 at, glm::ivec2 blocks, float stagger) {
    glm::vec2 scaled = at * glm::vec2(blocks);
    const int row = FloorToInt(scaled.y);
    scaled.x += stagger * (row % 2);
    return {.within = glm::fract(scaled), .luck = Speckle(FloorToInt(scaled.x), row, blocks.x)};
}

/// 0 in a joint of the given width, 1 inside the block.
float Inside(float within, float joint) {
    return glm::smoothstep(0.0f, joint, std::min(within, 1 - within));
}

float Plain(glm::vec2 at) {
    return Lerp(0.93f, 1, Mottle(at, {6, 3}));
}

float Tiles(glm::vec2 at) {
    const Block tile = BlockAt(at, {10, 5}, 0);
    const float roll = Lerp(0.66f, 1, Inside(tile.within.x, 0.36f));
    const float overlap = Lerp(1, 0.84f, glm::smoothstep(0.6f, 1.0f, tile.within.y));
    return roll * overlap * Lerp(0.88f, 1, tile.luck);
}

float Thatch(glm::vec2 at) {
    const float ragged = Mottle({at.x, 0}, {40, 1}) * 0.12f;
    const float layer = glm::fract((at.y + ragged) * 2);
    return Lerp(0.8f, 1, Mottle(at, {56, 4})) * Lerp(1, 0.8f, layer * layer * layer);
}

float Planks(glm::vec2 at) {
    const Block plank = BlockAt(at, {11, 1}, 0);
    return Lerp(0.62f, 1, Inside(plank.within.x, 0.2f)) * Lerp(0.86f, 1, plank.luck) *
           Lerp(0.92f, 1, Mottle(at, {48, 3}));
}

float Masonry(const Block& block, glm::vec2 joint) {
    const float inside = Inside(block.within.x, joint.x) * Inside(block.within.y, joint.y);
    return Lerp(0.66f, Lerp(0.82f, 1, block.luck), inside);
}

float Bricks(glm::vec2 at) {
    return Masonry(BlockAt(at, {6, 7}, 0.5f), {0.07f, 0.17f});
}

float Stones(glm::vec2 at) {
    return Masonry(BlockAt(at, {4, 4}, 0.4f), {0.05f, 0.11f}) * Plain(at);
}

/// Rows of leaves that hang over each other, and end in a point.
float Leaves(glm::vec2 at) {
    const Block leaf = BlockAt(at, {12, 6}, 0.5f);
    const float fromRib = 2 * std::abs(leaf.within.x - 0.5f);
    const float halfWidth = std::min(1.0f, 0.25f + 1.5f * leaf.within.y);
    const float inside = glm::smoothstep(0.0f, 0.3f, halfWidth - fromRib);
    const float lit = Lerp(0.84f, 1, leaf.luck) * Lerp(1, 0.9f, leaf.within.y);
    return Lerp(0.78f, lit, inside);
}

float Weave(glm::vec2 at) {
    const Block strip = BlockAt(at, {10, 9}, 0.5f);
    return Lerp(0.7f, 1, Inside(strip.within.x, 0.3f) * Inside(strip.within.y, 0.25f));
}

float Brightness(Pattern pattern, int x, int y) {
    constexpr std::array<float (*)(glm::vec2), kPatternCount> kPainters = {
        Plain, Tiles, Thatch, Planks, Bricks, Stones, Leaves, Weave};
    return kPainters[static_cast<int>(pattern)]((glm::vec2(x, y) + 0.5f) / glm::vec2(kBandPixels));
}

Bitmap PaintSheet() {
    Bitmap sheet({kBandPixels.x, kBandPixels.y * kPatternCount});
    for (int y = 0; y < sheet.Size().y; ++y) {
        const auto pattern = static_cast<Pattern>(y / kBandPixels.y);
        for (int x = 0; x < sheet.Size().x; ++x) {
            sheet.At(x, y) = {glm::vec3(Brightness(pattern, x, y % kBandPixels.y)), 1};
        }
    }
    return sheet;
}

}  // namespace

const Bitmap& PatternSheet() {
    static const Bitmap sheet = PaintSheet();
    return sheet;
}

glm::vec2 PatternUv(Pattern pattern, glm::vec2 within) {
    const float inBand = Lerp(kBandMargin, 1 - kBandMargin, within.y);
    return {within.x, (static_cast<float>(pattern) + inBand) / kPatternCount};
}

Bitmap PatternTexture(const Finish& finish) {
    Bitmap texture(kBandPixels);
    for (int y = 0; y < kBandPixels.y; ++y) {
        for (int x = 0; x < kBandPixels.x; ++x) {
            texture.At(x, y) = {finish.colour * Brightness(finish.pattern, x, y), 1};
        }
    }
    return texture;
}

}  // namespace Orvessa::Keepwright::Content::Models
