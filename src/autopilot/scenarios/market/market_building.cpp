// The market as a player meets it: without its building, through the building, and every tab.
#include "autopilot/scenarios/market/phases.hpp"
#include "autopilot/scenarios/market/requests.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/upgrade/extra_options.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "features/market/market.hpp"
#include "features/shop/premium_shop.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;
using Market = ZARN_Market;

constexpr const char* kWeapons = "vukhi";

const ZarnMarketState& State() {
    return *Market::market.state;
}

/// Sends a request and logs how it ended.
StepsOf<Reply> MkOp(Autopilot& run, MarketOperation operation, std::string a, std::string b = "",
                    std::string c = "") {
    const int before = Market::market.results;
    Market::market.Send(operation, a, b, c);
    const Reply reply = co_await AwaitReply(Market::market.results, before);
    run.L("MK op {} ({},{},{}) -> {}{}", static_cast<int>(operation), a, b, c, Word(reply),
          reply == Reply::None ? "" : " | " + MarketCounter::lastMessage);
    co_await Seconds(1.2f);
    co_return reply;
}

/// Without the building the server refuses to sell.
Steps ProbeWithoutBuilding(Autopilot& run) {
    const int before = Market::market.results;
    Market::market.Send(MarketOperation::Buy, "0", kWeapons);
    const Reply reply = co_await AwaitReply(Market::market.results, before);
    const bool right =
        reply == Reply::Refused && Strings::Contains(MarketCounter::lastMessage, "CHỢ");
    run.L("MK CHUA CO CHO -> server {}: {}", right ? "TU CHOI dung" : "KHONG CHAN (LOI)",
          MarketCounter::lastMessage);
    run.failed = run.failed || !right;
    Market::Close();
    co_await Seconds(0.5f);
    co_await BuildBuilding(run, cho);
}

Steps OpenThroughBuilding(Autopilot& run) {
    const Handle<Building> building = HomeBuilding(cho);
    if (!building) {
        run.Abort("MK KHONG THAY CONG TRINH CHO");
    }
    building->Selected();
    co_await Seconds(0.8f);
    const Handle<ExtraOptions> options = ExtraOptions::instance;
    const Handle<Button> button = options ? options->optionButton.button : Handle<Button>();
    const std::string label = IsOnOffer(button) ? LblOf(button) : "";
    run.L("MK cong trinh Cho cap {} | nut '{}'", DataLevel(cho), label);
    run.failed = run.failed || label != "Chợ";
    co_await run.Shot("MK_00_CHO_SELECTED");
    if (button) {
        PointerClick(button);
    }
    co_await Seconds(2.5f);
    run.L("MK mo tu cong trinh Cho: {}", Format::Bool(Market::IsOpen()));
    run.failed = run.failed || !Market::IsOpen();
}

Steps LookAtGoods(Autopilot& run) {
    Market::Open(MarketTab::Buy);
    const bool arrived =
        co_await AwaitAnswer([] { return Market::market.state.has_value(); }, kReplyLimit);
    if (!arrived) {
        run.Abort("MK KHONG CO TRANG THAI CHO");
    }
    co_await Seconds(1);
    const ZarnMarketState& state = State();
    run.L("MK tin dang toi da {} (Cho cap {})", state.maxListings, state.choLevel);
    run.failed = run.failed || state.choLevel < 1 || state.maxListings < 1;
    run.L("MK cho: {} loai, catalog {} mon, xem {} tin ({}), lam moi sau {}s, Kim {} Bac {}",
          state.categories.size(), state.catalog.size(), state.view.size(), state.category,
          state.nextRefreshSec, state.knb, state.silver);
    co_await run.Shot("MK_01_BUY_" + state.category);
}

/// The first listing for silver that the player can pay, in the first category that has one.
StepsOf<std::optional<ZarnMarketListing>> FindListing(Autopilot& run) {
    const std::vector<std::string> categories = State().categories;
    for (const std::string& category : categories) {
        Market::market.desk.cat = category;
        Market::market.Send(MarketOperation::View, category);
        co_await AwaitAnswer([&] { return State().category == category; }, kReplyLimit);
        for (const ZarnMarketListing& listing : State().view) {
            const bool canPay = listing.currency == "bac" && listing.price <= State().silver;
            if (!listing.mine && canPay) {
                run.L("MK thay tin {} {} ma {} luyen {} gia {} {} cua {}", listing.id,
                      listing.item.name, listing.item.serial, listing.item.roll, listing.price,
                      listing.currency, listing.seller);
                co_return listing;
            }
        }
    }
    co_return std::nullopt;
}

