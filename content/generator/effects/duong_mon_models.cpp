// What the sect of hidden weapons lets loose: a spider, and a lotus of poison.
#include "content/generator/effects/jointed_prop.hpp"
#include "content/generator/effects/models.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

constexpr Finish kDark{Rgb(0x2c3a30)};
constexpr Finish kVenom{Rgb(0x74a83c)};
constexpr Finish kPurple{Rgb(0x5e3c7c)};
constexpr Finish kEye{Rgb(0xe8c040)};

// `phase` counts in whole turns, so 0.25 is a quarter of a cycle ahead. Shares 0 and 1 give the
// same value, which lets a looping clip close.
float Wave(float share, float phase = 0) {
    return std::sin(2 * glm::pi<float>() * (share + phase));
}

/// Rises to 1 in the middle, and falls again.
float Hump(float share) {
    return std::sin(glm::pi<float>() * share);
}

// The spider faces -z: eyes and fangs lie on that side, the large abdomen on the other.
Mesh SpiderBody() {
    Mesh trunk;
    const Builder on(trunk);
    on.Blob({.at = {0, 0.3f, 0.3f}, .radii = {0.24f, 0.2f, 0.3f}, .sides = 8, .finish = kPurple});
    on.Blob(
        {.at = {0, 0.25f, -0.08f}, .radii = {0.15f, 0.11f, 0.17f}, .sides = 7, .finish = kDark});
    on.Blob({.at = {0, 0.46f, 0.32f}, .radii = {0.07f, 0.05f, 0.14f}, .finish = kVenom});
    for (const float side : {-1.0f, 1.0f}) {
        on.Blob({.at = {0.06f * side, 0.31f, -0.2f}, .radii = glm::vec3(0.035f), .finish = kEye});
        on.Sweep({.path = {{0.05f * side, 0.2f, -0.22f}, {0.06f * side, 0.1f, -0.3f}},
                  .radius = 0.03f,
                  .taper = 0.2f,
                  .finish = kVenom});
    }
    return trunk;
}

/// `side` is -1 or 1; `z` is where its hip lies, and `reach` how far forward its foot is.
Mesh SpiderLeg(float side, float z, float reach) {
    Mesh leg;
    // The path starts at the very point where `Spider` puts the hip joint, so the leg turns about
    // its upper end. The foot rests at a height of 0.
    Builder(leg).Sweep({.path = {{0.1f * side, 0.24f, z},
                                 {0.34f * side, 0.46f, z + 0.5f * reach},
                                 {0.56f * side, 0.26f, z + 0.8f * reach},
                                 {0.66f * side, 0, z + reach}},
                        .radius = 0.035f,
                        .taper = 0.4f,
                        .sides = 5,
                        .finish = kDark});
    return leg;
}

/// One petal, which is pale at its tip and hollow along its rib.
void AddPetal(const Builder& on, float length, const Finish& finish) {
    // `along` runs from 0 at the foot to 1 at the tip, and `lean` is how far the point lies
    // outward, along z.
    const auto edge = [length](float along, float width, float lean) {
        return glm::vec3(width, 0.1f + along * length, 0.08f + lean);
    };
    const Points left{edge(0, -0.02f, 0), edge(0.3f, -0.1f, 0.07f), edge(0.6f, -0.105f, 0.1f)};
    const Points right{edge(0, 0.02f, 0), edge(0.3f, 0.1f, 0.07f), edge(0.6f, 0.105f, 0.1f)};
    // The rib leans further out than the edges, 0.14 against 0.1 at its widest, and this makes the
    // petal hollow.
    const Points rib{edge(0, 0, 0.01f), edge(0.3f, 0, 0.1f), edge(0.6f, 0, 0.14f)};
    const glm::vec3 tip = edge(1, 0, 0.04f);
    for (int part = 0; part < 2; ++part) {
        // The lower part has a darker tone than the upper one, and the right half a further shade,
        // so the rib shows as a crease.
        const Finish tone = part == 0 ? finish.Shaded(0.8f) : finish;
        on.Sheet({left[part], left[part + 1], rib[part + 1], rib[part]}, tone);
        on.Sheet({rib[part], rib[part + 1], right[part + 1], right[part]}, tone.Shaded(0.85f));
    }
    const Finish pale{glm::mix(finish.colour, glm::vec3(1), 0.4f)};
    on.Sheet({left[2], tip, rib[2]}, pale);
    on.Sheet({rib[2], tip, right[2]}, pale.Shaded(0.85f));
}

}  // namespace

