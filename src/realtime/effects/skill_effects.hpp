// What the dashes, skills and hits of a room look like beside the heroes themselves.
#pragma once

#include <vector>

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Rings of light that open on the ground of a room and fade.
class MpRings : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Nothing without a scene.
    void Ring(Vec3 at, float radius, Color color);

private:
    struct Opening {
        Handle<Node> go;
        Color c = kWhite;
        float t = 0.0f;  ///< seconds since it began
        float maxR = 0.0f;
    };

    void Draw(float dt) override;

    std::vector<Opening> rings_;
};

/// Only shows: the server decides who is hit.
class MpSkillEffects : public MpLayer {
public:
    using MpLayer::MpLayer;

    struct Cast {
        int slot = 0;
        int team = 0;
        std::string sect;
        Vec3 at{0.0f};  ///< the caster
        int degrees = 0;
        Vec3 target{0.0f};
    };
    void SkillFx(const Cast& cast);
    void DashFx(Vec3 at) const;

private:
    void Acted(const MpAct& act) override;
    void Struck(const MpAct& act) override;
    void Happened(const RoomEvent& event, int serverMs) override;

    Vec3 TargetOf(const MpAct& act, const Ent& caster) const;
    void HelpFx(Vec3 at) const;
    Color ColorOf(const Cast& cast) const;
    void StrikeAround(const Cast& cast);
    void StrikeLine(const Cast& cast) const;
    void StrikeTarget(const Cast& cast);
    void StrikeArea(const Cast& cast);
    void ShakeWorld(const Cast& cast) const;
};

}  // namespace Orvessa::Keepwright
