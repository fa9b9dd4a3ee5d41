/*
 * Holds the player's choice at the forge and checks what is laid in against the owned items and
 * the tables in `st`. `Put` sends an item to the rules of the mode that is on; a message comes
 * back when the item is refused, and the choice then stays as it was. Stones are kept as a level
 * and a count per slot, from which points, rate and the text for the server are worked out. `st`
 * and `owned` have to be filled from outside first, and `Settle` fits the merge count and the
 * chosen line to them again after a change.
 */
#include "features/forge/forge_staging.hpp"

#include <algorithm>
#include <map>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kElementPart = "ELEM:";
constexpr const char* kEnoughStones = "Đã đủ Tinh Thiết cho lần ép này.";

bool IsGear(const ZarnItem& item) {
    return item.kind == "equip";
}

int CountOf(const std::vector<ZarnForgeRow>& rows, int level) {
    const auto row = std::ranges::find(rows, level, &ZarnForgeRow::lv);
    return row == rows.end() ? 0 : row->count;
}

std::string AtHighest(const ZarnItem& item) {
    return fmt::format("Đã đạt tối đa +{} (đồ {}).", HighestPlus(item.rarity), item.rarityName);
}

std::string AllInTheForge(int level) {
    return fmt::format("Đã bỏ hết Tinh Thiết cấp {}.", level);
}

std::string NeedsBetterStone(const ZarnItem& item, int lowest) {
    return fmt::format("Lên +{} cần Tinh Thiết từ cấp {} trở lên.", item.plus + 1, lowest);
}

std::string NeedsBetterWashStone(const ZarnItem& item) {
    return fmt::format("Đồ {} cần Đá Tẩy Luyện từ bậc {} trở lên.", item.rarityName,
                       LowestWashTier(item.rarity));
}

}  // namespace

int ForgeEntry(std::span<const int> list, int index) {
    // Lets callers index with a level outside the table, such as -1 from `MergeFee` when nothing
    // is chosen, and get 0.
    return InRange(index, list) ? list[index] : 0;
}

const ZarnItem* ForgeStaging::Find(std::int64_t id) const {
    if (!owned) {
        return nullptr;
    }
    return FindById(owned->items, id);
}

const ZarnItem* ForgeStaging::Selected() const {
    const ZarnItem* item = Find(sel);
    // An id of something other than gear gives null, so the rules behave as though the forge were
    // empty.
    return item != nullptr && IsGear(*item) ? item : nullptr;
}

int ForgeStaging::Have(int level) const {
    return st ? CountOf(st->stones, level) : 0;
}

int ForgeStaging::HaveTay(int tier) const {
    return st ? CountOf(st->tay, tier) : 0;
}

bool ForgeStaging::HasStones(int lowest) const {
    return owned && std::ranges::any_of(owned->items, [lowest](const ZarnItem& item) {
               return ForgeStoneLevel(item.key) >= lowest;
           });
}

bool ForgeStaging::HasWashStones(int lowest) const {
    return owned && std::ranges::any_of(owned->items, [lowest](const ZarnItem& item) {
               return WashStoneTier(item.key) >= lowest;
           });
}

// Runs over the owned items once per group, so the order of the `add` calls is the order of the
// bag. Within a group the items keep the order they are owned in.
std::vector<ZarnItem> ForgeStaging::Bag() const {
    std::vector<ZarnItem> bag;
    const auto add = [&](auto belongs) {
        if (owned) {
            std::ranges::copy_if(owned->items, std::back_inserter(bag), belongs);
        }
    };
    const auto isWashStone = [](const ZarnItem& item) { return WashStoneTier(item.key) > 0; };
    const bool washStonesFirst = mergeMode || tayMode;
    if (washStonesFirst) {
        add(isWashStone);
    }
    add([](const ZarnItem& item) { return IsGear(item) && item.equipped; });
    add([](const ZarnItem& item) { return IsGear(item) && !item.equipped; });
    add([](const ZarnItem& item) { return ForgeStoneLevel(item.key) > 0; });
    add([](const ZarnItem& item) { return item.key == kCharmKey; });
    if (!washStonesFirst) {
        add(isWashStone);
    }
    return bag;
}

