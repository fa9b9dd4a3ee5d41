// Plays the attacks and skills of a room on the full figures of its heroes.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpWorldActs : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Without a target, the act is aimed at whatever it would strike. An actor who is his own
    /// target helps himself.
    void WorldAct(const Ent& actor, int fired, const Ent* target);

    static inline int SigSkipped = 0;  ///< effects left out, since too many others played

private:
    void Acted(const MpAct& act) override;

    bool StrikesMarkedOther(int fired, const Ent& actor) const;
    void Attack(const Ent& actor, const Ent* target);
    std::optional<Vec3> BlowAim(const Ent& actor) const;
    void CastSkill(const Ent& actor, int slot, const Ent* target);
    void CastOnSelf(const Ent& actor, int slot) const;
    std::optional<Vec3> MonsterAim(const Ent& actor, float range);
    /// Nothing when the skill is cast where the hero stands.
    std::optional<Vec3> AimOf(const Ent& actor, int slot, const std::string& skillId);

    /// Where somebody else's act goes, as the room tells: whom an enemy strikes is not known here.
    Vec3 toldWay_{0.0f};
};

}  // namespace Orvessa::Keepwright
