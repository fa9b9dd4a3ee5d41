#include "content/generator/effects/skill_models.hpp"

#include "content/generator/effects/flying_swords.hpp"
#include "content/generator/effects/golden_things.hpp"
#include "content/generator/effects/great_weapons.hpp"
#include "content/generator/effects/jointed_prop.hpp"
#include "content/generator/effects/spirits.hpp"
#include "content/generator/kit/mesh/glb_writer.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;

constexpr Finish kJade{Rgb(0x3c9c66)};
constexpr Finish kPaleJade{Rgb(0xa8dcb8)};
constexpr Finish kBronze{Rgb(0xb07a34)};
constexpr Finish kDark{Rgb(0x2c3a30)};
constexpr Finish kVenom{Rgb(0x74a83c)};
constexpr Finish kPurple{Rgb(0x5e3c7c)};
constexpr Finish kEye{Rgb(0xe8c040)};
constexpr Finish kMaw{Rgb(0x7a1c3c)};

float Wave(float share, float phase = 0) {
    return std::sin(2 * glm::pi<float>() * (share + phase));
}

/// Rises to 1 in the middle, and falls again.
float Hump(float share) {
    return std::sin(glm::pi<float>() * share);
}

// ---- Đường Môn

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

/// Its head lies at -z.
Bytes Spider() {
    constexpr int kLegPairs = 4;
    JointedProp spider;
    const int body = spider.Joint("BODY", {0, 0.24f, 0});

    spider.Attach(body, SpiderBody());

    std::vector<JointedProp::Motion> crawl;
    std::vector<JointedProp::Motion> attack{
        {body, [](float share) { return Placement{.pitch = 24 * Hump(share)}; }}};
    for (int pair = 0; pair < kLegPairs; ++pair) {
        for (const float side : {-1.0f, 1.0f}) {
            const float z = -0.16f + 0.1f * pair;
            const float reach = -0.3f + 0.21f * pair;
            const int hip = spider.Joint(fmt::format("LEG_{}{}", pair, side < 0 ? "L" : "R"),
                                         {0.1f * side, 0.24f, z}, body);
            spider.Attach(hip, SpiderLeg(side, z, reach));
            const float phase = (pair % 2 == 0) == (side > 0) ? 0.0f : 0.5f;
            crawl.push_back({hip, [=](float share) {
                                 return Placement{.yaw = 22 * Wave(share, phase),
                                                  .roll = 12 * side * Wave(share, phase + 0.25f)};
                             }});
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

/// Two rings of petals, closed at first.
Bytes PoisonLotus() {
    JointedProp lotus;
    const int heart = lotus.Joint("HEART", glm::vec3(0));
    Mesh middle;
    Builder(middle).Blob({.at = {0, 0.2f, 0}, .radii = {0.16f, 0.14f, 0.16f}, .finish = kVenom});
    lotus.Attach(heart, middle);
    std::vector<JointedProp::Motion> bloom;
    const struct {
        int petals;
        float length, open;
        Finish finish;
    } rings[] = {{6, 0.8f, 38, kPaleJade}, {8, 1, 66, kPurple}};
    for (const auto& ring : rings) {
        for (int i = 0; i < ring.petals; ++i) {
            const float yaw = 360.0f * i / ring.petals;
            const Placement around{.yaw = yaw};
            const int petal =
                lotus.Joint("PETAL", around.Matrix() * glm::vec4(0, 0.1f, 0.08f, 1), heart);
            Mesh shape;
            Builder(shape).At(around).Sheet({{0, 0.1f, 0.08f},
                                             {-0.2f, 0.1f + 0.45f * ring.length, 0.2f},
                                             {0, 0.1f + ring.length, 0.1f},
                                             {0.2f, 0.1f + 0.45f * ring.length, 0.2f}},
                                            ring.finish);
            lotus.Attach(petal, shape);
            // Outward, about an axis across the petal.
            const glm::vec3 across = around.Rotation() * glm::vec3(1, 0, 0);
            bloom.push_back({petal, [=, open = ring.open](float share) {
                                 const float angle = open * std::min(1.6f * share, 1.0f);
                                 return Placement{.pitch = angle * across.x,
                                                  .roll = angle * across.z};
                             }});
        }
    }
    lotus.Clip("BLOOM", 1.45f, /*loops=*/false, bloom);
    return lotus.File();
}

// ---- Ngũ Độc

/// It rises from the origin, and its palm faces -z.
Bytes DemonArm() {
    constexpr float kWrist = 0.5f;
    JointedProp arm;
    const int elbow = arm.Joint("ELBOW", glm::vec3(0));
    const int wrist = arm.Joint("WRIST", {0, kWrist, 0}, elbow);
    Mesh forearm;
    Builder(forearm).Sweep({.path = {{0, -0.3f, 0}, {0, 0.15f, 0.03f}, {0, kWrist, 0}},
                            .radius = 0.15f,
                            .swell = {1, 1.15f, 0.65f},
                            .sides = 8,
                            .finish = kPurple});
    for (const float height : {0.06f, 0.2f, 0.34f}) {
        Builder(forearm).Sweep({.path = {{0, height, 0.12f}, {0, height + 0.08f, 0.24f}},
                                .radius = 0.05f,
                                .taper = 0.1f,
                                .finish = kVenom});
    }
    arm.Attach(elbow, forearm);
    Mesh palm;
    Builder(palm).Blob(
        {.at = {0, kWrist + 0.12f, 0}, .radii = {0.16f, 0.15f, 0.08f}, .finish = kPurple});
    arm.Attach(wrist, palm);

    const auto close = [](float share) { return glm::smoothstep(0.55f, 0.65f, share); };
    std::vector<JointedProp::Motion> grab{
        {wrist, [=](float share) { return Placement{.pitch = -22 + 50 * (1 - close(share))}; }}};
    for (int finger = 0; finger < 5; ++finger) {
        const float x = -0.16f + 0.08f * finger;
        const glm::vec3 root(x, kWrist + 0.22f - 1.2f * x * x, 0);
        const int knuckle = arm.Joint("FINGER", root, wrist);
        Mesh shape;
        Builder(shape).Sweep({.path = {root, root + glm::vec3(0.5f * x, 0.13f, -0.02f),
                                       root + glm::vec3(0.7f * x, 0.24f, -0.1f)},
                              .radius = 0.042f,
                              .taper = 0.25f,
                              .sides = 5,
                              .finish = kVenom});
        arm.Attach(knuckle, shape);
        grab.push_back(
            {knuckle, [=](float share) { return Placement{.pitch = 18 - 82 * close(share)}; }});
    }
    arm.Clip("GRAB", 2.1f, /*loops=*/false, grab);
    return arm.File();
}

/// It sits on the ground, and looks along +z.
Bytes Toad() {
    Mesh toad;
    const Builder on(toad);
    on.Blob({.at = {0, 0.32f, -0.05f},
             .radii = {0.42f, 0.32f, 0.46f},
             .sides = 9,
             .bands = 6,
             .smooth = true,
             .finish = Finish{Rgb(0x46702c)}});
    on.Blob({.at = {0, 0.36f, 0.34f},
             .radii = {0.32f, 0.2f, 0.24f},
             .sides = 8,
             .smooth = true,
             .finish = Finish{Rgb(0x588038)}});
    on.Blob({.at = {0, 0.2f, 0.3f},
             .radii = {0.3f, 0.18f, 0.26f},
             .sides = 8,
             .smooth = true,
             .finish = Finish{Rgb(0xb4b478)}});
    on.Bar({-0.26f, 0.31f, 0.46f}, {0.26f, 0.31f, 0.46f}, 0.03f, kMaw);
    for (const float side : {-1.0f, 1.0f}) {
        on.Blob({.at = {0.2f * side, 0.55f, 0.32f},
                 .radii = glm::vec3(0.1f),
                 .smooth = true,
                 .finish = kEye});
        on.Blob(
            {.at = {0.21f * side, 0.57f, 0.4f}, .radii = {0.025f, 0.06f, 0.04f}, .finish = kDark});
        on.Blob({.at = {0.42f * side, 0.2f, -0.24f},
                 .radii = {0.16f, 0.2f, 0.26f},
                 .smooth = true,
                 .finish = Finish{Rgb(0x3c6028)}});
        for (const glm::vec2 foot : {glm::vec2(0.46f, -0.02f), glm::vec2(0.3f, 0.46f)}) {
            for (const float toe : {-0.1f, 0.0f, 0.1f}) {
                on.Sweep({.path = {{foot.x * side, 0.05f, foot.y},
                                   {(foot.x + toe) * side, 0.03f, foot.y + 0.18f}},
                          .radius = 0.04f,
                          .finish = Finish{Rgb(0x588038)}});
            }
        }
    }
    for (const glm::vec3 wart : {glm::vec3(0.16f, 0.6f, -0.08f), glm::vec3(-0.14f, 0.62f, -0.2f),
                                 glm::vec3(0.04f, 0.63f, 0.04f), glm::vec3(-0.26f, 0.5f, 0.02f),
                                 glm::vec3(0.28f, 0.46f, -0.24f)}) {
        on.Blob({.at = wart, .radii = glm::vec3(0.06f), .finish = kPurple});
    }
    return ToGlb("TOAD", toad);
}

// ---- Minh Giáo

/// A plaque with a flame on it, which faces +z.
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
    for (const float side : {-1.0f, 1.0f}) {
        plate(1, 0.04f * side, kBronze);
        plate(0.82f, 0.05f * side, kDark);
        on.Sheet({{-0.1f, -0.22f, 0.06f * side},
                  {-0.12f, 0, 0.06f * side},
                  {0, 0.26f, 0.06f * side},
                  {0.12f, 0, 0.06f * side},
                  {0.1f, -0.22f, 0.06f * side}},
                 kPaleJade);
    }
    for (std::size_t i = 0; i < outline.size(); ++i) {
        on.Bar(outline[i], outline[(i + 1) % outline.size()], 0.07f, kJade);
    }
    return ToGlb("TOKEN", token);
}

/// Its handle runs up to the head.
Bytes WarHammer() {
    Mesh hammer;
    const Builder on(hammer);
    on.Lathe({.profile = {{0.04f, 0}, {0.04f, 0.95f}}, .finish = kDark});
    on.Blob({.at = {0, 0, 0}, .radii = glm::vec3(0.07f), .finish = kBronze});
    on.Box({.at = {0, 0.82f, 0}, .size = {0.34f, 0.32f, 0.62f}, .bottom = true, .finish = kJade});
    for (const float end : {-0.33f, 0.33f}) {
        on.Box({.at = {0, 0.79f, end},
                .size = {0.42f, 0.38f, 0.1f},
                .bottom = true,
                .finish = kBronze});
    }
    on.Box({.at = {0, 1.1f, 0}, .size = {0.16f, 0.12f, 0.16f}, .taper = 0.3f, .finish = kPaleJade});
    return ToGlb("HAMMER", hammer);
}

/// Its neck comes up from below.
Mesh SerpentBody() {
    Mesh body;
    Builder(body).Sweep({.path = {{0, -0.01f, -0.02f},
                                  {0, -0.04f, -0.16f},
                                  {0, -0.22f, -0.3f},
                                  {0, -0.6f, -0.32f},
                                  {0, -1.1f, -0.2f},
                                  {0, -2.6f, -0.1f}},
                         .radius = 0.15f,
                         .swell = {0.9f, 0.8f, 0.9f, 1.05f, 1.1f, 1},
                         .sides = 9,
                         .smooth = true,
                         .finish = kJade});
    for (int scale = 0; scale < 6; ++scale) {
        Builder(body).Sweep(
            {.path = {{0, 0.02f - 0.22f * scale, -0.2f - 0.1f * std::min(scale, 2)},
                      {0, 0.08f - 0.22f * scale, -0.42f - 0.08f * std::min(scale, 2)}},
             .radius = 0.06f,
             .taper = 0.1f,
             .finish = kPaleJade});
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
             .finish = Finish{Rgb(0x2e8452)}});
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
    Builder(jaw)
        .At({.at = {0, -0.05f, 0.02f}, .pitch = 48})
        .Blob({.at = {0, -0.01f, 0.16f},
               .radii = {0.14f, 0.05f, 0.24f},
               .sides = 8,
               .smooth = true,
               .finish = kPaleJade});
    return jaw;
}

/// Its open mouth points along +z.
Bytes JadeSerpent() {
    JointedProp serpent;
    const int neck = serpent.Joint("NECK", glm::vec3(0));
    const int head = serpent.Joint("HEAD", glm::vec3(0), neck);
    const int jaw = serpent.Joint("SERP_JAW", {0, -0.04f, 0.02f}, head);
    serpent.Attach(neck, SerpentBody());
    serpent.Attach(head, SerpentSkull());
    serpent.Attach(jaw, SerpentJaw());
    return serpent.File();
}

}  // namespace

