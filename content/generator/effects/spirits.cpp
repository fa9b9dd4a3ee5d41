#include "content/generator/effects/spirits.hpp"

#include "content/generator/kit/mesh/glb_writer.hpp"
#include "content/generator/kit/rig/figure.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/headgear.hpp"
#include "content/generator/kit/rig/moves.hpp"
#include "content/generator/kit/rig/outfit.hpp"
#include "content/generator/kit/rig/resized.hpp"
#include "content/generator/kit/rig/weapons.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;
using namespace Models::Figures;

constexpr Finish kIvory{Rgb(0xf6eedc)};
constexpr Finish kJade{Rgb(0x8cc8a4)};

/// It droops from the fist.
Mesh WillowBranch() {
    Mesh branch;
    const Builder on(branch);
    on.Sweep({.path = {{0, -0.05f, 0}, {0, 0.12f, 0.01f}, {0, 0.22f, 0.06f}, {0, 0.24f, 0.14f}},
              .radius = 0.008f,
              .finish = Finish{Rgb(0x7a6a40)}});
    for (int leaf = 0; leaf < 8; ++leaf) {
        const float along = leaf / 7.0f;
        const float side = leaf % 2 == 0 ? 1.0f : -1.0f;
        const glm::vec3 root(0, 0.1f + 0.14f * along, 0.12f * along * along);
        on.Sheet({root, root + glm::vec3(0.03f * side, -0.03f, 0.02f),
                  root + glm::vec3(0.05f * side, -0.1f, 0.03f),
                  root + glm::vec3(0.012f * side, -0.05f, 0.01f)},
                 Finish{Rgb(0x6cae58)});
    }
    return branch;
}

Mesh Vase() {
    Mesh vase;
    Builder(vase).Lathe({.at = {0, -0.07f, 0},
                         .profile = {{0.02f, 0}, {0.045f, 0.05f}, {0.02f, 0.12f}, {0.03f, 0.15f}},
                         .smooth = true,
                         .finish = kJade});
    return vase;
}

/// A wheel of golden rays behind the head.
void Aureole(Skin& skin, const Finish& gold, const Finish& light) {
    constexpr int kRays = 20;
    constexpr float kRadius = 0.2f;
    const Builder wheel = skin.On(Spine2).At({.at = {0, 0.9f, -0.15f}, .pitch = 90});
    for (const float radius : {kRadius, 0.62f * kRadius}) {
        wheel.Lathe({.profile = {{radius - 0.01f, 0},
                                 {radius, -0.008f},
                                 {radius + 0.01f, 0},
                                 {radius, 0.008f},
                                 {radius - 0.01f, 0}},
                     .sides = 2 * kRays,
                     .smooth = true,
                     .open = true,
                     .finish = gold});
    }
    for (int ray = 0; ray < kRays; ++ray) {
        const float length = ray % 2 == 0 ? 0.1f : 0.055f;
        wheel.At({.yaw = 360.0f * ray / kRays})
            .Sheet({{-0.016f, 0, kRadius + 0.012f},
                    {0, 0, kRadius + length},
                    {0.016f, 0, kRadius + 0.012f}},
                   ray % 2 == 0 ? gold : light);
    }
}

/// A veil that falls down her back, with a band of silk and a lotus on it.
void Veil(Skin& skin, const Finish& cloth, const Finish& silk) {
    const struct {
        float height, half, middle, edge;  ///< the last two are depths
    } rows[] = {{0.8f, 0.08f, -0.1f, -0.04f},
                {0.7f, 0.165f, -0.13f, -0.07f},
                {0.56f, 0.18f, -0.15f, -0.08f},
                {0.46f, 0.2f, -0.17f, -0.09f},
                {0.4f, 0.22f, -0.19f, -0.1f}};
    const struct {
        float to;
        Finish finish;
    } strips[] = {{0.26f, silk}, {0.33f, kGold}, {0.9f, cloth}, {1, kGold}};
    const auto at = [&](std::size_t row, float share) {
        return glm::vec3(share * rows[row].half, rows[row].height,
                         glm::mix(rows[row].middle, rows[row].edge, share * share));
    };
    for (const Builder& side : BothSides(skin.Trunk())) {
        for (std::size_t row = 0; row + 1 < std::size(rows); ++row) {
            const bool isHem = row + 2 == std::size(rows);
            float from = 0;
            for (const auto& strip : strips) {
                side.Sheet(
                    {at(row, from), at(row, strip.to), at(row + 1, strip.to), at(row + 1, from)},
                    isHem ? kGold : strip.finish);
                from = strip.to;
            }
        }
        for (const float turn : {0.0f, 34.0f, 66.0f}) {
            side.At({.at = {0, 0.53f, -0.166f}, .roll = -turn})
                .Sheet({{0, 0, 0}, {-0.022f, 0.05f, 0}, {0, 0.1f, 0}, {0.022f, 0.05f, 0}}, kGold);
        }
    }
}

