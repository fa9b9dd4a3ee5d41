// The stage of the effect lab: a patch of ground far from the game's own scene, its camera, and
// what the lab puts there.
#pragma once

#include <filesystem>
#include <fstream>

#include <fmt/format.h>

#include "effects/vfx_host.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

/// The effect lab's own log, whose lines go to the program's log too.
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

/// A character. Places are counted from the stage's origin.
struct LabFigure {
    std::string_view visual;
    Vec2 at{0};
    Vec2 facing{0};  ///< the place that it looks at
    float scale = 1;
    std::string_view loop = SpriteAction::kStand;
};

/// An effect of the older form, in the world.
struct LabSheet {
    std::string_view visual;
    std::string_view action;
    Vec3 at{0};
    Vec3 direction{0};  ///< on the screen
    bool loop = false;
    std::optional<Vec3> moveTo{};
    float travel = 0;  ///< seconds
    int bias = 80;     ///< of its sorting order
};

class LabStage {
public:
    static constexpr Vec3 O{3000, 0, 0};
    static constexpr float kSheetFrameRate = 18;

    /// `log` has to outlive it.
    LabStage(Handle<Node> root, LabLog& log);

    const Handle<Camera>& Cam() const { return cam; }
    /// Looks at a place of the stage.
    void SetCam(Vec2 local, float halfHeight);
    /// Switches off what else draws: the game goes on unseen.
    void DisableOthers();

    /// Without the visual's frames it is a host without a body.
    Handle<ZARN_VfxHost> Char(const LabFigure& figure);
    /// A building.
    Handle<Node> Static(std::string_view visual, Vec2 at);
    /// Empty when there is no such frame set.
    Handle<LabSrc> Src(const LabSheet& sheet);
    /// Nothing but the ground is left.
    void Clear();

    /// From pixels a frame, as the older form has it, to world units a second.
    static float SrcSpeed(float pixelsPerFrame);
    /// Plays an action once.
    static void Anim(Handle<ZARN_VfxHost> host, std::string_view action);
    static void Tint(Handle<ZARN_VfxHost> host, Color color);

private:
    void Ground();

    Handle<Node> root_;
    LabLog& log_;
    Handle<Camera> cam;
    std::vector<Handle<Node>> spawned;
    const float CH;  ///< a character's height
};

}  // namespace Orvessa::Keepwright
