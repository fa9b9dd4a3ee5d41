/*
 * Builds two animated apparitions and returns each as GLB bytes. Small functions that take a Skin
 * and a few finishes add hair, halo, robe and lotus; the gown lists them with their colours, and
 * Dress turns the whole into one body mesh. What the hands hold is modelled apart. The goddess
 * depends on the order of her steps: her body is dressed at full height, then flattened below the
 * seat, and only then resized, so the helpers work in units from before the resizing.
 */
#include "content/generator/effects/models.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/rig/figure.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/head.hpp"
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
        // Squaring the depth makes the leaves follow the bend of the stem: the first sits at
        // height 0.1 and depth 0, the last at height 0.24 and depth 0.12. Each leaf's point hangs
        // 0.1 below its root, and the sides alternate.
        const glm::vec3 root(0, 0.1f + 0.14f * along, 0.12f * along * along);
        on.Sheet({root, root + glm::vec3(0.03f * side, -0.03f, 0.02f),
                  root + glm::vec3(0.05f * side, -0.1f, 0.03f),
                  root + glm::vec3(0.012f * side, -0.05f, 0.01f)},
                 Finish{Rgb(0x6cae58)});
    }
    return branch;
}

// The profile is 0.15 high and starts 0.07 below the origin, so the origin, where the hand holds
// it, lies near the middle of the vase.
Mesh Vase() {
    Mesh vase;
    Builder(vase).Lathe({.at = {0, -0.07f, 0},
                         .profile = {{0.02f, 0}, {0.045f, 0.05f}, {0.02f, 0.12f}, {0.03f, 0.15f}},
                         .smooth = true,
                         .finish = kJade});
    return vase;
}

/// A thin ring of light around the head.
void Aureole(Skin& skin, const Finish& gold, const Finish& light) {
    constexpr int kRays = 24;
    constexpr float kRadius = 0.17f;
    // The pitch lays the lathe's upright axis along the line of sight, so the ring faces forward.
    // It hangs on the spine and not on the head, so the nod in Sprinkle does not tilt it.
    const Builder wheel = skin.On(Spine2).At({.at = {0, 0.9f, -0.06f}, .pitch = 90});
    // The profile ends on the point where it began, which closes the tube's diamond-shaped
    // section.
    wheel.Lathe({.profile = {{kRadius - 0.005f, 0},
                             {kRadius, -0.005f},
                             {kRadius + 0.005f, 0},
                             {kRadius, 0.005f},
                             {kRadius - 0.005f, 0}},
                 .sides = 2 * kRays,
                 .smooth = true,
                 .open = true,
                 .finish = gold});
    for (int ray = 0; ray < kRays; ++ray) {
        // Long and short rays take turns, 15 degrees apart. They begin 0.01 outside the ring's
        // middle line, so they clear the tube, which is 0.005 thick to either side.
        const float length = ray % 2 == 0 ? 0.055f : 0.03f;
        wheel.At({.yaw = 360.0f * ray / kRays})
            .Sheet({{-0.006f, 0, kRadius + 0.01f},
                    {0, 0, kRadius + length},
                    {0.006f, 0, kRadius + 0.01f}},
                   light);
    }
}

/// A high knot, and hair that falls down her back.
void Tresses(Skin& skin, const Finish& hair, const Finish& pin) {
    LongHair(skin, hair, hair);
    const Builder head = skin.OnHead();
    skin.Ball(head, {0, 0.19f, -0.02f}, {0.07f, 0.075f, 0.07f}, hair);
    head.Lathe({.at = {0, 0.125f, -0.02f},
                .profile = {{0.066f, 0}, {0.07f, 0.015f}, {0.062f, 0.03f}},
                .sides = 14,
                .smooth = true,
                .open = true,
                .finish = pin});
    head.Bar({-0.13f, 0.19f, -0.03f}, {0.13f, 0.21f, -0.03f}, 0.014f, pin);
    // This fall hangs on the trunk, so it stays against the back when the head moves. It narrows
    // from a half width of 0.066 at the top to 0.034 near the tip, and lies further back the lower
    // it gets.
    skin.Tube(skin.Trunk(),
              {{.y = 0.5f, .z = -0.15f},
               {.y = 0.56f, .half = {0.034f, 0.016f}, .z = -0.148f},
               {.y = 0.68f, .half = {0.048f, 0.026f}, .z = -0.122f},
               {.y = 0.8f, .half = {0.066f, 0.045f}, .z = -0.06f}},
              hair);
}

