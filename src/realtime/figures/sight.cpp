#include "realtime/figures/sight.hpp"

#include "engine/render/properties.hpp"
#include "launch/option.hpp"
#include "realtime/mp_lab.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What hides the own hero can be seen through.
constexpr OnWhenOne SeesThrough{"-zarnmpsee", true};
/// How much of it still shows, of 1.
constexpr NumberOption StillShown{"-zarnmpseer", 0.2f};

constexpr float kRadius = 1.1f;  // metres of the room

}  // namespace

MpSight::~MpSight() {
    ShaderGlobals().SetVector("_ZarnSee", Vec4(0.0f));
}

void MpSight::Draw(float /*dt*/) {
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    if (own == nullptr || ZARN_MpLab::World) {
        return;
    }
    const float on = !own->IsDown() && SeesThrough() ? 1.0f : 0.0f;
    ShaderGlobals().SetVector("_ZarnSee", Vec4(lab.scene.WP(own->vis), on));
    ShaderGlobals().SetVector("_ZarnSeeP", Vec4(lab.scene.U() * kRadius, StillShown(), 0, 0));
}

}  // namespace Orvessa::Keepwright
