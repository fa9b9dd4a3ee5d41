/*
 * Plays two long tours of the crafting and money screens. RunForgeTay washes one piece of gear
 * twelve times and then merges stones, while RunTowerForge goes through the tower, the forge, the
 * bank and the army picker. Both use the same forge helpers: a rule picks an item, its page is
 * turned up, its tile is tapped, and PressEp sends the work off and waits for the lock to open.
 * Choosing comes before pressing, because the forge works on what has been staged. The exchange of
 * gems is the one step here that passes its own judgement; the rest leaves shots and log lines.
 */
#include "autopilot/scenarios/shops/phases.hpp"
#include "autopilot/steps/verdict.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "battle/ui_search.hpp"
#include "features/forge/forge_views.hpp"
#include "features/shop/money_house.hpp"
#include "screens/tower.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kForge = "~ZARN_Forge";
constexpr const char* kTower = "~ZARN_TowerPanel";
constexpr const char* kBank = "~ZARN_TienTrang";
constexpr std::string_view kGear = "equip";

using ItemRule = std::function<bool(const ZarnItem&)>;

// The rule owns its copy of the key, so it stays valid while TapTile holds it across waits.
ItemRule HasKey(std::string key) {
    return [key = std::move(key)](const ZarnItem& item) { return item.key == key; };
}

/// Shows the page of the forge's bag that holds an item which satisfies the rule.
void TurnToPageOf(const ItemRule& rule) {
    const std::vector<ZarnItem> bag = ZARN_Forge::staging.Bag();
    const auto item = std::ranges::find_if(bag, rule);
    if (item != bag.end()) {
        // The position in the bag gives the page by whole division: if a page held 12 tiles, the
        // item at index 30 would be on page 2, counted from 0. When nothing matches, the page
        // stays as it was.
        ZARN_Forge::page = static_cast<int>(item - bag.begin()) / ZARN_Forge::kTilesOfPage;
        ZARN_Forge::Build();
    }
}

/// Taps the first tile of the forge's bag whose item satisfies the rule, if there is one.
Steps TapTile(Autopilot& run, ItemRule rule, std::string kind = "") {
    // The page is turned first because the loop below looks only at tiles now in the forge's tree.
    // With no forge on screen the list is empty and nothing is tapped.
    TurnToPageOf(rule);
    const Handle<Node> forge = Node::FindActive(kForge);
    for (const auto& tile : forge ? forge->GetAllInTree<ZARN_Forge::Drag>()
                                  : std::vector<Handle<ZARN_Forge::Drag>>()) {
        // A tile may have no item behind it any more, and such a tile is passed over.
        const ZarnItem* item = ZARN_Forge::staging.Find(tile->itemId);
        if (item != nullptr && rule(*item)) {
            run.L("  cham {}{}", kind, item->name);
            SendEvent(tile->GetNode(), &ClickHandler::OnClick, PointerEvent{});
            co_await Seconds(0.8f);
            co_return;
        }
    }
}

/// The forge's main button, and the server's answer to it.
Steps PressEp(Autopilot& run, std::string name) {
    co_await KcClick(run, FindBtn(kForge, "Ep"), name);
    // The open lock is taken as the sign that the answer is in, after which the message is read.
    co_await run.Wait([] { return !ZARN_Forge::lock.IsOn(); }, 8, "lo tra loi", /*fatal=*/true);
    co_await Seconds(0.3f);
    run.L("LO: {}", ZARN_Forge::flash ? ZARN_Forge::flash->message : "-");
}

/// Gear with lines to wash, purple if there is any.
const ZarnItem* GearToWash() {
    // The first purple piece wins at once; otherwise the first piece with lines is returned, or
    // null if there is none. The pointer leads into the state's own list, so RunForgeTay is done
    // with it before its next wait.
    const ZarnItem* found = nullptr;
    for (const ZarnItem& item : Autopilot::S()->items) {
        if (item.kind == kGear && !item.affix.empty()) {
            if (item.rarity == "tim") {
                return &item;
            }
            found = found == nullptr ? &item : found;
        }
    }
    return found;
}

Steps AwaitForge(Autopilot& run) {
    co_await run.Require([] { return ZARN_Forge::staging.st.has_value(); }, 10, "lo mo");
    co_await Seconds(2);
}

