// The round buttons of a room's HUD: attack, four skills and a dash.
#pragma once

#include <array>
#include <string>

#include "data/hero_skill.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {

struct MpRoundLook {
    std::string name;
    Vec2 place{0.0f};  ///< of its middle, from the bottom right of the screen
    float size = 0;
    Color disc;
    Color ring;
};

/// Finds no presses by itself; see `MpLayer::PressButtonAt`.
Handle<LayoutRect> AddRoundButton(Handle<Node> safe, const MpRoundLook& look);

/// The shade of a button that is not ready. Its `fillAmount` is the share of the wait that is left.
Handle<Image> AddSweep(Handle<Node> button, float size);

class MpActionButtons {
public:
    using Defs = std::array<const ZarnSkillDef*, ZarnMpCore::kSlots>;

    /// `learned` counts the hero's skills, with those that have no button.
    void Build(Handle<Node> safe, const Defs& skills, int learned);
    void Refresh(const ZarnMpCore::Mover& own, bool attacks);

    Handle<LayoutRect> atkBtn;
    Handle<LayoutRect> dashBtn;
    std::array<Handle<LayoutRect>, ZarnMpCore::kSlots> skBtns;

private:
    void BuildAttack(Handle<Node> safe);
    void BuildSkill(Handle<Node> safe, int slot, const ZarnSkillDef* skill, bool isLocked);
    void BuildDash(Handle<Node> safe);

    Handle<Image> atkRingImg;
    Handle<Image> dashFill;
    Handle<Label> dashCdT;
    std::array<Handle<Image>, ZarnMpCore::kSlots> skFills;
    std::array<Handle<Label>, ZarnMpCore::kSlots> skCdTs;
    /// The unscaled time when each skill was last ready: cooldowns differ in length.
    std::array<float, ZarnMpCore::kSlots> readyAt_{};
};

}  // namespace Orvessa::Keepwright
