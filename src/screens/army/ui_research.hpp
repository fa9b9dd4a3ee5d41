// The academy's screen, on which troops gain levels.
#pragma once

#include "data/initialization_data.hpp"
#include "screens/army/army_parts.hpp"
#include "screens/parts/staged_panel.hpp"

namespace Orvessa::Keepwright {

/// Shows one of three things: the next level's cost, a countdown, or that no level is left.
class ResearchCard : public ArmyCard {
public:
    virtual void Initialize() = 0;

    Handle<Node> _normalPanel, _researchingPanel, _maxPanel;
    Handle<Label> _levelText, _maxLevelText;
    Handle<Label> _reqTimeText;  ///< how long the research takes, or what stands in its way
    Handle<Label> _timeText;     ///< the countdown
    bool researching = false;

protected:
    /// Gives the next level's row when it is on offer, and has then shown its time and cost.
    template <class Kind>
    auto ShowState(Kind kind);

    Handle<Image> hourglass_;  ///< beside a time, not beside a reason
    std::string whyClosed_;    ///< for the player who presses the card nevertheless

private:
    void OnCreated() override;
    void Update() override;

    DateTime _endResearch;
};

class UI_ResearchUnit : public ResearchCard {
public:
    explicit UI_ResearchUnit(Data::UnitID kind) : id(kind) {}

    void Initialize() override;
    void Clicked() override;
    void Info() override;

    const Data::UnitID id;

private:
    /// Gives why the card cannot be pressed; empty when it can, or says so itself.
    std::string SetupItem(const Data::ServerUnit& next);
};

/// A spell's card. The academy offers none: it upgrades troops only.
class UI_ResearchSpell : public ResearchCard {
public:
    explicit UI_ResearchSpell(Data::SpellID kind) : id(kind) {}

    void Initialize() override;
    void Clicked() override;
    void Info() override;

    const Data::SpellID id;
};

/// Open or not, it also gives `ZARN_TroopLab` its frames while the town is on show.
class UI_Research : public StagedPanel {
public:
    static inline Handle<UI_Research> instanse;

    static void Build(Handle<Node> canvas);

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
