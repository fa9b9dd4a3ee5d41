// The strip at the upper right of a stronghold battle.
#pragma once

#include <optional>
#include <string>

#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// Names the stronghold, and counts what the hero has dealt in it.
class BattleStrip : public Component {
public:
    /// The battle's presentation and the combat HUD keep it.
    struct Tally {
        float heroDamageShown = 0;
        int heroSkillShown = 0;
        int heroSkill2Shown = 0;
        std::optional<float> lastSkillT{};  ///< game time of the last cast
        std::string lastSkillText{};
    };

    static inline Handle<BattleStrip> instance;

    /// Once `ZARN_SliceUI` is there.
    static void Boot();
    /// Showing it starts a new tally.
    static void SetBattleHud(bool on);

    Tally tally;
    Handle<Node> battleCanvas;

private:
    void OnCreated() override;
    void Update() override;
    void BuildBattleHud();
    void RefreshBattleHud();

    Handle<Label> hudStage;
    Handle<Label> hudDmg;
};

}  // namespace Orvessa::Keepwright