std::string ForgeStaging::Put(const ZarnItem& item, int slot) {
    if (!st) {
        return "";
    }
    // Washing is asked first, so that a charm dropped there is refused by `PutForWashing` rather
    // than laid in.
    if (tayMode) {
        return PutForWashing(item);
    }
    if (item.key == kCharmKey) {
        return PutCharm();
    }
    return mergeMode ? PutForMerging(item) : PutForEnhancing(item, slot);
}

std::string ForgeStaging::PutCharm() {
    const ZarnItem* item = Selected();
    // `TakesCharm` is false at the top level too; asking this first gives the player the message
    // about the maximum.
    if (item != nullptr && item->plus >= kTopPlus) {
        return AtHighest(*item);
    }
    if (item == nullptr || !TakesCharm(*item)) {
        return "Hộ Phù chỉ dùng khi cường hoá từ +10 trở lên.";
    }
    if (!st || st->hoPhu == 0) {
        return "Bạn không có Hộ Phù. Bảo Các có bán.";
    }
    useHoPhu = true;
    return "";
}

std::string ForgeStaging::PutForMerging(const ZarnItem& item) {
    if (IsGear(item)) {
        return "Chế độ GHÉP chỉ nhận Tinh Thiết và Đá Tẩy Luyện.";
    }
    if (const int tier = WashStoneTier(item.key); tier > 0) {
        if (tier == kTopWashTier) {
            return "Đá Tẩy Luyện bậc 5 là bậc cao nhất.";
        }
        ChooseMerge(tier, /*wash=*/true);
    } else if (const int level = ForgeStoneLevel(item.key); level > 0) {
        if (level == kTopStoneLevel) {
            return "Tinh Thiết cấp 10 là cấp cao nhất.";
        }
        ChooseMerge(level, /*wash=*/false);
    }
    return "";
}

void ForgeStaging::ChooseMerge(int level, bool wash) {
    mergeTay = wash;
    mergeLv = level;
    // Runs last because the limit is counted on the kind and level just set. With 5 merges chosen
    // before and 11 stones of the new level, at four a merge, the count drops to 2.
    SetMergeTimes(mergeTimes);
}

std::string ForgeStaging::PutForWashing(const ZarnItem& item) {
    if (IsGear(item)) {
        sel = item.id;
        // The lowest tier depends on the item's rarity and the line number on its own text, so
        // neither may outlive a change of gear.
        tayTier = 0;
        tayLine = -1;
        return "";
    }
    const int tier = WashStoneTier(item.key);
    if (tier == 0) {
        return "Chế độ TẨY LUYỆN chỉ nhận trang bị và Đá Tẩy Luyện.";
    }
    const ZarnItem* selected = Selected();
    if (selected == nullptr) {
        return "Bỏ trang bị vào lò trước.";
    }
    if (tier < LowestWashTier(selected->rarity)) {
        return NeedsBetterWashStone(*selected);
    }
    tayTier = tier;
    return "";
}

std::string ForgeStaging::PutForEnhancing(const ZarnItem& item, int slot) {
    if (IsGear(item)) {
        sel = item.id;
        // The stones were counted out for the item before, so new gear starts without stones and
        // without a charm.
        ClearStones();
        useHoPhu = false;
        return "";
    }
    if (WashStoneTier(item.key) > 0) {
        return "Đá Tẩy Luyện dùng ở thẻ TẨY LUYỆN.";
    }
    const int level = ForgeStoneLevel(item.key);
    return level > 0 ? PutStones(level, slot) : "";
}

