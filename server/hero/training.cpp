/*
 * Checks a hero's requests to raise, study, buy and slot skills, carries them out, and describes
 * the same choices for display. Requests and descriptions share the helpers that judge them, such
 * as `RequirementsAfter` and `PurchaseBlocker`, so both follow one set of rules. A request that
 * costs something loads the town, looks for a reason to refuse, and then pays, moves items and
 * sets levels, in that order. Loadout changes cost nothing: they write into the hero's slots, and
 * an empty answer means success.
 */
#include "server/hero/training.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "data/progression.hpp"
#include "net/wire/hero_codes.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/skills.hpp"
#include "server/town/storage.hpp"
#include "sim/hero/auto_cast.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kActiveSlots = 4;
constexpr std::size_t kPassiveSlots = 4;
constexpr std::size_t kInternalSlots = 2;
constexpr std::size_t kAuraSlots = 1;

constexpr const char* kNoSuchSlot = "Không có ô võ công này.";

using Slots = std::vector<std::string>;

// Gives a reference into the loadout, so callers change the hero's own slots through it. A kind
// without a case of its own lands in the passive slots.
Slots& SlotsFor(ZarnLoadoutView& loadout, SkillKind kind) {
    switch (kind) {
        case SkillKind::ACTIVE:
            return loadout.active;
        case SkillKind::INTERNAL:
            return loadout.internalSlots;
        case SkillKind::AURA:
            return loadout.aura;
        default:
            return loadout.passive;
    }
}

// Relies on `ChangeLoadout` for a slot within range. Checks that the skill is learned, fits this
// kind of slot and sits in no other one.
std::string Set(Hero& hero, Slots& slots, const LoadoutChange& change) {
    const Skill* skill = hero.LearnedSkill(change.skillId);
    if (skill == nullptr) {
        return kNotLearned;
    }
    // Compares addresses, not contents: two kinds of slots may well hold equal strings, for
    // instance when both are empty.
    if (&SlotsFor(hero.loadout, skill->kind) != &slots) {
        return "Võ công này không gắn được vào loại ô này.";
    }
    // Setting a skill again into the slot where it already sits is accepted. Without the first
    // half, its own presence there would count as a duplicate.
    if (slots[change.slot] != skill->id && std::ranges::count(slots, skill->id) > 0) {
        return "Võ công này đã nằm ở ô khác.";
    }
    slots[change.slot] = skill->id;
    return "";
}

/// An active skill takes its switch for automatic casting along.
std::string Swap(ZarnLoadoutView& loadout, Slots& slots, const LoadoutChange& change) {
    // The caller has checked `slot` but not `second`, whose meaning depends on the operation: here
    // it is a slot, for automatic casting it is a switch.
    if (!InRange(change.second, slots)) {
        return kNoSuchSlot;
    }
    // Either slot may be empty, so a swap also moves a skill to a free slot.
    std::swap(slots[change.slot], slots[change.second]);
    if (&slots == &loadout.active) {
        // The elements of a `vector<bool>` are proxies for bits, which plain `std::swap` does not
        // take as temporaries; the vector's own static `swap` does.
        std::vector<bool>::swap(loadout.activeAuto[change.slot], loadout.activeAuto[change.second]);
    }
    return "";
}

// Refuses only to switch on the skill that needs aiming. Switching off passes for whatever the
// slot holds, and an empty slot can be switched too.
std::string SwitchAutoCast(ZarnLoadoutView& loadout, int slot, bool on) {
    if (on && loadout.active[slot] == Sim::kCrescentSkill) {
        return "Võ công này cần bạn tự ngắm, không tự dùng được.";
    }
    loadout.activeAuto[slot] = on;
    return "";
}

/// What a raid makes of the switches.
ZarnLoadoutView LoadoutInRaids(ZarnLoadoutView loadout) {
    // Works on a copy, so the hero's stored switches stay as they are. The pass is needed because
    // switches start on and `Set` leaves them alone: the crescent skill can thus land in a slot
    // whose switch is on.
    for (std::size_t slot = 0; slot < loadout.active.size(); ++slot) {
        if (loadout.active[slot] == Sim::kCrescentSkill) {
            loadout.activeAuto.at(slot) = false;
        }
    }
    return loadout;
}

