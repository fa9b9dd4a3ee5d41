/*
 * Renders a fixed list of plants and stones into one square atlas and writes it with a JSON
 * description of where each frame lies. Every design is built as a mesh, drawn at the size of its
 * category, laid over a soft shadow and copied into the atlas. Frames are packed on shelves from
 * the top left in the order of the list, so that order decides both the packing and the order of
 * the frames in the JSON.
 */
#include <nlohmann/json.hpp>

#include "content/generator/buildings/designs/plants.hpp"
#include "content/generator/buildings/files.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/kit/studio/studio.hpp"
#include "core/golden_angle.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr int kAtlasSide = 512;
/// The game draws a prop's pixel about twice as large as a building's.
constexpr float kPropPixelsPerUnit = 47;
constexpr Finish kBlade{.colour = Rgb(0x74a83c), .bright = true};

struct Category {
    std::string_view name;
    glm::ivec2 size;  ///< of its frames
    int footFromBottom;
    float shadow;  ///< the radius of the round one under it, in pixels
};

constexpr Category kTree{"tree", {160, 164}, 24, 46};
constexpr Category kBush{"bush", {96, 72}, 20, 36};
constexpr Category kBoulder{"rock", {80, 64}, 18, 30};
constexpr Category kTuft{"tuft", {40, 32}, 8, 10};
constexpr Category kFlower{"flower", {40, 32}, 8, 9};
constexpr Category kStone{"stone", {40, 32}, 10, 12};

// The category is held by reference, so it has to outlive the design; the constants above do.
struct PropDesign {
    const Category& category;
    std::function<void(const Builder&)> design;
};

// The asset must be one that Plants() lists, as the entry found is read straight away. Its design
// is copied into the closure.
PropDesign FromKit(const Category& category, std::string_view asset, float scale) {
    const auto design = std::ranges::find(Plants(), asset, &Plant::asset)->design;
    return {category, [=](const Builder& site) { design(site.At({.scale = scale})); }};
}

// Each blade turns by the golden angle, so that blades do not line up, and stands further out,
// leans more and is shorter than the last. The ninth is 0.16 out, tilted by 40 degrees and at 68%
// of the height. Heights reach 0 at the 26th blade, so stay below that.
void Tuft(const Builder& site, int blades, float height) {
    for (int i = 0; i < blades; ++i) {
        const float turn = i * kGoldenDegrees;
        site.At({.at = OnCircle(turn, 0.04f + 0.015f * i), .yaw = -turn, .pitch = -5.0f * i})
            .Lathe({.profile = {{0.04f, 0}, {0, height * (1 - 0.04f * i)}},
                    .sides = 3,
                    .finish = kBlade.Shaded(0.9f + 0.12f * (i % 3))});
    }
}

void Flowers(const Builder& site, std::uint32_t colour) {
    Tuft(site, 5, 0.26f);
    // Steps of 100 degrees spread four blossoms unevenly round the tuft, while they move from 0.08
    // to 0.2 outward and from 0.3 down to 0.18.
    for (int i = 0; i < 4; ++i) {
        site.Blob({.at = OnCircle(i * 100.0f, 0.08f + 0.04f * i, 0.3f - 0.04f * i),
                   .radii = {0.07f, 0.045f, 0.07f},
                   .finish = {.colour = Rgb(colour), .bright = true}});
    }
}

void Stones(const Builder& site, float scale, float yaw) {
    const Builder heap = site.At({.yaw = yaw, .scale = scale});
    Boulder(heap, {0, 0, 0.05f}, {0.46f, 0.44f, 0.4f}, kRock.Shaded(1.1f));
    Boulder(heap, {0.38f, 0, -0.26f}, {0.22f, 0.18f, 0.22f}, kRock.Shaded(1.25f));
}

