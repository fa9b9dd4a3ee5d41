// What the HUD does in each frame of the touch layout, over and above the desktop's work.
#pragma once

#include "combat/controls/pointers.hpp"
#include "combat/diagnostics.hpp"

namespace Orvessa::Keepwright::Combat {

class TouchLayer {
public:
    TouchLayer(HeroControls& controls, HudView& view, PointerRouter& router)
        : controls_(controls), view_(view), router_(router) {}

    /// After the frame's pointers have been routed.
    void Tick(const Sim::Unit& hero, std::span<const Ptr> pointers);
    void MobRefresh(const Sim::Unit& hero);

private:
    /// Space is the attack button, and Tab the target button.
    void MobKeys(const Sim::Unit& hero);
    void CountOcclusion(const Sim::Unit& hero);

    HeroControls& controls_;
    HudView& view_;
    PointerRouter& router_;
    TapSelfTest tapTest_;
    bool atkFromKey_ = false;
};

}  // namespace Orvessa::Keepwright::Combat
