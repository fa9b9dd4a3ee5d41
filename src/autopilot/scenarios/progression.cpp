#include "autopilot/scenarios/progression.hpp"

#include <algorithm>

#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/army.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/widgets.hpp"
#include "core/strings.hpp"
#include "features/shop/premium_shop.hpp"
#include "launch/option.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/home/loot_chest.hpp"
#include "screens/hero/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Tells the pictures of one run from those of another.
constexpr TextOption PictureTag{"-zarnpv2tag", "X"};

using enum Data::BuildingID;

// A breakthrough uses up one of each.
constexpr std::string_view kTransmission = "ITEM_CHAN_TRUYEN";
constexpr std::string_view kInsight = "ITEM_NGO_DAO";
constexpr int kLevelBeforeBreakthrough = 9;

constexpr Data::BuildingID kPictured[] = {
    archertower, cannon,   mortor,     townhall,    voduong,       tangkinh, donthu,
    armycamp,    barracks, laboratory, goldstorage, elixirstorage, goldmine, elixirmine};

auto CountItems(std::string_view key) {
    return std::ranges::count(Autopilot::S()->items, key, &ZarnItem::key);
}

Steps LeavePanel() {
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    co_await Seconds(0.8f);
}

Steps ShowItem(Autopilot& run, std::string_view key) {
    const auto state = Autopilot::S();
    const auto item = std::ranges::find(state->items, key, &ZarnItem::key);
    if (item == state->items.end()) {
        run.L("PV2 tui {}: KHONG CO", key);
        co_return;
    }
    run.L("PV2 tui {}: co ({}, {})", key, item->rarity, item->kind);
    ZARN_SliceUI::I->Panel<GearScreen>().SelectItem(item->id);
    co_await Seconds(1.2f);
    co_await run.Shot(fmt::format("PV2_01_BAG_{}", key));
}

std::string RequirementsText(const ZarnSkillState& skill) {
    std::vector<std::string> lines;
    for (const ZarnRequirement& requirement : skill.nextRequirements) {
        lines.push_back(requirement.text + (requirement.met ? " OK" : " CHUA"));
    }
    return Strings::Join(lines, " ; ");
}

Steps BreakThrough(Autopilot& run) {
    const auto state = Autopilot::S();
    const auto skill = std::ranges::find_if(state->skills, [](const ZarnSkillState& each) {
        return each.def && each.learned && each.level == kLevelBeforeBreakthrough;
    });
    if (skill == state->skills.end()) {
        run.L("PV2 chieu cap 9: KHONG CO");
        co_return;
    }
    const std::string& id = skill->def->id;
    run.L("PV2 chieu cap 9: {} canUpgrade={} | {}", id, Format::Bool(skill->canUpgrade),
          RequirementsText(*skill));

    const std::string message = ZARN_SliceClient::lastMessage;
    ZARN_SliceClient::SkillUp(id);
    co_await AwaitAnswer([&] { return ZARN_SliceClient::lastMessage != message; }, 6);
    co_await Seconds(1.5f);
    run.L("PV2 DOT PHA {} -> cap {} | tin: {} | Chan Truyen con {}, Ngo Dao con {}", id,
          SkillLevel(id), ZARN_SliceClient::lastMessage, CountItems(kTransmission),
          CountItems(kInsight));
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(1.5f);
    co_await run.Shot("PV2_03_SKILL_10");
}

Steps ShowPremiumShop(Autopilot& run) {
    ZARN_BaoCac::Open(/*topUp=*/false);
    co_await Seconds(2.5f);
    co_await run.Shot("PV2_04_BAOCAC");
    const auto& shop = ZARN_BaoCac::channel.state;
    run.L("PV2 Bao Cac: {}", shop ? fmt::format("{} mon", shop->items.size()) : "?");
    ZARN_BaoCac::Close();
    co_await Seconds(0.8f);
}

