/*
 * Waits that end without failing the run. SyncAndPause builds on AwaitAnswer but drops its answer,
 * so after its limit the caller goes on with whatever data there is.
 */
#include "autopilot/steps/answers.hpp"

#include "core/clock.hpp"
#include "engine/scene/time.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {

StepsOf<bool> AwaitAnswer(Autopilot::Condition answered, float timeout) {
    const float limit = Time::Now() + Driver::Patience(timeout);
    co_await Until([&] { return answered() || Time::Now() >= limit; });
    // The condition is asked once more, so an answer that comes just as time runs out still
    // counts.
    co_return answered();
}

Steps SyncAndPause(float pause) {
    constexpr float kSyncLimit = 10;
    // Taken before the request, so a sync that was sent earlier doesn't pass for this one.
    const DateTime asked = Clock::Steady();
    Player::RushSync();
    co_await Seconds(pause);
    // No sync is sent during a battle.
    co_await AwaitAnswer(
        [asked] {
            // The player is looked up anew on each check, and the wait ends if it is gone.
            const Handle<Player> player = Player::instanse;
            return !player || player->inBattle ||
                   (player->lastUpdateSent >= asked && !player->updating);
        },
        kSyncLimit);
}

}  // namespace Orvessa::Keepwright
