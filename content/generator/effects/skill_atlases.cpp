// The atlases of the sects' 3D effects: a table for each, of cell, motif and colour. The client's
// names for the cells are in `src/skills/<sect>/cells.hpp`.
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/outlines.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kSpirit = Hex(0x63e06a);  // the green of the staffs' inner power
constexpr Colour kEmber = Hex(0xff8a2a);
constexpr Colour kSoot = Hex(0x1c1512);
constexpr Colour kStone = Hex(0x9c948a);

/// Leaves of several greens, each with its midrib.
class Foliage {
public:
    void Add(Point centre, float size, float degrees) {
        constexpr Colour kGreens[] = {Hex(0x5c9c30), Hex(0x84bc40), Hex(0x4c8438), Hex(0xa0c850)};
        const auto placed = [&](const Shape& part) {
            return part.Scaled(size / 100, kMiddle)
                .Turned(degrees, kMiddle)
                .Moved(centre - kMiddle);
        };
        const Shape blade = Area("M 50 2 Q 82 34 66 70 Q 60 86 50 92 Q 40 86 34 70 Q 18 34 50 2 Z");
        pieces_.push_back(
            {placed(blade), kGreens[pieces_.size() / 2 % std::size(kGreens)], 4, 0.3f});
        pieces_.push_back({placed(Tapered("M 50 98 L 50 12", 5, 1)), Hex(0xc4dc80), 1, 0.2f});
    }
    /// Adds a stem, which lies over the leaves added before it and under those added after it.
    void Add(const Shape& stem) { pieces_.push_back({stem, Hex(0x6c5c2c), 1.5f, 0.2f, 0.3f}); }

    CellPainter Painted() const { return Carved(pieces_); }

private:
    std::vector<Carving> pieces_;
};

CellPainter LeafRing() {
    Foliage ring;
    for (int leaf = 0; leaf < 22; ++leaf) {
        const float turn = 360.0f * leaf / 22;
        ring.Add(Polar(kMiddle, turn, leaf % 2 == 0 ? 38 : 31), 20,
                 turn + (leaf % 2 == 0 ? 62 : 118));
    }
    return ring.Painted();
}

CellPainter LooseLeaves() {
    Foliage leaves;
    leaves.Add({28, 30}, 40, 20);
    leaves.Add({68, 26}, 32, 130);
    leaves.Add({62, 68}, 42, 250);
    leaves.Add({24, 74}, 26, 310);
    return leaves.Painted();
}

/// Glazed clay with a gilt rim.
CellPainter Bowl() {
    const Shape body = Area("M 12 40 Q 14 74 36 82 L 36 88 L 64 88 L 64 82 Q 86 74 88 40 Z");
    const Shape rim = Ellipse({50, 40}, {39, 11});
    const Shape waves =
        Line("M 18 58 Q 26 50 34 60 Q 42 68 50 60 Q 58 52 66 60 Q 74 68 82 56", 2.2f);
    return Carved({{body, Hex(0xa4683c), 12, 0.9f, 0.2f},
                   {waves, Hex(0xe8d4a0), 1, 0.4f},
                   {rim, Hex(0xe0b050), 2, 1},
                   {Ellipse({50, 41}, {35, 8.5f}), Hex(0x4c2c1c), 6, 0.3f}});
}

/// A hound of light at full stretch. It runs to the right.
CellPainter Hound() {
    Shape hound = Area(
        "M 22 48 Q 30 38 46 41 Q 60 41 68 34 Q 71 27 76 25 L 75 16 L 81 23 L 85 17 L 87 26 "
        "Q 92 28 97 32 Q 98 36 93 37 L 86 39 Q 83 50 74 54 Q 62 59 50 54 Q 42 53 36 59 Q 26 62 22 "
        "48 Z");
    for (const std::string_view leg : {"M 70 50 Q 82 60 96 58", "M 66 53 Q 74 68 90 72",
                                       "M 28 54 Q 22 66 5 72", "M 34 55 Q 32 72 15 84"}) {
        hound += Tapered(leg, 9, 2.4f);
    }
    const Shape tail = Stroke("M 27 48 Q 16 44 12 34 Q 9 28 1 28", 7);
    return Ghost(hound + tail, Hex(0x40c858),
                 {.body = 0.6f, .rim = 3, .halo = 0.6f, .light = Hex(0xd0ffc0)});
}

/// Rocks that have broken out of the ground, over a heap of earth. The game shows them half
/// transparent over grass, so they are harsher, and redder, than they shall look.
Colour RaisedEarth(Point at) {
    constexpr struct {
        Point middle, size;
        int seed;
    } kRocks[] = {{{0.06f, 0.12f}, {0.42f, 0.92f}, 1},
                  {{-0.36f, -0.28f}, {0.38f, 0.66f}, 4},
                  {{0.42f, -0.34f}, {0.36f, 0.58f}, 6},
                  {{0.02f, -0.62f}, {0.4f, 0.36f}, 3}};
    const float grain = Noise(6.0f * at, {.octaves = 4, .seed = 51});
    const float heap =
        -0.78f + 0.14f * Noise({4 * at.x, 2}, {.octaves = 3, .seed = 5}) - 0.25f * at.x * at.x;
    Colour picture = kClear;
    for (const auto& rock : kRocks) {
        const Colour stone = StoneAt((at - rock.middle) / rock.size, kStone, rock.seed);
        picture = stone.a >= 0.5f || picture.a == 0 ? stone : picture;
    }
    if (const float earth = Edge(0, 0.06f, heap - at.y); earth > 0.5f || picture.a == 0) {
        picture = Darker(kStone, 0.4f - 0.6f * grain).WithAlpha(earth);
    }
    const float light = glm::clamp(1.9f * (picture.r - 0.32f), 0.0f, 1.0f);
    const Ramp harsh{Hex(0x2c0410), Hex(0xa83c30), Hex(0xf08c70), Hex(0xffe0d8)};
    return Sample(harsh, light).WithAlpha(picture.a * Edge(-0.97f, -0.9f, at.y));
}

