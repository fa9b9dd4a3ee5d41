// The screen on which players deal with each other: "CHỢ PHIÊN".
#pragma once

#include "features/market/deals.hpp"
#include "features/page_parts.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

enum class MarketTab { Buy, Sell, Request, Ads, Mail, Trade };

/// Holds the four services, and draws the frame and the open tab. The server decides everything;
/// the screen is built anew from the last states whenever one of them or a choice of the player's
/// changes. It outlives scenes.
class ZARN_Market : public Component {
public:
    static inline Handle<ZARN_Market> I;

    static inline MarketModel market;
    static inline TradeModel trade;
    static inline AdsModel rao;
    static inline MailModel pm;

    static void Boot();
    static void Open(MarketTab tab);
    static void Close();
    static bool IsOpen();
    static bool IsShowing(MarketTab tab) { return IsOpen() && I->tab == tab; }
    /// Builds the screen again in this frame, if it is open. While a finger or a button of the
    /// mouse is down it waits, so that no press loses its target.
    static void Rebuild();

    /// Goes to a tab, and asks for what it shows.
    static void ShowTab(MarketTab tab);
    /// Offers an item of the bag for silver.
    static void SelectForSale(std::int64_t id, std::int64_t price);
    /// Begins a gift to a clan mate, of one item (or 0) and silver.
    static void StartGift(std::int64_t account, std::string_view name, std::int64_t item = 0,
                          std::int64_t silver = 0);
    /// Shows the conversation with a player, and begins an offer if an item of his is given. A
    /// price of 0 leaves the last one.
    static void OpenThread(std::int64_t partner, std::optional<ZarnItem> item = {},
                           std::int64_t price = 0, std::string_view currency = "bac");

    MarketTab tab = MarketTab::Buy;
    KeptField search{{.name = "~KeepSearch",
                      .placeholder = "Tìm tên món (vd: chân truyền)…",
                      .limit = 30,
                      .margin = {12, 4},
                      .size = 22}};

private:
    void OnCreated() override;
    void Update() override;

    void Draw();
    /// Asks for what the open tab shows, and puts the next request off.
    void Poll();

    Handle<Canvas> canvas;
    Handle<Node> root_;                 ///< the last build
    MarketTab drawn_ = MarketTab::Buy;  ///< the tab of the last build
    float pollAt = 0;                   ///< in real seconds
    AdWaits waits_;                     ///< as last looked at
    bool stale_ = false;
    bool isLocked_ = false;  ///< as the buttons were last drawn
};

void InstallMarket();

/// Draws the whole market: the title, the wallet, the tabs, the open tab's content and the message
/// line. Gives the node that holds all of it.
Handle<Node> DrawMarket(Handle<Node> canvas, MarketTab tab);

}  // namespace Orvessa::Keepwright