using Data::BuildingID;

constexpr std::size_t kActiveManualsOnOffer = 3;
constexpr const char* kNoLibrary = "Cần xây xong Tàng Kinh Các.";
constexpr const char* kAtTop = "Võ công đã đạt cấp tối đa.";

int SkillCap(const Town& town) {
    return Data::ZarnSkillCapForVoduong(town.LevelOf(BuildingID::voduong));
}

/// Null for a skill at the top level.
const SkillStep* StepAfter(Realm& realm, int level) {
    // The entry at `level - 1` leads from `level` to the next: a skill at level 1 reads entry 0.
    // Level 0 must not come here, for the index would wrap around and `at` would throw.
    const HeroRules& rules = HeroRulesOf(realm);
    return level < rules.TopSkillLevel() ? &rules.skillLevels.at(level - 1) : nullptr;
}

/// The last level is beyond every hall's cap: it takes the highest hall, and its step's items.
Requirements RequirementsAfter(const Hero& hero, const Town& town, int level) {
    // Dereferenced unchecked, so `level` must be below the top. `RaiseSkill` and `SkillStateOf`
    // both make sure of that first.
    const SkillStep& step = *StepAfter(hero.realm, level);
    Requirements requirements;
    // The hall is looked up for the level to be reached, not for the present one: from 4 to 5 it
    // is the hall for 5.
    const int hall = Data::ZarnVoduongForSkillLevel(level + 1);
    // Short, for all of them share two lines of a skill's row.
    requirements.lines.push_back({.text = fmt::format("Võ Đường {}", hall),
                                  .met = town.LevelOf(BuildingID::voduong) >= hall});
    requirements.lines.push_back(
        {.text = fmt::format("{} Võ Học", step.voHoc), .met = hero.voHoc >= step.voHoc});
    requirements.AddPrice(town, step.cost);
    for (const std::string& key : step.items) {
        requirements.lines.push_back(
            {.text = ItemKindOf(hero.realm, key).name, .met = hero.FindByKey(key) != nullptr});
    }
    return requirements;
}

// A skill not yet learned is shown at level 1 with `learned` false, so that its row has values to
// show. An active skill also needs a weapon in hand to be usable.
ZarnSkillState SkillStateOf(const Hero& hero, const Town& town, const Skill& skill) {
    const int level = hero.LevelOf(skill);
    ZarnSkillState state{
        .def = SkillView(hero.realm, skill),
        .learned = level > 0,
        .usableNow = skill.kind != SkillKind::ACTIVE || hero.WornIn(kWeaponSlot) != nullptr,
        .level = std::max(1, level),
        .maxLevel = HeroRulesOf(hero.realm).TopSkillLevel()};
    // Three cases for an unlearned skill: without its manual, the reason names the hero's level or
    // a manual; with the manual but no library, it asks for the library; with both, no reason is
    // left.
    if (level == 0 && hero.FindByKey(skill.ManualKey()) == nullptr) {
        state.lockReasons = {
            fmt::format("Tự mở ở cấp nhân vật {}, hoặc học sớm bằng bí kíp.", skill.heroLevel)};
    } else if (level == 0 && town.LevelOf(BuildingID::tangkinh) < 1) {
        state.lockReasons = {fmt::format(
            "Tự mở ở cấp nhân vật {}. Muốn học sớm: xây xong Tàng Kinh Các.", skill.heroLevel)};
    }
    // Unlearned skills and those at the top get no requirements, and `RequirementsAfter` could not
    // answer for them.
    if (level > 0 && level < state.maxLevel) {
        const Requirements requirements = RequirementsAfter(hero, town, level);
        state.nextRequirements = requirements.lines;
        state.canUpgrade = requirements.AreMet();
    }
    return state;
}

/// The basic manuals: the route's first active skills, and the sect's passive one.
std::vector<const Skill*> SkillsOnOffer(const Hero& hero) {
    std::vector<const Skill*> offers;
    std::size_t actives = 0;
    for (const Skill* skill : SkillsOfRoute(hero.realm, hero.routeId)) {
        // The counter moves for active skills alone. Of five active ones the first three are
        // offered, in the route's order; an aura is not, and other kinds are.
        const bool offered = skill->kind == SkillKind::ACTIVE ? ++actives <= kActiveManualsOnOffer
                                                              : skill->kind != SkillKind::AURA;
        if (offered) {
            offers.push_back(skill);
        }
    }
    return offers;
}

