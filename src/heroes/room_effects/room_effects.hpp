// What a skill lights inside the hero's room, so that it is filmed together with the body.
#pragma once

#include "engine/render/light.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// A speck of qi that flows from one room point to another.
struct QiMote {
    Vec3 from{0};
    Vec3 to{0};
    float life = 0;
    float size = 0;
    Color color = kWhite;
};

/// The default is no light.
struct SkillLight {
    Vec3 roomPos{0};
    Color color = kBlack;
    float intensity = 0;
    float range = 1;
};

/// The skill light, qi and sparks of one hero. It shares its sparks, dust and flash with
/// `LegacyFx`. Without a room it does nothing.
class RoomEffects {
public:
    explicit RoomEffects(HeroRig& rig) : rig_(rig) {}

    void EmitQiRoom(const QiMote& mote);
    void SetSkillLight(const SkillLight& light);
    /// Sparks and a flash on the blade, as fixed skill 0, 1 or 2 lands.
    void ContactSkill(int skill);

    /// Sparks and dust alive now.
    int RoomParticles() const;

private:
    /// Makes them whatever `HeroSwitches::FxMode` says. False without a room.
    bool SetupFxForce();

    HeroRig& rig_;
    Handle<Light> skillLight_;
};

}  // namespace Orvessa::Keepwright
