// The full-screen banner of a general's ultimate.
#pragma once

#include "engine/ui/canvas_group.hpp"
#include "engine/ui/label.hpp"
#include "screens/hero/generals/generals.hpp"

namespace Orvessa::Keepwright {

/// Each lives on a canvas of its own, and goes with it after 2.35 seconds or with the battle.
class ZARN_Ultimate : public Component {
public:
    /// With a burst at that world point. Nothing outside a raid.
    static void Play(const ZARN_GeneralDef& general, Vec3 at);

private:
    void OnCreated() override;
    void Update() override;

    void BuildBackdrop(Color color);
    void BuildGeneral(const ZARN_GeneralDef& general);
    void Animate(float done);

    Handle<CanvasGroup> group_;
    Handle<Node> band_;
    Handle<LayoutRect> portrait_;
    Handle<Label> title_;
    float age_ = 0;
};

}  // namespace Orvessa::Keepwright