/// Adds just enough stones of the level for the highest rate.
std::string ForgeStaging::PutStones(int level, int slot) {
    const ZarnItem* item = Selected();
    if (item == nullptr) {
        return "Bỏ trang bị vào lò trước.";
    }
    if (item->plus >= kTopPlus) {
        return AtHighest(*item);
    }
    // No points asked, or no entry for this level, means that stones have nothing to fill; none is
    // laid in, and no message is given.
    if (ForgeEntry(st->needPts, item->plus) < 1) {
        return "";
    }
    if (const int lowest = MinStone(*item); level < lowest) {
        return NeedsBetterStone(*item, lowest);
    }
    if (Have(level) <= Used(level)) {
        return AllInTheForge(level);
    }
    const int chosen = SlotFor(level, slot);
    if (chosen < 0) {
        return "Lò đã đủ 6 ô Tinh Thiết.";
    }
    const std::int64_t missing = MissingPoints(*item);
    if (missing < 1) {
        return kEnoughStones;
    }
    const std::int64_t worth = StonePoints(level);
    // Rounds up: 10 points missing at 4 a stone need (10 + 3) / 4 = 3 stones. If only 2 are still
    // free, 2 go in.
    const std::int64_t needed = (missing + worth - 1) / worth;
    slotLv[chosen] = level;
    slotN[chosen] += static_cast<int>(std::min<std::int64_t>(Have(level) - Used(level), needed));
    return "";
}

std::int64_t ForgeStaging::MissingPoints(const ZarnItem& item) const {
    return ForgeEntry(st->needPts, item.plus) - Pts();
}

std::string ForgeStaging::HowToAddStones() const {
    if (!HasStones()) {
        return kNoStones;
    }
    const ZarnItem* item = Selected();
    const bool suits = item == nullptr || HasStones(MinStone(*item));
    return suits ? "Kéo Tinh Thiết vào lò trước." : NeedsBetterStone(*item, MinStone(*item));
}

std::string ForgeStaging::WhyNoWashStone() const {
    if (!HasWashStones()) {
        return "Bạn chưa có Đá Tẩy Luyện. Đánh thắng Sơn Tặc có thể nhận được nó.";
    }
    const ZarnItem* item = Selected();
    const bool suits = item == nullptr || HasWashStones(LowestWashTier(item->rarity));
    return suits ? "" : NeedsBetterWashStone(*item);
}

int ForgeStaging::SlotFor(int level, int wanted) const {
    // Stones of a level gather in one slot wherever they are dropped: with level 3 in slot 0, a
    // drop of level 3 on slot 4 adds to slot 0. A slot that holds another level is not
    // overwritten; the first empty one is used instead.
    if (const auto same = std::ranges::find(slotLv, level); same != slotLv.end()) {
        return static_cast<int>(same - slotLv.begin());
    }
    if (InRange(wanted, slotLv) && slotLv[wanted] == 0) {
        return wanted;
    }
    const auto empty = std::ranges::find(slotLv, 0);
    return empty == slotLv.end() ? -1 : static_cast<int>(empty - slotLv.begin());
}

void ForgeStaging::TakeOut(int slot) {
    if (InRange(slot, slotLv)) {
        slotLv[slot] = 0;
        slotN[slot] = 0;
    }
}

std::string ForgeStaging::AddStone(int slot) {
    const int level = slotLv[slot];
    // The slot must be 0 to 5. Without `st`, `Have` gives 0 and this returns here, before
    // `MissingPoints` would read the table.
    if (Have(level) <= Used(level)) {
        return AllInTheForge(level);
    }
    if (const ZarnItem* item = Selected(); item != nullptr && MissingPoints(*item) < 1) {
        return kEnoughStones;
    }
    ++slotN[slot];
    return "";
}

void ForgeStaging::RemoveStone(int slot) {
    // The last stone also clears the level, since a slot counts as empty by its level alone.
    if (--slotN[slot] < 1) {
        TakeOut(slot);
    }
}

void ForgeStaging::ClearStones() {
    slotLv = {};
    slotN = {};
    mergeLv = 0;
    mergeTimes = 1;
    mergeTay = false;
}

void ForgeStaging::TakeOutItem() {
    sel = 0;
    ResetChoice();
}

void ForgeStaging::ResetChoice() {
    ClearStones();
    useHoPhu = false;
    tayTier = 0;
    tayLine = -1;
}

void ForgeStaging::ToggleMerge() {
    // Switching one mode on puts the other off, and switching it off leads back to enhancing. The
    // gear in `sel` stays; the rest of the choice is dropped.
    tayMode = false;
    mergeMode = !mergeMode;
    ResetChoice();
}

