// How people walk, work, talk and take fright.
#pragma once

#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

std::vector<Clip> EverydayClips();

}  // namespace Orvessa::Keepwright::Content::Models::Figures