Bytes Spider() {
    constexpr int kLegPairs = 4;
    JointedProp spider;
    const int body = spider.Joint("BODY", {0, 0.24f, 0});

    spider.Attach(body, SpiderBody());

    std::vector<JointedProp::Motion> crawl;
    // `Hump` is 0 at both ends, so the attack starts from the rest pose and returns to it.
    std::vector<JointedProp::Motion> attack{
        {body, [](float share) { return Placement{.pitch = 24 * Hump(share)}; }}};
    for (int pair = 0; pair < kLegPairs; ++pair) {
        for (const float side : {-1.0f, 1.0f}) {
            // From front to back the hips run from -0.16 to 0.14 and the reach from -0.3 to 0.33,
            // so the front legs stretch forward and the hind ones backward.
            const float z = -0.16f + 0.1f * pair;
            const float reach = -0.3f + 0.21f * pair;
            // The hips are children of the body, so the legs tilt along with it when it rears in
            // the attack.
            const int hip = spider.Joint(fmt::format("LEG_{}{}", pair, side < 0 ? "L" : "R"),
                                         {0.1f * side, 0.24f, z}, body);
            spider.Attach(hip, SpiderLeg(side, z, reach));
            // Right legs of even pairs and left legs of odd pairs share phase 0, and the other
            // four are half a cycle later. Neighbouring feet therefore rise in turn.
            const float phase = (pair % 2 == 0) == (side > 0) ? 0.0f : 0.5f;
            // The motions are kept until `Clip` is called after the loops, so they capture by
            // value. The roll is multiplied by `side` because lifting a foot takes opposite rolls
            // on the two sides.
            crawl.push_back({hip, [=](float share) {
                                 return Placement{.yaw = 22 * Wave(share, phase),
                                                  .roll = 12 * side * Wave(share, phase + 0.25f)};
                             }});
            // Only the front pair strikes; the other legs have no motion of their own in this
            // clip.
            if (pair == 0) {
                attack.push_back({hip, [=](float share) {
                                      return Placement{.yaw = -16 * side * Hump(share),
                                                       .roll = 42 * side * Hump(share)};
                                  }});
            }
        }
    }
    spider.Clip("CRAWL", 0.5f, /*loops=*/true, crawl);
    spider.Clip("ATTACK", 0.75f, /*loops=*/false, attack);
    return spider.File();
}

Bytes PoisonLotus() {
    JointedProp lotus;
    const int heart = lotus.Joint("HEART", glm::vec3(0));
    Mesh middle;
    Builder(middle).Blob({.at = {0, 0.16f, 0}, .radii = {0.1f, 0.09f, 0.1f}, .finish = kEye});
    lotus.Attach(heart, middle);
    std::vector<JointedProp::Motion> bloom;
    // From the inner ring to the outer one, the petals grow in number and length and open further,
    // in degrees.
    const struct {
        int petals;
        float length, open;
        Finish finish;
    } rings[] = {{6, 0.66f, 24, Finish{Rgb(0xd890f0)}},
                 {9, 0.86f, 48, Finish{Rgb(0xa85cd0)}},
                 {11, 0.98f, 74, Finish{Rgb(0x7840a8)}}};
    for (const auto& ring : rings) {
        for (int i = 0; i < ring.petals; ++i) {
            const float yaw = 360.0f * i / ring.petals;
            const Placement around{.yaw = yaw};
            // The joint sits at the foot of the petal: (0, 0.1, 0.08) is where `AddPetal` begins,
            // turned by the same yaw as the shape.
            const int petal =
                lotus.Joint("PETAL", around.Matrix() * glm::vec4(0, 0.1f, 0.08f, 1), heart);
            Mesh shape;
            AddPetal(Builder(shape).At(around), ring.length, ring.finish);
            lotus.Attach(petal, shape);
            // Outward, about an axis across the petal.
            const glm::vec3 across = around.Rotation() * glm::vec3(1, 0, 0);
            bloom.push_back({petal, [=, open = ring.open](float share) {
                                 // Fully open at a share of 0.625, about 0.9 s into the clip, and
                                 // held there until the end.
                                 const float angle = open * std::min(1.6f * share, 1.0f);
                                 // The axis lies level, so its x and z parts divide the angle. At
                                 // yaw 0 it is all pitch, towards +z; at yaw 90 the axis is -z,
                                 // and a negative roll tips the petal towards +x.
                                 return Placement{.pitch = angle * across.x,
                                                  .roll = angle * across.z};
                             }});
        }
    }
    lotus.Clip("BLOOM", 1.45f, /*loops=*/false, bloom);
    return lotus.File();
}

}  // namespace Orvessa::Keepwright::Content
