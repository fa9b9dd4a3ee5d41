/*
 * Keeps a table of scene builders by index and swaps scenes on request. `Load` and `LoadHeld` only
 * record a shared `State`; `ApplyChange` later tears down the old scene and builds the new one,
 * once `Activate` has released the request. The caller's `SceneLoad` shares that `State`, so it
 * can still report progress after the request is cleared here.
 */
#include "engine/scene/scenes.hpp"

#include <map>
#include <stdexcept>

#include "engine/scene/world.hpp"

namespace Orvessa {

float SceneLoad::Progress() const {
    if (state_->done) {
        return 1.0f;
    }
    return state_->ready ? 0.9f : 0.0f;
}

namespace Scenes {
namespace {

struct Definition {
    std::string name;
    std::function<void()> build;
};

std::map<int, Definition> definitions;
std::shared_ptr<SceneLoad::State> requested;
int activeIndex = -1;

void DestroyCurrentScene() {
    for (const Handle<Node>& root : Node::Roots()) {
        // Destroying one root may end another in this snapshot, so each handle is tested first.
        if (root && !root->IsKeptAcrossScenes()) {
            root->DestroyNow();
        }
    }
}

}  // namespace

void Define(int index, std::string name, std::function<void()> build) {
    definitions[index] = {.name = std::move(name), .build = std::move(build)};
}

int Count() {
    // Gaps count too: indices 0 and 4 give 5.
    return definitions.empty() ? 0 : definitions.rbegin()->first + 1;
}

void Load(int index) {
    LoadHeld(index).Activate();
}

SceneLoad LoadHeld(int index) {
    if (!definitions.contains(index)) {
        throw std::out_of_range(fmt::format("there is no scene {}", index));
    }
    requested = std::make_shared<SceneLoad::State>(SceneLoad::State{.index = index});
    return SceneLoad(requested);
}

int ActiveIndex() {
    return activeIndex;
}

std::string ActiveName() {
    return activeIndex < 0 ? "" : definitions.at(activeIndex).name;
}

void ApplyChange() {
    if (!requested) {
        return;
    }
    requested->ready = true;
    if (!requested->released) {
        return;
    }
    // Cleared before teardown and building, so a `Load` made during either stays pending for the
    // next call.
    const std::shared_ptr<SceneLoad::State> load = std::exchange(requested, nullptr);
    DestroyCurrentScene();
    activeIndex = load->index;
    Guarded(definitions.at(activeIndex).build);
    load->done = true;
    loaded.Raise(activeIndex);
}

void DestroyEverything() {
    World::Get().Clear();
    requested.reset();
    activeIndex = -1;
}

}  // namespace Scenes
}  // namespace Orvessa
