#include "content/generator/kit/rig/outfit.hpp"

#include "content/generator/kit/rig/head.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

const std::vector<Section> kTorso = {{.y = 0.49f, .half = {0.112f, 0.086f}},
                                     {.y = 0.66f, .half = {0.14f, 0.1f}},
                                     {.y = 0.74f, .half = {0.13f, 0.078f}},
                                     {.y = 0.785f, .half = {0.04f, 0.04f}}};

/// A strip down the chest, at `xs` on each section of the torso.
void ChestStrip(const Builder& trunk, const std::array<glm::vec2, 3>& spans, float lift,
                const Finish& finish) {
    const auto edge = [&](int row, int side) {
        return glm::vec3(spans[row][side], kTorso[row].y, kTorso[row].half.y + lift);
    };
    for (int row = 0; row < 2; ++row) {
        Patch(trunk, {edge(row, 0), edge(row, 1), edge(row + 1, 1), edge(row + 1, 0)}, finish);
    }
}

void Torso(Skin& skin, const Outfit& outfit) {
    const Builder trunk = skin.Trunk();
    skin.Tube(trunk, kTorso, outfit.coat);
    if (outfit.cut == Cut::Vest) {
        ChestStrip(trunk, {{{-0.03f, 0.03f}, {-0.065f, 0.065f}, {-0.075f, 0.075f}}}, 0.006f,
                   outfit.trim);
        ChestStrip(trunk, {{{-0.012f, 0.012f}, {-0.045f, 0.045f}, {-0.055f, 0.055f}}}, 0.009f,
                   outfit.skin);
        return;
    }
    // The left lapel crosses over the right one.
    ChestStrip(trunk, {{{-0.02f, 0}, {-0.005f, 0.025f}, {0.04f, 0.075f}}}, 0.005f,
               outfit.trim.Shaded(0.9f));
    ChestStrip(trunk, {{{0.035f, 0.064f}, {-0.025f, 0.008f}, {-0.075f, -0.04f}}}, 0.008f,
               outfit.trim);
}

void Skirt(Skin& skin, const Outfit& outfit) {
    constexpr Section kTop{.y = 0.48f, .half = {0.118f, 0.09f}};
    constexpr Section kTunicHem{.y = 0.32f, .half = {0.165f, 0.122f}};
    if (skin.IsCoarse()) {
        skin.Tube(skin.Skirt(), {kTunicHem, kTop}, outfit.coat);
        return;
    }
    // From the hem up; the first two bound the trim.
    const std::vector<Section> robe = {
        {.y = 0.14f, .half = {0.18f, 0.13f}},   {.y = 0.175f, .half = {0.178f, 0.128f}},
        {.y = 0.24f, .half = {0.172f, 0.12f}},  {.y = 0.26f, .half = {0.17f, 0.118f}},
        {.y = 0.37f, .half = {0.155f, 0.116f}}, kTop};
    const std::vector<Section> tunic = {kTunicHem, {.y = 0.355f, .half = {0.157f, 0.114f}}, kTop};
    const std::vector<Section>& cut = outfit.cut == Cut::Robe ? robe : tunic;
    skin.Tube(skin.Skirt(), {cut[0], cut[1]}, outfit.trim);
    skin.Tube(skin.Skirt(), {cut.begin() + 1, cut.end()}, outfit.coat);
    if (skin.IsFine() || outfit.cut == Cut::Robe) {
        skin.Lining(skin.Skirt(), cut, outfit.coat);
    }
}

void Sash(Skin& skin, const Outfit& outfit) {
    skin.Tube(skin.Trunk(),
              {{.y = 0.465f, .half = {0.131f, 0.102f}}, {.y = 0.53f, .half = {0.126f, 0.098f}}},
              outfit.sash);
    if (skin.IsFine()) {
        skin.Ball(skin.Trunk(), {0, 0.497f, 0.104f}, {0.032f, 0.028f, 0.018f},
                  outfit.sash.Shaded(1.15f));
        for (const Builder& side : BothSides(skin.Skirt())) {
            side.Sheet({{0.004f, 0.48f, 0.108f},
                        {0.03f, 0.48f, 0.108f},
                        {0.066f, 0.33f, 0.142f},
                        {0.022f, 0.31f, 0.146f}},
                       outfit.sash);
        }
    }
}

