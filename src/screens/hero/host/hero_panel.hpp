// One full-screen panel of the hero screens.
#pragma once

#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

/// The host makes one of each registered class and keeps it for the whole process. A panel changes
/// nothing by itself: its buttons send requests, and the next state has it built again.
///
///     class GearScreen : public HeroPanel {
///     public:
///         static constexpr const char* kName = "gear";
///         void Build() override;  // begins with ZARN_SliceUI::I->NewPanel("TRANG BỊ")
///     };
///     ZARN_SliceUI::Register<GearScreen>();  // in install.cpp
class HeroPanel {
public:
    virtual ~HeroPanel() = default;

    /// Draws the panel from scratch, from the state at hand. There may be none yet.
    virtual void Build() = 0;

    /// Just before the first build of each opening: asks for what the panel shows.
    virtual void OnOpening() { ZARN_SliceClient::RequestState(); }
    /// The player leaves it, for the town or for another panel.
    virtual void OnClosing() {}
    /// Whether every state answer builds it again.
    virtual bool FollowsState() const { return true; }
};

}  // namespace Orvessa::Keepwright
