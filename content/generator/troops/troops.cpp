/*
 * Writes the pictures, game models and flat sheets of the troops. GenerateTroops gathers the
 * troops and the portrait-only units in one list and works through it in parallel; a kind that is
 * not empty decides whether a model and sheets follow the pictures. Models and sheets start from
 * the figure that OnTheField returns, while the pictures and the files of WriteGeneral use the
 * figure at its built size. An empty skeleton marks a vehicle, which is placed as a whole and
 * stored without bones. The generals come last and get pictures only.
 */
#include <map>

#include <fmt/format.h>

#include "content/generator/families.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/rig/sheet.hpp"
#include "content/generator/troops/catalogue.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;
using namespace Models::Figures;

// ---- Sheets for the 2D view

constexpr int kDetail = 50;
constexpr float kVehicleFootprint = 1.4f;  ///< what the game fits its 3D figure to

// Looked up with at(), which throws for an unknown kind, the empty one included. That is why the
// sheets are asked for only when a troop has a kind.
const std::map<std::string, std::vector<std::string>> kVisualsOfKind = {
    {"SOLDIER", {"TEMP_TROOP_DAO_01"}},
    {"ARCHER", {"TEMP_TROOP_ARCHER_01", "TEMP_DEFENDER_ARCHER_01"}},
    {"XEBANDA", {"TEMP_SIEGE_CATAPULT_01"}},
    {"XENO", {"TEMP_SIEGE_BALLISTA_01"}},
    {"KHIENBINH", {"TEMP_TROOP_KHIEN_01"}},
    {"PHATHANH", {"TEMP_TROOP_PHATHANH_01"}},
    {"BANDIT", {"TEMP_TROOP_SANTAC_01"}},
    {"THUONG", {"TEMP_TROOP_THUONG_01"}},
    {"KYBINH", {"TEMP_TROOP_KYBINH_01"}},
    {"YSU", {"TEMP_TROOP_YSU_01"}},
    {"XUNGXA", {"TEMP_TROOP_XUNGXA_01"}},
    {"NOTHU", {"TEMP_TROOP_NOTHU_01"}},
    {"THICHKHACH", {"TEMP_TROOP_THICHKHACH_01"}},
    {"THUATSI", {"TEMP_TROOP_THUATSI_01"}},
    {"DAITUONG", {"TEMP_TROOP_DAITUONG_01"}},
};

/// A vehicle does not bend: its poses are places.
const std::map<std::string, std::vector<Placement>> kVehiclePoses = {
    {"st01", {{}}},
    {"wlk", {{.pitch = -1.5f}, {.at = {0, 0.015f, 0}, .pitch = 1.5f}}},
    {"at01", {{}, {.at = {0, 0, -0.1f}, .pitch = -4}, {.at = {0, 0, -0.05f}}}},
    {"bat", {{.roll = 3}}},
    {"die", {{.pitch = 3, .roll = 7}, {.at = {0, -0.04f, 0}, .pitch = 6, .roll = 14}}},
};

Sheet VehicleSheet(const Mesh& body, const std::string& actionName) {
    const std::vector<Placement>& places = kVehiclePoses.at(actionName);
    const glm::vec3 size = body.Bounds().Size();
    const SheetAction action{
        .name = actionName, .clip = "", .poses = static_cast<int>(places.size()), .hold = 2};
    // The lambda holds the body and size by reference, so it is good only until this function
    // returns.
    return RenderSheet(action, kDetail, [&](int pose) {
        Placement place = places[pose];
        // Taken from the body at rest, so the scale is the same in all poses and the vehicle does
        // not swell when it tilts.
        place.scale = kVehicleFootprint / std::max(size.x, size.z);
        Mesh placed;
        placed.Append(body, place.Matrix());
        return placed;
    });
}

