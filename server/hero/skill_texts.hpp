// A skill as the hero screens show it.
#pragma once

#include "server/hero/skills.hpp"

namespace Orvessa::Keepwright::Server {

/// Its effects in a line or two.
std::string DescribeSkill(Realm& realm, const Skill& skill, int level);

/// The definition, with every level.
ZarnSkillDef SkillView(Realm& realm, const Skill& skill);

}  // namespace Orvessa::Keepwright::Server
