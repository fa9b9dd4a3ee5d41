// What scenarios ask of a war's fights, and how they stage them. Without a room there is nothing,
// and nothing happens.
#pragma once

#include <optional>
#include <string>

#include "engine/math/vectors.hpp"

/// Points are in metres of the map. Those that show something move the view there.
namespace Orvessa::Keepwright::KvProbes {

/// "kv=True npc=212 danh=14 tuong=1830 cay=2200 ten_bay=3"
std::string KvStats();
/// The middle of all who fight; without any, the soldier who is nearest to the view.
std::optional<Vec3> KvFightSpot();

std::string KvTestViewVeh();
/// A stone, a ballista's arrow, a spell and an arrow fly from the soldier who is nearest to the
/// view. Gives where they land.
std::optional<Vec3> KvTestSiegeShot();
std::optional<Vec3> KvTestBlast();
/// Drops so many stones on the first bridge that stands.
void KvTestBridgeHits(int stones);
/// Bridges that have fallen.
int KvBridgeDown();

/// A place on the shore with much open water round it.
std::optional<Vec3> KvTestSeaView();
/// Sends all armies into the nearest shallows, and gives where those are.
std::optional<Vec3> KvTestWade();

/// The nearest enemy hall burns, whatever its health.
std::optional<Vec3> KvTestHallBurn();

}  // namespace Orvessa::Keepwright::KvProbes
