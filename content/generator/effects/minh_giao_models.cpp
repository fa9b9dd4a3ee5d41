// The token, the hammer and the serpent of the sect of holy fire.
#include "content/generator/effects/jointed_prop.hpp"
#include "content/generator/effects/models.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

constexpr Finish kJade{Rgb(0x3c9c66)};
constexpr Finish kPaleJade{Rgb(0xa8dcb8)};
constexpr Finish kBronze{Rgb(0xb07a34)};
constexpr Finish kDark{Rgb(0x2c3a30)};
constexpr Finish kEye{Rgb(0xe8c040)};
constexpr Finish kMaw{Rgb(0x7a1c3c)};

// The finishes from here on belong to the serpent alone.
constexpr Finish kBelly{Rgb(0xf0e0a0)};
// The neck's skin is filed under the material of this finish, but its corners then get colours of
// their own.
constexpr Finish kScale{Rgb(0x1c7c48)};
constexpr Finish kDarkScale{Rgb(0x0c3c30)};
constexpr Finish kLightScale{Rgb(0xf0d858)};
constexpr Finish kFin{Rgb(0xe85c30)};

/// A place on the serpent's neck, and which way its back points there.
struct Vertebra {
    // `back` has unit length and no x part, so together with the x axis it spans the ring of skin
    // around this place.
    glm::vec3 at, back;
    float radius;
};

/// Its neck comes up from below.
std::vector<Vertebra> SerpentSpine() {
    constexpr int kVertebrae = 96;
    // Where it stands while it rears, strikes and bites, all of these come out of one hole.
    const glm::vec3 bends[] = {{0, 0.02f, 0.06f},   {0, -0.01f, -0.06f}, {0, -0.08f, -0.18f},
                               {0, -0.28f, -0.25f}, {0, -0.6f, -0.16f},  {0, -0.95f, 0.02f},
                               {0, -1.3f, 0.14f},   {0, -2.6f, 0.14f}};
    // One radius for each bend; the two lists are read with the same share, so they should keep
    // the same length.
    constexpr float kSwell[] = {0.13f, 0.115f, 0.125f, 0.15f, 0.165f, 0.16f, 0.15f, 0.15f};
    // A smooth curve through all of the bends.
    const auto at = [&](float share) {
        // Share 0.5 gives place 3.5: half way from bend 3 to bend 4, with bends 2 and 5 shaping
        // the curve.
        const float place = share * (std::size(bends) - 1);
        // Stops at the last stretch, so a share of 1 gives t = 1 on the stretch from bend 6 to
        // bend 7 and not a stretch past the end.
        const int bend = std::min<int>(place, std::size(bends) - 2);
        const auto point = [&](int i) {
            // The curve needs a neighbour on both sides; at either end the end bend stands in for
            // the one that is lacking.
            return bends[std::clamp<int>(i, 0, std::size(bends) - 1)];
        };
        const float t = place - bend;
        const glm::vec3 a = point(bend - 1), b = point(bend), c = point(bend + 1),
                        d = point(bend + 2);
        // A Catmull-Rom spline: at t = 0 it gives b and at t = 1 it gives c, so the neck passes
        // through the bends themselves.
        return 0.5f * (2.0f * b + t * (c - a) + t * t * (2.0f * a - 5.0f * b + 4.0f * c - d) +
                       t * t * t * (3.0f * b - a - 3.0f * c + d));
    };
    std::vector<Vertebra> spine;
    for (int i = 0; i <= kVertebrae; ++i) {
        const float share = static_cast<float>(i) / kVertebrae;
        // At both ends one of the samples lies slightly outside 0 to 1. The curve simply runs on
        // there, so the difference does not shrink to zero before it is normalized.
        const glm::vec3 along = glm::normalize(at(share + 0.01f) - at(share - 0.01f));
        const float place = share * (std::size(kSwell) - 1);
        const int before = std::min<int>(place, std::size(kSwell) - 2);
        // The back is the direction turned by a quarter in the plane of y and z. This works
        // because no bend leaves x = 0. Near the head, where the neck runs towards -z, the back
        // points up; where it runs straight down, the back points to -z.
        spine.push_back({at(share),
                         {0, -along.z, along.y},
                         glm::mix(kSwell[before], kSwell[before + 1], place - before)});
    }
    return spine;
}

