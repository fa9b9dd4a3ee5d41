// The panel of the daily quests.
#pragma once

#include "screens/hero/host/hero_panel.hpp"

namespace Orvessa::Keepwright {

/// It shows `ZARN_Daily::state`, and follows that in place of the hero's state.
class DailyScreen : public HeroPanel {
public:
    static constexpr const char* kName = "daily";

    void Build() override { BuildDaily(); }
    void OnOpening() override;
    bool FollowsState() const override { return false; }

private:
    static void BuildDaily();
};

}  // namespace Orvessa::Keepwright
