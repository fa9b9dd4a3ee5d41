/*
 * Draws the head with its face, and the hair, hats and coverings that go over it. Builders come
 * from OnHead, with the origin inside the head, y up and the face towards +z. Facial features are
 * flat marks whose layer number sets how far they stand off the face, so their depth and not the
 * order of calls decides what covers what. The other pieces are tubes, turned rounds and tufts
 * that must stay wider than the skull drawn by HeadWithFace. Hats share HatStand and Nape, while
 * several hair styles start from ShortHair.
 */
#include "content/generator/kit/rig/head.hpp"

#include "content/generator/kit/rig/outfit.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

// Centre of an eye, with x measured outwards from the middle of the face.
constexpr glm::vec2 kEye{0.046f, -0.008f};

/// A flat mark on the face; a higher `layer` lies over a lower one.
void Mark(const Builder& head, int layer, const std::vector<glm::vec2>& corners,
          const Finish& finish) {
    // Enough to keep marks from lying in one plane and flickering: layer 1 lies at 0.1212, layer 5
    // at 0.126.
    constexpr float kLayerDepth = 0.0012f;
    Points points;
    for (const glm::vec2& corner : corners) {
        points.emplace_back(corner, kFaceDepth + kLayerDepth * layer);
    }
    Patch(head, points, finish);
}

std::vector<glm::vec2> Oval(glm::vec2 centre, glm::vec2 radii, int corners) {
    std::vector<glm::vec2> oval;
    for (int i = 0; i < corners; ++i) {
        // The half step puts an edge instead of a corner at angle 0: six corners fall at 30, 90,
        // 150 degrees and so on.
        const glm::vec3 point = OnCircle((i + 0.5f) * 360 / corners, 1);
        oval.push_back(centre + glm::vec2(point.x, point.z) * radii);
    }
    return oval;
}

// Builds one eye from the white upwards: pupil, then glint and lid line, then brow. `side` may be
// mirrored, so x runs from the nose outwards. A skin that is not fine skips layer 3 and uses ovals
// of 6 corners.
void Eye(const Skin& skin, const Builder& side, Look look) {
    const int corners = skin.IsFine() ? 10 : 6;
    // Shifted towards the nose. The pupil is as tall as the white, so it touches both lids.
    const glm::vec2 pupil = kEye - glm::vec2(0.004f, 0);
    Mark(side, 1, Oval(kEye, {0.026f, 0.02f}, corners), kWhite);
    Mark(side, 2, Oval(pupil, {0.0145f, 0.02f}, corners), kBlack);
    if (skin.IsFine()) {
        // Glint and lid line can share layer 3 because they do not overlap: the glint reaches up
        // to y = 0.003, and above it the line's lower edge is at about 0.004.
        Mark(side, 3, Oval(pupil + glm::vec2(0.004f, 0.006f), glm::vec2(0.005f), 5), kWhite);
        const float flick = look == Look::Woman ? 0.02f : 0.008f;
        Mark(side, 3, {{0.02f, 0.003f}, {0.066f, 0.005f}, {0.076f, flick}, {0.04f, 0.015f}},
             kBlack);
    }
    // The look sits mostly in the brow. A fierce one climbs from 0.014 at the nose to 0.036
    // outside, the others run nearly level from 0.03 to 0.032, and a woman's is 0.006 thick
    // instead of 0.015.
    const float inner = look == Look::Fierce ? 0.014f : 0.03f;
    const float outer = look == Look::Fierce ? 0.036f : 0.032f;
    const float thick = look == Look::Woman ? 0.006f : 0.015f;
    Mark(side, 4,
         {{0.016f, inner}, {0.074f, outer}, {0.07f, outer + thick}, {0.018f, inner + thick}},
         kBlack);
}

void NoseAndMouth(const Builder& head, const Finish& complexion, Look look) {
    constexpr glm::vec3 kTip{0, -0.04f, kFaceDepth + 0.017f};
    // Two mirrored triangles share the ridge at x = 0 and the tip, which stands 0.017 ahead of the
    // face. The slightly darker shade sets the nose off from the skin around it.
    for (const Builder& side : BothSides(head)) {
        Patch(side, {{0, -0.012f, kFaceDepth}, {0.014f, -0.044f, kFaceDepth}, kTip},
              complexion.Shaded(0.94f));
    }
    if (look == Look::Woman) {
        Mark(head, 1, {{-0.018f, -0.063f}, {0, -0.075f}, {0.018f, -0.063f}, {0, -0.06f}}, kRed);
        return;
    }
    // The mouth's corners lie 0.01 above its middle for an ordinary look, and 0.008 below it for a
    // fierce one, which turns the mouth down.
    const float corner = look == Look::Fierce ? -0.072f : -0.061f;
    const float middle = look == Look::Fierce ? -0.064f : -0.071f;
    Mark(head, 1, {{-0.025f, corner}, {-0.013f, middle}, {0.013f, middle}, {0.025f, corner}},
         kWine);
}

