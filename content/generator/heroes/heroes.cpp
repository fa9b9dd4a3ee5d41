#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "content/generator/families.hpp"
#include "content/generator/heroes/modular.hpp"
#include "content/generator/heroes/sects.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/rig/figure.hpp"
#include "content/generator/kit/rig/moves.hpp"
#include "content/generator/kit/rig/sheet.hpp"
#include "content/generator/kit/rig/weapons.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

using namespace Models;
using namespace Models::Figures;

// ---- Sheets for the 2D view

constexpr int kOwnDetail = 60;
constexpr int kLayerDetail = 100;  ///< layers have no scale of their own
constexpr int kWeaponRows = 12;
constexpr int kWornArmourRows[] = {0, 11, 12, 13, 14, 15, 16};
constexpr int kWornWeaponRows[] = {0, 7, 8, 9, 10, 11};
constexpr int kSwordRow = 1;

/// With the clips that sheets need, whatever it had.
Figure Fencing(Figure figure) {
    const Stance& stance = Stances::kBlade;
    figure.clips = {Perform("IDLE", Idle(stance)), Perform("RUN", Run(stance, 1.3f)),
                    Perform("ATTACK", Blow(stance, Moves::kChop, {.length = 1, .strike = 0.42f})),
                    Perform("HIT", Flinch(stance)), Perform("DEATH", Death(stance))};
    return figure;
}

void WriteOwnSheets(Output& output, const Figure& monk, const SheetAction& action) {
    const Sheet sheet = RenderSheet(action, kOwnDetail, monk);
    for (const std::string& name : action.Names()) {
        sheet.WriteTiming(output, "TEMP_MASTER_DAO_01_" + name);
        sheet.Write(output, kReferenceFolder + "TEMP_MASTER_DAO_01_" + name);
        sheet.Write(output, "ZARN_ORIG_SHEETS/ORIG_TL_QUORIL_" + name);
        sheet.WriteTiming(output, "ORIG_TL_V1_" + name);
        sheet.WriteTiming(output, "ORIG_TL_V2_" + name);
    }
}

/// In each frame the weapon is painted over the body if it is the nearer of the two.
std::string LayerOrder(const Figure& weapon, const SheetAction& action) {
    nlohmann::json order = {{"fpd", action.FramesPerDirection()}};
    for (int direction = 0; direction < kSheetDirections; ++direction) {
        const glm::mat3 turn(TowardViewer(SheetFacing(direction)));
        for (int frame = 0; frame < action.FramesPerDirection(); ++frame) {
            const Extent box =
                weapon.Posed(action.clip, action.Seconds(weapon, frame / action.hold)).Bounds();
            order["orders"].push_back((turn * (box.low + box.high)).z > 0 ? "5,8" : "8,5");
        }
    }
    return order.dump();
}

/// One body, and one weapon beside the straight sword, under each row that gear can have.
void WriteLayers(Output& output, const std::string& prefix, const Figure& figure,
                 SheetAction action) {
    // Layers are large, so they get half of the poses.
    action.poses = (action.poses + 1) / 2;
    action.hold *= 2;
    const Figure body{.body = figure.body, .clips = figure.clips};
    const Figure weapon{.rightWeapon = figure.rightWeapon, .clips = figure.clips};
    const Sheet bodySheet = RenderSheet(action, kLayerDetail, body);
    const Sheet weaponSheet = RenderSheet(action, kLayerDetail, weapon);
    const Figure sword{.rightWeapon = Weapon{.draw = Sword}.Made(), .clips = figure.clips};
    const Sheet swordSheet = RenderSheet(action, kLayerDetail, sword);
    const std::string order = LayerOrder(weapon, action);
    for (const std::string& name : action.Names()) {
        output.WriteText(fmt::format("{}ORDER_m_{}.json", prefix, name), order);
        for (const int row : kWornArmourRows) {
            bodySheet.Write(output, fmt::format("{}U5_R{}_m_{}", prefix, row, name));
        }
        for (const int row : kWornWeaponRows) {
            weaponSheet.Write(output, fmt::format("{}U8_R{}_m_{}", prefix, row, name));
        }
        swordSheet.Write(output, fmt::format("{}U8_R{}_m_{}", prefix, kSwordRow, name));
    }
}

