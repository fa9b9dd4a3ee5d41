/*
 * Paints the large pictures: the logo, the loading cover, the maps on silk and the banners for the
 * result of a match. Each painter builds a canvas from back to front and returns it, and two
 * tables at the end hand the painters out as recipes to be run later. The maps share helpers for
 * silk, hills, rivers and the border, and draw their variation from generators with fixed seeds,
 * so adding or moving a random draw changes what is drawn after it. The backdrop is painted once
 * and kept for the two pictures that use it. The softening of the sides is also used by the halls.
 */
#include "content/generator/interface/emblems.hpp"
#include "content/generator/interface/scenery/backdrop.hpp"
#include "content/generator/interface/scenery/nature.hpp"
#include "content/generator/interface/tables.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// ---- The logo, the start scene's backdrop, and the maps on silk

/// The name on a lacquered board, before a bronze drum and two banners.
Canvas Logo() {
    // In units the canvas is 660 by 356, so x = 330 is the middle, about which everything here is
    // mirrored.
    Canvas canvas(990, 534, 1.5f);
    const Point drum{330, 150};
    const Emblem bronze = Medallion(Hex(0x6e1d18)) +
                          Emblem{{Motif::DrumFace().Scaled(0.84f, kMiddle), {.fill = GoldLeaf()}}};
    Emblem banner = Emblems::Banner().Turned(24).Placed(1.55f, {522, 134});
    // Mirroring keeps the original and adds its reflection, so the banner at x = 522 gains a twin
    // at 138. It has to follow the placing, since the axis is given in the units of the canvas.
    for (Emblem::Layer& layer : banner.layers) {
        layer.shape = layer.shape.Mirrored(drum.x);
    }
    banner.DrawOn(canvas);
    bronze.Placed(2.9f, drum).DrawOn(canvas);

    // Half of the board, drawn to x = 340. That is 10 past the mirror axis, so the halves overlap
    // and leave no seam.
    const Shape board = Area(
                            "M340 186 H72 Q50 186 47 206 Q26 208 25 232 Q20 244 8 250 "
                            "Q20 256 25 268 Q26 292 47 294 Q50 314 72 314 H340 Z")
                            .Mirrored(330);
    // The two factors differ because the board is far wider than high: they leave a gold rim of
    // about 9 at the ends and 8 above and below. With 0.972 in both directions the rim would be
    // less than 2 at the top.
    const Shape face = board.Mapped([](Point at) {
        const Point middle{330, 250};
        return middle + (at - middle) * Point{0.972f, 0.88f};
    });
    canvas.Draw(board, {.fill = GoldLeaf(), .outline = 3, .bevel = 4, .shadow = 8});
    canvas.Draw(face, {.fill = Grained(Vertical({Hex(0xa82b23), Hex(0x561210)}), 0.1f, {120, 3}),
                       .outline = 1.5f,
                       .bevel = -6});
    canvas.Draw(Lettering("Keepwright", {72, 204, 588, 304}),
                {.fill = Vertical({Hex(0xfffbe0), Hex(0xffe28c), Hex(0xeab040), Hex(0xc07c28)}),
                 .outline = 3,
                 .outlineColour = Hex(0x2c0a08),
                 .bevel = 2.5f,
                 .shadow = 5});
    // Covers the lower edge of the board at 314 and ends exactly at the foot of the canvas, 323 +
    // 33 = 356.
    Emblem{{Motif::Lotus(), Gold()}}.Placed(0.66f, {330, 323}).DrawOn(canvas);
    return canvas;
}

/// Dark enough for cream text to be read on it.
Canvas Silk(int width, int height) {
    Canvas canvas(width, height);
    const Brush dye = Radial({Hex(0x94784e), Hex(0x8a6e46), Hex(0x70563a)});
    // Two grains, one within the other: broad, faint patches first, then fine threads much longer
    // than they are thick.
    canvas.Cover(Grained(Grained(dye, 0.07f, {130, 90}), 0.04f, {24, 1.5f}));
    return canvas;
}

