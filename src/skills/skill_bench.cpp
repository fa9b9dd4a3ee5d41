/*
 * Runs the skills' effects and hands their quads to a camera. `Play` puts an effect into
 * `running_`, `Update` steps the groups in a fixed order with the quads moving in between, and
 * `PreCull` then emits the quads for one camera. The static functions share a single instance,
 * which `Ensure` makes on demand, while the quads live in `LiveQuads`, outside it.
 */
#include "skills/skill_bench.hpp"

#include <algorithm>
#include <iterator>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/lookup.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/scenery/world_reaction.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {
using namespace Skills;
namespace {

/// The first camera of a frame that draws quads: those on the ground are seen by the 3D camera.
Handle<Camera> FxBuildCam() {
    const Handle<Camera> world = ZARN_World3D::Cam3();
    return LiveQuads::GroundOn() && world->IsActive() ? world : ZARN_World3D::FxCam();
}

std::string Describe(const Fx& quad) {
    const auto number = [](float value, std::string_view pattern) {
        return Format::Number(value, pattern);
    };
    return fmt::format(" | G@{},{} t{}/{} s{} a{} {}", number(quad.p.x, "0.0"),
                       number(quad.p.z, "0.0"), number(quad.t, "0.0"), number(quad.life, "0"),
                       number(quad.s1, "0.0"), number(quad.c.a, "0.00"),
                       quad.alpha ? "alpha" : "add");
}

}  // namespace

namespace Skills {

bool RunningEffects::Effect::Advance(float seconds) {
    // A step sees the span from `t0` to `t`, and can so act once when a moment falls within it.
    seq.t0 = seq.t;
    seq.t += seconds;
    // The caster's mute is long over in later frames, so it is set again around each step. Effects
    // that the step starts read it in their constructor and inherit it.
    const MutedPunch muted(isMuted);
    try {
        const bool goesOn = step(seq);
        for (const auto& move : seq.moves_) {
            move(seq);
        }
        return goesOn;
    } catch (const std::exception& error) {
        Log::Warning("[BENCH] seq loi {}", error.what());
        // A step that throws ends its own effect; the others go on.
        return false;
    }
}

Seq& RunningEffects::Play(const Aim& aim, EffectStep step, TickGroup group) {
    seqs.push_back(std::make_shared<Effect>(aim, std::move(step), group));
    // The effect is held by pointer, so the reference survives growth of `seqs`, but not the end
    // of the effect.
    return seqs.back()->seq;
}

void RunningEffects::Tick(TickGroup group, float seconds) {
    // A step may start effects, or clear them all.
    std::vector<std::shared_ptr<Effect>> due;
    // The copy keeps each effect alive through its own step, even if that clears the list. What a
    // step starts in the same group is not in the copy, and waits a frame.
    std::ranges::copy_if(seqs, std::back_inserter(due),
                         [group](const auto& effect) { return effect->group == group; });
    for (const std::shared_ptr<Effect>& effect : due) {
        // An earlier step of this loop may have cleared this effect, which must then not run.
        if (Includes(seqs, effect) && !effect->Advance(seconds)) {
            std::erase(seqs, effect);
        }
    }
}

void RunningEffects::Clear() {
    std::erase_if(seqs, [](const auto& effect) { return effect->group != TickGroup::Aura; });
}

}  // namespace Skills

bool ZARN_SkillBench::On() {
    return Flag() && ZARN_World3D::Shown();
}

ZARN_SkillBench& ZARN_SkillBench::Ensure() {
    if (!_i) {
        _i = CreatePersistent<ZARN_SkillBench>("~ZARN_SkillBench");
    }
    return *_i;
}

Seq& ZARN_SkillBench::Play(const Aim& aim, EffectStep step, TickGroup group) {
    ++counts.SeqCasts;
    return Ensure().running_.Play(aim, std::move(step), group);
}

void ZARN_SkillBench::OnCreated() {
    Camera::preCull.Connect(this, [this](const Camera& camera) { PreCull(camera); });
    Log::Info("[BENCH] benchmark NM96 BAT");
}

void ZARN_SkillBench::OnDestroyed() {
    LiveQuads::Clear();
}

void ZARN_SkillBench::Update() {
    // World reactions are ticked here too, so they keep the update going while skills have no
    // effects.
    if (!On() && !ZARN_WorldReact::On()) {
        Clear();
        return;
    }
    // While the game stands still, nothing may happen twice.
    if (const float seconds = Time::Delta(); seconds > 0) {
        // Quads move after the palms but before the other groups, so a quad that those add first
        // moves in the next frame.
        running_.Tick(TickGroup::Palm, seconds);
        LiveQuads::Tick(seconds);
        for (const TickGroup group : {TickGroup::Dragon, TickGroup::Stance, TickGroup::Meteor,
                                      TickGroup::Bell, TickGroup::Skill, TickGroup::Aura}) {
            running_.Tick(group, seconds);
        }
        TickWorldReact(seconds);
    }
    // Marks on the ground outlast their blows by far, and the 3D camera sees them anyway.
    if (!running_.IsEmpty() || LiveQuads::AnyAboveGround()) {
        ZARN_World3D::FxWant();
    }
}

void ZARN_SkillBench::PreCull(const Camera& camera) const {
    // This runs for every camera that culls. Letting one through keeps the quads from being
    // emitted, and the frame from being counted, more than once.
    if (FxBuildCam().Get() != &camera) {
        return;
    }
    counts.PeakVerts = std::max(counts.PeakVerts, LiveQuads::Emit(bias_));
    counts.Frames += IsIdle() ? 0 : 1;
}

bool ZARN_SkillBench::IsIdle() const {
    return running_.IsEmpty() && LiveQuads::All().empty();
}

void ZARN_SkillBench::Clear() {
    // Auras survive in `running_`, but their quads go with all the rest.
    LiveQuads::Clear();
    running_.Clear();
}

void ZARN_SkillBench::ClearAll() {
    if (_i) {
        _i->Clear();
    }
}

std::string ZARN_SkillBench::FxSummary() {
    constexpr int kMostDetails = 12;
    const std::vector<Fx>& quads = LiveQuads::All();
    const auto number = [&quads](FK kind) { return std::ranges::count(quads, kind, &Fx::k); };
    std::string summary = fmt::format(
        "fxs {} (ground {}, bill {}, stretch {}) | wrDecals {} | wrObjs {}", quads.size(),
        number(FK::GROUND), number(FK::BILL), number(FK::STRETCH), WrActiveDecals(), WrObjCount());
    int details = 0;
    for (const Fx& quad : quads) {
        // `details` rises only for ground quads, since the left side is tested first; the first
        // twelve of those are described.
        if (quad.k == FK::GROUND && details++ < kMostDetails) {
            summary += Describe(quad);
        }
    }
    return summary;
}

}  // namespace Orvessa::Keepwright
