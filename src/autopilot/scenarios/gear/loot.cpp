/*
 * Fights for strongholds and shows in pictures how their drops look when worn, in steps that build
 * on one another. A typical step fights, opens the bag on the loot, equips items by key and closes
 * back to the town. Loot fights with the army already set, while Win and WinBossDrop go through
 * FightWith, which sets the army and logs the elements. What one step puts on is counted on by
 * later ones, so the pictures of a full set, of worn items and of gear kept over a restart need
 * the earlier steps to have run.
 */
#include "autopilot/scenarios/gear/phases.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/learning.hpp"
#include "autopilot/steps/login.hpp"
#include "core/strings.hpp"
#include "devtools/vfx_battle_dev.hpp"
#include "effects/playback/pool.hpp"
#include "effects/vfx.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kSabre = "ITEM_DAO_STARTER";
constexpr const char* kWeaponSlot = "vukhi";

// Takes the names by value, as the list must outlive the waits between the pictures.
Steps Shots(Autopilot& run, std::vector<std::string> names) {
    for (const std::string& name : names) {
        co_await run.Shot(name);
    }
}

/// Takes the stronghold, and opens the bag on what it dropped.
Steps Loot(Autopilot& run, int stage) {
    co_await Fight(run, {.stage = stage, .tag = fmt::format("G{}", stage)});
    // lastResult is read after Fight, which has to have filled it by then. The callers go on to
    // equip what the stage drops, so a defeat aborts.
    if (!ZARN_SliceClient::lastResult->victory) {
        run.Abort("THUA cu diem {} -> khong co do", stage);
    }
    co_await LootAndBag(run, fmt::format("CD{}", stage));
}

Steps WearAndShoot(Autopilot& run, std::string key, std::string shot) {
    co_await EquipKey(run, key);
    co_await run.Shot(shot);
}

constexpr int kBossStage = 3;

struct Troops {
    int swordsmen = 0;
    int archers = 0;
};
// The army grows with the task: few for stage 1, some for stage 2 and many for the boss.
constexpr Troops kFew{.swordsmen = 14, .archers = 8};
constexpr Troops kSome{.swordsmen = 30, .archers = 16};
constexpr Troops kMany{.swordsmen = 55, .archers = 28};

/// Gives the result, with the server's verdict on the elements in the log.
StepsOf<ZarnBattleResult> FightWith(Autopilot& run, Troops troops, int stage, std::string tag) {
    run.deployBarb = troops.swordsmen;
    run.deployArch = troops.archers;
    co_await Fight(run, {.stage = stage, .tag = tag});
    // A copy, so the caller's result stays as it is when a later battle replaces lastResult.
    const ZarnBattleResult result = *ZARN_SliceClient::lastResult;
    run.L("NGU HANH (server): {}", result.elementLine);
    co_return result;
}

// Leaves the bag shut, unlike Loot, so that the caller can first take a picture of the result.
Steps Win(Autopilot& run, Troops troops, int stage) {
    const ZarnBattleResult result =
        co_await FightWith(run, troops, stage, fmt::format("GV{}", stage));
    if (!result.victory) {
        run.Abort("THUA cu diem {}", stage);
    }
}

/// Opens the bag on what the boss dropped.
Steps WinBossDrop(Autopilot& run, std::string tag, std::string shot) {
    const ZarnBattleResult result = co_await FightWith(run, kMany, kBossStage, tag);
    if (!result.victory) {
        run.Abort("THUA Boss");
    }
    std::vector<std::string> drops;
    for (const ZarnItem& item : result.items) {
        drops.push_back(
            fmt::format("{}#{} {} '{}'", item.key, item.id, item.rarityName, item.dropNote));
    }
    run.L("BOSS DROP (server): quay={} | {}", Format::Bool(result.bossDropRolled),
          Strings::Join(drops, ", "));
    // The picture is taken before LootAndBag moves on to the bag.
    co_await PutChestAside();
    co_await run.Shot(shot);
    co_await LootAndBag(run, tag);
}

