/*
 * Plays the phases that win white, blue and yellow gear and photographs them in the bag. Battles
 * go through FightWith, which puts the army on the run, fights, and hands back the server's
 * result; Win and WinBossDrop add the demand for a victory. The phases share the hero's
 * belongings: whites are put on after stages 1 and 2, coloured pieces after the boss.
 * ShowItemCards and VerifyYellowArmour win nothing themselves, so they depend on the earlier
 * phases having been played.
 */
#include "autopilot/scenarios/gear/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/item_card.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/sect.hpp"
#include "core/strings.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

// WinBlueSabre and WinYellowArmour both fight this stage, each hoping for a different drop.
constexpr int kBossStage = 3;

struct Troops {
    int swordsmen = 0;
    int archers = 0;
};
// The army grows with the stage: 22 troops for stage 1, 46 for stage 2 and 83 for the boss.
constexpr Troops kFew{.swordsmen = 14, .archers = 8};
constexpr Troops kSome{.swordsmen = 30, .archers = 16};
constexpr Troops kMany{.swordsmen = 55, .archers = 28};

/// Gives the result, with the server's verdict on the elements in the log.
StepsOf<ZarnBattleResult> FightWith(Autopilot& run, Troops troops, int stage, std::string tag) {
    // Fight is given only a stage and a tag, so the troop counts must be on the run before it
    // starts.
    run.deployBarb = troops.swordsmen;
    run.deployArch = troops.archers;
    co_await Fight(run, {.stage = stage, .tag = tag});
    // This is a copy, so the caller's result does not change when lastResult is reset or
    // overwritten by another battle. The dereference needs Fight to have left a result.
    const ZarnBattleResult result = *ZARN_SliceClient::lastResult;
    run.L("NGU HANH (server): {}", result.elementLine);
    co_return result;
}

Steps Win(Autopilot& run, Troops troops, int stage) {
    // The tag follows the stage: stage 2 gives GV2, which WinWhiteSet also hands to LootAndBag.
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
    // Each drop becomes its key, `#`, its id, the rarity and the quoted note. Without drops the
    // log line simply ends after the bar.
    for (const ZarnItem& item : result.items) {
        drops.push_back(
            fmt::format("{}#{} {} '{}'", item.key, item.id, item.rarityName, item.dropNote));
    }
    run.L("BOSS DROP (server): quay={} | {}", Format::Bool(result.bossDropRolled),
          Strings::Join(drops, ", "));
    // The chest is moved before the picture, and the loot is taken only after it, so the shot
    // comes before the bag opens.
    co_await PutChestAside();
    co_await run.Shot(shot);
    co_await LootAndBag(run, tag);
}

}  // namespace

Steps JoinWithElement(Autopilot& run) {
    co_await ChooseFirstSect(run, "SECT_01");
    run.L("TAN THU: {} | he {}", Look(), Autopilot::S()->heroElementName);
}

Steps WinFirstWhites(Autopilot& run) {
    co_await Win(run, kFew, 1);
    co_await run.Shot("09_ELEMENT_ADVANTAGE");
    co_await LootAndBag(run, "GV1");
    // The card is photographed before the armour is worn, so the search must not be limited to
    // equipped items.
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
    co_await run.Shot("06a_WHITE_SET");
    co_await CloseToHome(run);
}

Steps WinBlueSabre(Autopilot& run) {
    const std::string sabre = "ITEM_DAO_BLUE";
    co_await SectUpTo2(run);
    co_await WinBossDrop(run, "BOSS1", "05_BOSS_DROP");
    // The same sabre is selected twice: first with equippedOnly off, while it lies in the bag,
    // then with it on, after EquipKey. ITEM_DAO_T2 comes last, so that its card is opened while
    // the blue sabre is worn.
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
    // Only the change of armour lies between the two appearance pictures, which makes them
    // comparable.
    co_await run.Shot("08a_APPEARANCE_BEFORE");
    co_await EquipKey(run, armour);
    co_await SelectAndShot(run, armour, "07_EQUIP_YELLOW", /*equippedOnly=*/true);
    co_await run.Shot("08b_APPEARANCE_AFTER");
    co_await CloseToHome(run);
}

Steps ShowElementLine(Autopilot& run) {
    // FightWith is used directly and not Win, because the element line is wanted whatever the
    // outcome; a defeat does not abort this phase.
    co_await FightWith(run, kFew, 1, "GVE");
    co_await run.Shot("09_ELEMENT_ADVANTAGE");
    co_await TakeLoot(run, /*pause=*/0);
}

Steps ShowItemCards(Autopilot& run) {
    co_await OpenGearPanel(run);
    co_await SelectAndShot(run, "ITEM_ARMOR_T1", "01_WHITE_ITEM", /*equippedOnly=*/false);
    // The blue and yellow pieces are looked for among worn items, as the boss phases left them.
    // The white armour gave up its place to the yellow one, so it is searched for without that
    // limit.
    co_await SelectAndShot(run, "ITEM_DAO_BLUE", "02_BLUE_ITEM", /*equippedOnly=*/true);
    co_await SelectAndShot(run, "ITEM_ARMOR_YELLOW", "03_YELLOW_ITEM", /*equippedOnly=*/true);
    co_await CloseToHome(run);
}

Steps VerifyYellowArmour(Autopilot& run) {
    const auto state = Autopilot::S();
    run.L("SAU KHOI DONG LAI: {} | he {} | {} | vo cong +{}", Look(), state->heroElementName,
          state->heroElemText, state->heroSkillBonus);
    co_await OpenGearPanel(run);
    // Nothing is put on here first. Finding the armour with equippedOnly set therefore shows that
    // it was already worn when this phase began.
    co_await SelectAndShot(run, "ITEM_ARMOR_YELLOW", "10_RESTART_PERSISTENCE",
                           /*equippedOnly=*/true);
    co_await CloseToHome(run);
}

}  // namespace Orvessa::Keepwright
