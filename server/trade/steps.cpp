/*
 * Carries out the steps of a live trade from invitation to exchange, and sends gifts. The invited
 * player opens the trade with AcceptTrade, both sides then offer, lock and confirm, and the second
 * confirmation settles it through Exchange. Each step finds the trade anew and works on its own
 * copy. The acting player learns the result from the returned OrderResult and the partner from
 * PushTrade, while ReviewOffer and EndStaleTrades, which answer no order, push to both.
 */
#include "server/trade/steps.hpp"

#include <map>

#include "core/verbatim.hpp"
#include "server/accounts/account.hpp"
#include "server/hero/receipts.hpp"
#include "server/mail/messages.hpp"
#include "server/market/partners.hpp"
#include "server/market/rules.hpp"
#include "server/trade/trades.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr const char* kNoTrade = "Không có giao dịch nào đang mở.";

/// Shows a player his changed trade. If he had locked, he still reads so: he hears that it is over.
void PushChange(Realm& realm, const TradeSide& before, const TradeSide& now) {
    std::optional<OrderResult> news;
    // Only the loss of a lock is news. For other changes the trade is pushed without a message.
    if (before.locked && !now.locked) {
        news = Refused("Khoá đã mở: hãy xem lại đồ và tiền.");
    }
    PushTrade(realm, now.account, news);
}

/// Changes the open trade of a player, and shows the partner what is new.
template <class Change>
OrderResult InOpenTrade(Realm& realm, AccountId account, const Change& change) {
    std::optional<Trade> trade = FindTrade(realm, account);
    if (!trade || !trade->open) {
        return Refused(kNoTrade);
    }
    Trade before = *trade;
    const OrderResult result = change(*trade);
    // The trade itself decides this, not the result: ConfirmTrade may refuse and still unlock, and
    // that has to be stored. Locking twice changes nothing, so it is neither stored nor pushed. A
    // settled trade has been deleted by Exchange, and storing it would bring it back.
    if (!trade->IsSettled() && *trade != before) {
        StoreTrade(realm, *trade);
        PushChange(realm, before.PartnerOf(account), trade->PartnerOf(account));
    }
    return result;
}

/// What each side has got, by its account.
std::map<AccountId, std::vector<Receipt>> Exchange(Realm& realm, const Trade& trade) {
    const TradeSide& host = trade.host;
    const TradeSide& guest = trade.guest;
    // The trade goes first, so a ReviewOffer that is set off while the goods move finds nothing to
    // unlock or store. The sides stay readable, as they belong to the caller's copy.
    DeleteTrade(realm, trade);
    const int fee = FeePercentBetween(realm, host.account, guest.account);
    // Both bundles are held before either is released, so neither side pays with what it is just
    // receiving. The fee percentage is the same in both directions.
    const std::vector<HoldId> fromHost = HoldBundle(realm, host.account, host.offer, Cause::trade);
    const std::vector<HoldId> fromGuest =
        HoldBundle(realm, guest.account, guest.offer, Cause::trade);
    return {{guest.account, ReleaseBundle(realm, fromHost, guest.account, Cause::trade, fee)},
            {host.account, ReleaseBundle(realm, fromGuest, host.account, Cause::trade, fee)}};
}

bool HaveBothSidesTheirOffers(Realm& realm, const Trade& trade) {
    return StillHas(realm, trade.host.account, trade.host.offer) &&
           StillHas(realm, trade.guest.account, trade.guest.offer);
}

/// Takes out of the offer what its owner no longer has. Gives whether there was any.
bool DropLost(Realm& realm, AccountId owner, Bundle& offer) {
    const auto isGone = [&](const OwnedItem& item) { return !StillHas(realm, owner, item); };
    // The three checks are made separately rather than in one `||`, which would stop at the first
    // loss and leave the others in the offer.
    const bool lacksItems = std::erase_if(offer.items, isGone) > 0;
    const bool lacksSilver = TradableOf(realm, owner, Currency::bac) < offer.bac;
    const bool lacksGems = TradableOf(realm, owner, Currency::knb) < offer.knb;
    // An amount is dropped whole, not lowered to what is left: an offer of 100 whose owner has 60
    // becomes 0, and he has to offer anew.
    offer.bac = lacksSilver ? 0 : offer.bac;
    offer.knb = lacksGems ? 0 : offer.knb;
    return lacksItems || lacksSilver || lacksGems;
}

/// The second of the two to confirm brings the exchange about.
OrderResult Settle(Realm& realm, AccountId account, const Trade& trade) {
    // The exchange comes before the messages, because each reader's text needs the receipts of
    // what he himself has got.
    const auto receipts = Exchange(realm, trade);
    const auto success = [&](AccountId reader, AccountId partner) {
        return Done(fmt::format("Giao dịch với {} thành công.{}", Verbatim(NameOf(realm, partner)),
                                NoteOnWaiting(realm, receipts.at(reader))));
    };
    const AccountId partner =
        trade.host.account == account ? trade.guest.account : trade.host.account;
    PushTrade(realm, partner, success(partner, account));
    return success(account, partner);
}

