#include "stage/fight_end.hpp"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/frame.hpp"
#include "engine/scene/time.hpp"
#include "stage/runner.hpp"

namespace Orvessa::Keepwright::Stage {
namespace {

std::vector<Handle<Node>> tied;
std::size_t tiedWhenSwept = 0;
int endedInFrame = -1;
bool hasBegunAnew = false;  ///< another fight, since that end

/// Figures act until the end of the frame in which they are destroyed, and free their flames then.
bool IsLeftBehind() {
    return Time::FrameCount() == endedInFrame && (!hasBegunAnew || Frame::IsFreeing());
}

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

Handle<Node> EndWithFight(Handle<Node> node) {
    if (IsLeftBehind()) {
        node->Destroy();
    } else {
        ForgetDestroyed();
        tied.push_back(node);
    }
    return node;
}

void BeginFight() {
    hasBegunAnew = true;
}

void EndFight() {
    endedInFrame = Time::FrameCount();
    hasBegunAnew = false;
    ZARN_TLSkillFx::Runner::Clear();
    for (const Handle<Node>& node : std::exchange(tied, {})) {
        if (node) {
            node->Destroy();
        }
    }
    tiedWhenSwept = 0;
    fightEnded.Raise();
}

}  // namespace Orvessa::Keepwright::Stage
