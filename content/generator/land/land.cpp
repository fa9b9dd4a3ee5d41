/*
 * Paints the repeating ground pictures and writes each with a small settings file. A `Tile` joins
 * a canvas measured in units to one seed, which drives both its noise and its random numbers, and
 * it repeats shapes across the edges so that no seam shows. Each painter takes a fresh tile by
 * value, covers it whole, adds details on top and moves the canvas out. `Recipes` pairs paths with
 * painters, and `GenerateLand` writes them all, along with a vignette that does not repeat.
 */
#include <fmt/format.h>

#include "content/generator/families.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/canvas.hpp"
#include "content/generator/kit/paint/sprite.hpp"
#include "core/numbers.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Paint;

/// How a tile lies on the screen.
enum class Lie {
    Upright,   ///< in the 2D view
    Diagonal,  ///< on the 3D ground, seen from its lower left corner and at half its height
};

/// A square picture whose opposite edges meet.
class Tile {
public:
    /// In units, whatever the number of pixels.
    static constexpr float kSide = 512;

    Tile(int pixels, Lie lie, int seed);

    /// Noise from about 0 to 1, with so many patches along a side.
    float Patches(Point at, int patches, int octaves = 3) const;
    void Cover(const std::function<Colour(Point)>& colourAt);
    /// Paints a shape again wherever it runs over an edge.
    void Draw(const Shape& shape, const Style& style);
    /// Paints a shape that stands at a place, and looks on the screen as it is given.
    void Stand(const Shape& shape, Point at, const Style& style);

    // Braces evaluate from left to right, so x is drawn before y with every compiler, and a seed
    // gives the same places.
    Point Anywhere() { return Point{random.Value(), random.Value()} * kSide; }

    // The painters use the canvas and the random numbers directly. Every draw moves the sequence
    // on, so an added one shifts all later details of that tile.
    Canvas canvas;
    Random random;

private:
    Lie lie_;
    int seed_;
};

// The scale makes 512 units fill any number of pixels: 256 pixels give half a pixel per unit.
// Sizes and counts in the painters hold for all resolutions.
Tile::Tile(int pixels, Lie lie, int seed)
    : canvas(pixels, pixels, static_cast<float>(pixels) / kSide),
      random(seed),
      lie_(lie),
      seed_(seed) {}

// The period equals the patches along a side, so the noise has come round once at the far edge:
// with 4 patches, x = 512 lands on 4, which is 0 again. The result can stray a little past 0..1.
float Tile::Patches(Point at, int patches, int octaves) const {
    const Point place = at * (static_cast<float>(patches) / kSide);
    return 0.5f + 0.6f * Noise(place, {.octaves = octaves, .period = patches, .seed = seed_});
}

// A colour with alpha lets what was painted before show through, so only the first cover needs to
// be opaque.
void Tile::Cover(const std::function<Colour(Point)>& colourAt) {
    canvas.Cover(Brush([&](Point at, const Box&) { return colourAt(at); }));
}

void Tile::Draw(const Shape& shape, const Style& style) {
    const Box bounds = shape.Bounds();
    // Softness and shadow reach beyond the bounds of the shape, so a copy just outside the tile
    // may still mark it.
    const float margin = 2 + style.softness + 2 * style.shadow;
    const auto shows = [margin](float from, float to) {
        return to > -margin && from < kSide + margin;
    };
    // Nine places are tried, and those that touch the tile are painted. A shape from x = -5 to 5
    // shows at 0 and again at 512. Shapes may run over by one side at most, or a copy is missed.
    for (const float x : {-kSide, 0.0f, kSide}) {
        for (const float y : {-kSide, 0.0f, kSide}) {
            if (shows(bounds.left + x, bounds.right + x) &&
                shows(bounds.top + y, bounds.bottom + y)) {
                canvas.Draw(shape.Moved({x, y}), style);
            }
        }
    }
}