Steps WashTwelveTimes(Autopilot& run) {
    constexpr int kWashes = 12;
    // The tier is read once, so the counts before and after are of the same stone.
    const int tier = ZARN_Forge::staging.tayTier;
    const int before = ZARN_Forge::staging.HaveTay(tier);
    for (int k = 0; k < kWashes; ++k) {
        co_await PressEp(run, "TAY");
        // Only the first and the last of the twelve results are photographed, as numbers 0 and 11.
        if (k == 0 || k == kWashes - 1) {
            co_await run.Shot(fmt::format("TAY_04_KET_QUA_{}", k));
        }
    }
    run.L("TAY XONG: da bac {} {} -> {}", tier, before, ZARN_Forge::staging.HaveTay(tier));
}

Steps WalkTheTower(Autopilot& run) {
    constexpr int kFloorsAbove = 9;
    ZARN_Tower::Open();
    co_await Seconds(2.5f);
    co_await run.Shot("TTT_01_GRID");
    co_await KcClick(run, FindBtn(kTower, "Go0"), "XEM_TANG_1");
    co_await Seconds(1.2f);
    co_await run.Shot("TTT_02_FLOOR1");
    co_await KcClick(run, FindBtn(kTower, "Start"), "VAO_TREO_1");
    co_await Seconds(2.5f);
    co_await run.Shot("TTT_03_STARTED");
    // Nine steps up from floor 1 end on floor 10, the one in the shot's name.
    for (int i = 0; i < kFloorsAbove; ++i) {
        co_await KcClick(run, FindBtn(kTower, "Next"), "TANG_TREN");
    }
    co_await Seconds(1);
    co_await run.Shot("TTT_04_FLOOR10");
    ZARN_Tower::Close();
}

Steps EnhanceSomething(Autopilot& run) {
    ZARN_Forge::Open(0);
    co_await AwaitForge(run);
    co_await run.Shot("TTT_05_FORGE");
    // Gear goes in first, then any item that counts as a forge stone of level 1 or more; PressEp
    // then works on the pair.
    co_await TapTile(run, [](const ZarnItem& item) { return item.kind == kGear; }, "trang bi ");
    co_await TapTile(run, [](const ZarnItem& item) { return ForgeStoneLevel(item.key) > 0; });
    co_await run.Shot("TTT_06_FORGE_PUT");
    co_await PressEp(run, "EP");
    co_await run.Shot("TTT_07_FORGE_RESULT");
    co_await KcClick(run, FindBtn(kForge, "Mode"), "CHE_DO_GHEP");
    co_await Seconds(1);
    co_await run.Shot("TTT_08_MERGE");
    ZARN_Forge::Close();
}

// Without a bank state the answer is -1, which also keeps ExchangeGems from its paying half.
std::int64_t Gems() {
    const auto& state = ZARN_TienTrang::channel.state;
    return state ? state->knb : -1;
}

Steps AwaitBank(Autopilot& run) {
    co_await run.Wait([] { return !ZARN_TienTrang::lock.IsOn(); }, 8, "Tien Trang tra loi",
                      /*fatal=*/true);
    co_await Seconds(1);
}

