/*
 * Turns formulas, shapes and other painters into painters of one square cell, and lays cells out
 * as an atlas. A painter makes a finished canvas for a size in pixels, so painters can be nested:
 * Resized and Layered, for example, pass the size on and rework the result. Formulas go through
 * FromColours and its fading margin. Painting waits until a painter is called, so what it needs is
 * copied or moved into it.
 */
#include "content/generator/effects/cells.hpp"

#include "content/generator/kit/paint/brush.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// A soft light round a shape, which fades outward. Most figures are drawn half transparent, over
/// grass: only this keeps them readable.
void DrawHalo(Canvas& canvas, const Shape& shape, Colour colour) {
    constexpr float kReach = 2.5f;
    Shape grown = shape;
    // Walks the shape it was given, since adding to a list under its own loop would break the
    // loop. A stroke 5 units wider reaches 2.5 further on both sides, and the softness then blurs
    // that band.
    for (Shape::Piece piece : shape.pieces) {
        if (!piece.cut) {
            piece.strokeWidth += 2 * kReach;
            grown.pieces.push_back(std::move(piece));
        }
    }
    canvas.Draw(grown, {.fill = colour.WithAlpha(0.6f), .softness = kReach});
}

/// The cells in rows from the top left.
SpriteRecipe Rows(std::string_view name, std::vector<CellPainter> cells, int across,
                  int cellPixels) {
    return {.path = "ZARN_BENCH/" + std::string(name), .paint = [=, cells = std::move(cells)] {
                Canvas atlas(across * cellPixels, across * cellPixels);
                for (std::size_t i = 0; i < cells.size(); ++i) {
                    // An empty painter would throw if it were called. Its place stays free, and
                    // the cells after it keep theirs.
                    if (!cells[i]) {
                        continue;
                    }
                    // With three cells of 128 pixels across, cell 4 lands in column 1 of row 1, at
                    // (128, 128). The atlas is square, so it has room for across * across cells.
                    const Point corner =
                        Point(i % across, i / across) * static_cast<float>(cellPixels);
                    atlas.Place(cells[i](cellPixels),
                                {corner.x, corner.y, corner.x + cellPixels, corner.y + cellPixels});
                }
                return atlas;
            }};
}

}  // namespace

/// Paints every pixel of a cell, which is 100 units wide.
void PaintOver(Canvas& canvas, const std::function<Colour(int x, int y, Point at)>& colourAt) {
    // The cell is square, so its width gives the scale for both directions. At 128 pixels that is
    // 1.28, and an at.x of 50.4 falls in pixel 64.
    const float scale = canvas.Width() / 100.0f;
    canvas.Cover(Brush([&](Point at, const Box&) {
        return colourAt(static_cast<int>(at.x * scale), static_cast<int>(at.y * scale), at);
    }));
}

CellPainter FromColours(const std::function<Colour(Point at)>& colourAt) {
    return [colourAt](int pixels) {
        return FromFormula(pixels, [&](Point at) {
            // Nothing may touch the cell's edge, or its neighbour would show there.
            const float inside = Edge(0.98f, 0.85f, std::max(std::abs(at.x), std::abs(at.y)));
            const Colour colour = colourAt(at);
            // A formula may add up to an alpha above 1. Unclamped, that would outweigh the fade:
            // 1.5 * 0.6 would still be 0.9.
            return colour.WithAlpha(glm::clamp(colour.a, 0.0f, 1.0f) * inside);
        });
    };
}

CellPainter Lit(LightMotif motif, Colour colour, Colour hot) {
    // The wrapping picks the other overload. Handing motif on as it is would choose this one
    // again, without end.
    return Lit(std::function(motif), colour, hot);
}

CellPainter Lit(const std::function<float(Point at)>& motif, Colour colour, Colour hot) {
    return FromColours([=](Point at) {
        const float light = std::min(motif(at), 1.0f);
        // The cube keeps the hot colour to the core: a light of 0.5 mixes in about 0.09 of it, a
        // light of 1 mixes in 0.75.
        return Mix(colour, hot, 0.75f * light * light * light).WithAlpha(light);
    });
}

CellPainter Stain(LightMotif motif, Colour colour) {
    return FromColours([=](Point at) {
        const float grain = 0.15f * Noise(6.0f * at, {.seed = 5});
        return Darker(colour, 0.15f + grain).WithAlpha(std::min(motif(at), 1.0f) * colour.a);
    });
}

CellPainter Cloud(Colour colour, int seed) {
    return FromColours([=](Point at) {
        const Colour puff = Puff(at, 0.35f, 2, seed);
        return Colour{puff.r * colour.r, puff.g * colour.g, puff.b * colour.b, puff.a * colour.a};
    });
}

