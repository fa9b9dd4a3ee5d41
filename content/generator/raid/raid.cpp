/*
 * Paints what a raid shows over its figures, as loose sprites and as frame sets. The sprites come
 * from a table of recipes that goes to WriteSprites. The frame sets come from a list of actions:
 * for each moment asked of it, Write builds a Frame, hands it to the action's painter and gives
 * the finished canvas back to WriteFrameSet. Painters share nothing but constants, which lets the
 * actions go through ForEachInParallel together.
 */
#include "content/generator/effects/cells.hpp"
#include "content/generator/families.hpp"
#include "content/generator/kit/paint/motifs.hpp"
#include "content/generator/kit/paint/sprite.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Paint;

constexpr Point kCentre{50, 50};
constexpr Colour kBlade = Hex(0xffb43c);
constexpr Colour kFire = Hex(0xff7a20);
constexpr Colour kDust = Hex(0xb89c74);

// ---- Frame sets. Each is painted flying to the right, and turned for the directions of its sheet

/// One frame that is being painted.
struct Frame {
    Canvas canvas;
    float turn = 0;  ///< degrees, clockwise
    float age = 0;   ///< 0 at the first frame, and short of 1 at the last

    // Turns the shape about the middle before painting it. A painter that used the canvas directly
    // would look the same in every direction.
    void Draw(const Shape& shape, const Style& style) {
        canvas.Draw(shape.Turned(turn, kCentre), style);
    }
    // Stays bright for long and drops late: 0.75 at half time, and still above 0 in the last
    // frame, since age stops short of 1.
    float Fade() const { return 1 - age * age; }
};

void BladeCast(Frame& frame) {
    // Grows from radius 18 to nearly 44 and is pressed flat. Halving y and adding 25 keeps 50 at
    // 50, so the ring stays centred: 6 goes to 28, and 94 to 72.
    const Shape ring = Ring(kCentre, 18 + 26 * frame.age, 5).Mapped([](Point point) {
        return Point{point.x, 25 + point.y / 2};
    });
    frame.Draw(ring, {.fill = kBlade.WithAlpha(frame.Fade()), .softness = 2});
}

void BladeFly(Frame& frame) {
    const char* crescent = "M48 12 Q106 50 48 88";
    // This soft edge widens from 15 towards 21 under a core that stays at 6. The core has to be
    // drawn second to remain visible.
    frame.Draw(Stroke(crescent, 15 + 6 * frame.age), {.fill = kBlade, .softness = 4});
    frame.Draw(Stroke(crescent, 6), {.fill = kCream});
}

void Sparks(Frame& frame) {
    const float reach = 24 + 24 * frame.age;
    // The cream star below is 0.6 times as long, so it stays inside this one at every age.
    frame.Draw(Star(kCentre, 7, reach, 0.3f * reach),
               {.fill = kBlade.WithAlpha(frame.Fade()), .softness = 2});
    frame.Draw(Star(kCentre, 7, 0.6f * reach, 0.15f * reach),
               {.fill = kCream.WithAlpha(frame.Fade())});
}

void BoulderFly(Frame& frame) {
    const Shape stone = Area("M28 38 L46 25 L68 30 L77 52 L64 73 L39 75 L25 60 Z");
    frame.Draw(Circle(kCentre, 34), {.fill = kFire.WithAlpha(0.75f), .softness = 12});
    // One full turn over the set. As age stays short of 1, the last frame does not repeat the
    // first, and the spin can loop without a halt.
    frame.Draw(stone.Turned(360 * frame.age, kCentre),
               {.fill = Hex(0x6f675c), .outline = 3, .bevel = 6});
}

