// The solid things of the sects' 3D effects: beasts, weapons and a flower.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

void WriteSkillModels(Output& output);

}  // namespace Orvessa::Keepwright::Content
