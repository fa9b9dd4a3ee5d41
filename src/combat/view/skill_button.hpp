// One round skill button: icon, name, cooldown sweep, key number and auto-cast badge.
#pragma once

#include <optional>

#include "combat/controls/hero_link.hpp"
#include "combat/view/widgets.hpp"
#include "data/hero_skill.hpp"

namespace Orvessa::Keepwright::Combat {

/// Among the player's learned skills; null when unknown. Valid until the next state arrives.
const ZarnSkillDef* FindDef(std::string_view skillId);

class SkillBtn {
public:
    struct Look {
        const Data::ZarnHeroSlot* skill = nullptr;
        SlotStatus status{};
        bool autoOn = false;
        bool pressed = false;
    };

    void Build(Handle<Node> safe, int slot, bool isTouch);
    void Refresh(const Look& look);
    void Shake();
    /// The icon and the name are set again.
    void ForgetSkill() { lastSkill_.reset(); }

    Handle<LayoutRect> rt;
    Handle<LayoutRect> autoRt;
    Handle<Label> name;
    BtnState state = BtnState::EMPTY;
    bool autoOn = true;

private:
    void BuildCorners(float size, bool isTouch);
    void ShowSkill(const Data::ZarnHeroSlot* skill);
    void ShowState(const Look& look);
    void ShowCooldown(const Look& look);
    void ShowBadge(const Look& look);
    void Animate();

    int slot_ = 0;
    Vec2 home_{0};
    Handle<Image> glow_, bg_, icon_, cd_, ring_, autoBg_;
    Handle<Label> sec_, tag_, autoTx_;
    std::optional<std::string> lastSkill_;
    float shake_ = 0;  ///< seconds left, like `flash_`
    float flash_ = 0;
};

}  // namespace Orvessa::Keepwright::Combat
