// The twelve sects and their routes.
#pragma once

#include "data/hero_state.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// One of the two ways of a sect. It decides the weapon and the active skills.
struct Route {
    std::string id;
    std::string name;
    std::string weaponType;
    std::string model;  ///< of the hero's figure; empty for the one that is put together from gear
    std::string desc;   ///< how it fights, in a few words
};
RECORD(Route, id, name, weaponType, model, desc);

/// A row of server/tables/sects.json.
struct Sect {
    std::string id;
    std::string name;
    int element = 0;
    std::string gender;  ///< "M" or "F": of the hero's figure, and so of the armour that fits
    std::string allowedGender;
    float healthFactor = 1.0f;
    float attackFactor = 1.0f;
    float attackSpeed = 1.0f;
    float attackRange = 0.0f;  ///< 0 is melee
    float shotSpeed = 0.0f;
    std::string shotProfile;  ///< the effect of a ranged basic attack
    std::string desc;
    std::vector<Route> routes;
};
RECORD(Sect, id, name, element, gender, allowedGender, healthFactor, attackFactor, attackSpeed,
       attackRange, shotSpeed, shotProfile, desc, routes);

const std::vector<Sect>& AllSects(Realm& realm);

/// Throws for a route of no sect.
const Sect& SectOfRoute(Realm& realm, std::string_view routeId);

/// The rows of armour, helm and weapon that a figure shows; 0 is bare.
struct Look {
    int armour = 0;
    int helm = 0;
    int weapon = 0;
};

/// As the client reads it, such as "VYP:a11:h0:w7".
std::string VisualOf(const Sect& sect, const Look& look);

/// Before gear and skills.
ZarnSectLevel BaseStats(Realm& realm, const Sect& sect, int sectLevel, int heroLevel);

ZarnSectDef SectView(Realm& realm, const Sect& sect);

}  // namespace Orvessa::Keepwright::Server
