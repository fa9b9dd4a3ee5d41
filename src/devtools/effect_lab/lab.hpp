// What every program of the effect lab works with.
#pragma once

#include <optional>

#include "devtools/effect_lab/lab_stage.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/frame_series.hpp"

namespace Orvessa::Keepwright {

/// Films the stage, at a size of its own. A recording is a folder of pictures, "0000.png" and so
/// on. One runs at a time.
class LabRecorder {
public:
    /// Game time advances by this much a frame while the lab films.
    static constexpr float kFrameSeconds = 1.0f / 25;

    /// `log` has to outlive it.
    LabRecorder(Handle<Camera> cam, std::filesystem::path folder, LabLog& log);

    void BeginRec(const std::string& tag, Int2 size);
    void EndRec();
    /// A whole recording, in seconds of game time.
    Steps Rec(std::string tag, float seconds);
    bool IsRecording() const { return film_.has_value(); }

    /// Takes the frame that is about to be drawn, if a recording runs. False when its picture
    /// cannot be written.
    [[nodiscard]] bool Capture();

private:
    Bitmap Grab();

    Handle<Camera> cam_;
    std::filesystem::path folder_;
    LabLog& log_;
    Ref<RenderTexture> rt;
    std::string recName;
    std::optional<FrameSeries> film_;  ///< while a recording runs
};

struct Lab {
    /// `owner` runs the steps, and its node holds the stage.
    Lab(Component& owner, std::filesystem::path folder, LabLog opened)
        : owner(owner),
          outDir(std::move(folder)),
          log(std::move(opened)),
          stage(owner.GetNode(), log),
          recorder(stage.Cam(), outDir / "frames", log) {}
    Lab(const Lab&) = delete;
    Lab& operator=(const Lab&) = delete;

    Component& owner;
    const std::filesystem::path outDir;
    LabLog log;
    LabStage stage;
    LabRecorder recorder;
};

/// Those whom the lab stages.
namespace LabCast {
inline constexpr std::string_view kSabreHero = "VYP:a11:h11:w7";
inline constexpr std::string_view kPalmHero = "VYP:a11:h11:w0";
inline constexpr std::string_view kSwordHero = "VYP:a11:h11:w1";
inline constexpr std::string_view kGeneral = "VYP:a14:h14:w7";
inline constexpr std::string_view kSwordsman = "TEMP_TROOP_DAO_01";
inline constexpr std::string_view kArcher = "TEMP_TROOP_ARCHER_01";
}  // namespace LabCast

}  // namespace Orvessa::Keepwright
