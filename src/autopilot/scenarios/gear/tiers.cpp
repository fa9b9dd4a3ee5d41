/*
 * Takes a hero from the starter sabre to second-tier gear, with a picture at each change.
 * TryStarterSabre and CompareBlows deal with the sabre alone; the three stronghold phases share
 * Loot, which fights, insists on a victory and opens the bag, and then put on what they expect to
 * find there. VerifyGear changes nothing and only shows what the others left on the hero.
 */
#include "autopilot/scenarios/gear/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/sect.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kSabre = "ITEM_DAO_STARTER";
constexpr const char* kWeaponSlot = "vukhi";

// The names are taken by value because this coroutine suspends at every shot: its frame then owns
// the list that callers write in braces.
Steps Shots(Autopilot& run, std::vector<std::string> names) {
    for (const std::string& name : names) {
        co_await run.Shot(name);
    }
}

/// Takes the stronghold, and opens the bag on what it dropped.
Steps Loot(Autopilot& run, int stage) {
    co_await Fight(run, {.stage = stage, .tag = fmt::format("G{}", stage)});
    // The check stands before LootAndBag because a lost battle leaves nothing to wear. For stage 2
    // the fight is tagged G2 and the bag CD2.
    if (!ZARN_SliceClient::lastResult->victory) {
        run.Abort("THUA cu diem {} -> khong co do", stage);
    }
    co_await LootAndBag(run, fmt::format("CD{}", stage));
}

Steps WearAndShoot(Autopilot& run, std::string key, std::string shot) {
    co_await EquipKey(run, key);
    co_await run.Shot(shot);
}

}  // namespace

Steps TryStarterSabre(Autopilot& run) {
    co_await ChooseFirstSect(run, "SECT_01");
    run.L("TAN THU: {}", Look());
    co_await OpenPanel(run, "sect");
    co_await Seconds(0.8f);
    co_await run.Shot("01_NEW_PLAYER_BASIC");
    co_await OpenGearPanel(run);
    co_await Shots(run, {"02_EQUIPMENT_UI_EMPTY", "06_TIER0"});
    co_await UnequipSlot(run, kWeaponSlot);
    co_await Shots(run, {"05_EQUIPMENT_STATS_BEFORE", "07_APPEARANCE_BEFORE"});

    // The recording is started and not awaited, so it runs alongside the steps below. With 36
    // frames 0.12 s apart it covers about 4.3 seconds.
    run.Run(GifFrames(run, "gif_EQUIP_UNEQUIP", /*count=*/36, /*every=*/0.12f));
    co_await EquipKey(run, kSabre);
    co_await Shots(run, {"04_WEAPON_EQUIPPED", "06_EQUIPMENT_STATS_AFTER", "08_APPEARANCE_AFTER"});

    // The sabre comes off and goes on once more for the recording, and the phase ends with it
    // worn.
    co_await UnequipSlot(run, kWeaponSlot);
    co_await EquipKey(run, kSabre);
    co_await Seconds(1.5f);
    co_await CloseToHome(run);
}

Steps CompareBlows(Autopilot& run) {
    constexpr float kFightSeconds = 14;
    co_await OpenGearPanel(run);
    // A null answer from Eq is taken as an empty slot, and then there is nothing to take off.
    if (Eq(kWeaponSlot) != nullptr) {
        co_await UnequipSlot(run, kWeaponSlot);
    }
    co_await CloseToHome(run);
    // Both fights get the same arguments apart from the tag, so the weapon is the difference
    // between them.
    co_await FightHeroOnly(run, 1, "KHONG_VU_KHI", kFightSeconds);

    co_await OpenGearPanel(run);
    co_await EquipKey(run, kSabre);
    co_await CloseToHome(run);
    // The name is set after the bare-handed fight, so that it is in place only for the one with
    // the sabre.
    run.heroShot = "10_RUNTIME_EQUIPMENT_TIER0";
    co_await FightHeroOnly(run, 1, "DON_DAO", kFightSeconds);
}

Steps LootFirstStronghold(Autopilot& run) {
    co_await Loot(run, 1);
    co_await Shots(run, {"03_INVENTORY_TEST_ITEMS", "09_INVENTORY_ICONS"});
    co_await WearAndShoot(run, "ITEM_ARMOR_T1", "05_EQUIP_ARMOR");
    co_await WearAndShoot(run, "ITEM_BOOTS_T1", "05b_EQUIP_BOOTS_NO_VISUAL");
    co_await CloseToHome(run);
}

Steps LootSecondStronghold(Autopilot& run) {
    // Loot has no parameter for troops, so the army is chosen before it is called.
    TakeLargeArmy(run);
    co_await Loot(run, 2);
    co_await WearAndShoot(run, "ITEM_HELM_T1", "05c_EQUIP_HELM");
    co_await WearAndShoot(run, "ITEM_DAO_T1", "07_TIER1");
    co_await CloseToHome(run);
}

Steps LootThirdStronghold(Autopilot& run) {
    TakeLargeArmy(run);
    co_await SectUpTo2(run);
    run.heroShot = "10_RUNTIME_EQUIPMENT_TIER1";
    co_await Loot(run, 3);
    // The armour goes on without a picture of its own, so that 08_TIER2 is taken with both
    // second-tier pieces worn.
    co_await EquipKey(run, "ITEM_ARMOR_T2");
    co_await WearAndShoot(run, "ITEM_DAO_T2", "08_TIER2");
    co_await CloseToHome(run);
}

Steps VerifyGear(Autopilot& run) {
    run.L("SAU KHOI DONG LAI: {}", Look());
    co_await OpenGearPanel(run);
    co_await run.Shot("09_RESTART_PERSISTENCE");
    co_await CloseToHome(run);
}

}  // namespace Orvessa::Keepwright