// The dearer of two prices: the least price, or a share of the gold for the skill's next step.
// With a least price of 3000, a factor of 0.5 and a step of 10000 gold, it is 5000. An unlearned
// skill, or one at the top, has no step and costs the least price.
Goods PriceOfManual(const Hero& hero, const Skill& skill) {
    const HeroRules& rules = HeroRulesOf(hero.realm);
    const int level = hero.LevelOf(skill);
    const SkillStep* step = level > 0 ? StepAfter(hero.realm, level) : nullptr;
    const int least = LeastPriceOfManual(hero.realm, skill);
    const int forStep =
        step == nullptr ? 0
                        : RoundToInt(rules.manualOverStep * static_cast<float>(step->cost.gold));
    return {.gold = std::max(least, forStep)};
}

/// In gold. A manual spares a learned skill the points of its next level, not the gold; what its
/// buyer has paid the library counts. One that teaches a new skill costs nothing to study.
int PriceOfStudy(const Hero& hero, const OwnedItem& manual) {
    const int level = hero.LevelOf(*hero.KindOf(manual).teaches);
    const SkillStep* step = level > 0 ? StepAfter(hero.realm, level) : nullptr;
    // With a step of 45000 gold and 30000 paid for the manual, 15000 remain. Had the manual cost
    // 50000, the result would be 0 and not a refund.
    return step == nullptr ? 0 : std::max(0, step->cost.gold - manual.goldPaid);
}

/// Empty while the martial hall lets a manual raise the skill from this level.
std::string HallBlocker(const Town& town, int level) {
    // `level` is the one before the raise. Under a cap of 5, level 4 passes, while level 5 is
    // refused with the hall that level 6 needs.
    return level < SkillCap(town)
               ? ""
               : fmt::format("Cần Võ Đường cấp {}.", Data::ZarnVoduongForSkillLevel(level + 1));
}

// Gives the first reason that applies, or an empty string when the purchase may go ahead.
// `BuyManual` relies on these checks for a free place in the bag and enough gold.
std::string PurchaseBlocker(const Hero& hero, const Town& town, const Skill& skill) {
    const int library = town.LevelOf(BuildingID::tangkinh);
    if (library < 1) {
        return kNoLibrary;
    }
    if (hero.FindByKey(skill.ManualKey()) != nullptr) {
        return "Đã có bí kíp này trong túi.";
    }
    const Data::LevelCaps& caps = Data::ZARN_SKILL_BY_TANGKINH;
    const int level = hero.LevelOf(skill);
    // Must come before the search below, which would find no higher cap and name a library level
    // beyond the table.
    if (level >= caps.back()) {
        return fmt::format("Bí kíp cơ bản chỉ luyện được tới cấp {}.", caps.back());
    }
    // The index of the first cap above `level` is the library level to ask for. If the caps were
    // 0, 3 and 6, a skill at level 3 would find 6 at index 2, hence library level 2. The caps must
    // be in ascending order.
    if (level >= Data::ZarnManualCapForTangkinh(library)) {
        return fmt::format("Cần Tàng Kinh Các cấp {}.",
                           std::ranges::upper_bound(caps, level) - caps.begin());
    }
    if (std::string blocker = HallBlocker(town, level); !blocker.empty()) {
        return blocker;
    }
    if (hero.IsBagFull()) {
        return "Túi đã đầy.";
    }
    return town.stock.Covers(PriceOfManual(hero, skill)) ? "" : "Không đủ Vàng.";
}

}  // namespace

std::string RaiseSkill(Hero& hero, std::string_view skillId) {
    const Skill* skill = hero.LearnedSkill(skillId);
    if (skill == nullptr) {
        return kNotLearned;
    }
    const int level = hero.LevelOf(*skill);
    // Looked up ahead of the requirements, which cannot be made for a skill at the top.
    const SkillStep* step = StepAfter(hero.realm, level);
    if (step == nullptr) {
        return kAtTop;
    }
    const Requirements requirements =
        RequirementsAfter(hero, LoadTown(hero.realm, hero.account), level);
    if (!requirements.AreMet()) {
        return requirements.Refusal();
    }
    // Nothing is taken until every requirement is met. That also makes the lookup of each item
    // below sound, since it uses the result without a null check.
    Pay(hero.realm, hero.account, step->cost);
    hero.voHoc -= step->voHoc;
    for (const std::string& key : step->items) {
        hero.SpendOne(hero.FindByKey(key)->id);
    }
    hero.SetLevel(*skill, level + 1);
    return std::string(HeroCodes::SKILLUP_OK);
}

