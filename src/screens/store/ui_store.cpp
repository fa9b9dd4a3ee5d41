/*
 * Builds the store window once, hidden, and from then on keeps its balances, cards and buttons in
 * step with the session. All three kinds of packs lie in one row, of which `Open` shows a single
 * section. Signals connected in `OnCreated` bring in the purchase answers and each store sync.
 * `waitingSync` links the two: opening the store or buying resources sets it, and the next `Sync`
 * clears it and prices the resource packs again.
 */
#include "screens/store/ui_store.hpp"

#include "screens/parts/wording.hpp"
#include "services/audio/sound_manager.hpp"
#include "session/answers/town.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;

constexpr int kGemPacks = 5;
constexpr int kShieldPacks = 3;
constexpr Vec2 kWindowSize{1700, 760};
constexpr Edges kBalances{120, 8, 1484, 72};
constexpr Edges kShelf{0, 100, 1604, 640};
// Five gem cards take 5 × 310 = 1550 of the shelf's 1604 units, and three shield cards 3 × 526 =
// 1578. The 54 and 26 units left over are what the gaps have; wider or more cards would run past
// the edge.
constexpr float kPackWidth = 310;
constexpr float kWidePackWidth = 526;

constexpr Wording kGemsBought{"Target pack purchased successfully.",
                              "بسته مورد نظر با موفقیت خریداری شد."};
constexpr Wording kShieldBought{"Target shield purchased and activated successfully.",
                                "سپر دفاعی مورد نظر با موفقیت خریداری و فعال شد."};

// A template because the three vectors hold handles of different types.
template <class Packs>
void ShowPacks(const Packs& packs, bool shown) {
    for (const auto& pack : packs) {
        pack->GetNode()->SetActive(shown);
    }
}

}  // namespace

void UI_Store::Build(Handle<Node> canvas) {
    const auto [root, elements] = AddScreen(canvas, "Store");
    const Window window = AddWindow(elements, {.title = "Cửa hàng", .size = kWindowSize});
    UI_Store& store = *root->Add<UI_Store>();
    store._elements = elements;
    store._closeButton = window.close;
    store.AddBalances(window.body);
    store.AddPacks(window.body);
    window.close->clicked.Connect(&store, &UI_Store::Close);
    // Hides the elements but not the root, which carries the component.
    elements->SetActive(false);
}

void UI_Store::AddBalances(Handle<Node> body) {
    const auto add = [&](int column, const char* name, const char* icon) {
        return AddCostTag(body, name, kBalances.Column(column, 4, 24), Art(icon)).text;
    };
    _goldText = add(0, "Gold", "Icons/gold");
    _elixirText = add(1, "Elixir", "Icons/elixir");
    // This label shows silver, despite its name; `Sync` takes the figure from the slice state, not
    // from the player.
    _darkText = add(2, "Silver", "ZARN_UI2/ui2_ic_silver");
    _gemsText = add(3, "Gems", "ZARN_UI2/ui2_ic_knb");
}

void UI_Store::AddPacks(Handle<Node> body) {
    _itemsGrid = AddList(body, "Packs", kShelf, {.axis = kHorizontal})->content;
    for (int pack = 1; pack <= kGemPacks; ++pack) {
        gemPacks.push_back(AddWidget<UI_GemPack>(_itemsGrid, fmt::format("GemPack{}", pack),
                                                 Item(kPackWidth), pack));
    }
    // Numbers start at 1 and are added in order, so pack n lies at index n - 1. `ShieldPurchased`
    // relies on that.
    for (int pack = 1; pack <= kShieldPacks; ++pack) {
        shieldPacks.push_back(AddWidget<UI_ShieldPack>(
            _itemsGrid, fmt::format("ShieldPack{}", pack), Item(kWidePackWidth), pack));
    }
    // Narrower, so that a cut card shows that the row goes on.
    for (const auto pack : Data::EnumValues<Data::BuyResourcePack>()) {
        resourcePacks.push_back(AddWidget<UI_ResourcePack>(_itemsGrid, Data::ToString(pack),
                                                           Item(0.9f * kPackWidth), pack));
    }
}