Steps ShowAcademy(Autopilot& run) {
    UI_Research::instanse->SetStatus(true);
    co_await Seconds(2);
    co_await run.Shot("PV2_05_LAB");
    for (const Handle<UI_ResearchUnit>& card : UI_Research::instanse->units) {
        if (card->id == Data::UnitID::barbarian || card->id == Data::UnitID::archer) {
            run.L("PV2 nang {}: nut={} | {}", Data::ToString(card->id),
                  Format::Bool(TakesTaps(card)), card->_reqTimeText->Text());
        }
    }
    UI_Research::instanse->SetStatus(false);
}

Steps ShowHallUpgrade(Autopilot& run) {
    const Handle<Building> hall = HomeBuilding(townhall);
    if (hall) {
        co_await OpenUpgradePanel(hall);
        co_await Seconds(1.5f);
        co_await run.Shot("PV2_06_TH_UPGRADE");
    }
    const auto state = Autopilot::S();
    run.L("PV2 Nha Chinh cap {} thMax {} | tran NV {}", hall ? hall->level() : -1,
          state ? state->thMax : -1, state ? state->heroCap : -1);
}

constexpr std::string_view kBanner = "~ZARN_NewbieQuestUI";

int TowerKills() {
    const MpTowerFloor* floor = ZARN_MpLab::I ? ZARN_MpLab::I->Find<MpTowerFloor>() : nullptr;
    return floor == nullptr ? -1 : floor->ttt ? floor->ttt->tttKills : 0;
}

/// A rare piece of gear from the bag, or the last one.
ZarnItem GearToShow() {
    ZarnItem shown{.id = -1, .key = "TEST", .name = "Đao thử", .attack = 99, .health = 120};
    if (const auto state = Autopilot::S()) {
        for (const ZarnItem& item : state->items) {
            if (item.kind == "equip") {
                shown = item;
                if (item.rarity == "cam" || item.rarity == "tim") {
                    break;
                }
            }
        }
    }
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

Steps TourProgression(Autopilot& run) {
    ZARN_SliceUI::I->OpenGear();
    co_await Seconds(2);
    co_await ShowItem(run, kTransmission);
    co_await ShowItem(run, kInsight);
    co_await LeavePanel();

    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(2);
    co_await run.Shot("PV2_02_SKILL_9");
    co_await BreakThrough(run);
    co_await LeavePanel();

    co_await ShowPremiumShop(run);
    co_await ShowAcademy(run);
    co_await ShowHallUpgrade(run);
}

Steps ShootBuildings(Autopilot& run) {
    const std::string tag = PictureTag();
    co_await Seconds(4);
    for (const Data::BuildingID kind : kPictured) {
        if (const Handle<Building> building = HomeBuilding(kind)) {
            const int level = building->level();
            co_await LookAt(run, building, /*zoom=*/3.6f, /*settle=*/1.2f);
            co_await Seconds(1.2f);
            co_await run.Shot(fmt::format("PV2V_{}_{}_L{}", tag, Data::ToString(kind), level));
        }
    }
}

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
    if (buttons.empty()) {
        run.Abort("RESULT: FAIL | khong co bang tan thu");
    }
    ZARN_MpLab::TestAuto = true;
    PointerClick(buttons.back());
    const auto isDone = [] { return TowerKills() > kAlmost; };
    co_await run.Wait(isDone, 120, "ha du quai tan thu", /*fatal=*/false);
    run.L("ha {}", TowerKills());
    co_await Autopilot::Settle(3);
    co_await run.Shot("NEWBIE_1_TOWER");

    ZARN_MpLab::TestAuto = false;
    ZARN_MpLab::Exit();
    co_await run.Wait(&ZARN_LootChest::Showing, 25, "ruong qua tan thu", /*fatal=*/false);
    co_await Autopilot::Settle(2);
    co_await run.Shot("NEWBIE_2_CHEST");
    const bool shown = ZARN_LootChest::Showing();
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
    co_await Autopilot::Settle(1.4f);
    co_await run.Shot("LOOT_1_REVEAL");
    const bool ok = ZARN_LootChest::Showing() && Node::FindActive("~ZARN_LootChestUI/Card");
    run.failed = run.failed || !ok;
    run.L("RESULT: {} | the mon hien {}", ok ? "DONE" : "FAIL", Format::Bool(ok));
}

}  // namespace Orvessa::Keepwright