void WriteGeneralFrames(Output& output, const Figure& figure) {
    // At 52 pixels to the unit, the picture covers about 2.15 by 1.85 units, which leaves room for
    // a swung weapon beside the body.
    constexpr Window kWindow{.size = {112, 96}, .pixelsPerUnit = 52, .pivot = {0.5f, 0.1f}};
    constexpr float kFacingLeft = -50;
    const SheetAction actions[] = {{.name = "idle", .clip = "IDLE", .poses = 8},
                                   {.name = "walk", .clip = "WALK", .poses = 8},
                                   {.name = "attack", .clip = "ATTACK", .poses = 8},
                                   {.name = "skill", .clip = "ATTACK2", .poses = 8},
                                   {.name = "hit", .clip = "HIT", .poses = 6}};
    for (const SheetAction& action : actions) {
        for (int pose = 0; pose < action.poses; ++pose) {
            // The action turns a pose number into a time within the figure's own clip, so a clip
            // of another length still gives the same number of frames.
            const Mesh posed = figure.Posed(action.clip, action.Seconds(figure, pose));
            output.Write(fmt::format("ZARN/zarn_mzr2_{}_{:02}.png", action.name, pose),
                         Photograph(posed, kWindow, kFacingLeft).ToPng());
        }
    }
}

void WriteGeneralModel(Output& output, const Figure& figure) {
    // The figure has to own WALK and ATTACK. They are copied so that renaming them for the model
    // leaves the figure's clips as they were.
    Clip walk = *figure.FindClip("WALK");
    Clip slash = *figure.FindClip("ATTACK");
    walk.name = "MZR_WALK";
    slash.name = "MZR_SWORD_SLASH";

    Model model = Rigged(figure.skeleton);
    AddSkin(model, "MZR_BODY", figure.body);
    AddGrip(model, "Sword", RightHand, figure.rightWeapon);
    // For the test that traces the rig.
    model.Add({.name = "Root"});
    model.Add({.name = "L_Foot", .parent = LeftFoot});
    AddClips(model, {walk, slash});
    output.Write("ZARN/MZR3D.glb", ToGlb(model));
    // The stride is that of the WALK clip; renaming the copy has not changed it.
    output.WriteText("ZARN/MZR3D.json",
                     fmt::format(R"({{"modelHeight": {}, "modelFootY": 0, "modelStride": {}}})",
                                 figure.body.Bounds().high.y, walk.timing.stride));
}

/// Its sheets, and the timing-only sets that its 3D figure follows.
void WriteTroopSheets(Output& output, const Troop& troop) {
    const Figure figure = troop.OnTheField();
    for (const SheetAction& action : SheetActions()) {
        // Rendered before the loops over names, since posing and drawing cost far more than
        // writing the same sheet again.
        const Sheet sheet = figure.skeleton.empty() ? VehicleSheet(figure.body, action.name)
                                                    : RenderSheet(action, kDetail, figure);
        for (const std::string& visual : kVisualsOfKind.at(troop.kind)) {
            for (const std::string& name : action.Names()) {
                // The picture goes under kReferenceFolder, while the timing is written under the
                // bare name.
                sheet.Write(output, kReferenceFolder + visual + "_" + name);
                sheet.WriteTiming(output, visual + "_" + name);
            }
        }
    }
}

/// The drawn frames and the 3D template of the general on a hero mark.
void WriteGeneral(Output& output, const Figure& figure) {
    WriteGeneralFrames(output, figure);
    WriteGeneralModel(output, figure);
}

// ---- Models and portraits

constexpr int kFullPixels = 256;
constexpr int kIconPixels = 160;
constexpr float kSideOn = 52;  ///< degrees: horses and carts are long
constexpr Placement kHalfTurn{.yaw = 180};
/// The town makes a guard's `height` this tall. The one that is written leaves him as large as the
/// troops in a battle, which has its own scale.
constexpr float kGuardMetres = 1.78f;
// Comes to 1.54035, so the guard's height is written as 1.78 / 1.54035, or 1.156 after rounding to
// four digits.
constexpr float kFieldMetresPerUnit = 0.9f * 1.7115f;

/// The game gives the ballista and the archer's bow half a turn, so they are stored turned.
Mesh Turned(const Mesh& mesh, bool turned) {
    // Half a turn sends (x, y, z) to (-x, y, -z). The mesh passed in is left alone and a new one
    // is returned in either case.
    Mesh result;
    result.Append(mesh, turned ? kHalfTurn.Matrix() : glm::mat4(1));
    return result;
}