/// Hats sit on the back of the head, so that the face shows from above.
Builder HatStand(Skin& skin) {
    // The negative pitch leans the hat's axis backwards. Profiles drawn on this builder count
    // their height from 0.062 above the head's origin.
    return skin.OnHead().At({.at = {0, 0.062f, -0.008f}, .pitch = -14});
}

// Turns a profile of radius and height pairs about the builder's y axis. The ends stay open, so a
// shape closes only where its profile reaches radius 0. Hats call it once per finish and start
// each profile at the point where the one before ended.
void Round(const Skin& skin, const Builder& on, std::vector<glm::vec2> profile,
           const Finish& finish) {
    on.Lathe({.profile = std::move(profile),
              .sides = skin.IsFine() ? 14 : 8,
              .smooth = true,
              .open = true,
              .finish = finish});
}

/// A lock, a horn or a feather, which ends in a point.
void Tuft(const Skin& skin, const Builder& on, const Points& path, float radius,
          const Finish& finish) {
    // One swell value per path point: 0.6 at the root, 1 between, 0 at the tip. Three points with
    // a radius of 0.05 give 0.03, 0.05 and 0. The path needs at least two points, or root and tip
    // would be the same entry.
    std::vector<float> swell(path.size(), 1);
    swell.front() = 0.6f;
    swell.back() = 0;
    on.Sweep({.path = path,
              .radius = radius,
              .swell = swell,
              .sides = skin.IsFine() ? 6 : 4,
              .smooth = true,
              .finish = finish});
}

/// From the nape to the brow.
constexpr Section kHairline{.y = -0.008f, .half = {0.144f, 0.129f}, .tilt = 0.072f};
constexpr Section kTemples{.y = 0.08f, .half = {0.142f, 0.13f}, .tilt = 0.012f};

/// How high a helmet's point stands.
constexpr float kFinial = 0.3f;

/// The hair that shows under a hat.
void Nape(Skin& skin) {
    // Starts at the hairline of ShortHair but stops at 0.062, the height of HatStand, so that no
    // hair rises through the hat.
    skin.Tube(skin.OnHead(), {kHairline, {.y = 0.062f, .half = {0.138f, 0.124f}, .tilt = 0.03f}},
              kBlack);
}

}  // namespace

void HeadWithFace(Skin& skin, const Finish& complexion, Look look) {
    const Builder head = skin.OnHead();
    // Sections run from chin to crown. The two at -0.082 and 0.058 share the depth kFaceDepth,
    // which makes the front upright between them; marks on the face have to stay within those
    // heights. The last section has no width and closes the skull.
    skin.Tube(head,
              {{.y = -0.128f, .half = {0.06f, 0.065f}, .z = 0.025f},
               {.y = -0.082f, .half = {look == Look::Woman ? 0.114f : 0.126f, kFaceDepth}},
               {.y = 0.058f, .half = {0.136f, kFaceDepth}},
               {.y = 0.118f, .half = {0.098f, 0.088f}},
               {.y = 0.14f}},
              complexion);
    for (const Builder& side : BothSides(head)) {
        Eye(skin, side, look);
        if (skin.IsFine()) {
            // Ears, for a fine skin only.
            skin.Ball(side, {0.134f, -0.025f, 0.012f}, {0.017f, 0.03f, 0.02f}, complexion);
        }
    }
    NoseAndMouth(head, complexion, look);
}

void Moustache(Skin& skin, const Finish& hair, const Finish&) {
    for (const Builder& side : BothSides(skin.OnHead())) {
        // Layer 3 lies over the mouth on layer 1. The outer tip ends at -0.082, the lowest height
        // at which the face is still flat.
        Mark(side, 3, {{0, -0.047f}, {0.036f, -0.048f}, {0.066f, -0.082f}, {0.004f, -0.058f}},
             hair);
    }
}