void BoulderImpact(Frame& frame) {
    // The puffs start 12 units above the middle and end near 28; seven copies around it make a
    // ring that spreads. The chips do the same from 16 to nearly 44. The fire fades in a straight
    // line and so goes sooner than the dust: at half time it has lost half its strength, and the
    // dust a quarter.
    const Shape puffs = Circle({50, 38 - 16 * frame.age}, 11 + 4 * frame.age).Around(kCentre, 7);
    frame.Draw(puffs, {.fill = kDust.WithAlpha(0.8f * frame.Fade()), .softness = 6});
    frame.Draw(Star(kCentre, 9, 32, 14), {.fill = kFire.WithAlpha(1 - frame.age), .softness = 3});
    frame.Draw(Star({50, 34 - 28 * frame.age}, 3, 4, 3).Around(kCentre, 6),
               {.fill = kWood.WithAlpha(frame.Fade())});
}

void BoltFly(Frame& frame) {
    // The shaft goes first, so that the feathers and the head cover its ends.
    frame.Draw(Line("M12 50 H78", 5), {.fill = kTimber, .outline = 2});
    frame.Draw(Area("M6 39 H20 L30 50 L20 61 H6 L14 50 Z"), {.fill = kLacquer, .outline = 2});
    frame.Draw(Area("M72 41 L96 50 L72 59 Z"), {.fill = Hex(0xe9eef2), .outline = 2});
}

struct Action {
    std::string key;
    // Has to be set, since Write calls it without a check. A plain function pointer carries no
    // state, so a painter learns what changes from its Frame alone.
    void (*paint)(Frame&) = nullptr;
    int side = 64;  ///< pixels
    int frames = 6;
    int directions = 1;
};

void Write(Output& output, const Action& action) {
    // The prefix picks the folder, and only keys without it also get their description as JSON.
    const bool isOriginal = action.key.starts_with("ORIG_");
    const auto paint = [&action](const FrameMoment& moment) {
        // Starts from a new canvas for every moment, so nothing of one frame shows in the next.
        Frame frame{
            .canvas = Canvas::ForMotif(moment.pixels), .turn = moment.turn, .age = moment.age};
        action.paint(frame);
        return frame.canvas;
    };
    const std::string description = WriteFrameSet(
        output, {.path = (isOriginal ? "ZARN_ORIG_SHEETS/" : "ZARN_REFERENCE/") + action.key,
                 .paint = paint,
                 .side = action.side,
                 .frames = action.frames,
                 .directions = action.directions});
    if (!isOriginal) {
        output.WriteText("ZARN_DRIVER/" + action.key + ".json", description);
    }
}

/// The frame sets of the blade skill, the boulder and the bolt.
void WriteRaidFrames(Output& output) {
    std::vector<Action> actions = {
        {.key = "TEMP_FX_SIEGE_METEOR_01_fly", .paint = BoulderFly, .side = 40, .frames = 8},
        {.key = "TEMP_FX_SIEGE_METEOR_01_impact", .paint = BoulderImpact, .side = 96, .frames = 8},
        {.key = "TEMP_FX_SIEGE_BOLT_01_fly",
         .paint = BoltFly,
         .side = 36,
         .frames = 1,
         .directions = 16},
        {.key = "TEMP_FX_SIEGE_BOLT_01_impact", .paint = Sparks, .side = 28},
    };
    // The server's masters name the second key, which has pixels in every profile.
    for (const std::string blade : {"TEMP_FX_DAO_01", "ORIG_FX_DAO_01"}) {
        actions.push_back({.key = blade + "_cast", .paint = BladeCast, .side = 96});
        actions.push_back({.key = blade + "_fly", .paint = BladeFly, .frames = 2, .directions = 8});
        actions.push_back({.key = blade + "_impact", .paint = Sparks});
    }
    // The list is complete by now and is only read from here on. Its keys all differ, so no two
    // actions are given the same path. Painters must not share anything that they change.
    ForEachInParallel(actions.size(), [&](std::size_t i) { Write(output, actions[i]); });
}

// ---- Loose sprites. Those of 100 pixels are one world unit wide, as the effects that size them
// expect

constexpr int kUnit = 100;
constexpr int kLarge = 320;
constexpr Colour kBlood = Hex(0xff3020);
constexpr Colour kThunder = Hex(0xffd84a);
constexpr Colour kFrost = Hex(0x8fdcff);

