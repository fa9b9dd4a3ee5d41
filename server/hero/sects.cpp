/*
 * Looks up sects and works out what the client is told about them. SectView is where the rest
 * comes together: it takes the look from VisualOf, the words from WeaponsOf and DescriptionOf, and
 * a row of BaseStats for each sect level, then adds the ids of the sect's skills. Everything is
 * read from the realm's tables and nothing is written back, so a view can be built again at will.
 */
#include "server/hero/sects.hpp"

#include <stdexcept>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "data/item_rules.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/items.hpp"
#include "server/hero/skills.hpp"

namespace Orvessa::Keepwright::Server {

const std::vector<Sect>& AllSects(Realm& realm) {
    return realm.tables.Get<std::vector<Sect>>("sects");
}

const Sect& SectOfRoute(Realm& realm, std::string_view routeId) {
    for (const Sect& sect : AllSects(realm)) {
        if (FindById(sect.routes, routeId) != nullptr) {
            return sect;
        }
    }
    throw std::out_of_range(fmt::format("no sect has the route {}", routeId));
}

std::string VisualOf(const Sect& sect, const Look& look) {
    // Any gender other than "F" gets the plain prefix.
    return fmt::format("{}:a{}:h{}:w{}", sect.gender == "F" ? "VYPF" : "VYP", look.armour,
                       look.helm, look.weapon);
}

ZarnSectLevel BaseStats(Realm& realm, const Sect& sect, int sectLevel, int heroLevel) {
    const HeroRules& rules = HeroRulesOf(realm);
    const auto levels = static_cast<float>(heroLevel - 1);
    const auto sectLevels = static_cast<float>(sectLevel - 1);
    // Both levels count from 1, so a beginner gets the bare base. With base 100, 10 per level and
    // 20 per sect level, hero level 5 and sect level 3 give 100 + 40 + 40 = 180; the sect's factor
    // comes last, and only then is the result rounded.
    const float health =
        rules.health + rules.healthPerLevel * levels + rules.healthPerSectLevel * sectLevels;
    const float attack =
        rules.attack + rules.attackPerLevel * levels + rules.attackPerSectLevel * sectLevels;
    return {.level = sectLevel,
            .health = RoundToInt(health * sect.healthFactor),
            .attack = RoundToInt(attack * sect.attackFactor)};
}

namespace {

/// "Đao, Côn".
std::string WeaponsOf(const Sect& sect) {
    std::vector<std::string> names;
    for (const Route& route : sect.routes) {
        const std::string name = WeaponName(route.weaponType);
        // Compared by name, so two weapon types that read the same are listed once, in the order
        // of the routes.
        if (!Includes(names, name)) {
            names.push_back(name);
        }
    }
    return Strings::Join(names, ", ");
}

/// The sect, and what sets its routes apart.
std::string DescriptionOf(const Sect& sect) {
    std::string text = sect.desc;
    for (const Route& route : sect.routes) {
        text += fmt::format("\n{}: {}", route.name, route.desc);
    }
    if (sect.attackRange > 0.0f) {
        text += fmt::format("\n{}", kReachInRooms);
    }
    return text;
}

}  // namespace

ZarnSectDef SectView(Realm& realm, const Sect& sect) {
    // Throws for a sect without routes. The first route also decides the starter weapon shown.
    const Route& first = sect.routes.at(0);
    // Whoever joins gets a weapon, and no armour.
    const std::string visual =
        VisualOf(sect, {.weapon = TierOf(realm, kStarterTier).FullLook().weapon});
    ZarnSectDef view{.id = sect.id,
                     .displayName = sect.name,
                     .playable = true,
                     .weaponType = WeaponsOf(sect),
                     .attackSpeed = sect.attackSpeed,
                     .attackRange = sect.attackRange,
                     .moveSpeed = HeroRulesOf(realm).moveSpeed,
                     .visualProfile = visual,
                     .allowedGender = sect.allowedGender,
                     .element = sect.element,
                     .rangedSpeed = sect.shotSpeed,
                     .defaultGender = sect.gender,
                     .starterWeapon = GearKey(realm, sect, first, kWeaponSlot, kStarterTier),
                     .previewVisual = visual,
                     .desc = DescriptionOf(sect)};
    for (const Route& route : sect.routes) {
        // These are the raw types, one for each route and with repeats, unlike the names in
        // weaponType.
        view.allowedWeapons.push_back(route.weaponType);
        view.routes.push_back({.id = route.id,
                               .name = route.name,
                               .weaponType = route.weaponType,
                               .playable = true,
                               .element = sect.element});
    }
    for (int level = 1; level <= HeroRulesOf(realm).TopSectLevel(); ++level) {
        // Hero level 1 keeps the hero's own growth out, so the rows differ by sect level alone.
        view.levels.push_back(BaseStats(realm, sect, level, 1));
    }
    for (const Skill& skill : AllSkills(realm)) {
        // A school is the id of a sect or of one of its routes, and a route's id begins with its
        // sect's. No sect id may therefore be the beginning of another.
        if (skill.school.starts_with(sect.id)) {
            view.skills.push_back(skill.id);
        }
    }
    return view;
}

}  // namespace Orvessa::Keepwright::Server
