#include "content/generator/troops/troops.hpp"

#include <fmt/format.h>

#include "content/generator/kit/mesh/glb_writer.hpp"
#include "content/generator/troops/troop_sheets.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;
using namespace Models::Figures;

constexpr int kFullPixels = 256;
constexpr int kIconPixels = 160;
constexpr float kSideOn = 52;  ///< degrees: horses and carts are long
constexpr Placement kHalfTurn{.yaw = 180};
/// The town makes a guard's `height` this tall. The one that is written leaves him as large as the
/// troops in a battle, which has its own scale.
constexpr float kGuardMetres = 1.78f;
constexpr float kFieldMetresPerUnit = 0.9f * 1.7115f;

/// The game gives the ballista and the archer's bow half a turn, so they are stored turned.
Mesh Turned(const Mesh& mesh, bool turned) {
    Mesh result;
    result.Append(mesh, turned ? kHalfTurn.Matrix() : glm::mat4(1));
    return result;
}

Model ModelOf(const std::string& kind, const Figure& figure) {
    Model model = Rigged(figure.skeleton);
    if (figure.skeleton.empty()) {
        model.Add({.name = "NPC_BODY", .mesh = ForGame(Turned(figure.body, kind == "XENO"))});
        return model;
    }
    AddSkin(model, "NPC_BODY", figure.body);
    if (figure.rightWeapon.TriangleCount() > 0) {
        AddGrip(model, "NPC_WEAPON", RightHand, figure.rightWeapon);
    }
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
    if (const Clip* run = figure.FindClip("RUN")) {
        WriteWhiteTexture(output, base + "_WPN_basecolor");
        output.WriteText(base + "_STRIDE.txt",
                         fmt::format("run={:.3g};walk={:.3g};height={:.4g}", run->timing.stride,
                                     figure.FindClip("WALK")->timing.stride,
                                     kGuardMetres / kFieldMetresPerUnit));
    }
}

void WritePictures(Output& output, const Troop& troop) {
    const Mesh standing = troop.figure.Posed("IDLE", 0);
    const bool onFoot = troop.figure.skeleton.size() == Humanoid().size();
    const float facing = onFoot ? kPortraitFacing : kSideOn;
    const Bitmap icon =
        onFoot ? Bust(standing, kIconPixels) : FullPicture(standing, kIconPixels, facing);
    output.Write("Icons/unit_" + troop.unit + ".png", icon.ToPng());
    if (!troop.kind.empty()) {
        output.Write("ZARN_ROSTER3D/TROOP_" + troop.kind + "_FULL.png",
                     FullPicture(standing, kFullPixels, facing).ToPng());
    }
}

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
    std::ranges::move(PortraitOnlyUnits(), std::back_inserter(troops));
    ForEachInParallel(troops.size(), [&](std::size_t i) {
        WritePictures(output, troops[i]);
        if (!troops[i].kind.empty()) {
            WriteModel(output, troops[i]);
            WriteTroopSheets(output, troops[i]);
        }
        if (troops[i].kind == "DAITUONG") {
            WriteGeneral(output, troops[i].figure);
        }
    });
    for (const Troop& general : Generals()) {
        WriteGeneralPictures(output, general);
    }
}

}  // namespace Orvessa::Keepwright::Content
