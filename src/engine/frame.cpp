#include "engine/frame.hpp"

#include "engine/audio/sound_device.hpp"
#include "engine/input/input.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "engine/scene/world.hpp"
#include "engine/stage_timer.hpp"
#include "engine/text/overlay.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/interface.hpp"

namespace Orvessa::Frame {

void Run() {
    StageTimer stages;
    World& world = World::Get();
    Time::BeginFrame();
    SoundDevice::MixIfAbsent(Time::UnscaledDelta());
    Scenes::ApplyChange();
    // A new scene starts before it can be clicked or sent a packet.
    world.RunStarts();
    stages.End("Scenes");

    // Input.
    Input::BeginFrame();
    inputRead.Raise();
    EventSystem::Update();
    stages.End("Input");

    receiving.Raise();
    stages.End("Network");

    // Behaviour. Whatever one stage makes starts before the next, and so is drawn in this frame.
    world.RunStarts();
    world.RunUpdates();
    stages.End("Update");
    world.RunSequences();
    stages.End("Sequences");
    world.RunStarts();
    world.RunLateUpdates();
    world.RunStarts();
    stages.End("LateUpdate");

    // Layout.
    Interface::LayOut();
    stages.End("Canvas.Layout");

    // Drawing.
    Graphics::DrawCameras();
    stages.End("Camera.Render");
    Interface::Draw(Graphics::Overlay());
    Overlay::Draw();
    stages.End("Canvas.Render");
    Graphics::FinishFrame();
    stages.End("Present");

    world.RunEndOfFrameWaits();
    stages.End("EndOfFrame");
    world.RunDestroys();
    stages.End("Destroy");
    GetRenderCounters().lastFrame.workMilliseconds = stages.Finish();
}

}  // namespace Orvessa::Frame
