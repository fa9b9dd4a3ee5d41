/*
 * Two developer aids that play effects in a running battle. ZARN_VfxBattleDev answers the hero's
 * hits with a blade effect and attacks on him with a delayed reflection, and logs frame times and
 * pool peaks in windows of two seconds. ZARN_VfxDemo replays one chosen effect on the building
 * nearest to the hero. Each works through one instance, made on demand by its Ensure, which has to
 * come before `inst` is used.
 */
#include "devtools/vfx_battle_dev.hpp"

#include <algorithm>

#include "combat/presentation/event_presenter.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/playback/pool.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kBlade = "VFX_THIENTRUC_BLADE_01";
constexpr std::string_view kGuard = "VFX_ALAHAN_AURA_01";

std::string GameTime() {
    return Format::Number(Time::Now(), "0.00");
}

/// The id of the effect's profile.
constexpr TextOption PlayedEffect{"-zarnvfxdemo"};

/// The first of those that are equally near.
Handle<Node> NearestBuilding(Vec3 place) {
    Handle<Node> nearest;
    float best = 1e9f;
    for (const Stage::BattlePiece& building : Stage::Buildings()) {
        // Buildings whose node is gone or inactive are no targets, so the result can be empty even
        // when the list is not.
        if (!building.node || !building.node->ActiveInHierarchy()) {
            continue;
        }
        const float distance = glm::distance(building.node->Position(), place);
        if (distance < best) {
            best = distance;
            nearest = building.node;
        }
    }
    return nearest;
}

}  // namespace

void FrameStatistics::AddFrame(float seconds) {
    acc += seconds;
    ++frames;
    worst = std::max(worst, seconds);
    // The pool is sampled once a frame, so a peak that comes and goes between two samples is
    // missed.
    peakP = std::max(peakP, ZARN_VfxPool::Particles());
    peakA = std::max(peakA, ZARN_VfxPool::ActiveCount());
}

std::string FrameStatistics::Describe() const {
    // Needs at least one frame and some time, as both are divisors. 120 frames in 2 seconds give
    // fps=60.0 and avgMs=16.67.
    const auto count = static_cast<float>(frames);
    return fmt::format("fps={} avgMs={} worstMs={} peakParticles={} peakModules={}",
                       Format::Number(count / acc, "0.0"),
                       Format::Number(acc * 1000 / count, "0.00"),
                       Format::Number(worst * 1000, "0.0"), peakP, peakA);
}

void ZARN_VfxBattleDev::OnBattleStart() {
    if (!On()) {
        return;
    }
    // Lets the first skill of each battle put the aura on again.
    auraOn = false;
    // A negative value means that the prewarming has not run yet. The measured time replaces it,
    // so later battles skip the work.
    if (prewarmSec < 0) {
        prewarmSec = ZARN_Vfx::Prewarm();
        Log::Info("[ZARN_VFXDEV] PREWARM {} ms", Format::Number(prewarmSec * 1000, "0"));
    }
    Ensure();
}

void ZARN_VfxBattleDev::Ensure() {
    if (!inst) {
        inst = CreatePersistent<ZARN_VfxBattleDev>("~ZARN_VFX_DEV");
    }
}

// False means that nothing was played, because the aid is off or there is no hero.
bool ZARN_VfxBattleDev::HeroSkill(const HeroHit& hit) {
    const Handle<Node> hero = Stage::HeroNode();
    if (!On() || !hero) {
        return false;
    }
    Ensure();
    const Handle<ZARN_VfxHost> host = ZARN_VfxHost::Of(hero);
    const Handle<ZARN_VfxHost> target = Combat::BuildingHost(hit.target);
    // The exchange sets the flag as it tests it, so the aura is started by the first skill and not
    // again by the next ones.
    if (!std::exchange(auraOn, true)) {
        ZARN_Vfx::Aura(kGuard, host);
    }
    // Without a host for the building, the effect goes to the place of the hit instead of the
    // target's feet.
    ZARN_Vfx::PlaySkill(kBlade, {.caster = host,
                                 .target = target,
                                 .at = target ? target->Feet() : hit.at,
                                 .flight = 0.22f,
                                 .castTime = 0.05f});
    ++plays;
    Log::Info("[ZARN_VFXDEV] chieu slot{} -> {} | muc tieu {} | t={}", hit.slot, kBlade,
              hit.target ? hit.target->Name() : "-", GameTime());
    return true;
}