/// Broad plates below, and a chain of lozenges down its back. `around` is 0 on the ridge of the
/// back and 1 in the middle of the belly.
glm::vec3 ScaleColour(float row, float around) {
    constexpr float kLozenge = 8;  // rows
    constexpr float kBellyFrom = 0.68f;
    // 0 on rows 0, 8, 16 and so on, and 1 half way between them, on rows 4, 12 and 20.
    const float inLozenge = std::abs(row / kLozenge - std::round(row / kLozenge)) * 2;
    // The rim of a lozenge is where this reaches 1: at around = 0.45 on row 8, but on the ridge
    // itself on row 12. There the points of two lozenges meet, which makes the chain.
    const float fromHeart = around / 0.45f + inLozenge;
    const glm::vec3 back =
        glm::mix(kDarkScale.colour, kScale.colour, glm::smoothstep(0.8f, 1.2f, fromHeart));
    // Strongest on the rim and gone 0.28 to either side of it, which draws the pale line between
    // the dark heart and the green.
    const float edge = 1 - glm::smoothstep(0.0f, 0.28f, std::abs(fromHeart - 1));
    // Even rows take one colour and odd rows the other. As colours sit on the corners, the plates
    // blend into each other between the rows.
    const glm::vec3 plates = std::fmod(row, 2) < 1 ? kBelly.colour : kPaleJade.colour;
    return glm::mix(glm::mix(back, kLightScale.colour, edge), plates,
                    glm::smoothstep(kBellyFrom - 0.06f, kBellyFrom + 0.02f, around));
}

/// Its skin is coloured corner by corner, so that the pattern runs smoothly.
Mesh SerpentSkin(const std::vector<Vertebra>& spine) {
    constexpr int kStrips = 24;
    Mesh skin;
    for (std::size_t row = 0; row + 1 < spine.size(); ++row) {
        for (int strip = 0; strip < kStrips; ++strip) {
            // x is the row and y the strip. The last strip ends at 24, a full turn, so its far
            // corners fall on those of strip 0 and close the tube.
            const glm::ivec2 corners[] = {
                {row, strip}, {row, strip + 1}, {row + 1, strip + 1}, {row + 1, strip}};
            Points places;
            for (const glm::ivec2 corner : corners) {
                const Vertebra& bone = spine[corner.x];
                const float turn = 2 * glm::pi<float>() * corner.y / kStrips;
                places.push_back(bone.at + bone.radius * (std::cos(turn) * bone.back +
                                                          std::sin(turn) * glm::vec3(1, 0, 0)));
            }
            Builder(skin).Face(places, kScale);
            // Looked up after the face is added, under the same material, because the lines below
            // count on its four corners being the last ones in this list, in the order of
            // `corners`.
            std::vector<Vertex>& vertices = skin.For(kScale.material).vertices;
            for (std::size_t i = 0; i < std::size(corners); ++i) {
                // Folds the turn so that both flanks match: strip 0 gives 0, strip 6 gives 0.5,
                // strip 12 gives 1, and strip 24 is back at 0.
                const float around = 1 - std::abs(1 - 2.0f * corners[i].y / kStrips);
                vertices[vertices.size() - std::size(corners) + i].colour =
                    ScaleColour(corners[i].x, around);
            }
        }
    }
    // Has to wait until all rows are in, since the faces on both sides of a corner are needed to
    // smooth it.
    SmoothNormals(skin);
    return skin;
}

Mesh SerpentBody() {
    const std::vector<Vertebra> spine = SerpentSpine();
    Mesh body = SerpentSkin(spine);
    const Builder on(body);
    // A fin of webbed spines along the back
    constexpr std::size_t kStep = 4;
    // A point `height` above the skin on the ridge; a negative height sinks it below the skin, so
    // that no gap shows at the foot. The tip leans towards the next vertebra, by a share of the
    // step between the two. The index is held at the last vertebra, which has no next one.
    const auto ridge = [&](std::size_t row, float height) {
        const glm::vec3 along = spine[std::min(row + 1, spine.size() - 1)].at - spine[row].at;
        return spine[row].at + (spine[row].radius + height) * spine[row].back +
               1.2f * height * along;
    };
    for (std::size_t row = 2; row + kStep < spine.size(); row += kStep) {
        const float share = static_cast<float>(row) / spine.size();
        // Rises behind the head until share 0.175, then falls steadily: about 0.08 on row 2, 0.16
        // on row 18 and 0.03 on row 62. Since it only falls from there, the first spine that is
        // too low ends the fin.
        const float height = 0.2f * std::min(1.0f, 0.3f + 4 * share) * (1.05f - 1.4f * share);
        if (height < 0.03f) {
            break;
        }
        // Each web reaches to the foot of the next spine, and its upper edge dips on the way.
        on.Sheet({ridge(row, -0.02f), ridge(row, height), ridge(row + 2, 0.6f * height),
                  ridge(row + kStep, -0.02f)},
                 row % 2 == 0 ? kFin : kFin.Shaded(0.8f));
        on.Bar(ridge(row, -0.02f), ridge(row, 1.05f * height), 0.014f, kLightScale);
    }
    return body;
}