CellPainter Blaze() {
    return FromColours([](Point at) {
        const float tongues = Noise(2.4f * at - Point(0, 0.6f), {.seed = 13});
        return Fire(1.15f - 1.45f * glm::length(at) + 0.5f * tongues);
    });
}

CellPainter Molten(LightMotif motif) {
    return FromColours([motif](Point at) {
        const float light = std::min(motif(at), 1.0f);
        const float grain = 0.12f * Noise(7.0f * at, {.seed = 15});
        const Colour crust = Darker(Hex(0x3a241a), 0.1f + grain);
        // At a light of 0.25 the crust is solid and still unbroken; from 0.55 on, fire has
        // replaced it.
        return Mix(crust, Fire(0.3f + 0.6f * light + grain), Edge(0.3f, 0.55f, light))
            .WithAlpha(Edge(0.04f, 0.22f, light));
    });
}

CellPainter Figure(std::vector<Coloured> layers, float bevel) {
    return [layers = std::move(layers), bevel](int pixels) {
        Canvas canvas = Canvas::ForMotif(pixels);
        for (const Coloured& layer : layers) {
            // The halo also lies under the shape, where a layer that is partly clear would let it
            // show through.
            if (layer.colour.a == 1) {
                DrawHalo(canvas, layer.shape, Lighter(layer.colour, 0.7f));
            }
            canvas.Draw(layer.shape, {.fill = Vertical({Lighter(layer.colour, 0.35f), layer.colour,
                                                        Darker(layer.colour, 0.25f)}),
                                      .bevel = bevel,
                                      .softness = 0.8f});
        }
        return canvas;
    };
}

CellPainter Glowing(const Shape& shape, Colour colour) {
    return Glowing(shape, colour, colour);
}

CellPainter Glowing(const Shape& shape, Colour colour, Colour halo) {
    return [=](int pixels) {
        Canvas canvas = Canvas::ForMotif(pixels);
        DrawHalo(canvas, shape, halo);
        canvas.Draw(shape, {.fill = Vertical({Lighter(colour, 0.6f), colour}), .softness = 0.6f});
        return canvas;
    };
}

CellPainter Resized(CellPainter painter, float factor) {
    return [painter = std::move(painter), factor](int pixels) {
        Canvas canvas = Canvas::ForMotif(pixels);
        // A factor of 0.8 leaves a margin of 10 units. Above 1 the margin is negative, and the
        // picture reaches past the cell.
        const float margin = 50 * (1 - factor);
        canvas.Place(painter(pixels), {margin, margin, 100 - margin, 100 - margin});
        return canvas;
    };
}

CellPainter TurnedAbout(CellPainter painter) {
    return [painter = std::move(painter)](int pixels) {
        // Needs a canvas of its own, since pixels are read from the far side: at 128 pixels,
        // column 0 takes column 127.
        const Canvas picture = painter(pixels);
        Canvas canvas = Canvas::ForMotif(pixels);
        PaintOver(canvas, [&](int x, int y, Point) { return picture.Pixel(pixels - 1 - x, y); });
        return canvas;
    };
}

CellPainter FadingBelow(CellPainter painter, float height) {
    return [painter = std::move(painter), height](int pixels) {
        const Canvas picture = painter(pixels);
        Canvas canvas = Canvas::ForMotif(pixels);
        PaintOver(canvas, [&](int x, int y, Point at) {
            const Colour colour = picture.Pixel(x, y);
            // Whole down to height and gone at 97, just above the lower edge, so height has to be
            // less than 97.
            return colour.WithAlpha(colour.a * Edge(97, height, at.y));
        });
        return canvas;
    };
}

CellPainter Layered(std::vector<CellPainter> painters) {
    return [painters = std::move(painters)](int pixels) {
        Canvas canvas = Canvas::ForMotif(pixels);
        for (const CellPainter& painter : painters) {
            canvas.Place(painter(pixels), {0, 0, 100, 100});
        }
        return canvas;
    };
}

SpriteRecipe Atlas(std::string_view name, std::vector<CellPainter> cells) {
    // Nine cells of 128 pixels, like the four of 192 in LargeAtlas, fill 384 pixels a side.
    return Rows(name, std::move(cells), /*across=*/3, /*cellPixels=*/128);
}

SpriteRecipe LargeAtlas(std::string_view name, std::vector<CellPainter> cells) {
    return Rows(name, std::move(cells), /*across=*/2, /*cellPixels=*/192);
}

}  // namespace Orvessa::Keepwright::Content::Paint
