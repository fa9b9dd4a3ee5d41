/*
 * Tests the twelve equipment slots against the server: an open slot must accept its best item, and
 * a locked one must refuse it and name the town hall level it needs. Both phases start by arriving
 * in town and checking the bag's serial numbers and attribute lines. Verdicts are gathered in one
 * tally that lives in the phase's own frame and is passed by reference to the awaited steps. The
 * tally is ended last, after the pictures. The second phase equips nothing and reports what is
 * still worn.
 */
#include <algorithm>
#include <set>

#include "autopilot/scenarios/bag/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/tally.hpp"
#include "base/upgrade/progression.hpp"
#include "core/strings.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

// The test's own list of expected ids. FillSlots looks each one up among the session's slots, so
// an id that is absent there counts as a failed check.
constexpr const char* kSlots[] = {"vukhi", "ao",   "non", "giay", "dai",    "tay",
                                  "lien",  "nhan", "boi", "phu",  "choang", "mat"};

// Ranks run from 1 for xanh to 4 for vang. Any other rarity, such as trang, gets 0 and loses to
// all of these.
int RarityRank(std::string_view rarity) {
    constexpr std::string_view kRanks[] = {"xanh", "tim", "cam", "vang"};
    const auto found = std::ranges::find(kRanks, rarity);
    return found == std::end(kRanks) ? 0 : static_cast<int>(found - kRanks) + 1;
}

/// The rarest item of the bag that the hero may wear there.
std::optional<ZarnItem> BestFor(std::string_view slot) {
    std::optional<ZarnItem> best;
    for (const ZarnItem& item : Autopilot::S()->items) {
        const bool fits = item.slot == slot && item.kind == "equip" && item.compatible;
        // Strictly greater, so the first of equals stays: among tim, cam and cam, the first cam is
        // chosen. Worn items take part too, which is how TryToWear finds out that a slot is
        // already served.
        if (fits && (!best || RarityRank(item.rarity) > RarityRank(best->rarity))) {
            best = item;
        }
    }
    return best;
}

/// The lines that the item was found with; those of its element and of the forge come on top.
int CountLines(const ZarnItem& item) {
    // Six texts with one line of each prefix count as 4, which CheckBag still accepts.
    return static_cast<int>(std::ranges::count_if(item.affixText, [](const std::string& line) {
        return !line.starts_with("Hệ phụ") && !line.starts_with("Luyện");
    }));
}

void CheckBag(Autopilot& run, Tally& tally) {
    constexpr int kMostLines = 4;
    std::set<std::string> serials;
    bool unique = true;
    bool few = true;
    int rolled = 0;
    const auto state = Autopilot::S();
    for (const ZarnItem& item : state->items) {
        // Items without a serial are passed over. Since &= does not short-circuit, serials go on
        // being collected after a duplicate: A, B, A makes unique false and leaves 2 in the set,
        // the number reported below.
        unique &= item.serial.empty() || serials.insert(item.serial).second;
        rolled += item.affix.empty() ? 0 : 1;
        if (CountLines(item) > kMostLines) {
            run.L("  QUA 4 DONG: {} {}", item.key, Strings::Join(item.affixText, " | "));
            few = false;
        }
    }
    tally.Check(unique, fmt::format("ma rieng khong trung ({} ma)", serials.size()));
    tally.Check(few, "moi mon <= 4 dong thuoc tinh");
    run.L("E12 mon co dong quay rieng: {}", rolled);
}

struct Totals {
    float attack = 0;
    int health = 0;

    static Totals Now() {
        const auto state = Autopilot::S();
        // Without a hero in the state both totals are 0, so callers can log them without a check.
        return state->hero ? Totals{state->hero->damage, state->hero->health} : Totals{};
    }
};

