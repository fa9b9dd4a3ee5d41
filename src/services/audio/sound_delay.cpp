/*
 * Runs callbacks after a delay as coroutines on one shared node, which is created when needed.
 */
#include "services/audio/sound_delay.hpp"

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::SoundDelay {
namespace {

class Runner : public Component {};

Handle<Runner> runner;

// Both parameters are taken by value, so the coroutine owns the callback while it waits.
Steps PlayLater(float seconds, std::function<void()> play) {
    co_await Seconds(seconds);
    play();
}

}  // namespace

void After(float seconds, std::function<void()> play) {
    if (!runner) {
        runner = Node::Create("~SoundDelay")->Add<Runner>();
    }
    runner->Run(PlayLater(seconds, std::move(play)));
}

void DropAll() {
    if (runner) {
        runner->StopAllSteps();
    }
}

}  // namespace Orvessa::Keepwright::SoundDelay