/// A few peaks in ink wash, fading into mist at their foot.
void DrawInkHills(Canvas& canvas, Point foot, float size, Random& random) {
    std::vector<Scenery::Peak> peaks;
    for (const float x : {-0.75f, 0.0f, 0.7f}) {
        // The middle peak keeps its full height and its neighbours get 0.62 of theirs. For a size
        // of 100 that is 90 to 140 against about 56 to 87.
        const float height = size * random.Range(0.9f, 1.4f) * (x == 0 ? 1 : 0.62f);
        peaks.push_back({foot.x + x * size, height, size * random.Range(0.3f, 0.42f)});
    }
    const Colour ink = Hex(0x26302a);
    // Ends at zero opacity, so that the hills have no hard edge at their foot.
    const Ramp wash = {ink.WithAlpha(0.72f), ink.WithAlpha(0.36f), ink.WithAlpha(0.08f),
                       ink.WithAlpha(0)};
    canvas.Fill(Scenery::KarstRange(peaks, {foot.x - size * 2, 0, foot.x + size * 2, foot.y}),
                Vertical(wash));
}

void DrawRiver(Canvas& canvas, std::string_view course, float width) {
    canvas.Draw(Line(course, width + 5), {.fill = kInk.WithAlpha(0.25f), .softness = 3});
    canvas.Fill(Line(course, width), Grained(Hex(0x5a7670), 0.14f, {22, 3}));
}

void DrawMapBorder(Canvas& canvas) {
    const Box frame = canvas.Frame();
    canvas.Fill(Rectangle(frame.Inset(10)).Stroked(3) + Rectangle(frame.Inset(17)).Stroked(1),
                kInk.WithAlpha(0.45f));
}

Canvas SilkMap() {
    Canvas canvas = Silk(1280, 720);
    Random random(5);
    canvas.Fill(Motif::DrumFace().Fitted({380, 100, 900, 620}), kInk.WithAlpha(0.07f));
    // The smaller river starts at (880, 584), on the course of the larger one. The larger is drawn
    // second and covers that start, so the two seem to join.
    DrawRiver(canvas, "M880 584 C960 460 1120 470 1300 330", 13);
    DrawRiver(canvas, "M-20 380 C200 330 220 560 480 600 C760 640 900 520 1300 620", 26);
    for (const Point& foot : {Point{130, 230},
                              {330, 190},
                              {220, 330},
                              {960, 200},
                              {1150, 250},
                              {1060, 380},
                              {130, 660}}) {
        DrawInkHills(canvas, foot, random.Range(80.0f, 115.0f), random);
    }
    for (const Point& fort : {Point{330, 420}, {1090, 520}, {760, 660}, {640, 70}}) {
        // The door reaches 1 below the wall, so the cut leaves no line at the bottom. The fort is
        // shrunk about the middle of its square, and the move then brings that middle to its
        // place.
        canvas.Fill((Motif::Roof() + Rectangle({24, 50, 76, 74}) - Rectangle({43, 56, 57, 75}))
                        .Scaled(0.44f, kMiddle)
                        .Moved(fort - kMiddle),
                    Hex(0x5c1c16).WithAlpha(0.7f));
    }
    DrawMapBorder(canvas);
    // Comes after the border, so the upright lines of the border fade almost to nothing and mainly
    // the upper and lower ones remain.
    return WithSoftSides(canvas);
}

/// One side of a clan war, at half size: a road that swings past the twenty places of the towns.
Canvas WarLand() {
    // The road's x for each place, repeated every four places: left, middle, right, middle.
    constexpr std::array kSwing{270.0f, 480.0f, 690.0f, 480.0f};
    constexpr int kPlaces = 20;
    Canvas canvas = Silk(960, 2160);
    Random random(3);
    DrawRiver(canvas,
              "M930 -20 C860 200 980 380 910 600 C850 820 980 1000 915 1220 "
              "C860 1440 980 1620 910 1840 C870 1980 940 2080 920 2180",
              30);
    // Steps of 186 are two places of 93, half a swing of the road.
    for (float y = 250; y < 2160; y += 186) {
        // Tells where the road is near the second group of hills, which then goes to the other
        // side. For y = 250 the quotient is 1, the road is at the right at about y = 400, and the
        // hills go to x = 250.
        const bool roadIsLeft = static_cast<int>(y / 186) % 2 == 0;
        DrawInkHills(canvas, {random.Range(60.0f, 110.0f), y}, random.Range(52.0f, 70.0f), random);
        DrawInkHills(canvas, {roadIsLeft ? 740.0f : 250.0f, y + 150}, 50, random);
    }
    Polyline road;
    for (int place = 0; place < kPlaces; ++place) {
        // The places run from y = 190 to 1957.
        road.emplace_back(kSwing[place % kSwing.size()], 190 + 93 * place);
    }
    const Style earth{.fill = Hex(0xc9ae7a).WithAlpha(0.75f), .softness = 2};
    // Road and places are joined into one shape before painting. The colour is translucent, so
    // painting them one by one would darken each overlap.
    Shape trodden = Line(road, 13);
    for (const Point& place : road) {
        trodden += Ellipse(place, {68, 33});
    }
    canvas.Draw(trodden, earth);
    return canvas;
}