using Effects = ZARN_VfxBattleDev;

/// Films the first skills that the developer's effects show. Run it beside the battle.
Steps VfxWatch(Autopilot& run) {
    constexpr int kFilmed = 3;
    constexpr float kPatience = 90;
    for (int k = 0; k < kFilmed; ++k) {
        // Counted from here, so a skill must start after the last film to set off the next. One
        // film lasts about a second: 26 frames at 0.04 s.
        const int before = Effects::plays;
        co_await UntilOrAfter(kPatience, [before] { return Effects::plays != before; });
        if (Effects::plays == before) {
            co_return;
        }
        co_await GifFrames(run, fmt::format("gif_VFX_SKILL_{}", k), /*count=*/26, /*every=*/0.04f);
    }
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
    // Empties the slot first, so the pictures named BEFORE show the hero without a weapon.
    co_await UnequipSlot(run, kWeaponSlot);
    co_await Shots(run, {"05_EQUIPMENT_STATS_BEFORE", "07_APPEARANCE_BEFORE"});

    // Started but not awaited: its 36 frames at 0.12 s, about 4.3 seconds, run while the sabre is
    // put on below.
    run.Run(GifFrames(run, "gif_EQUIP_UNEQUIP", /*count=*/36, /*every=*/0.12f));
    co_await EquipKey(run, kSabre);
    co_await Shots(run, {"04_WEAPON_EQUIPPED", "06_EQUIPMENT_STATS_AFTER", "08_APPEARANCE_AFTER"});

    // Takes the sabre off and on once more; the step ends with it worn.
    co_await UnequipSlot(run, kWeaponSlot);
    co_await EquipKey(run, kSabre);
    co_await Seconds(1.5f);
    co_await CloseToHome(run);
}

// The hero fights on stage 1 twice for 14 seconds, first without a weapon and then with the sabre,
// so that the weapon is what sets the two fights apart.
Steps CompareBlows(Autopilot& run) {
    constexpr float kFightSeconds = 14;
    co_await OpenGearPanel(run);
    if (Eq(kWeaponSlot) != nullptr) {
        co_await UnequipSlot(run, kWeaponSlot);
    }
    co_await CloseToHome(run);
    co_await FightHeroOnly(run, 1, "KHONG_VU_KHI", kFightSeconds);

    co_await OpenGearPanel(run);
    co_await EquipKey(run, kSabre);
    co_await CloseToHome(run);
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
    // Worn before the sabre and without a picture of its own, so 08_TIER2 comes after both.
    co_await EquipKey(run, "ITEM_ARMOR_T2");
    co_await WearAndShoot(run, "ITEM_DAO_T2", "08_TIER2");
    co_await CloseToHome(run);
}

// Equips nothing: what the log and the picture show is the gear kept from before.
Steps VerifyGear(Autopilot& run) {
    run.L("SAU KHOI DONG LAI: {}", Look());
    co_await OpenGearPanel(run);
    co_await run.Shot("09_RESTART_PERSISTENCE");
    co_await CloseToHome(run);
}

Steps JoinWithElement(Autopilot& run) {
    co_await ChooseFirstSect(run, "SECT_01");
    run.L("TAN THU: {} | he {}", Look(), Autopilot::S()->heroElementName);
}

Steps WinFirstWhites(Autopilot& run) {
    co_await Win(run, kFew, 1);
    co_await run.Shot("09_ELEMENT_ADVANTAGE");
    co_await LootAndBag(run, "GV1");
    // equippedOnly is false, as the armour is not put on until the next line.
    co_await SelectAndShot(run, "ITEM_ARMOR_T1", "01_WHITE_ITEM", /*equippedOnly=*/false);
    co_await EquipKey(run, "ITEM_ARMOR_T1");
    co_await EquipKey(run, "ITEM_BOOTS_T1");
    co_await CloseToHome(run);
}

