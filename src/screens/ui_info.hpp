// The panel that describes one kind of troop, building or spell.
#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "data/kinds.hpp"
#include "screens/parts/staged_panel.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Opening it while it is open replaces what it shows.
class UI_Info : public StagedPanel {
public:
    static inline Handle<UI_Info> instanse;

    static void Build(Handle<Node> canvas);
    /// A troop's history, figures and advice, in rich text. Nothing for a kind without lore.
    static std::optional<std::string> ZarnUnitInfoVI(Data::UnitID id);

    void OpenUnitInfo(Data::UnitID id);
    void OpenBuildingInfo(Data::BuildingID id, int level);
    void OpenSpellInfo(Data::SpellID id);
    void Close();
    /// `Close`, if it is open.
    void ZarnClose();

    Handle<Label> _titleText;
    Handle<Label> _descriptionText;
    Handle<Image> _icon;

private:
    void OnCreated() override { instanse = this; }
    template <class Kind>
    void Describe(Kind id, std::string_view title, const Ref<Sprite>& icon);

    Handle<LayoutRect> window_;
    std::optional<float> zarnInfoMax;  ///< the description's largest size, from the first troop on
};

/// What the panel tells of one troop, in Vietnamese.
struct TroopLore {
    Data::UnitID id = Data::UnitID::barbarian;
    std::string_view history;
    std::string_view trait;  ///< rich text
    std::string_view strengths;
    std::string_view weaknesses;
    std::string_view combination;
};

extern const std::array<TroopLore, 14> ZARN_TROOP_LORE;

}  // namespace Orvessa::Keepwright