/// The tallest come first, which is what packs them.
std::vector<PropDesign> Designs() {
    // Three trees fit in a row, so six fill two shelves, down to 328. Bushes, boulders and one
    // tuft share the third, and the other small frames the fourth, which ends at 432 of 512.
    return {
        FromKit(kTree, "W_TREE_BANYAN_A", 0.85f),
        FromKit(kTree, "W_BAMBOO_A", 0.85f),
        FromKit(kTree, "W_TREE_ARECA_B", 0.95f),
        FromKit(kTree, "W_TREE_BANG_A", 0.95f),
        FromKit(kTree, "W_TREE_WILLOW_A", 0.95f),
        FromKit(kTree, "W_TREE_BANANA_B", 1.05f),
        FromKit(kBush, "W_SHRUB_A", 1.1f),
        FromKit(kBush, "W_SHRUB_B", 1.1f),
        FromKit(kBush, "W_REED_A", 1.0f),
        {kBoulder, [](const Builder& site) { Stones(site, 1.1f, 0); }},
        {kBoulder, [](const Builder& site) { Stones(site, 0.85f, 140); }},
        {kTuft, [](const Builder& site) { Tuft(site, 9, 0.42f); }},
        {kTuft, [](const Builder& site) { Tuft(site, 6, 0.32f); }},
        {kFlower, [](const Builder& site) { Flowers(site, 0xfff4dc); }},
        {kFlower, [](const Builder& site) { Flowers(site, 0xffd24c); }},
        {kFlower, [](const Builder& site) { Flowers(site, 0xf49cb4); }},
        {kStone, [](const Builder& site) { Stones(site, 0.36f, 30); }},
        {kStone, [](const Builder& site) { Stones(site, 0.28f, 200); }},
    };
}

/// Its shadow is round, since half of the props are drawn mirrored.
void PaintProp(Bitmap& atlas, glm::ivec2 corner, const PropDesign& prop) {
    constexpr glm::vec3 kShade = Rgb(0x1c3018);
    const Category& category = prop.category;
    // Measured from the bottom of the frame, like the rows of the bitmaps here.
    const glm::vec2 foot(category.size.x / 2, category.footFromBottom);
    Mesh mesh;
    prop.design(Builder(mesh));
    const Bitmap body = RenderWindow(mesh, {.size = category.size,
                                            .pixelsPerUnit = kPropPixelsPerUnit,
                                            .pivot = foot / glm::vec2(category.size)});
    for (int y = 0; y < category.size.y; ++y) {
        for (int x = 0; x < category.size.x; ++x) {
            // Counting height twice flattens the round shadow into an ellipse twice as wide as it
            // is tall.
            const float away = glm::length((glm::vec2(x, y) - foot) * glm::vec2(1, 2));
            const glm::vec4 over = body.At(x, y);
            const float shadow = SmoothStep(0, 0.36f, 2 * (1 - away / category.shadow));
            const float alpha = over.w + shadow * (1 - over.w);
            // Colours are not multiplied by alpha, so the prop's share of the result has to be
            // divided out. A prop alpha of 0.5 over a shadow of 0.3 gives 0.65 in total and a
            // share of 0.77. Where both are 0 the division is skipped.
            const float share = alpha > 0 ? over.w / alpha : 0;
            atlas.At(corner.x + x, corner.y + y) = {glm::mix(kShade, glm::vec3(over), share),
                                                    alpha};
        }
    }
}

}  // namespace

void WritePropAtlas(Output& output) {
    Bitmap atlas({kAtlasSide, kAtlasSide});
    nlohmann::ordered_json frames;
    glm::ivec2 next(0);  // from the top left
    int nextShelf = 0;
    for (const PropDesign& prop : Designs()) {
        const glm::ivec2 size = prop.category.size;
        // A frame that would cross the right edge starts a new shelf, below the tallest frame
        // placed so far.
        if (next.x + size.x > kAtlasSide) {
            next = {0, nextShelf};
        }
        nextShelf = std::max(nextShelf, next.y + size.y);
        // Frames are counted from the top but bitmap rows from the bottom, so the corner is
        // flipped: the first tree, 164 high, is painted from row 348 up.
        PaintProp(atlas, {next.x, kAtlasSide - next.y - size.y}, prop);
        frames.push_back({{"cat", prop.category.name},
                          {"x", next.x},
                          {"y", next.y},
                          {"w", size.x},
                          {"h", size.y},
                          {"footY", size.y - prop.category.footFromBottom}});
        next.x += size.x;
    }
    const nlohmann::ordered_json description = {
        {"atlasW", kAtlasSide}, {"atlasH", kAtlasSide}, {"frames", frames}};
    output.Write("ZARN_VS/vs_props_atlas.png", atlas.ToPng());
    output.WriteText("ZARN_VS/vs_props_atlas.sprite.json", R"({"mipmaps": true})");
    output.WriteText("ZARN_VS/vs_props.json", description.dump(1));
}

}  // namespace Orvessa::Keepwright::Content::Models
