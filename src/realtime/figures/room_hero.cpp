/*
 * Builds and moves the light figure of a room hero, and passes events of the room on to such
 * figures. Act, Dash and Flash only set timers, a heading and a clip. Update then works these out
 * each frame into a place, a turn, a lean and the weights of three clips: idle, walk and action.
 * MpActClips picks the name of the clip, and MpPlainHeroes joins events, entities and figures.
 */
#include "realtime/figures/room_hero.hpp"

#include <fmt/format.h>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/math/directions.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "heroes/figure/hero_models.hpp"
#include "launch/device.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "sim/rooms/mp_core.hpp"
#include "sprites/look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using ZarnMpCore::Fired::IsSkill;
using ZarnMpCore::Fired::kAttack;
using ZarnMpCore::Fired::SlotOf;

// The values are the inputs' numbers in the mixer, and kInputs, being last, is their count.
enum MixerInput { kIdle, kWalk, kAction, kInputs };

/// An unknown sect's hero is a villager.
std::string PathFor(const std::string& sectCode) {
    return HeroModels::SectHas(sectCode) ? HeroModels::SectPath(sectCode, "LOW")
                                         : "ZARN_3D/CIV/CIV_MALE";
}

// The map is sorted by name, so the alphabetically first clip that fits wins. Null when none does.
Ref<AnimationClip> FirstWhere(const std::map<std::string, Ref<AnimationClip>>& clips,
                              bool (*fits)(const std::string&)) {
    const auto found =
        std::ranges::find_if(clips, [fits](const auto& entry) { return fits(entry.first); });
    return found != clips.end() ? found->second : nullptr;
}

}  // namespace

// ---- Making it

MpHero::MpHero(Handle<Node> root, const std::string& sectCode)
    : go(Node::Create("hero_" + sectCode, root)),
      model(PlainModel::Load(go, {PathFor(sectCode), sectCode, /*isCoarse=*/true})) {
    // Without a body no mixer is made. Act and Pose check for that, so such a figure still moves
    // and turns.
    if (!model.bodyR.empty()) {
        BuildGraph(sectCode);
    }
    // Has to come before the ring is made, since the ring hangs under the same node but belongs to
    // another layer.
    go->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
    ring = MpKit::GlowDisc(go, {.name = "teamRing", .width = 1.25f, .at = kUp * 0.04f});
    ring->SetLayer(ZARN_World3D::Layer3D());
}

void MpHero::BuildGraph(const std::string& sectCode) {
    Ref<AnimationClip> idle = FirstWhere(model.clips, [](const std::string& name) {
        return name.ends_with("IDLE") && !Strings::Contains(name, "NMH");
    });
    // A shared idle clip for the sect takes precedence over the model's own.
    if (const Ref<AnimationClip> shared = HeroClips::MpIdleOverride(sectCode)) {
        idle = shared;
    }
    mix = std::make_shared<BlendMixer>(kInputs);
    pIdle = mix->ConnectClip(kIdle, idle);
    pWalk = mix->ConnectClip(kWalk, FirstWhere(model.clips, [](const std::string& name) {
                                 return name.ends_with("RUN") || name.ends_with("WALK");
                             }));
    mix->Solo(kIdle);
    graph = AnimationGraph(model.node, mix);
    // Evaluated once here, so that the figure stands in its idle pose before the first Update.
    graph.Evaluate();
}

// ---- What it is told to do

void MpHero::Face(Vec3 direction) {
    constexpr float kLeast = 0.1f;
    // A direction too short to mean anything leaves the heading as it was.
    if (Length(direction) > kLeast) {
        yaw = HeadingOf(direction);
    }
}

Ref<AnimationClip> MpHero::ClipFor(int fired, const std::string& name) const {
    // From the most to the least fitting: a skill whose own clip is lacking falls back to ATTACK2,
    // and then to ATTACK. Null if the model has none of them.
    for (const std::string& wanted :
         {name, std::string(fired == kAttack ? "ATTACK" : "ATTACK2"), std::string("ATTACK")}) {
        if (const auto found = model.clips.find(wanted); found != model.clips.end()) {
            return found->second;
        }
    }
    return nullptr;
}