/// Declining costs nothing, and agreeing costs what the question said.
Steps ExchangeGems(Autopilot& run) {
    const std::int64_t k0 = Gems();
    co_await KcClick(run, FindBtn(kBank, "CG2"), "DOI_KNB");
    co_await Seconds(1);
    // The box is looked for before it is answered, since declining takes it away and the verdict
    // at the end needs to know whether it appeared.
    const bool box = bool(FindBtn(kBank, "KcYes"));
    co_await run.Shot("TTT_10b_KNB_CONFIRM");
    run.L("KNB_CONFIRM hop xac nhan {} | knb {}", box ? "CO" : "KHONG", k0);
    co_await KcClick(run, FindBtn(kBank, "KcNo"), "HUY");
    co_await Seconds(2);
    const std::int64_t k1 = Gems();
    run.L("KNB_CONFIRM huy -> knb {}{}", k1, k1 == k0 ? " (khong tru) OK" : " SAI");
    // Agreeing is tried only when there is at least one gem to pay with.
    if (k0 >= 1) {
        co_await KcClick(run, FindBtn(kBank, "CG2"), "DOI_KNB");
        co_await Seconds(1);
        co_await KcClick(run, FindBtn(kBank, "KcYes"), "XAC_NHAN");
        co_await AwaitBank(run);
        // From 5 gems, 4 left means 1 paid and is logged as OK, as is 0 paid; 3 left means 2 and
        // is logged as SAI.
        const std::int64_t paid = k0 - Gems();
        run.L("KNB_CONFIRM xac nhan 1 KNB -> knb {}{}", Gems(),
              paid == 0 || paid == 1 ? fmt::format(" OK (tru {})", paid) : " SAI");
        co_await run.Shot("TTT_10c_KNB_DONE");
    }
    // The verdict rests on the box having appeared and on declining having cost nothing. The
    // amount paid afterwards is logged but does not enter into it.
    if (box && k1 == k0) {
        run.L("KNB_CONFIRM PASS");
    } else {
        run.Fail("KNB_CONFIRM FAIL");
    }
}

Steps VisitTheBank(Autopilot& run) {
    ZARN_TienTrang::Open();
    // The balance must have arrived before the first exchange, or Gems would report -1.
    co_await run.Require([] { return ZARN_TienTrang::channel.state.has_value(); }, 10,
                         "Tien Trang mo");
    co_await Seconds(2);
    co_await run.Shot("TTT_09_TIENTRANG");
    co_await KcClick(run, FindBtn(kBank, "CG0"), "DOI_VANG_BAC");
    co_await AwaitBank(run);
    co_await run.Shot("TTT_10_TIENTRANG_DOI");
    co_await ExchangeGems(run);
    ZARN_TienTrang::Close();
}

}  // namespace

Steps RunForgeTay(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(4);
    const ZarnItem* item = GearToWash();
    if (item == nullptr) {
        // The lines below dereference the item, so the run has to end here when there is none.
        run.Abort("FAIL khong co mon co dong");
    }
    run.L("mon thu: {} | {} | {}", item->name, item->rarity, item->affix);
    ZARN_Forge::OpenTay(item->id);
    co_await AwaitForge(run);
    co_await run.Shot("TAY_01_MO");
    // The stones are tapped one after the other, so tier 5 is the last choice. A tier missing from
    // the bag is simply not tapped.
    for (const int tier : {1, 5}) {
        co_await TapTile(run, HasKey(fmt::format("{}{}", kWashStonePrefix, tier)));
        co_await run.Shot(fmt::format("TAY_02_{}", tier));
    }
    co_await KcClick(run, FindBtn(kForge, "Line0"), "CHON_DONG");
    co_await Seconds(0.8f);
    co_await run.Shot("TAY_03_SAN_SANG");
    co_await WashTwelveTimes(run);
    co_await Seconds(5);
    co_await run.Shot("TAY_05_SAU");

    // The same button switches the forge from washing to merging, and PressEp then sends a merge.
    co_await KcClick(run, FindBtn(kForge, "Mode"), "CHE_DO_GHEP");
    co_await Seconds(1);
    co_await TapTile(run, HasKey(fmt::format("{}1", kWashStonePrefix)));
    co_await run.Shot("TAY_06_EP");
    co_await PressEp(run, "EP_DA");
    co_await run.Shot("TAY_07_EP_XONG");
    ZARN_Forge::Close();
}

Steps RunTowerForge(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(4);
    co_await run.Shot("TTT_00_HOME");
    co_await WalkTheTower(run);
    co_await EnhanceSomething(run);
    co_await VisitTheBank(run);

    // The home screen is hidden while the army picker is shown, and afterwards the two are swapped
    // back so that the last shot shows the home bar.
    UI_Main::instanse->SetStatus(false);
    UI_Search::instanse->SetStatus(true);
    co_await Seconds(2);
    co_await run.Shot("TTT_11_ARMYPICK");
    UI_Search::instanse->SetStatus(false);
    UI_Main::instanse->SetStatus(true);
    co_await Seconds(1.5f);
    co_await run.Shot("TTT_12_HOME_BAR");
    LogVerdict(run);
}

}  // namespace Orvessa::Keepwright
