// The frame sets of the skills' older form. The game adds their light to what lies behind.
#include "content/generator/effects/cells.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/sprite.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// Draws each frame set from small functions that give light or colour at a point for a given age.
// Shining and InColours wrap such a function into a Painter, which turns each point into the
// missile's own axes and fills a canvas. SkillSheets pairs these painters with a key, size, frame
// count and lift, and WriteSkillSheets renders the table in parallel. The painters keep no state
// between frames, so frames and sheets can be drawn in any order.
constexpr Colour kGuard = Hex(0xffc040);
constexpr Colour kSteel = Hex(0xa8d0ff);
constexpr Colour kVenom = Hex(0x58d838);
constexpr Colour kFrost = Hex(0x60b8ff);
constexpr Colour kSeal = Hex(0x50d8e8);

/// How strongly the light shines at a point of -1..1, with y upward. What flies, flies to the
/// right.
using LightAt = float (*)(Point at, float age);

/// A circle on the ground, as the view sees it.
Point OnGround(Point at) {
    // Doubling y makes a circle look half as high as it is wide: (0, 0.5) counts as distance 1,
    // just like (1, 0).
    return at * Point(1, 2);
}

// Gives 0 to 1. The spokes must be a whole number, or a seam shows where the angle wraps. From age
// 0 to 1 the pattern moves on by one spoke, 45 degrees for 8 spokes, and so looks the same again.
float Turning(Point at, int spokes, float age) {
    return 0.5f + 0.5f * std::cos(spokes * AngleOf(at) - 2 * glm::pi<float>() * age);
}

// ---- Those that last. Their last frame leads back to their first.

/// A ring round the feet, from which light rises.
float GuardAura(Point at, float age) {
    constexpr int kLoop = 4;
    const Point ground = OnGround(at) / 0.7f;
    const float ring =
        Bell(glm::length(ground) - 1, 0.07f) * (0.55f + 0.45f * Turning(ground, 8, age));
    // Age 1 shifts the noise by kLoop, exactly its period, which closes the loop. Change the two
    // only together. Subtracting the age makes the streaks climb.
    const float streaks =
        Noise({7 * at.x, 1.5f * at.y - kLoop * age}, {.period = kLoop, .seed = 51});
    // Negative noise is cut off so that it can't darken the ring.
    const float rising = std::max(streaks, 0.0f) * Edge(0.7f, 0.5f, std::abs(at.x)) *
                         Edge(-0.2f, 0.05f, at.y) * Edge(0.85f, 0.1f, at.y);
    return ring + 0.2f * Edge(1, 0.3f, glm::length(ground)) + 0.8f * rising;
}

/// A bell of light over the whole body, over whose scales a gleam runs upward.
float GuardBell(Point at, float age) {
    const Point shell = at / Point(0.6f, 0.9f);
    const float radius = glm::length(shell);
    const float row = std::floor(7 * shell.y);
    // Every row is shifted by half a scale against the one below, like bricks. Each cell then has
    // its own coordinates from -1 to 1; fract keeps this right for negative points too.
    const Point scale = 2.0f * glm::fract(7.0f * shell + Point(0.5f * row, 0)) - 1.0f;
    // The circle's centre lies 0.4 below the middle of the cell, so mainly its upper arc shows, as
    // the rounded top of a scale.
    const float rim = Bell(glm::length(scale + Point(0, 0.4f)) - 0.9f, 0.13f);
    // The sine is zero wherever age - 0.5 * y is whole. The gleam at y = 0 reaches y = 1 at age
    // 0.5 and y = 2 at age 1, when the next one has come up from -2 to 0.
    const float gleam = Bell(std::sin(glm::pi<float>() * (age - 0.5f * at.y)), 0.3f);
    const float inside = Edge(1, 0.85f, radius);
    // Multiplying by the radius leaves the middle faint, so that the bell looks hollow.
    return 0.8f * Bell(radius - 0.94f, 0.045f) +
           inside * radius * (0.2f + rim * (0.25f + 0.6f * gleam));
}