void MpHero::Act(int fired, Vec3 direction, const std::string& clipName) {
    constexpr float kLongestAttack = 0.62f;
    // Starting at zero also keeps Turn from overriding the given direction during the first 0.3
    // seconds, even if the hero is walking.
    actT = 0.0f;
    Face(direction);
    const Ref<AnimationClip> clip = ClipFor(fired, clipName);
    if (!clip || !mix) {
        return;
    }
    // Each clip gets one player, made at its first use and kept for later acts. There is a single
    // action input, so a new act replaces the one before.
    Ref<ClipPlayer>& player = actPl[clip];
    player = player ? player : std::make_shared<ClipPlayer>(clip);
    pAct = player;
    mix->Connect(kAction, player);
    // Pose spreads the whole clip over this time, so the bounds change its pace and cut nothing
    // off. An attack clip of 1.24 seconds runs twice as fast to end at 0.62, and a skill clip of
    // 0.3 seconds runs at half speed to last 0.6.
    actLen = fired == kAttack ? std::min(clip->length, kLongestAttack)
                              : Clamp(clip->length, 0.6f, 1.15f);
}

void MpHero::Dash(Vec3 direction) {
    constexpr float kDashSeconds = 0.28f;
    constexpr float kNoAction = 99.0f;  // seconds ago
    dashT = kDashSeconds;
    // Far beyond the longest action of 1.15 seconds, so a dash ends a running action at once.
    actT = kNoAction;
    Face(direction);
}

void MpHero::Flash() {
    constexpr float kFlashSeconds = 0.15f;
    // A further hit during a flash starts the time again and does not add to it.
    flashT = kFlashSeconds;
}

// ---- Each frame

void MpHero::Update(const Moment& moment) {
    constexpr Color kHitTint{1.6f, 0.75f, 0.7f};
    // Read before the node moves, because Turn needs the step between the two places.
    const Vec3 before = go->Position();
    go->SetPosition(moment.at);
    ColourRing(moment.ally);
    // A dead hero skips the timers, so a flash or a dash that was running stands still until he is
    // up again.
    if (moment.dead) {
        LieDown();
        return;
    }
    Turn(moment, Level(moment.at - before));
    AdvanceTimers(moment);
    if (model.body) {
        model.body->SetColor("_Tint", flashT > 0.0f ? kHitTint : kWhite);
    }
    // Comes after the timers, whose new values set the clips' times and weights.
    Pose(moment.speed);
    // Undoes the lift and tilt of LieDown once the hero is up again. Being set after the pose,
    // place and rotation also win over anything the clips wrote to this node.
    model.node->SetLocalPosition(Vec3(0.0f));
    model.node->SetLocalRotation(Euler(lean, yaw, 0));
}

Vec2 MpHero::Look() const {
    // Only the heading counts here; the lean of a dash is left out.
    const Vec3 ahead = Euler(0, yaw, 0) * kForward;
    return {ahead.x, ahead.z};
}

void MpHero::ColourRing(bool ally) {
    if (ringAlly != ally) {
        ringAlly = ally;
        MpKit::VColor(ring, ally ? MpKit::kAllyRing : MpKit::kFoeRing);
    }
}

void MpHero::LieDown() {
    // The heading is kept, so he lies along the way he last faced.
    model.node->SetLocalRotation(Euler(-80, yaw, 0));
    model.node->SetLocalPosition(kUp * 0.25f);
}