Steps BuyOne(Autopilot& run) {
    const std::optional<ZarnMarketListing> listing = co_await FindListing(run);
    if (!listing) {
        run.L("MK khong co tin nao cua nguoi khac (chua gieo?)");
        co_return;
    }
    co_await Seconds(0.8f);
    co_await run.Shot("MK_02_BUY_VIEW");
    const std::int64_t before = State().silver;
    const Reply reply =
        co_await MkOp(run, MarketOperation::Buy, std::to_string(listing->id), listing->category);
    run.L("MK sau MUA: Bac {} -> {}{}", before, State().silver,
          reply == Reply::Ok ? "" : " (MUA THAT BAI)");
    run.failed = run.failed || reply != Reply::Ok;
    co_await run.Shot("MK_03_BOUGHT");
}

StepsOf<std::optional<ZarnMarketListing>> PutOnSale(Autopilot& run, ZarnItem item) {
    Market::Open(MarketTab::Sell);
    co_await Seconds(1.5f);
    Market::SelectForSale(item.id, 123);
    co_await Seconds(0.8f);
    co_await run.Shot("MK_04_SELL_FORM");
    co_await MkOp(run, MarketOperation::List, std::to_string(item.id), "bac", "123");
    co_await FreshBag();

    std::optional<ZarnMarketListing> own;
    for (const ZarnMarketListing& listing : State().mine) {
        if (listing.item.id == item.id) {
            own = listing;
        }
    }
    run.L("MK dang ban: {} | tui con mon? {}",
          own ? fmt::format("tin {} ma {} con {}s", own->id, own->item.serial, own->expiresSec)
              : "KHONG THAY",
          Format::Bool(BagHolds(item.id)));
    run.failed = run.failed || !own;
    Market::Open(MarketTab::Sell);
    co_await Seconds(1.5f);
    co_await run.Shot("MK_05_LISTED");
    co_return own;
}

Steps SellOne(Autopilot& run) {
    co_await FreshBag();
    const std::optional<ZarnItem> item = SpareGear();
    if (!item) {
        run.Fail("MK khong co mon de ban");
        co_return;
    }
    if (const auto own = co_await PutOnSale(run, *item)) {
        co_await MkOp(run, MarketOperation::Withdraw, std::to_string(own->id));
        co_await FreshBag();
        run.L("MK GO tin -> mon ve tui: {}", Format::Bool(BagHolds(item->id)));
        run.failed = run.failed || !BagHolds(item->id);
    }
    co_await MkOp(run, MarketOperation::List, std::to_string(item->id), "knb", "5");
}

Steps AskForOne(Autopilot& run) {
    const std::int64_t premium = State().knb;
    co_await MkOp(run, MarketOperation::Refresh, "", kWeapons);
    run.L("MK lam moi: Kim {} -> {}", premium, State().knb);

    Market::Open(MarketTab::Request);
    co_await Seconds(1.5f);
    const std::vector<ZarnCatalogEntry> weapons = Market::market.KindsOf(kWeapons);
    if (weapons.empty()) {
        co_return;
    }
    const std::string key = weapons.front().key;
    co_await MkOp(run, MarketOperation::Request, key, "bac", "40");
    std::optional<ZarnBuyReq> own;
    for (const ZarnBuyReq& request : State().myRequests) {
        if (request.itemKey == key) {
            own = request;
        }
    }
    run.L("MK cau mua: {} | Bac {}",
          own ? fmt::format("tin {} {}", own->id, own->itemName) : "KHONG THAY", State().silver);
    Market::Open(MarketTab::Request);
    co_await Seconds(1.5f);
    co_await run.Shot("MK_06_REQUEST");
    if (!own) {
        run.failed = true;
        co_return;
    }
    co_await MkOp(run, MarketOperation::CancelRequest, std::to_string(own->id));
    run.L("MK huy cau mua -> Bac {}", State().silver);
}