/// Three stars that circle over the head.
float StunStars(Point at, float age) {
    constexpr int kStars = 3;
    float light = 0.25f * Bell(glm::length(OnGround(at)) - 0.6f, 0.05f);
    for (int star = 0; star < kStars; ++star) {
        // In one loop a star goes only a third of the way round, to where its neighbour began. As
        // the stars are alike, the loop closes without a full circle.
        const float around = 2 * glm::pi<float>() * (star + age) / kStars;
        const Point centre(0.6f * std::cos(around), 0.3f * std::sin(around));
        light += Lights::Star((at - centre) * 4.5f);
    }
    return light;
}

// ---- Missiles

float Blade(Point at, float age) {
    const float flicker = 0.8f + 0.2f * std::cos(2 * glm::pi<float>() * age);
    return 1.3f * Lights::Arc(1.35f * at - Point(0.35f, 0)) +
           0.5f * flicker * Lights::Threads(at + Point(0.3f, 0));
}

float IceSword(Point at, float age) {
    // The mist drifts to the left, back along the sword, by one noise period per loop.
    const float mist =
        0.5f + 0.5f * Noise({4 * at.x + 4 * age, 6 * at.y}, {.period = 4, .seed = 52});
    return 1.4f * Lights::Needle(at * Point(1, 0.8f)) +
           0.5f * mist * Bell(at.y, 0.2f) * Edge(-1, -0.3f, at.x) * Edge(0.6f, 0, at.x);
}

/// Thin, since three of them fly side by side.
float FlyingSword(Point at, float age) {
    const float gleam = 0.6f + 0.4f * Bell(std::sin(glm::pi<float>() * (age - 0.5f * at.x)), 0.3f);
    const float blade = Bell(at.y, 0.022f) * Edge(0.95f, 0.75f, at.x) * Edge(-0.35f, -0.3f, at.x);
    const float hilt = Bell(at.y, 0.014f) * Edge(-0.3f, -0.35f, at.x) * Edge(-0.6f, -0.55f, at.x);
    const float guard = Bell(at.x + 0.33f, 0.02f) * Edge(0.09f, 0.06f, std::abs(at.y));
    const float wake = 0.25f * Bell(at.y, 0.03f) * Edge(-0.95f, -0.4f, at.x) * Edge(0, -0.4f, at.x);
    return gleam * blade + 0.7f * hilt + 0.8f * guard + wake;
}

// ---- Hits

float Flash(Point at, float age) {
    // The root makes the burst grow fast and then slow down: 0.3 at the start, 0.6 at age 0.25 and
    // 0.9 at the end.
    const float grown = 0.3f + 0.6f * std::sqrt(age);
    return (Lights::Burst(at / grown) + 0.7f * Bell(glm::length(at) - grown, 0.04f)) *
           Edge(1, 0.3f, age);
}

/// Two cuts that cross.
float Cuts(Point at, float age) {
    const float drawn = 0.3f + 0.7f * Edge(0, 0.3f, age);
    const auto cut = [&](Point along) {
        // The directions passed in have length 1 (0.8 and 0.6), so the two dot products are true
        // distances across and along the cut. The added 0.01 keeps the width above zero at age 1.
        const Point across(-along.y, along.x);
        return Bell(glm::dot(at, across), 0.05f * (1 - age) + 0.01f) *
               Edge(0.95f * drawn, 0.5f * drawn, std::abs(glm::dot(at, along)));
    };
    return (cut({0.8f, 0.6f}) + cut({0.8f, -0.6f})) * Edge(1, 0.4f, age) + 0.6f * Flash(at, age);
}

float FrostSpikes(Point at, float age) {
    // The fourth power narrows the spikes: a half becomes about 0.06. The fixed age of 0 keeps
    // them from turning as they grow.
    const float spikes = std::pow(Turning(at, 9, 0), 4.0f);
    // At age 1 a spike reaches 0.95, and the gaps between spikes about 0.33.
    const float reach = (0.3f + 0.65f * std::sqrt(age)) * (0.35f + 0.65f * spikes);
    return 1.2f * Edge(reach, 0.2f * reach, glm::length(at)) * Edge(1, 0.35f, age);
}

