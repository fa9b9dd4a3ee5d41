#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/signal.hpp"

namespace Orvessa {

/// A scene change that waits for leave to go ahead.
class SceneLoad {
public:
    struct State {
        int index = 0;
        bool ready = false;
        bool released = false;
        bool done = false;
    };

    explicit SceneLoad(std::shared_ptr<State> state) : state_(std::move(state)) {}

    /// 0 at first, 0.9 while it is held back, 1 once the scene is in.
    float Progress() const;
    bool IsDone() const { return state_->done; }
    void Activate() { state_->released = true; }

private:
    std::shared_ptr<State> state_;
};

/// The scenes, each built by a function. A change happens at the start of the next frame: every
/// root that is not kept across scenes is destroyed, and the new scene is built.
namespace Scenes {

void Define(int index, std::string name, std::function<void()> build);

/// One more than the highest index.
int Count();

/// Throws for an index that was not defined. A later request replaces an earlier one.
void Load(int index);
SceneLoad LoadHeld(int index);

/// -1 and "" before the first scene.
int ActiveIndex();
std::string ActiveName();

/// Raised with the scene's index once it is built, before its components start.
inline Signal<int> loaded;

/// Makes the requested change now, if there is one. The frame loop calls it.
void ApplyChange();

/// Destroys every node, persistent ones too. For the end of the program, and between tests.
void DestroyEverything();

}  // namespace Scenes
}  // namespace Orvessa
