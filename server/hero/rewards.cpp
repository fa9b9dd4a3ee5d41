/*
 * Puts rewards into words, pays them out, and settles what a drop turns into. GrantReward changes
 * the hero and the town and returns the goods that were taken; the two-argument TextOf then sets
 * these against the promise and names the loss. RollDrop tries the luck first and leaves the
 * choice of item to KeyOfDrop, which may draw again for a slot or a manual. CountNewbieKills
 * stands apart, and a flag on the hero keeps it to one weapon.
 */
#include "server/hero/rewards.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/growth.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/receipts.hpp"
#include "server/hero/state.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// The library's note tells the player this figure.
constexpr float kOwnRouteManualChance = 0.7f;

std::string AnyOpenSlot(const Hero& hero) {
    // A copy, since closed slots are erased from it and the shared tables must stay whole. At hall
    // 3 a slot with unlockTH 3 stays and one with 4 goes.
    std::vector<ZarnSlotDef> slots = ItemTablesOf(hero.realm).slots;
    std::erase_if(
        slots, [hall = hero.HallLevel()](const ZarnSlotDef& slot) { return slot.unlockTH > hall; });
    return PickFrom(hero.realm, slots).id;
}

std::string AnyManual(const Hero& hero) {
    // One draw picks the pool and a second the manual: at 0.7 only skills of the hero's route
    // pass, otherwise only those not taught on it.
    const bool own = LuckOf(hero.realm).Chance(kOwnRouteManualChance);
    std::vector<std::string> keys;
    for (const Skill& skill : AllSkills(hero.realm)) {
        if (skill.IsTaughtOn(hero.routeId) == own) {
            keys.push_back(skill.ManualKey());
        }
    }
    return PickFrom(hero.realm, keys);
}

/// The manual of the route's first skill that comes at this level or later.
std::optional<std::string> ManualOfLevel(const Hero& hero, int level) {
    // The order of the skill table decides, not the lowest level: with skills at 10, 20 and 30 in
    // that order, level 15 gives the manual of 20, and level 31 gives nothing.
    for (const Skill* skill : SkillsOfRoute(hero.realm, hero.routeId)) {
        if (skill->heroLevel >= level) {
            return skill->ManualKey();
        }
    }
    return std::nullopt;
}

}  // namespace

std::string TextOf(const Reward& reward) {
    const std::pair<int, const char*> amounts[] = {{reward.goods.gold, "Vàng"},
                                                   {reward.goods.elixir, "Lương"},
                                                   {reward.goods.gems, "Kim Nguyên Bảo"},
                                                   {reward.silver, "Bạc"},
                                                   {reward.xp, "KN"},
                                                   {reward.voHoc, "Điểm Võ Học"}};
    std::vector<std::string> parts;
    for (const auto& [amount, name] : amounts) {
        if (amount > 0) {
            parts.push_back(fmt::format("{} {}", Written(amount), name));
        }
    }
    return Strings::Join(parts, ", ");
}

std::string TextOf(const Reward& reward, const Goods& taken) {
    // With 500 gold promised and 200 taken, the text names 200 and the note the missing 300.
    Reward got = reward;
    got.goods = taken;
    return TextOf(got) + NoteOnMissed(reward.goods - taken);
}

std::string NoteOnMissed(const Goods& missed) {
    const std::string text = TextOf({.goods = missed});
    return text.empty() ? "" : fmt::format(" (kho đầy, mất {})", text);
}

Reward CountingFor(const Hero& hero, Reward reward) {
    reward.xp = std::min(reward.xp, RoomForXp(hero));
    return reward;
}

Goods GrantReward(Hero& hero, const Reward& reward) {
    hero.Earn(reward.silver);
    hero.voHoc += reward.voHoc;
    GainXp(hero, reward.xp);
    return GrantGoods(hero.realm, hero.account, reward.goods);
}

std::optional<std::string> RollDrop(const Hero& hero, const Drop& drop) {
    return LuckOf(hero.realm).Chance(drop.chance) ? KeyOfDrop(hero, drop) : std::nullopt;
}

std::optional<std::string> KeyOfDrop(const Hero& hero, const Drop& drop) {
    // A tier outranks the other fields, then comes manualOfLevel, then manual; the fixed key is
    // the last resort.
    if (!drop.tier.empty()) {
        const std::string slot = drop.slot.empty() ? AnyOpenSlot(hero) : drop.slot;
        return GearKey(hero.realm, hero.OwnSect(), hero.OwnRoute(), slot, drop.tier);
    }
    if (drop.manualOfLevel > 0) {
        return ManualOfLevel(hero, drop.manualOfLevel);
    }
    return drop.manual ? AnyManual(hero) : drop.key;
}

void CountNewbieKills(Hero& hero, int kills) {
    // Kills of separate calls are not added up, so one call must reach the number. The sect is
    // needed because the weapon is built from it.
    if (hero.HasSect() && !hero.newbieTaskDone && kills >= HeroRulesOf(hero.realm).newbieKills) {
        hero.newbieTaskDone = true;
        const Receipt weapon =
            hero.Give(GearKey(hero.realm, hero.OwnSect(), hero.OwnRoute(), kWeaponSlot, "BLUE"));
        if (weapon.waits) {  // Else its chest tells him at home.
            SetNews(hero.realm, hero.account,
                    fmt::format("Nhận được: {}.{}", ItemName(hero.realm, weapon),
                                NoteOnWaiting(hero.realm, {weapon})));
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
