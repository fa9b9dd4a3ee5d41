// The column of buttons beside the army cards: selecting, merging, organising, buying.
#pragma once

#include "engine/ui/image.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpCommandColumn : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    void Build();
    void ShowWhatIsPossible();

    // What the buttons do.
    void All() const;
    void None() const;
    void Merge() const;
    void Split() const;
    void ToggleHero() const;
    /// Tells the player, and has the cards follow.
    void Done(std::string_view told) const;

    Handle<Image> kvAllBtn;
    Handle<Image> kvMergeBtn;
    Handle<Image> kvSplitBtn;
    Handle<Image> kvDeselBtn;
    Handle<Image> kvHeroBtn;
};

}  // namespace Orvessa::Keepwright
