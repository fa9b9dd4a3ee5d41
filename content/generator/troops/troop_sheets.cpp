/*
 * Renders troops into sheets for the flat view, and writes the frames and the rigged model of one
 * general. WriteTroopSheets scales the troop for the field, renders an action once and stores the
 * result under every name that uses it. Figures with bones are posed by their clips, while a
 * vehicle, known by its empty skeleton, is moved as a whole through a table of places.
 * WriteGeneral works on the figure as given, without that scaling.
 */
#include "content/generator/troops/troop_sheets.hpp"

#include <map>

#include <fmt/format.h>

#include "content/generator/kit/mesh/glb_writer.hpp"
#include "content/generator/kit/rig/sheet.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

constexpr int kDetail = 50;
constexpr float kVehicleFootprint = 1.4f;  ///< what the game fits its 3D figure to

// A kind missing here makes at() throw, so a new kind needs a row before its sheets can be
// written.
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
    // The number of poses comes from the table, so a pose index always has its place: "wlk" has
    // two, "bat" one.
    const SheetAction action{
        .name = actionName, .clip = "", .poses = static_cast<int>(places.size()), .hold = 2};
    return RenderSheet(action, kDetail, [&](int pose) {
        Placement place = places[pose];
        // The longer side on the ground becomes 1.4 whatever size the body came in. A body 0.9
        // wide and 2 long is scaled by 0.7.
        place.scale = kVehicleFootprint / std::max(size.x, size.z);
        Mesh placed;
        placed.Append(body, place.Matrix());
        return placed;
    });
}

void WriteGeneralFrames(Output& output, const Figure& figure) {
    constexpr Window kWindow{.size = {112, 96}, .pixelsPerUnit = 52, .pivot = {0.5f, 0.1f}};
    constexpr float kFacingLeft = -50;
    // 38 frames in all, numbered from 00 within an action. The "skill" frames come from the
    // ATTACK2 clip.
    const SheetAction actions[] = {{.name = "idle", .clip = "IDLE", .poses = 8},
                                   {.name = "walk", .clip = "WALK", .poses = 8},
                                   {.name = "attack", .clip = "ATTACK", .poses = 8},
                                   {.name = "skill", .clip = "ATTACK2", .poses = 8},
                                   {.name = "hit", .clip = "HIT", .poses = 6}};
    for (const SheetAction& action : actions) {
        for (int pose = 0; pose < action.poses; ++pose) {
            const Mesh posed = figure.Posed(action.clip, action.Seconds(figure, pose));
            output.Write(fmt::format("ZARN/zarn_mzr2_{}_{:02}.png", action.name, pose),
                         Photograph(posed, kWindow, kFacingLeft).ToPng());
        }
    }
}

void WriteGeneralModel(Output& output, const Figure& figure) {
    // Copies, so the new names do not reach the figure. Both clips must exist, as the results of
    // FindClip are dereferenced at once.
    Clip walk = *figure.FindClip("WALK");
    Clip slash = *figure.FindClip("ATTACK");
    walk.name = "MZR_WALK";
    slash.name = "MZR_SWORD_SLASH";

    Model model = Rigged(figure.skeleton);
    AddSkin(model, "MZR_BODY", figure.body);
    AddGrip(model, "Sword", RightHand, figure.rightWeapon);
    // For the test that traces the rig.
    model.Add({.name = "Root"});
    // The parent is a bone number, which works while the skeleton's bones are the first nodes of
    // the model.
    model.Add({.name = "L_Foot", .parent = LeftFoot});
    AddClips(model, {walk, slash});
    output.Write("ZARN/MZR3D.glb", ToGlb(model));
    // Doubled braces are how fmt prints a single one. The height is the top of the body alone,
    // without the sword, and counts from feet at 0.
    output.WriteText("ZARN/MZR3D.json",
                     fmt::format(R"({{"modelHeight": {}, "modelFootY": 0, "modelStride": {}}})",
                                 figure.body.Bounds().high.y, walk.timing.stride));
}

}  // namespace

void WriteTroopSheets(Output& output, const Troop& troop) {
    const Figure figure = troop.OnTheField();
    for (const SheetAction& action : SheetActions()) {
        const Sheet sheet = figure.skeleton.empty() ? VehicleSheet(figure.body, action.name)
                                                    : RenderSheet(action, kDetail, figure);
        // One rendering serves all visuals of a kind: the archer's goes to both the troop and the
        // defender.
        for (const std::string& visual : kVisualsOfKind.at(troop.kind)) {
            for (const std::string& name : action.Names()) {
                sheet.Write(output, kReferenceFolder + visual + "_" + name);
                sheet.WriteTiming(output, visual + "_" + name);
            }
        }
    }
}

void WriteGeneral(Output& output, const Figure& figure) {
    WriteGeneralFrames(output, figure);
    WriteGeneralModel(output, figure);
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
