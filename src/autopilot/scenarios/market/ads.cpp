// One client advertises a sword; the other watches for it, sees the ticker, and haggles.
#include "autopilot/scenarios/market/phases.hpp"
#include "autopilot/scenarios/market/requests.hpp"
#include "autopilot/steps/bag.hpp"
#include "core/strings.hpp"
#include "features/market/rao_ticker.hpp"
#include "features/market/tabs.hpp"

namespace Orvessa::Keepwright {
namespace {

using Market = ZARN_Market;

// Both sides go by this key: the buyer watches for it and the seller looks for it in the bag.
constexpr const char* kSword = "ITEM_DAO_BLUE";
/// Each waits for what the other client does.
constexpr float kPartnerLimit = 150;

StepsOf<Reply> Board(AdsOperation operation, std::string a, std::string b = "",
                     std::string c = "") {
    // Read before sending, so that an answer is told apart from earlier ones by the changed count,
    // however soon it comes.
    const int before = Market::rao.results;
    Market::rao.RaoSend(operation, a, b, c);
    co_return co_await AwaitReply(Market::rao.results, before);
}

StepsOf<Reply> Mail(MailOperation operation, std::string a, std::string b = "",
                    std::string c = "") {
    // The same order as in Board, with the mail's own counter: count first, send second, then wait
    // for a change.
    const int before = Market::pm.results;
    Market::pm.PmSend(operation, a, b, c);
    co_return co_await AwaitReply(Market::pm.results, before);
}

// Gives -1 while no mail state has been loaded, so the log can tell that from an empty purse.
std::int64_t MailSilver() {
    return Market::pm.state ? Market::pm.state->silver : -1;
}

// ---- The buyer

StepsOf<ZarnRaoPost> AwaitWatchedAd(Autopilot& run) {
    co_await Board(AdsOperation::Watch, kSword, "1");
    run.L("RB theo doi {} -> {}", kSword, MarketCounter::lastMessage);
    // Taken after the reply to the watch request, so only a push that comes later ends the wait.
    const int pushes = Market::rao.raoPushWatch;
    const float start = Time::Now();
    if (!co_await AwaitAnswer([pushes] { return Market::rao.raoPushWatch != pushes; },
                              kPartnerLimit)) {
        run.Abort("RB bao THEO DOI: KHONG");
    }
    // Copied, because the haggling goes on over many frames and a later push may replace the last
    // one.
    const ZarnRaoPost ad = *Market::rao.lastPush;
    run.L("RB bao THEO DOI: CO sau {:.0f}s — {} {} {} {}", Time::Now() - start, ad.seller, ad.kind,
          ad.itemName, ad.price);
    co_return ad;
}

/// Other ads may run before it.
Steps WatchTicker(Autopilot& run, std::string item) {
    const float start = Time::Now();
    // The lambda refers to a parameter taken by value, which lives in the coroutine's frame and so
    // lasts through the wait.
    const bool came =
        co_await AwaitAnswer([&item] { return Strings::Contains(ZARN_RaoTicker::last, item); }, 60);
    run.L("RB dong rao chung: {}",
          came ? fmt::format("CO sau {:.0f}s: {}", Time::Now() - start, ZARN_RaoTicker::last)
               : "KHONG trong 60s");
    // A ticker that never shows the item costs only its picture; the run is not failed for it.
    if (came) {
        co_await Seconds(2.5f);
        co_await run.Shot("RA_B_01_TICKER");
    }
    Market::rao.RaoList();
    co_await Seconds(2);
    co_await run.Shot("RA_B_02_BOARD");
}

Steps MakeOffer(Autopilot& run, ZarnRaoPost ad) {
    Market::OpenThread(ad.acc, MarketTabs::AdvertisedItem(ad), 30);
    co_await Seconds(2);
    co_await run.Shot("RA_B_03_OFFER_FORM");
    // Read before the offer, so that the log shows the silver on both sides of it.
    const std::int64_t silver = MailSilver();
    const Reply reply = co_await Mail(MailOperation::Offer, std::to_string(ad.acc),
                                      std::to_string(ad.itemId), "bac:30");
    run.L("RB TRA GIA -> {} | {} | Bac {} -> {} (ky gui 30)", Word(reply),
          MarketCounter::lastMessage, silver, MailSilver());
    // Ends the run here, since without an offer there is nothing for the seller to accept.
    if (reply != Reply::Ok) {
        run.Abort("RB khong tra gia duoc");
    }
    // The reply is not looked at: the phrase is an extra message and the purchase does not hang on
    // it.
    co_await Mail(MailOperation::Phrase, std::to_string(ad.acc), "4");
}

bool IsAccepted(const std::string& serial) {
    // Matches the serial from the ad, so an accepted offer for another sword of the same key does
    // not count.
    return std::ranges::any_of(Market::pm.state->offers, [&](const ZarnOffer& offer) {
        return offer.iAmBuyer && offer.status == "accepted" && offer.item &&
               offer.item->serial == serial;
    });
}

Steps Buy(Autopilot& run) {
    const ZarnRaoPost ad = co_await AwaitWatchedAd(run);
    co_await WatchTicker(run, ad.itemName);
    co_await MakeOffer(run, ad);
    // The open tab asks for the conversation every few seconds.
    const bool accepted =
        co_await AwaitAnswer([&ad] { return IsAccepted(ad.serial); }, kPartnerLimit);
    // The bag is fetched anew before the search, as the sword can only have come into it since the
    // trade.
    co_await FreshBag();
    const bool got =
        InvFind([&](const ZarnItem& item) { return item.serial == ad.serial; }).has_value();
    run.L("RB nguoi ban {} | mon {} trong tui: {} | Bac {}", accepted ? "DA DONG Y" : "CHUA dong y",
          ad.serial, Format::Bool(got), MailSilver());
    // Both are needed: the accepted offer must have been seen within the limit, and the sword with
    // the advertised serial must be in the bag.
    run.failed = run.failed || !accepted || !got;
    co_await run.Shot("RA_B_04_THREAD_DONE");
}

// ---- The seller

/// A second ad right away, and a featured one, are against the rules.
Steps ExpectRefusal(Autopilot& run, std::string what, std::string item, std::string phrase) {
    const Reply reply = co_await Board(AdsOperation::Post, item, "bac:60", phrase);
    run.L("RA {} -> {}", what,
          reply == Reply::Ok ? "OK (SAI!)"
                             : fmt::format("{}: {}", Word(reply), MarketCounter::lastMessage));
    // Only a refusal passes. A post that goes through fails the run, and so does any other reply,
    // but the scenario goes on.
    run.failed = run.failed || reply != Reply::Refused;
}

Steps Advertise(Autopilot& run, ZarnItem sword) {
    const std::string item = "ban:" + std::to_string(sword.id);
    // Reading the state without a test relies on RunRao, which waits for it before it starts the
    // seller.
    const std::int64_t silver = Market::rao.state->silver;
    const Reply reply = co_await Board(AdsOperation::Post, item, "bac:50", "2:0");
    run.L("RA RAO ban {} ma {} -> {} | {}", sword.name, sword.serial, Word(reply),
          MarketCounter::lastMessage);
    // The refusals below mean something only once a first ad stands, so the run ends if this one
    // was not posted.
    if (reply != Reply::Ok) {
        run.Abort("RA khong rao duoc");
    }
    co_await Seconds(1.5f);
    // The fee is not worked out or checked here; the log shows the silver before and after, with a
    // pause for the state to catch up.
    run.L("RA phi rao: Bac {} -> {}", silver, Market::rao.state->silver);
    // Posts the very same item again, so that the ad just made is what stands in its way.
    co_await ExpectRefusal(run, "rao lan 2 ngay", item, "0:0");
    co_await ExpectRefusal(run, "rao NOI BAT (chua mo)", item, "0:1");
    Market::rao.RaoList();
    co_await Seconds(2);
    co_await run.Shot("RA_A_01_POSTED");
}

/// The first conversation in which somebody offers a price.
std::optional<ZarnPmThread> ThreadWithOffer() {
    if (Market::pm.state) {
        for (const ZarnPmThread& thread : Market::pm.state->threads) {
            if (thread.openOffers > 0) {
                return thread;
            }
        }
    }
    return std::nullopt;
}

std::optional<ZarnOffer> OfferToMe() {
    for (const ZarnOffer& offer : Market::pm.state->offers) {
        // Offers made by this client are in the same list and are skipped, as are those no longer
        // open.
        if (!offer.iAmBuyer && offer.status == "open") {
            return offer;
        }
    }
    return std::nullopt;
}

StepsOf<ZarnOffer> AwaitOffer(Autopilot& run) {
    Market::Open(MarketTab::Mail);
    // The offer is found in two stages: the list of conversations only tells how many offers are
    // open, and the offer itself is looked for after its conversation has been opened.
    if (!co_await AwaitAnswer([] { return ThreadWithOffer().has_value(); }, kPartnerLimit)) {
        run.Abort("RA khong nhan duoc tra gia");
    }
    // A copy, so the partner and the name stay valid when the mail state is replaced during the
    // waits below.
    const ZarnPmThread thread = *ThreadWithOffer();
    Market::OpenThread(thread.partner);
    // The result is left unused on purpose of order: the offer is looked up again below, and a
    // missing one ends the run only after the log line and the picture have been made.
    co_await AwaitAnswer([] { return OfferToMe().has_value(); }, kReplyLimit);
    co_await Seconds(1);
    const std::optional<ZarnOffer> offer = OfferToMe();
    std::vector<std::string> texts;
    for (const ZarnPmMsg& message : Market::pm.state->messages) {
        texts.push_back(message.text);
    }
    run.L("RA nhan TRA GIA tu {}: {}", thread.name,
          offer ? fmt::format("{} {} phi {} | tin: {}", offer->price, offer->currency, offer->fee,
                              Strings::Join(texts, " / "))
                : "?");
    co_await run.Shot("RA_A_02_OFFER_IN");
    if (!offer) {
        run.Abort("RA khong thay tra gia");
    }
    co_return *offer;
}

Steps Sell(Autopilot& run) {
    co_await FreshBag();
    // A sword being worn is passed over. The item is copied out of the bag, so its id can still be
    // used after the sale.
    const std::optional<ZarnItem> sword =
        InvFind([](const ZarnItem& item) { return item.key == kSword && !item.equipped; });
    if (!sword) {
        run.Abort("RA khong co {} de rao", kSword);
    }
    co_await Advertise(run, *sword);
    const ZarnOffer offer = co_await AwaitOffer(run);
    // Read before accepting, so that the log shows the silver on both sides of the sale.
    const std::int64_t silver = MailSilver();
    const Reply reply = co_await Mail(MailOperation::Accept, std::to_string(offer.id));
    run.L("RA DONG Y -> {} | {} | Bac {} -> {}", Word(reply), MarketCounter::lastMessage, silver,
          MailSilver());
    // A failed acceptance does not stop the scenario, so the bag is still logged and the last
    // picture still taken.
    run.failed = run.failed || reply != Reply::Ok;
    co_await FreshBag();
    // Only logged, not judged; the buyer's side is the one that fails the run if the sword has not
    // arrived.
    run.L("RA mon con trong tui: {}", Format::Bool(BagHolds(sword->id)));
    co_await run.Shot("RA_A_03_ACCEPTED");
}

}  // namespace

Steps RunRao(Autopilot& run) {
    co_await Seconds(3);
    Market::Open(MarketTab::Ads);
    // Has to come before either side starts, because Advertise reads the board's state directly.
    if (!co_await AwaitAnswer([] { return Market::rao.state.has_value(); }, 15)) {
        run.Abort("RA khong tai duoc bang rao");
    }
    // Any phase other than "rao_a" plays the buyer. The two clients need different phases, since
    // each side waits for what the other does.
    co_await (run.phase == "rao_a" ? Sell(run) : Buy(run));
}

}  // namespace Orvessa::Keepwright
