#include "realtime/figures/sight.hpp"

#include <algorithm>

#include "engine/render/properties.hpp"
#include "launch/option.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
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
        KeepClear(own->vis, kRadius, !own->IsDown() && SeesThrough());
    }
}

void MpSight::KvFoliageSee() const {
    constexpr float kUsual = 4.4f;  // metres
    constexpr float kWithOwnMen = 14.0f;
    const Vec3 view = lab.Find<MpBattlefield>()->KvView.value_or(Vec3(0.0f));
    const std::vector<WarOverviewTail::Squad>& squads = lab.Find<MpWar>()->squads.kvSq;
    const bool hasOwnMen = std::ranges::any_of(squads, [&](const WarOverviewTail::Squad& squad) {
        return squad.team == lab.link.myTeam && Distance(squad.at, OnFloor(view)) < kWithOwnMen;
    });
    KeepClear(view, hasOwnMen ? kWithOwnMen : kUsual, SeesThroughInWar());
}

void MpSight::KeepClear(Vec3 at, float radius, bool on) const {
    ShaderGlobals().SetVector("_ZarnSee", Vec4(lab.scene.WP(at), on ? 1.0f : 0.0f));
    ShaderGlobals().SetVector("_ZarnSeeP", Vec4(lab.scene.U() * radius, StillShown(), 0, 0));
}

}  // namespace Orvessa::Keepwright
