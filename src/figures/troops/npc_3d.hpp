// The 3D figure of a troop, siege vehicle, guard or bandit. See docs/figures.md.
#pragma once

#include <filesystem>
#include <memory>

#include "figures/troops/troop_library.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

class TroopMotion;

/// Sits on a unit's node in the 2D view and takes the place of its sprite, which plays on unseen.
/// The model stands in the 3D world when there is one; otherwise it is filmed backstage.
class ZARN_Npc3D : public Component, public TroopLibrary {
public:
    /// Empty when figures are off or the unit has none; its sprite then stays.
    static Handle<ZARN_Npc3D> Attach(Handle<Node> host, Handle<ZARN_DirSprite> driver,
                                     Data::UnitID id, float scaleMul = 1);
    /// Puts a figure of that kind on the node. Without a driver it walks and idles, but never
    /// attacks.
    static Handle<ZARN_Npc3D> AttachKind(Handle<Node> host, Handle<ZARN_DirSprite> driver,
                                         const std::string& kind, float scaleMul = 1);
    /// A copy that falls where the figure stands, and is gone soon after or when the battle
    /// closes. If the unit's node is to stay, also `Hide` the figure.
    static Handle<ZARN_Npc3D> SpawnCorpse(Handle<ZARN_Npc3D> from);

    /// The living figures, oldest first, without corpses.
    static const std::vector<Handle<ZARN_Npc3D>>& All();
    /// The node has a figure, and that moves.
    static bool MovingOf(Handle<Node> node);
    /// The mean speed of all figures while they moved, for the log.
    static std::string SpeedReport();

    /// Figures that are built while it is set get their low-detail meshes.
    static inline bool ForceLod1 = false;

    ZARN_Npc3D(std::string figureKind, float scaleMul, Handle<ZARN_DirSprite> spriteDriver);
    ~ZARN_Npc3D() override;

    /// The unit was damaged.
    void Hit();
    /// A vehicle fires; given a point of the 2D view, it also turns to that.
    void VehicleFire();
    void VehicleFire(Vec3 target);
    /// For good.
    void Hide() { SetEnabled(false); }

    bool Moving() const;
    bool IsVehicle() const { return IsVeh(kind); }
    bool InWorld() const;
    /// Where its model stands.
    Vec3 WorldPos() const;
    /// World units of the 2D view for each of its metres.
    float M() const { return worldPerMetre_; }
    const std::vector<Handle<Renderer>>& BodyRenderers() const;
    const TroopMotion& Motion() const;

    /// Freezes it for good at a moment of its idle clip.
    void PoseForSnapshot(float seconds, float yawDeg);
    /// Writes a PNG of at most `res` pixels square, cropped to the figure.
    bool SaveSnapshot(const std::filesystem::path& path, int res);

    const std::string kind;
    const float mul;  ///< its scale
    const Handle<ZARN_DirSprite> driver;
    int side = 0;      ///< for callers: 1 is the player's, 2 the enemy's
    float Freeze = 1;  ///< the pace of its idling and actions; frost lowers it

private:
    struct Parts;

    void OnEnabled() override { Show(true); }
    void OnDisabled() override { Show(false); }
    void OnDestroyed() override;
    void LateUpdate() override;

    void Build(float yaw, bool isCorpse);
    void GoWorld();
    void Show(bool shown);
    void Tick();
    void Draw();
    void RunSharedDuties() const;
    void LogFire(Vec2 direction) const;
    void LogAtlasCell() const;
    void LogFailure(const std::exception& failure) const;

    std::unique_ptr<Parts> parts_;
    float worldPerMetre_ = 1;
    int sortingLayer_ = 0;  ///< without a driver's to follow
    bool builtLod1_ = false;
    bool frozen_ = false;
};

}  // namespace Orvessa::Keepwright
