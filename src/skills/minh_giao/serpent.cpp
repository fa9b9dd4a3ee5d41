// A jade serpent breaks out of the ground, swallows the target for a moment, and sinks back.
#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/minh_giao/minh_giao.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/on_target.hpp"
#include "skills/toolkit/prop.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How the serpent stands in one frame.
struct SerpentPose {
    // Where the model's root goes, which is neither its head nor its mouth.
    Vec3 at{0};
    // In degrees, about the axis to its side. PoseAt runs it from -38 when reared to 40 at the end
    // of sinking.
    float pitch = 0;
    // A share of JawAngle(), counted from how the model holds its jaw. At the default 48, 0.75
    // turns it 36 degrees towards shut, 0 leaves it as modelled, and -0.15 opens it 7.2 degrees
    // further.
    float jaw = 0;  ///< 1 is shut
    float sway = 0;
    float dissolved = 0;
};

/// The jade serpent's model. Without that it does nothing.
class SerpentBody {
public:
    SerpentBody() = default;
    SerpentBody(Seq& fx, float size);

    /// It faces `ahead`, even if its model looks the other way.
    void Stand(const SerpentPose& pose, Vec3 ahead);

private:
    void Pose(const SerpentPose& pose, Vec3 ahead) const;
    void FaceAhead(const SerpentPose& pose, Vec3 ahead);
    std::optional<Vec3> MiddleOfJaw() const;

    /// A joint, and how its model holds it.
    struct Joint {
        explicit operator bool() const { return static_cast<bool>(node); }

        Handle<Node> node{};
        Quat rest{};
    };

    SkA model_;
    // Either joint stays empty when the tree has no node of that name. Pose then nods the whole
    // root instead of the head, or leaves the jaw alone.
    Joint head_;
    Joint jaw_;
    // Set at the first try, even if that finds no middle of the jaw, so the measuring happens once
    // per body.
    bool aimed = false;  ///< which way it looks is known
    bool looksBack_ = false;
};

/// By how many degrees its jaw shuts.
constexpr NumberOption JawAngle{"-zarnsnakeclose", 48};

// Keeps the joints' rotations before anything poses them, since Pose builds each frame on these
// and not on the last frame. If several nodes match a name, the last one in the tree wins.
SerpentBody::SerpentBody(Seq& fx, float size) : model_(MakeSk(fx, "MG_SERPENT")) {
    if (!model_) {
        return;
    }
    model_.Set("_GlowCol", {0.55f, 1.9f, 0.75f});
    model_.Set("_Glow", 0.3f);
    model_.Set("_Rim", {0.5f, 1, 0.65f, 0.9f});
    model_.Set("_Dust", 0.7f);  // or its neck would end in a clean cut
    model_.GetNode()->SetLocalScale(size);
    for (const Handle<Node>& node : model_.GetNode()->Tree()) {
        if (node->Name() == "HEAD") {
            head_ = {node, node->LocalRotation()};
        } else if (node->Name().starts_with("SERP_JAW")) {
            jaw_ = {node, node->LocalRotation()};
        }
    }
}

// Poses first and measures after, because FaceAhead needs the jaw where this frame puts it. A
// model without a jaw joint is never measured and keeps looking the way it was built.
void SerpentBody::Stand(const SerpentPose& pose, Vec3 ahead) {
    if (!model_) {
        return;
    }
    Pose(pose, ahead);
    if (!aimed && jaw_) {
        aimed = true;
        FaceAhead(pose, ahead);
    }
}

// It is const because it moves the nodes behind the handles and changes no member. FaceAhead
// relies on that to run it a second time in one frame.
void SerpentBody::Pose(const SerpentPose& pose, Vec3 ahead) const {
    const Handle<Node> root = model_.GetNode();
    const Quat sway = Euler(0, pose.sway, 0);
    model_.Set("_Dis", pose.dissolved);
    root->SetPosition(pose.at);
    root->SetRotation(sway * LookRotation(looksBack_ ? -ahead : ahead));
    // The nod below is multiplied onto the head's present rotation. Without this reset it would
    // add up from frame to frame.
    if (head_) {
        head_.node->SetLocalRotation(head_.rest);
    }
    // The neck stays upright where it can: only so does its lower end stay in the ground.
    const Handle<Node> nods = head_ ? head_.node : root;
    // The axis comes from `ahead` and the sway, not from the model, so a positive pitch tips it
    // forward whichever way the model itself looks.
    nods->SetRotation(AngleAxis(pose.pitch, sway * Cross(kUp, ahead)) * nods->Rotation());
    if (jaw_) {
        jaw_.node->SetLocalRotation(jaw_.rest * Euler(-pose.jaw * JawAngle(), 0, 0));
    }
}

