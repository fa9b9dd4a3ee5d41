// The atlases of the sect of monks; see `skill_atlases.cpp`.
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/outlines.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/sects/skill_motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kGilt = Hex(0xffb43c);
constexpr Colour kPale = Hex(0xffe8b0);
constexpr Colour kDeepGilt = Hex(0xff8c1c);  // it stays golden when it is added to green
constexpr Colour kDust = Hex(0xd8c4a0);
constexpr Colour kStone = Hex(0xa08c70);

/// Letters of a prayer, between two pairs of rings.
Shape Runes() {
    // The signs lie between 30 and 44 from the middle, inside the gap that the rings leave from 28
    // to 45.5. Lines added here must stay in that range.
    const Shape sign =
        Line("M 46 6.5 H 54 M 50 6.5 V 16 M 45.5 11 H 54.5 M 47 16.5 L 44 19.5 M 53 16.5 L 56 19.5",
             1.2f);
    const Shape other =
        Line("M 46.5 7 V 18 M 53.5 7 V 18 M 46.5 12.5 H 53.5 M 50 7 V 12.5 M 48 19 H 52", 1.2f);
    // Eight copies stand 45 degrees apart. The second letter is first turned by half of that, so
    // the two alternate as sixteen signs.
    return Ring(kMiddle, 47.5f, 1) + Ring(kMiddle, 45.5f, 0.6f) + Ring(kMiddle, 28, 1) +
           Ring(kMiddle, 26, 0.6f) + sign.Around(kMiddle, 8) +
           other.Turned(22.5f, kMiddle).Around(kMiddle, 8);
}

Shape PrayerSign() {
    return Stroke("M 20 25 Q 50 20 80 25", 8) + Stroke("M 50 8 Q 47 50 50 92", 10) +
           Stroke("M 28 46 Q 50 42 73 46", 7) + Stroke("M 49 56 Q 40 76 18 88", 9) +
           Stroke("M 51 56 Q 62 76 84 86", 10);
}

/// The wheel of the law, with a lotus leaf on each spoke.
Shape WheelSeal() {
    // The parts follow one another outwards: the hub's ring at 8, a spoke from 8 to 20, then the
    // leaf from 20 to 38. The small studs sit at 43.5, between the two outer rings, and are turned
    // by 22.5 degrees to fall between the spokes.
    const Shape leaf = Area("M 50 30 Q 44 20 50 12 Q 56 20 50 30 Z").Stroked(1.1f);
    return Ring(kMiddle, 46, 1.4f) + Ring(kMiddle, 41, 0.8f) +
           Line("M 50 42 V 30", 1.6f).Around(kMiddle, 8) + leaf.Around(kMiddle, 8) +
           Ring(kMiddle, 8, 1.4f) + Circle(kMiddle, 3) +
           Circle({50, 6.5f}, 1.3f).Turned(22.5f, kMiddle).Around(kMiddle, 8) +
           Ring(kMiddle, 24, 0.7f);
}

/// With thicker lines, for what shows faintly.
Shape Bolder(const Shape& lines, float times) {
    // The mapping leaves each point where it is; only the factor for the thickness matters.
    return lines.Mapped([](Point at) { return at; }, times);
}

// The beads sit on the ring of radius 36, some 10 apart and 9.2 across, which leaves a narrow gap.
// As 22 is even, one of them lands at the very bottom, just where the larger bead covers it and
// the top of the tassel.
CellPainter PrayerBeads() {
    const Shape tassel = Tapered("M 50 88 L 50 97", 2, 5);
    return Layered({Ghost(Ring(kMiddle, 36, 7), kGilt, {.body = 0, .halo = 0.9f}),
                    Carved({{Ring(kMiddle, 36, 1), kGilt, 1},
                            {tassel, Hex(0xe05a30), 2},
                            {Circle({50, 14}, 4.6f).Around(kMiddle, 22), Hex(0xf0a848), 4.6f, 1},
                            {Circle({50, 86}, 6.5f), kPale, 6, 1}})});
}

