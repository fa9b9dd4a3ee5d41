#include "stage/fight_time.hpp"

#include <algorithm>
#include <utility>

#include "engine/scene/time.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright::Stage {
namespace {

/// Of the battle with that serial number.
struct LastStep {
    int battle = 0;
    int frame = 0;
    float seenAt = 0;  ///< in game time
    float told = 0;    ///< the latest answer: time never runs back
};
LastStep last;

}  // namespace

float FightTime() {
    if (room.isOpen) {
        return Time::Unscaled();
    }
    const std::shared_ptr<Battle>& battle = RunningBattle();
    if (!battle) {
        return Time::Now();
    }
    if (last.battle != battleSerial()) {
        last = {.battle = battleSerial(), .seenAt = Time::Now()};
    }
    const int frame = battle->frameCount;
    if (std::exchange(last.frame, frame) != frame) {
        last.seenAt = Time::Now();
    }
    const float fought = Data::battleFrameRate * static_cast<float>(frame);
    last.told = std::max(last.told, fought + Time::Now() - last.seenAt);
    return last.told;
}

}  // namespace Orvessa::Keepwright::Stage
