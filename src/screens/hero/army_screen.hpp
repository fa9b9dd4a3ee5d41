// The panel on which troops are shared between the garrison and the attack team.
#pragma once

#include <map>
#include <string>

#include "screens/hero/slice_ui.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

class ArmyScreen : public HeroPanel {
public:
    static constexpr const char* kName = "army";

    void Build() override { BuildArmy(); }

    /// By unit kind, for the two kinds that can be garrisoned.
    std::map<std::string, Handle<Button>> garrisonPlus, garrisonMinus, formationPlus,
        formationMinus;

private:
    void BuildArmy();
};

}  // namespace Orvessa::Keepwright