/// A dragon's head within rings of scales.
CellPainter DragonSeal() {
    // The scales stand with their feet at about 37 from the middle, just outside the inner ring at
    // 36.5. The corners of the head's box are only 34 away, so the head stays clear of that ring.
    const Shape scale = Area("M 46.5 13 Q 50 2 53.5 13 Q 50 10 46.5 13 Z").Stroked(0.9f);
    return Layered(
        {Inscribed(Ring(kMiddle, 47, 1.2f) + Ring(kMiddle, 36.5f, 0.9f) + scale.Around(kMiddle, 24),
                   kGilt),
         Ghost(DragonHead().Fitted({25, 27, 75, 73}), kGilt,
               {.body = 0.7f, .rim = 3.5f, .halo = 0.7f})});
}

/// The head of a lion of light, with its mane blown back. It is faint: it shines through another,
/// which is solid.
CellPainter LionFace() {
    // Shared by the back mane and the face, while the front mane takes the full colour.
    constexpr Colour kFaint = kGilt.WithAlpha(0.4f);
    const Shape lock = Area("M 40 22 Q 44 0 62 2 Q 53 10 58 24 Z");
    const Shape eyes = Area("M 26 44 Q 34 36 45 48 Q 35 52 26 44 Z").Mirrored(50);
    const Shape maw = Area("M 34 64 Q 50 56 66 64 Q 68 86 50 88 Q 32 86 34 64 Z");
    // Added back after the maw has been cut out of the face. As they lie mostly within the maw,
    // adding them before the cut would lose them.
    const Shape fangs = Area("M 37 63 L 44 61.5 L 41 76 Z").Mirrored(50) +
                        Area("M 42 87 L 46 87 L 43.5 79 Z").Mirrored(50);
    const Shape brow = Line("M 24 36 Q 36 28 47 41", 2.4f).Mirrored(50) +
                       Line("M 32 56 Q 28 70 36 82", 1.8f).Mirrored(50);
    const Shape nose = Area("M 42 52 H 58 L 50 60 Z");
    // The two manes have 17 and 15 locks, numbers without a common factor, so their gaps do not
    // line up all the way round.
    return Layered({Ghost(lock.Scaled(0.88f, {50, 52}).Around({50, 52}, 17), kFaint,
                          {.body = 0.4f, .rim = 5, .halo = 0.6f}),
                    Ghost(lock.Turned(10, {50, 52}).Scaled(0.82f, {50, 52}).Around({50, 52}, 15),
                          kGilt, {.body = 0.5f, .rim = 4, .halo = 0.2f}),
                    Ghost(Circle({50, 54}, 31) - eyes - maw - nose - brow + fangs, kFaint,
                          {.body = 0.9f, .rim = 4, .halo = 0.5f})});
}

/// Shod at both ends.
std::vector<Carving> LongStaff() {
    // The pieces are symmetrical about y = 50, so neither end is the top. Each call returns a
    // fresh list, which a caller may alter freely.
    return {{Line("M 50 6 V 94", 7), Hex(0xe87818), 3.5f, 0.9f},
            {Line("M 50 7 V 23", 10) + Line("M 50 77 V 93", 10), Hex(0xffc860), 4.5f, 1},
            {Line("M 43.5 26 H 56.5 M 43.5 74 H 56.5 M 45 47 H 55 M 45 53 H 55", 2.6f), kPale, 1.2f,
             1}};
}

CellPainter Staff() {
    return Layered({Ghost(Line("M 50 6 V 94", 10), kDeepGilt, {.body = 0, .halo = 1.6f}),
                    Carved(LongStaff())});
}

