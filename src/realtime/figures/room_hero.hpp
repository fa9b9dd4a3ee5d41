// A light 3D figure of a hero, for rooms where the full ones would be too much.
#pragma once

#include <optional>

#include "engine/animation/animation_graph.hpp"
#include "heroes/figure/plain_model.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// The figure does as it is told: its owner moves it in every frame, and starts its attacks. Its
/// nodes go with this object.
class MpHero {
public:
    /// Stands in the space of `root`. Without a code it is a villager.
    MpHero(Handle<Node> root, const std::string& sectCode);
    ~MpHero() { Destroy(go); }
    MpHero(const MpHero&) = delete;

    /// False once its nodes have gone with `root`. Then it must not be used any more.
    bool IsAlive() const { return static_cast<bool>(go); }

    /// Plays a clip toward a direction, which may be zero. `fired` is a `ZarnMpCore::Fired`.
    void Act(int fired, Vec3 direction, const std::string& clipName);
    void Dash(Vec3 direction);
    /// Lights up, as whoever is hit.
    void Flash();

    struct Moment {
        Vec3 at{0.0f};  ///< in the world
        float speed = 0.0f;
        bool dead = false;
        bool ally = false;  ///< of the player
        float dt = 0.0f;
    };
    void Update(const Moment& moment);
    /// Where it faces, along the room's x and z.
    Vec2 Look() const;

    /// The figure's scale and what shows of it, for developers.
    std::string Diag() const;

private:
    void BuildGraph(const std::string& sectCode);
    Ref<AnimationClip> ClipFor(int fired, const std::string& name) const;

    void Face(Vec3 direction);
    void ColourRing(bool ally);
    void LieDown();
    void Turn(const Moment& moment, Vec3 moved);
    void AdvanceTimers(const Moment& moment);
    void Pose(float speed);
    bool WantsPose() const;

    Handle<Node> go;
    Handle<Node> ring;
    PlainModel model;

    AnimationGraph graph;
    Ref<BlendMixer> mix;
    Ref<ClipPlayer> pIdle;
    Ref<ClipPlayer> pWalk;
    Ref<ClipPlayer> pAct;
    std::map<Ref<AnimationClip>, Ref<ClipPlayer>> actPl;  ///< those made so far

    // Seconds.
    float t = 0.0f;
    float actT = 99.0f;  ///< since the action began
    float actLen = 0.6f;
    float flashT = 0.0f;  ///< left of a flash, and of a dash
    float dashT = 0.0f;

    float speedSm = 0.0f;    ///< how much of a walk shows, 0..1
    float walkPhase = 0.0f;  ///< in strides
    float yaw = 90.0f;       ///< 0 is +z, and 90 is +x
    float lean = 0.0f;
    std::optional<bool> ringAlly;  ///< the side that its ring is coloured for
};

/// Names the clips of such figures. Attacks take turns between two.
class MpActClips {
public:
    std::string ClipFor(int fired, std::span<const std::string> skills);

private:
    int atkAlt = 0;
};

/// Heroes as light figures: those of the open arena, and the distant ones of a battle.
class MpPlainHeroes : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Makes its figure when it has none that fits.
    void ShowPlain(const Ent& entity);
    void HidePlain(int ent) { figures_.erase(ent); }
    bool ShowsPlain(int ent) const { return figures_.contains(ent); }
    /// Of a figure that shows, for developers.
    std::string Diag(int ent) const { return figures_.at(ent).hero.Diag(); }

private:
    void Named(Ent& entity) override;
    void Left(Ent& entity) override { HidePlain(entity.ent); }
    void Happened(const RoomEvent& event, int serverMs) override;
    void Acted(const MpAct& act) override;
    void Draw(float dt) override;

    struct Figure {
        Figure(Handle<Node> root, const std::string& code) : sect(code), hero(root, code) {}

        std::string sect;  ///< that it was made for
        MpHero hero;
    };
    std::map<int, Figure> figures_;  ///< by entity
    MpActClips clips_;
};

}  // namespace Orvessa::Keepwright
