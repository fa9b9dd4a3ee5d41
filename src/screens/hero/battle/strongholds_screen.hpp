// The strongholds, as a strip of cards from which the army marches.
#pragma once

#include <vector>

#include "engine/ui/scroll_view.hpp"
#include "screens/hero/slice_ui.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

class StrongholdsScreen : public HeroPanel {
public:
    static constexpr const char* kName = "pve";

    void Build() override { BuildPve(); }
    void OnClosing() override { strip_ = {}; }  // the next visit starts at its own focus

    /// The card that the strip starts on: the next to take, or else the last that is open.
    static int Focus(const std::vector<ZarnStage>& stages);
    static Ref<Sprite> StageArt(int stageId);

    Handle<Button> btnLoadout;
    std::vector<Handle<Button>> stageButtons;

private:
    void BuildPve();

    Handle<ScrollView> strip_;
};

}  // namespace Orvessa::Keepwright