// Leaves out the price when there is none, as for a manual that teaches a new skill or one whose
// price covered the whole step.
std::string DescribeStudy(const Hero& hero, const OwnedItem& manual) {
    const int price = PriceOfStudy(hero, manual);
    return fmt::format("Luyện lên cấp {}{}.", hero.LevelOf(*hero.KindOf(manual).teaches) + 1,
                       price == 0 ? "" : fmt::format(" · {} Vàng", Written(price)));
}

std::vector<std::string> StudyBlockers(const Hero& hero, const Town& town,
                                       const OwnedItem& manual) {
    const Skill& skill = *hero.KindOf(manual).teaches;
    // A manual of another route gets this reason alone, since no building or gold would help.
    if (!skill.IsTaughtOn(hero.routeId)) {
        return {hero.HasSect() ? "Bí kíp của phái hoặc nhánh khác — hãy bán ở Chợ."
                               : "Hãy gia nhập một môn phái trước."};
    }
    std::vector<std::string> blockers;
    if (town.LevelOf(BuildingID::tangkinh) < 1) {
        blockers.emplace_back(kNoLibrary);
    }
    const int level = hero.LevelOf(skill);
    // The highest cap is tested first, or the hall's reason would ask for a level that no hall
    // grants to a manual. Level, hall and gold exclude each other here, but may join the missing
    // library.
    if (level >= Data::ZARN_SKILL_BY_VODUONG.back()) {
        blockers.emplace_back("Bí kíp không nâng võ công này cao hơn được nữa.");
    } else if (std::string blocker = HallBlocker(town, level); !blocker.empty()) {
        blockers.push_back(std::move(blocker));
    } else if (town.stock.gold < PriceOfStudy(hero, manual)) {
        blockers.push_back(DescribeStudy(hero, manual) + " Không đủ Vàng.");
    }
    return blockers;
}

std::string StudyManual(Hero& hero, std::int64_t itemId) {
    const OwnedItem* manual = hero.FindItem(itemId);
    // An unknown id and an item that teaches nothing both end as a null skill, and so share one
    // answer.
    const Skill* skill = manual == nullptr ? nullptr : hero.KindOf(*manual).teaches;
    if (skill == nullptr) {
        return "Không có bí kíp này trong túi.";
    }
    const std::vector<std::string> blockers =
        StudyBlockers(hero, LoadTown(hero.realm, hero.account), *manual);
    if (!blockers.empty()) {
        return blockers.front();
    }
    const int level = hero.LevelOf(*skill) + 1;
    // The price depends on what was paid for this manual, so it is worked out before `SpendOne`
    // takes the manual from the bag.
    Pay(hero.realm, hero.account, {.gold = PriceOfStudy(hero, *manual)});
    hero.SpendOne(itemId);
    hero.SetLevel(*skill, level);
    // Only a newly learned skill is slotted. Doing so at later levels would put back a skill that
    // the player has taken out.
    if (level == 1) {
        SlotIfRoom(hero, *skill);
    }
    return fmt::format("{} Lĩnh hội {} cấp {}", HeroCodes::LEARN_OK, skill->name, level);
}

int LeastPriceOfManual(Realm& realm, const Skill& skill) {
    const HeroRules& rules = HeroRulesOf(realm);
    // A skill of hero level 1 costs `manualGold` alone. With 1000 as the base and 200 a level, one
    // of level 10 costs 1000 + 200 * 9 = 2800.
    return rules.manualGold + rules.manualGoldPerLevel * (skill.heroLevel - 1);
}

