// The store of gem, shield and resource packs.
#pragma once

#include "screens/parts/staged_panel.hpp"
#include "screens/store/packs.hpp"

namespace Orvessa::Keepwright {

/// No button leads here: the home screen's go to the premium shop. It hears the server's answers
/// whether it is open or not.
class UI_Store : public StagedPanel {
public:
    enum Section { kGems = 1, kShields, kResources };

    static inline Handle<UI_Store> instanse;

    static void Build(Handle<Node> canvas);

    UI_Store() : StagedPanel(Stage::Panel::Store) {}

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
