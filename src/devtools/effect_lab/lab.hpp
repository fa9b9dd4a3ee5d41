// What every program of the effect lab works with.
#pragma once

#include <filesystem>
#include <fstream>
#include <optional>

#include <fmt/format.h>

#include "devtools/effect_lab/lab_stage.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/frame_series.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

// What moves by itself on the effect lab's stage.

/// An effect of the older form: a frame set that is played once, or until it arrives.
class LabSrc : public Component {
public:
    Ref<ZARN_TempArt::Anim> a;
    Handle<SpriteRenderer> sr;
    bool loop = false;
    Vec3 from{0};
    Vec3 to{0};
    float travel = 0;  ///< seconds; at 0 or less it stays where it is
    int dir = 0;       ///< the row of frames
    int bias = 80;     ///< of its sorting order

private:
    void Update() override;
    bool IsOver(int frame) const;

    float t = 0;  ///< its age
};

/// Walks on without end.
class LabWalker : public Component {
public:
    explicit LabWalker(Vec2 velocity) : vel(velocity, 0) {}

    Vec3 vel;  ///< world units a second

private:
    void Update() override;
};

// The effect lab's own log.

/// Its lines go to the program's log too.
class LabLog {
public:
    /// Makes the folder, and replaces an older file. False when that fails.
    bool Open(const std::filesystem::path& file);

    template <class... Args>
    void L(fmt::format_string<Args...> pattern, Args&&... args) {
        Write(fmt::vformat(pattern, fmt::make_format_args(args...)));
    }

private:
    void Write(std::string_view text);

    std::ofstream log;
};

// Films the effect lab's stage, at a size of its own.

/// A recording is a folder of pictures, "0000.png" and so on. One runs at a time.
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
