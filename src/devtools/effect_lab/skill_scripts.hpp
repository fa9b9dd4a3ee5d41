// The skills that the effect lab films, each in a short staged scene.
#pragma once

#include "devtools/effect_lab/lab.hpp"

namespace Orvessa::Keepwright {

/// One filming of a skill.
struct LabTake {
    bool source = false;  ///< with the older frame sets instead of the profile's effects
    std::string tag{};    ///< names the recording
};

struct SkillScript {
    std::string_view skill;
    Steps (*play)(Lab& lab, LabTake take);
};

/// In the order in which they are filmed.
std::span<const SkillScript> SkillScripts();

/// Films one skill, and leaves the stage empty. False when there is no such skill.
StepsOf<bool> Seq(Lab& lab, std::string skill, bool source);

// A ward that turns blows back.
Steps SeqAlaHan(Lab& lab, LabTake take);
Steps SeqKimCang(Lab& lab, LabTake take);

// Missiles.
Steps SeqThienTruc(Lab& lab, LabTake take);
Steps SeqPalmDragon(Lab& lab, LabTake take);
Steps SeqSlow(Lab& lab, LabTake take);
Steps SeqSword(Lab& lab, LabTake take);

// Those that strike a place.
Steps SeqPoison(Lab& lab, LabTake take);
Steps SeqAoE(Lab& lab, LabTake take);

}  // namespace Orvessa::Keepwright
