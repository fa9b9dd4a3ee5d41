// How a room shows its blows: dust, shaken scenery, and heroes who flinch and fall.
#pragma once

#include <string>
#include <string_view>

#include "engine/math/vectors.hpp"
#include "realtime/layer.hpp"
#include "services/audio/voices.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

/// What modes show blows with. Points, widths and radii are in metres of the room.
namespace MpFx {

/// A particle effect by its name, facing the camera. The town's scene has its own effects: there it
/// plays none.
void Efk(const ZARN_MpLab& lab, const std::string& name, Vec3 at, float scale);

void Dust(const ZARN_MpLab& lab, Vec3 at, float width);
/// Flames as high as wide, over glowing sparks and with smoke. `at` is their foot.
void Fire(const ZARN_MpLab& lab, Vec3 at, float width, float seconds);

struct Blow {
    std::string_view sect;  ///< of whoever strikes
    Vec3 from{0.0f};
    Vec3 at{0.0f};
    float radius = 0.0f;
    WorldImpact::Force force = WorldImpact::Force::LIGHT;
    std::string_view source;
};
/// Lets the scenery of the town answer a blow.
void React(const ZARN_MpLab& lab, const Blow& blow);

}  // namespace MpFx

/// What the blows of a room do to its heroes and to the ground under them.
class MpReactions : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// The own hero is hurt by something that is no hero.
    void HurtOwn(int damage) const;

private:
    void Happened(const RoomEvent& event, int serverMs) override;
    void Struck(const MpAct& act) override;
    void Fall(Ent& victim);
    void Hit(Ent& victim, const Ent* attacker, const RoomEvent& event);
    void SoundOwn(const std::string& set, ZarnPrio priority, float volume) const;
    static void Flinch(const Ent& victim, const Ent* attacker, int damage);
};

}  // namespace Orvessa::Keepwright
