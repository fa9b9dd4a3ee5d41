/*
 * Builds the library panel, with the bag's manuals in pages on the left and a scrolling list of
 * offers on the right. Each build starts from the hero's state and fills the two button maps anew;
 * only the page number and the last scroll list carry over. Turning a page rebuilds the panel
 * here, while learning and buying go out through the slice client. The flags, hints and blockers
 * in the state decide what each button allows.
 */
#include "screens/hero/sect/library_screen.hpp"

#include <algorithm>

#include "base/upgrade/progression.hpp"
#include "core/strings.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/slice_ui.hpp"
#include "services/language/i18n.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;
using namespace Palette;
using enum TextAlign;
using Items::ItemIcon;

// Three rows from 215, with a pitch of 200, end at 805 and leave room for the pager at 830. A
// fourth would run over it.
constexpr int kManualsPerPage = 3;
constexpr float kOfferPitch = 190;
constexpr Color kManualRow{0.12f, 0.09f, 0.07f, 1.0f};
constexpr Color kOfferRow{0.10f, 0.08f, 0.07f, 1.0f};

/// Those that can be learned come first.
std::vector<const ZarnItem*> Manuals(const ZarnState& state) {
    std::vector<const ZarnItem*> manuals;
    for (const ZarnItem& item : state.items) {
        if (item.kind == "manual") {
            manuals.push_back(&item);
        }
    }
    // Stable, so each group keeps the order of the bag: if only B and D of A, B, C, D can be
    // learned, the result is B, D, A, C. The pointers lead into the state's items and must not
    // outlive them.
    std::ranges::stable_partition(manuals, &ZarnItem::canLearn);
    return manuals;
}

/// To whoever has no finished library.
const char* WhyClosed() {
    // Asked only when the library's level is below 1, so a building that is counted here must
    // still be under construction.
    const bool isPlaced = Progress::Count(Data::BuildingID::tangkinh) > 0;
    return isPlaced ? "TÀNG KINH CÁC đang xây — xong rồi sẽ học và mua được bí kíp."
                    : "CHƯA XÂY TÀNG KINH CÁC — xây ở Cửa hàng (mở ở Nhà Chính cấp 2) để học và "
                      "mua bí kíp.";
}

std::string Verdict(const ZarnItem& manual) {
    if (!manual.canLearn) {
        // All blockers are shown, one to a line. A manual that can be learned shows its hint, or a
        // stock sentence if it has none.
        return Strings::Join(manual.learnBlockers, "\n");
    }
    return manual.learnHint.empty() ? "Đủ điều kiện học." : manual.learnHint;
}

}  // namespace

void LibraryScreen::BuildTangKinh() {
    const Handle<Node> root = ZARN_SliceUI::I->NewPanel("TÀNG KINH CÁC  ·  BÍ KÍP");
    // Emptied before the state is checked, so that a panel still waiting for one offers no buttons
    // from the last build.
    learnButtons.clear();
    buyButtons.clear();
    const auto state = HeroStateOrWait(root);
    if (!state) {
        return;
    }
    // The level changes only the hint and its colour. The bag and the shop are drawn either way,
    // and their buttons follow the flags of each manual and offer.
    const bool built = state->tangKinhLevel >= 1;
    AddText(root, "Hint",
            built
                ? "Võ công TỰ MỞ khi nhân vật lên cấp 3 · 6 · 10 · 12 · 15. Bí kíp nhánh của bạn: "
                  "chưa học thì học sớm, đã học thì +1 cấp. Bí kíp phái / nhánh khác bán ở Chợ."
                : WhyClosed(),
            {40, 104, 1880, 138}, {.color = built ? DIM : NO, .align = Center});
    AddBag(root, *state);
    AddShop(root, *state);
}

void LibraryScreen::AddBag(Handle<Node> root, const ZarnState& state) {
    const std::vector<const ZarnItem*> manuals = Manuals(state);
    AddCard(root, "BagCard", {40, 150, 1000, 1000});
    AddHeading(root, "BagH", fmt::format("BÍ KÍP TRONG TÚI  ({})", manuals.size()),
               {70, 160, 980, 205}, 30);
    if (manuals.empty()) {
        AddText(
            root, "BagE",
            "Chưa có bí kíp. Mua bí kíp cơ bản bên phải,\nhoặc hạ cứ điểm để nhận bí kíp tốt hơn.",
            {60, 450, 980, 540}, {.size = 24, .color = DIM, .align = Center});
    }
    // Rounds up: 7 manuals give (7 + 2) / 3 = 3 pages. An empty bag still counts as one page,
    // because clamp needs an upper bound that is not below the lower.
    const int pages = std::max(1, (Count(manuals) + kManualsPerPage - 1) / kManualsPerPage);
    // The bag may have shrunk since the last build. With 6 manuals left there are 2 pages, so a
    // page number of 2 drops to 1.
    manPage = std::clamp(manPage, 0, pages - 1);
    if (pages > 1) {
        AddPager(root, pages);
    }
    const int first = kManualsPerPage * manPage;
    // The index counts through the whole bag, not the page; AddManual takes the remainder to find
    // the row.
    for (int i = first; i < std::min(first + kManualsPerPage, Count(manuals)); ++i) {
        AddManual(root, *manuals[i], i);
    }
}

