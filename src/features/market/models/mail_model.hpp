// Messages and price offers between two players.
#pragma once

#include "data/market/mail_state.hpp"
#include "features/market/models/deal_model.hpp"

namespace Orvessa::Keepwright {

struct MailDesk {
    std::int64_t pmPartner = 0;  ///< whose conversation to show; 0 for none
    int pmUnread = 0;            ///< letters

    // The offer being written.
    std::optional<ZarnItem> ofItem;
    std::int64_t ofSeller = 0;
    std::string ofCur = "bac";
    std::int64_t ofPrice = 100;
};

class MailModel : public DealModel<ZarnPmState, MailDesk> {
public:
    MailModel() : DealModel(RequestsID::PM, "[THU]") {}

    void PmSend(MailOperation operation, std::string_view a = "", std::string_view b = "",
                std::string_view c = "") const {
        Send(operation, a, b, c);
    }
    /// Asks for the conversation on the desk, or for the list of all.
    void SendOpen() const;
    /// Shows a conversation that the player has picked.
    void Pick(std::int64_t partner);
    /// Begins an offer for an item of the partner's, or for none.
    void WriteOffer(std::int64_t partner, std::optional<ZarnItem> item);
    /// Sends the offer on the desk, and clears it.
    void SendOffer();
    /// Asks how many letters wait, and tells the player of those that he has not heard of.
    void CountUnread();
    void OnPmPacket(ZarnPmState answer);

private:
    void TellUnread(int unread) const;

    bool tellsUnread_ = false;  ///< with the next answer
};

}  // namespace Orvessa::Keepwright