/// Thorny vines plaited into a ring.
CellPainter Vines() {
    Foliage vines;
    for (const float phase : {0.0f, 180.0f}) {
        Polyline strand;
        for (int step = 0; step <= 72; ++step) {
            const float turn = 5.0f * step;
            strand.push_back(
                Polar(kMiddle, turn, 36 + 5 * std::sin(glm::radians(6 * turn + phase))));
        }
        vines.Add(Line(std::move(strand), 2));
    }
    for (int leaf = 0; leaf < 18; ++leaf) {
        const float turn = 20.0f * leaf;
        vines.Add(Polar(kMiddle, turn, leaf % 2 == 0 ? 43 : 30), 14,
                  turn + (leaf % 2 == 0 ? 30 : 210));
    }
    return vines.Painted();
}

/// The hand comes up, strikes towards one side, and bursts into light.
std::vector<CellPainter> PalmFrames(bool toTheRight) {
    constexpr int kFrames = 9;
    std::vector<CellPainter> frames;
    for (int frame = 0; frame < kFrames; ++frame) {
        const float share = static_cast<float>(frame) / (kFrames - 1);
        const float late = share * share * share;
        // Two frames may show at once: they differ in little but their colour.
        const float lean = 10 * share * (toTheRight ? 1 : -1);
        const Shape hand = OpenHand() - PalmLines();
        const Shape struck =
            (toTheRight ? hand : hand.Flipped(50)).Scaled(0.4f, kMiddle).Turned(lean, {50, 80});
        frames.push_back(Ghost(struck, Mix(Hex(0x18c850), Hex(0xffa010), late),
                               {.body = 0.75f,
                                .rim = 2.4f,
                                .halo = 0.8f,
                                .frays = 0.3f,
                                .light = Mix(Hex(0xc8ffb8), Hex(0xfff4c0), late)}));
    }
    return frames;
}

/// A splintered board.
CellPainter Splinter() {
    return Carved(
        {{Area("M 8 60 L 16 55 L 12 51 L 78 27 L 86 30 L 84 35 L 94 37 L 88 42 L 24 70 L 16 68 Z"),
          kTimber, 4, 0.2f, 0.6f},
         {Line("M 22 62 L 80 38 M 30 56 L 70 40", 0.9f), Darker(kTimber, 0.5f), 1}});
}

/// A burnt hollow with a pale rim of thrown-up earth.
Colour Hollow(Point at) {
    const float radius = glm::length(at) * (1 + 0.12f * Noise(4.0f * at, {.seed = 3}));
    const Colour earth = Mix(Hex(0x2a1d14), Hex(0x9a8058), Edge(0.4f, 0.72f, radius));
    return earth.WithAlpha(Edge(0.95f, 0.7f, radius));
}

}  // namespace

SpriteRecipes SkillAtlases() {
    return {
        // Voz Eved
        Atlas("CBC_ATLAS",
              {Lit(Lights::Stroke, kSpirit), Lit(ThreeArcs, kSpirit), Lit(Ring, kSpirit),
               LooseLeaves(), Lit(Star, kWhite), Stain(Cracks, kSoot), Lit(Thrust, kSpirit),
               Lit(Burst, kEmber), Lit(Glow, kSpirit)}),
        Atlas("CBC2_ATLAS", {Bowl(), Lit(Burst, kGold), LeafRing(), FromColours(RaisedEarth),
                             Lit(Lights::Stroke, kSpirit), Hound(), Vines(), Cloud(Hex(0xe0c8a0)),
                             Lit(Glow, kSpirit)}),
        Atlas("CBP_R_ATLAS", PalmFrames(/*toTheRight=*/true)),
        Atlas("CBP_L_ATLAS", PalmFrames(/*toTheRight=*/false)),

        Atlas("CB_HANGLONG_ATLAS",
              {Blaze(), Lit(Ring, kEmber), Lit(Star, kEmber), Cloud(Hex(0xc8b4a0)),
               Cloud(Hex(0xb8a490), /*seed=*/31), Stain(Blot, kSoot),
               Ghost(OpenHand() - PalmLines(), kEmber, {.body = 0.8f, .rim = 4, .halo = 1}),
               Lit(Arc, kEmber), Lit(Glow, kEmber)}),

        // What blows leave on the ground and on buildings
        Atlas("WR_ATLAS",
              {Stain(Cracks, kSoot), Stain(Blot, Hex(0x4a3a2c)), Stain(Blot, kSoot),
               Stain(Blot, Hex(0x3a5a78).WithAlpha(0.6f)), Lit(Swirl, Hex(0xbfe6ff)),
               Stain(Blot, Hex(0x5c9a2c)), Splinter(), Stone(kStone, 2), Cloud(Hex(0xd8c4a4))}),
        {.path = "ZARN_BENCH/TL_CRATER", .paint = [] { return FromFormula(128, Hollow); }},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
