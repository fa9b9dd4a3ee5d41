/*
 * Writes each sect as one binary glTF model that holds the bodies and weapons of all gear tiers on
 * a single skeleton, with textures and a table that maps gear levels to tiers. WriteSect runs
 * through Tiers(), has SectFigure build each figure, and lets AddTier hang its meshes on the
 * common rig before the whole is saved. The gaits and the idle that sects share are written apart,
 * each on a fresh rig with no body.
 */
#include "content/generator/heroes/sect_files.hpp"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "content/generator/kit/mesh/glb_writer.hpp"
#include "content/generator/kit/rig/moves.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

constexpr const char* kPrefix = "ZARN_3D/SECT/SECT_";

/// A row for each gear level; the game shows "LOW" for a level without one.
std::vector<std::string> TierRows(int Tier::* firstLevel) {
    // A level that starts no tier repeats the last name found, and levels before the first match
    // get no row. For armour, rows run from 11=BRONZE to 15=PURPLE, then ORANGE from 16 to 30; for
    // weapons, TOP fills 11 to 30. Counting from 1 keeps a tier's 0 from matching.
    constexpr int kHighestLevel = 30;
    std::vector<std::string> rows;
    std::string name;
    for (int level = 1; level <= kHighestLevel; ++level) {
        const auto tier = std::ranges::find(Tiers(), level, firstLevel);
        name = tier != Tiers().end() ? tier->name : name;
        if (!name.empty()) {
            rows.push_back(fmt::format("{}={}", level, name));
        }
    }
    return rows;
}

/// Under the shared gaits the game re-places every grip, except one below another "WEAPON_" node.
/// Such a strapped grip just follows its hand.
int AddStrappedGrip(Model& model, std::string name, Bone hand) {
    return model.Add({.name = std::move(name), .parent = AddGrip(model, "WEAPON_STRAP", hand)});
}

/// The bones and a grip in each hand.
struct GrippedRig {
    // Members are initialised in this order, and the grips below need both the flag and the model,
    // so neither may move after them.
    bool wornOnFist = false;
    Model model = Rigged(Humanoid());
    int right = wornOnFist ? AddStrappedGrip(model, "WEAPON_SPEAR", RightHand)
                           : AddGrip(model, "WEAPON_SPEAR", RightHand);
    int left = AddStrappedGrip(model, "WEAPON_LEFT", LeftHand);
};

/// The last tiers share the weapons of others.
bool HasWeapon(const Tier& tier) {
    // True for LOW, whose armour level is 0, and for BRONZE to TOP; false for PURPLE and ORANGE.
    return tier.weapon > 0 || tier.armour == 0;
}

void AddTier(GrippedRig& rig, const Sect& sect, const Figure& figure, const Tier& tier) {
    // The body is light enough for every level of detail, but each must be there by name.
    const std::string body = fmt::format("SECT_{}_{}_MESH", sect.code, tier.name);
    const int skin = AddSkin(rig.model, body, figure.body);
    for (const char* level : {"_LOD1", "_LOD2"}) {
        // The detail nodes point at the mesh just added, so they cost no second copy of it.
        rig.model.Add({.name = body + level, .skinned = true, .meshOf = skin});
    }
    // The body is already in the model by now, so a sect that borrows its weapon still gets one
    // for each tier.
    if (sect.borrows || !HasWeapon(tier)) {
        return;
    }
    const std::string weapon =
        fmt::format("WEAPON_SPEAR_{}{}", tier.name, sect.weapon.draw == Gauntlet ? "_DTB" : "");
    const int held =
        rig.model.Add({.name = weapon, .parent = rig.right, .mesh = ForGame(figure.rightWeapon)});
    if (sect.paired) {
        rig.model.Add({.name = weapon + "_L", .parent = rig.left, .meshOf = held});
    }
}

std::string ReleaseMarkers(const Sect& sect, const Figure& figure) {
    std::string lines;
    for (const Clip& clip : figure.clips) {
        if (clip.name.starts_with("SK_")) {
            // Frames are counted from 1: a skill that strikes 11 frames in is listed as 12.0.
            lines += fmt::format("{}|{}\t{:.1f}\t{:.3f}\n", sect.code, clip.name,
                                 clip.timing.strike * kFrameRate + 1, clip.timing.strike);
        }
    }
    return lines;
}

void WriteShared(Output& output, const std::string& path, const Clip& clip) {
    GrippedRig rig;
    AddClips(rig.model, {clip});
    output.Write(path + ".glb", ToGlb(rig.model));
}

void WriteGait(Output& output, const std::string& file, const Clip& clip) {
    WriteShared(output, kPrefix + file, clip);
    output.WriteText(kPrefix + file + "_STRIDE.txt", fmt::format("stride={}", clip.timing.stride));
}

}  // namespace

std::string WriteSect(Output& output, const Sect& sect) {
    const std::string base = kPrefix + sect.code;
    std::string markers;
    GrippedRig rig{.wornOnFist = sect.weapon.draw == Gauntlet || sect.weapon.draw == Claws};
    for (const Tier& tier : Tiers()) {
        const Figure figure = SectFigure(sect, tier);
        AddTier(rig, sect, figure, tier);
        // Clips depend on the sect and not on the tier, so they are added once. Empty markers
        // stand for the first tier, which works as long as the sect has a clip whose name starts
        // with "SK_".
        if (markers.empty()) {
            AddClips(rig.model, figure.clips);
            markers = ReleaseMarkers(sect, figure);
        }
        WriteWhiteTexture(output, fmt::format("{}_{}_basecolor", base, tier.name));
    }
    output.Write(base + "_LOW.glb", ToGlb(rig.model));
    WriteWhiteTexture(output, base + "_WPN_basecolor");
    const nlohmann::json appearance = {{"armor", TierRows(&Tier::armour)},
                                       {"weapon", TierRows(&Tier::weapon)}};
    output.WriteText(base + "_APPEARANCE.json", appearance.dump());
    return markers;
}

void WriteSharedClips(Output& output) {
    constexpr float kRunStride = 1.3f;
    constexpr float kWalkStride = 0.9f;
    WriteGait(output, "RUN", Perform("RUN", Run(Stances::kCharge, kRunStride)));
    // The clip is still named "RUN"; the file name alone tells the two runs apart.
    WriteGait(output, "RUN2H", Perform("RUN", Run(Stances::kPole, kRunStride)));
    WriteGait(output, "WALK_M", Perform("WALK", Walk(Stances::kMarch, kWalkStride)));
    WriteShared(output, "ZARN_BF/SECT_IDLE_F", Perform("IDLE", Idle({}, 4)));
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