void MpHero::Turn(const Moment& moment, Vec3 moved) {
    constexpr float kTurnSpeed = 900.0f;  // degrees a second
    constexpr float kLeastSpeed = 0.3f;
    constexpr float kAfterAction = 0.3f;
    // A hero turns to where he walks, but not in a dash nor just after an act, when the direction
    // given there holds. The step has to be long enough to yield a heading.
    const bool mayTurn = moment.speed > kLeastSpeed && actT > kAfterAction && dashT <= 0.0f &&
                         Length(moved) > 0.001f;
    if (mayTurn) {
        const float toward = HeadingOf(moved);
        // At 900 degrees a second a frame of 0.02 seconds turns him by 18 at most, so a half turn
        // takes ten such frames.
        yaw = MoveTowardsAngle(yaw, toward, kTurnSpeed * moment.dt);
    }
}

void MpHero::AdvanceTimers(const Moment& moment) {
    constexpr float kFastestWalk = 3.96f;  // metres a second
    constexpr float kFullWalk = 1.2f;
    constexpr float kDashLean = 22.0f;  // degrees
    const float dt = moment.dt;
    dashT = std::max(dashT - dt, 0.0f);
    flashT = std::max(flashT - dt, 0.0f);
    t += dt;
    actT += dt;

    // In a dash the legs rest, however fast the hero moves. Otherwise the speed is capped, so that
    // a sudden correction of his place does not set the legs racing.
    const float speed = dashT > 0.0f ? 0.0f : std::min(moment.speed, kFastestWalk);
    // The weight of the walk nears its goal gradually: 0.6 metres a second aims at 0.5, and 1.2 or
    // more at 1.
    speedSm += ClosingShare(14, dt) * (Clamp01(speed / kFullWalk) - speedSm);
    // The phase grows with the way covered, which keeps the feet in step with the ground: 2 metres
    // a second for 0.05 seconds at a stride of 1 metre adds 0.1. The lower bound guards against a
    // stride of zero.
    walkPhase = Repeat(walkPhase + speed * dt / std::max(model.strideM, 0.2f), 1.0f);
    lean += ClosingShare(18, dt) * ((dashT > 0.0f ? kDashLean : 0.0f) - lean);
}

void MpHero::Pose(float speed) {
    constexpr float kWalksOff = 0.6f;  // metres a second, which cut an action short
    constexpr float kLeastAction = 0.32f;
    if (!mix) {
        return;
    }
    // The first 0.32 seconds of an action show even on a walking hero; after that, walking takes
    // over.
    const bool isCut = speed > kWalksOff && actT > kLeastAction;
    const bool acts = pAct && actT < actLen && !isCut;
    if (pIdle) {
        // The idle clip runs on the figure's own clock, and the lower bound keeps a clip of no
        // length from wrapping at zero.
        pIdle->time = Repeat(t, std::max(pIdle->Clip()->length, 0.1f));
    }
    if (pWalk) {
        pWalk->time = walkPhase * pWalk->Clip()->length;
    }
    if (acts) {
        pAct->time = actT / actLen * pAct->Clip()->length;
    }
    // The three weights add up to 1. An action takes all of it; otherwise walk and idle share it,
    // such as 0.3 and 0.7. Without a walk clip the idle gets the whole.
    const float walk = acts || !pWalk ? 0.0f : speedSm;
    mix->SetWeight(kAction, acts ? 1.0f : 0.0f);
    mix->SetWeight(kWalk, walk);
    mix->SetWeight(kIdle, acts ? 0.0f : 1.0f - walk);
    // Times and weights are set even when the pose is skipped, so the next evaluation shows the
    // current state and not an old one.
    if (WantsPose()) {
        graph.Evaluate();
    }
}

/// One that nobody sees is posed now and then only, and not all of them in the same frame.
bool MpHero::WantsPose() const {
    constexpr InstanceId kFrames = 8;
    const auto isSeen = [](const auto& skin) { return skin->Enabled() && skin->IsVisible(); };
    // The node's number shifts the turn: a hidden figure with number 3 is posed in frames 5, 13,
    // 21 and so on.
    return std::ranges::any_of(model.bodyR, isSeen) ||
           (static_cast<InstanceId>(Time::FrameCount()) + go.Id()) % kFrames == 0;
}