/// The first sect's own sheets, the timing-only sets of all heroes, and a layered man and woman.
void WriteHeroSheets(Output& output, const Figure& monk, const Figure& woman) {
    const std::pair<std::string, Figure> layered[] = {
        {kReferenceFolder + "TEMP_VY_PLAYER_", Fencing(monk)},
        {kReferenceFolder + "TEMP_VY_PLAYERF_", Fencing(woman)}};
    const nlohmann::json families = {{"rows", std::vector<std::string>(kWeaponRows, "m")}};
    for (const auto& [prefix, figure] : layered) {
        output.WriteText(prefix + "FAMILY.json", families.dump());
    }

    const std::vector<SheetAction> actions = SheetActions();
    ForEachInParallel(actions.size(), [&](std::size_t i) {
        WriteOwnSheets(output, Fencing(monk), actions[i]);
        for (const auto& [prefix, figure] : layered) {
            WriteLayers(output, prefix, figure, actions[i]);
        }
    });
}

// ---- The models of the sects, under "ZARN_3D/SECT/"

constexpr const char* kPrefix = "ZARN_3D/SECT/SECT_";

/// A row for each gear level; the game shows "LOW" for a level without one.
std::vector<std::string> TierRows(int Tier::* firstLevel) {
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
    bool wornOnFist = false;
    Model model = Rigged(Humanoid());
    int right = wornOnFist ? AddStrappedGrip(model, "WEAPON_SPEAR", RightHand)
                           : AddGrip(model, "WEAPON_SPEAR", RightHand);
    int left = AddStrappedGrip(model, "WEAPON_LEFT", LeftHand);
};

/// The last tiers share the weapons of others.
bool HasWeapon(const Tier& tier) {
    return tier.weapon > 0 || tier.armour == 0;
}

void AddTier(GrippedRig& rig, const Sect& sect, const Figure& figure, const Tier& tier) {
    // The body is light enough for every level of detail, but each must be there by name.
    const std::string body = fmt::format("SECT_{}_{}_MESH", sect.code, tier.name);
    const int skin = AddSkin(rig.model, body, figure.body);
    for (const char* level : {"_LOD1", "_LOD2"}) {
        rig.model.Add({.name = body + level, .skinned = true, .meshOf = skin});
    }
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

/// The model with all its tiers, its appearance table and its textures. Gives its lines of
/// "ZARN_RELEASE_MARKERS": the frame and the second at which each skill strikes.
std::string WriteSect(Output& output, const Sect& sect) {
    const std::string base = kPrefix + sect.code;
    std::string markers;
    GrippedRig rig{.wornOnFist = sect.weapon.draw == Gauntlet || sect.weapon.draw == Claws};
    for (const Tier& tier : Tiers()) {
        const Figure figure = SectFigure(sect, tier);
        AddTier(rig, sect, figure, tier);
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

/// The run, the two-handed run and the men's walk, each with its stride, and the women's idle.
void WriteSharedClips(Output& output) {
    constexpr float kRunStride = 1.3f;
    constexpr float kWalkStride = 0.9f;
    WriteGait(output, "RUN", Perform("RUN", Run(Stances::kCharge, kRunStride)));
    WriteGait(output, "RUN2H", Perform("RUN", Run(Stances::kPole, kRunStride)));
    WriteGait(output, "WALK_M", Perform("WALK", Walk(Stances::kMarch, kWalkStride)));
    WriteShared(output, "ZARN_BF/SECT_IDLE_F", Perform("IDLE", Idle({}, 4)));
}

// ---- Portraits

constexpr int kBustPixels = 256;
constexpr int kFullPixels = 560;

void WritePortraits(Output& output, int sect, Figure figure) {
    const std::string base = fmt::format("ZARN_ROSTER3D/SECT_{:02}", sect);
    const Models::Mesh armed = figure.Posed("IDLE", 0);
    output.Write(base + "_FULL.png", FullPicture(armed, kFullPixels).ToPng());
    // The edge of a bust would cut the weapons off.
    figure.rightWeapon = figure.leftWeapon = {};
    output.Write(base + "_BUST.png", Bust(figure.Posed("IDLE", 0), kBustPixels).ToPng());
}

}  // namespace

void GenerateHeroes(Output& output) {
    WriteModularHero(output);
    WritePortraits(output, 1, ModularFigure());
    WriteSharedClips(output);
    const std::vector<Sect> sects = Sects();
    const Sect& women = *std::ranges::find(sects, "TY", &Sect::code);
    WriteHeroSheets(output, ModularFigure(), SectFigure(women));
    std::vector<std::string> markers(sects.size());
    ForEachInParallel(sects.size(), [&](std::size_t i) {
        markers[i] = WriteSect(output, sects[i]);
        const bool firstRoute = sects[i].code.size() == 2;
        if (firstRoute) {
            WritePortraits(output, sects[i].lineage.number, SectFigure(sects[i]));
        }
    });
    output.WriteText("ZARN_RELEASE_MARKERS.txt", Strings::Join(markers, ""));
}

}  // namespace Orvessa::Keepwright::Content