// Undoes the 3D view, which turns the ground by 45 degrees and halves its height. One unit up the
// screen, (0, -1), becomes (1.41, -1.41) on the tile, twice as long. The shape is mapped around
// its own origin and moved afterwards, so `at` stays a place on the tile.
void Tile::Stand(const Shape& shape, Point at, const Style& style) {
    constexpr float kRootHalf = 0.7071f;
    const auto ontoGround = [](Point seen) {
        return Point{seen.x - 2 * seen.y, seen.x + 2 * seen.y} * kRootHalf;
    };
    Draw((lie_ == Lie::Diagonal ? shape.Mapped(ontoGround) : shape).Moved(at), style);
}

/// The kinds of ground, each painted onto a tile.
struct Meadow {
    // From dark to light: the details take their shadows from the front. It must not be empty.
    Ramp greens;
    int flowerBeds = 0;
};

struct Soil {
    // From dark to light: pebbles take their shadow from the front and their face from the back.
    Ramp browns;
    int pebbles = 0;
};

struct Paving {
    Ramp stones;
    // Laid over the whole tile first, and seen wherever no slab covers it.
    Colour joints;
};

/// Covers the tile with patches of a ramp, and then with flat dabs of a brush.
void LayIn(Tile& tile, const Ramp& ramp, int dabs) {
    tile.Cover([&](Point at) { return Sample(ramp, tile.Patches(at, 4)); });
    for (int i = 0; i < dabs; ++i) {
        const Point at = tile.Anywhere();
        // The same noise as the cover, so dabs keep to its patches, and the random part makes them
        // stand out as strokes.
        const float tone = tile.Patches(at, 4) + tile.random.Range(-0.22f, 0.22f);
        const Shape dab = Ellipse({0, 0}, Point{1, 0.36f} * tile.random.Range(4.0f, 13.0f));
        tile.Stand(dab, at, {.fill = Sample(ramp, tone).WithAlpha(0.55f), .softness = 0.7f});
    }
}

void AddTufts(Tile& tile, const Ramp& greens) {
    // Each tuft has its roots near the origin and grows towards negative y, which is up. `Stand`
    // therefore plants it by its roots.
    const std::array tufts{
        Stroke("M-1 0 Q-2 -4 -5 -6 M0 0 Q0 -5 1 -9 M1 0 Q3 -4 6 -5", 1.7f),
        Stroke("M-1 0 Q-1 -4 -3 -8 M1 0 Q2 -3 4 -7", 1.7f),
        Stroke("M-3 0 Q-4 -2 -6 -4 M-1 0 Q-1 -4 -2 -7 M1 0 Q2 -4 3 -7 M3 0 Q5 -2 7 -3", 1.5f),
    };
    for (int i = 0; i < 2600; ++i) {
        const Point at = tile.Anywhere();
        // They grow in clumps, and leave calm ground between.
        if (tile.Patches(at, 7, 2) + tile.random.Range(-0.25f, 0.25f) < 0.56f) {
            // Below 0.31 the noise can never pass, as the random part adds at most 0.25, and above
            // 0.81 it always does. Between them the clumps thin out.
            continue;
        }
        const float size = tile.random.Range(0.5f, 0.95f);
        const Shape tuft = tufts[i % tufts.size()].Scaled(size);
        const Colour shade = Darker(greens.front(), 0.12f);
        // Adding at least 0.1 moves up the ramp, so blades are lighter than the ground they stand
        // on.
        const Colour blade = Sample(greens, tile.Patches(at, 4) + tile.random.Range(0.1f, 0.5f));
        // The shade at the roots goes first, so that the tuft covers it.
        tile.Stand(Ellipse({0.5f, 0}, Point{4.5f, 1.3f} * size), at,
                   {.fill = shade.WithAlpha(0.4f), .softness = 0.8f});
        // Every fourth place gets a dark tuft, for depth among the light ones.
        tile.Stand(tuft, at, {.fill = i % 4 == 0 ? shade.WithAlpha(0.7f) : blade});
    }
}