/// The goddess is seen from the waist up. She rises out of a lotus that floats over the head of the
/// hero who stands before her, and is small enough to stay below the top of the screen.
constexpr float kStature = 0.78f;
constexpr float kSeat = 0.34f / kStature;

/// What lies below the lotus is drawn up into it.
Mesh Seated(Mesh body) {
    for (SubMesh& part : body.subMeshes) {
        for (Vertex& vertex : part.vertices) {
            vertex.position.y = std::max(vertex.position.y, kSeat);
        }
    }
    return body;
}

void LotusSeat(Skin& skin, const Finish& petal, const Finish& tip) {
    const struct {
        int petals;
        float out, up, turn;
    } rings[] = {{11, 0.36f, 0.05f, 0}, {11, 0.32f, 0.13f, 0.5f}, {9, 0.24f, 0.17f, 0.2f}};
    const Builder seat = skin.On(Hips).Above(kSeat);
    seat.Lathe({.profile = {{0.05f, 0}, {0.2f, 0.01f}, {0.2f, 0.05f}},
                .sides = 14,
                .finish = Finish{Rgb(0xf4d878)}});
    for (const auto& ring : rings) {
        for (int i = 0; i < ring.petals; ++i) {
            const Builder one = seat.At({.yaw = 360.0f * (i + ring.turn) / ring.petals});
            const glm::vec3 end(0, ring.up, ring.out);
            const glm::vec3 left(-0.08f, 0.35f * ring.up, 0.8f * ring.out);
            const glm::vec3 right(0.08f, 0.35f * ring.up, 0.8f * ring.out);
            one.Sheet({{-0.05f, 0, 0.14f}, left, right, {0.05f, 0, 0.14f}}, petal);
            one.Sheet({left, end, right}, tip);
        }
    }
}

/// The branch dips into the air three times.
Motion Sprinkle() {
    constexpr float kFlicks[] = {1.5f, 2.1f, 2.7f};
    constexpr float kSideways = 90;  // the game expects her to look along +x
    const Pose calm{.right = {.at = {0.16f, 0.62f, 0.2f}, .yaw = 0, .pitch = 20},
                    .left = {.at = {-0.08f, 0.56f, 0.2f}, .yaw = 0, .pitch = 0},
                    .spin = kSideways};
    Pose raised = calm;
    raised.right = {.at = {0.24f, 0.92f, 0.12f}, .yaw = 20, .pitch = 0};
    Pose flicked = calm;
    flicked.chest = {.yaw = -8, .pitch = 6};
    flicked.head = {.pitch = 8};
    flicked.right = {.at = {0.2f, 0.78f, 0.32f}, .yaw = -10, .pitch = 75};

    std::vector<Key> keys{{.time = 0, .pose = calm}};
    for (const float flick : kFlicks) {
        keys.push_back({.time = flick - 0.3f, .pose = raised});
        keys.push_back({.time = flick, .pose = flicked, .ease = Ease::Accelerating});
    }
    keys.push_back({.time = 3.4f, .pose = calm});
    return Keyed({.length = 4}, keys);
}

}  // namespace

Bytes IceFairy() {
    constexpr float kSwung = 0.5f;
    const Figure fairy{
        .body = Dress(Gown(kIvory, kWhite, kIce,
                           {{LongHair, kIce}, {Crown, kWhite, kIce}, {Streamer, kWhite}}),
                      Detail::Hero),
        .rightWeapon = Weapon{Sword, kWhite, kIce, 1.3f}.Made(),
        .clips = {
            Perform("CUT", Blow(Stances::kBlade, Moves::kSlash, {.length = 1, .strike = kSwung}))}};
    return ToGlb("FAIRY", fairy.Posed("CUT", kSwung));
}

Bytes GoddessOfMercy() {
    const Figure goddess = Resized(
        {.body = Seated(Dress(Gown(kIvory, kGold, kJade,
                                   {{Hood, kIvory},
                                    {Crown, kGold, kJade},
                                    {Aureole, kGold, Finish{Rgb(0xfff0b8)}},
                                    {LotusSeat, Finish{Rgb(0xf09cb8)}, Finish{Rgb(0xffd8e0)}},
                                    {Veil, kIvory, Finish{Rgb(0x5cb48c)}},
                                    {Streamer, Finish{Rgb(0xf0a8b8)}}}),
                              Detail::Hero)),
         .rightWeapon = WillowBranch(),
         .leftWeapon = Vase(),
         .clips = {Perform("SPRINKLE", Sprinkle())}},
        kStature);
    Model model = Rigged(goddess.skeleton);
    AddSkin(model, "BODY", goddess.body);
    AddGrip(model, "BRANCH", RightHand, goddess.rightWeapon);
    AddGrip(model, "VASE", LeftHand, goddess.leftWeapon);
    AddClips(model, goddess.clips);
    return ToGlb(model);
}

}  // namespace Orvessa::Keepwright::Content