/// A staff and the shadows of its own whirl, in a fan of light.
CellPainter StaffFan() {
    // The same point as the swing's pivot, in other units: here y runs 0 to 100 downwards, there
    // -1 to 1 upwards, and 1 - 83 / 50 = -0.66. Change both together, or the staff and its light
    // turn about different points.
    constexpr Point kHand{50, 83};
    std::vector<CellPainter> layers{
        Lit(Swing{.pivot = {0, -0.66f}, .reach = 1.36f, .from = 36, .span = 130}, kDeepGilt)};
    // The shadows grow stronger towards the staff, which stands at 52 degrees: their alpha runs
    // 0.38, 0.51, 0.65 and 0.78.
    for (const float turn : {-48.0f, -22.0f, 6.0f, 32.0f}) {
        const Shape shadow = Line("M 50 76 V 20", 6).Turned(turn, kHand);
        layers.push_back(Ghost(shadow, kDeepGilt.WithAlpha(0.62f + 0.005f * turn),
                               {.body = 0.6f, .rim = 2, .halo = 0.4f}));
    }
    std::vector<Carving> staff = LongStaff();
    for (Carving& piece : staff) {
        // The order matters. Scaling about the foot keeps it at y = 94 and brings the top from 6
        // to 32.4; the move lifts the foot to 85, just below the hand; only then does the turn
        // swing the staff about the hand.
        piece.shape = piece.shape.Scaled(0.7f, {50, 94}).Moved({0, -9}).Turned(52, kHand);
    }
    layers.push_back(Carved(std::move(staff)));
    return Layered(std::move(layers));
}

/// The Plough: stars of unlike brightness on a thread of light.
float SevenStars(Point at) {
    constexpr Point kStars[] = {{-0.82f, 0.42f}, {-0.42f, 0.56f}, {-0.1f, 0.3f}, {0.2f, 0.06f},
                                {0.24f, -0.44f}, {0.74f, -0.56f}, {0.8f, -0.04f}};
    float light = 0;
    for (std::size_t i = 0; i < std::size(kStars); ++i) {
        // A larger factor makes a smaller star, since it stretches the distance: the second gets
        // about 5.0 and the third about 3.5.
        light += Lights::Star((4.2f + 0.9f * std::sin(2.0f * i)) * (at - kStars[i]));
        const Point from = kStars[i];
        // Each star is joined to the next, and the last one to the fourth (index 3). That closes
        // the bowl and leaves the first three as the handle.
        const Point way = kStars[i + 1 < std::size(kStars) ? i + 1 : 3] - from;
        light += 0.45f * Bell(ToLine(at, from, way), 0.018f);
    }
    return light;
}

/// A cut that still glows, from the left edge to the right. It is laid down again and again, a part
/// of its length apart, so its cracks join up in a braid.
Colour Groove(Point at) {
    // Depends on x alone, so the cut is one unbroken line that never doubles back.
    const float path = 0.13f * Noise({2.7f * at.x, 0.5f}, {.octaves = 4, .seed = 23});
    const float grain = Noise(6.0f * at, {.octaves = 3, .seed = 24});
    const float away = std::abs(at.y - path);
    // A narrow hot core within a wider, weaker glow. The sum can reach 1.5, hence the limit where
    // the colours are mixed.
    const float heat =
        Bell(away, 0.035f + 0.02f * grain) + 0.5f * Bell(away, 0.11f + 0.05f * grain);
    // Both ends fade out from 0.4 to 1 along x, so that overlapping lengths blend into each other.
    return Mix(Hex(0xf06410), Hex(0xfff0b0), std::min(heat, 1.0f))
        .WithAlpha(Edge(1, 0.4f, std::abs(at.x)) * Edge(0.06f, 0.6f, heat));
}

/// Loose, and of all sizes.
Colour Stones(Point at) {
    constexpr struct {
        Point middle;
        float size;
    } kStones[] = {{{-0.2f, 0.1f}, 0.42f},  {{0.5f, 0.5f}, 0.26f},    {{0.52f, -0.36f}, 0.34f},
                   {{-0.6f, 0.64f}, 0.18f}, {{-0.56f, -0.6f}, 0.24f}, {{0.06f, -0.74f}, 0.15f}};
    Colour picture = kClear;
    for (std::size_t i = 0; i < std::size(kStones); ++i) {
        // Moves and scales the place so that each stone is painted around its own middle, in units
        // of its own size.
        const Colour stone =
            StoneAt((at - kStones[i].middle) / kStones[i].size, kStone, static_cast<int>(i));
        // Where stones overlap, the more solid one wins outright and nothing is blended; on a tie
        // the earlier stone stays.
        picture = stone.a > picture.a ? stone : picture;
    }
    return picture;
}

