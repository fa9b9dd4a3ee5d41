// The skills of the twelve sects. Most skills are a row of their sect's table. The others:
// docs/skills.md, "Skills without a row".
#pragma once

#include <string_view>
#include <vector>

#include "skills/skill_bench.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// What plays in the 3D world.
struct SkillEffect {
    const Atlas* atlas = nullptr;  ///< without its texture, nothing is played
    int SkillCounts::* counter = nullptr;
    EffectStep step;  ///< each cast plays a copy of its own
    TickGroup group = TickGroup::Skill;
};

/// Who shows a skill.
enum class Route {
    Signature,  ///< every cast does, with all that goes with a signature
    Special,    ///< every cast does, with the effect alone
    Palm,       ///< the water palm has conditions of its own
};

/// How the camera pushes in on a cast. `Back` draws it away, to show what comes from the sky.
enum class Push { None, Short, Long, Back };

/// What an effect is sized by, in cells: always the same, or the skill's own radius if it has one.
struct EffectSize {
    float Of(float radius) const { return byRadius && radius > 0 ? radius : cells; }

    float cells = 0;
    bool byRadius = false;
};

constexpr EffectSize ByRadius(float otherwise) {
    return {.cells = otherwise, .byRadius = true};
}

/// How a skill is cast. Only a signature has a push and a size.
struct CastRules {
    float seconds = 2.6f;  ///< about how long it takes
    Push push = Push::None;
    EffectSize size{};
    Route route = Route::Signature;
};

struct SectSkill {
    std::string_view id;
    SkillEffect effect;
    CastRules cast{};
    std::optional<SkillEffect> first{};  ///< plays with the other, and steps before it
};
using SectSkills = std::vector<SectSkill>;

// ---- What the sects offer

SectSkills ConLonSkills();      ///< wind and thunder
SectSkills DoanThiSkills();     ///< sword qi and finger beams
SectSkills DuongMonSkills();    ///< hidden weapons and traps
SectSkills MinhGiaoSkills();    ///< holy fire, thrown tokens and hammers
SectSkills NgaMiSkills();       ///< water and ice
SectSkills NguDocSkills();      ///< poison, curses and beasts
SectSkills ThienNhanSkills();   ///< fire, and a great bell that stuns
SectSkills ThienVuongSkills();  ///< the hammer; most of the spear is drawn by `ZARN_TvVfx3D`
SectSkills ThieuLamSkills();    ///< the monks' staffs, sabres and golden apparitions
SectSkills ThuyYenSkills();     ///< ice, snow and plum blossom
SectSkills VoDangSkills();      ///< flying swords, and the circle of two forces
SectSkills VozEvedSkills();     ///< dragons, staffs and beggars' bowls

/// All of them.
const SectSkills& AllSkills();

}  // namespace Orvessa::Keepwright::Skills
