// The notice board: a page of ads, the form for an ad, and the items that the player watches for.
#include <algorithm>
#include <tuple>

#include "features/market/deal_parts.hpp"
#include "features/market/item_cells.hpp"
#include "features/market/market.hpp"
#include "features/market/tabs.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/hero_words.hpp"
#include "services/language/i18n.hpp"

namespace Orvessa::Keepwright::MarketTabs {
using namespace HeroParts;
using namespace MarketColors;
using namespace MarketWords;
namespace {

using enum TextAlign;

// Rows are 74 high with a gap of 6, so the eighth begins at 306 + 7 * 80 = 866 and ends at 940,
// just above the pager at 950. A higher number would draw ads over the pager.
constexpr int kMostAds = 8;
constexpr Color kFeatured{0.26f, 0.19f, 0.06f, 0.98f};
constexpr Color kSellTag{0.2f, 0.42f, 0.2f, 1};
constexpr Color kWantTag{0.45f, 0.27f, 0.12f, 1};

// The key is compared with the desk's category and completes the icon name; the label is only
// shown. The empty key stands for no filter.
struct Category {
    const char* key;
    const char* label;
};
/// Fixed, since the board can be read before the market's own state has come.
constexpr Category kCategories[] = {
    {"", "Tất cả"},   {"vukhi", "Vũ khí"},     {"ao", "Áo"},        {"non", "Nón"},
    {"giay", "Giày"}, {"phukien", "Phụ kiện"}, {"bikip", "Bí kíp"}, {"vatpham", "Vật phẩm"},
};

AdsModel& Board() {
    return ZARN_Market::rao;
}

// The player's choices that are not sent yet: category, page, query, and the item, price and
// phrase of the form. The builders read them and the buttons write them, so they outlast each
// rebuild of the page.
AdsDesk& Desk() {
    return Board().desk;
}

// The buttons are 136 wide and 142 apart, so the eight of them reach from 90 to 1220 and stay
// within the board's right edge at 1240.
void AddCategories(Handle<Node> root) {
    for (int i = 0; i < Count(kCategories); ++i) {
        const auto [key, label] = kCategories[i];
        const std::string icon = i == 0 ? "ui2_mk_cho" : std::string("ui2_mk_cat_") + key;
        // RaoList takes no arguments, so the category and the page must be on the desk before the
        // call. The page goes back to 0, since the new category may have fewer pages than the old
        // one. The captured key points into the constant table, which outlives the button.
        const auto show = [key] {
            Desk().raoCat = key;
            Desk().raoPage = 0;
            Board().RaoList();
            ZARN_Market::Rebuild();
        };
        Kit::BtnIcon(AddButton(root, "RC" + std::to_string(i), label,
                               Edges{90, 196, 226, 240}.Moved(142 * static_cast<float>(i), 0),
                               {.size = 16, .primary = Desk().raoCat == key}, show),
                     ZARN_Art::U(icon), 2);
    }
}

void AddSearch(Handle<Node> root) {
    // The field belongs to the market page and is only placed here, so the text in it is not
    // created anew with the buttons. The actions read it when pressed, not when drawn.
    KeptField& search = ZARN_Market::I->search;
    search.Place(root, {90, 252, 510, 296});
    AddButton(root, "RFind", "TÌM", {516, 250, 616, 296}, {.size = 20},
              [&search] { Board().Search(search.Text()); });
    // Only shown while a query is in force. The field and the query are separate, so both are
    // emptied; otherwise the old words would stay in the field above an unfiltered board.
    if (!Desk().raoQuery.empty()) {
        AddButton(root, "RClr", "✕", {622, 250, 672, 296}, {.size = 20, .primary = false},
                  [&search] {
                      search.SetText("");
                      Board().Search("");
                  });
    }
}

// `sells` is seen from the side of the one who posted the ad. The icon, the tag's colour and its
// word all follow from it and must agree.
void AddKindTag(Handle<Node> root, const std::string& number, bool sells, float top) {
    const Edges tag{106, top + 6, 196, top + 30};
    AddIcon(root, "PKI" + number, ZARN_Art::U(sells ? "ui2_mk_ban" : "ui2_mk_caumua"),
            {120, top + 30, 182, top + 72});
    AddBox(root, "PK" + number, tag, sells ? kSellTag : kWantTag);
    AddLine(root, "PKT" + number, sells ? "BÁN" : "CẦN MUA", tag,
            {.size = 14, .color = kWhite, .align = Center, .bold = true});
}

void AddTexts(Handle<Node> root, const std::string& number, const ZarnRaoPost& ad, float top) {
    std::string details = ad.statText;
    // The separator is only written when something stands before the serial: stats "A" with serial
    // "B" give "A · mã B", and without stats the result is "mã B".
    if (!ad.serial.empty()) {
        details += (details.empty() ? "mã " : " · mã ") + ad.serial;
    }
    AddLine(root, "PN" + number,
            fmt::format("{}{}  <size=75%><color=#C9B98F>{}</color></size>", ad.featured ? "★ " : "",
                        Tinted(ad.itemName, Items::RarityColor(ad.rarity)), details),
            {206, top + 4, 760, top + 40}, {.size = 22, .color = INK})
        ->SetOverflow(TextOverflow::Ellipsis);
    const std::string phrase = ad.phraseText.empty() ? "" : " · " + ad.phraseText;
    // The seller's name is kept out of the translated part and passed through Literal, as it is a
    // player's own text and not a phrase of the game.
    AddQuote(root, "PS" + number,
             Literal(ad.seller) + ZARN_I18N::T(" · còn " + Time2(ad.leftSec) + phrase),
             {206, top + 40, 760, top + 70}, {.size = 16, .color = DIM});
    AddLine(root, "PP" + number, Price(ad.price, ad.currency), {760, top, 900, top + 74},
            {.size = 24, .color = CurCol(ad.currency), .align = Right, .bold = true});
}

/// Answers an ad that wants an item, with the plainest from the bag: nobody bids more for a better.
void AddOffer(Handle<Node> root, const std::string& name, const ZarnRaoPost& ad,
              const Edges& edges) {
    // Bag returns a copy, so dropping the items of other kinds leaves the player's real items
    // alone.
    std::vector<ZarnItem> bag = MarketGoods::Bag();
    std::erase_if(bag, [&](const ZarnItem& item) { return item.key != ad.itemKey; });
    // The tuple compares plus first, then washed, then roll, and a later value only decides when
    // the earlier ones are equal. An item with plus 0 and a high roll is therefore offered before
    // one with plus 1 and a low roll. When nothing is left, the result is the end of the bag,
    // which turns the button off and shows the reason instead.
    const auto mine = std::ranges::min_element(bag, {}, [](const ZarnItem& item) {
        return std::tuple(item.plus, item.washed, item.roll);
    });
    const bool hasIt = mine != bag.end();
    const MarketGoods::NoneOfIt none = MarketGoods::WhyNone(ad.itemKey);
    AddButton(root, name, hasIt ? "TÔI CÓ" : none.word, edges,
              {.size = 16, .primary = hasIt, .enabled = hasIt, .whyNot = std::string(none.reason)},
              [to = ad.acc, item = hasIt ? mine->id : 0] {
                  // Only the account and the item's id are captured, because the local bag is gone
                  // by the time the button is pressed. The offer is sent first, then the thread
                  // with that player is opened.
                  ZARN_Market::pm.PmSend(MailOperation::Have, std::to_string(to),
                                         std::to_string(item));
                  ZARN_Market::OpenThread(to);
              });
}

// The player's own ad gets one wide button that deletes it, and nothing else. On another player's
// ad the contact button stands on the left, and the second place holds a bid if the ad sells, or
// an offer from the bag if it wants an item.
void AddContacts(Handle<Node> root, const std::string& number, const ZarnRaoPost& ad, float top) {
    const Edges second{1138, top + 8, 1232, top + 66};
    if (ad.mine) {
        AddDealButton(root, "PD" + number, "GỠ TIN", {1040, top + 8, 1232, top + 66},
                      {.size = 18, .primary = false},
                      [id = ad.id] { Board().RaoSend(AdsOperation::Delete, std::to_string(id)); });
        return;
    }
    AddButton(root, "PC" + number, "LIÊN HỆ", {1040, top + 8, 1132, top + 66},
              {.size = 16, .primary = false}, [to = ad.acc] { ZARN_Market::OpenThread(to); });
    if (ad.kind != "ban") {
        AddOffer(root, "PH" + number, ad, second);
        return;
    }
    // The whole ad is copied into the action, since the reference given to this function need not
    // last until the press.
    AddButton(root, "PO" + number, "TRẢ GIÁ", second, {.size = 16},
              [ad] { ZARN_Market::OpenThread(ad.acc, AdvertisedItem(ad), ad.price, ad.currency); });
}

// Watching goes by the kind of item and not by the ad, so two ads with the same key show the same
// mark. The button sends the opposite of what was true when it was drawn: "0" to stop, "1" to
// start.
void AddWatch(Handle<Node> root, const std::string& number, const std::string& key, float top) {
    const bool watched = Board().Watches(key);
    const Handle<Button> button = AddButton(
        root, "PW" + number, watched ? "ĐANG\nTHEO DÕI" : "THEO\nDÕI",
        {908, top + 8, 1032, top + 66}, {.size = 13, .primary = watched},
        [key, watched] { Board().RaoSend(AdsOperation::Watch, key, watched ? "0" : "1"); });
    Kit::BtnIcon(button, ZARN_Art::U("ui2_mk_theodoi"), 4);
    // The words carry their own line break; with wrapping off, the label breaks there and nowhere
    // else.
    button->GetNode()->Find<Label>("Label")->SetWrap(false);
}

// The index sets the row's place and also ends the name of each node in it, so it must be unique
// on the page. The parts get only the top of the row and place themselves from there.
void AddAd(Handle<Node> root, const ZarnRaoPost& ad, int index) {
    const std::string number = std::to_string(index);
    const Edges row = Edges{90, 306, 1240, 380}.Row(index, 6);
    AddPanel(root, "P" + number, row, ad.featured ? kFeatured : CARD);
    AddBox(root, "PR" + number, {row.l, row.t, row.l + 6, row.b}, Items::RarityColor(ad.rarity));
    AddKindTag(root, number, ad.kind == "ban", row.t);
    AddTexts(root, number, ad, row.t);
    AddWatch(root, number, ad.itemKey, row.t);
    AddContacts(root, number, ad, row.t);
}

void AddPager(Handle<Node> root, const ZarnRaoState& state) {
    // The page is read from the desk at the press, so quick presses add up before an answer comes.
    // Clamp holds it between 0 and the last page known when drawn: with 3 pages, ▶ on page index 2
    // stays at 2, though the list is still requested.
    const auto addTurn = [&](const char* name, const char* label, const Edges& edges, int by) {
        AddButton(root, name, label, edges, {.size = 20, .primary = false, .repeats = true},
                  [by, last = state.pages - 1] {
                      Desk().raoPage = Clamp(Desk().raoPage + by, 0, last);
                      Board().RaoList();
                  });
    };
    addTurn("RPp", "◀", {90, 950, 160, 990}, -1);
    // Shows the page of the state that came, not the one on the desk, so the number matches the
    // ads in view. Pages count from 0, hence the + 1.
    AddLine(root, "RPt", fmt::format("{}/{}", state.page + 1, state.pages), {164, 950, 244, 990},
            {.size = 18, .color = DIM, .align = Center});
    addTurn("RPn", "▶", {248, 950, 318, 990}, 1);
}

void AddBoard(Handle<Node> root, const ZarnRaoState& state) {
    AddText(root, "RT",
            fmt::format("{} tin · mới nhất trước · tin sống {} phút · dòng rao chung 1 tin / {} "
                        "giây",
                        state.total, state.lifeMin, state.tickerSec),
            {680, 250, 1240, 296}, {.size = 17, .color = DIM, .align = Right});
    // An empty board has two meanings: without a query the category has no ads, and with one
    // nothing matched. The second message repeats the query, which goes through Literal because
    // the player typed it.
    if (state.posts.empty()) {
        const std::string& query = Desk().raoQuery;
        AddQuote(root, "RE",
                 query.empty() ? ZARN_I18N::T("Chưa có tin rao nào ở mục này.")
                               : fmt::format("{} \"{}\".", ZARN_I18N::T("Không có tin nào khớp"),
                                             Literal(query)),
                 {90, 420, 1240, 470}, {.size = 24, .color = DIM, .align = Center});
    }
    for (int i = 0; i < std::min(Count(state.posts), kMostAds); ++i) {
        AddAd(root, state.posts[i], i);
    }
    // With one page or none there is nothing to turn, and the pager's last index would be 0 or
    // below.
    if (state.pages > 1) {
        AddPager(root, state);
    }
}

// ---- The form for an ad, and the watched items

constexpr Edges kGoods{1284, 288, 1836, 428};  ///< where the item is chosen
constexpr Color kGround{0.12f, 0.09f, 0.07f, 0.98f};
constexpr int kMostOfAll = 8;  ///< kinds while no category is chosen: the form is often built anew
// Two columns of four rows, 40 apart: the last row ends at 842 + 3 * 40 = 962.
constexpr int kMostWatched = 8;

/// A button of the form that only changes what is on the desk.
void AddChoice(Handle<Node> root, const char* name, std::string_view label, const Edges& edges,
               const ButtonLook& look, Action choose) {
    // The choice is made before the rebuild, so the new page already shows it. Nothing is sent
    // from here.
    AddButton(root, name, label, edges, look, [choose = std::move(choose)] {
        choose();
        ZARN_Market::Rebuild();
    });
}

void AddBag(Handle<Node> root) {
    BagCells(
        root,
        {.prefix = "FB", .view = kGoods, .cell = {64, 64}, .gap = 4, .stripe = 3, .iconInset = 6},
        [](const ZarnItem& item) { return item.id == Desk().rItem; },
        [](const ZarnItem& item) {
            // A new item replaces the price as well, so a sum set for the former item is not
            // carried over. The currency changes with it, as the proposed price is counted in
            // "bac".
            Desk().rItem = item.id;
            Desk().rCur = "bac";
            Desk().rPrice = MarketGoods::ProposedPrice(item);
            ZARN_Market::Rebuild();
        });
}

// Uses the same category as the board, so the row of categories above filters both. Without a
// category the list is cut to kMostOfAll; with one, the whole category is listed and can be
// scrolled.
void AddKinds(Handle<Node> root) {
    const std::vector<ZarnCatalogEntry> kinds = ZARN_Market::market.KindsOf(Desk().raoCat);
    const int shown = Desk().raoCat.empty() ? std::min(Count(kinds), kMostOfAll) : Count(kinds);
    // Two columns, filled row by row: index 5 is in column 1 and row 2, so its cell begins at 274,
    // 68.
    const auto cell = [](int i) {
        return Edges{0, 0, 268, 30}.Moved(274 * static_cast<float>(i % 2),
                                          34 * static_cast<float>(i / 2));
    };
    // The content is as high as the bottom of the last cell: 7 kinds end in row 3, at 30 + 3 * 34
    // = 132.
    const Handle<Node> rows =
        AddList(root, "Kinds" + Desk().raoCat, kGoods, cell(std::max(0, shown - 1)).b)->content;
    for (int i = 0; i < shown; ++i) {
        AddChoice(rows, ("FC" + std::to_string(i)).c_str(), kinds[i].name, cell(i),
                  {.size = 14, .primary = kinds[i].key == Desk().rKey}, [kind = kinds[i]] {
                      // The kind is captured as a copy, because the list of kinds is local.
                      // Propose only changes the currency and the price if the kind has a price;
                      // otherwise the former ones stay.
                      Desk().rKey = kind.key;
                      MarketGoods::Propose(kind, Desk().rCur, Desk().rPrice);
                  });
    }
}

// Serves both as the line under the goods and as the reason on a disabled post button, so it must
// say what is still to be chosen. An item that has left the bag or is now worn is not found, and
// the text asks for a choice again. A kind that the catalogue does not know is shown by its key.
std::string TargetText() {
    if (Desk().Sells()) {
        const ZarnItem* item = MarketGoods::FindInBag(Desk().rItem);
        return item != nullptr ? "Rao bán: " + ItemName(*item) : "Chọn món muốn rao bán.";
    }
    if (Desk().rKey.empty()) {
        return "Chọn món cần mua (lọc theo loại ở trên).";
    }
    const ZarnCatalogEntry* kind = ZARN_Market::market.FindKind(Desk().rKey);
    return "Cần mua: " + (kind != nullptr ? kind->name : Desk().rKey);
}

void AddTarget(Handle<Node> root) {
    const auto addKind = [&](const char* name, const char* label, const Edges& edges,
                             const char* kind) {
        AddChoice(root, name, label, edges, {.size = 18, .primary = Desk().rKind == kind},
                  [kind] { Desk().Write(kind); });
    };
    addKind("FKb", "BÁN", {1284, 240, 1410, 280}, "ban");
    addKind("FKm", "CẦN MUA", {1416, 240, 1560, 280}, "mua");
    // The bag and the kinds share the area kGoods, so only one of them is ever built.
    Desk().Sells() ? AddBag(root) : AddKinds(root);
    AddLine(root, "FSel", TargetText(), {1284, 428, 1830, 460}, {.size = 19, .color = INK});
}

void AddPrice(Handle<Node> root) {
    CurToggleS(root, {"FCk", "FCn"}, {1284, 466, 1380, 506}, Desk().rCur, [](const char* currency) {
        Desk().rCur = currency;
        ZARN_Market::Rebuild();
    });
    // Passes the desk's own price by reference: the step buttons write straight into it, and no
    // action is needed here to take the result over.
    PriceRowS(root, "FP", {1274, 514}, Desk().rPrice);
}

void AddPhrase(Handle<Node> root, const ZarnRaoState& state) {
    const std::vector<std::string>& phrases = state.phrases;
    const int phrase = Desk().rPhrase;
    // Index 0 stands for no phrase, so the first entry of the list is never offered. An index
    // beyond the list, as when a newer state has fewer phrases, is also shown as none.
    const bool hasPhrase = phrase > 0 && phrase < Count(phrases);
    AddChoice(root, "FPh", "Câu: " + (hasPhrase ? phrases[phrase] : "(không kèm câu)"),
              {1284, 566, 1830, 604}, {.size = 15, .primary = false, .repeats = true},
              [count = Count(phrases)] {
                  // Goes round through "none": with 4 phrases the order is 0, 1, 2, 3, 0. With an
                  // empty list it stays at 0.
                  const int next = Desk().rPhrase + 1;
                  Desk().rPhrase = next < count ? next : 0;
              });
}

void AddFeatured(Handle<Node> root, const ZarnRaoState& state) {
    // The wait is only added to the label; the choice can still be switched while it runs.
    const int wait = Board().Waits().featured;
    AddChoice(root, "FFt",
              fmt::format("{} +{} Bạc{}", Desk().rFeatured ? "★ NỔI BẬT (DEV)" : "☆ nổi bật (DEV)",
                          state.featuredCost, wait >= 1 ? " · chờ " + Time2(wait) : ""),
              {1284, 610, 1830, 646}, {.size = 14, .primary = Desk().rFeatured},
              [] { Desk().rFeatured = !Desk().rFeatured; });
}

void AddPost(Handle<Node> root, const ZarnRaoState& state) {
    const int wait = Board().Waits().any;
    const bool mayPost = wait < 1;
    // The mark may still be on the desk when the state no longer allows featured ads and its
    // button is not drawn. Checking both keeps the extra cost out of the sum shown.
    const bool featured = Desk().rFeatured && state.featuredEnabled;
    // Widened before the addition, so that the sum is made in 64 bits.
    const std::int64_t cost = std::int64_t{state.cost} + (featured ? state.featuredCost : 0);
    Kit::BtnIcon(AddDealButton(
                     root, "FGo",
                     mayPost ? fmt::format("RAO ({} Bạc)", cost) : fmt::format("CHỜ {} GIÂY", wait),
                     {1284, 654, 1830, 708},
                     {.size = 22,
                      .enabled = mayPost && Desk().HasTarget(),
                      .whyNot = mayPost ? TargetText() : ""},
                     [] { Board().Post(); }),
                 ZARN_Art::U("ui2_mk_rao"), 5);
    AddLine(root, "FRule",
            fmt::format("Mỗi người 1 tin / 5 phút · tin sống {} phút · Bạc: {}", state.lifeMin,
                        WrittenNumber(state.silver)),
            {1284, 714, 1830, 750}, {.size = 15, .color = DIM});
}

void AddWatched(Handle<Node> root, const ZarnRaoState& state) {
    AddHeading(root, "WH",
               fmt::format("ĐANG THEO DÕI ({}/{}) — có người rao là báo ngay", state.watch.size(),
                           state.maxWatch),
               {1270, 770, 1840, 800}, 18);
    // The heading gives the true number of watched kinds, even when only the first eight get a
    // button.
    for (int i = 0; i < std::min(Count(state.watch), kMostWatched); ++i) {
        const std::string& key = state.watch[i];
        // The names run parallel to the keys and may be fewer; a key without a name is shown as it
        // is. Pressing sends "0", which ends the watch.
        AddButton(root, "WC" + std::to_string(i),
                  "✕ " + (InRange(i, state.watchNames) ? state.watchNames[i] : key),
                  Edges{1270, 806, 1550, 842}.Moved(286 * static_cast<float>(i % 2),
                                                    40 * static_cast<float>(i / 2)),
                  {.size = 14, .primary = false},
                  [key] { Board().RaoSend(AdsOperation::Watch, key, "0"); });
    }
}

/// The form for an ad, and the watched items, right of the board.
void BuildAdForm(Handle<Node> root) {
    // Needs the state to be there; BuildRao returns before this call when it is not.
    const ZarnRaoState& state = *Board().state;
    AddPanel(root, "FBg", {1270, 196, 1840, 760}, kGround);
    AddHeading(root, "FH", "RAO TIN", {1284, 200, 1600, 236}, 24);
    AddTarget(root);
    AddPrice(root);
    AddPhrase(root, state);
    if (state.featuredEnabled) {
        AddFeatured(root, state);
    }
    AddPost(root, state);
    AddWatched(root, state);
}

}  // namespace

// Gives an item made only of what the ad carries, so that a bid can open a thread about it. The
// other fields, such as plus and roll, keep their defaults and say nothing about the real item.
ZarnItem AdvertisedItem(const ZarnRaoPost& ad) {
    ZarnItem item;
    item.id = ad.itemId;
    item.key = ad.itemKey;
    item.name = ad.itemName;
    item.rarity = ad.rarity;
    item.serial = ad.serial;
    item.compatible = ad.suits;
    item.slot = ad.slot;
    return item;
}

// The search and the categories need nothing from the state, so they come first and can be used
// while the board is loading. All that follows the check may rely on the state.
void BuildRao(Handle<Node> root) {
    AddSearch(root);
    AddCategories(root);
    if (!Board().state) {
        AddText(root, "RW", "Đang tải bảng rao…", {90, 400, 1240, 460},
                {.size = 26, .color = DIM, .align = Center});
        return;
    }
    AddBoard(root, *Board().state);
    BuildAdForm(root);
}

}  // namespace Orvessa::Keepwright::MarketTabs