/// Bright at its edge, as a bubble is.
float Dome(Point at) {
    // The fifth power keeps the inside faint: about 0.12 at radius 0.45, but 0.77 at 0.88, where
    // the outer fade begins.
    const float radius = glm::length(at);
    return Edge(0.95f, 0.88f, radius) * (0.1f + 0.75f * std::pow(std::min(radius / 0.9f, 1.0f), 5));
}

/// A great bell of light that stands on its mouth.
float LightBell(Point at) {
    // 0 at the mouth (y = -0.88) and 1 at the crown (y = 0.84). It is held at 0 below the mouth.
    const float height = std::max((at.y + 0.88f) / 1.72f, 0.0f);
    // The sixth power confines the flare to the foot: half the width is 0.74 at the mouth but
    // already 0.58 half-way up.
    const float mouth = 0.58f + 0.16f * std::pow(std::max(1 - height, 0.0f), 6.0f);
    // 1 on its wall
    const float out = std::pow(std::abs(at.x) / mouth, 2.6f) + std::pow(height, 3.0f);
    const float bands =
        Bell(height - 0.13f, 0.02f) + Bell(height - 0.22f, 0.02f) + Bell(height - 0.66f, 0.02f);
    const float inside = Edge(1.04f, 0.96f, out) * Edge(-0.9f, -0.86f, at.y);
    // The first part fills the bell and brightens its wall, bands and rim. The second is a glow on
    // both sides of the wall, so it must stay outside the mask `inside`.
    return inside * (0.3f + Edge(0.6f, 0.85f, out) + bands + Bell(height, 0.04f)) +
           0.35f * Bell(out - 1, 0.2f) * Edge(-0.95f, -0.8f, at.y);
}

// Fades out over the upper half and softens at the very foot, so neither end shows a hard cut.
float Pillar(Point at) {
    const float height = (at.y + 1) / 2;
    return Bell(at.x, 0.2f) * Edge(1, 0.45f, height) * Edge(0, 0.1f, height);
}

/// Streaks that run inwards.
float Pull(Point at) {
    const float radius = glm::length(at);
    // Turning the angle further with the radius bends the streaks into spirals. There must be a
    // whole number of them, here seven, or a seam would show where the angle jumps from pi to -pi.
    const float turned = AngleOf(at) + 2.5f * radius;
    return 1.1f * std::pow(0.5f + 0.5f * std::sin(7 * turned), 1.6f) * Edge(0.95f, 0.6f, radius) *
           Edge(0.1f, 0.3f, radius);
}

/// The immortals' gourd of wine, in the whirl that draws everybody to it.
CellPainter GourdInWhirl() {
    // The two bodies overlap between y = 45 and 50, which makes the waist that the sash is tied
    // around. The same shape serves the halo and the carving, so they cannot drift apart.
    const Shape gourd =
        Circle({50, 60}, 15) + Circle({50, 40}, 10) + Rectangle({46, 24, 54, 34}, 2);
    const Shape sash = Stroke("M 41 49 Q 50 53 59 49", 5) + Stroke("M 58 50 Q 68 54 66 66", 4);
    return Layered({Lit(Pull, kDeepGilt), Ghost(gourd, kDeepGilt, {.body = 0, .halo = 1.5f}),
                    Carved({{gourd, Hex(0xf07c18), 9, 0.9f},
                            {Rectangle({45, 20, 55, 27}, 2), kPale, 2, 0.6f},
                            {sash, Hex(0xff3c1c), 2, 0.3f}})});
}

