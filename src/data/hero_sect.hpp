// The sects that a hero can join.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// The hero's base values at one sect level.
struct ZarnSectLevel {
    // Levels count from 1. Each entry carries its own number, so it can be matched by value rather
    // than by its position in `ZarnSectDef::levels`.
    int level = 1;
    int health = 0;
    int attack = 0;
};
RECORD(ZarnSectLevel, level, health, attack);

/// A passive trait of a sect.
struct ZarnPassiveDef {
    std::string id;
    std::string name;
    std::string desc;
    // At the default of 1, where `ZarnSectLevel` also starts, a passive asks for no more than the
    // first level.
    int minSectLevel = 1;
};
RECORD(ZarnPassiveDef, id, name, desc, minSectLevel);

/// A route (branch) within a sect.
struct ZarnRouteDef {
    std::string id;
    std::string name;
    std::string weaponType;
    // False until set, so a route left unmarked reads as unplayable; `ZarnSectDef::playable` is a
    // separate flag.
    bool playable = false;
    std::string note;
    int element = 0;
};
RECORD(ZarnRouteDef, id, name, weaponType, playable, note, element);

/// A sect's definition.
struct ZarnSectDef {
    std::string id;
    std::string displayName;
    bool playable = false;
    std::string weaponType;
    std::vector<std::string> allowedWeapons;
    float attackSpeed = 1.0f;
    float attackRange = 0.0f;
    float moveSpeed = 1.8f;
    std::vector<ZarnSectLevel> levels;
    // Plain strings, whereas levels, passives and routes are embedded as whole records and copied
    // with the sect.
    std::vector<std::string> skills;
    std::vector<ZarnPassiveDef> passives;
    std::string visualProfile;
    std::vector<std::string> preferredTroops;
    std::string note;
    std::string allowedGender = "ANY";
    std::vector<ZarnRouteDef> routes;
    int element = 0;
    float rangedSpeed = 0.0f;
    std::string defaultGender = "M";
    std::string starterWeapon;
    std::string previewVisual;
    std::string desc;
    std::string sourceStatus;
};
// Names the fields in declaration order; a new member belongs here as well as in the struct.
RECORD(ZarnSectDef, id, displayName, playable, weaponType, allowedWeapons, attackSpeed, attackRange,
       moveSpeed, levels, skills, passives, visualProfile, preferredTroops, note, allowedGender,
       routes, element, rangedSpeed, defaultGender, starterWeapon, previewVisual, desc,
       sourceStatus);

}  // namespace Orvessa::Keepwright