void AddFlowers(Tile& tile, int beds) {
    const std::array petals{kCream, Hex(0xf0d860), Hex(0xeec2cc)};
    for (int bed = 0; bed < beds; ++bed) {
        const Point middle = tile.Anywhere();
        // The count is drawn once, at the start of the loop.
        for (int i = tile.random.Range(3, 7); i > 0; --i) {
            // Drawn on its own line because the order of a call's arguments is not fixed: two
            // draws inside `Polar` could swap between compilers.
            const float angle = tile.random.Range(0.0f, 360.0f);
            // Even distances crowd the flowers towards the middle of the bed. Those that fall
            // outside the tile come back in at the other side.
            const Point at = Polar(middle, angle, tile.random.Range(3.0f, 20.0f));
            tile.Stand(Ellipse({0, 0}, {1.2f, 0.9f}), at,
                       {.fill = petals[bed % petals.size()].WithAlpha(0.8f)});
        }
    }
}

void AddPebbles(Tile& tile, const Soil& soil) {
    for (int i = 0; i < soil.pebbles; ++i) {
        const Point at = tile.Anywhere();
        // Every ninth pebble is a large one.
        const float size =
            i % 9 == 0 ? tile.random.Range(2.4f, 3.8f) : tile.random.Range(0.9f, 2.0f);
        const Shape pebble = Ellipse({0, 0}, Point{1, 0.6f} * size);
        const Colour face = Mix(soil.browns.back(), Hex(0xb8b4a8), tile.random.Value());
        // The shadow is shifted before `Stand` maps it, so it falls to the lower right on the
        // screen in both views.
        tile.Stand(pebble.Moved(Point{0.35f, 0.35f} * size), at,
                   {.fill = Darker(soil.browns.front(), 0.3f).WithAlpha(0.55f)});
        tile.Stand(pebble, at, {.fill = face});
    }
}

Canvas PaintGrass(Tile tile, const Meadow& meadow) {
    // This covers the whole tile, so it has to come before the details.
    LayIn(tile, meadow.greens, 2200);
    AddTufts(tile, meadow.greens);
    AddFlowers(tile, meadow.flowerBeds);
    // A member of a parameter is not moved by itself on return; without the move the canvas would
    // be copied.
    return std::move(tile.canvas);
}

Canvas PaintSoil(Tile tile, const Soil& soil) {
    LayIn(tile, soil.browns, 1800);
    AddPebbles(tile, soil);
    return std::move(tile.canvas);
}

/// Bare cliffs, split by cracks.
Canvas PaintRock(Tile tile, const Ramp& greys) {
    // Where noise crosses its mean there runs a line, and lines of two sizes split the rock.
    const auto crackAt = [&](Point at, int patches, float width) {
        const float fromLine = std::abs(tile.Patches(at, patches, 4) - 0.5f);
        // 1 on the line, falling to 0 at `width` from it. With a width of 0.035, noise of 0.5175
        // is halfway and gives 0.5.
        return 1 - SmoothStep(0, 1, fromLine / width);
    };
    tile.Cover([&](Point at) {
        // The fine noise is centred on 0 before it is added, so it roughens the blocks without
        // making them lighter overall: 0.6 and 0.7 give 0.6 + 0.1 = 0.7.
        const float block = tile.Patches(at, 3) + 0.5f * (tile.Patches(at, 13, 3) - 0.5f);
        // The larger value wins, so a crossing of two cracks is no darker than the stronger one.
        const float crack = std::max(crackAt(at, 5, 0.035f), 0.6f * crackAt(at, 11, 0.05f));
        // The lower lip of a crack catches the light.
        const float lip = crackAt(at - Point{2.5f, 3.5f}, 5, 0.03f) * (1 - crack);
        // The lip is the same crack moved right and down, and it fades inside the crack itself, so
        // light never fills the dark line.
        return Lighter(Darker(Sample(greys, block), 0.45f * crack), 0.12f * lip);
    });
    return std::move(tile.canvas);
}