/// A trade or an invitation. `by` is the player who ends it, if one does.
void End(Realm& realm, const Trade& trade, AccountId by = 0) {
    if (trade.open) {
        DeleteTrade(realm, trade);
    } else {
        // With the default `by` of 0 an invitation that merely lapses does not count as taken back
        // by its host.
        DeleteInvitation(realm, trade, /*isTakenBack=*/by == trade.host.account);
    }
}

/// Why the host cannot invite this player now, or nothing.
std::string Hindrance(Realm& realm, AccountId host, AccountId guest) {
    // An invitation keeps the guest busy too, not only an open trade.
    if (FindTrade(realm, guest)) {
        return Verbatim(NameOf(realm, guest)) + " đang bận giao dịch khác.";
    }
    const int seconds = SecondsToInvite(realm, host, guest);
    return seconds == 0 ? ""
                        : fmt::format(
                              "{} chưa nhận lời mời trước của bạn. Chờ {} giây rồi mời "
                              "lại, hoặc để họ mời bạn.",
                              Verbatim(NameOf(realm, guest)), seconds);
}

}  // namespace

OrderResult InviteToTrade(Realm& realm, AccountId host, AccountId guest) {
    if (guest == host || !FindAccount(realm, guest) || !IsThere(realm, guest)) {
        return Refused("Người này hiện không online.");
    }
    const std::optional<Trade> own = FindTrade(realm, host);
    if (own && own->open) {
        return Refused("Hãy kết thúc giao dịch đang có trước.");
    }
    // The two have invited each other, so the second invitation counts as accepting the first.
    if (own && own->host.account == guest) {
        return AcceptTrade(realm, host);
    }
    // Repeating an invitation that still stands gives the same answer, but neither adds a trade
    // nor disturbs the guest again.
    const bool isInvited = own && own->guest.account == guest;
    if (!isInvited) {
        // Asked before the host's own invitation is cancelled, so that a refusal leaves that one
        // standing.
        if (std::string hindrance = Hindrance(realm, host, guest); !hindrance.empty()) {
            return Refused(std::move(hindrance));
        }
        if (own) {
            // Here `own` is an invitation with some third player: one that the host sent is taken
            // back, one that he received is declined. That player is told by CancelTrade.
            CancelTrade(realm, host);
        }
        AddTrade(realm, host, guest);
        PushTrade(realm, guest);
    }
    return Done(fmt::format("Đã mời {} giao dịch.", Verbatim(NameOf(realm, guest))));
}

OrderResult AcceptTrade(Realm& realm, AccountId guest) {
    std::optional<Trade> trade = FindTrade(realm, guest);
    // A host cannot accept his own invitation, and a trade that is already open cannot be accepted
    // again.
    if (!trade || trade->open || trade->guest.account != guest) {
        return Refused("Không có lời mời giao dịch nào.");
    }
    trade->open = true;
    StoreTrade(realm, *trade);
    AllowInvitations(realm, *trade);
    PushTrade(realm, trade->host.account);
    return Done("Đã bắt đầu giao dịch.");
}

OrderResult CancelTrade(Realm& realm, AccountId account) {
    std::optional<Trade> trade = FindTrade(realm, account);
    if (!trade) {
        return Refused(kNoTrade);
    }
    End(realm, *trade, account);
    // `trade` is a local copy, so it still tells which case this was after End has deleted what is
    // stored. The same words complete the partner's message, after the name, and the player's own
    // answer.
    const std::string_view deed = trade->open                      ? "huỷ giao dịch."
                                  : trade->host.account == account ? "rút lời mời giao dịch."
                                                                   : "từ chối lời mời giao dịch.";
    PushTrade(realm, trade->PartnerOf(account).account,
              Refused(fmt::format("{} đã {}", Verbatim(NameOf(realm, account)), deed)));
    return Done(fmt::format("Đã {}", deed));
}

OrderResult OfferInTrade(Realm& realm, AccountId account, const std::optional<Bundle>& offer) {
    return InOpenTrade(realm, account, [&](Trade& trade) {
        if (!offer) {
            return Refused("Không đưa lên được: hãy xem lại đồ và tiền của bạn.");
        }
        // Checked before the trade is touched, so a refused offer leaves the earlier one and the
        // locks in place.
        if (std::string shortage = ShortageOf(realm, account, *offer); !shortage.empty()) {
            return Refused(std::move(shortage));
        }
        trade.SideOf(account).offer = *offer;
        // A lock was given for the goods as they were, so a new offer has to undo it.
        trade.Unlock();
        return Done("Đã đưa lên.");
    });
}

OrderResult LockTrade(Realm& realm, AccountId account, bool lock) {
    return InOpenTrade(realm, account, [&](Trade& trade) {
        if (!lock) {
            trade.Unlock();
            return Done("Đã mở khoá.");
        }
        // A repeated lock must not renew the time in `trade.locked`, or a player could put off the
        // confirmation by locking again and again.
        if (!trade.SideOf(account).locked) {
            trade.SideOf(account).locked = true;
            trade.locked = realm.clock.Now();
        }
        return Done("Đã khoá.");
    });
}