/// Without the lower jaw.
Mesh SerpentSkull() {
    Mesh skull;
    const Builder on(skull);
    on.Blob({.at = {0, 0.05f, 0.16f},
             .radii = {0.19f, 0.1f, 0.28f},
             .sides = 8,
             .smooth = true,
             .finish = kScale});
    on.Blob({.at = {0, 0.11f, 0.06f},
             .radii = {0.11f, 0.06f, 0.16f},
             .smooth = true,
             .finish = kDarkScale});
    on.Blob({.at = {0, 0.09f, 0.36f},
             .radii = {0.09f, 0.05f, 0.09f},
             .smooth = true,
             .finish = kLightScale});
    // A frill that spreads when it strikes
    for (const float side : {-1.0f, 1.0f}) {
        for (int rib = 0; rib < 3; ++rib) {
            // There are four tips for three webs, so `rib + 1` stays in range; `side` mirrors them
            // in x.
            const auto tip = [side](int of) {
                constexpr glm::vec3 kTips[] = {{0.24f, 0.3f, -0.12f},
                                               {0.36f, 0.16f, -0.14f},
                                               {0.36f, -0.02f, -0.12f},
                                               {0.26f, -0.16f, -0.08f}};
                return kTips[of] * glm::vec3(side, 1, 1);
            };
            const glm::vec3 root(0.12f * side, 0.03f, 0.02f);
            // The third corner is the middle between two tips, drawn in to 0.88, so that the edge
            // of the web sags between the ribs.
            on.Sheet({root, tip(rib), 0.88f * (tip(rib) + tip(rib + 1)) / 2.0f, tip(rib + 1)},
                     rib == 1 ? kFin.Shaded(0.8f) : kFin);
            on.Bar(root, tip(rib), 0.02f, kBelly);
        }
    }
    on.Blob({.at = {0, -0.02f, 0.14f}, .radii = {0.13f, 0.05f, 0.22f}, .finish = kMaw});
    for (const float side : {-1.0f, 1.0f}) {
        on.Blob({.at = {0.13f * side, 0.12f, 0.18f}, .radii = glm::vec3(0.045f), .finish = kEye});
        on.Sweep({.path = {{0.09f * side, -0.01f, 0.36f}, {0.09f * side, -0.17f, 0.34f}},
                  .radius = 0.028f,
                  .taper = 0.1f,
                  .finish = kPaleJade});
        on.Sweep({.path = {{0.1f * side, 0.12f, 0.04f}, {0.2f * side, 0.26f, -0.14f}},
                  .radius = 0.04f,
                  .taper = 0.2f,
                  .finish = kBronze});
    }
    return skull;
}

/// Open by about as much as the game shuts it.
Mesh SerpentJaw() {
    Mesh jaw;
    // The pitch belongs to the frame, so the jaw swings down about the frame's origin at the back
    // of the mouth, not about its own middle.
    Builder(jaw)
        .At({.at = {0, -0.05f, 0.02f}, .pitch = 48})
        .Blob({.at = {0, -0.01f, 0.16f},
               .radii = {0.14f, 0.05f, 0.24f},
               .sides = 8,
               .smooth = true,
               .finish = kPaleJade});
    return jaw;
}

}  // namespace

Bytes FireToken() {
    Mesh token;
    const Builder on(token);
    const Points outline{{-0.2f, -0.42f, 0},
                         {-0.28f, 0.16f, 0},
                         {0, 0.46f, 0},
                         {0.28f, 0.16f, 0},
                         {0.2f, -0.42f, 0}};
    const auto plate = [&](float scale, float depth, const Finish& finish) {
        Points front;
        for (const glm::vec3 corner : outline) {
            front.push_back(corner * scale + glm::vec3(0, 0, depth));
        }
        on.Sheet(front, finish);
    };
    // Both faces get the same layers, each a little farther out than the one beneath: 0.04, 0.05,
    // 0.056, 0.06 and 0.064. Equal depths would make the sheets flicker through each other.
    for (const float side : {-1.0f, 1.0f}) {
        plate(1, 0.04f * side, kBronze);
        plate(0.82f, 0.05f * side, kDark);
        // A flame of three tongues, with a pale heart
        const auto tongue = [&](float x, float foot, float tip, float width, float depth,
                                const Finish& finish) {
            on.Sheet({{0.4f * x, foot, depth * side},
                      {x - width, 0.5f * (foot + tip) - 0.06f, depth * side},
                      {1.5f * x, tip, depth * side},
                      {x + width, 0.5f * (foot + tip) - 0.06f, depth * side}},
                     finish);
        };
        tongue(-0.07f, -0.24f, 0.1f, 0.06f, 0.056f, kJade);
        tongue(0.07f, -0.24f, 0.12f, 0.06f, 0.056f, kJade);
        tongue(0, -0.26f, 0.28f, 0.09f, 0.06f, Finish{Rgb(0x68e090)});
        tongue(0, -0.24f, 0.08f, 0.045f, 0.064f, Finish{Rgb(0xf0ffd0)});
    }
    // The rim runs between the two faces; the remainder joins the last corner to the first.
    for (std::size_t i = 0; i < outline.size(); ++i) {
        on.Bar(outline[i], outline[(i + 1) % outline.size()], 0.07f, kJade);
    }
    return ToGlb("TOKEN", token);
}

