// The panel in which the player of a war buys troops.
#pragma once

#include <span>

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpTroopMarket : public MpLayer {
public:
    using MpLayer::MpLayer;

    bool IsOpen() const { return bool(kvBuy); }
    void Close();

    /// All that the own village trains; a second call closes it.
    void KvOpenBuyAll();
    /// What one building trains, by its place in the own village.
    void KvOpenBuy(std::size_t building);

private:
    void RefreshHud() override;

    void KvOpenBuyList(std::string title, std::span<const int> kinds);
    void AddCard(int place, int kind);

    Handle<Image> kvBuy;  ///< empty while it is closed
    Handle<Label> kvBuyTitle;
    std::string kvBuyTitleBase;
};

}  // namespace Orvessa::Keepwright