void WriteSkillModels(Output& output) {
    const struct {
        std::string_view name;
        Bytes (*build)();
    } models[] = {
        {"DM_SPIDER", Spider},
        {"DM_LOTUS", PoisonLotus},
        {"ND_DEMON_ARM", DemonArm},
        {"ND_TOAD", Toad},
        {"MG_TOKEN", FireToken},
        {"MG_HAMMER", WarHammer},
        {"MG_SERPENT", JadeSerpent},
        {"DT_QISWORD", QiSword},
        {"DT_HAND", PointingHand},
        {"VD_SWORD", StraightSword},
        {"VK_SWORD_1", BroadSword},
        {"VK_SWORD_3", JadeSword},
        {"VK_SWORD_4", WingedSword},
        {"TY_FAIRY", IceFairy},
        {"NM_GUANYIN", GoddessOfMercy},
        {"TN_METEOR", Meteor},
        {"TN_BELL", GreatBell},
        {"TN_SPEAR", FireSpear},
        {"TV_HAMMER", DrumHammer},
        {"KC_BELL", GlassBell},
        {"TL_SABER", GoldenSaber},
        {"TL_STAFF", GoldenStaff},
        {"TL_LION", LionHead},
        {"TL_PALM", GiantHand},
        {"TL_ARHAT", Arhat},
        {"TL_ARHAT_SLAM", LeapingArhat},
    };
    for (const auto& model : models) {
        const std::string path = fmt::format("ZARN_BENCH/{0}/{0}", model.name);
        output.Write(path + ".glb", model.build());
        Figures::WriteWhiteTexture(output, path + "_basecolor");
    }
    Figures::WriteWhiteTexture(output, "ZARN_BENCH/DM_LOTUS/DM_PETAL");
}

}  // namespace Orvessa::Keepwright::Content