void Beard(Skin& skin, const Finish& hair, const Finish&) {
    Moustache(skin, hair, hair);
    // The sweep starts at a depth of 0.085, behind the face at 0.12, so its root is hidden in the
    // chin. From there it runs down and forwards to a point.
    skin.OnHead().Sweep({.path = {{0, -0.08f, 0.085f}, {0, -0.125f, 0.105f}, {0, -0.225f, 0.135f}},
                         .radius = 0.052f,
                         .swell = {1, 0.9f, 0},
                         .sides = skin.Sides(),
                         .smooth = true,
                         .finish = hair});
}

void Veil(Skin& skin, const Finish& cloth, const Finish&) {
    // The top edge reaches 0.134 + 0.004 = 0.138 forwards, barely past the nose's tip at 0.137. A
    // longer nose or a tighter veil would let the tip through.
    skin.Tube(skin.OnHead(),
              {{.y = -0.14f, .half = {0.08f, 0.08f}, .z = 0.03f, .tilt = -0.015f},
               {.y = -0.086f, .half = {0.135f, 0.13f}},
               {.y = -0.034f, .half = {0.138f, 0.134f}, .z = 0.004f}},
              cloth);
}

void EyePatch(Skin& skin, const Finish& leather, const Finish&) {
    // Layer 5 covers the brow on layer 4. No BothSides here, so only one eye is covered. Patch and
    // strap may share a layer because they have the same finish.
    Mark(skin.OnHead(), 5, Oval(kEye, glm::vec2(0.03f), 6), leather);
    Mark(skin.OnHead(), 5, {{-0.03f, 0.058f}, {0.04f, -0.005f}, {0.048f, 0}, {-0.018f, 0.058f}},
         leather);
}

void Ordination(Skin& skin, const Finish& marks, const Finish&) {
    // The brow slopes back above the face.
    const Builder brow =
        skin.OnHead().At({.at = {0, 0.058f, kFaceDepth}, .pitch = -28}).At(0, 0, -kFaceDepth);
    // Two rows of three, measured up the slope from the face's upper edge. The pitch of `brow`
    // fits HeadWithFace, where the depth falls from 0.12 to 0.088 over a height of 0.06, about 28
    // degrees. The step back by kFaceDepth cancels the depth that Mark adds. If the skull's
    // sections change, the pitch has to follow.
    for (const float y : {0.018f, 0.044f}) {
        for (const float x : {-0.026f, 0.0f, 0.026f}) {
            Mark(brow, 1, Oval({x, y}, glm::vec2(0.0065f), 6), marks);
        }
    }
}

void ShortHair(Skin& skin, const Finish& hair, const Finish&) {
    // The hair keeps outside the skull: at the top it closes at 0.152, above the crown at 0.14.
    // Topknot, LongHair, Ponytail and WildHair build on this cap.
    skin.Tube(skin.OnHead(),
              {kHairline, kTemples, {.y = 0.132f, .half = {0.1f, 0.092f}}, {.y = 0.152f}}, hair);
}

void Topknot(Skin& skin, const Finish& hair, const Finish& tie) {
    ShortHair(skin, hair, tie);
    const Builder knot = skin.OnHead().At(0, 0.14f, -0.025f);
    skin.Ball(knot, {0, 0.062f, 0}, glm::vec3(0.048f), hair);
    // The tie wraps the lower part of the ball, which reaches down to 0.062 - 0.048 = 0.014 above
    // the knot's origin.
    knot.Lathe({.profile = {{0.046f, 0}, {0.036f, 0.036f}},
                .sides = skin.Sides(),
                .open = true,
                .finish = tie});
    if (skin.IsFine()) {
        // The pin passes through the ball and is 0.18 wide against the ball's 0.096, so it sticks
        // out on both sides.
        knot.Bar({-0.09f, 0.045f, 0}, {0.09f, 0.06f, 0}, 0.011f, tie);
    }
}

