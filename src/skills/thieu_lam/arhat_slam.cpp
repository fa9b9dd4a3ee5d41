/*
 * Brings down a giant figure on a target: it plays one leap from an animation clip, strikes the
 * ground, then glows out and dissolves. Avatar wraps the model and its clip, and ArhatSlam decides
 * in its first step where the model must stand so that the clip itself carries the hips to the
 * landing point. After that the root does not move; each step only poses the clip and sets the
 * light. Clip time is effect time multiplied by a speed option, and most moments are given in clip
 * time. A demo component can replay the effect at intervals during a battle.
 */
#include "skills/thieu_lam/arhat_slam.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/component.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/audio/music.hpp"
#include "services/audio/sfx.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/skill_bench.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"
#include "skills/toolkit/on_target.hpp"
#include "skills/toolkit/prop.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_end.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- The figure

/// A golden being with bones, which plays one clip.
class Avatar {
public:
    /// Without its model it does nothing.
    static Avatar Make(Seq& fx, const std::string& name);

    // False when the model could not be had. Place, Look and HipsAt use the figure unasked, so
    // this is checked before them.
    explicit operator bool() const { return static_cast<bool>(figure_); }

    /// Poses it at a time of its clip; held to the clip's ends.
    void Sample(float seconds);
    /// On its feet, and so many metres tall.
    void Place(Vec3 feet, float size, const Quat& rotation) const;

    struct Shine {
        float fade = 0;
        float glow = 0.35f;
        float dissolved = 0;
    };
    void Look(const Shine& shine) const;

    /// Of the model, as its clip begins.
    float Height() const { return h; }
    /// Where the hips are at a time of the clip, in the model's own space. It stays posed there.
    Vec3 HipsAt(float seconds);

private:
    SkA figure_;
    Ref<AnimationClip> clip;  ///< null for a model without any
    float h = 1;
};

// Measures from the lowest to the highest point of all parts, hidden ones too. A figure without
// parts yields the least height, which keeps the later divisions by it away from zero.
float HeightOf(Handle<Node> figure) {
    constexpr float kLeast = 0.01f;
    float low = std::numeric_limits<float>::max();
    float high = std::numeric_limits<float>::lowest();
    for (const Handle<Renderer>& part : figure->GetAllInTree<Renderer>(Inactive::Include)) {
        low = std::min(low, part->WorldBounds().Min().y);
        high = std::max(high, part->WorldBounds().Max().y);
    }
    return std::max(high - low, kLeast);
}

/// The last slam, or else whatever comes first.
Ref<AnimationClip> SlamAmong(const std::vector<Ref<AnimationClip>>& clips) {
    const auto isSlam = [](const Ref<AnimationClip>& clip) {
        return Strings::Contains(Unicode::ToUpper(clip->Name()), "SLAM");
    };
    // Searched from the back, so that the last match wins.
    const auto slam = std::find_if(clips.rbegin(), clips.rend(), isSlam);
    return slam != clips.rend() ? *slam : clips.empty() ? nullptr : clips.front();
}

/// A rig may put its own name before that of the bone.
Handle<Node> FindHips(Handle<Node> figure) {
    const std::vector<Handle<Node>> nodes = figure->Tree();
    const auto hips = std::ranges::find_if(nodes, [](const Handle<Node>& node) {
        return Unicode::ToLower(node->Name()).ends_with("hips");
    });
    return hips != nodes.end() ? *hips : Handle<Node>();
}

std::string Describe(const Ref<AnimationClip>& clip) {
    return clip ? fmt::format("{} {}s", clip->Name(), Format::Number(clip->length, "0.00"))
                : "KHONG CO";
}

Avatar Avatar::Make(Seq& fx, const std::string& name) {
    Avatar avatar;
    avatar.figure_ = MakeSk(fx, name);
    if (avatar) {
        avatar.clip = SlamAmong(avatar.figure_.Clips());
        // The height is measured in the first pose of the clip, so the figure is posed before
        // HeightOf, and still has its own scale then.
        avatar.Sample(0);
        avatar.h = HeightOf(avatar.figure_.GetNode());
        avatar.figure_.Set("_GlowCol", {1.5f, 1.05f, 0.45f});
        avatar.figure_.Set("_Rim", {1, 0.82f, 0.42f, 0.9f});
        avatar.Look({});
        Log::Info("[TLWOW] pháp tướng có xương {} clip {} cao goc {}", name, Describe(avatar.clip),
                  Format::Number(avatar.h, "0.00"));
    } else {
        Log::Warning("[TLWOW] thieu pháp tướng có xương {}", name);
    }
    return avatar;
}