void ForgeStaging::ToggleTay() {
    mergeMode = false;
    tayMode = !tayMode;
    ResetChoice();
}

void ForgeStaging::SetMergeTimes(int times) {
    mergeTimes = Clamp(times, 1, MostMergeTimes());
}

int ForgeStaging::MostMergeTimes() const {
    return Clamp(OwnedToMerge() / kStonesPerMerge, 1, kMostMerges);
}

void ForgeStaging::Settle() {
    if (mergeMode) {
        SetMergeTimes(mergeTimes);
    }
    // The chosen line is only a position, so it is let go when the item no longer has that many
    // lines.
    if (const ZarnItem* item = Selected(); item != nullptr && !InRange(tayLine, TayLines(*item))) {
        tayLine = -1;
    }
}

int ForgeStaging::OwnedToMerge() const {
    return mergeTay ? HaveTay(mergeLv) : Have(mergeLv);
}

int ForgeStaging::MergeFee() const {
    return st ? ForgeEntry(mergeTay ? st->tayMergeFee : st->mergeFee, mergeLv - 1) : 0;
}

int ForgeStaging::Used(int level) const {
    int used = 0;
    for (int slot = 0; slot < SLOTS; ++slot) {
        used += slotLv[slot] == level ? slotN[slot] : 0;
    }
    return used;
}

std::int64_t ForgeStaging::Pts() const {
    std::int64_t points = 0;
    for (int slot = 0; slot < SLOTS; ++slot) {
        points += slotLv[slot] > 0 ? slotN[slot] * StonePoints(slotLv[slot]) : 0;
    }
    return points;
}

EnhanceOdds ForgeStaging::Rate(const ZarnItem& item) const {
    // Without an entry for the item's level all odds stay 0; past this check `needPts` can be
    // indexed directly.
    if (!st || !InRange(item.plus, st->needPts)) {
        return {};
    }
    const auto row = std::ranges::find(st->luck, item.id, &ZarnForgeLuck::id);
    EnhanceOdds odds{.maxR = ForgeEntry(st->maxRate, item.plus),
                     .luck = row == st->luck.end() ? 0 : row->luck};
    odds.rate = EnhanceRate(Pts(), st->needPts[item.plus], odds.maxR, odds.luck);
    return odds;
}

int ForgeStaging::MinStone(const ZarnItem& item) const {
    // A missing or zero entry still asks for level 1, the lowest stone there is.
    return st ? std::max(ForgeEntry(st->minStone, item.plus), 1) : 1;
}

bool ForgeStaging::TakesCharm(const ZarnItem& item) {
    // Looks at the level being tried, so an item one short of `kFirstRiskyPlus` already takes a
    // charm.
    return item.plus + 1 >= kFirstRiskyPlus && item.plus < kTopPlus;
}

std::string ForgeStaging::StonesText() const {
    // The map sorts by level and adds up slots of the same level: two of level 4 in slot 0 and
    // three of level 1 in slot 1 give "1:3,4:2".
    std::map<int, int> counts;
    for (int slot = 0; slot < SLOTS; ++slot) {
        if (slotLv[slot] > 0) {
            counts[slotLv[slot]] += slotN[slot];
        }
    }
    std::vector<std::string> parts;
    for (const auto& [level, count] : counts) {
        parts.push_back(fmt::format("{}:{}", level, count));
    }
    return Strings::Join(parts, ",");
}

/// The codes in `affix` stand for the last lines of the description, before that of the element.
std::vector<std::string> ForgeStaging::TayLines(const ZarnItem& item) {
    int washable = 0;
    int elements = 0;
    for (const std::string& part : Strings::Words(item.affix, ";")) {
        ++(part.starts_with(kElementPart) ? elements : washable);
    }
    const int end = Count(item.affixText) - std::min(elements, 1);
    const int start = std::max(0, end - washable);
    return start < end ? std::vector(item.affixText.begin() + start, item.affixText.begin() + end)
                       : std::vector<std::string>();
}

}  // namespace Orvessa::Keepwright