Steps WinWhiteSet(Autopilot& run) {
    co_await Win(run, kSome, 2);
    co_await LootAndBag(run, "GV2");
    co_await EquipKey(run, "ITEM_DAO_T1");
    co_await EquipKey(run, "ITEM_HELM_T1");
    // Armour and boots come from WinFirstWhites, sabre and helm from the lines above.
    co_await run.Shot("06a_WHITE_SET");
    co_await CloseToHome(run);
}

Steps WinBlueSabre(Autopilot& run) {
    const std::string sabre = "ITEM_DAO_BLUE";
    co_await SectUpTo2(run);
    co_await WinBossDrop(run, "BOSS1", "05_BOSS_DROP");
    co_await SelectAndShot(run, sabre, "02_BLUE_ITEM", /*equippedOnly=*/false);
    co_await EquipKey(run, sabre);
    co_await SelectAndShot(run, sabre, "06_EQUIP_BLUE", /*equippedOnly=*/true);
    co_await SelectAndShot(run, "ITEM_DAO_T2", "04_ITEM_COMPARE", /*equippedOnly=*/false);
    co_await CloseToHome(run);
}

Steps WinYellowArmour(Autopilot& run) {
    const std::string armour = "ITEM_ARMOR_YELLOW";
    co_await WinBossDrop(run, "BOSS2", "05b_BOSS_DROP_YELLOW");
    co_await SelectAndShot(run, armour, "03_YELLOW_ITEM", /*equippedOnly=*/false);
    co_await run.Shot("08a_APPEARANCE_BEFORE");
    co_await EquipKey(run, armour);
    co_await SelectAndShot(run, armour, "07_EQUIP_YELLOW", /*equippedOnly=*/true);
    co_await run.Shot("08b_APPEARANCE_AFTER");
    co_await CloseToHome(run);
}

Steps ShowElementLine(Autopilot& run) {
    // Uses FightWith and not Win, so a defeat doesn't abort and the element line is still logged.
    co_await FightWith(run, kFew, 1, "GVE");
    co_await run.Shot("09_ELEMENT_ADVANTAGE");
    co_await TakeLoot(run, /*pause=*/0);
}

// Expects the blue sabre and the yellow armour to be worn already, as WinBlueSabre and
// WinYellowArmour leave them. It puts nothing on itself.
Steps ShowItemCards(Autopilot& run) {
    co_await OpenGearPanel(run);
    co_await SelectAndShot(run, "ITEM_ARMOR_T1", "01_WHITE_ITEM", /*equippedOnly=*/false);
    co_await SelectAndShot(run, "ITEM_DAO_BLUE", "02_BLUE_ITEM", /*equippedOnly=*/true);
    co_await SelectAndShot(run, "ITEM_ARMOR_YELLOW", "03_YELLOW_ITEM", /*equippedOnly=*/true);
    co_await CloseToHome(run);
}

// No item is put on here, so the card asked for with equippedOnly depends on the armour still
// being worn from WinYellowArmour.
Steps VerifyYellowArmour(Autopilot& run) {
    const auto state = Autopilot::S();
    run.L("SAU KHOI DONG LAI: {} | he {} | {} | vo cong +{}", Look(), state->heroElementName,
          state->heroElemText, state->heroSkillBonus);
    co_await OpenGearPanel(run);
    co_await SelectAndShot(run, "ITEM_ARMOR_YELLOW", "10_RESTART_PERSISTENCE",
                           /*equippedOnly=*/true);
    co_await CloseToHome(run);
}

Steps FilmEffectsInBattle(Autopilot& run) {
    run.deployBarb = 14;
    run.deployArch = 8;
    // Started before Fight is awaited, so the watcher counts plays from the beginning of the
    // battle.
    run.Run(VfxWatch(run));
    co_await Fight(run, {.stage = 1, .tag = "VFX", .fullShots = true});
    run.L("VFXDEV plays={} reflects={} prewarmMs={} modules={} statuses={}", Effects::plays,
          Effects::reflects, Format::Number(Effects::prewarmSec * 1000, "0"),
          ZARN_VfxPool::Objects(), ZARN_Vfx::statusesApplied);
}

}  // namespace Orvessa::Keepwright
