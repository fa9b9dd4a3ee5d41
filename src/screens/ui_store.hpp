// The store of gem, shield and resource packs.
#pragma once

#include "data/kinds.hpp"
#include "screens/parts/staged_panel.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

/// A card with a caption, a picture and a button that shows the price.
class StorePack : public Component {
public:
    void SetStatus(bool enabled) { _button->interactable = enabled; }
    virtual void Clicked() = 0;

    Handle<Button> _button;
    Handle<Label> _priceText;

protected:
    /// Gives the label between the picture and the button.
    Handle<Label> AddFace(std::string_view caption, std::string_view picture);
};

/// Sold by an outside purchase service; without one, its button stays disabled.
class UI_GemPack : public StorePack {
public:
    explicit UI_GemPack(int number) : pack(number), id("gem_pack_" + std::to_string(number)) {}

    void Clicked() override;

    const int pack;
    const std::string id;  ///< the product at the purchase service

private:
    void OnCreated() override;
};

class UI_ShieldPack : public StorePack {
public:
    explicit UI_ShieldPack(int number) : pack(number) {}

    /// Asks before buying.
    void Clicked() override;
    void MessageResponded(int layoutIndex, int buttonIndex);

    const int pack;
    Handle<Label> _cooldownText;

private:
    void OnCreated() override;
    void Update() override;
};

/// Fills a share of the room that is left in one resource's storage.
class UI_ResourcePack : public StorePack {
public:
    explicit UI_ResourcePack(Data::BuyResourcePack which) : pack(which) {}

    /// Prices it by the room that is left now.
    void Initialize();
    void Clicked() override;

    const Data::BuyResourcePack pack;

private:
    void OnCreated() override;

    Handle<Label> amountText_;
};

/// No button leads here: the home screen's go to the premium shop. It hears the server's answers
/// whether it is open or not.
class UI_Store : public StagedPanel {
public:
    enum Section { kGems = 1, kShields, kResources };

    static inline Handle<UI_Store> instanse;

    static void Build(Handle<Node> canvas);

    void Open(int section);
    void Close();
    /// Redraws the balances, and after a purchase of resources their prices.
    void Sync();

    /// The purchase service is ready, so gem packs can be pressed.
    void ServiceStarted();
    /// 0 for an unknown product.
    int GetGemPackNumber(std::string_view productId) const;

    void GemPurchased();
    void ShieldPurchased(bool success, int pack);
    /// No resource pack can be pressed until the prices are known again.
    void GoingToBuyResource(Data::BuyResourcePack pack);
    void ResourcePurchased(bool success, int pack);
    static void MessageResponded(int layoutIndex, int buttonIndex);

    std::vector<Handle<UI_GemPack>> gemPacks;
    std::vector<Handle<UI_ShieldPack>> shieldPacks;
    std::vector<Handle<UI_ResourcePack>> resourcePacks;

private:
    void OnCreated() override;
    void AddBalances(Handle<Node> body);
    void AddPacks(Handle<Node> body);

    Handle<LayoutRect> _itemsGrid;
    Handle<Label> _goldText, _elixirText, _darkText, _gemsText;
    bool waitingSync = false;  ///< resources were bought, and no sync has shown them yet
};

}  // namespace Orvessa::Keepwright
