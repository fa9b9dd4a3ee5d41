// The panel of the hero, the sect's skills and the sect's next level.
#pragma once

#include <map>
#include <string>

#include "engine/ui/scroll_view.hpp"
#include "screens/hero/slice_ui.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Whether a level may be bought is the server's verdict; the panel checks nothing.
class SectScreen : public HeroPanel {
public:
    static constexpr const char* kName = "sect";

    void Build() override { BuildSect(); }
    void OnOpening() override;

    Handle<Button> btnLoadout;
    Handle<Button> btnSectUp;  ///< empty at the highest level
    std::map<std::string, Handle<Button>> skillUpButtons;

private:
    void BuildSect();
    void AddSectCard(Handle<Node> root, const ZarnState& state);
    void AddLevelUpCard(Handle<Node> root, const ZarnState& state);

    void BuildSkillList(Handle<Node> root, const ZarnState& state, const Edges& column);
    void AddSkill(Handle<Node> list, const ZarnSkillState& skill, const Edges& row);
    void AddNextLevel(Handle<Node> list, const ZarnSkillState& skill, const Edges& row);

    Handle<ScrollView> list_;
};

}  // namespace Orvessa::Keepwright