void LongHair(Skin& skin, const Finish& hair, const Finish&) {
    ShortHair(skin, hair, hair);
    const Builder head = skin.OnHead();
    // The hair down the back narrows to a point at -0.3. Its sections are shifted backwards, so it
    // hangs behind the head and leaves the face free; the tufts below frame the face from the
    // front.
    skin.Tube(head,
              {{.y = -0.3f, .z = -0.14f},
               {.y = -0.19f, .half = {0.115f, 0.03f}, .z = -0.125f},
               {.y = 0.03f, .half = {0.14f, 0.07f}, .z = -0.066f}},
              hair);
    for (const Builder& side : BothSides(head)) {
        Tuft(skin, side, {{0.1f, 0.08f, 0.1f}, {0.128f, -0.02f, 0.095f}, {0.115f, -0.18f, 0.105f}},
             0.026f, hair);
    }
}

void Ponytail(Skin& skin, const Finish& hair, const Finish& tie) {
    ShortHair(skin, hair, tie);
    const Builder head = skin.OnHead();
    // Rises from the crown before it falls behind the head. The tie sits close to the start of the
    // path and hides the thin root.
    Tuft(skin, head, {{0, 0.12f, -0.06f}, {0, 0.2f, -0.13f}, {0, 0.1f, -0.22f}, {0, -0.16f, -0.2f}},
         0.05f, hair);
    skin.Ball(head, {0, 0.145f, -0.075f}, {0.048f, 0.03f, 0.048f}, tie);
}

void TwinBuns(Skin& skin, const Finish& hair, const Finish& ribbon) {
    // Draws only buns and ribbons, with no hair on the skull itself, unlike Topknot or Ponytail.
    for (const Builder& side : BothSides(skin.OnHead())) {
        skin.Ball(side, {0.115f, 0.145f, -0.02f}, glm::vec3(0.06f), hair);
        skin.Ball(side, {0.115f, 0.108f, 0.045f}, {0.034f, 0.03f, 0.026f}, ribbon);
        side.Sheet({{0.15f, 0.11f, -0.02f}, {0.215f, -0.08f, -0.05f}, {0.175f, -0.1f, -0.03f}},
                   ribbon);
    }
}

void WildHair(Skin& skin, const Finish& hair, const Finish&) {
    ShortHair(skin, hair, hair);
    const int spikes = skin.IsFine() ? 9 : 5;
    for (int i = 0; i < spikes; ++i) {
        // Spikes fan from -65 to 65 degrees: nine are 16.25 degrees apart, five are 32.5. Even
        // ones lean back by 30 degrees and odd ones forwards by 5, so neighbours do not form one
        // flat row. The divisor needs at least two spikes.
        const Builder spike = skin.OnHead().At(
            {.pitch = i % 2 == 0 ? -30.0f : 5.0f, .roll = 130.0f * i / (spikes - 1) - 65});
        Tuft(skin, spike, {{0, 0.1f, 0}, {0, 0.15f, 0}, {0, 0.23f, -0.04f}}, 0.05f, hair);
    }
}

void Headband(Skin& skin, const Finish& cloth, const Finish& jewel) {
    const Builder head = skin.OnHead();
    skin.Tube(head,
              {{.y = 0.04f, .half = {0.151f, 0.137f}, .tilt = 0.014f},
               {.y = 0.078f, .half = {0.149f, 0.136f}, .tilt = 0.014f}},
              cloth);
    // At a depth of 0.14 the jewel lies just ahead of the band, whose half depth is 0.137.
    Patch(head.At(0, 0.073f, 0.14f),
          {{0, -0.022f, 0}, {0.02f, 0, 0}, {0, 0.022f, 0}, {-0.02f, 0, 0}}, jewel);
    for (const Builder& side : BothSides(head)) {
        // The two loose ends share a corner at x = 0 behind the head, as if tied there.
        side.Sheet({{0, 0.05f, -0.138f}, {0.1f, -0.06f, -0.22f}, {0.05f, -0.1f, -0.2f}}, cloth);
    }
}

void Turban(Skin& skin, const Finish& cloth, const Finish& band) {
    Nape(skin);
    // The band ends at {0.178, 0.012}, where the cloth begins; move both points together.
    Round(skin, HatStand(skin), {{0.15f, -0.03f}, {0.178f, 0.012f}}, band);
    Round(skin, HatStand(skin), {{0.178f, 0.012f}, {0.16f, 0.075f}, {0, 0.105f}}, cloth);
}

