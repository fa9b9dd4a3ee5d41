/*
 * Keeps the notice board's state and the ad being written, and turns both into requests. Answers
 * replace the state and raise `changed`, while pushes and ticker lines leave it alone and only
 * raise signals of their own.
 */
#include "features/market/models/ads_model.hpp"

#include "core/lookup.hpp"
#include "engine/text/rich_text.hpp"
#include "features/market/parts/words.hpp"

namespace Orvessa::Keepwright {

bool AdsDesk::HasTarget() const {
    return Sells() ? FindInBag(rItem) != nullptr : !rKey.empty();
}

void AdsDesk::Write(std::string_view kind) {
    // Drops the target of the other kind, so that HasTarget cannot be met by a leftover choice.
    rKind = kind;
    if (Sells()) {
        rKey.clear();
    } else {
        rItem = 0;
    }
}

void AdsModel::RaoList() const {
    RaoSend(AdsOperation::List, desk.raoCat, desk.raoQuery, std::to_string(desk.raoPage));
}

void AdsModel::Search(std::string_view query) {
    desk.raoQuery = query;
    // The new result may not have the page that was open.
    desk.raoPage = 0;
    RaoList();
}

void AdsModel::Post() const {
    // The wish to be featured counts only while the last state allows it, and without a state it
    // is sent as 0.
    const bool featured = desk.rFeatured && state && state->featuredEnabled;
    // Item 42 for 100 bac with phrase 3 goes out as "ban:42", "bac:100" and "3:0".
    RaoSend(AdsOperation::Post,
            desk.Sells() ? fmt::format("ban:{}", desk.rItem) : "mua:" + desk.rKey,
            fmt::format("{}:{}", desk.rCur, desk.rPrice),
            fmt::format("{}:{}", desk.rPhrase, featured ? 1 : 0));
}

bool AdsModel::Watches(std::string_view itemKey) const {
    return state && Includes(state->watch, itemKey);
}

void AdsModel::OnRaoPacket(AdsOperation operation, ZarnRaoState answer) {
    if (operation == AdsOperation::Pushed) {
        TakePush(answer);
        outdated.Raise();
        return;
    }
    if (operation == AdsOperation::Ticker) {
        tickerLine.Raise(answer);
        return;
    }
    // Has to come first, as the lines below read the state that it stores.
    Accept(std::move(answer));
    MarketCounter::silver = state->silver;
    desk.raoPage = state->page;  // the board may have fewer pages by now
    if (state->hasResult && state->ok) {
        outdated.Raise();
    }
    changed.Raise();
}

void AdsModel::TakePush(const ZarnRaoState& answer) {
    const bool watched = answer.pushReason == "watch";
    // Counted even if the push brings no ad; `lastPush` then stays as it was.
    ++(watched ? raoPushWatch : raoPushBoard);
    const std::string about =
        answer.push ? fmt::format("{} {}", answer.push->id, answer.push->itemKey) : "?";
    Log::Info("[RAO] day {} tin {}", answer.pushReason, about);
    if (!answer.push) {
        return;
    }
    lastPush = *answer.push;
    if (watched) {
        News(fmt::format("[THEO DÕI] {} {} {} — {}", Literal(lastPush->seller),
                         lastPush->kind == "ban" ? "rao bán" : "cần mua",
                         Untagged(lastPush->itemName),
                         MarketWords::Price(lastPush->price, lastPush->currency)));
    }
}

}  // namespace Orvessa::Keepwright
