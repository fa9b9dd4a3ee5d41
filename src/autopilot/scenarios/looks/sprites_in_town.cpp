/*
 * Shows one visual in the town from all eight directions at once and films it in each action it
 * has. VrDirs first moves the camera and lets it settle, because PlaceOf turns shares of the
 * screen into places through that camera. MakeLine then builds the sprites, FilmAction films them
 * once per action, and the hosts are destroyed at the end.
 */
#include <set>

#include "autopilot/recording/camera_moves.hpp"
#include "autopilot/scenarios/looks/hero_sprites.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/hidden_hud.hpp"
#include "battle/presentation/unit_figures.hpp"
#include "engine/render/camera.hpp"
#include "launch/option.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {
namespace {

using Line = std::vector<Handle<ZARN_DirSprite>>;

constexpr int kDirections = 8;

/// From one edge of the screen to the other, a little below its middle.
Vec3 PlaceOf(int direction) {
    constexpr float kHeight = 0.4f;
    const Handle<Camera> camera = Camera::Main();
    const Vec3 left = camera->ViewportToWorld({0.08f, kHeight, 0});
    const Vec3 right = camera->ViewportToWorld({0.92f, kHeight, 0});
    // Runs from 0 for the first direction to 1 for the eighth; direction 3 gives 3/7, which is
    // 0.44 of the screen's width.
    const float share = static_cast<float>(direction) / (kDirections - 1);
    return {Lerp(left.x, right.x, share), left.y, 0};
}

Line MakeLine(Autopilot& run, const std::string& visual) {
    Line line;
    for (int direction = 0; direction < kDirections; ++direction) {
        const Handle<Node> host = Node::Create(fmt::format("~ZARN_DirTest{}", direction));
        host->SetPosition(PlaceOf(direction));
        const Handle<ZARN_DirSprite> sprite = ZARN_DirSprite::Attach(host, visual, 1.1f);
        if (!sprite) {
            run.Abort("KHONG NAP DUOC {}", visual);
        }
        sprite->FaceScreen(UnitFigures::DirVec(direction));
        line.push_back(sprite);
    }
    return line;
}

/// Of the frames on show.
std::size_t CountDifferent(const Line& line) {
    // Equal frame numbers fall together, so the size is how many different pictures the line
    // shows.
    std::set<int> frames;
    for (const Handle<ZARN_DirSprite>& sprite : line) {
        frames.insert(sprite->CurFrameIndex());
    }
    return frames.size();
}

Steps FilmAction(Autopilot& run, Line line, std::string tag, std::string action) {
    const bool has = line.front()->Has(action);
    run.L("ACTION {} co asset: {}", action, Format::Bool(has));
    // An action that the visual lacks is logged and passed over, and the next one is still filmed.
    if (!has) {
        co_return;
    }
    for (const Handle<ZARN_DirSprite> sprite : line) {
        sprite->SetLoop(action);
    }
    co_await Seconds(0.4f);
    run.L("HUONG {}: {}", action,
          JoinEach(line, ",", [](const auto& sprite) { return std::to_string(sprite->Dir()); }));
    run.L("HINH KHAC NHAU: {} / {}", CountDifferent(line), line.size());
    co_await run.Shot(fmt::format("vr_dirs_{}_{}", tag, action));
    co_await GifFrames(run, fmt::format("vr_dirs_{}_gif_{}", tag, action), 24, 0.05f);
}

}  // namespace

Steps VrDirs(Autopilot& run, std::string visual, std::string tag) {
    run.L("VISUAL {}", visual);
    CutTo({.point = Cell(4, 41), .zoom = 2.2f});  // the line is measured on the screen
    co_await Autopilot::Settle(1);
    // Made before the line and kept to the end of the function, so no picture has the HUD in it.
    const HiddenHud uncovered;
    const Line line = MakeLine(run, visual);
    for (const std::string_view action :
         {SpriteAction::kStand, SpriteAction::kWalk, SpriteAction::kAttack}) {
        co_await FilmAction(run, line, tag, std::string(action));
    }
    for (const Handle<ZARN_DirSprite> sprite : line) {
        // The parent is taken to be the host that MakeLine created, on which the sprite was
        // attached.
        sprite->GetNode()->Parent()->Destroy();
    }
}

Steps VrDirsOfOption(Autopilot& run) {
    constexpr TextOption Visual{"-zarnvisual"};
    constexpr TextOption Tag{"-zarntag", "hero"};
    // Without the option the hero's own visual is used, so the state must be loaded when this is
    // called.
    return VrDirs(run, Visual.Or(Autopilot::S()->heroVisual), Tag());
}

}  // namespace Orvessa::Keepwright