Steps LookAtMonthCard(Autopilot& run) {
    const auto& channel = ZARN_BaoCac::channel;
    ZARN_BaoCac::Open(/*topUp=*/false);
    co_await run.Wait([&] { return channel.state.has_value(); }, kReplyLimit, "Bao Cac",
                      /*fatal=*/true);
    co_await Seconds(1);
    co_await run.Shot("MK_08_BAOCAC");
    if (!channel.state) {
        co_return;
    }
    const std::int64_t balance = channel.state->balance;
    const bool claimable = channel.state->monthClaimable;
    run.L("MK goi thang: con {} ngay, nhan duoc {}, KNB {}", channel.state->monthDays,
          Format::Bool(claimable), balance);
    if (claimable) {
        const int results = channel.results;
        ZARN_BaoCac::I->ClaimMonth();
        co_await AwaitAnswer([&] { return channel.results != results; }, kReplyLimit);
        run.L("MK NHAN goi thang: {} | KNB {} -> {} | con nhan {}", channel.state->message, balance,
              channel.state->balance, Format::Bool(channel.state->monthClaimable));
        run.failed = run.failed || channel.results == results;
        co_await run.Shot("MK_09_MONTH_CLAIMED");
    }
    ZARN_BaoCac::Close();
    co_await Seconds(0.8f);
}

Steps LookAtBag(Autopilot& run) {
    ZARN_SliceUI::I->OpenGear();
    co_await Seconds(2);
    const auto items = Autopilot::S()->items;
    const auto refined = [](const ZarnItem& item) { return item.roll > 0; };
    const auto numbered = [](const ZarnItem& item) { return !item.serial.empty(); };
    run.L("MK tui: {}/{} mon co ma; mon co luyen: {}", std::ranges::count_if(items, numbered),
          items.size(), std::ranges::count_if(items, refined));
    auto shown = std::ranges::find_if(items, refined);
    if (shown == items.end()) {
        shown = std::ranges::find_if(items, numbered);
    }
    if (shown != items.end()) {
        ZARN_SliceUI::I->Panel<GearScreen>().SelectItem(shown->id);
        co_await Seconds(1.2f);
        co_await run.Shot("MK_10_BAG_SERIAL");
    }
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
}

/// The corners of a home button, in pixels from the bottom left.
std::optional<Rect> HomeButton(const char* name, Inactive hidden) {
    const Handle<Node> button =
        ZARN_SliceUI::I ? ZARN_SliceUI::I->GetNode()->FindDeep(name) : Handle<Node>();
    const bool counts = button && (hidden == Inactive::Include || button->ActiveInHierarchy());
    return counts ? std::optional(button->Get<LayoutRect>()->WorldRect()) : std::nullopt;
}

bool IsOnScreen(const std::optional<Rect>& button) {
    const Vec2 screen = Screen::Size();
    return button && button->x >= 0 && button->y >= 0 && button->Right() <= screen.x &&
           button->Top() <= screen.y;
}

const char* Visibility(const std::optional<Rect>& button) {
    if (!button) {
        return "KHONG THAY";
    }
    return IsOnScreen(button) ? "TRONG MAN" : "RA NGOAI";
}

}  // namespace

Steps RunMarket(Autopilot& run) {
    co_await Seconds(3);
    if (DataLevel(cho) == 0) {
        co_await ProbeWithoutBuilding(run);
    }
    co_await OpenThroughBuilding(run);
    co_await LookAtGoods(run);
    co_await BuyOne(run);
    co_await SellOne(run);
    co_await AskForOne(run);
    Market::Open(MarketTab::Trade);
    co_await Seconds(2);
    co_await run.Shot("MK_07_TRADE_LOBBY");
    Market::Close();
    co_await Seconds(0.8f);
    co_await LookAtMonthCard(run);
    co_await LookAtBag(run);
}

Steps RunAspect(Autopilot& run) {
    co_await Seconds(7);
    const std::string tag = fmt::format("{}x{}", Screen::Width(), Screen::Height());
    const auto market = HomeButton("BtnMarket", Inactive::Skip);
    // The bar keeps its place, and hides it.
    const auto sect = HomeButton("BtnSect", Inactive::Include);
    const std::string place = market ? fmt::format("y {:.0f}..{:.0f} x..{:.0f} ", market->y,
                                                   market->Top(), market->Right())
                                     : "";
    run.L("AS {} ti le {:.2f} | nut CHO {}{} | nut MON PHAI {}", tag,
          static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height()), place,
          Visibility(market), Visibility(sect));
    run.failed = run.failed || !IsOnScreen(market) || !IsOnScreen(sect);
    co_await run.Shot("AS_" + tag + "_01_HOME");

    ZARN_Market::Open(MarketTab::Ads);
    co_await Seconds(2.5f);
    co_await run.Shot("AS_" + tag + "_02_RAO");
    ZARN_Market::Close();
    co_await Seconds(0.6f);

    ZARN_BaoCac::Open(/*topUp=*/false);
    co_await Seconds(2.5f);
    co_await run.Shot("AS_" + tag + "_03_BAOCAC");
    ZARN_BaoCac::Close();
}

}  // namespace Orvessa::Keepwright
