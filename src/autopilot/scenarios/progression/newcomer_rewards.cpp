// The newcomer's first rewards: the quest in the tower, and the chest that shows what was found.
#include "autopilot/scenarios/progression/phases.hpp"
#include "autopilot/steps/widgets.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "screens/hero/notices/loot_chest.hpp"

namespace Orvessa::Keepwright {
namespace {

// Compared by exact name: the same node is waited for and then searched for buttons.
constexpr std::string_view kBanner = "~ZARN_NewbieQuestUI";

// Answers -1 with no lab or no tower floor, 0 when the floor has no ttt, and tttKills otherwise,
// so the log tells a missing tower from one without kills.
int TowerKills() {
    const MpTowerFloor* floor = ZARN_MpLab::I ? ZARN_MpLab::I->Find<MpTowerFloor>() : nullptr;
    return floor == nullptr ? -1 : floor->ttt ? floor->ttt->tttKills : 0;
}

/// A rare piece of gear from the bag, or the last one.
ZarnItem GearToShow() {
    ZarnItem shown{.id = -1, .key = "TEST", .name = "Đao thử", .attack = 99, .health = 120};
    if (const auto state = Autopilot::S()) {
        // Each piece of gear replaces the one before, and the first of rarity cam or tim ends the
        // search: of four pieces with only the third rare, the third is kept. With no gear at all
        // the placeholder with id -1 stays.
        for (const ZarnItem& item : state->items) {
            if (item.kind == "equip") {
                shown = item;
                if (item.rarity == "cam" || item.rarity == "tim") {
                    break;
                }
            }
        }
    }
    // Kind and rarity are set here whatever the piece has, so the chest is handed a cam item in
    // each run.
    return {.id = shown.id,
            .key = shown.key,
            .name = shown.name,
            .slot = shown.slot,
            .compatible = shown.compatible,
            .attack = shown.attack,
            .health = shown.health,
            .iconId = shown.iconId,
            .levelOk = shown.levelOk,
            .kind = "equip",
            .rarity = "cam",
            .rarityName = "Cam"};
}

}  // namespace

Steps RunNewbie(Autopilot& run) {
    constexpr int kAlmost = 21;
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    const auto hasBanner = [] { return bool(Node::FindActive(kBanner)); };
    co_await run.Wait(hasBanner, 15, "bang THU VO CONG", /*fatal=*/false);
    co_await Autopilot::Settle(1.5f);
    co_await run.Shot("NEWBIE_0_BANNER");
    const Handle<Node> banner = Node::FindActive(kBanner);
    const auto buttons =
        banner ? banner->GetAllInTree<Button>(Inactive::Include) : std::vector<Handle<Button>>();
    // buttons.back() below needs at least one button, so Abort has to end the run here.
    if (buttons.empty()) {
        run.Abort("RESULT: FAIL | khong co bang tan thu");
    }
    ZARN_MpLab::TestAuto = true;
    PointerClick(buttons.back());
    // More than 21 means 22 kills or more, and the -1 of a missing floor never satisfies it.
    // Running out of time is not fatal; the log line then gives the count reached.
    const auto isDone = [] { return TowerKills() > kAlmost; };
    co_await run.Wait(isDone, 120, "ha du quai tan thu", /*fatal=*/false);
    run.L("ha {}", TowerKills());
    co_await Autopilot::Settle(3);
    co_await run.Shot("NEWBIE_1_TOWER");

    // The flag set before the click is cleared before leaving, so that it does not stay on for
    // what runs next.
    ZARN_MpLab::TestAuto = false;
    ZARN_MpLab::Exit();
    co_await run.Wait(&ZARN_LootChest::Showing, 25, "ruong qua tan thu", /*fatal=*/false);
    co_await Autopilot::Settle(2);
    co_await run.Shot("NEWBIE_2_CHEST");
    const bool shown = ZARN_LootChest::Showing();
    // Only adds a failure: one noted earlier stays even when the chest is showing.
    run.failed = run.failed || !shown;
    run.L("RESULT: {} | ruong qua tan thu {}", shown ? "DONE" : "FAIL", Format::Bool(shown));
}

Steps RunLootChest(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Autopilot::Settle(3);
    const ZarnItem item = GearToShow();
    ZARN_LootChest::TestShow(item);
    run.L("mo ruong: {}", item.name);
    co_await Autopilot::Settle(0.5f);
    co_await run.Shot("LOOT_0_SHAKE");
    // Counted on top of the first 0.5, so the second picture comes at least 1.9 after the opening.
    co_await Autopilot::Settle(1.4f);
    co_await run.Shot("LOOT_1_REVEAL");
    const bool ok = ZARN_LootChest::Showing() && Node::FindActive("~ZARN_LootChestUI/Card");
    run.failed = run.failed || !ok;
    run.L("RESULT: {} | the mon hien {}", ok ? "DONE" : "FAIL", Format::Bool(ok));
}

}  // namespace Orvessa::Keepwright
