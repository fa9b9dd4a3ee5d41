/*
 * Reads a list of particle effects from a launch option, places them on the hero, around the hero
 * or at the nearest building, and keeps them playing. The constructor parses and starts
 * everything; after that Tick must be called once a frame to restart what has ended. Each effect
 * is kept as a function that can play it again, together with the node of its current run.
 */
#include "autopilot/scenarios/recordings/particle_show.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "base/building/building.hpp"
#include "core/golden_angle.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "skills/particles/particle_files.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOption Effects{"-zarnefk"};
constexpr float kChestHeight = 0.9f;  ///< metres

/// World units of the 2D view for each metre of the hero.
float ModelScale() {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    return figure ? figure->Rig().M : 1;
}

Vec3 Feet() {
    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
    return figure ? HeroAnchors(figure->Rig()).EfkFeetWorld() : Vec3(0);
}

// Takes over the camera's rotation so that the effect faces the viewer. The handle is null when
// nothing could be played, which Tick treats like an effect that has ended.
Handle<Node> PlayTowardsViewer(const std::string& effect, Vec3 at) {
    constexpr float kScale = 0.85f;
    const Handle<Camera> camera = Camera::Main();
    const auto player =
        ZARN_EfkLab::Play(effect, {.at = at,
                                   .rotation = camera ? camera->GetNode()->Rotation() : Quat(),
                                   .scale = Vec3(kScale * ModelScale())});
    return player ? player->GetNode() : Handle<Node>();
}

struct Entry {
    std::string kind;
    std::string effect = "GOLD";
    int count = 1;
};

/// A count that is no number ends the run.
Entry Read(Autopilot& run, const std::string& text) {
    const std::vector<std::string> parts = Strings::Split(text, ':');
    Entry entry{.kind = parts[0]};
    if (parts.size() > 1) {
        entry.effect = parts[1];
    }
    if (parts.size() > 2) {
        const std::optional<int> count = Parse::Int(parts[2]);
        if (!count) {
            run.Abort("SAI: {} = {}", Effects.word, text);
        }
        entry.count = *count;
    }
    return entry;
}

}  // namespace

// An entry of an unknown kind places nothing, yet IsEmpty still says false, as it looks only at
// the option's text.
ParticleShow::ParticleShow(Autopilot& run) : entries_(Effects()) {
    for (const std::string& text : Strings::Split(entries_, ',')) {
        const Entry entry = Read(run, text);
        if (entry.kind == "hero") {
            PlaceOnHero(entry.effect);
        } else if (entry.kind == "map") {
            PlaceAround(entry.effect, entry.count);
        } else if (entry.kind == "target") {
            PlaceOnTarget(entry.effect);
        }
    }
}

void ParticleShow::Tick() {
    for (Shown& shown : efkRefresh_) {
        if (shown.effect) {
            continue;
        }
        // The time to play again is fixed in the first frame that finds the effect gone, and later
        // frames keep it. Gone at 10.0 with a pause of 1.6, it returns at 11.6; with a pause of 0
        // it returns in the same frame.
        shown.againAt = shown.againAt.value_or(Time::Now() + shown.pause);
        if (Time::Now() >= *shown.againAt) {
            shown.effect = shown.play();
            // Cleared even if the play gave nothing, so a failed try waits a full pause before the
            // next.
            shown.againAt.reset();
        }
    }
    efkMaxInst_ = std::max(efkMaxInst_, ZARN_EfkLab::Instances());
}

// Plays at once and stores the function for later, so whatever it captures must be held by value.
void ParticleShow::Keep(std::function<Handle<Node>()> play, float pause) {
    const Handle<Node> effect = play();
    efkRefresh_.push_back(
        {.play = std::move(play), .pause = pause, .effect = effect, .againAt = {}});
}

void ParticleShow::PlaceOnHero(const std::string& effect) {
    constexpr float kHaloScale = 1.4548078f;
    constexpr float kPause = 1.6f;
    if (ZARN_Char3D::Hero()) {
        Keep(
            [effect]() -> Handle<Node> {
                // The figure is looked up anew for each play, since it may have gone since the
                // effect was placed.
                const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();
                return figure ? HeroAnchors(figure->Rig()).EfkHeroHalo(effect, kHaloScale)
                              : nullptr;
            },
            kPause);
    }
}

void ParticleShow::PlaceAround(const std::string& effect, int count) {
    if (!ZARN_Char3D::Hero()) {
        return;
    }
    const float scale = ModelScale();
    for (int copy = 0; copy < count; ++copy) {
        // Each copy turns by the golden angle and moves outwards with the square root of its
        // index, which spreads the copies evenly. Copy 0 sits at the centre, copy 1 at 1.75 and
        // copy 4 at 0.55 * 2 + 1.2 = 2.3 times the model scale. The height is flattened to 0.6 of
        // the width.
        const float angle = kGoldenAngle * static_cast<float>(copy);
        const float radius =
            copy == 0 ? 0 : scale * (0.55f * std::sqrt(static_cast<float>(copy)) + 1.2f);
        const Vec3 at = Feet() + Vec3(std::cos(angle) * radius,
                                      kChestHeight * scale + 0.6f * std::sin(angle) * radius, -1);
        // The place is fixed here, so the copies stay behind when the hero walks away.
        Keep([effect, at] { return PlayTowardsViewer(effect, at); });
    }
}

void ParticleShow::PlaceOnTarget(const std::string& effect) {
    Keep([effect, at = ZARN_EfkTargetPos()] { return PlayTowardsViewer(effect, at); });
}

Vec3 ZARN_EfkTargetPos() {
    constexpr float kNearest = 0.1f;
    Vec3 at{0};
    float best = INFINITY;
    for (const Handle<Building>& building : FindAll<Building>()) {
        const Vec3 place = building->GetNode()->Position();
        const float distance = glm::distance(place, Feet());
        // Buildings within 0.1 of the hero's feet do not count. Without a hero or a suitable
        // building the base stays at the origin, and only the raised chest height and the step of
        // -1 in depth are added.
        if (ZARN_Char3D::Hero() && distance > kNearest && distance < best) {
            best = distance;
            at = place;
        }
    }
    return at + Vec3(0, kChestHeight * ModelScale(), -1);
}

}  // namespace Orvessa::Keepwright
