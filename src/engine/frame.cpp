/*
 * Runs one frame as a fixed chain of named stages: scene changes, input, received work, behaviour,
 * layout, drawing and last the freeing of destroyed objects. One `StageTimer` spans them, and its
 * result goes to the render counters. A stage works on what earlier ones left behind, so moving
 * one changes what the same frame shows.
 */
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
namespace {
bool isFreeing = false;
}

bool IsFreeing() {
    return isFreeing;
}

void Run() {
    StageTimer stages;
    World& world = World::Get();
    Time::BeginFrame();
    stages.Run("Scenes", [&] {
        SoundDevice::MixIfAbsent(Time::UnscaledDelta());
        Scenes::ApplyChange();
        // A new scene starts before it can be clicked or sent a packet.
        world.RunStarts();
    });
    stages.Run("Input", [] {
        Input::BeginFrame();
        inputRead.Raise();
        EventSystem::Update();
    });
    stages.Run("Network", [] { receiving.Raise(); });

    // Behaviour. Whatever one stage makes starts before the next, and so is drawn in this frame.
    stages.Run("Update", [&] {
        // Starts what input and network handlers have just made, ahead of the updates.
        world.RunStarts();
        world.RunUpdates();
    });
    stages.Run("Sequences", [&] { world.RunSequences(); });
    stages.Run("LateUpdate", [&] {
        world.RunStarts();
        world.RunLateUpdates();
        // Late updates may make objects too; these start here, before layout and drawing.
        world.RunStarts();
    });

    stages.Run("Canvas.Layout", Interface::LayOut);

    // Drawing.
    stages.Run("Camera.Render", Graphics::DrawCameras);
    stages.Run("Canvas.Render", [] {
        Interface::Draw(Graphics::Overlay());
        Overlay::Draw();
    });
    stages.Run("Present", Graphics::FinishFrame);

    stages.Run("EndOfFrame", [&] { world.RunEndOfFrameWaits(); });
    // True just around the Destroy stage, so that code running during the freeing can ask
    // `IsFreeing`.
    isFreeing = true;
    stages.Run("Destroy", [&] { world.RunDestroys(); });
    isFreeing = false;
    GetRenderCounters().lastFrame.workMilliseconds = stages.Finish();
}

}  // namespace Orvessa::Frame