void Avatar::Sample(float seconds) {
    if (clip) {
        figure_.Sample(clip, std::max(seconds, 0.0f));
    }
}

void Avatar::Place(Vec3 feet, float size, const Quat& rotation) const {
    // A model 1.8 high that should stand 4.2 m tall is scaled by 2.33.
    figure_.GetNode()->SetLocalPose(feet, rotation, Vec3(size / h));
}

void Avatar::Look(const Shine& shine) const {
    figure_.Fade(shine.fade);
    figure_.Set("_Glow", shine.glow);
    figure_.Set("_Dis", shine.dissolved);
}

Vec3 Avatar::HipsAt(float seconds) {
    const Handle<Node> root = figure_.GetNode();
    // With the root at the origin, unturned and unscaled, the position of the hips can be read as
    // one in the model's own space. This undoes any earlier Place, so ArhatSlam asks for the hips
    // before it first places the figure.
    root->SetLocalPose(Vec3(0), Quat(), Vec3(1));
    Sample(seconds);
    const Handle<Node> hips = FindHips(root);
    // Without hips it pretends to travel 1 m a second forwards, so that SetOut still finds a
    // direction for the leap.
    return hips ? hips->Position() : kForward * seconds;
}

// ---- Its leap

/// The arhat's height, in metres.
constexpr NumberOption ArhatSize{"-zarntlslamsize", 4.2f};
/// How fast its clip runs.
constexpr NumberOption Speed{"-zarntlslamspd", 1.15f};
constexpr NumberOption CraterSeconds{"-zarntlcraterlife", 20};

/// When it lands, in the time of its clip.
constexpr float kLands = 1.7f;

struct ArhatSlam {
    Avatar arhat{};
    Vec3 landing{0};
    Vec3 root{0};
    Quat facing{};

    bool operator()(Seq& fx) {
        if (fx.First()) {
            Begin(fx);
        }
        // Checked in each step: without a model, Begin leaves the arhat empty and the effect ends
        // at once.
        if (!arhat) {
            return false;
        }
        fx.BiasAt(landing);
        const float speed = ClipSpeed();
        const float time = speed * fx.t;
        arhat.Place(root, Size(), facing);
        arhat.Sample(time);
        Light(fx.t, time);
        // Once counts in effect time, so the landing is converted from clip time: 1.7 at a speed
        // of 1.15 is 1.48 s. The effect ends at 3.2 of the clip, or 2.78 s.
        if (fx.Once(kLands / speed)) {
            Land(fx);
        }
        return time < kLands + 1.5f;
    }

private:
    static float Size() { return ArhatSize() * TlK(); }
    /// One that stands still or runs backwards would never end.
    static float ClipSpeed() { return Speed() > 0 ? Speed() : Speed.usual; }

    void Begin(Seq& fx) {
        landing = WithinReach(fx.aim);
        fx.Sound("sl_hanglong", {.priority = ZarnPrio::PlayerAction});
        Log::Info("[TLWOW] arhat SLAM v3 (co xuong) frame {}", Time::FrameCount());
        arhat = Avatar::Make(fx, "TL_ARHAT_SLAM");
        if (arhat) {
            SetOut(fx.aim);
        }
    }

    static Vec3 WithinReach(const Aim& aim) {
        constexpr float kFarthest = 4.5f;
        // A target 6 m away is not reached; the arhat lands 4.5 m along the aim instead.
        const bool isFar = Distance(aim.from, aim.g) > kFarthest;
        return Gd(isFar ? aim.from + aim.dir * kFarthest : aim.g, 0);
    }

    /// Stands it where its leap ends with the hips over the target.
    void SetOut(const Aim& aim) {
        constexpr float kTooNear = 0.2f;
        const Vec3 start = Gd(arhat.HipsAt(0), 0);
        const Vec3 end = Gd(arhat.HipsAt(kLands), 0);
        const bool isOnTop = Distance(aim.from, aim.g) < kTooNear;
        // With the target almost underfoot the aim gives no good direction, so the leap goes away
        // from the camera.
        const Vec3 way = isOnTop ? -Flat(ZARN_World3D::TowardCam()) : aim.dir;
        // Read from the right: first the clip's own heading is turned to forward, then forward is
        // turned to the wanted way.
        facing = LookRotation(way) * glm::inverse(LookRotation(Flat(end - start)));
        const float scale = Size() / arhat.Height();
        // Steps back from the landing by the turned and scaled travel of the hips. If they end 2
        // units ahead at a scale of 2.33, the root stands 4.67 m short. The scale must match the
        // one in Avatar::Place, or the hips would miss the point.
        root = landing - facing * end * scale;
        Log::Info("[TLWOW] slam v3: quang bay {} m, cao {} m",
                  Format::Number(Distance(start, end) * scale, "0.00"), Size());
    }

