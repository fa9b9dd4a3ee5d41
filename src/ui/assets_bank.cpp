/*
 * Finds icons by asking several sources in order and taking the first that is not null. Buildings
 * and troops go to the hooks first and to the bank's own resource folders last; spells, languages
 * and resources have the folders alone. The folders answer only while a bank exists, whereas the
 * hooks are asked either way. A separate component warms up templates by placing short-lived
 * copies before the main camera.
 */
#include "ui/assets_bank.hpp"

#include <map>

#include "engine/render/camera.hpp"
#include "services/resources/res.hpp"
#include "ui/art.hpp"
#include "ui/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

Ref<Sprite> BankIcon(const std::string& name, const std::string& folder = "Icons/") {
    return AssetsBank::instanse ? ZARN_Res::Load<Sprite>(folder + name) : nullptr;
}

/// A wall that is still being built, at level 0, has the picture of the first.
Ref<Sprite> WallIcon(int level) {
    // Level 0 asks for "W_WALL_T1" and 11 for "W_WALL_T11"; -1 and 12 give null.
    constexpr int kLastWall = 11;
    return level < 0 || level > kLastWall
               ? nullptr
               : BankIcon(fmt::format("W_WALL_T{}", std::max(level, 1)), "ZARN_BUILDING_ICON/");
}

/// The tree or the rock that stands in the town.
Ref<Sprite> ObstacleIcon(int level) {
    constexpr int kLastTree = 3;
    constexpr int kLastRock = 5;
    // Levels 1 to 3 give "obstacle_1", 4 and 5 give "obstacle_2", and 0 or 6 gives null.
    return level < 1 || level > kLastRock
               ? nullptr
               : BankIcon(level <= kLastTree ? "obstacle_1" : "obstacle_2", "Buildings/");
}

Ref<Sprite> BankBuildingIcon(BuildingID id, int level) {
    switch (id) {
        case BuildingID::wall:
            return WallIcon(level);
        case BuildingID::obstacle:
            return ObstacleIcon(level);
        default:
            return BankIcon(Data::ToString(id), "Buildings/Icons/");
    }
}

Ref<Sprite> MakeTroopIcon(Data::UnitID id) {
    // An empty kind, or a kind whose portrait is missing, falls through to the standing frame.
    if (const std::string kind = UiHooks::troopFigureKind(id); !kind.empty()) {
        if (Ref<Sprite> portrait = LoadWholeSprite("ZARN_ROSTER3D/TROOP_" + kind + "_FULL", kind)) {
            return portrait;
        }
    }
    const Ref<Sprite> frame = UiHooks::troopStandingFrame(id);
    // A new sprite over the same texture and rectangle; the frame's other options are not carried
    // over.
    return frame ? std::make_shared<Sprite>(frame->texture, SpriteOptions{.rect = frame->rect})
                 : nullptr;
}

}  // namespace

void AssetsBank::OnCreated() {
    // Must come first: BankIcon gives null while no bank is set, and the four icons below would
    // stay empty.
    instanse = this;
    goldIcon = BankIcon("gold");
    elixirIcon = BankIcon("elixir");
    darkIcon = BankIcon("dark");
    gemsIcon = BankIcon("gems");
}

Ref<Sprite> AssetsBank::GetBuildingIcon(BuildingID id, int level) {
    // From here each source is asked only while the icon is still null, so the order of these
    // lines is their rank. The second source is not told the level.
    Ref<Sprite> icon = UiHooks::buildingIcon3D(id, level);
    icon = icon ? icon : UiHooks::addedBuildingIcon(id);
    icon = icon ? icon : UiHooks::visualTierIcon(id, level);
    return icon ? icon : BankBuildingIcon(id, level);
}

Ref<Sprite> AssetsBank::GetUnitIcon(Data::UnitID id) {
    const Ref<Sprite> icon = ZARN_TroopIcon(id);
    // For ids after `bat` the bank is not asked, so they have their troop icon or null.
    return icon || id > Data::UnitID::bat ? icon : BankIcon("unit_" + Data::ToString(id));
}

Ref<Sprite> AssetsBank::ZARN_TroopIcon(Data::UnitID id) {
    static std::map<Data::UnitID, Ref<Sprite>> zarnTroopIcons;
    // The test is for the key and not for the picture, so a null is kept as an answer. The map is
    // static and outlasts the bank and its scene.
    if (!zarnTroopIcons.contains(id)) {
        zarnTroopIcons[id] = MakeTroopIcon(id);
    }
    return zarnTroopIcons[id];
}

Ref<Sprite> AssetsBank::GetSpellIcon(Data::SpellID id) {
    return BankIcon("spell_" + Data::ToString(id));
}

Ref<Sprite> AssetsBank::GetLanguageIcon(Language::LanguageID id) {
    return BankIcon("language_" + Data::ToString(id));
}

void AssetsPreloader::OnCreated() {
    constexpr float kDistance = 10;
    constexpr float kSeconds = 1;
    const Handle<Node> camera = Camera::Main();
    for (const Handle<Node>& asset : assets_) {
        // A template that is gone is skipped, and without a main camera none is copied.
        if (asset && camera) {
            const Handle<Node> copy = asset->Copy();
            // Straight ahead of the camera, so that the copy lies in its view.
            copy->SetPosition(camera->Position() + kDistance * camera->Forward());
            copy->SetRotation(Quat());
            copy->SetActive(true);
            copy->DestroyAfter(kSeconds);
        }
    }
    GetNode()->Destroy();
}

}  // namespace Orvessa::Keepwright
