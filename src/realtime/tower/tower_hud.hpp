// The HUD of a tower floor: bottles, sounds, and how the fight goes.
#pragma once

#include "engine/input/press_time.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout_rect.hpp"
#include "realtime/layer.hpp"
#include "realtime/tower/tower_floor.hpp"

namespace Orvessa::Keepwright {

class MpTowerHud : public MpLayer {
public:
    using MpLayer::MpLayer;
    ~MpTowerHud() override;

    /// The free time that is left, and after it the paid time.
    static std::string TimeText(const TowerState& state);

private:
    MpButton PressButtonAt(Vec2 point) override;
    void RefreshHud() override;

    void Build();
    void TttHud(const TowerState& state);
    void TttCmd(TowerCodes::Command command) const;
    std::string Objective(const TowerState& state);
    /// The newcomer's task; empty when there is none.
    std::string NewbieGoal(const TowerState& state);

    struct Button {
        Handle<LayoutRect> rect;
        Handle<Label> label;
        Handle<Label> price;  ///< under the bottles
    };
    struct ButtonLook;
    static Button AddButton(Handle<Node> safe, const ButtonLook& look);

    Button tttPotBuy;
    Button tttManaBuy;
    Button tttMusicBtn;
    Button tttSfxBtn;
    Handle<Label> tttInfoT;
    PressTime musicSwitched_;
    PressTime sfxSwitched_;
    bool newbieEvSent = false;
};

}  // namespace Orvessa::Keepwright