void SerpentBody::FaceAhead(const SerpentPose& pose, Vec3 ahead) {
    const auto mouthAhead = [&] {
        const std::optional<Vec3> jaw = MiddleOfJaw();
        return jaw ? std::optional(Dot(Flat(*jaw - pose.at), ahead)) : std::nullopt;
    };
    std::optional<float> mouth = mouthAhead();
    if (mouth && *mouth < 0) {
        looksBack_ = true;
        Pose(pose, ahead);
        mouth = mouthAhead();
    }
    Log::Info("[BENCH] MG202 MANG huong mom={}", mouth ? Format::Number(*mouth, "0.00") : "?");
}

/// Of what the jaw moves; nothing when that is nothing.
std::optional<Vec3> SerpentBody::MiddleOfJaw() const {
    if (const Handle<Renderer> own = jaw_.node->Get<Renderer>()) {
        return own->WorldBounds().center;
    }
    for (const auto& skin : model_.GetNode()->GetAllInTree<SkinnedMeshRenderer>()) {
        for (const auto& [bone, box] : skin->mesh->BoneBounds()) {
            if (skin->bones.at(bone) == jaw_.node) {
                return TransformPoint(jaw_.node->WorldMatrix(), box.center);
            }
        }
    }
    return std::nullopt;
}

/// The serpent, and not the fire dragon.
constexpr OnUnlessZero WantsSerpent{"-zarnmgsnake"};
constexpr NumberOption SerpentSize{"-zarnsnakesize", 1.9f};
/// When it bites.
constexpr NumberOption BiteAt{"-zarnsnakebite", 0.9f};
/// The target vanishes into its mouth.
constexpr OnUnlessZero Swallows{"-zarnsnakehide"};

// Seconds since the start, when it is fully up and when it is reared back. They must stay in this
// order, as PoseAt tests them one after the other.
constexpr float kRisen = 0.45f;
constexpr float kReared = 0.72f;
// Seconds from the bite until the target is let go. PoseAt lifts the serpent for just as long, so
// a change here moves both.
constexpr float kHolds = 0.6f;

bool HasSerpent() {
    return WantsSerpent() && HasSk("MG_SERPENT");
}

// Works out the pose from the time alone, in five stretches: rise, rear, strike, hold, sink. Each
// stretch starts from the place and pitch in which the one before ends, for example pitch -15 to
// -38, to 32, to 5, to 40, so a change to one end has to be made in its neighbour too.
SerpentPose PoseAt(const Seq& fx, Vec3 split, float bite, float size) {
    const Vec3 ahead = fx.aim.dir;
    const Vec3 mouth = fx.aim.g - ahead * (0.32f * size) + kUp * 0.55f;
    const Vec3 risen = split + kUp * (0.95f * size);
    const Vec3 reared = split - ahead * 0.3f + kUp * (1.15f * size);
    const auto eased = [&fx](float from, float to) {
        return Easing::Smooth(InverseLerp(from, to, fx.t));
    };
    if (fx.t < kRisen) {
        const float share = eased(0, kRisen);
        return {Lerp(split - kUp * (0.9f * size), risen, share), -15, 0.75f - 0.2f * share, 0};
    }
    if (fx.t < kReared) {
        const float share = eased(kRisen, kReared);
        return {Lerp(risen, reared, share), -15 - 23 * share, 0.55f - 0.7f * share,
                3 * std::sin(30 * fx.t)};
    }
    // Squaring the share makes the strike gather speed: with a bite at 0.9 it is halfway in time
    // at 0.81 but has gone only a quarter of the way. A bite set at 0.72 or sooner skips this
    // stretch, so InverseLerp is not given an empty range.
    if (fx.t < bite) {
        const float share = InverseLerp(kReared, bite, fx.t);
        return {Lerp(reared, mouth, share * share), -38 + 70 * share * share, -0.15f, 0};
    }
    // The jaw shuts within 0.07 seconds while the shaking dies down from 11 degrees to 5.5.
    if (fx.t < bite + kHolds) {
        const float share = (fx.t - bite) / kHolds;
        return {mouth + kUp * (0.5f * Easing::Smooth(share)), 32 - 27 * share,
                Clamp01((fx.t - bite) / 0.07f), 11 * std::sin(26 * fx.t) * (1 - 0.5f * share)};
    }
    // It sinks for 0.6 seconds and starts to dissolve at a share of 0.4, fully gone at 1. The
    // clamp holds that last pose until the effect ends.
    const float share = Clamp01((fx.t - bite - kHolds) / 0.6f);
    return {Lerp(mouth + kUp * 0.5f, split - kUp * (1.6f * size), share * share), 5 + 35 * share, 1,
            0, Clamp01((share - 0.4f) / 0.6f)};
}

