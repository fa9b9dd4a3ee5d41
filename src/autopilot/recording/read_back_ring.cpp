/*
 * Copies the screen into one texture, asks the device for its pixels, and later hands the pictures
 * out in the order they were asked for, each with its repeat count.
 */
#include "autopilot/recording/read_back_ring.hpp"

#include "engine/render/graphics.hpp"

namespace Orvessa::Keepwright {

ReadBackRing::ReadBackRing(int width, int height) : rt(width, height, {.depth = false}) {}

void ReadBackRing::WarmUp() {
    Graphics::CopyScreen(rt);
    PixelRequest(rt).Take();
}

void ReadBackRing::Ask(int repeats) {
    Graphics::CopyScreen(rt);
    reqs.emplace_back(rt);
    reps.push_back(repeats);
}

std::optional<ReadBackRing::Frame> ReadBackRing::Next(std::size_t keep) {
    // With a `keep` of 0, repeated calls wait for one picture after another until none is left.
    if (reqs.empty() || (reqs.size() <= keep && !reqs.front().HasArrived())) {
        return std::nullopt;
    }
    Frame frame{.picture = reqs.front().Take(), .repeats = reps.front()};
    // Both queues lose their front together, or later pictures would get another one's count.
    reqs.pop_front();
    reps.pop_front();
    return frame;
}

}  // namespace Orvessa::Keepwright