OrderResult ConfirmTrade(Realm& realm, AccountId account) {
    return InOpenTrade(realm, account, [&](Trade& trade) {
        // The countdown travels as text, so a client may be a moment early.
        constexpr double kTolerance = 0.05;
        // With 0.04 seconds left the confirmation passes, with 0.06 it is refused.
        if (!trade.AreBothLocked() || SecondsToConfirm(realm, trade) > kTolerance) {
            return Refused("Hãy đợi cả hai khoá và hết đếm ngược.");
        }
        // Looked at again on each confirmation, since belongings may have changed after the lock.
        // The offers stay as they are here, and only the locks are undone; taking out what is lost
        // is left to ReviewOffer.
        if (!HaveBothSidesTheirOffers(realm, trade)) {
            trade.Unlock();
            return Refused("Đồ hoặc tiền đã thay đổi, hãy xem lại.");
        }
        trade.SideOf(account).confirmed = true;
        // The first confirmation is only noted, and InOpenTrade stores it and shows it to the
        // partner. The second finds the partner's mark and settles at once.
        return trade.PartnerOf(account).confirmed ? Settle(realm, account, trade)
                                                  : Done("Đã xác nhận, chờ người kia.");
    });
}

OrderResult SendGift(Realm& realm, AccountId from, AccountId to,
                     const std::optional<Bundle>& gift) {
    if (!AreOldClanMates(realm, from, to)) {
        // A rule that concerns the sender himself is named first. If there is none, the general
        // condition with its hours is given.
        const std::string rule = ClanRuleFor(realm, from);
        return Refused(rule.empty() ? fmt::format("Chỉ tặng được người cùng bang đủ {} giờ.",
                                                  MarketRulesOf(realm).clanHours)
                                    : rule);
    }
    if (!gift || gift->IsEmpty()) {
        return Refused("Không tặng được: hãy xem lại đồ và tiền của bạn.");
    }
    if (std::string shortage = ShortageOf(realm, from, *gift); !shortage.empty()) {
        return Refused(std::move(shortage));
    }
    constexpr int kNoFee = 0;
    // The gift changes hands here, after all refusals, so the messages below tell of something
    // done. The note on what is waiting goes into the receiver's texts only, not into the sender's
    // answer.
    const std::string note = NoteOnWaiting(
        realm,
        ReleaseBundle(realm, HoldBundle(realm, from, *gift, Cause::gift), to, Cause::gift, kNoFee));
    const std::string goods = Written(realm, *gift);
    PushGift(realm, to,
             fmt::format("{} tặng bạn: {}.{}", Verbatim(NameOf(realm, from)), goods, note));
    SendMessage(realm, {.sender = from,
                        .receiver = to,
                        .kind = MessageKind::system,
                        .text = fmt::format("Đã tặng {}.", goods),
                        .textToReceiver = fmt::format("Đã tặng {}.{}", goods, note),
                        .isKnown = realm.peers.IsOnline(to)});
    return Done(fmt::format("Đã tặng {}: {}.", Verbatim(NameOf(realm, to)), goods));
}

void ReviewOffer(Realm& realm, AccountId account) {
    std::optional<Trade> trade = FindTrade(realm, account);
    if (!trade || !trade->open) {
        return;
    }
    const TradeRecord before = *trade;
    // Usually nothing is lost, and then nothing is stored or pushed. That matters because this
    // runs for every open trade each second.
    if (DropLost(realm, account, trade->SideOf(account).offer)) {
        trade->Unlock();
        StoreTrade(realm, *trade);
        PushChange(realm, before.host, trade->host);
        PushChange(realm, before.guest, trade->guest);
    }
}

void EndStaleTrades(Realm& realm) {
    const DateTime oldest =
        realm.clock.Now() - TimeSpan::FromSeconds(TradeRulesOf(realm).inviteSeconds);
    for (Trade& trade : AllTrades(realm)) {
        // Only an invitation can lapse. With inviteSeconds at 30, one sent 31 seconds ago ends,
        // and one sent exactly 30 seconds ago still stands.
        const bool hasLapsed = !trade.open && trade.invited < oldest;
        const bool areBothThere =
            IsThere(realm, trade.host.account) && IsThere(realm, trade.guest.account);
        if (areBothThere && !hasLapsed) {
            continue;
        }
        // Ends without naming a player, even when one has left. Both are then told, and a
        // departure is given as the reason even if the invitation has lapsed as well.
        End(realm, trade);
        for (const AccountId account : {trade.host.account, trade.guest.account}) {
            const std::string partner = Verbatim(NameOf(realm, trade.PartnerOf(account).account));
            PushTrade(realm, account,
                      Refused(areBothThere
                                  ? fmt::format("Lời mời giao dịch với {} đã hết hạn. Đồ và tiền "
                                                "của bạn còn nguyên.",
                                                partner)
                                  : fmt::format("{} đã rời đi nên không giao dịch được nữa. Đồ và "
                                                "tiền của bạn còn nguyên.",
                                                partner)));
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
