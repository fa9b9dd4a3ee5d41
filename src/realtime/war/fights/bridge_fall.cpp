/*
 * Runs a coroutine that drops the given timbers for 1.4 seconds, one step a frame, and then hides
 * them.
 */
#include "realtime/war/fights/bridge_fall.hpp"

#include "core/random.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

struct FallingTimber {
    // Reads the node at once, so it must exist here; Sink tests it again, since it may be
    // destroyed while the fall runs.
    explicit FallingTimber(Handle<Node> timber)
        : node(timber), place(timber->Position()), turn(timber->Rotation()) {
        Random& random = Random::Shared();
        const auto upTo = [&](float degrees) { return random.Range(-degrees, degrees); };
        tumble = Euler(upTo(70), upTo(40), upTo(70));
    }

    /// `share` is that of the time; falling gets faster.
    void Sink(float share, float depth) const {
        if (node) {
            // At half the time the share squared is 0.25, so a quarter of the depth is done.
            node->SetPosition(place - kUp * (depth * share * share));
            node->SetRotation(Slerp(turn, turn * tumble, share));
        }
    }

    Handle<Node> node;
    Vec3 place;
    Quat turn;
    Quat tumble;
};

}  // namespace

Steps KvBridgeFall(std::vector<Handle<Node>> timbers, float unit) {
    constexpr float kSeconds = 1.4f;
    constexpr float kDepth = 7.0f;                // metres
    constexpr float kPaces[] = {0.7f, 0.85f, 1};  // not all sink alike
    const std::vector<FallingTimber> falling(timbers.begin(), timbers.end());
    for (float time = 0.0f; time < kSeconds;) {
        time += Time::Delta();
        for (int i = 0; i < Count(falling); ++i) {
            // The paces repeat by threes: neighbours in the list end 4.9 m, 5.95 m and 7 m down.
            falling[i].Sink(std::min(time / kSeconds, 1.0f), kDepth * unit * kPaces[i % 3]);
        }
        co_await NextFrame();
    }
    for (const Handle<Node>& timber : timbers) {
        if (timber) {
            timber->SetActive(false);
        }
    }
}

}  // namespace Orvessa::Keepwright
