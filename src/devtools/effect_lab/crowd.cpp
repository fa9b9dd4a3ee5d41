#include "devtools/effect_lab/crowd.hpp"

#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {

Vec2 CellOf(int index, int columns) {
    const int row = index / columns;
    return {index % columns, row};
}

Handle<ZARN_VfxHost> PlaceWalker(Lab& lab, int index, Vec2 at, Vec2 velocity) {
    const auto troop =
        lab.stage.Char({.visual = index % 3 == 0 ? LabCast::kArcher : LabCast::kSwordsman,
                        .at = at,
                        .facing = at + Vec2(3, 1),
                        .scale = 0.9f,
                        .loop = SpriteAction::kWalk});
    troop->GetNode()->Add<LabWalker>(velocity);
    return troop;
}

void Afflict(Handle<ZARN_VfxHost> troop, int index) {
    static constexpr struct {
        std::string_view module;
        std::string_view profile;
        float tick;
    } kStatuses[] = {{"STATUS_POISON", "VFX_POISON_PALM_01", 0.5f},
                     {"STATUS_SLOW", "VFX_ICE_SWORD_01", 0},
                     {"STATUS_BURN", "VFX_PALM_FIRE_01", 0},
                     {"STATUS_STUN", "VFX_FLYING_SWORD_01", 0}};
    constexpr float kSeconds = 60;
    const auto& status = kStatuses[index % std::size(kStatuses)];
    ZARN_Vfx::Status(status.module, ZARN_VfxDB::Get(status.profile), troop, kSeconds, status.tick);
}

}  // namespace Orvessa::Keepwright