void LibraryScreen::AddPager(Handle<Node> root, int pages) {
    // Makes the handler for a step of −1 or +1. The step is captured by value because the handler
    // outlives this function, and the rebuild brings the page back into range.
    const auto turning = [this](int by) {
        return [this, by] {
            manPage += by;
            BuildTangKinh();
        };
    };
    AddButton(root, "ManPrev", "◀ TRƯỚC", {70, 830, 300, 890},
              {.size = 22, .primary = false, .enabled = manPage > 0, .repeats = true}, turning(-1));
    AddButton(root, "ManNext", "SAU ▶", {740, 830, 970, 890},
              {.size = 22, .primary = false, .enabled = manPage < pages - 1, .repeats = true},
              turning(1));
    AddText(root, "ManPg", fmt::format("{} / {}", manPage + 1, pages), {300, 840, 740, 880},
            {.color = DIM, .align = Center});
}

void LibraryScreen::AddManual(Handle<Node> root, const ZarnItem& manual, int index) {
    const std::string number = std::to_string(index);
    // Index 4 is the second row of its page: 4 % 3 = 1, so y = 415. Rows are 190 high, which
    // leaves 10 between them.
    const auto y = static_cast<float>(215 + 200 * (index % kManualsPerPage));
    AddRow(root, "Man" + number, {60, y, 980, y + 190}, kManualRow);
    AddIcon(root, "ManI" + number, ItemIcon(manual), {75, y + 15, 165, y + 105});
    AddHeading(root, "ManN" + number, manual.name, {185, y + 10, 960, y + 50}, 28);
    AddText(root, "ManT" + number, "Dạy võ công: " + manual.teachesName, {185, y + 50, 960, y + 80},
            {.size = 21});
    AddText(root, "ManB" + number, Verdict(manual), {185, y + 84, 740, y + 185},
            {.size = 19, .color = manual.canLearn ? OK : NO, .align = TopLeft});
    // A hint changes the label as well as the verdict. The blockers are joined here with spaces,
    // not line breaks, for the button's own explanation, and the handler copies the id so that it
    // needs nothing from this state.
    learnButtons[manual.id] =
        AddButton(root, "ManL" + number, manual.learnHint.empty() ? "HỌC" : "LUYỆN",
                  {780, y + 100, 960, y + 176},
                  {.size = 28,
                   .enabled = manual.canLearn,
                   .whyNot = Strings::Join(manual.learnBlockers, " ")},
                  [id = manual.id] { ZARN_SliceClient::Learn(id); });
}

void LibraryScreen::AddShop(Handle<Node> root, const ZarnState& state) {
    AddCard(root, "ShopCard", {1040, 150, 1880, 1000}, CARD2);
    AddHeading(root, "ShopH", "BÍ KÍP CƠ BẢN  ·  mua bằng Vàng", {1070, 160, 1860, 205}, 30);
    // The offers scroll, so that any number of them stays clear of the note.
    const Handle<ScrollView> list = AddList(root, "Shop", {1060, 215, 1860, 872}, 0);
    float y = 0;
    for (const ZarnShopView& offer : state.shop) {
        // An offer without an item is skipped and leaves no gap, because y advances only for those
        // that are drawn.
        if (offer.item) {
            AddOffer(list->content, offer, y);
            y += kOfferPitch;
        }
    }
    // After the loop y is the length of all the rows: two offers give 380. It is set before
    // KeepScroll, so the new list has its full height by then.
    list->content->SetHeight(y);
    // The exchange passes on the previous build's list and keeps the new one for the next build.
    // On the first build the previous handle is empty.
    KeepScroll(std::exchange(offers_, list), list);
    AddText(
        root, "ShopNote",
        "Bí kíp nhánh khác không bán ở đây — rơi từ Boss cứ điểm (70 % đúng nhánh của bạn) hoặc "
        "mua của người chơi khác ở Chợ Phiên.",
        {1070, 880, 1860, 990}, {.size = 19, .color = DIM, .align = TopLeft});
}

void LibraryScreen::AddOffer(Handle<Node> list, const ZarnShopView& offer, float y) {
    const ZarnItem& manual = *offer.item;
    // The key names every widget of the row and indexes the buy button, so it has to differ
    // between offers; for a repeated key the map would keep only the last button.
    const std::string& key = manual.key;
    AddRow(list, "Shop" + key, {0, y, 800, y + 180}, kOfferRow);
    AddIcon(list, "ShopI" + key, ItemIcon(manual), {15, y + 15, 105, y + 105});
    AddText(list, "ShopN" + key, manual.name, {125, y + 10, 790, y + 48},
            {.size = 26, .bold = true});
    AddText(list, "ShopT" + key,
            fmt::format("Dạy: {}   ·   Giá: {} Vàng", manual.teachesName,
                        WrittenNumber(offer.costGold)),
            {125, y + 50, 790, y + 80}, {.size = 21});
    // One place serves both cases: the description in a dim colour when the offer can be bought,
    // the blocker in the refusal colour when it cannot.
    AddText(list, "ShopB" + key, offer.canBuy ? WrittenNumber(manual.desc) : offer.blocker,
            {125, y + 86, 580, y + 175},
            {.size = 18, .color = offer.canBuy ? DIM : NO, .align = TopLeft});
    // Although `key` is a reference, the capture copies the string, so the handler does not depend
    // on the offer still existing.
    buyButtons[key] = AddButton(list, "ShopBtn" + key, "MUA", {620, y + 100, 785, y + 170},
                                {.size = 26, .enabled = offer.canBuy, .whyNot = offer.blocker},
                                [key] { ZARN_SliceClient::BuyManual(key); });
}

}  // namespace Orvessa::Keepwright