std::string BuyManual(Hero& hero, std::string_view key) {
    const std::vector<const Skill*> offers = SkillsOnOffer(hero);
    // Searches the offers and not the whole route, so a key of an aura or a later active skill is
    // refused even though the skill exists.
    const auto offer = std::ranges::find(offers, key, &Skill::ManualKey);
    if (offer == offers.end()) {
        return "Tàng Kinh Các không bán bí kíp này.";
    }
    const std::string blocker = PurchaseBlocker(hero, LoadTown(hero.realm, hero.account), **offer);
    if (!blocker.empty()) {
        return blocker;
    }
    const Goods price = PriceOfManual(hero, **offer);
    Pay(hero.realm, hero.account, price);
    const Receipt manual = hero.Give(key);
    // Remembers the price for `PriceOfStudy` to deduct later. A second manual of the same skill is
    // refused while one is in the bag, so this sum does not overwrite that of an earlier purchase.
    hero.FindItem(manual.id)->goldPaid = price.gold;
    return fmt::format("{} Đã mua {}", HeroCodes::BUY_OK, hero.KindOf(manual).name);
}

// Appends to `skills` and `shop`, so calling it twice on one state would list them twice. Blocked
// offers are listed too, with their reason.
void DescribeTraining(const Hero& hero, const Town& town, ZarnState& state) {
    state.skillCap = SkillCap(town);
    state.loadout = LoadoutInRaids(hero.loadout);
    for (const Skill* skill : SkillsOfRoute(hero.realm, hero.routeId)) {
        state.skills.push_back(SkillStateOf(hero, town, *skill));
    }
    for (const Skill* skill : SkillsOnOffer(hero)) {
        const std::string blocker = PurchaseBlocker(hero, town, *skill);
        state.shop.push_back({.item = ItemView(hero, town, {.key = skill->ManualKey()}),
                              .costGold = PriceOfManual(hero, *skill).gold,
                              .canBuy = blocker.empty(),
                              .blocker = blocker});
    }
}

// Slots exist from the start and an empty string marks a free one, so lengths stay fixed. There is
// one switch for each active slot, at the same index.
ZarnLoadoutView EmptyLoadout() {
    return {.active = Slots(kActiveSlots),
            .passive = Slots(kPassiveSlots),
            .internalSlots = Slots(kInternalSlots),
            .aura = Slots(kAuraSlots),
            .activeAuto = std::vector<bool>(kActiveSlots, true)};
}

void SlotIfRoom(Hero& hero, const Skill& skill) {
    Slots& slots = SlotsFor(hero.loadout, skill.kind);
    const auto free = std::ranges::find(slots, "");
    // Does nothing when no slot is free or the skill already sits in one, so a repeated call is
    // harmless.
    if (free != slots.end() && std::ranges::count(slots, skill.id) == 0) {
        *free = skill.id;
    }
}

std::string ChangeLoadout(Hero& hero, const LoadoutChange& change) {
    const std::optional<SkillKind> kind = Data::ParseEnum<SkillKind>(change.kind);
    // The kind is tested first, for the range check needs its slots. Every operation below may
    // then index `slots` with `change.slot`.
    if (!kind || !InRange(change.slot, SlotsFor(hero.loadout, *kind))) {
        return kNoSuchSlot;
    }
    Slots& slots = SlotsFor(hero.loadout, *kind);
    // Where a request names the skill it means to clear, move or switch, the slot must still hold
    // it; otherwise a stale view would change another skill. An empty name skips this. `Set` is
    // exempt, as it names the new skill.
    const bool namesOld = change.operation != LoadoutOperation::Set && !change.skillId.empty();
    if (namesOld && slots[change.slot] != change.skillId) {
        return "Ô võ công đã thay đổi, hãy xem lại.";
    }
    switch (change.operation) {
        case LoadoutOperation::Set:
            return Set(hero, slots, change);
        case LoadoutOperation::Clear:
            slots[change.slot].clear();
            return "";
        case LoadoutOperation::Swap:
            return Swap(hero.loadout, slots, change);
        case LoadoutOperation::AutoCast:
            if (kind != SkillKind::ACTIVE) {
                return kNoSuchSlot;
            }
            // Here `second` is the switch: 1 turns it on, any other number off.
            return SwitchAutoCast(hero.loadout, change.slot, change.second == 1);
    }
    return "Yêu cầu không hợp lệ.";
}

}  // namespace Orvessa::Keepwright::Server
