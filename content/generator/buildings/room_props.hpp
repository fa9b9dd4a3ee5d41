#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// What stands in the arenas of the real-time rooms: the teams' camp, and the chest that they fight
/// for. These are in metres.
void WriteRoomProps(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
