/*
 * Turns what is on the desk into mail requests and takes in the replies. Requests go out through
 * `PmSend`, and replies enter at `OnPmPacket`, which tells a notice from a full answer: only the
 * latter replaces the kept state and the wallet. The unread count lives on the desk, so it starts
 * again from zero with another account.
 */
#include "features/market/models/mail_model.hpp"

#include "engine/text/rich_text.hpp"

namespace Orvessa::Keepwright {

void MailModel::SendOpen() const {
    if (desk.pmPartner >= 1) {
        PmSend(MailOperation::Open, std::to_string(desk.pmPartner));
    } else {
        PmSend(MailOperation::List);
    }
}

void MailModel::Pick(std::int64_t partner) {
    desk.pmPartner = partner;
    desk.ofItem.reset();
    SendOpen();
}

void MailModel::WriteOffer(std::int64_t partner, std::optional<ZarnItem> item) {
    desk.ofSeller = item ? partner : 0;
    desk.ofItem = std::move(item);
}

void MailModel::SendOffer() {
    // The desk must hold an item here, for its id is read without a check.
    PmSend(MailOperation::Offer, std::to_string(desk.ofSeller), std::to_string(desk.ofItem->id),
           fmt::format("{}:{}", desk.ofCur, desk.ofPrice));
    desk.ofItem.reset();
}

void MailModel::CountUnread() {
    tellsUnread_ = true;
    PmSend(MailOperation::List);
}

void MailModel::TellUnread(int unread) const {
    if (unread > desk.pmUnread) {
        News(fmt::format("{} thư chưa đọc — mở CHỢ · THƯ để xem.", unread));
    }
}

void MailModel::OnPmPacket(ZarnPmState answer) {
    if (!answer.notify.empty()) {
        News("[THƯ] " + Untagged(answer.notify));
        // A notice is not kept as state, so the count goes up by one until the next full answer
        // sets it.
        ++desk.pmUnread;
        outdated.Raise();
    } else {
        // Has to run before the count is overwritten: 5 against an old 3 is told, 3 against 3 is
        // not. The exchange makes it happen once for each request to tell.
        if (std::exchange(tellsUnread_, false)) {
            TellUnread(answer.unreadTotal);
        }
        desk.pmUnread = answer.unreadTotal;
        Accept(std::move(answer));
        MarketCounter::knb = state->knb;
        MarketCounter::silver = state->silver;
    }
    changed.Raise();
}

}  // namespace Orvessa::Keepwright
