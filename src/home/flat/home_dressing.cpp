/*
 * Dresses the flat home with the props, looping props and figures that the tier map lists. Update
 * builds them all under one root when the town first shows, then steps the frames and the walks.
 * When the town is off show or the list is empty it clears everything, and the next showing builds
 * afresh. A list that changes while the root stands is not read again until after a Clear.
 */
#include "home/flat/home_dressing.hpp"

#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/flat/strollers.hpp"
#include "home/ground/home_slice.hpp"
#include "home/town_on_show.hpp"
#include "launch/device.hpp"
#include "sprites/temp_art.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

bool ShowsTown() {
    return Stage::IsShowing(Stage::View::Home) && !Stage::IsShowing(Stage::View::Battle) &&
           !BuildingsOnShow().empty();
}

/// In the world.
float CellWidth() {
    const BuildGrid& grid = *TownGrid();
    // Neighbours along x lie half a cell's width apart on the screen, hence the doubling: centres
    // 0.5 apart give a width of 1.
    return 2 *
           std::abs(grid.GetCenterPosition(1, 0, 1, 1).x - grid.GetCenterPosition(0, 0, 1, 1).x);
}

Vec3 PlaceOf(const HomeDress& entry) {
    return TownGrid()->PointToWorld({entry.x, entry.y});
}

/// A lone number at the end is left out; a single point is no walk.
std::vector<Vec2> ReadPath(const std::vector<float>& numbers) {
    std::vector<Vec2> path;
    // It takes two whole points to make a path: 3 numbers give an empty one, 5 give two points.
    for (std::size_t i = 0; numbers.size() > 3 && i + 1 < numbers.size(); i += 2) {
        path.emplace_back(numbers[i], numbers[i + 1]);
    }
    return path;
}

}  // namespace

void ZARN_HomeDressing::Boot() {
    if (!_i && !ZARN_HomeSlice::Off()) {
        _i = CreatePersistent<ZARN_HomeDressing>("~ZARN_HomeDressing");
    }
}

void ZARN_HomeDressing::Update() {
    const std::vector<HomeDress>& entries = ZARN_VisualTier::Dressing();
    if (entries.empty() || !ShowsTown()) {
        Clear();
        return;
    }
    if (!root) {
        Build(entries);
    }
    const float seconds = Time::Delta();
    for (Anim& anim : animList) {
        // Wrapped, or a frame's step would be lost in it after some days.
        anim.t =
            Repeat(anim.t + seconds * anim.fps, static_cast<float>(anim.frames->frames.size()));
        // With 10 frames at 8 a second, a t of 9.9 becomes 10.1 after 0.025 s, wraps to 0.1 and
        // shows frame 0. The modulo keeps the index in range even if t comes out at exactly 10.
        anim.sr->sprite = anim.frames->frames[ToInt(anim.t) % anim.frames->frames.size()];
    }
    for (Actor& actor : actorList) {
        StepActor(actor, seconds);
    }
}

void ZARN_HomeDressing::Build(const std::vector<HomeDress>& entries) {
    root = Node::Create("~ZARN_HD_root");
    for (const HomeDress& entry : entries) {
        entry.k == "actor" ? MakeActor(entry) : MakeProp(entry);
    }
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_HD] dung trang tri: prop {} anim {} actor {}", props, anims, actors);
    }
}

void ZARN_HomeDressing::Clear() {
    Orvessa::Destroy(root);
    root = {};
    animList.clear();
    actorList.clear();
    props = anims = actors = 0;
}

void ZARN_HomeDressing::MakeProp(const HomeDress& entry) {
    const Ref<FrameSet> set =
        ZARN_TempArt::Load(entry.a, entry.act.empty() ? SpriteAction::kStand : entry.act);
    if (!set || set->frames.empty()) {
        Log::Warning("[ZARN_HD] thieu asset {}", entry.a);
        return;
    }
    const Handle<Node> prop = Node::Create("~HD_" + entry.a, root);
    prop->SetPosition(PlaceOf(entry));
    // Art K pixels wide comes out entry.s cell widths wide: it measures K / kPixelsPerUnit units
    // before scaling, and the two factors cancel.
    prop->SetLocalScale(entry.s * CellWidth() * FrameSet::kPixelsPerUnit / K);
    const Handle<SpriteRenderer> sprite = prop->Add<SpriteRenderer>(set->frames.front());
    sprite->sortingOrder = ZARN_TempArt::Order(prop->Position().y, entry.bias);
    // An anim with a single frame has nothing to step and is counted as a prop.
    const bool moves = entry.k == "anim" && set->frames.size() > 1;
    if (moves) {
        animList.push_back({.sr = sprite, .frames = set, .fps = entry.fps});
    }
    ++(moves ? anims : props);
}

void ZARN_HomeDressing::MakeActor(const HomeDress& entry) {
    constexpr int kActorBias = 2;
    // With a path the figure walks and entry.act is not used; it starts at its own place and heads
    // for the first point.
    std::vector<Vec2> path = ReadPath(entry.path);
    const std::string_view stands = entry.act.empty() ? SpriteAction::kStand : entry.act;
    const Handle<ZARN_DirSprite> driver =
        AddFlatActor(root, {.name = "~HD_actor_" + entry.a,
                            .visual = entry.a,
                            .place = PlaceOf(entry),
                            .scale = entry.s * ZARN_VisualTier::HomeActorScale(),
                            .fps = entry.fps,
                            .facing = {entry.dx, entry.dy},
                            .action = std::string(path.empty() ? stands : SpriteAction::kWalk)});
    if (!driver) {
        return;
    }
    driver->orderBias = kActorBias;
    actorList.push_back({.go = driver->GetNode()->Parent(),
                         .ds = driver,
                         .path = std::move(path),
                         .speed = entry.speed});
    ++actors;
}

void ZARN_HomeDressing::StepActor(Actor& actor, float seconds) {
    if (actor.path.empty()) {
        return;
    }
    const Vec3 target = TownGrid()->PointToWorld(actor.path[actor.next]);
    const Vec3 way = target - actor.go->Position();
    const float step = actor.speed * seconds * CellWidth();
    // This frame still ends on the old target, since MoveTowards goes no further; the new one is
    // faced from the next frame on. After the last point comes the first again, so the walk is a
    // loop.
    if (step >= Length(way)) {
        actor.next = (actor.next + 1) % actor.path.size();
    } else {
        actor.ds->FaceScreen(way);
    }
    actor.go->SetPosition(MoveTowards(actor.go->Position(), target, step));
}

}  // namespace Orvessa::Keepwright
