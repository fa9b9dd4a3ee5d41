/*
 * Builds the people of the town in two forms. Townspeople dresses three bodies that share one set
 * of clips, and WriteBody turns each into a rigged model, a white texture and a line of strides
 * and height. The workers of the flat map become rendered sheets instead, where a SheetAction
 * names the clip to pose and the figure has to carry a clip of that name. Town bodies are scaled
 * by kCommonStature, flat ones by kStature.
 */
#include <fmt/format.h>

#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/head.hpp"
#include "content/generator/kit/rig/outfit.hpp"
#include "content/generator/kit/rig/sheet.hpp"
#include "content/generator/town_life/town_life.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

/// What a unit of the model measures in the town, for soldiers too.
constexpr float kTownMetresPerUnit = 1.54f;

/// Pale, since the game dyes it by trade.
constexpr Finish kUndyed{Rgb(0xfff0d0)};

Outfit Peasant() {
    return {.coat = kUndyed,
            .trim = kRed,
            .sash = kRed,
            .trousers = kBlue,
            .skin = kWeathered,
            .look = Look::Calm,
            .pieces = {{Topknot, kBlack, kUmber}, {Headband, kRed, kRed}}};
}

Outfit Woman() {
    return {.cut = Cut::Robe,
            .coat = kWine,
            .trim = kPink,
            .sash = kMint,
            .skin = kFair,
            .look = Look::Woman,
            .pieces = {{LongHair, kBlack}, {Turban, kCharcoal, kWine}}};
}

Outfit Novice() {
    return {.cut = Cut::Robe,
            .coat = kOrange,
            .trim = kYellow,
            .sash = kWine,
            .look = Look::Calm,
            .pieces = {{Beads, kUmber, kWine}}};
}

void WriteBody(Output& output, const Townsman& townsman) {
    const std::string base = "ZARN_3D/CIV/CIV_" + townsman.key;
    // The model and the strides below both come from this resized figure, so the text describes
    // the very clips it is written beside.
    const Figure figure = townsman.InTown();
    Model model = Rigged(figure.skeleton);
    AddSkin(model, "CIV_BODY", figure.body);
    AddGrip(model, "TOOL_GRIP", RightHand);
    AddClips(model, figure.clips);
    output.Write(base + ".glb", ToGlb(model));
    WriteWhiteTexture(output, base + "_basecolor");

    // The result is dereferenced at once, so EverydayClips has to provide each clip asked for
    // here: WALK, RUN and CARRY.
    const auto stride = [&](std::string_view clip) { return figure.FindClip(clip)->timing.stride; };
    // Height goes out in model units: 1.72 m / 1.54 is written as height=1.117, and 1.62 m as
    // height=1.052.
    output.WriteText(
        base + "_STRIDE.txt",
        fmt::format("walk={:.3g};run={:.3g};carry={:.3g};height={:.4g}", stride("WALK"),
                    stride("RUN"), stride("CARRY"), townsman.metres / kTownMetresPerUnit));
}

constexpr int kDetail = 100;
/// Leaves them as tall as the soldiers in their camps, whom the game draws smaller.
constexpr float kStature = 0.62f;
constexpr float kStride = 0.8f;

const SheetAction kStand{
    .name = "st01", .clip = "IDLE", .poses = 2, .hold = 12, .from = 0.25f, .to = 1.25f};
const SheetAction kWalk{.name = "wlk", .clip = "WALK", .poses = 8};
// Shares the name st01 with kStand, which is no clash as long as no visual is written with both.
const SheetAction kPound{.name = "st01", .clip = "POUND", .poses = 10};

Outfit Digger() {
    return {.coat = kUmber,
            .sash = kCharcoal,
            .trousers = kHemp,
            .skin = kWeathered,
            .look = Look::Calm,
            .pieces = {{Headband, kHemp, kHemp}, {Topknot, kBlack, kUmber}}};
}

Outfit Reaper() {
    return {.coat = kWine,
            .trim = kPink,
            .look = Look::Woman,
            .pieces = {{LongHair, kBlack}, {LeafHat, kStraw, kUmber}}};
}

