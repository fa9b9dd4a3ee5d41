/*
 * Shows the heroes of a room as 3D figures, each with a ring on the ground. Draw passes through
 * the entities unless the world is switched off or a battlefield is active, and WorldHero serves
 * one of them: it builds a figure if one is wanted, moves the host, takes over the facing and lays
 * the ring. All handles live in the entity itself, so DropFigure can clear them and the next
 * WorldHero starts afresh. In test mode two logs read the result.
 */
#include "realtime/figures/world_heroes.hpp"

#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/flinch.hpp"
#include "launch/device.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/figures/world_acts.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "stage/room.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How much larger than life the heroes are.
constexpr NumberOption Scale{"-zarnmpheroscale", 1.1f};

/// The one sect with a branch that has no model code: its saber's.
constexpr const char* kWithoutCode = "SECT_01";
/// The room does not tell what others wear.
constexpr const char* kBasicClothes = "VYP:a0:h0:w0";

}  // namespace

void MpWorldHeroes::Draw(float /*dt*/) {
    if (!ZARN_MpLab::World || MpBattlefield::BfActive()) {
        return;
    }
    for (auto& [number, entity] : lab.entities.ents) {
        WorldHero(entity);
    }
    // The logs come after the loop: LogPlaces reads each entity's ring without a check, and
    // PlaceRing has made it by then.
    LogFacing();
    LogPlaces();
}

void MpWorldHeroes::WorldHero(Ent& entity) {
    constexpr float kPushFade = 9.0f;  // a second
    if (WantsFigure(entity)) {
        NewFigure(entity);
    }
    // The push shrinks by a factor that depends on time alone, not on the frame rate: after 0.1 s,
    // e^-0.9 leaves about 41% of it.
    entity.kb *= std::exp(-kPushFade * Time::UnscaledDelta());
    if (entity.host) {
        // Only the host gets the push. `vis` stays as it is, and the ring with it.
        entity.host->SetPosition(lab.scene.P2(entity.vis + entity.kb));
    }
    if (entity.c3) {
        // The figure decides the facing: its target yaw turns the forward direction, which is then
        // flattened and brought back from view to room directions. Without a figure, `look` keeps
        // its last value.
        const Vec3 ahead = Euler(0, entity.c3->Rig().motion.YawTarget(), 0) * kForward;
        entity.look = lab.scene.FromView({ahead.x, ahead.z});
    }
    PlaceRing(entity);
    if (entity.ent == lab.link.myEnt) {
        Stage::room.ownFigure = entity.c3;
    }
}

/// For another sect, and for a hero who stands up again.
bool MpWorldHeroes::WantsFigure(const Ent& entity) {
    // A hero who is down keeps the figure he has, even if his sect changes; the new one waits
    // until he stands.
    return !entity.IsDown() && !entity.sect.empty() &&
           (entity.c3dead || entity.c3code != entity.sect);
}

/// The host is new, too: the old one goes with all that the last figure has left there.
void MpWorldHeroes::NewFigure(Ent& entity) const {
    Destroy(entity.host);
    entity.host = Node::Create("~mp_hero_" + std::to_string(entity.ent));
    entity.host->SetPosition(lab.scene.P2(entity.vis));
    // Both are noted before the attempt to attach, so a figure that could not be made is not tried
    // again every frame.
    entity.c3dead = false;
    entity.c3code = entity.sect;
    entity.c3 = {};
    if (entity.noCode) {
        entity.c3 = entity.ent == lab.link.myEnt
                        ? ZARN_Char3D::Attach(entity.host, {}, Scale())
                        : ZARN_Char3D::AttachRemote(entity.host, {}, Scale(), kWithoutCode,
                                                    kBasicClothes, /*route=*/"");
    }
    // Also the second try for a hero without code, if the attachment above gave nothing.
    if (!entity.c3) {
        entity.c3 = ZARN_Char3D::AttachCode(entity.host, Scale(), entity.sect);
    }
}

void MpWorldHeroes::DropFigure(Ent& entity) const {
    Destroy(entity.host);
    Destroy(entity.ringW);
    entity.host = {};
    entity.ringW = {};
    entity.c3 = {};
    // An empty code differs from every sect that WantsFigure accepts, so the next WorldHero builds
    // anew once the hero stands.
    entity.c3code.clear();
    entity.kb = {};
}

void MpWorldHeroes::PlaceRing(Ent& entity) const {
    constexpr Color kOwnRing{0.3f, 0.85f, 0.4f};
    constexpr float kWidth = 1.3f;
    if (!entity.ringW) {
        // The color is chosen only when the ring is made. The ring hangs on the scene's root, not
        // on the host, so it outlives a change of figure and has to be laid anew at each call.
        const Color color = entity.ent == lab.link.myEnt     ? kOwnRing
                            : entity.team == lab.link.myTeam ? MpKit::kAllyRing
                                                             : MpKit::kFoeRing;
        entity.ringW = MpKit::GlowDisc(
            lab.scene.root,
            {.name = "teamRing" + std::to_string(entity.ent), .width = kWidth, .color = color});
    }
    MpKit::LayDisc(lab.scene, entity.ringW, entity.vis, kWidth / 2);
    entity.ringW->SetActive(!entity.IsDown());
}

/// How the own hero's figure turns and walks, beside the way that the room moves it.
void MpWorldHeroes::LogFacing() const {
    constexpr int kFramesBetweenLogs = 20;
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    if (!ZARN_Device::TestMode() || Time::FrameCount() % kFramesBetweenLogs != 0 ||
        own == nullptr || !own->c3) {
        return;
    }
    const Vec3 step = own->vis - own->lastVis;
    const bool moves = step != Vec3(0.0f);
    const HeroMotion& motion = own->c3->Rig().motion;
    // `d2` is the speed: a step of 0.1 within 0.02 s gives 5.00. The lower bound on the time
    // avoids a division by zero.
    Log::Info("[MPFACE] yaw {:.0f} moveYaw {} d2 {:.2f} loco {:.2f}", motion.yaw,
              moves ? fmt::format("{:.0f}", HeadingOf(step)) : "-",
              glm::length(step) / std::max(Time::UnscaledDelta(), 0.001f), motion.LocoMps);
}

void MpWorldHeroes::LogPlaces() const {
    constexpr int kFramesBetweenLogs = 150;
    const Handle<Camera> main = Camera::Main();
    const Handle<Camera> cam3 = ZARN_World3D::Cam3();
    if (!ZARN_Device::TestMode() || Time::FrameCount() % kFramesBetweenLogs != 0 || !main ||
        !cam3) {
        return;
    }
    for (const auto& [number, entity] : lab.entities.ents) {
        const Vec3 place = lab.scene.P2(entity.vis);
        std::string figure = "null";
        if (entity.c3) {
            const HeroMotion& motion = entity.c3->Rig().motion;
            figure =
                fmt::format("{} yaw {:.0f} loco {:.2f}", entity.c3code, motion.yaw, motion.LocoMps);
        }
        Log::Info("[MPW] ent {} vis {} host2D {} scrHero {} scrRing {} flinch {} sigSkip {} c3 {}",
                  number, Format::Vector(entity.vis), Format::Vector(place),
                  Format::Vector(main->WorldToScreen(place)),
                  Format::Vector(cam3->WorldToScreen(entity.ringW->Position())), Flinch::Flinches,
                  MpWorldActs::SigSkipped, figure);
    }
}

}  // namespace Orvessa::Keepwright
