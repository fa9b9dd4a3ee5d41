// The academy's screen, on which troops gain levels.
#pragma once

#include "screens/army/research_card.hpp"
#include "screens/parts/staged_panel.hpp"

namespace Orvessa::Keepwright {

/// Open or not, it also gives `ZARN_TroopLab` its frames while the town is on show.
class UI_Research : public StagedPanel {
public:
    static inline Handle<UI_Research> instanse;

    static void Build(Handle<Node> canvas);

    UI_Research() : StagedPanel(Stage::Panel::Research) {}

    void SetStatus(bool status);
    void Close();
    /// Redraws the troops' cards, if the screen is open.
    void ZarnRefresh();
    void ResearchResponse(int response, const std::optional<Data::Research>& research);

    std::vector<Handle<UI_ResearchUnit>> units;
    std::vector<Handle<UI_ResearchSpell>> spells;  ///< none are built

private:
    void OnCreated() override;
    void Update() override;
};

}  // namespace Orvessa::Keepwright
