// The panel on which learned skills are put into slots.
#pragma once

#include <array>
#include <map>
#include <string>

#include "engine/ui/scroll_view.hpp"
#include "screens/hero/slice_ui.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// A tap on a skill and then on a slot sets it; taps on two slots of one kind swap them.
class LoadoutScreen : public HeroPanel {
public:
    static constexpr const char* kName = "loadout";
    static constexpr int kActiveSlots = 4;

    /// `from` is the panel that its back button leads to: "sect", "pve", "gear", or none.
    static void OpenLoadout(std::string_view from);

    void Build() override { BuildLoadout(); }

    /// Selecting the selected skill clears the selection.
    void LoadoutSelect(const std::string& skillId);
    void LoadoutTapSlot(const std::string& kind, int index);
    void LoadoutClear(const std::string& kind, int index, const std::string& skillId);

    std::map<std::string, Handle<Button>> loadoutSkillButtons;
    /// By kind and index: "ACTIVE0".
    std::map<std::string, Handle<Button>> loadoutSlotButtons;
    std::array<Handle<Button>, kActiveSlots> loadoutAutoButtons;

private:
    void BuildLoadout();
    void ClearPick();
    void PickOrSwap(const ZarnLoadoutView& loadout, const std::string& kind, int index);
    void PlaceSelected(const ZarnState& state, const std::string& kind, int index);

    // The left card: the learned skills.
    void AddSkills(Handle<Node> root, const ZarnState& state);
    void AddSkill(Handle<Node> list, const ZarnState& state, const ZarnSkillState& skill, float y);

    // The right card: the slots.
    void AddSlots(Handle<Node> root, const ZarnState& state);
    void AddSlotHint(Handle<Node> root) const;
    void AddSlot(Handle<Node> root, const ZarnState& state, const std::string& kind, int index,
                 const Edges& box);
    void AddAutoSwitch(Handle<Node> root, const ZarnLoadoutView& loadout, int index,
                       const Edges& edges);

    std::string loadoutFrom;
    std::string loadoutSelected;  ///< a skill of the list; never together with a picked slot
    std::string loadoutPickKind;
    int loadoutPickIdx = -1;
    std::string pickedSkill_;  ///< what the picked slot held: with another skill, the pick is over
    Handle<ScrollView> list_;
};

}  // namespace Orvessa::Keepwright
