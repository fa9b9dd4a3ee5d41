// A view of each stronghold, for the head of its card.
#include <fmt/format.h>

#include "content/generator/interface/scenery/nature.hpp"
#include "content/generator/interface/scenery/village.hpp"
#include "content/generator/interface/tables.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Scenery;

// Twice the card's size, in which the village's buildings are drawn.
constexpr float kWidth = 1120;
constexpr float kHeight = 400;
// Hills end and most buildings stand at or near this line; the 28 units below it are foreground.
constexpr float kGround = 372;
constexpr float kScale = 0.5f;
constexpr Colour kShade = Hex(0x1e1820);

struct View {
    Colour sky;
    Colour haze;
    Colour hills;
    float peakHeight = 220;
    // Has to be set, because `Painted` calls it without a test.
    void (*draw)(Canvas&) = nullptr;
};

void DrawLand(Canvas& canvas, const View& view) {
    canvas.Cover(Vertical({view.sky, view.haze, Lighter(view.haze, 0.3f)}));
    canvas.Glow({230, 130}, {260, 200}, Lighter(view.haze, 0.5f).WithAlpha(0.7f));
    // The range ends 20 units outside the picture on both sides, which keeps its upright side
    // edges out of sight.
    const Box extent{-20, 0, kWidth + 20, kGround};
    const float high = view.peakHeight;
    constexpr Point kStreaks{12, 50};
    canvas.Draw(
        KarstRange({{300, high * 0.8f, 80}, {520, high * 0.6f, 90}, {830, high, 80}}, extent),
        {.fill = Grained(Mix(view.hills, view.haze, 0.6f), 0.15f, kStreaks), .bevel = 3});
    // The nearer range is low in the middle and high at the sides, framing the stronghold. With a
    // `peakHeight` of 330 its right peak is 396 high, more than the 372 above `kGround`, so the
    // top of the picture cuts it off.
    canvas.Draw(
        KarstRange({{60, high * 1.1f, 110}, {720, high * 0.5f, 80}, {1060, high * 1.2f, 120}},
                   extent),
        {.fill = Grained(Vertical({view.hills, Mix(view.hills, view.haze, 0.35f)}), 0.3f, kStreaks),
         .bevel = 6});
    canvas.Fill(Rectangle({0, kGround - 4, kWidth, kHeight}), Darker(view.hills, 0.5f));
}

void DrawStakes(Canvas& canvas, float from, float to, float pitch) {
    // A generator of its own with a fixed seed keeps the stakes independent of whatever was
    // painted before.
    Random random(3);
    // A stake is 14 wide at the foot, so a pitch of 17 makes a palisade with gaps of 3, and a
    // pitch of 64 leaves single stakes.
    for (float x = from; x < to; x += pitch) {
        const Point top{x + random.Range(-5.0f, 5.0f), kGround - random.Range(34.0f, 56.0f)};
        canvas.Fill(
            Polygon(
                {{x - 7, kHeight}, top + Point{-7, 16}, top, top + Point{7, 16}, {x + 7, kHeight}}),
            Vertical({Hex(0xa87848), kShade}));
    }
}

void DrawTower(Canvas& canvas, float x) {
    const Shape frame =
        Line("M-34 0 L-22 -190 M34 0 L22 -190 M-32 -20 L26 -120 M32 -20 L-26 -120", 7) +
        Rectangle({-38, -152, 38, -122}) + Area("M-58 -184 L0 -224 L58 -184 Z") +
        Line("M0 -220 V-278", 4);
    canvas.Fill(frame.Moved({x, kGround}), Hex(0x3a2620));
    canvas.Fill(Area("M0 -278 L58 -260 L0 -242 Z").Moved({x, kGround}), Hex(0xd83a28));
}

void DrawCamp(Canvas& canvas) {
    DrawHouse(canvas, {190, kGround - 10}, 1.9f);
    DrawHouse(canvas, {900, kGround - 10}, 2.2f);
    DrawStakes(canvas, 0, kWidth, 17);
}

