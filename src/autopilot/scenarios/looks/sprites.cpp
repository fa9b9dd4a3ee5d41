/*
 * Films the hero's flat sprite, in a real battle and in a line-up in the town. VrBattle starts
 * TrackDirs beside itself; the two share a census, which the tracker fills each frame and VrBattle
 * logs before it ends the battle. VrDirs puts the camera in place first, since MakeLine measures
 * the places of its eight sprites through it, then films each action and destroys the line. The
 * functions at the end only choose the visual and the tag that goes into the names of the
 * pictures.
 */
#include <set>

#include "autopilot/recording/camera_moves.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/fingers.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/hud.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/presentation/figures.hpp"
#include "engine/render/camera.hpp"
#include "launch/option.hpp"
#include "sprites/dir_sprite.hpp"
#include "sprites/skins/unit_skin.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace Target = Data::ZarnTarget;
namespace {

/// Tells the pictures of one sect from those of another.
constexpr TextOption SectTag{"-zarntag", "ro"};

/// What the hero's sprite has gone through.
struct SpriteCensus {
    // Sets, so a value seen in many frames is logged once and in rising order, as in "0,3,7".
    std::set<int> dirsSeen;
    std::set<std::string> actsSeen;
};

/// Runs beside the phase until the battle is over.
Steps TrackDirs(std::shared_ptr<SpriteCensus> census) {
    // Holds its own share of the census, which therefore stays alive even if the phase ends before
    // this loop does. The hero is looked up anew each frame, as its node can vanish in mid-battle.
    while (InBattle()) {
        const Handle<Node> hero = Stage::HeroNode();
        const auto skin = hero ? hero->Get<ZARN_UnitSkin>() : Handle<ZARN_UnitSkin>();
        if (skin && skin->ds) {
            census->dirsSeen.insert(skin->ds->Dir());
            census->actsSeen.insert(skin->ds->Current());
        }
        co_await NextFrame();
    }
}

std::string SkillAndEffect(const Data::ZarnHeroSlot& skill) {
    return fmt::format("{} {} tm={} vfx={}", skill.skillId, skill.name,
                       Combat::TargetModeName(skill.targetMode), skill.vfxProfile);
}

Steps FilmWalk(Autopilot& run, std::string name) {
    co_await run.Shot(name + "_01_DEPLOY_STAND");
    // The film runs on by itself, so the still 0.9 seconds later shows a moment of the same walk.
    StartFilm(run, name + "_gif_WALK", 30, 0.06f);
    co_await Seconds(0.9f);
    co_await run.Shot(name + "_02_WALK");
}

Steps FilmFirstBlow(Autopilot& run, std::string name) {
    co_await WaitForBlow(run, "don danh thuong dau tien");
    StartFilm(run, name + "_gif_ATTACK", 30, 0.05f);
    co_await Seconds(0.35f);
    co_await run.Shot(name + "_03_ATTACK");
    co_await Seconds(1.3f);
}

Steps ZoomToHero(float zoom) {
    // With the hero gone the camera goes to a fixed cell, so the steps after it still get their
    // pictures.
    const Handle<Node> hero = Stage::HeroNode();
    PointCamera(hero ? hero->Position() : Cell(22, 12), zoom);
    co_await Seconds(0.6f);
}

Steps ShootAsPlayersSeeIt(Autopilot& run, std::string name) {
    co_await ZoomToHero(4);
    co_await run.Shot(name + "_04_GAME_SCALE_ZOOM4");
    // Back to the closer view, in which the skills are filmed next.
    co_await ZoomToHero(1.7f);
}

/// At a building, or at a wall when there is no other; else just ahead.
AimedDrag AimAtGround() {
    // The first search leaves out walls and whatever is nearer than 1.5; the second takes walls
    // too and comes as near as 1. A house at 1.2 is thus found only by the second. With neither,
    // the drag has a reach of 0.6 and no building to aim at.
    int building = Probe::NearestBuilding({.nonWalls = true, .maxDist = 5.8f, .minDist = 1.5f});
    if (building < 0) {
        building = Probe::NearestBuilding(
            {.walls = true, .nonWalls = true, .maxDist = 5.8f, .minDist = 1});
    }
    if (building < 0) {
        return {.reach = 0.6f};
    }
    AimedDrag drag = DragTowards(building);
    // A reach of 0.1 becomes 0.3 and one of 1.2 becomes 0.95, so the finger clearly leaves the
    // button but stops short of the full reach.
    drag.reach = Clamp(drag.reach, 0.3f, 0.95f);
    return drag;
}

/// As the player would, on the skill's button.
Steps CastByTouch(int slot, int targetMode) {
    // A number of its own for each slot, such as 302 for slot 2, so that touches on different
    // buttons are not taken for one finger.
    const int finger = 300 + slot;
    const Vec2 button = TestPort::ButtonScreen(slot);
    // Only a circle needs a place on the ground, so only it is dragged; the other modes are cast
    // by a tap.
    if (targetMode == Target::CIRCLE) {
        co_await DragAt(finger, button, EndOf(AimAtGround(), button), /*seconds=*/0.4f,
                        /*hold=*/0.25f);
    } else {
        co_await TapAt(finger, button);
    }
}

Steps FilmSkill(Autopilot& run, std::string prefix, int slot, Data::ZarnHeroSlot skill) {
    // Neither this wait nor the one for a target is fatal: when the time is up the skill is
    // touched and filmed anyway.
    co_await run.Wait([slot] { return IsReady(slot); }, 15, fmt::format("o{} san sang", slot + 1),
                      /*fatal=*/false);
    // These two modes wait until the simulation finds a target for the slot. While there is no
    // simulation, that counts as no target.
    if (skill.targetMode == Target::AUTO_TARGET || skill.targetMode == Target::DIRECTIONAL) {
        const auto hasTarget = [slot] {
            return Probe::Sim() && Probe::Sim()->ZarnPeekTarget(slot) >= 0;
        };
        co_await run.Wait(hasTarget, 12, fmt::format("muc tieu cho o{}", slot + 1),
                          /*fatal=*/false);
    }
    const std::string name = fmt::format("{}_skill{}_{}", prefix, slot + 1, skill.skillId);
    StartFilm(run, name + "_gif", 26, 0.05f);
    // Taken before the touch, so that WaitCastResolved can tell the new cast from earlier ones.
    const int casts = Probe::C(slot);
    co_await CastByTouch(slot, skill.targetMode);
    // The still falls late in the cast: 0.8 seconds after the touch for a cast of 1 second. A
    // short cast of 0.1 would give 0.08, which is raised to 0.15.
    co_await Seconds(std::max(0.15f, 0.8f * skill.castTime));
    co_await run.Shot(name);
    co_await WaitCastResolved(run, slot, 3, casts);
    co_await Seconds(1.6f);
}

Steps FilmSkills(Autopilot& run, std::string prefix, std::vector<Data::ZarnHeroSlot> skills) {
    for (int slot = 0; slot < std::min(Sim::kHeroSlots, Count(skills)); ++slot) {
        // The hero may have fallen while the last skill was filmed; the others are then left out
        // and the battle is still ended properly.
        if (!Stage::HeroNode()) {
            run.L("nhan vat da nga — dung");
            co_return;
        }
        co_await FilmSkill(run, prefix, slot, skills[slot]);
    }
}

/// Films one battle of the hero alone: its walk, its first blow and each of its skills. The log
/// then has the directions and actions that its sprite went through.
Steps VrBattle(Autopilot& run, std::string tag) {
    run.L("NGOAI HINH: {} | {}", Autopilot::S()->heroVisual, Look());
    co_await EnterStronghold(run, 1);
    const Data::Unit hero = BattleHero(run);
    run.L("O CHIEU: {}", JoinEach(hero.zarnSlots, " | ", SkillAndEffect));
    co_await TakeStage(run, {.manual = false, .rest = 0.25f});
    const auto census = std::make_shared<SpriteCensus>();
    // Started before the first film, so that the walk is in the census as well.
    run.Run(TrackDirs(census));

    const std::string name = "vr_" + tag;
    co_await FilmWalk(run, name);
    co_await FilmFirstBlow(run, name);
    co_await ShootAsPlayersSeeIt(run, name);
    co_await FilmSkills(run, name, hero.zarnSlots);

    // Holds what was seen up to this moment, since the battle has not been ended yet.
    run.L("HUONG DA DUNG (ZARN_DirSprite.Dir, 0-7): {} | action da phat: {}",
          fmt::join(census->dirsSeen, ","), fmt::join(census->actsSeen, ","));
    run.L("KET: {} | hero hits {} | casts {}", Probe::HeroStr(), Probe::HeroHits(),
          CastsBySlotStr());
    co_await EndBattle(run, tag);
}

using Line = std::vector<Handle<ZARN_DirSprite>>;

constexpr int kDirections = 8;

/// From one edge of the screen to the other, a little below its middle.
Vec3 PlaceOf(int direction) {
    constexpr float kHeight = 0.4f;
    const Handle<Camera> camera = Camera::Main();
    const Vec3 left = camera->ViewportToWorld({0.08f, kHeight, 0});
    const Vec3 right = camera->ViewportToWorld({0.92f, kHeight, 0});
    // Direction 0 stands at 0.08 of the screen's width and direction 7 at 0.92, so neighbours are
    // 0.12 apart. Dividing by 8 instead of 7 would leave the last place short of the right edge.
    const float share = static_cast<float>(direction) / (kDirections - 1);
    return {Lerp(left.x, right.x, share), left.y, 0};
}

Line MakeLine(Autopilot& run, const std::string& visual) {
    Line line;
    for (int direction = 0; direction < kDirections; ++direction) {
        const Handle<Node> host = Node::Create(fmt::format("~ZARN_DirTest{}", direction));
        host->SetPosition(PlaceOf(direction));
        const Handle<ZARN_DirSprite> sprite = ZARN_DirSprite::Attach(host, visual, 1.1f);
        // The line must have all eight sprites, so a visual that cannot be loaded ends the run.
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
    // Eight sprites that show five frames between them give 5. A low number tells that several
    // directions look the same.
    std::set<int> frames;
    for (const Handle<ZARN_DirSprite>& sprite : line) {
        frames.insert(sprite->CurFrameIndex());
    }
    return frames.size();
}

Steps FilmAction(Autopilot& run, Line line, std::string tag, std::string action) {
    // All sprites of the line have the same visual, so the first answers for the others.
    const bool has = line.front()->Has(action);
    run.L("ACTION {} co asset: {}", action, Format::Bool(has));
    if (!has) {
        co_return;
    }
    for (const Handle<ZARN_DirSprite> sprite : line) {
        sprite->SetLoop(action);
    }
    // Lets the new loop get under way before the directions and frames are read.
    co_await Seconds(0.4f);
    run.L("HUONG {}: {}", action,
          JoinEach(line, ",", [](const auto& sprite) { return std::to_string(sprite->Dir()); }));
    run.L("HINH KHAC NHAU: {} / {}", CountDifferent(line), line.size());
    co_await run.Shot(fmt::format("vr_dirs_{}_{}", tag, action));
    co_await GifFrames(run, fmt::format("vr_dirs_{}_gif_{}", tag, action), 24, 0.05f);
}

/// Lines up eight sprites of that visual in the town, each facing another way, and films them
/// standing, walking and attacking.
Steps VrDirs(Autopilot& run, std::string visual, std::string tag) {
    run.L("VISUAL {}", visual);
    constexpr float kZoom = 2.2f;
    // The controller and the cut get the same zoom, so that the two agree on the view in which the
    // line is measured.
    CameraController::instanse->ZarnSetZoom(kZoom);
    CutTo({.point = Cell(4, 41), .zoom = kZoom});  // the line is measured on the screen
    co_await Autopilot::Settle(1);
    // Lives until the function ends, and so covers every picture of the line.
    const HiddenHud uncovered;
    const Line line = MakeLine(run, visual);
    for (const std::string_view action :
         {SpriteAction::kStand, SpriteAction::kWalk, SpriteAction::kAttack}) {
        co_await FilmAction(run, line, tag, std::string(action));
    }
    for (const Handle<ZARN_DirSprite> sprite : line) {
        // Relies on Attach having put the sprite on a child of the host from MakeLine: the parent
        // is then that host, and takes the sprite with it.
        sprite->GetNode()->Parent()->Destroy();
    }
}

}  // namespace

Steps VrBattle1(Autopilot& run) {
    // VrBattle takes its tag by value, so the text lives on in its own steps after this function
    // has returned.
    return VrBattle(run, "tan_thu");
}

Steps VrBattle2(Autopilot& run) {
    return VrBattle(run, "bo_vang");
}

Steps RoBattle(Autopilot& run) {
    return VrBattle(run, SectTag());
}

Steps RoDirs(Autopilot& run) {
    // The visual is read at the call and not in a later step, so the state must be loaded by then.
    return VrDirs(run, Autopilot::S()->heroVisual, SectTag());
}

Steps VrDirsOfOption(Autopilot& run) {
    constexpr TextOption Visual{"-zarnvisual"};
    // The same switch as SectTag, but with "hero" as its fallback instead of "ro".
    constexpr TextOption Tag{"-zarntag", "hero"};
    return VrDirs(run, Visual.Or(Autopilot::S()->heroVisual), Tag());
}

}  // namespace Orvessa::Keepwright
