// The seal of a hero's sect, which lights up under it at a skill.
#pragma once

#include <string>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::SectSeals {

/// The effect's name; empty for what is no sect.
std::string SealFor(std::string_view sectId);
/// At most one shows every 2.4 seconds, whoever asks.
void HeroSkillSeal(Handle<Node> hero2D, const std::string& sectId);
/// The player's own, unless that skill has an effect of its own. Without a skill, unless such an
/// effect has just started.
void ShowFor(Handle<Node> hero2D, std::string_view skillId);

inline int SealPlays = 0;
inline int SealSkipped = 0;

}  // namespace Orvessa::Keepwright::SectSeals