void ZARN_VfxBattleDev::OnHeroAttacked(Handle<Node> attacker) {
    constexpr float kPause = 1.2f;
    constexpr float kWait = 0.3f;  // until the shot has come
    const Handle<Node> hero = Stage::HeroNode();
    if (!On() || !attacker || !hero || Time::Now() < nextReflect) {
        return;
    }
    // Set before the wait, so further attacks in the pause are dropped, not queued. An attack at
    // 10.0 is reflected at about 10.3, and the next one counts from 11.2.
    nextReflect = Time::Now() + kPause;
    Ensure();
    inst->Run(ReflectLater(ZARN_VfxHost::Of(hero), ZARN_VfxHost::Of(attacker), kWait));
}

Steps ZARN_VfxBattleDev::ReflectLater(Handle<ZARN_VfxHost> defender, Handle<ZARN_VfxHost> attacker,
                                      float wait) {
    co_await Seconds(wait);
    // Either host may have gone during the wait, so both are tested only now.
    if (!defender || !attacker) {
        co_return;
    }
    attacker->isBuilding = true;
    ZARN_Vfx::Reflect(kGuard, defender, attacker);
    ++reflects;
    Log::Info("[ZARN_VFXDEV] phan don (DEV) -> {} t={}", attacker->GetNode()->Name(), GameTime());
}

void ZARN_VfxBattleDev::Update() {
    constexpr float kWindow = 2;
    // Unscaled time keeps the figures true to real frames when the game is slowed or sped up.
    window_.AddFrame(Time::UnscaledDelta());
    if (window_.acc >= kWindow) {
        Log::Info("[ZARN_VFXDEV] PERF {} pooled={} plays={} reflects={}", window_.Describe(),
                  ZARN_VfxPool::Objects(), plays, reflects);
        // Clears the peaks and the worst frame along with the time; plays and reflects are not
        // part of the window and run on.
        window_ = {};
    }
}

void ZARN_VfxDemo::Ensure(Handle<Node> hero) {
    const std::string id = PlayedEffect();
    // Needs an effect id, a hero and the device's test mode together.
    if (id.empty() || !hero || !ZARN_Device::TestMode()) {
        return;
    }
    if (!inst) {
        inst = Node::Create("~ZARN_VfxDemo")->Add<ZARN_VfxDemo>();
    }
    // Set on every call, so an existing instance turns to the new hero.
    inst->hero_ = hero;
    inst->id = id;
}

void ZARN_VfxDemo::Update() {
    constexpr float kPeriod = 3;
    if (!hero_ || !Stage::IsShowing(Stage::View::Battle) || Time::Now() < next) {
        return;
    }
    // Moved on before the search, so without a building the next try also comes three seconds
    // later. While the battle is not showing it stays put, and an effect that is due plays as soon
    // as the view returns.
    next = Time::Now() + kPeriod;
    const Handle<Node> building = NearestBuilding(hero_->Position());
    if (!building) {
        return;
    }
    const Handle<ZARN_VfxHost> target = ZARN_VfxHost::Of(building);
    ZARN_Vfx::PlaySkill(id, {.caster = ZARN_VfxHost::Of(hero_),
                             .target = target,
                             .at = target->Feet(),
                             .flight = -1,
                             .scale = 1.3f,
                             .castTime = 0.3f});
    Log::Info("[ZARN_VFXDEMO] {} -> {}", id, building->Name());
}

}  // namespace Orvessa::Keepwright
