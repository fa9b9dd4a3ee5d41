/*
 * Flies a boulder or bolt from its engine to its target. Launch creates the node and plays the
 * sounds; from then on Update turns the simulation's frame count into a share of the flight, which
 * Draw turns into place, picture and sorting order. At the full share, Land shows the impact,
 * raises the tallies of ZARN_Siege and destroys the node. ClearAll ends shots early.
 */
#include "battle/presentation/siege_shot.hpp"

#include "battle/presentation/siege.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "data/constants.hpp"
#include "effects/flat/frame_fx.hpp"
#include "effects/shots/proj_fx.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "services/audio/sfx.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFramesPerSecond = 16;
constexpr float kLookAhead = 0.02f;  ///< of the flight, to tell its direction
constexpr int kOrderBias = 120;
constexpr float kImpactGrowth = 1.4f;
constexpr float kLongFlight = 0.6f;  ///< seconds; a boulder that flies longer is heard on its way

void PlaySounds(const SiegeFlight& shot) {
    if (shot.owner == Data::UnitID::siegeballista) {
        ZARN_Sfx::At2D("sg_ballista", shot.from, ZarnPrio::ImportantImpact, 0.8f, shot.wait);
        return;
    }
    ZARN_Sfx::At2D("sg_catapult_launch", shot.from, ZarnPrio::ImportantImpact, 0.9f, shot.wait);
    if (shot.travel > kLongFlight) {
        ZARN_Sfx::At2D("sg_boulder_fly", (shot.from + shot.to) / 2.0f, ZarnPrio::Distant, 0.35f,
                       shot.wait + 0.1f);
    }
}

}  // namespace

Vec3 SiegeFlight::At(float share) const {
    // Adds a parabola to the straight line: nothing at either end, the full height halfway. With a
    // height of 1.2, a share of 0.25 adds 0.9.
    return Lerp(from, to, share) + kUp * (4 * height * share * (1 - share));
}

void ZARN_SiegeShot::Launch(const SiegeFlight& flight) {
    if (const Ref<FrameSet> frames = ZARN_TempArt::Load(flight.fx, "fly")) {
        last = Node::Create("~ZARN_SiegeShot_" + flight.fx)->Add<ZARN_SiegeShot>(flight, frames);
        PlaySounds(flight);
    }
}

// These shots do not pass through Land, so they show no impact and are not counted as one.
void ZARN_SiegeShot::ClearAll() {
    for (const Handle<Node> shot : FindAll<ZARN_SiegeShot>()) {
        shot->SetActive(false);
        shot->Destroy();
    }
}

ZARN_SiegeShot::ZARN_SiegeShot(const SiegeFlight& flight, Ref<FrameSet> frames)
    : SiegeFlight(flight),
      fly(std::move(frames)),
      startFrame(ZARN_Siege::SimFrame()),
      lastFrame(startFrame),
      frameChangedAt(Time::Now()) {}

void ZARN_SiegeShot::OnCreated() {
    const float size = ZARN_TempArt::WorldPerPx() * FrameSet::kPixelsPerUnit * scaleMul;
    GetNode()->SetPosition(from);
    GetNode()->SetLocalScale({size, size, 1});
    sr = GetNode()->Add<SpriteRenderer>();
    if (fly->additive) {
        sr->SetMaterial(ZARN_TempArt::Additive());
    }
    sr->SetEnabled(false);
}

float ZARN_SiegeShot::SimElapsed() {
    const int frame = ZARN_Siege::SimFrame();
    if (frame < 0 || startFrame < 0) {
        return t;
    }
    if (std::exchange(lastFrame, frame) != frame) {
        frameChangedAt = Time::Now();
    }
    // Smooths the steps between frames, but holds after one whole frame if the simulation stands
    // still. With frames of 0.05 s, three frames since launch and 0.02 s into the current one give
    // 0.17 s.
    const float within = Clamp01((Time::Now() - frameChangedAt) / Data::battleFrameRate);
    return Data::battleFrameRate * (within + static_cast<float>(frame - startFrame));
}

void ZARN_SiegeShot::Update() {
    t += Time::Delta();
    const float seconds = SimElapsed() - wait;
    if (seconds < 0) {
        return;
    }
    if (!std::exchange(started, true)) {
        sr->SetEnabled(true);
        live = ZARN_ProjFx::Attach(GetNode(), owner, sr);
    }
    // With a wait of 0.1 and a travel of 0.8, an elapsed time of 0.5 s gives a share of 0.5.
    const float share = Clamp01(seconds / std::max(travel, 0.01f));
    Draw(seconds, share);
    if (share >= 1) {
        Land();
    }
}

void ZARN_SiegeShot::Draw(float seconds, float share) {
    const Vec3 point = At(share);
    const Vec3 heading = At(std::min(share + kLookAhead, 1.0f)) - point;
    GetNode()->SetPosition(point);
    const int direction = std::max(ZARN_TempArt::DirN(heading, fly->dirs), 0);
    // Loops through the pictures of one direction: after 0.5 s number 8 is due, which with 6 to a
    // direction is number 2.
    const int frame = ToInt(seconds * kFramesPerSecond) % std::max(fly->fpd, 1);
    if (const int index = direction * fly->fpd + frame; InRange(index, fly->frames)) {
        sr->sprite = fly->frames[index];
    }
    // The lower height counts, so that a high arc does not sort the shot as if it were beyond its
    // target.
    sr->sortingOrder = ZARN_TempArt::Order(std::min(point.y, to.y), kOrderBias);
    if (live) {
        live->Tick(heading, sr->sortingOrder);
    }
}

void ZARN_SiegeShot::Land() {
    if (live) {
        live->Detach(to);
    } else {
        // Stands in for the live effect's own ending. A bolt, at scale 1.6, gets an impact of
        // 2.24.
        ZARN_Fx::Play(fx, "impact", {.at = to, .scale = scaleMul * kImpactGrowth});
    }
    ++ZARN_Siege::impacts;
    ++ZARN_Siege::impactsOf[owner];
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_SIEGE] NO tai {} | sim f={} t={}", Format::Vector(to, "0.00"),
                  ZARN_Siege::SimFrame(), Format::Number(Time::Now(), "0.00"));
    }
    GetNode()->Destroy();
}

}  // namespace Orvessa::Keepwright