/// It falls in folds from her shoulders, and widens towards its golden hem.
void RobeOfMercy(Skin& skin, const Finish& cloth, const Finish& hem) {
    const struct {
        float height, half, middle, edge;  ///< the last two are depths
    } rows[] = {{0.775f, 0.055f, -0.055f, -0.03f}, {0.745f, 0.15f, -0.088f, -0.04f},
                {0.66f, 0.185f, -0.118f, -0.06f},  {0.55f, 0.19f, -0.138f, -0.08f},
                {0.47f, 0.215f, -0.165f, -0.1f},   {0.45f, 0.222f, -0.172f, -0.104f}};
    constexpr int kFolds = 5;
    // Gives one corner of the cloth on one half of the back. The squared share bends the cloth
    // forward slowly near the spine and faster towards the side. Odd folds are pushed forward by
    // 0.006 per row, so the top is smooth and the folds deepen downwards: row 5, fold 1 has x =
    // 0.2 * 0.222 = 0.044 and a depth of about -0.169 + 0.03 = -0.139.
    const auto at = [&](std::size_t row, int fold) {
        const float share = 1.0f * fold / kFolds;
        const float depth = fold % 2 == 0 ? 0 : 0.006f * static_cast<float>(row);
        return glm::vec3(share * rows[row].half, rows[row].height,
                         glm::mix(rows[row].middle, rows[row].edge, share * share) + depth);
    };
    // Fold 0 lies at x = 0 and is never pushed forward, so the two halves meet in the middle
    // without a gap.
    for (const Builder& side : BothSides(skin.Trunk())) {
        for (std::size_t row = 0; row + 1 < std::size(rows); ++row) {
            // Six rows make five strips; the first and the last of them are trimmed.
            const bool isHem = row == 0 || row + 2 == std::size(rows);
            for (int fold = 0; fold < kFolds; ++fold) {
                side.Sheet(
                    {at(row, fold), at(row, fold + 1), at(row + 1, fold + 1), at(row + 1, fold)},
                    isHem ? hem : cloth.Shaded(fold % 2 == 0 ? 1 : 0.84f));
            }
        }
    }
}

/// The goddess is seen from the waist up. She rises out of a lotus that floats over the head of the
/// hero who stands before her, and is small enough to stay below the top of the screen.
constexpr float kStature = 0.78f;
constexpr float kSeat = 0.34f / kStature;

/// What lies below the lotus is drawn up into it.
Mesh Seated(Mesh body) {
    // Only the height is clamped, so everything lower ends up as a flat layer at the seat, inside
    // the flower. The body comes in by value, so the caller's mesh stays as it was.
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
        // The turn is a share of the step between two petals. With 0.5 and 11 petals it is about
        // 16 degrees, which puts the second ring over the gaps of the first.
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
            // A petal is a broad base and a tip in another finish, which share the edge from left
            // to right. The base starts 0.14 from the axis, within the disc's radius of 0.2, so no
            // gap shows between them.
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
    // Both other poses start as copies of the calm one, so the left hand with the vase and the
    // sideways spin stay the same throughout.
    Pose raised = calm;
    raised.right = {.at = {0.24f, 0.92f, 0.12f}, .yaw = 20, .pitch = 0};
    Pose flicked = calm;
    flicked.chest = {.yaw = -8, .pitch = 6};
    flicked.head = {.pitch = 8};
    flicked.right = {.at = {0.2f, 0.78f, 0.32f}, .yaw = -10, .pitch = 75};

    std::vector<Key> keys{{.time = 0, .pose = calm}};
    // Each flick is led by a raised pose 0.3 earlier, so the keys run 1.2, 1.5, 1.8, 2.1, 2.4,
    // 2.7. Flicks closer together than that lead would put the keys out of order.
    for (const float flick : kFlicks) {
        keys.push_back({.time = flick - 0.3f, .pose = raised});
        keys.push_back({.time = flick, .pose = flicked, .ease = Ease::Accelerating});
    }
    // Back in the first pose, which leaves 0.6 of rest before the clip ends at 4.
    keys.push_back({.time = 3.4f, .pose = calm});
    return Keyed({.length = 4}, keys);
}

}  // namespace

Bytes IceFairy() {
    // Serves both as the moment of the strike and as the moment at which the figure is posed, so
    // the two cannot drift apart.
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
    constexpr Finish kSilk{Rgb(0xc0bec8)};  // her own light makes it white
    const Figure goddess = Resized(
        {.body = Seated(Dress(Gown(kSilk, kGold, kJade,
                                   {{Tresses, Finish{Rgb(0x221e2e)}, kGold},
                                    {Crown, kGold, kJade},
                                    {Aureole, kGold, Finish{Rgb(0xfff0b8)}},
                                    {LotusSeat, Finish{Rgb(0xf09cb8)}, Finish{Rgb(0xffd8e0)}},
                                    {RobeOfMercy, kSilk, kGold}}),
                              Detail::Hero)),
         .rightWeapon = WillowBranch(),
         .leftWeapon = Vase(),
         .clips = {Perform("SPRINKLE", Sprinkle())}},
        kStature);
    // The skeleton comes first, since the skin, the grips and the clips are all added to the model
    // made from it. Branch and vase are added under names of their own, each to its own hand;
    // Sprinkle moves the right one, so the branch has to be there.
    Model model = Rigged(goddess.skeleton);
    AddSkin(model, "BODY", goddess.body);
    AddGrip(model, "BRANCH", RightHand, goddess.rightWeapon);
    AddGrip(model, "VASE", LeftHand, goddess.leftWeapon);
    AddClips(model, goddess.clips);
    return ToGlb(model);
}

}  // namespace Orvessa::Keepwright::Content
