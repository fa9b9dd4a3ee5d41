/*
 * Keeps the hero's skill slots, one list of fixed length for each kind of skill, where an empty
 * string is a free slot. ChangeLoadout turns the request's kind into one of these lists and checks
 * the slot before any operation touches it; Set and Swap rely on that check. Refusals come back as
 * text before anything is changed, and success as an empty string.
 */
#include "server/hero/loadout.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kActiveSlots = 4;
constexpr std::size_t kPassiveSlots = 4;
constexpr std::size_t kInternalSlots = 2;
constexpr std::size_t kAuraSlots = 1;

constexpr const char* kNoSuchSlot = "Không có ô võ công này.";

using Slots = std::vector<std::string>;

// Gives the list inside the loadout itself, not a copy, so callers write through it and can tell
// lists apart by address. Passive skills take the default branch.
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

std::string Set(Hero& hero, Slots& slots, const LoadoutChange& change) {
    const Skill* skill = hero.LearnedSkill(change.skillId);
    if (skill == nullptr) {
        return kNotLearned;
    }
    // Compares addresses, not contents: the skill's own list must be the very one that the request
    // named.
    if (&SlotsFor(hero.loadout, skill->kind) != &slots) {
        return "Võ công này không gắn được vào loại ô này.";
    }
    // Putting a skill where it already sits is allowed. With A in slot 0, setting A at 0 succeeds
    // and at 2 is refused.
    if (slots[change.slot] != skill->id && std::ranges::count(slots, skill->id) > 0) {
        return "Võ công này đã nằm ở ô khác.";
    }
    slots[change.slot] = skill->id;
    return "";
}

/// An active skill takes its switch for automatic casting along.
std::string Swap(ZarnLoadoutView& loadout, Slots& slots, const LoadoutChange& change) {
    // The caller has checked only the first slot, so the second is checked here.
    if (!InRange(change.second, slots)) {
        return kNoSuchSlot;
    }
    std::swap(slots[change.slot], slots[change.second]);
    if (&slots == &loadout.active) {
        // The elements of a vector of bools are proxies, which need its own swap.
        std::vector<bool>::swap(loadout.activeAuto[change.slot], loadout.activeAuto[change.second]);
    }
    return "";
}

}  // namespace

ZarnLoadoutView EmptyLoadout() {
    return {.active = Slots(kActiveSlots),
            .passive = Slots(kPassiveSlots),
            .internalSlots = Slots(kInternalSlots),
            .aura = Slots(kAuraSlots),
            .activeAuto = std::vector<bool>(kActiveSlots, true)};
}

void SlotIfRoom(Hero& hero, const Skill& skill) {
    Slots& slots = SlotsFor(hero.loadout, skill.kind);
    // If the skill already has a slot or none is free, nothing changes and nobody is told.
    const auto free = std::ranges::find(slots, "");
    if (free != slots.end() && std::ranges::count(slots, skill.id) == 0) {
        *free = skill.id;
    }
}

std::string ChangeLoadout(Hero& hero, const LoadoutChange& change) {
    const std::optional<SkillKind> kind = Data::ParseEnum<SkillKind>(change.kind);
    if (!kind || !InRange(change.slot, SlotsFor(hero.loadout, *kind))) {
        return kNoSuchSlot;
    }
    Slots& slots = SlotsFor(hero.loadout, *kind);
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
            // Here the second number is no slot but the switch: 1 turns it on, anything else off.
            hero.loadout.activeAuto[change.slot] = change.second == 1;
            return "";
    }
    // Reached by an operation that is none of the four above.
    return "Yêu cầu không hợp lệ.";
}

}  // namespace Orvessa::Keepwright::Server