/// Worn flagstones, in courses.
Canvas PaintPaving(Tile tile, const Paving& paving, int courses) {
    const float side = Tile::kSide / static_cast<float>(courses);
    const float joint = side * 0.035f;
    tile.canvas.Cover(paving.joints);
    for (int course = 0; course < courses; ++course) {
        const float top = static_cast<float>(course) * side;
        // Each course starts elsewhere, so the upright joints do not line up. It runs past the
        // right edge by as much, and `Draw` brings that part back on the left.
        const float start = tile.random.Value() * side;
        const float end = start + Tile::kSide;
        for (float left = start; left < end;) {
            float right = left + side * tile.random.Range(0.8f, 1.5f);
            // A rest shorter than 0.6 of a side joins this slab, so no sliver is left. With a side
            // of 128, a rest of 70 is below 76.8 and is taken in. Setting `right` to `end` exactly
            // is also what ends the loop.
            right = end - right < side * 0.6f ? end : right;
            // Each slab gives up one joint on every side, so the gap between neighbours is two
            // joints wide.
            const Box slab{left + joint, top + joint, right - joint, top + side - joint};
            const Colour colour = Sample(paving.stones, tile.random.Value());
            tile.Draw(Rectangle(slab, side * 0.14f),
                      {.fill = Vertical({Lighter(colour, 0.08f), Darker(colour, 0.05f)}),
                       .bevel = joint});
            left = right;
        }
    }
    // A thin film over slabs and joints alike, only where the noise exceeds 0.45: noise of 0.85
    // gives an alpha of 0.2.
    tile.Cover([&](Point at) {
        return Hex(0x5f6648).WithAlpha(0.5f * std::max(0.0f, tile.Patches(at, 6, 4) - 0.45f));
    });
    return std::move(tile.canvas);
}

/// Broad patches in red and green, and fine ones in blue.
Canvas PaintNoise(Tile tile) {
    tile.Cover([&](Point at) {
        return Colour{tile.Patches(at, 5, 4), tile.Patches(at, 7), tile.Patches(at, 23, 2)};
    });
    return std::move(tile.canvas);
}

/// White in the middle, and black at the edges: the shape of a contact shadow.
Canvas PaintBlob(Tile tile) {
    tile.Cover([](Point at) {
        // Runs from 0 in the middle to 1 at the nearest points of the edges.
        const float radius = std::hypot(2 * at.x / Tile::kSide - 1, 2 * at.y / Tile::kSide - 1);
        // Black is reached at 0.97, just inside the edge, so repeats meet in black. Halfway, at
        // 0.66, the weight is 0.5.
        const float weight = SmoothStep(1, 0, InverseLerp(0.35f, 0.97f, radius));
        return Colour{weight, weight, weight};
    });
    return std::move(tile.canvas);
}