struct Serpent {
    SerpentBody body{};
    HiddenTarget swallowed{};

    // Runs once a frame. BreakOut has to come before Stand in the first frame, since until then
    // the body has no model and Stand does nothing.
    bool operator()(Seq& fx) {
        if (!HasSerpent()) {
            return MgLongThon(fx);
        }
        const float bite = BiteAt();
        const Vec3 split = fx.aim.g - fx.aim.dir * 0.9f;
        fx.BiasAt(Lerp(split, fx.aim.g, 0.5f));
        if (fx.First()) {
            ++ZARN_SkillBench::counts.MgCasts;  // it counts among both
            BreakOut(fx, split);
        }
        const SerpentPose pose = PoseAt(fx, split, bite, SerpentSize());
        body.Stand(pose, fx.aim.dir);
        if (fx.t < bite && fx.Every(0.06f)) {
            Breathe(fx, pose.at);
        }
        if (fx.Every(0.5f, {.from = 0.3f, .to = bite})) {
            fx.Sound("mg_snake_hiss", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
        }
        // Stands before the release below, so that if one long frame passes both times the target
        // is taken first and let go after. The other way round it would stay taken until the
        // effect ends.
        if (fx.Once(bite)) {
            Bite(fx);
        }
        if (fx.Once(bite + kHolds)) {
            swallowed = {};
        }
        if (fx.Every(0.09f, {.from = bite, .to = bite + 1.4f})) {
            Smoulder(fx);
        }
        // The sinking is over at bite + 1.2 and the smouldering at bite + 1.4, so this outlasts
        // both: 2.4 seconds with the default bite.
        return fx.t < bite + 1.5f;
    }

private:
    void BreakOut(Seq& fx, Vec3 split) {
        fx.Sound("mg_ground_split", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
        body = SerpentBody(fx, SerpentSize());
        MgBurst(fx, split, 0.9f, 0.7f);
        fx.Kick(fx.aim.dir, 5, 0.18f);
        Crack(fx, split, {.size = Metres(0.55f, 0.62f), .life = 2.4f});
        for (int i = 0; i < 6; ++i) {
            fx.Bill(kSmokeFilm.Film(), {.at = split + InBall() * 0.4f + kUp * 0.2f,
                                        .life = 1.1f,
                                        .size = {0.15f, 0.42f},
                                        .color = {0.45f, 0.42f, 0.35f, 0.5f},
                                        .v = Compass(60.0f * i) * 0.9f + kUp * 0.4f});
        }
    }

    // What it gets as `mouth` is the pose's place, so the mist gathers round the root.
    static void Breathe(Seq& fx, Vec3 mouth) {
        fx.Bill(M_MIST, {.at = mouth + InBall() * 0.35f,
                         .life = 0.9f,
                         .size = {0.12f, 0.3f},
                         .color = MIASMA.WithAlpha(0.3f),
                         .alpha = true,
                         .fin = 0.15f,
                         .v = kUp * 0.3f});
    }

    void Bite(Seq& fx) {
        Log::Info("[BENCH] MG202 MANG NUOT t={} frame={}", Format::Number(fx.t, "0.00"),
                  Time::FrameCount());
        MgBurst(fx, fx.aim.g, 0.8f, 0.9f);
        fx.Kick(fx.aim.dir, 9, 0.24f);
        fx.Impact(DOC, SIGNATURE, fx.aim.g, 1, "MG202");
        fx.Sound("mg_snake_bite");
        fx.Sound("mg_hammer_slam", {.volume = 0.6f, .delay = 0.02f});
        // With the option off, `swallowed` stays empty and the later release changes nothing.
        if (Swallows()) {
            swallowed = HiddenTarget(fx.aim.cast.target);
        }
    }
};

}  // namespace

EffectStep MgDocMang() {
    return Serpent{};
}

}  // namespace Orvessa::Keepwright::Skills