void BanditCamp(Canvas& canvas) {
    // One generator serves all four crowns, so their clumps fall differently.
    Random random(5);
    for (const Point crown : {Point{40, 210}, Point{380, 310}, Point{730, 300}, Point{1070, 200}}) {
        canvas.Fill(Foliage(crown, {130, 110}, 14, random),
                    Vertical({Hex(0x4f8a3c), Hex(0x1c3a26)}));
    }
    DrawCamp(canvas);
}

void BorderPost(Canvas& canvas) {
    DrawTower(canvas, 130);
    DrawTower(canvas, 990);
    DrawStakes(canvas, 0, kWidth, 17);
}

void FireCamp(Canvas& canvas) {
    for (const float x : {70.0f, 300.0f, 790.0f, 1040.0f}) {
        canvas.Glow({x, 300}, {190, 190}, Hex(0xff7020).WithAlpha(0.7f));
        canvas.Fill(Motif::Flame().Fitted({x - 80, 170, x + 80, kGround}),
                    Vertical({Hex(0xff5a20), Hex(0xffe070)}));
    }
    // The houses and the stakes come after the flames, to stand in front of them.
    DrawCamp(canvas);
}

void RiverCamp(Canvas& canvas) {
    DrawTower(canvas, 1000);
    // The water begins 50 above the ground and so covers the feet of the tower, which must be
    // painted first.
    canvas.Fill(Rectangle({0, kGround - 50, kWidth, kHeight}),
                Vertical({Hex(0xa8dce8), Hex(0x2a6a98)}));
    // Scaled at the origin and then moved, so that the scale does not shift the boat's place.
    canvas.Fill(Sampan({0, 0}).Scaled(1.7f).Moved({180, kGround - 42}), kShade);
    DrawStakes(canvas, 20, kWidth, 64);
}

void ThunderPass(Canvas& canvas) {
    const Shape bolt = Line("M230 0 L190 80 L236 96 L180 220 M900 0 L930 70 L886 100 L920 190", 6);
    canvas.Draw(bolt, {.fill = Hex(0xb8a8ff), .softness = 22, .adds = true});
    canvas.Fill(bolt, kWhite);
    // The wall runs from 560 - 600 = -40 to 560 + 700 = 1260, past both sides of the picture, and
    // the foot lies 20 below its bottom edge.
    DrawCitadel(canvas, {560, kHeight + 20}, /*leftWall=*/600);
}

void SpiralCitadel(Canvas& canvas) {
    DrawCitadel(canvas, {200, kGround});
    DrawCitadel(canvas, {920, kGround});
}

// The position in this table gives the number in the sprite's path, so inserting a view renumbers
// those after it.
constexpr View kViews[] = {
    {Hex(0x58a8c8), Hex(0xe0eec0), Hex(0x3f7a58), 220, BanditCamp},
    {Hex(0x6a90c0), Hex(0xffdca0), Hex(0x8a7a58), 200, BorderPost},
    {Hex(0x501828), Hex(0xf07838), Hex(0x4a2028), 250, FireCamp},
    {Hex(0x3f80c0), Hex(0xd0f0f8), Hex(0x3a7080), 230, RiverCamp},
    {Hex(0x2a2458), Hex(0x9a90d0), Hex(0x2c2c50), 330, ThunderPass},
    {Hex(0x8a4a70), Hex(0xffc870), Hex(0x8c5664), 170, SpiralCitadel},
};

Canvas Painted(const View& view) {
    Canvas canvas(static_cast<int>(kWidth * kScale), static_cast<int>(kHeight * kScale), kScale);
    DrawLand(canvas, view);
    view.draw(canvas);
    return canvas;
}

}  // namespace

SpriteRecipes Strongholds() {
    SpriteRecipes recipes;
    // `view` has to be a reference: the recipe keeps it beyond the loop, and the elements of
    // `kViews` last as long as the program.
    for (const View& view : kViews) {
        recipes.push_back({.path = fmt::format("ZARN_STAGE/STAGE_{}", recipes.size() + 1),
                           .paint = [&view] { return Painted(view); },
                           .border = {}});
    }
    return recipes;
}

}  // namespace Orvessa::Keepwright::Content::Paint