// Builds the node tree that the game loads. Bodies and weapons are separate nodes with fixed
// names; a change of name here changes what a reader of the model can find.
Model ModelOf(const std::string& kind, const Figure& figure) {
    Model model = Rigged(figure.skeleton);
    // A vehicle has no bones to bind to, so its mesh hangs directly on a node, and no weapons or
    // clips follow.
    if (figure.skeleton.empty()) {
        model.Add({.name = "NPC_BODY", .mesh = ForGame(Turned(figure.body, kind == "XENO"))});
        return model;
    }
    AddSkin(model, "NPC_BODY", figure.body);
    // An empty hand adds no node at all, rather than a node with an empty mesh.
    if (figure.rightWeapon.TriangleCount() > 0) {
        AddGrip(model, "NPC_WEAPON", RightHand, figure.rightWeapon);
    }
    // Only the archer's left-hand weapon is turned; a left-hand weapon of another kind is stored
    // as drawn.
    if (figure.leftWeapon.TriangleCount() > 0) {
        AddGrip(model, "NPC_WEAPON_L", LeftHand, Turned(figure.leftWeapon, kind == "ARCHER"));
    }
    AddClips(model, figure.clips);
    return model;
}

void WriteModel(Output& output, const Troop& troop) {
    const std::string base = "ZARN_3D/NPC/NPC_" + troop.kind;
    const Figure figure = troop.OnTheField();
    output.Write(base + ".glb", ToGlb(ModelOf(troop.kind, figure)));
    WriteWhiteTexture(output, base + "_basecolor");
    // A vehicle has no clips, so FindClip gives null and neither the weapon's texture nor the
    // stride file is written. A figure that has RUN must have WALK too, as its stride is read
    // without a check.
    if (const Clip* run = figure.FindClip("RUN")) {
        WriteWhiteTexture(output, base + "_WPN_basecolor");
        output.WriteText(base + "_STRIDE.txt",
                         fmt::format("run={:.3g};walk={:.3g};height={:.4g}", run->timing.stride,
                                     figure.FindClip("WALK")->timing.stride,
                                     kGuardMetres / kFieldMetresPerUnit));
    }
}

void WritePictures(Output& output, const Troop& troop) {
    // Taken from the figure itself and not from OnTheField, so the portraits do not depend on the
    // scale used in battle.
    const Mesh standing = troop.figure.Posed("IDLE", 0);
    // Equal size means the plain humanoid skeleton. A rider has the horse's extra joints and a
    // vehicle has none, so both fall to the other side: shown whole and nearly side-on, where a
    // bust would cut them off.
    const bool onFoot = troop.figure.skeleton.size() == Humanoid().size();
    const float facing = onFoot ? kPortraitFacing : kSideOn;
    const Bitmap icon =
        onFoot ? Bust(standing, kIconPixels) : FullPicture(standing, kIconPixels, facing);
    output.Write("Icons/unit_" + troop.unit + ".png", icon.ToPng());
    // Units with only a portrait stop at the icon, as the name of the larger picture needs a kind.
    if (!troop.kind.empty()) {
        output.Write("ZARN_ROSTER3D/TROOP_" + troop.kind + "_FULL.png",
                     FullPicture(standing, kFullPixels, facing).ToPng());
    }
}

// Draws a bust and a full figure from one pose. The generals stand on foot, so there is no side-on
// case as for the troops.
void WriteGeneralPictures(Output& output, const Troop& general) {
    constexpr int kPortraitPixels = 512;
    const Mesh standing = general.figure.Posed("IDLE", 0);
    output.Write("ZARN/zarn_face_" + general.unit + ".png", Bust(standing, kIconPixels).ToPng());
    output.Write("ZARN/zarn_hero_" + general.unit + ".png",
                 FullPicture(standing, kPortraitPixels, kPortraitFacing).ToPng());
}

}  // namespace

void GenerateTroops(Output& output) {
    std::vector<Troop> troops = Troops();
    // The list must be complete before the parallel loop, which reads it by index. The units are
    // moved rather than copied because they carry whole meshes.
    std::ranges::move(PortraitOnlyUnits(), std::back_inserter(troops));
    // Calls run at the same time on one Output, so it must allow that. They keep out of each
    // other's way because file names are made from the unit and the kind, which must therefore be
    // unique.
    ForEachInParallel(troops.size(), [&](std::size_t i) {
        WritePictures(output, troops[i]);
        if (!troops[i].kind.empty()) {
            WriteModel(output, troops[i]);
            WriteTroopSheets(output, troops[i]);
        }
        // This kind gets the general's frames and model on top of its ordinary files, from the
        // unscaled figure.
        if (troops[i].kind == "DAITUONG") {
            WriteGeneral(output, troops[i].figure);
        }
    });
    for (const Troop& general : Generals()) {
        WriteGeneralPictures(output, general);
    }
}

}  // namespace Orvessa::Keepwright::Content
