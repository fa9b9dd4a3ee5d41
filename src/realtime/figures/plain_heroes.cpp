/*
 * Keeps one light figure for an entity and passes on to it what happens in the room. Outside World
 * mode a figure is made as soon as its entity is named; otherwise ShowPlain has to be called for
 * it. Hits and acts only set the figure going, and Draw moves it every frame.
 */
#include "realtime/figures/plain_heroes.hpp"

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "realtime/mp_lab.hpp"

namespace Orvessa::Keepwright {

void MpPlainHeroes::Named(Ent& entity) {
    if (!ZARN_MpLab::World) {
        ShowPlain(entity);
    }
}

void MpPlainHeroes::ShowPlain(const Ent& entity) {
    const auto known = figures_.find(entity.ent);
    const bool fits = known != figures_.end() && known->second.sect == entity.sect &&
                      known->second.hero.IsAlive();
    // The old figure goes first, because try_emplace would leave an existing entry as it is and
    // the new sect would never show.
    if (!fits) {
        figures_.erase(entity.ent);
        figures_.try_emplace(entity.ent, lab.scene.root, entity.sect);
    }
}

void MpPlainHeroes::Happened(const RoomEvent& event, int /*serverMs*/) {
    const auto victim = figures_.find(event.target);
    if (event.kind == MpCodes::EV_HIT && event.a > 0 && victim != figures_.end()) {
        victim->second.hero.Flash();
    }
}

void MpPlainHeroes::Acted(const MpAct& act) {
    const auto figure = figures_.find(act.ent);
    const Ent* actor = lab.entities.Find(act.ent);
    if (figure == figures_.end() || actor == nullptr) {
        return;
    }
    if (act.fired == ZarnMpCore::Fired::kDash) {
        figure->second.hero.Dash(act.way);
    } else {
        // All figures share one clips_, so plain attacks alternate across heroes: if two strike in
        // turn, one gets ATTACK and the other ATTACK2.
        figure->second.hero.Act(act.fired, act.way, clips_.ClipFor(act.fired, actor->skills));
    }
}

void MpPlainHeroes::Draw(float dt) {
    constexpr int kFramesBetweenLogs = 150;
    constexpr float kShortestFrame = 0.0001f;
    const bool describes = ZARN_Device::TestMode() && Time::FrameCount() % kFramesBetweenLogs == 0;
    for (auto& [number, figure] : figures_) {
        // Takes for granted that the entity of each figure is still there, which is why Left
        // removes the figure.
        const Ent& entity = lab.entities.ents.at(number);
        figure.hero.Update(
            {.at = lab.scene.WP(entity.vis),
             .speed = glm::distance(entity.vis, entity.lastVis) / std::max(dt, kShortestFrame),
             .dead = entity.IsDown(),
             .ally = entity.team == lab.link.myTeam,
             .dt = dt});
        if (describes) {
            Log::Info("[MPHERO] {} {}", number, figure.hero.Diag());
        }
    }
}

}  // namespace Orvessa::Keepwright
