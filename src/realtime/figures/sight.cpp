#include "realtime/figures/sight.hpp"

#include <algorithm>

#include "engine/render/assets/properties.hpp"
#include "launch/option.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/war.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What hides the own hero can be seen through.
constexpr OnWhenOne SeesThrough{"-zarnmpsee", true};
/// In a war, trees round the middle of the view can.
constexpr OnWhenOne SeesThroughInWar{"-zarnkvsee", true};
/// How much of it still shows, of 1.
constexpr NumberOption StillShown{"-zarnmpseer", 0.2f};

constexpr float kRadius = 1.1f;  // metres of the room

}  // namespace

MpSight::~MpSight() {
    ShaderGlobals().SetVector("_ZarnSee", Vec4(0.0f));
}

void MpSight::Draw(float /*dt*/) {
    if (Stage::room.isWar) {
        KvFoliageSee();
        return;
    }
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    if (own != nullptr) {
        KeepClear(own->vis, {.radius = kRadius}, !own->IsDown() && SeesThrough());
    }
}

/// Woods could hide a whole fight, so they open wide where the own side's men are, up to the next
/// village. Houses stay as they are.
void MpSight::KvFoliageSee() const {
    constexpr float kUsual = 4.4f;  // metres
    constexpr float kFight = 16.0f;
    constexpr float kWide = 22.0f;
    constexpr float kHalfAVillage = 24.0f;
    const Vec3 view = lab.Find<MpBattlefield>()->KvView.value_or(Vec3(0.0f));
    const MpPoint middle = OnFloor(view);
    const MpWar& war = *lab.Find<MpWar>();
    const bool hasOwnMen = std::ranges::any_of(war.squads.kvSq, [&](const auto& squad) {
        return squad.team == lab.link.myTeam && Distance(squad.at, middle) < kFight;
    });
    float wide = hasOwnMen && war.land.kvG ? kWide : 0.0f;
    if (wide > 0) {
        for (const WarPoint& plot : war.land.kvG->Plots) {
            wide = std::min(wide, Distance(plot.Ground(), middle) - kHalfAVillage);
        }
    }
    KeepClear(view, {.radius = std::max(wide, kUsual), .isForCrowd = true}, SeesThroughInWar());
}

void MpSight::KeepClear(Vec3 at, Clearing clearing, bool on) const {
    ShaderGlobals().SetVector("_ZarnSee", Vec4(lab.scene.WP(at), on ? 1.0f : 0.0f));
    ShaderGlobals().SetVector("_ZarnSeeP", Vec4(lab.scene.U() * clearing.radius, StillShown(),
                                                clearing.isForCrowd ? 1 : 0, 0));
}

}  // namespace Orvessa::Keepwright