/// How far below the middle of its frame the seal lies, so that the pillars have room.
constexpr float kSealBelow = 0.35f;

/// A seal on the ground, out of which four pillars of light rise.
float FourPillars(Point at, float age) {
    const Point ground = OnGround(at + Point(0, kSealBelow)) / 0.85f;
    const float turn = 0.8f * age;
    const Point turned(ground.x * std::cos(turn) - ground.y * std::sin(turn),
                       ground.x * std::sin(turn) + ground.y * std::cos(turn));
    float light = 0.9f * Lights::Ring(turned) + 0.3f * Lights::Swirl(turned);
    const float height = 0.1f + Edge(0.1f, 0.5f, age);
    // The feet are in picture coordinates, set round the seal's middle at y = -kSealBelow, and
    // don't turn with the seal. If kSealBelow changes, they must move too.
    for (const Point foot :
         {Point(-0.6f, -0.35f), Point(0.6f, -0.35f), Point(0, -0.63f), Point(0, -0.07f)}) {
        const Point from = at - foot;
        light += 0.8f * Bell(from.x, 0.05f) * Edge(-0.03f, 0.02f, from.y) *
                 Edge(height, 0.3f * height, from.y);
    }
    return light * Edge(0, 0.1f, age) * Edge(1, 0.6f, age);
}

/// A cloud of poison that bursts and hangs in the air.
Colour VenomCloud(Point at, float age) {
    const Colour puff = Puff(at / (0.45f + 0.5f * std::sqrt(age)), age, 2.2f, 53);
    // The faster age ends the flash at 0.625 of the cloud's life, leaving the poison to hang
    // alone.
    const float flash = Flash(at, 1.6f * age);
    // The puff lends only its opacity and its green channel, as brightness; the hue comes from
    // kVenom. The flash can exceed 1, hence the limit on the alpha.
    return Mix(Darker(kVenom, 0.35f), kWhite, 0.5f * flash)
        .WithAlpha(std::max(puff.a * puff.g * Edge(1, 0.4f, age), std::min(flash, 1.0f)));
}

Colour Explosion(Point at, float age) {
    const float radius = glm::length(at) / (0.4f + 0.5f * std::sqrt(age));
    const float tongues = Noise(3.0f * at - Point(0, 2 * age), {.seed = 54});
    // Heat falls outward and with age: without tongues the centre goes from 1.3 to 0.6, while the
    // rim at radius 1 starts at 0.1.
    const Colour fire = Fire(1.3f - 1.2f * radius + 0.6f * tongues - 0.7f * age);
    return fire.WithAlpha(fire.a * Edge(1, 0.5f, age));
}

using ColourAt = std::function<Colour(Point, float age)>;

/// The head of a dragon before a tail of fire.
ColourAt FieryDragon() {
    // The head is painted once, when the painter is made, and each point afterwards only reads
    // from it.
    return [head = DragonParts().front().paint()](Point at, float age) {
        constexpr int kLoop = 4;
        constexpr float kWidth = 1.15f;
        constexpr float kLeft = -0.25f;
        const float flames =
            Noise({2 * at.x + kLoop * age, 4 * at.y}, {.period = kLoop, .seed = 55});
        const float tail = Bell(at.y, 0.08f + 0.15f * (at.x + 1)) * (0.9f + flames) *
                           Edge(-0.95f, -0.2f, at.x) * Edge(0.5f, 0, at.x);

        const float scale = head.Width() / kWidth;
        // The head spans x from -0.25 to 0.9. Its rows count downward while y points up, hence the
        // minus.
        const Point pixel((at.x - kLeft) * scale, 0.5f * head.Height() - at.y * scale);
        const bool isInside =
            pixel.x >= 0 && pixel.x < head.Width() && pixel.y >= 0 && pixel.y < head.Height();
        const Colour grey = isInside ? head.Pixel(pixel.x, pixel.y) : kClear;
        // The red channel of the head serves as heat, from 0.15 to 0.85, and its alpha decides
        // where it covers the tail.
        return Mix(Fire(tail), Fire(0.15f + 0.7f * grey.r).WithAlpha(1), grey.a);
    };
}