Bytes WarHammer() {
    constexpr int kSides = 8;
    constexpr float kHigh = 0.92f;
    constexpr Finish kIron{Rgb(0x2c363c)};
    constexpr Finish kBrightIron{Rgb(0x586870)};
    Mesh hammer;
    const Builder on(hammer);
    // The handle ends at 0.8, inside the block, whose middle is at 0.92 and whose radius is 0.21.
    on.Lathe(
        {.profile = {{0.05f, 0}, {0.055f, 0.3f}, {0.045f, 0.34f}, {0.05f, 0.8f}}, .finish = kDark});
    for (const float ring : {0.08f, 0.3f, 0.62f}) {
        on.Lathe({.at = {0, ring, 0},
                  .profile = {{0.05f, 0}, {0.075f, 0.025f}, {0.05f, 0.05f}},
                  .finish = kBronze});
    }
    on.Blob({.at = {0, 0, 0}, .radii = glm::vec3(0.08f), .finish = kBronze});
    // A forged block, bound to the handle with bronze, with a spiked face at either end
    const Builder block = on.At({.at = {0, kHigh, 0}, .pitch = 90});
    block.Lathe({.profile = {{0.21f, -0.34f}, {0.21f, 0.34f}},
                 .sides = kSides,
                 .open = true,
                 .finish = kIron});
    block.Lathe({.profile = {{0.21f, -0.08f}, {0.24f, -0.06f}, {0.24f, 0.06f}, {0.21f, 0.08f}},
                 .sides = kSides,
                 .open = true,
                 .finish = kBronze});
    for (const float side : {-1.0f, 1.0f}) {
        // The pitch changes sign with the side, so that y points outward at both ends and one set
        // of profiles serves for both. Each end starts at 0.28 and swallows the open end of the
        // block at 0.34.
        const Builder end = on.At({.at = {0, kHigh, 0.3f * side}, .pitch = 90 * side});
        end.Lathe({.profile = {{0.18f, -0.02f}, {0.27f, 0.05f}, {0.28f, 0.18f}, {0.22f, 0.22f}},
                   .sides = kSides,
                   .finish = kBrightIron});
        end.Lathe({.at = {0, 0.22f, 0},
                   .profile = {{0.12f, 0}, {0.1f, 0.03f}, {0, 0.07f}},
                   .sides = kSides,
                   .finish = kJade});
        for (int spike = 0; spike < kSides; spike += 2) {
            // Four spikes, at 22.5, 112.5, 202.5 and 292.5 degrees. They start at 0.24, inside the
            // rim, so that their roots are hidden.
            const glm::vec3 out = OnCircle(360.0f * (spike + 0.5f) / kSides, 1);
            end.Sweep({.path = {0.24f * out + glm::vec3(0, 0.11f, 0),
                                0.4f * out + glm::vec3(0, 0.13f, 0)},
                       .radius = 0.05f,
                       .taper = 0.05f,
                       .finish = kBronze});
        }
    }
    return ToGlb("HAMMER", hammer);
}

Bytes JadeSerpent() {
    JointedProp serpent;
    // Parents come first, because a joint is made with the number of its parent. The jaw hangs on
    // the head and the head on the neck, so each one follows the movement of those before it.
    const int neck = serpent.Joint("NECK", glm::vec3(0));
    const int head = serpent.Joint("HEAD", glm::vec3(0), neck);
    const int jaw = serpent.Joint("SERP_JAW", {0, -0.04f, 0.02f}, head);
    serpent.Attach(neck, SerpentBody());
    serpent.Attach(head, SerpentSkull());
    serpent.Attach(jaw, SerpentJaw());
    return serpent.File();
}

}  // namespace Orvessa::Keepwright::Content
