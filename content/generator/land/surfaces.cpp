/*
 * Paints the ground surfaces onto a tile that the caller supplies by value. Grass and soil share
 * `LayIn` for their base and then add details in order from the ground up, while rock, noise and
 * the blob are worked out point by point. All random choices come from the tile's own sequence, so
 * the order and number of draws decide the picture. The finished canvas is moved out of the tile.
 */
#include "content/generator/land/surfaces.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// Covers the tile with patches of a ramp, and then with flat dabs of a brush.
void LayIn(Tile& tile, const Ramp& ramp, int dabs) {
    tile.Cover([&](Point at) { return Sample(ramp, tile.Patches(at, 4)); });
    for (int i = 0; i < dabs; ++i) {
        const Point at = tile.Anywhere();
        // Up to 0.22 lighter or darker along the ramp than the patch beneath, so the dabs show but
        // keep to the patches.
        const float tone = tile.Patches(at, 4) + tile.random.Range(-0.22f, 0.22f);
        const Shape dab = Ellipse({0, 0}, Point{1, 0.36f} * tile.random.Range(4.0f, 13.0f));
        tile.Stand(dab, at, {.fill = Sample(ramp, tone).WithAlpha(0.55f), .softness = 0.7f});
    }
}

// Tries 2600 places and plants a tuft where the noise, roughened by a random part, reaches 0.56.
void AddTufts(Tile& tile, const Ramp& greens) {
    const std::array tufts{
        Stroke("M-1 0 Q-2 -4 -5 -6 M0 0 Q0 -5 1 -9 M1 0 Q3 -4 6 -5", 1.7f),
        Stroke("M-1 0 Q-1 -4 -3 -8 M1 0 Q2 -3 4 -7", 1.7f),
        Stroke("M-3 0 Q-4 -2 -6 -4 M-1 0 Q-1 -4 -2 -7 M1 0 Q2 -4 3 -7 M3 0 Q5 -2 7 -3", 1.5f),
    };
    for (int i = 0; i < 2600; ++i) {
        const Point at = tile.Anywhere();
        // They grow in clumps, and leave calm ground between.
        if (tile.Patches(at, 7, 2) + tile.random.Range(-0.25f, 0.25f) < 0.56f) {
            continue;
        }
        const float size = tile.random.Range(0.5f, 0.95f);
        // `i` counts skipped places as well, so the three shapes do not strictly alternate among
        // the tufts that are planted.
        const Shape tuft = tufts[i % tufts.size()].Scaled(size);
        const Colour shade = Darker(greens.front(), 0.12f);
        const Colour blade = Sample(greens, tile.Patches(at, 4) + tile.random.Range(0.1f, 0.5f));
        // The shade scales with the tuft and is painted before it, so it stays beneath the blades.
        tile.Stand(Ellipse({0.5f, 0}, Point{4.5f, 1.3f} * size), at,
                   {.fill = shade.WithAlpha(0.4f), .softness = 0.8f});
        tile.Stand(tuft, at, {.fill = i % 4 == 0 ? shade.WithAlpha(0.7f) : blade});
    }
}

void AddFlowers(Tile& tile, int beds) {
    const std::array petals{kCream, Hex(0xf0d860), Hex(0xeec2cc)};
    for (int bed = 0; bed < beds; ++bed) {
        const Point middle = tile.Anywhere();
        for (int i = tile.random.Range(3, 7); i > 0; --i) {
            // Kept apart from the other draw, since the order in which a call's arguments are
            // evaluated is not fixed.
            const float angle = tile.random.Range(0.0f, 360.0f);
            const Point at = Polar(middle, angle, tile.random.Range(3.0f, 20.0f));
            // The colour goes by bed, so all the flowers of one bed match.
            tile.Stand(Ellipse({0, 0}, {1.2f, 0.9f}), at,
                       {.fill = petals[bed % petals.size()].WithAlpha(0.8f)});
        }
    }
}

void AddPebbles(Tile& tile, const Soil& soil) {
    for (int i = 0; i < soil.pebbles; ++i) {
        const Point at = tile.Anywhere();
        const float size =
            i % 9 == 0 ? tile.random.Range(2.4f, 3.8f) : tile.random.Range(0.9f, 2.0f);
        const Shape pebble = Ellipse({0, 0}, Point{1, 0.6f} * size);
        // Anything between the lightest brown and a grey, so that the pebbles vary but suit the
        // soil.
        const Colour face = Mix(soil.browns.back(), Hex(0xb8b4a8), tile.random.Value());
        // Moved while still in screen directions, so the shadow falls the same way however the
        // tile lies. For a size of 2 it is shifted by 0.7 each way.
        tile.Stand(pebble.Moved(Point{0.35f, 0.35f} * size), at,
                   {.fill = Darker(soil.browns.front(), 0.3f).WithAlpha(0.55f)});
        tile.Stand(pebble, at, {.fill = face});
    }
}

}  // namespace