    void Light(float age, float time) const {
        // The glow climbs from 0.35 to 0.95 between 1.1 and 1.7 of the clip, jumps to 2.55 on
        // landing, and is back at 0.35 after another 0.4.
        const float glowBefore = 0.35f + 0.6f * Clamp01((time - 1.1f) / 0.6f);
        const float glowAfter = 0.35f + 2.2f * Clamp01(1 - (time - kLands) / 0.4f);
        // Fades in over 0.2 s of effect time. In clip time it dissolves from 2.3 and fades out
        // from 2.6, both done by 3.1, so nothing is left to vanish abruptly at 3.2.
        arhat.Look({.fade = Clamp01(age / 0.2f) * Clamp01(1 - 2 * (time - kLands - 0.9f)),
                    .glow = time < kLands ? glowBefore : glowAfter,
                    .dissolved = Clamp01((time - kLands - 0.6f) / 0.8f)});
    }

    void Land(Seq& fx) const {
        ZARN_MusicDuck::Duck(1.6f, 0.3f);
        ZARN_HitStop::Do(0.1f);
        fx.Kick(-kUp, 16, 0.45f);
        fx.Flash({1, 0.88f, 0.6f}, 0.18f);
        fx.Impact(KIM, SIGNATURE, landing, 1.4f, "TLWSLAM3");
        Crater(landing, 0.75f * Size(), CraterSeconds());
        GroundFlash(fx, landing, 0.5f, {0.5f, 1.4f}, {1, 0.75f, 0.35f, 0.7f});
        fx.Bill(TD_STAR, {.at = landing + kUp * 0.6f,
                          .life = 0.3f,
                          .size = {0.4f, 0.9f},
                          .color = {1, 0.92f, 0.7f},
                          .fin = 0.03f});
        BlowDust(fx, {.middle = landing, .life = {1.4f, 2.2f}, .size = {0.35f, 1.1f}});
        AmbientSound::OneShot("elem_tho_01", 0.8f);
    }
};

// ---- The demo

/// The seconds between its arhats; 0 for none.
constexpr NumberOption Period{"-zarntlslamdemo"};

/// The nearest other unit on the field, or a point beside the hero.
Vec3 TargetOf(Vec3 hero) {
    // The hero is told from the others by distance alone: a unit within 0.1 m of him is passed
    // over.
    constexpr float kItself = 0.1f;
    std::optional<Vec3> nearest;
    for (const Stage::BattlePiece& unit : Stage::Units()) {
        if (!unit.node || !unit.node->ActiveInHierarchy()) {
            continue;
        }
        const Vec3 at = unit.node->Position();
        const float distance = Distance(at, hero);
        if (distance > kItself && (!nearest || distance < Distance(*nearest, hero))) {
            nearest = at;
        }
    }
    return nearest.value_or(hero + Vec3(1.2f, 0.4f, 0));
}

/// Lets an arhat come down now and then, for one battle.
class SlamDemo : public Component {
    void Update() override {
        if (const Handle<Node> hero = Stage::HeroNode()) {
            SlamDemoTick(hero);
        }
    }

    void SlamDemoTick(Handle<Node> hero) {
        constexpr float kFirst = 6;
        // Negative means not yet set. The first arhat is timed from the first update that finds a
        // hero.
        if (slamDemoT < 0) {
            slamDemoT = Time::Now() + kFirst;
        }
        if (Time::Now() < slamDemoT) {
            return;
        }
        // Set before the aim is tried, so a turn that cannot be used waits a whole period instead
        // of trying again in each frame.
        slamDemoT = Time::Now() + Period();
        const auto aim = Aim::Of(
            {.hero = hero->Get<ZARN_Char3D>(), .to2 = TargetOf(hero->Position()), .target = {}});
        if (aim && TlWowOn() && ZARN_SkillBench::On()) {
            ++ZARN_SkillBench::counts.TlWowCasts;
            DrawBackFrom(aim->cast);
            ZARN_SkillBench::Play(*aim, TlwArhatSlam3());
        }
    }

    float slamDemoT = -1;  ///< when the next one comes, in game time
};

}  // namespace

EffectStep TlwArhatSlam3() {
    return ArhatSlam{};
}

void InstallSlamDemo() {
    Stage::battleShown.Connect([] {
        // Read whenever a battle is shown, so each battle gets its own demo, and none while the
        // period is 0.
        if (Period() > 0) {
            Stage::EndWithFight(Node::Create("~ZARN_SlamDemo"))->Add<SlamDemo>();
        }
    });
}

}  // namespace Orvessa::Keepwright::Skills
