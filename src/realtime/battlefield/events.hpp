// What the player hears and reads of a battlefield's events.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Structures and soldiers show by themselves what becomes of them.
class MpBattlefieldEvents : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Kill streaks and first blood that were called out.
    int BfStreakCalls = 0;

    void BfEvent(const Keepwright::BfEvent& event);
    /// Over the own hero: a `BfCodes::Item`, and what came of buying it, a `BfCodes::Purchase`.
    void ShowPurchase(int item, int result) const;

private:
    void Start() override;

    void CallOut(const Keepwright::BfEvent& event);
    void ShowDamage(const Keepwright::BfEvent& event) const;
    void ShowLock(const Keepwright::BfEvent& event) const;
    void ShowInScene(const Keepwright::BfEvent& event) const;
};

}  // namespace Orvessa::Keepwright
