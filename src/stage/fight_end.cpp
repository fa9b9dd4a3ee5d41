#include "stage/fight_end.hpp"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright::Stage {
namespace {

std::vector<Handle<Node>> tied;
std::size_t tiedWhenSwept = 0;
int endedInFrame = -1;

/// Most effects are over long before the fight is. Sweeping at each doubling keeps the list short.
void ForgetDestroyed() {
    constexpr std::size_t kFew = 64;
    if (tied.size() < std::max(kFew, tiedWhenSwept * 2)) {
        return;
    }
    std::erase_if(tied, [](const Handle<Node>& node) { return !node; });
    tiedWhenSwept = tied.size();
}

}  // namespace

void EndWithFight(Handle<Node> node) {
    if (!node) {
        return;
    }
    if (Time::FrameCount() == endedInFrame) {
        node->Destroy();
        return;
    }
    ForgetDestroyed();
    tied.push_back(node);
}

void EndFight() {
    endedInFrame = Time::FrameCount();
    for (const Handle<Node>& node : std::exchange(tied, {})) {
        if (node) {
            node->Destroy();
        }
    }
    tiedWhenSwept = 0;
    fightEnded.Raise();
}

}  // namespace Orvessa::Keepwright::Stage