void LeafHat(Skin& skin, const Finish& straw, const Finish& rim) {
    Nape(skin);
    const Builder hat = HatStand(skin);
    // Drawn from below upwards: a shaded underside, the rim's narrow edge, then the cone. The
    // underside starts at a radius of 0.1, inside the hair, so its open middle stays hidden.
    Round(skin, hat, {{0.1f, 0.02f}, {0.225f, -0.005f}}, straw.Shaded(0.75f));
    Round(skin, hat, {{0.225f, -0.005f}, {0.2f, 0.014f}}, rim);
    Round(skin, hat, {{0.2f, 0.014f}, {0, 0.17f}}, straw);
}

void SoldierHat(Skin& skin, const Finish& lacquer, const Finish& spike) {
    Nape(skin);
    const Builder hat = HatStand(skin);
    Round(skin, hat, {{0.1f, 0.01f}, {0.205f, 0.005f}}, lacquer.Shaded(0.6f));
    Round(skin, hat, {{0.205f, 0.005f}, {0.05f, 0.11f}}, lacquer);
    // The spike takes over at a radius of 0.05, where the lacquer stops, and closes the hat at
    // 0.19.
    Round(skin, hat, {{0.05f, 0.11f}, {0, 0.19f}}, spike);
}

void Helmet(Skin& skin, const Finish& metal, const Finish& rim) {
    const Builder head = skin.OnHead();
    const Section brow{.y = 0.045f, .half = {0.154f, 0.14f}, .tilt = 0.01f};
    const Section band{.y = 0.08f, .half = {0.15f, 0.136f}, .tilt = 0.01f};
    // The neck guard is the widest section and has the strongest tilt, so it hangs low at the nape
    // and rises clear of the face in front.
    const Section neckGuard{.y = -0.05f, .half = {0.19f, 0.16f}, .z = -0.025f, .tilt = 0.1f};
    const Section row{.y = 0.005f, .half = {0.171f, 0.149f}, .z = -0.012f, .tilt = 0.05f};
    skin.Tube(head, {neckGuard, row}, rim.Shaded(0.85f));
    skin.Tube(head, {row, brow}, metal.Shaded(0.75f));
    // Closes the helmet from beneath. The second section has no width, so the lining runs in to a
    // point at brow height.
    skin.Lining(head, {neckGuard, {.y = brow.y}}, metal);
    skin.Tube(head, {brow, band}, rim);
    skin.Tube(head,
              {band,
               {.y = 0.14f, .half = {0.116f, 0.107f}},
               {.y = 0.195f, .half = {0.04f, 0.038f}},
               {.y = kFinial}},
              metal);
    // The badge is drawn at a depth of 0.143, ahead of the band at 0.136, and its upper corner
    // leans back with the bowl.
    Patch(head.At(0, 0.1f, 0.143f),
          {{0, -0.055f, 0}, {0.03f, 0, 0}, {0, 0.06f, -0.01f}, {-0.03f, 0, 0}}, rim.Shaded(1.1f));
}

void Tassel(Skin& skin, const Finish& hair, const Finish&) {
    // Hangs round the helmet's point and stays wider than it: at 0.18 the helmet is about 0.061
    // wide from its middle, the tassel 0.07. It ends 0.02 below kFinial, so the tip shows.
    Round(skin, skin.OnHead(), {{0.07f, 0.18f}, {0.045f, 0.23f}, {0, kFinial - 0.02f}}, hair);
}

void Horns(Skin& skin, const Finish& horn, const Finish&) {
    for (const Builder& side : BothSides(skin.OnHead())) {
        // The root at x = 0.09 lies inside the skull, which hides the thin start of the tuft.
        Tuft(skin, side, {{0.09f, 0.09f, 0.03f}, {0.2f, 0.14f, 0.04f}, {0.19f, 0.29f, 0.02f}},
             0.036f, horn);
    }
}

void Hood(Skin& skin, const Finish& cloth, const Finish&) {
    // The lowest section reaches only 0.09 - 0.05 = 0.04 forwards, far behind the face at 0.12.
    // The front of the cloth therefore slants back below the brow, and the face comes out through
    // it.
    skin.Tube(skin.OnHead(),
              {{.y = -0.13f, .half = {0.15f, 0.09f}, .z = -0.05f},
               {.y = 0, .half = {0.162f, 0.142f}, .z = -0.01f, .tilt = 0.05f},
               {.y = 0.125f, .half = {0.125f, 0.125f}, .z = -0.012f},
               {.y = 0.19f, .z = -0.06f}},
              cloth);
}

