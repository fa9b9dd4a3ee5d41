// The hero's potions and scrolls on a battlefield: their buttons and keys buy them at the own
// spawn, and use them elsewhere.
#pragma once

#include <array>

#include "engine/input/press_time.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "net/wire/battlefield/codes.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpSupplies : public MpLayer {
public:
    using MpLayer::MpLayer;

    bool IsInShop() const;
    /// The server answers with a `BE_BUY`.
    void BfBuy(BfCodes::Item item) const;

private:
    MpButton PressButtonAt(Vec2 point) override;
    void Steer(MpControls& controls) override;
    void RefreshHud() override;

    bool BfTouch(Vec2 point);
    void BfKeys();
    /// Buys it where that is possible and the bag has room.
    void BuyOrUse(BfCodes::Item item);
    void BfUseMana() const;

    struct Good;
    static const std::array<Good, 3> kGoods;
    /// The hero stands in the shop, and has room for one more.
    bool IsForSale(const Good& good) const;
    /// He is badly hurt, and has a potion, but no means for another.
    bool NeedsHisPotion() const;
    struct Widget {
        Handle<LayoutRect> button;
        Handle<Image> cooldown;
        Handle<Label> label;
        PressTime bought;
    };

    void Build();

    std::array<Widget, 3> widgets_;
    Handle<Label> bfQlT;
    Handle<Label> bfShopT;
};

}  // namespace Orvessa::Keepwright