// Tries to equip one slot and judges the outcome by the town hall's level. A slot with no fitting
// item, or whose best item is already worn, is only logged and adds no check to the tally.
Steps TryToWear(Autopilot& run, Tally& tally, ZarnSlotDef slot) {
    const std::optional<ZarnItem> item = BestFor(slot.id);
    if (!item) {
        run.L("(bo qua) {}: khong co mon trong tui", slot.id);
        co_return;
    }
    if (item->equipped) {
        run.L("  {}: {} da mac san", slot.id, item->name);
        co_return;
    }
    // Must be read before the request, as the report compares the totals from before and after the
    // change.
    const Totals before = Totals::Now();
    const NewerState answered;
    ZARN_SliceClient::Equip(item->id, slot.id);
    co_await run.Wait(answered, 10, "server tra loi mac " + slot.id, /*fatal=*/true);
    co_await Seconds(0.3f);

    const ZarnItem* there = ZARN_SliceClient::Equipped(slot.id);
    // The id is compared, because the slot may still hold another item that was worn before the
    // attempt.
    const bool worn = there != nullptr && there->id == item->id;
    const std::string& answer = ZARN_SliceClient::lastMessage;
    // With unlockTH 5, a hall of level 5 must let the item be worn. At level 4 the item must stay
    // off and the server's message must contain "Nhà Chính cấp 5"; a refusal with another reason
    // fails the check.
    if (ZARN_BaseProgression::TownHallLevel() >= slot.unlockTH) {
        const Totals now = Totals::Now();
        tally.Check(
            worn, fmt::format("{} (NC{}) MO -> mac {} [{}] dong: {} | Cong {}->{} Mau {}->{}",
                              slot.id, slot.unlockTH, item->name, item->rarityName,
                              Strings::Join(item->affixText, " | "), Format::Number(before.attack),
                              Format::Number(now.attack), before.health, now.health));
    } else {
        const std::string reason = fmt::format("Nhà Chính cấp {}", slot.unlockTH);
        tally.Check(
            !worn && Strings::Contains(answer, reason),
            fmt::format("{} (NC{}) KHOA -> server tu choi: {}", slot.id, slot.unlockTH, answer));
    }
}

Steps Begin(Autopilot& run, Tally& tally) {
    co_await ArriveInTown(run, 2);
    run.L("E12 Nha Chinh cap {} | tui {} mon", ZARN_BaseProgression::TownHallLevel(),
          Autopilot::S()->items.size());
    CheckBag(run, tally);
}

void LogWorn(Autopilot& run, std::string_view when) {
    const Totals totals = Totals::Now();
    // The member pointer serves as the predicate and counts the items whose equipped flag is set.
    run.L("E12 {}: dang mac {} mon | Cong {} Mau {}", when,
          std::ranges::count_if(Autopilot::S()->items, &ZarnItem::equipped),
          Format::Number(totals.attack), totals.health);
}

}  // namespace

Steps FillSlots(Autopilot& run) {
    Tally tally(run);
    co_await Begin(run, tally);
    // Copied because every attempt waits for a newer state. Iterators into the state's own list
    // might not outlive that wait.
    const std::vector<ZarnSlotDef> slots = Autopilot::S()->slots;
    for (const std::string_view id : kSlots) {
        const auto slot = std::ranges::find(slots, id, &ZarnSlotDef::id);
        if (slot == slots.end()) {
            tally.Check(false, fmt::format("{}: khong co o", id));
        } else {
            co_await TryToWear(run, tally, *slot);
        }
    }
    LogWorn(run, "SAU KHI MAC");
    co_await OpenGearPanel(run);
    co_await Seconds(1);
    const int hall = ZARN_BaseProgression::TownHallLevel();
    co_await run.Shot(fmt::format("e12_GEAR_TH{}", hall));
    // One item from any of these three slots is enough for the detail picture. Without one, the
    // picture is skipped and nothing fails.
    const std::optional<ZarnItem> shown = InvFind([](const ZarnItem& item) {
        return item.slot == "lien" || item.slot == "dai" || item.slot == "giay";
    });
    if (shown) {
        GearPanel().SelectItem(shown->id);
        co_await Seconds(1.2f);
        co_await run.Shot("e12_ITEM_" + shown->key);
    }
    co_await tally.End();
}

// The log line and the picture carry what is worn; the checks that enter the tally are those that
// Begin makes on the bag.
Steps CheckSlots(Autopilot& run) {
    Tally tally(run);
    co_await Begin(run, tally);
    LogWorn(run, "SAU KHI MO LAI");
    co_await OpenGearPanel(run);
    co_await Seconds(0.8f);
    co_await run.Shot(fmt::format("e12_RELOAD_TH{}", ZARN_BaseProgression::TownHallLevel()));
    co_await tally.End();
}

}  // namespace Orvessa::Keepwright
