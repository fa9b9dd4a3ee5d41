/*
 * Builds the masks of the gait's layers by testing the path of each node, with its parents' names
 * in it, against bone names.
 */
#include "heroes/gait/body_masks.hpp"

#include "core/strings.hpp"

namespace Orvessa::Keepwright::BodyMasks {
namespace {

using Strings::Contains;

bool IsWeapon(std::string_view path) {
    // Matches a weapon at the root or below any bone, and with it all that hangs from it.
    return path.starts_with("WEAPON_") || Contains(path, "/WEAPON_");
}

}  // namespace

BoneMask Legs(Handle<Node> model) {
    return BoneMask::Where(model, [](std::string_view path) {
        // The thigh's name is in the paths of the shin and foot too, so whole legs match, without
        // the hips.
        return Contains(path, "LeftUpLeg") || Contains(path, "RightUpLeg");
    });
}

BoneMask UpperBodyAndWeapons(Handle<Node> model) {
    return BoneMask::Where(model, [](std::string_view path) {
        // "/Spine" also takes names that merely begin so, such as "Spine1".
        return path == "Spine" || Contains(path, "/Spine") || IsWeapon(path);
    });
}

BoneMask Arms(Handle<Node> model, ArmParts parts) {
    return BoneMask::Where(model, [parts](std::string_view path) {
        return BoneMask::IsInSubtree(path, "RightShoulder") ||
               (parts.leftToo && BoneMask::IsInSubtree(path, "LeftShoulder")) ||
               (parts.weapons && IsWeapon(path));
    });
}

}  // namespace Orvessa::Keepwright::BodyMasks