/// A round stretch of a hanging limb: radius and height, from the foot up.
void Stretch(Skin& skin, int upper, std::vector<glm::vec2> profile, const Finish& finish) {
    skin.Limb(upper).Lathe({.at = {Humanoid()[upper].at.x, 0, 0},
                            .profile = std::move(profile),
                            .sides = skin.Sides(),
                            .smooth = true,
                            .open = true,
                            .finish = finish});
}

void Arm(Skin& skin, int arm, const Outfit& outfit) {
    const bool wide = outfit.cut == Cut::Robe;
    const glm::vec2 cuff(wide ? 0.076f : 0.044f, wide ? 0.46f : 0.48f);
    Stretch(skin, arm, {cuff, {wide ? 0.058f : 0.05f, 0.555f}, {0.06f, 0.715f}, {0, 0.76f}},
            outfit.cut == Cut::Vest ? outfit.skin : outfit.coat);
    if (wide) {
        Stretch(skin, arm, {{0, 0.44f}, {0.081f, 0.425f}, cuff}, outfit.trim);
    } else {
        Stretch(skin, arm, {{0.036f, 0.405f}, cuff}, outfit.trim);
    }
    const int hand = arm + 2;
    skin.Ball(skin.On(hand), Humanoid()[hand].at + kGrip.at, {0.045f, 0.05f, 0.047f}, outfit.skin);
}

void Leg(Skin& skin, int upLeg, const Outfit& outfit) {
    const glm::vec2 garter(0.05f, 0.17f);
    // A knee that presses through a robe must look like the robe.
    Stretch(skin, upLeg, {garter, {0.066f, 0.25f}, {0.064f, 0.44f}},
            outfit.cut == Cut::Robe ? outfit.coat : outfit.trousers);
    Stretch(skin, upLeg, {{0.038f, 0.04f}, garter}, kHemp);
    const Builder foot = skin.On(upLeg + 2).At(Humanoid()[upLeg].at.x, 0, 0);
    if (skin.IsFine()) {
        const Section sole{.half = {0.048f, 0.082f}, .z = 0.03f};
        const Section welt{.y = 0.016f, .half = sole.half, .z = sole.z};
        skin.Tube(foot, {{.z = sole.z}, sole, welt}, kHemp);
        skin.Tube(foot,
                  {welt,
                   {.y = 0.048f, .half = {0.045f, 0.074f}, .z = 0.028f},
                   {.y = 0.085f, .half = {0.04f, 0.04f}}},
                  kBlack);
    } else {
        foot.Box({.at = {0, 0, 0.028f},
                  .size = {0.092f, 0.062f, 0.16f},
                  .taper = 0.76f,
                  .bottom = true,
                  .finish = kUmber});
    }
}

void Wear(Skin& skin, const std::vector<Piece>& pieces) {
    for (const Piece& piece : pieces) {
        piece.draw(skin, piece.main, piece.accent);
    }
}

}  // namespace

Outfit Gown(const Finish& coat, const Finish& trim, const Finish& sash, std::vector<Piece> pieces) {
    return {.cut = Cut::Robe,
            .coat = coat,
            .trim = trim,
            .sash = sash,
            .skin = kFair,
            .look = Look::Woman,
            .pieces = std::move(pieces)};
}

Mesh Dress(const Outfit& outfit, Detail detail) {
    Skin skin(detail);
    HeadWithFace(skin, outfit.skin, outfit.look);
    Torso(skin, outfit);
    Skirt(skin, outfit);
    Sash(skin, outfit);
    Arm(skin, LeftArm, outfit);
    Arm(skin, RightArm, outfit);
    Leg(skin, LeftUpLeg, outfit);
    Leg(skin, RightUpLeg, outfit);
    Wear(skin, outfit.pieces);
    return skin.Bound();
}

Mesh Dress(const std::vector<Piece>& pieces, Detail detail) {
    Skin skin(detail);
    Wear(skin, pieces);
    return skin.Bound();
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