/// A staff falls, strikes, and its stars fly apart.
std::vector<CellPainter> FallingStars() {
    constexpr int kFrames = 9;
    std::vector<CellPainter> frames;
    for (int frame = 0; frame < kFrames; ++frame) {
        // Divided by one less than the number of frames, so the last one reaches exactly 1.
        const float share = static_cast<float>(frame) / (kFrames - 1);
        // Each star starts in the middle and ends 42 away from it, while it shrinks from 11 to 7
        // and the whole ring turns by 50 degrees.
        const Shape stars = Star({50, 50 - 42 * share}, 5, 11 - 4 * share, 5 - 2 * share)
                                .Around(kMiddle, 7)
                                .Turned(50 * share, kMiddle);
        // The staff drops from -30 to 10 during the first half, lands in the frame with index 4
        // and stays there while it fades.
        const Shape staff = Line("M 50 4 V 96", 4)
                                .Scaled(0.8f, kMiddle)
                                .Moved({0, -30 + 40 * std::min(2 * share, 1.0f)});
        // At the end the staff and the outlines are gone, but the stars themselves keep an alpha
        // of 0.35.
        const float left = 1 - share;
        frames.push_back(Figure({{stars.Stroked(4), kGilt.WithAlpha(0.5f * left)},
                                 {stars, kPale.WithAlpha(0.35f + 0.65f * left)},
                                 {staff, kPale.WithAlpha(left)}}));
    }
    return frames;
}

/// Pressed into the earth, which is thrown up around it.
Canvas HandPrint() {
    // The hand has a negative depth, where the other carvings here have positive ones, so it sinks
    // in instead of standing out. The palm's lines are fitted to a box within the hand's own and
    // must move with it.
    const Shape hand = OpenHand().Fitted({14, 6, 86, 94});
    return Layered({Ghost(hand, Hex(0xb89c6c), {.body = 0, .halo = 1.2f, .light = Hex(0xb89c6c)}),
                    Carved({{hand, Hex(0x5c4228).WithAlpha(0.94f), -7, 0, 0.5f},
                            {PalmLines().Fitted({36, 52, 64, 84}), Hex(0x38240f), 1}})})(256);
}

}  // namespace

// Each atlas lists nine painters, and a painter's position decides its cell. To drop a picture,
// put `kUnpainted` in its place, as one atlas does; removing the entry would shift all that follow
// it.
SpriteRecipes GoldenAtlases() {
    return {
        Atlas("KC_ATLAS",
              {BellOfLight(kGilt), BellOfLight(kPale), Inscribed(Runes(), kGilt), Lit(Burst, kPale),
               Lit(Lights::Ring, kPale), Ghost(PrayerSign(), kGilt, {.body = 0.9f, .halo = 0.8f}),
               Lit(LightBell, Hex(0xff8410), kPale), LotusOfLight(kGilt), Stain(Glow, kGilt)}),
        Atlas("TLD2_ATLAS",
              {Lit(Lights::Stroke, kGilt), FromColours(Groove), LotusOfLight(kGilt), DragonSeal(),
               Lit(Dome, kGilt), Lit(Pillar, kGilt), Lit(Lights::Star, kPale),
               FromColours(CrackedGround), Stain(Glow, kGilt)}),
        Atlas("TLC_ATLAS",
              {LionFace(), Lit(Lights::Ring, kGilt), StaffSwing(LongStaff(), kDeepGilt),
               Inscribed(Runes(), kGilt), Lit(Blow, kDeepGilt), FromColours(CrackedGround),
               kUnpainted, FromColours(Stones), Stain(Glow, kGilt)}),
        Atlas("TLC2_ATLAS",
              {Staff(), FromColours(CrackedGround), Lit(SevenStars, kGilt), StaffFan(),
               Lit(Swirl, kDeepGilt), GourdInWhirl(), Lit(Needle, kPale),
               Ghost(OpenHand() - PalmLines(), kGilt, {.body = 0.7f, .rim = 4, .halo = 0.9f}),
               Inscribed(Bolder(WheelSeal(), 2), kDeepGilt)}),
        Atlas("TL21_ATLAS",
              {Lit(Lights::Stroke, kPale), Inscribed(WheelSeal(), kGilt), PrayerBeads(),
               LotusOfLight(kGilt), Lit(Lights::Star, kPale), FromColours(CrackedGround),
               Inscribed(Runes(), kGilt), Cloud(kDust), Stain(Glow, kGilt)}),
        Atlas("TT3D_ATLAS", FallingStars()),
        {.path = "ZARN_BENCH/TL_HANDPRINT", .paint = HandPrint},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
