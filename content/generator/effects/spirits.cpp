#include "content/generator/effects/spirits.hpp"

#include "content/generator/kit/mesh/glb_writer.hpp"
#include "content/generator/kit/rig/figure.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/headgear.hpp"
#include "content/generator/kit/rig/moves.hpp"
#include "content/generator/kit/rig/outfit.hpp"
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
    const Figure goddess{
        .body = Dress(
            Gown(kIvory, kGold, kJade, {{Hood, kIvory}, {Crown, kGold, kJade}, {Streamer, kJade}}),
            Detail::Hero),
        .rightWeapon = WillowBranch(),
        .leftWeapon = Vase(),
        .clips = {Perform("SPRINKLE", Sprinkle())}};
    Model model = Rigged(goddess.skeleton);
    AddSkin(model, "BODY", goddess.body);
    AddGrip(model, "BRANCH", RightHand, goddess.rightWeapon);
    AddGrip(model, "VASE", LeftHand, goddess.leftWeapon);
    AddClips(model, goddess.clips);
    return ToGlb(model);
}

}  // namespace Orvessa::Keepwright::Content
