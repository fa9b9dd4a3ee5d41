/*
 * Draws a monk and a woman as 2D sprite sheets. Both first get one set of sword clips, and then
 * each sheet action becomes a parallel task that poses, renders and writes on its own. The monk is
 * written whole, under several names; both figures are also written as separate body and weapon
 * layers, with a JSON order that tells which layer is painted last in each frame. The tasks share
 * the output, so file names must differ between actions.
 */
#include "content/generator/heroes/hero_sheets.hpp"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "content/generator/kit/rig/moves.hpp"
#include "content/generator/kit/rig/sheet.hpp"
#include "content/generator/kit/rig/weapons.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

constexpr int kOwnDetail = 60;
constexpr int kLayerDetail = 100;  ///< layers have no scale of their own
constexpr int kWeaponRows = 12;
constexpr int kWornArmourRows[] = {0, 11, 12, 13, 14, 15, 16};
constexpr int kWornWeaponRows[] = {0, 7, 8, 9, 10, 11};
constexpr int kSwordRow = 1;

/// With the clips that sheets need, whatever it had.
Figure Fencing(Figure figure) {
    const Stance& stance = Stances::kBlade;
    // Sheet actions pick a clip by its name, so a clip that an action asks for must be in this
    // list. The blow lasts one second and lands at 0.42.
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
    // The list is flat, one direction after another: with 16 frames per direction, frame 3 of
    // direction 2 is entry 2 * 16 + 3 = 35.
    nlohmann::json order = {{"fpd", action.FramesPerDirection()}};
    for (int direction = 0; direction < kSheetDirections; ++direction) {
        const glm::mat3 turn(TowardViewer(SheetFacing(direction)));
        for (int frame = 0; frame < action.FramesPerDirection(); ++frame) {
            // The integer division gives held frames the same pose: with a hold of 4, frames 4 to
            // 7 all show pose 1.
            const Extent box =
                weapon.Posed(action.clip, action.Seconds(weapon, frame / action.hold)).Bounds();
            // The sum is twice the box's centre, and halving it would not change the sign. Layer 5
            // is the body and 8 the weapon, as in the file names, and the later one is on top.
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
    // Doubling the hold keeps the length: 8 poses held 2 become 4 held 4. An odd count rounds up,
    // so 5 held 2 become 3 held 4, 12 frames for 10. Rendering and ordering must both come after
    // this, or their frames would not match.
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

}  // namespace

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

}  // namespace Orvessa::Keepwright::Content::Models::Figures
