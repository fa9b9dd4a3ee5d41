#include "engine/frame.hpp"

#include "core/clock.hpp"
#include "engine/audio/sound_device.hpp"
#include "engine/input/input.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "engine/scene/world.hpp"
#include "engine/text/overlay.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/interface_stages.hpp"

namespace Orvessa::Frame {

void Run() {
    const double began = Clock::MachineSeconds();
    World& world = World::Get();
    Time::BeginFrame();
    SoundDevice::MixIfAbsent(Time::UnscaledDelta());
    Scenes::ApplyChange();
    // A new scene starts before it can be clicked or sent a packet.
    world.RunStarts();

    // Input.
    Input::BeginFrame();
    inputRead.Raise();
    EventSystem::Update();

    receiving.Raise();

    // Behaviour. Whatever one stage makes starts before the next, and so is drawn in this frame.
    world.RunStarts();
    world.RunUpdates();
    world.RunSequences();
    world.RunStarts();
    world.RunLateUpdates();
    world.RunStarts();

    // Layout.
    Interface::LayOut();

    // Drawing.
    Graphics::DrawCameras();
    Interface::Draw(Graphics::Overlay());
    Overlay::Draw();
    Graphics::FinishFrame();

    world.RunEndOfFrameWaits();
    world.RunDestroys();
    GetRenderCounters().lastFrame.workMilliseconds = (Clock::MachineSeconds() - began) * 1000;
}

}  // namespace Orvessa::Frame