/// Both hands drive an upright pestle into a mortar.
Motion Pound() {
    constexpr float kLength = 1.1f;
    const Pose raised{.chest = {.pitch = 4},
                      .head = {.pitch = 14},
                      .right = {.at = {0.04f, 0.78f, 0.26f}},
                      .bothHands = 1};
    // Starts as a copy, so whatever is not changed below, such as the hold with both hands, stays
    // the same through the blow.
    Pose struck = raised;
    struck.shift = {0, -0.05f, -0.02f};
    struck.body.pitch = 16;
    struck.chest.pitch = 14;
    struck.right.at = {0.04f, 0.54f, 0.29f};
    // Held up until 0.2, driven down by 0.45, held there until 0.6, then lifted. The last key
    // repeats the first, so the loop closes without a jump.
    return Keyed({.length = kLength, .loops = true}, {{0, raised},
                                                      {0.2f, raised},
                                                      {0.45f, struck, Ease::Accelerating},
                                                      {0.6f, struck},
                                                      {kLength, raised}});
}

// The thinnest point, 0.016 in radius, lies at the origin; 0.36 of the length hangs below it and
// 0.22 stands above.
Mesh Pestle() {
    Mesh mesh;
    Builder(mesh).Lathe(
        {.profile = {{0.035f, -0.36f}, {0.03f, -0.12f}, {0.016f, 0}, {0.03f, 0.22f}},
         .sides = 6,
         .finish = kUmber});
    return mesh;
}

Mesh Mortar() {
    Mesh mesh;
    // Stands where Pound brings the right hand down, at x 0.04 and z 0.29, so a change to either
    // place needs the other to follow.
    const Builder place = Builder(mesh).At({.at = {0.04f, 0, 0.3f}});
    place.Lathe({.profile = {{0.09f, 0}, {0.08f, 0.08f}, {0.14f, 0.24f}, {0.11f, 0.24f}},
                 .sides = 9,
                 .smooth = true,
                 .finish = kUmber});
    // The filling, a low cone that rises from 0.2 at the wall to 0.22 in the middle and so stays
    // under the rim at 0.24.
    place.Lathe({.profile = {{0.11f, 0.2f}, {0, 0.22f}}, .sides = 9, .finish = kHemp});
    return mesh;
}

// Carries just the two clips that kStand and kWalk name; another action in WriteWorker needs its
// clip added here.
Figure Worker(const Outfit& outfit) {
    const Figure figure{
        .body = Dress(outfit, Detail::Troop),
        .clips = {Perform("IDLE", Idle({}, 4)), Perform("WALK", Walk({}, kStride))}};
    return Resized(figure, kStature);
}

void WriteWorker(Output& output, const std::string& visual, const Outfit& outfit) {
    const Figure worker = Worker(outfit);
    for (const SheetAction& action : {kStand, kWalk}) {
        RenderSheet(action, kDetail, worker)
            .Write(output, kReferenceFolder + visual + "_" + action.name);
    }
}

void WritePounder(Output& output) {
    const Figure pounder{.body = Dress(Reaper(), Detail::Troop),
                         .rightWeapon = Pestle(),
                         .clips = {Perform("POUND", Pound())}};
    const Mesh mortar = Mortar();
    const auto posed = [&](int pose) {
        Mesh scene;
        // Scales the posed body and the mortar by one matrix instead of resizing the figure, so
        // hands, pestle and mortar still meet.
        const glm::mat4 size = Placement{.scale = kStature}.Matrix();
        scene.Append(pounder.Posed(kPound.clip, kPound.Seconds(pounder, pose)), size);
        scene.Append(mortar, size);
        return scene;
    };
    RenderSheet(kPound, kDetail, posed)
        .Write(output, kReferenceFolder + "TEMP_VY_MAPANIM_GIAGAO_01_" + kPound.name);
}

}  // namespace

Figure Townsman::InTown() const {
    return Resized(figure, kCommonStature);
}

// The metres do not change the size of a body. They only reach the height that WriteBody writes,
// while InTown scales all three bodies alike.
std::vector<Townsman> Townspeople() {
    constexpr float kMan = 1.72f;
    constexpr float kWoman = 1.62f;
    const auto dressed = [](const Outfit& outfit) {
        return Figure{.body = Dress(outfit, Detail::Troop), .clips = EverydayClips()};
    };
    return {{"MALE", dressed(Peasant()), kMan},
            {"FEMALE", dressed(Woman()), kWoman},
            {"HERO_TL", dressed(Novice()), kMan}};
}

void WriteTownspeople(Output& output) {
    for (const Townsman& townsman : Townspeople()) {
        WriteBody(output, townsman);
    }
}

void WriteFlatPeople(Output& output) {
    WriteWorker(output, "TEMP_VY_NPC_WORKER_01", Digger());
    WriteWorker(output, "TEMP_VY_NPC_WORKER_02", Reaper());
    WritePounder(output);
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
