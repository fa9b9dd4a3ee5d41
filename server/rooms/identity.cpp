/*
 * Builds what a room needs to know of its heroes: a person's from the stored hero and its loadout,
 * a bot's from each route of each sect. Both pack their skills into the slots from the front, drop
 * what doesn't fit and leave the remaining slots empty.
 */
#include "server/rooms/identity.hpp"

#include "core/numbers.hpp"
#include "server/accounts/account.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/sects.hpp"
#include "server/rooms/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

RoomSkill RoomSkillOf(Realm& realm, const Skill& skill, int level) {
    return {.id = skill.id, .cast = CastAt(realm, skill, level)};
}

}  // namespace

HeroIdentity IdentityOf(Realm& realm, AccountId account, HeroStrength strength) {
    HeroIdentity identity{.account = account, .name = NameOf(realm, account)};
    const Hero hero = LoadHero(realm, account);
    // Without a sect there is no route to take a model from, so only account and name are filled
    // in.
    if (!hero.HasSect()) {
        return identity;
    }
    identity.model = hero.OwnRoute().model;
    identity.level = hero.level;
    std::size_t slot = 0;
    // As the client fills its buttons: in order, without gaps.
    for (const std::string& id : hero.loadout.active) {
        const Skill* skill = FindSkill(realm, id);
        // `slot` moves on only when a skill is placed, so an unknown id leaves no gap.
        if (skill != nullptr && slot < identity.skills.size()) {
            const int level = strength == HeroStrength::Own ? hero.LevelOf(*skill) : 1;
            identity.skills[slot++] = RoomSkillOf(realm, *skill, level);
        }
    }
    return identity;
}

std::vector<HeroIdentity> BotIdentities(Realm& realm) {
    const std::vector<std::string>& names = RoomRulesOf(realm).botNames;
    std::vector<HeroIdentity> bots;
    for (const Sect& sect : AllSects(realm)) {
        for (const Route& route : sect.routes) {
            // Names repeat when bots outnumber them: with 3 names, the fifth bot gets index 4 % 3
            // = 1. The list must not be empty.
            HeroIdentity bot{.name = names.at(bots.size() % names.size()), .model = route.model};
            std::size_t slot = 0;
            for (const Skill* skill : SkillsOfRoute(realm, route.id)) {
                if (skill->kind == SkillKind::ACTIVE && slot < bot.skills.size()) {
                    bot.skills[slot++] = RoomSkillOf(realm, *skill, /*level=*/1);
                }
            }
            bots.push_back(std::move(bot));
        }
    }
    return bots;
}

}  // namespace Orvessa::Keepwright::Server