// The palettes are static so that the recipes can use them without a capture, and after this
// function has returned.
SpriteRecipes Recipes() {
    static const Meadow lawn{{Hex(0x5c7d49), Hex(0x698b4f), Hex(0x799856), Hex(0x96ad69)}, 5};
    static const Meadow lush{{Hex(0x49743a), Hex(0x568340), Hex(0x659246), Hex(0x7ea454)}, 4};
    static const Meadow dry{{Hex(0x6e8a42), Hex(0x7f994a), Hex(0x92a654), Hex(0xb0b868)}, 14};
    static const Soil earth{{Hex(0x927c5e), Hex(0xa38c6a), Hex(0xb39d78), Hex(0xc4b08c)}, 420};
    static const Soil tracks{{Hex(0x7a6146), Hex(0x8a7050), Hex(0x997e5a)}, 30};
    static const Soil mud{{Hex(0x6c5842), Hex(0x7d664a), Hex(0x8c7658)}, 0};

    static const Paving pale{{Hex(0x8f8c80), Hex(0xa39e8e), Hex(0xb3aa96), Hex(0xb9a68a)},
                             Hex(0x6c6a4e)};

    static const Soil sand{{Hex(0xc2ab7b), Hex(0xcfba8a), Hex(0xd9c698), Hex(0xe4d4aa)}, 60};
    // Darker than the dust that blows raise there, which could not be seen otherwise.
    static const Soil dampSand{{Hex(0x84704c), Hex(0x917c56), Hex(0x9c8760), Hex(0xa8946c)}, 60};
    static const Paving trodden{{Hex(0x5c5446), Hex(0x685f4e), Hex(0x726752), Hex(0x786849)},
                                Hex(0x45402f)};
    static const Ramp rock{Hex(0x6f6a62), Hex(0x837d72), Hex(0x969083), Hex(0xaba596)};

    using enum Lie;
    // Each call builds a new tile from pixels, lie and seed, so the order of the recipes does not
    // matter. Recipes that share a seed and counts share a layout: the two sands differ only in
    // colour, as do the two pavings with seed 12.
    return {
        {"ZARN_World3D/w3d_grass_ground", [] { return PaintGrass({1024, Diagonal, 1}, lawn); }},
        {"ZARN_World3D/w3d_forest_ground_04", [] { return PaintSoil({1024, Diagonal, 2}, earth); }},
        {"ZARN_World3D/w3d_muddy_tracks", [] { return PaintSoil({256, Diagonal, 3}, tracks); }},
        {"ZARN_World3D/w3d_aerial_mud_1", [] { return PaintSoil({256, Diagonal, 4}, mud); }},
        {"ZARN_World3D/w3d_japanese_stone_wall",
         [] { return PaintPaving({256, Diagonal, 5}, pale, 4); }},
        {"ZARN_World3D/w3d_contact", [] { return PaintBlob({64, Upright, 0}); }},
        {"ZARN_World3D/w3d_stony_dirt_path",
         [] { return PaintPaving({256, Diagonal, 12}, pale, 5); }},
        {"ZARN_World3D/kv_rock", [] { return PaintRock({512, Diagonal, 13}, rock); }},
        {"ZARN_World3D/kv_sand", [] { return PaintSoil({512, Diagonal, 14}, sand); }},
        {"ZARN_World3D/kv_ph_sand", [] { return PaintSoil({512, Diagonal, 14}, dampSand); }},
        {"ZARN_World3D/kv_ph_dirt", [] { return PaintPaving({256, Diagonal, 12}, trodden, 5); }},
        {"ZARN_VS/vs_grass_a", [] { return PaintGrass({512, Upright, 6}, lawn); }},
        {"ZARN_VS/vs_grass_b", [] { return PaintGrass({512, Upright, 7}, lush); }},
        {"ZARN_VS/vs_grass_c", [] { return PaintGrass({512, Upright, 8}, dry); }},
        {"ZARN_VS/vs_dirt", [] { return PaintSoil({512, Upright, 9}, earth); }},
        {"ZARN_VS/vs_pave", [] { return PaintPaving({512, Upright, 10}, pale, 9); }},
        {"ZARN_VS/vs_noise", [] { return PaintNoise({256, Upright, 11}); }},
    };
}

/// White, and clear in the middle: the game tints it.
Canvas PaintVignette() {
    constexpr int kSide = 128;
    Canvas picture(kSide, kSide);
    picture.Cover(Brush([](Point at, const Box&) {
        // The middle of an edge lies at 1, which gives half opacity; the corners, at about 1.41,
        // are fully opaque.
        const float fromMiddle = glm::length(at / (kSide / 2.0f) - 1.0f);
        return Colour{1, 1, 1, glm::smoothstep(0.6f, 1.4f, fromMiddle)};
    }));
    return picture;
}

}  // namespace

void GenerateLand(Output& output) {
    const SpriteRecipes recipes = Recipes();
    WriteSprites(output, recipes);
    // Kept out of `recipes`, so that the loop below writes no repeat setting for it.
    WriteSprites(output, {{"ZARN_VS/vs_vignette", PaintVignette}});
    for (const SpriteRecipe& recipe : recipes) {
        // Noise is only ever enlarged, and is quicker to read without smaller levels.
        const bool mipmaps = !recipe.path.ends_with("noise");
        // Doubled braces come out as single ones, and a bool is written as true or false, which is
        // valid JSON.
        output.WriteText(recipe.path + ".sprite.json",
                         fmt::format(R"({{"wrap": "repeat", "mipmaps": {}}})", mipmaps));
    }
}

}  // namespace Orvessa::Keepwright::Content