using Painter = std::function<Canvas(const FrameMoment&)>;

/// The place in the picture of something that flies to the right, and never on its back.
Point InFlight(Point at, float turn) {
    const Point ahead(std::cos(glm::radians(turn)), -std::sin(glm::radians(turn)));
    // At 180 degrees the picture is mirrored instead of turned upside down. The small margin
    // matters at 90 degrees, where rounding can leave the cosine just below zero and would flip
    // the picture by chance.
    const Point above = Point(-ahead.y, ahead.x) * (ahead.x < -0.01f ? -1.0f : 1.0f);
    return {glm::dot(at, ahead), glm::dot(at, above)};
}

Painter Shining(LightAt light, Colour colour) {
    return [=](const FrameMoment& moment) {
        // This inner function borrows the moment, so it may be used only during the call; the
        // outer one holds copies and can outlive Shining.
        const auto lightAt = [&](Point at) { return light(InFlight(at, moment.turn), moment.age); };
        return Lit(lightAt, colour)(moment.pixels);
    };
}

Painter InColours(const ColourAt& colourAt) {
    return [=](const FrameMoment& moment) {
        return FromColours([&](Point at) {
            return colourAt(InFlight(at, moment.turn), moment.age);
        })(moment.pixels);
    };
}

/// The game puts missiles and hits at the feet, and they belong at the chest.
constexpr int kChest = 60;
constexpr int kSealSide = 300;

// The defaults suit an effect that stays in place and looks the same from all sides.
struct SkillSheet {
    std::string_view key;
    Painter paint;
    int side = 200;
    int frames = 10;
    int directions = 1;
    int lift = 0;
};

std::vector<SkillSheet> SkillSheets() {
    const auto missile = [](std::string_view key, Painter paint) {
        return SkillSheet{.key = key,
                          .paint = std::move(paint),
                          .side = 180,
                          .frames = 4,
                          .directions = 8,
                          .lift = kChest};
    };
    const auto hit = [](std::string_view key, Painter paint) {
        return SkillSheet{.key = key, .paint = std::move(paint), .side = 220, .lift = kChest};
    };
    // The seal's lift is 0.35 of half its side, 52 pixels after rounding down, which makes up for
    // drawing it below the middle.
    return {
        {.key = "25_aura", .paint = Shining(GuardAura, kGuard)},
        {.key = "1201_state", .paint = Shining(GuardBell, kGuard), .side = 260},
        {.key = "STATE_stun", .paint = Shining(StunStars, kGuard), .side = 100, .frames = 12},
        missile("27_fly", Shining(Blade, kSteel)),
        hit("27_impact", Shining(Cuts, kSteel)),
        missile("128_fly", InColours(FieryDragon())),
        hit("128_impact", InColours(Explosion)),
        hit("86_impact", InColours(VenomCloud)),
        missile("111_fly", Shining(IceSword, kFrost)),
        hit("111_impact", Shining(FrostSpikes, kFrost)),
        missile("171_fly", Shining(FlyingSword, kSteel)),
        hit("171_impact", Shining(Cuts, kGuard)),
        {.key = "99_impact",
         .paint = Shining(FourPillars, kSeal),
         .side = kSealSide,
         .frames = 12,
         .lift = static_cast<int>(kSealBelow * kSealSide / 2)},
    };
}

}  // namespace

void WriteSkillSheets(Output& output) {
    const std::vector<SkillSheet> sheets = SkillSheets();
    // The workers share the table and only read it. Keys must differ, since each one names the
    // path its sheet is written to.
    ForEachInParallel(sheets.size(), [&](std::size_t i) {
        const SkillSheet& sheet = sheets[i];
        WriteFrameSet(output, {.path = "ZARN_REFERENCE/TEMP_FX_SRC_" + std::string(sheet.key),
                               .paint = sheet.paint,
                               .side = sheet.side,
                               .frames = sheet.frames,
                               .directions = sheet.directions,
                               .pixelsPerUnit = 150,
                               .lift = sheet.lift});
    });
}

}  // namespace Orvessa::Keepwright::Content::Paint