Canvas PaintGrass(Tile tile, const Meadow& meadow) {
    // Hides whatever the tile held, so it comes first. Changing the number of dabs also moves
    // every tuft and flower, as they draw from the same sequence later.
    LayIn(tile, meadow.greens, 2200);
    AddTufts(tile, meadow.greens);
    AddFlowers(tile, meadow.flowerBeds);
    return std::move(tile.canvas);
}

Canvas PaintSoil(Tile tile, const Soil& soil) {
    LayIn(tile, soil.browns, 1800);
    AddPebbles(tile, soil);
    return std::move(tile.canvas);
}

Canvas PaintRock(Tile tile, const Ramp& greys) {
    // Where noise crosses its mean there runs a line, and lines of two sizes split the rock.
    const auto crackAt = [&](Point at, int patches, float width) {
        // Noise of 0.5 is the line itself, so distance is measured in noise, not in units: a crack
        // is wider where the noise changes slowly.
        const float fromLine = std::abs(tile.Patches(at, patches, 4) - 0.5f);
        return 1 - SmoothStep(0, 1, fromLine / width);
    };
    tile.Cover([&](Point at) {
        const float block = tile.Patches(at, 3) + 0.5f * (tile.Patches(at, 13, 3) - 0.5f);
        // The finer cracks have 0.6 of the strength, and the maximum keeps crossings from adding
        // up.
        const float crack = std::max(crackAt(at, 5, 0.035f), 0.6f * crackAt(at, 11, 0.05f));
        // The lower lip of a crack catches the light.
        const float lip = crackAt(at - Point{2.5f, 3.5f}, 5, 0.03f) * (1 - crack);
        // Darkening comes first, and the lip, already weakened by the crack, lightens what is
        // left.
        return Lighter(Darker(Sample(greys, block), 0.45f * crack), 0.12f * lip);
    });
    return std::move(tile.canvas);
}

// Lays `courses` rows of slabs over a ground of joint colour. `courses` must be at least 1, as it
// divides the side of the tile.
Canvas PaintPaving(Tile tile, int courses) {
    const Ramp stones = {Hex(0x8f8c80), Hex(0xa39e8e), Hex(0xb3aa96), Hex(0xb9a68a)};
    const float side = Tile::kSide / static_cast<float>(courses);
    const float joint = side * 0.035f;
    tile.canvas.Cover(Hex(0x6c6a4e));
    for (int course = 0; course < courses; ++course) {
        const float top = static_cast<float>(course) * side;
        const float start = tile.random.Value() * side;
        const float end = start + Tile::kSide;
        for (float left = start; left < end;) {
            float right = left + side * tile.random.Range(0.8f, 1.5f);
            // Takes in a rest that is too short for a slab of its own, and cuts a slab that would
            // pass the end. The course is then exactly one tile long, so its two ends meet when
            // repeated.
            right = end - right < side * 0.6f ? end : right;
            const Box slab{left + joint, top + joint, right - joint, top + side - joint};
            const Colour colour = Sample(stones, tile.random.Value());
            tile.Draw(Rectangle(slab, side * 0.14f),
                      {.fill = Vertical({Lighter(colour, 0.08f), Darker(colour, 0.05f)}),
                       .bevel = joint});
            left = right;
        }
    }
    // Tints the finished stones, so it follows the loop; where the noise is 0.45 or less the alpha
    // is 0.
    tile.Cover([&](Point at) {
        return Hex(0x5f6648).WithAlpha(0.5f * std::max(0.0f, tile.Patches(at, 6, 4) - 0.45f));
    });
    return std::move(tile.canvas);
}

Canvas PaintNoise(Tile tile) {
    tile.Cover([&](Point at) {
        // The three patch counts differ, so the channels do not show the same pattern although
        // they share a seed.
        return Colour{tile.Patches(at, 5, 4), tile.Patches(at, 7), tile.Patches(at, 23, 2)};
    });
    return std::move(tile.canvas);
}

Canvas PaintBlob(Tile tile) {
    tile.Cover([](Point at) {
        // Maps the tile to -1..1 both ways, so the shape is round and fits any number of pixels.
        const float radius = std::hypot(2 * at.x / Tile::kSide - 1, 2 * at.y / Tile::kSide - 1);
        const float weight = SmoothStep(1, 0, InverseLerp(0.35f, 0.97f, radius));
        return Colour{weight, weight, weight};
    });
    return std::move(tile.canvas);
}

}  // namespace Orvessa::Keepwright::Content::Paint