/// A plank bridge over a river that runs downward.
void DrawBridge(Canvas& canvas, Point middle) {
    // The deck is 72 long, and the river of the guild map is 38 wide, so it rests on both banks.
    const Box deck{middle.x - 36, middle.y - 9, middle.x + 36, middle.y + 9};
    canvas.Draw(Rectangle(deck, 3),
                {.fill = Grained(Vertical({Hex(0xb08454), Hex(0x6e4a2c)}), 0.4f, {4, 20}),
                 .outline = 1.5f,
                 .bevel = 2,
                 .shadow = 5});
}

/// Two guilds' lands, with a river between them.
Canvas WarMap() {
    Canvas canvas = Silk(750, 962);
    Random random(8);
    canvas.Cover(kPaper.WithAlpha(0.2f));
    canvas.Cover(
        Horizontal({kIndigo.WithAlpha(0.25f), kPaper.WithAlpha(0), kLacquer.WithAlpha(0.25f)}));
    const Style road{.fill = Hex(0xe2c890).WithAlpha(0.5f), .softness = 3};
    // The roads run 20 past both sides of the map, so that their ends are out of sight.
    for (const float y : {160.0f, 480.0f, 800.0f}) {
        const Polyline way{{-20, y + 46}, {190, y - 16}, {375, y}, {560, y + 20}, {770, y - 36}};
        canvas.Draw(Line(way, 12), road);
    }
    canvas.Draw(Line({{190, -20}, {215, 300}, {180, 620}, {205, 990}}, 9) +
                    Line({{560, -20}, {535, 300}, {575, 620}, {550, 990}}, 9),
                road);
    // Drawn over the roads, which it interrupts. The bridges come next and close the gaps, and
    // their x follows the bends of the river: 362, 375 and 384.
    DrawRiver(canvas, "M375 -20 C320 180 430 300 375 480 C320 660 430 800 375 990", 38);
    for (const Point middle : {Point{362, 160}, {375, 480}, {384, 800}}) {
        DrawBridge(canvas, middle);
    }
    for (float y = 190; y < 962; y += 150) {
        for (const float x : {110.0f, 640.0f}) {
            DrawInkHills(canvas, {x + random.Range(-50.0f, 50.0f), y}, 62, random);
        }
    }
    for (int grove = 0; grove < 44; ++grove) {
        const float left = grove % 2 == 0 ? 225 : 425;  // between a road and the river
        // The groves alternate between the two banks and step down by 21.5, the last one at about
        // 946 of 962. Only their distance from the road is random.
        const Point at{left + random.Range(0.0f, 105.0f), 22.0f + 21.5f * grove};
        const Colour leaves = Mix(Hex(0x3c5430), Hex(0x6c6a34), random.Value());
        canvas.Fill(Scenery::Foliage(at, Point{15, 8} * random.Range(0.7f, 1.3f), 3.5f, random),
                    Vertical({leaves.WithAlpha(0.7f), leaves.WithAlpha(0.35f)}));
    }
    DrawMapBorder(canvas);
    return canvas;
}

/// Two pictures show it, and it is the slowest of all.
Canvas SharedBackdrop() {
    // A static local is set up on the first call, and other threads that arrive meanwhile wait for
    // it. Callers get a canvas by value, so the logo can be placed on one without touching the one
    // kept here.
    static const Canvas backdrop = Scenery::Backdrop();
    return backdrop;
}

/// The start scene's picture again, so that the cover comes over it without a jump.
Canvas LoadingCover() {
    // 840 by 453, which keeps the proportions of the logo's 990 by 534, and centred on x = 960.
    constexpr Box kLogoPlace{540, 70, 1380, 523};
    Canvas canvas = SharedBackdrop();
    canvas.Place(Logo(), kLogoPlace);
    return canvas;
}