Canvas Soft(const Shape& shape, float softness) {
    Canvas canvas = Canvas::ForMotif(kUnit);
    canvas.Draw(shape, {.fill = kWhite, .softness = softness});
    return canvas;
}

Canvas Banner() {
    Canvas canvas = Canvas::ForMotif(kUnit);
    canvas.Draw(Motif::Banner().Fitted({8, 6, 92, 94}),
                {.fill = kLacquer, .outline = 2.5f, .outlineColour = kGold});
    return canvas;
}

/// A pale core in a halo of its colour.
void Shine(Canvas& canvas, const Shape& shape, Colour colour) {
    // Halo first, or it would cover the core.
    canvas.Draw(shape, {.fill = colour, .softness = 2.5f});
    canvas.Fill(shape, Lighter(colour, 0.55f));
}

Canvas Shining(const Shape& shape, Colour colour) {
    Canvas canvas = Canvas::ForMotif(kLarge);
    Shine(canvas, shape, colour);
    return canvas;
}

/// The ground that is about to be struck.
Canvas Seal(const Shape& motif, Colour colour) {
    Canvas canvas = Canvas::ForMotif(kLarge);
    canvas.Fill(Circle(kCentre, 47), Radial({colour.WithAlpha(0.12f), colour.WithAlpha(0.5f)}));
    Shine(canvas, Ring(kCentre, 46.5f, 1.2f) + motif, colour);
    return canvas;
}

/// They point to the right, the way that the cleave runs.
Shape Chevrons() {
    Shape row;
    // The last arrow starts at 81 and is 13 wide, so the row ends at 94, as far from the right
    // edge as it starts from the left.
    for (float x = 6; x < 90; x += 15) {
        row += Area("M0 39 H5 L13 50 L5 61 H0 L8 50 Z").Moved({x, 0});
    }
    return row;
}

Shape Petals(float reach) {
    // The reach is a height, so less is longer: 8 gives petals of 23 units, and 4 gives 27.
    return Stroke(Polyline{{50, 31}, {50, (31 + reach) / 2}, {50, reach}}, 7).Around(kCentre, 12);
}

/// White sprites that the game tints, and the coloured art of the three ultimates.
SpriteRecipes RaidMarks() {
    return {
        {"ZARN/zarn_fx_dust", [] { return Cloud(kWhite)(kUnit); }},
        {"ZARN/zarn_fx_ember", [] { return Soft(Circle(kCentre, 30), 16); }},
        {"ZARN/zarn_fx_impact", [] { return Soft(Star(kCentre, 8, 46, 13), 2); }},
        {"ZARN/zarn_fx_slash", [] { return Soft(Stroke("M34 6 Q112 50 34 94", 13), 1.5f); }},
        {"ZARN/zarn_fx_crack",
         [] {
             return Soft(Stroke("M50 52 L46 38 L54 27 L47 16 L51 4", 3.5f).Around(kCentre, 7),
                         0.5f);
         }},
        {"ZARN/zarn_fx_banner", Banner},
        {"ZARN/ULT_2_WARN", [] { return Shining(Chevrons(), kBlood); }},
        {"ZARN/ULT_2_HIT", [] { return Shining(Stroke("M4 58 Q50 26 96 58", 13), kBlood); }},
        {"ZARN/ULT_3_WARN", [] { return Seal(Motif::Bolt().Fitted({28, 28, 72, 72}), kThunder); }},
        {"ZARN/ULT_3_HIT",
         [] {
             return Shining(
                 Stroke("M58 4 L46 24 L57 32 L44 52 L50 70", 6) + Star({50, 70}, 9, 26, 7),
                 kThunder);
         }},
        {"ZARN/ULT_4_WARN", [] { return Seal(Petals(8).Stroked(0.7f), kFrost); }},
        {"ZARN/ULT_4_HIT", [] { return Shining(Petals(4) + Ring(kCentre, 19, 2), kFrost); }},
    };
}

}  // namespace

void GenerateRaid(Output& output) {
    WriteSprites(output, RaidMarks());
    WriteRaidFrames(output);
}

}  // namespace Orvessa::Keepwright::Content