std::string MpHero::Diag() const {
    std::string text = fmt::format("cao {:.3f} |", model.node->WorldScale().y);
    for (const Handle<SkinnedMeshRenderer>& skin : model.bodyR) {
        if (skin->Enabled() && skin->mesh) {
            text += fmt::format(" {} dinh={} hien={}", skin->mesh->Name(),
                                skin->mesh->VertexCount(), skin->IsVisible() ? "True" : "False");
        }
    }
    return text;
}

// ---- The clips' names

std::string MpActClips::ClipFor(int fired, std::span<const std::string> skills) {
    constexpr std::string_view kPrefix = "SKILL_";
    if (!IsSkill(fired)) {
        // The count moves on only for acts that are no skills, so a skill in between does not
        // upset the alternation.
        return atkAlt++ % 2 == 0 ? "ATTACK" : "ATTACK2";
    }
    const int slot = SlotOf(fired);
    // A slot beyond the end of the list counts as one without a name.
    const std::string_view id = slot < Count(skills) ? std::string_view(skills[slot]) : "";
    if (id.empty()) {
        return "ATTACK2";
    }
    // Both SKILL_FIRE and FIRE become SK_FIRE. Whether the model has such a clip is settled later,
    // in MpHero::ClipFor.
    return "SK_" + std::string(id.starts_with(kPrefix) ? id.substr(kPrefix.size()) : id);
}

// ---- The heroes who have such figures

void MpPlainHeroes::Named(Ent& entity) {
    if (!ZARN_MpLab::World) {
        ShowPlain(entity);
    }
}

void MpPlainHeroes::ShowPlain(const Ent& entity) {
    const auto known = figures_.find(entity.ent);
    // A figure is kept only while its sect is still the entity's and its hero is alive; otherwise
    // a new one replaces it.
    const bool fits = known != figures_.end() && known->second.sect == entity.sect &&
                      known->second.hero.IsAlive();
    if (!fits) {
        figures_.erase(entity.ent);
        figures_.try_emplace(entity.ent, lab.scene.root, entity.sect);
    }
}

void MpPlainHeroes::Happened(const RoomEvent& event, int /*serverMs*/) {
    const auto victim = figures_.find(event.target);
    // A hit that took nothing causes no flash.
    if (event.kind == MpCodes::EV_HIT && event.a > 0 && victim != figures_.end()) {
        victim->second.hero.Flash();
    }
}

void MpPlainHeroes::Acted(const MpAct& act) {
    const auto figure = figures_.find(act.ent);
    const Ent* actor = lab.entities.Find(act.ent);
    // Either may be lacking: the figure if none is shown for this hero, the entity if he has left.
    if (figure == figures_.end() || actor == nullptr) {
        return;
    }
    if (act.fired == ZarnMpCore::Fired::kDash) {
        figure->second.hero.Dash(act.way);
    } else {
        figure->second.hero.Act(act.fired, act.way, clips_.ClipFor(act.fired, actor->skills));
    }
}

void MpPlainHeroes::Draw(float dt) {
    constexpr int kFramesBetweenLogs = 150;
    constexpr float kShortestFrame = 0.0001f;
    const bool describes = ZARN_Device::TestMode() && Time::FrameCount() % kFramesBetweenLogs == 0;
    for (auto& [number, figure] : figures_) {
        Ent& entity = lab.entities.ents.at(number);
        figure.hero.Update(
            {.at = lab.scene.WP(entity.vis),
             .speed = glm::distance(entity.vis, entity.lastVis) / std::max(dt, kShortestFrame),
             .dead = entity.IsDown(),
             .ally = entity.team == lab.link.myTeam,
             .dt = dt});
        // Read after Update, which may have turned the figure in this very frame.
        entity.look = figure.hero.Look();
        if (describes) {
            Log::Info("[MPHERO] {} {}", number, figure.hero.Diag());
        }
    }
}

}  // namespace Orvessa::Keepwright