// ---- A won, a drawn and a lost match. They have no words, so serve every language

constexpr int kPixels = 520;

Emblem Ribbon(Colour colour, const Shape& stars, const Style& starStyle) {
    // The tails are darker and come first, and the band covers their inner ends from 15 to 22, so
    // they appear folded behind it. The third layer takes whatever sign the caller passes, not
    // just stars.
    return {{Area("M2 70 H22 V88 H2 L9 79 Z").Mirrored(50), Enamel(Darker(colour, 0.3f))},
            {Area("M15 66 Q50 74 85 66 V84 Q50 92 15 84 Z"), Enamel(colour)},
            {stars, starStyle}};
}

Emblem Win() {
    const Shape stars = Star({50, 79}, 5, 10, 4.5f) + Star({30, 78}, 5, 7, 3.2f).Mirrored(50);
    // The rays reach 46 from their centre, past the plate with its half-width of 36, so their
    // points show round it.
    return Emblem{{Star({50, 46}, 20, 46, 33), {.fill = GoldLeaf()}}} +
           Medallion(kLacquer).Placed(0.72f, {50, 46}) +
           Emblem{{Motif::Cup(), Gold()}}.Placed(0.46f, {50, 45}) + Ribbon(kLacquer, stars, Gold());
}

Emblem Draw() {
    return Medallion(kIndigo).Placed(0.72f, {50, 46}) + Emblems::Scales().Placed(0.48f, {50, 44}) +
           Ribbon(kIndigo, Line("M42 76 H58 M42 83 H58", 3), Steel());
}

Emblem Loss() {
    constexpr Colour kAsh = Hex(0x5a5058);
    // The crack runs from above the shield to below it, from 0 to 100, so the cut goes right
    // through and parts it in two.
    const Shape broken = Motif::Shield() - Line("M56 0 L44 32 L58 50 L44 70 L52 100", 6);
    return Medallion(kAsh).Placed(0.72f, {50, 46}) +
           Emblem{{broken, Steel()}}.Placed(0.48f, {50, 45}) +
           Ribbon(kAsh, Motif::Cross().Fitted({44, 73, 56, 85}), Enamel(kLacquer));
}

}  // namespace

Canvas WithSoftSides(const Canvas& picture) {
    // The fade takes 150 of every 1920 of the width: 112.5 pixels for a hall 1440 wide and 100 for
    // a map of 1280.
    const float reach = static_cast<float>(picture.Width()) * 150 / 1920;
    // Made without a scale, so that places on it are whole pixels of the picture, even if that was
    // drawn in other units.
    Canvas soft(picture.Width(), picture.Height());
    soft.Cover(Brush([&](Point at, const Box& bounds) {
        const Colour colour = picture.Pixel(static_cast<int>(at.x), static_cast<int>(at.y));
        const float inside = std::min(at.x, bounds.right - at.x) / reach;
        // Multiplies the opacity already there, so clear parts stay clear. The factor is 0 at a
        // side, 0.5 halfway through the fade and 1 from its end inward. The top and bottom edges
        // are left as they are.
        return colour.WithAlpha(colour.a * SmoothStep(0, 1, inside));
    }));
    return soft;
}

SpriteRecipes Pictures() {
    return {
        {"Start/backdrop", SharedBackdrop}, {"ZARN_World3D/ZARN_LOADING_TEMP_AI_ART", LoadingCover},
        {"Clan/war_land", WarLand},         {"ZARN_BRAND/zarn_logo", Logo},
        {"ZARN_UI3/ui3_silk_map", SilkMap}, {"ZARN/zarn_gwar_map", WarMap},
    };
}

SpriteRecipes ResultBanners() {
    // The lambda keeps the function's address by value, as the recipe outlives this call, and the
    // emblem is composed only when it is painted.
    const auto banner = [](const std::string& name, Emblem (*emblem)()) {
        return SpriteRecipe{.path = "ZARN_BF/result_" + name,
                            .paint = [emblem] { return emblem().Painted(kPixels); },
                            .border = {}};
    };
    return {banner("win", Win), banner("draw", Draw), banner("lose", Loss)};
}

}  // namespace Orvessa::Keepwright::Content::Paint
