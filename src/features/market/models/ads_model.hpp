// The notice board, and the items that the player watches for.
#pragma once

#include "data/market/ads_state.hpp"
#include "features/market/models/deal_model.hpp"

namespace Orvessa::Keepwright {

struct AdsDesk {
    std::string raoCat;  ///< empty for all
    std::string raoQuery;
    int raoPage = 0;

    // The ad being written.
    std::string rKind = "ban";  ///< "ban" sells `rItem`, "mua" wants `rKey`
    std::int64_t rItem = 0;
    std::string rKey;
    std::string rCur = "bac";
    std::int64_t rPrice = 100;
    int rPhrase = 0;  ///< 0 is none
    bool rFeatured = false;

    bool Sells() const { return rKind == "ban"; }
    /// False too once the item to sell has left the bag.
    bool HasTarget() const;
    void Write(std::string_view kind);
};

class AdsModel : public DealModel<ZarnRaoState, AdsDesk> {
public:
    AdsModel() : DealModel(RequestsID::RAO, "[RAO]") {}

    void RaoSend(AdsOperation operation, std::string_view a = "", std::string_view b = "",
                 std::string_view c = "") const {
        Send(operation, a, b, c);
    }
    /// Asks for the page on the desk.
    void RaoList() const;
    /// Looks for these words from the first page on.
    void Search(std::string_view query);
    /// Sends the ad on the desk.
    void Post() const;
    void OnRaoPacket(AdsOperation operation, ZarnRaoState answer);

    bool Watches(std::string_view itemKey) const;

    int raoPushWatch = 0;  ///< ads pushed for a watched item, and
    int raoPushBoard = 0;  ///< for any other reason
    OfAccount<ZarnRaoPost> lastPush;

    Signal<const ZarnRaoState&> tickerLine;

private:
    void TakePush(const ZarnRaoState& answer);
};

}  // namespace Orvessa::Keepwright
