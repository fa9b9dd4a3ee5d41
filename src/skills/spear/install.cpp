/*
 * Connects the attack signals to the 3D renderer, and hands the functions that hold back the
 * spearman's numbers to NumberHolders. Each handler only turns the rig into its figure and passes
 * the call on.
 */
#include "skills/spear/install.hpp"

#include "heroes/attack/signals.hpp"
#include "skills/spear/spear_numbers.hpp"
#include "skills/spear/tv_vfx_3d.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

Handle<ZARN_Char3D> FigureOf(const HeroRig& rig) {
    return rig.figure.As<ZARN_Char3D>();
}

}  // namespace

// Nothing here remembers an earlier call, so a second one would connect the three handlers again.
void Install() {
    AttackEvents::sectSkillStarted.Connect([](HeroRig& rig, std::string_view clip, Vec3 target) {
        // Set before Begin, so that the key already names this clip while Begin runs.
        ZARN_TvVfx3D::curSkillKey = clip;
        ZARN_TvVfx3D::Begin(FigureOf(rig), clip, target);
    });
    AttackEvents::spearClipStarted.Connect(
        [](HeroRig& rig) { ZARN_TvVfx3D::ClipStart(FigureOf(rig)); });
    AttackEvents::spearEvent.Connect(
        [](HeroRig& rig, std::string_view event) { ZARN_TvVfx3D::OnEvent(FigureOf(rig), event); });
    NumberHolders::Set(NumberHolders::Place::Spear, {.offer = SpearNumbers::DeferNum,
                                                     .offerExtra = SpearNumbers::DeferExtra,
                                                     .tick = SpearNumbers::NumTick,
                                                     .clear = SpearNumbers::Clear});
}

}  // namespace Orvessa::Keepwright::SpearSect
