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
constexpr Colour kBlaze = Hex(0xff6c14);  // it stays orange when it is added to green
constexpr Colour kSoot = Hex(0x1c1512);
constexpr Colour kStone = Hex(0x9c948a);

/// Leaves of several greens, each with its midrib.
class Foliage {
public:
    explicit Foliage(bool autumnal = false) : autumnal_(autumnal) {}

    void Add(Point centre, float size, float degrees) {
        constexpr Colour kGreens[] = {Hex(0x5c9c30), Hex(0x84bc40), Hex(0x4c8438), Hex(0xa0c850)};
        constexpr Colour kGolds[] = {Hex(0xff7018), Hex(0xffa030), Hex(0xf04c14), Hex(0xffc040)};
        const auto placed = [&](const Shape& part) {
            return part.Scaled(size / 100, kMiddle)
                .Turned(degrees, kMiddle)
                .Moved(centre - kMiddle);
        };
        const Shape blade = Area("M 50 2 Q 82 34 66 70 Q 60 86 50 92 Q 40 86 34 70 Q 18 34 50 2 Z");
        const std::size_t kind = pieces_.size() / 2 % std::size(kGreens);
        pieces_.push_back({placed(blade), autumnal_ ? kGolds[kind] : kGreens[kind], 4, 0.3f});
        pieces_.push_back({placed(Tapered("M 50 98 L 50 12", 5, 1)),
                           autumnal_ ? Hex(0xffe8b0) : Hex(0xc4dc80), 1, 0.2f});
    }
    /// Adds a stem, which lies over the leaves added before it and under those added after it.
    void Add(const Shape& stem) {
        pieces_.push_back({stem, autumnal_ ? Hex(0xff8c28) : Hex(0x6c5c2c), 1.5f, 0.2f, 0.3f});
    }

    CellPainter Painted() const { return Carved(pieces_); }

private:
    bool autumnal_;  ///< golden, for those that are added to green grass
    std::vector<Carving> pieces_;
};

CellPainter LeafRing() {
    Foliage ring(/*autumnal=*/true);
    for (int leaf = 0; leaf < 22; ++leaf) {
        const float turn = 360.0f * leaf / 22;
        ring.Add(Polar(kMiddle, turn, leaf % 2 == 0 ? 37 : 29), 25,
                 turn + (leaf % 2 == 0 ? 62 : 118));
    }
    return Layered(
        {Ghost(Ring(kMiddle, 34, 20), kBlaze, {.body = 0.5f, .halo = 0.8f}), ring.Painted()});
}

CellPainter LooseLeaves() {
    Foliage leaves;
    leaves.Add({28, 30}, 40, 20);
    leaves.Add({68, 26}, 32, 130);
    leaves.Add({62, 68}, 42, 250);
    leaves.Add({24, 74}, 26, 310);
    return leaves.Painted();
}

/// Glazed clay with a gilt rim, and a heap of rice in it. It glows, or it would be clear: it is
/// added to what lies behind it.
CellPainter Bowl() {
    const Shape body = Area("M 6 42 Q 9 78 34 86 L 34 93 L 66 93 L 66 86 Q 91 78 94 42 Z");
    const Shape rice = Area("M 14 42 Q 22 14 50 12 Q 78 14 86 42 Z");
    const Shape waves =
        Line("M 16 60 Q 25 50 34 62 Q 42 72 50 62 Q 58 52 66 62 Q 75 72 84 60", 3.4f);
    return Layered({Ghost(body + rice, Hex(0xff6c10), {.body = 0, .halo = 1.2f}),
                    Carved({{rice, Hex(0xb8a888), 7, 0.2f, 0.5f},
                            {body, Hex(0xd84c08), 12, 0.7f},
                            {waves, Hex(0xffe0a0), 1, 0.4f},
                            {Line("M 7 42 Q 50 54 93 42", 6), Hex(0xffc850), 3, 1}})});
}

/// The bowl's pieces fly out of a blaze.
CellPainter BrokenBowl() {
    const Shape shard = Area("M 42 20 Q 50 14 60 19 L 56 34 L 47 31 Z");
    const Shape rim = Line("M 42 20 Q 50 14 60 19", 3);
    Shape shards, rims;
    for (int piece = 0; piece < 7; ++piece) {
        const float turn = 360.0f * piece / 7;
        const Point outward{0, piece % 2 == 0 ? -6.0f : 3.0f};
        shards += shard.Moved(outward).Turned(turn, kMiddle);
        rims += rim.Moved(outward).Turned(turn, kMiddle);
    }
    return Layered({Lit(Blow, kBlaze),
                    Carved({{shards, Hex(0xe85408), 4, 0.7f}, {rims, Hex(0xffd070), 1, 1}})});
}