void WingedCap(Skin& skin, const Finish& cloth, const Finish& badge) {
    Nape(skin);
    const Builder head = skin.OnHead();
    const Section band{.y = 0.085f, .half = {0.146f, 0.133f}};
    // Both sections have the same half size, so the badge's ring stands upright and meets the cap
    // at `band`.
    skin.Tube(head, {{.y = 0.056f, .half = band.half}, band}, badge);
    skin.Tube(head, {band, {.y = 0.15f, .half = {0.13f, 0.118f}, .z = -0.004f}, {.y = 0.165f}},
              cloth);
    // The raised back part starts at 0.13, below the cap's top at 0.165, so it grows out of the
    // cap without a gap.
    skin.Tube(head,
              {{.y = 0.13f, .half = {0.112f, 0.06f}, .z = -0.055f},
               {.y = 0.25f, .half = {0.098f, 0.046f}, .z = -0.06f},
               {.y = 0.265f, .z = -0.06f}},
              cloth);
    // On thin stems and well above the ears, or they would pass for a brim.
    for (const Builder& side : BothSides(head)) {
        side.Bar({0.07f, 0.19f, -0.1f}, {0.22f, 0.205f, -0.12f}, 0.012f, cloth);
        // The wing begins at x = 0.2 and the stem ends at 0.22, so the two overlap.
        side.Sheet({{0.2f, 0.205f, -0.12f},
                    {0.25f, 0.235f, -0.125f},
                    {0.36f, 0.23f, -0.13f},
                    {0.4f, 0.2f, -0.13f},
                    {0.35f, 0.18f, -0.13f},
                    {0.25f, 0.18f, -0.125f}},
                   cloth);
    }
}

void PriestCap(Skin& skin, const Finish& cloth, const Finish& pin) {
    Nape(skin);
    const Builder head = skin.OnHead();
    skin.Tube(head,
              {{.y = 0.045f, .half = {0.15f, 0.137f}, .tilt = 0.014f},
               {.y = 0.125f, .half = {0.145f, 0.132f}, .tilt = 0.01f},
               {.y = 0.145f}},
              cloth);
    // The ball spans 0.123 to 0.227, so its foot is sunk in the cap, which closes at 0.145. The
    // pin goes through it and stands out on both sides.
    skin.Ball(head, {0, 0.175f, 0}, {0.05f, 0.052f, 0.05f}, kBlack);
    head.Bar({-0.1f, 0.165f, 0}, {0.1f, 0.18f, 0}, 0.016f, pin);
    Patch(head.At(0, 0.095f, 0.142f),
          {{0, -0.026f, 0}, {0.024f, 0, 0}, {0, 0.026f, 0}, {-0.024f, 0, 0}}, pin);
}

void Crown(Skin& skin, const Finish& metal, const Finish& jewel) {
    const Builder head = skin.OnHead();
    skin.Tube(head,
              {{.y = 0.068f, .half = {0.156f, 0.143f}, .tilt = 0.012f},
               {.y = 0.092f, .half = {0.155f, 0.142f}, .tilt = 0.012f}},
              metal.Shaded(0.85f));
    // Petals at the brow alone: all round, they would make a Western king.
    for (int petal = -1; petal <= 1; ++petal) {
        // The middle petal is the tallest; its neighbours stand 33 degrees to either side.
        const float height = petal == 0 ? 0.17f : 0.1f;
        // The yaw comes first, so the step forwards leads out along the turned direction and
        // places the petal on the ring. The pitch then tips it slightly forwards.
        const Builder stand =
            head.At({.yaw = petal * 33.0f})
                .At({.at = {0, 0.085f, 0.15f - 0.004f * std::abs(petal)}, .pitch = 8});
        stand.Sheet({{-0.028f, 0, 0},
                     {-0.05f, height * 0.45f, 0},
                     {-0.026f, height * 0.8f, 0},
                     {0, height, 0},
                     {0.026f, height * 0.8f, 0},
                     {0.05f, height * 0.45f, 0},
                     {0.028f, 0, 0}},
                    metal);
        // The jewel sits at 0.45 of the height, where the petal is widest: 0.0765 up on the middle
        // one. It lies 0.003 ahead of the metal to stay visible.
        Patch(stand.At(0, height * 0.45f, 0.003f),
              {{0, -0.028f, 0}, {0.02f, 0, 0}, {0, 0.028f, 0}, {-0.02f, 0, 0}}, jewel);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