void UI_Store::OnCreated() {
    instanse = this;
    SessionEvents::storeSynced.Connect(this, &UI_Store::Sync);
    Answers::gemPurchased.Connect(this, &UI_Store::GemPurchased);
    Answers::shieldPurchased.Connect(this, &UI_Store::ShieldPurchased);
    Answers::resourcePurchased.Connect(this, &UI_Store::ResourcePurchased);
}

void UI_Store::Open(int section) {
    // A section outside the enum matches none of the three tests and leaves the row empty.
    ShowPacks(gemPacks, section == kGems);
    ShowPacks(shieldPacks, section == kShields);
    ShowPacks(resourcePacks, section == kResources);
    waitingSync = true;  // so that `Sync` prices the resource packs
    Sync();
    // The sections share one row, so a scroll left over from another section is undone here; the
    // height stays as it was.
    _itemsGrid->SetAnchoredPosition({0, _itemsGrid->AnchoredPosition().y});
    ShowInFront();
}

void UI_Store::Close() {
    SoundManager::Click();
    Show(false);
}

void UI_Store::Sync() {
    const Player& player = *Player::instanse;
    const auto& state = ZARN_SliceClient::state;
    _goldText->SetText(std::to_string(player.gold));
    _elixirText->SetText(std::to_string(player.elixir));
    _darkText->SetText(std::to_string(state ? state->silver : 0));
    _gemsText->SetText(std::to_string(player.data.gems));
    // Reads and clears the flag in one step, so an ordinary sync redraws the balances and leaves
    // the prices alone.
    if (std::exchange(waitingSync, false)) {
        for (const Handle<UI_ResourcePack>& pack : resourcePacks) {
            pack->Initialize();
        }
    }
}

void UI_Store::ServiceStarted() {
    for (const Handle<UI_GemPack>& pack : gemPacks) {
        pack->SetStatus(true);
    }
}

int UI_Store::GetGemPackNumber(std::string_view productId) const {
    // "gem_pack_3" gives 3 and "gem_pack_9" gives 0, which no pack has as its number.
    const auto found =
        std::ranges::find_if(gemPacks, [&](const auto& pack) { return pack->id == productId; });
    return found == gemPacks.end() ? 0 : (*found)->pack;
}

void UI_Store::GemPurchased() {
    OpenWordedBox(MessageBox::kNotice, MessageResponded, kGemsBought, {kOkWording});
}

void UI_Store::ShieldPurchased(bool success, int pack) {
    // Widened before subtracting, so that even the lowest int cannot overflow. With three packs, 1
    // to 3 pass and 0 or 4 is ignored. The button is enabled whether or not the purchase
    // succeeded.
    if (InRange(pack - 1LL, shieldPacks)) {
        shieldPacks[pack - 1]->SetStatus(true);
    }
    if (success) {
        OpenWordedBox(MessageBox::kNotice, MessageResponded, kShieldBought, {kOkWording});
    }
}

void UI_Store::GoingToBuyResource(Data::BuyResourcePack /*pack*/) {
    for (const Handle<UI_ResourcePack>& pack : resourcePacks) {
        pack->SetStatus(false);
    }
}

void UI_Store::ResourcePurchased(bool success, int /*pack*/) {
    if (success) {
        // Set before the sync is asked for, so that the answer finds it however soon it comes.
        waitingSync = true;
        Player::RushSync();
    }
}

void UI_Store::MessageResponded(int layoutIndex, int /*buttonIndex*/) {
    Log::Info("{}", layoutIndex);
    if (layoutIndex == MessageBox::kNotice) {
        MessageBox::Close();
    }
}

}  // namespace Orvessa::Keepwright
