/*
 * Keeps delayed actions in a list on one node, made on demand, and walks that list from back to
 * front in each update to run what is due.
 */
#include "stage/runner.hpp"

#include "core/log.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

Runner& Runner::Ensure() {
    if (!I) {
        I = Node::Create("~TLSKILL_Runner")->Add<Runner>();
    }
    return *I;
}

void Runner::After(float seconds, std::function<void()> action) {
    Ensure().pending_.push_back({.at = Time::Now() + seconds, .act = std::move(action)});
}

void Runner::Clear() {
    if (I) {
        I->pending_.clear();
        I->unvisited_ = 0;
    }
}

void Runner::Update() {
    // Going backwards, an erase shifts only entries already visited, and what an action adds lands
    // behind the index, so it waits for a later step.
    unvisited_ = Count(pending_);
    while (unvisited_ > 0) {
        const auto next = pending_.begin() + --unvisited_;
        if (Time::Now() < next->at) {
            continue;
        }
        // Moved out and erased before the call: the action may call After, which can reallocate
        // the list, or Clear, which empties it and zeroes the count, ending the loop.
        const std::function<void()> action = std::move(next->act);
        pending_.erase(next);
        try {
            action();
        } catch (const std::exception& failure) {
            Log::Warning("[TLSKILL] {}", failure.what());
        }
    }
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