/// A joint of bamboo after the other.
std::vector<Carving> BambooStaff() {
    return {{Line("M 50 8 V 92", 12), Hex(0xf0ffe0), 5, 0.8f},
            {Line("M 42 24 H 58 M 42 41 H 58 M 42 58 H 58 M 42 75 H 58", 3.4f), Hex(0xf4ffd0), 1.6f,
             0.8f}};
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
    return Ghost(hound + tail, Hex(0xff6c14),
                 {.body = 0.95f, .rim = 3, .halo = 0.9f, .light = Hex(0xfff0b0)});
}

/// Earth thrown up into a low rampart with stones in it. Whoever stands behind it is seen from the
/// knees up.
CellPainter EarthWall() {
    const Shape earth = Area(
        "M 1 97 Q 3 76 9 69 L 17 71 L 24 62 L 35 65 L 43 58 L 54 62 L 63 57 L 72 65 L 82 62 "
        "L 90 71 Q 97 77 99 97 Z");
    const Shape crest = Area(
        "M 9 69 L 17 71 L 24 62 L 35 65 L 43 58 L 54 62 L 63 57 L 72 65 L 82 62 L 90 71 L 80 70 "
        "L 71 73 L 62 66 L 53 71 L 42 67 L 34 74 L 25 71 L 16 78 Z");
    const Shape stones = Area(
        "M 20 82 L 28 78 L 34 84 L 29 90 L 21 89 Z M 47 80 L 57 77 L 62 84 L 54 89 L 46 87 Z "
        "M 73 80 L 80 77 L 86 83 L 80 89 L 73 87 Z");
    return FadingBelow(Carved({{earth, Hex(0x8a5a30), 6, 0, 0.8f},
                               {crest, Hex(0xc89858), 3, 0, 0.6f},
                               {stones, Hex(0xb0a490), 3, 0.2f, 0.6f}}),
                       88);
}

/// Thorny vines plaited into a ring.
CellPainter Vines() {
    Foliage vines(/*autumnal=*/true);
    for (const float phase : {0.0f, 180.0f}) {
        Polyline strand;
        for (int step = 0; step <= 72; ++step) {
            const float turn = 5.0f * step;
            strand.push_back(
                Polar(kMiddle, turn, 36 + 5 * std::sin(glm::radians(6 * turn + phase))));
        }
        vines.Add(Line(std::move(strand), 3.4f));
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

/// It hangs before fighters, who must be seen.
Colour LooseDust(Point at) {
    const Colour wisps = Wisps(0.65f * at, 0.08f);
    return {wisps.r, 0.94f * wisps.g, 0.84f * wisps.b, wisps.a};
}

}  // namespace

SpriteRecipes SkillAtlases() {
    return {
        // Voz Eved
        Atlas("CBC_ATLAS",
              {TurnedAbout(StaffSwing(BambooStaff(), kSpirit)), Lit(ThreeArcs, kSpirit),
               Lit(Ring, kSpirit), LooseLeaves(), Lit(Star, kWhite), FromColours(CrackedGround),
               Lit(Thrust, kSpirit), Lit(Blow, kBlaze), Lit(Glow, kSpirit)}),
        Atlas("CBC2_ATLAS",
              {Bowl(), BrokenBowl(), LeafRing(), EarthWall(), Lit(Lights::Stroke, kBlaze), Hound(),
               Vines(), Cloud(Hex(0xe0c8a0)), Lit(Glow, kSpirit)}),
        Atlas("CBP_R_ATLAS", PalmFrames(/*toTheRight=*/true)),
        Atlas("CBP_L_ATLAS", PalmFrames(/*toTheRight=*/false)),

        Atlas("CB_HANGLONG_ATLAS",
              {Blaze(), Lit(Ring, kEmber), Lit(Star, kEmber), Cloud(Hex(0xc8b4a0)),
               Cloud(Hex(0xb8a490), /*seed=*/31), Stain(Blot, kSoot),
               Ghost(OpenHand() - PalmLines(), kEmber, {.body = 0.8f, .rim = 4, .halo = 1}),
               Lit(Arc, kEmber), Lit(Glow, kEmber)}),

        // What blows leave on the ground and on buildings
        Atlas("WR_ATLAS",
              {FromColours(CrackedGround), Stain(Blot, Hex(0x4a3a2c)), Stain(Blot, kSoot),
               Stain(Blot, Hex(0x3a5a78).WithAlpha(0.6f)), Lit(Swirl, Hex(0xbfe6ff)),
               Stain(Blot, Hex(0x5c9a2c)), Splinter(), Stone(kStone, 2), FromColours(LooseDust)}),
        {.path = "ZARN_BENCH/TL_CRATER", .paint = [] { return FromFormula(128, Hollow); }},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
