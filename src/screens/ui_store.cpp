/*
 * Shows the shop: gem, shield and resource packs share one horizontal shelf, and `Open` shows the
 * section asked for. Shield packs work out their price and cooldown in `Update`, while resource
 * packs are priced by `Sync`, and only when `waitingSync` is set. Buying a resource switches off
 * the resource packs and sends a request; a successful answer sets `waitingSync` and hurries a
 * sync, which prices them anew. Answers and syncs arrive through signals connected in `OnCreated`,
 * whether or not the panel is open.
 */
#include "screens/ui_store.hpp"

#include "base/home/price.hpp"
#include "data/economy.hpp"
#include "screens/parts/prompts.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n.hpp"
#include "services/language/localization_vi.hpp"
#include "session/answers/town.hpp"
#include "session/events.hpp"
#include "session/order_once.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/slice_client.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
using namespace Template;
namespace {

constexpr Color kCoolingDown{1, 0, 0, 1};

/// "23H" or "5d".
std::string LabelOf(const Data::ShieldPack& shield) {
    // Only whole days are written as days: 48 hours give "2d", but 36 give "36H".
    constexpr int kDay = 24;
    return shield.hours % kDay == 0 ? fmt::format("{}d", shield.hours / kDay)
                                    : fmt::format("{}H", shield.hours);
}

/// Seconds until the shield can be bought again.
double CooldownOf(int pack) {
    constexpr DateTime Data::Player::* kEnds[] = {&Data::Player::shield1, &Data::Player::shield2,
                                                  &Data::Player::shield3};
    const Data::Player& player = Player::instanse->data;
    // Packs count from 1, so pack 1 reads `shield1`. The time left is measured against the player
    // data's own `nowTime`; it is zero or negative once the shield is ready, and zero for a pack
    // without an end time.
    return InRange(pack - 1, kEnds) ? (player.*kEnds[pack - 1] - player.nowTime).TotalSeconds() : 0;
}

/// The packs are numbered resource by resource, and within one by share.
constexpr struct {
    // The order must match the amounts in `AmountsOf`, as `ResourceOf` indexes both.
    const char* storage;
    const char* icon;
} kResources[] = {{"Vàng", "Icons/gold"}, {"Lương", "Icons/elixir"}, {"Hắc Lương", "Icons/dark"}};

// The quotient picks the resource and, in `PercentOf`, the remainder picks the share. With three
// shares, pack 4 would be resource 1 with share 1, both counted from 0.
int ResourceOf(Data::BuyResourcePack pack) {
    return static_cast<int>(pack) / Count(Data::kFillPercents);
}

int PercentOf(Data::BuyResourcePack pack) {
    return Data::kFillPercents[static_cast<int>(pack) % Count(Data::kFillPercents)];
}

/// Gold, elixir and dark elixir. A pack without a name fills all three.
std::array<int, 3> AmountsOf(Data::BuyResourcePack pack) {
    const Player& player = *Player::instanse;
    // A store filled past its maximum counts as having no room, not negative room.
    const std::array room{std::max(0, player.maxGold - player.gold),
                          std::max(0, player.maxElixir - player.elixir),
                          std::max(0, player.maxDarkElixir - player.darkElixir)};
    if (!Data::IsDefined(pack)) {
        return room;
    }
    std::array<int, 3> amounts{};
    // The share is of the free room, not of the whole store, and is rounded down: with a maximum
    // of 1000 and 399 held, 25% of 601 gives 150.
    amounts.at(ResourceOf(pack)) =
        FloorToInt(room.at(ResourceOf(pack)) * (PercentOf(pack) / 100.0));
    return amounts;
}

}  // namespace

// Makes `_button` and `_priceText`, so a pack calls it before touching either. The returned note
// is the line between picture and button, which shields use for their length or cooldown and
// resource packs for the amount. Heights are fractions from the bottom up, with the button lowest.
Handle<Label> StorePack::AddFace(std::string_view caption, std::string_view picture) {
    const Handle<Node> card = AddPlate(GetNode(), "Card", {}, Plate::Card);
    AddLabel(card, "Caption", Fractions({0.08f, 0.73f}, {0.92f, 0.95f}), caption,
             {.size = 28, .color = Palette::INK, .wrap = true, .outlined = true});
    AddIcon(card, "Picture", Fractions({0.2f, 0.35f}, {0.8f, 0.72f}), Art(picture));
    _button = AddButton(card, "Buy", Fractions({0.1f, 0.06f}, {0.9f, 0.21f}), "");
    _button->clicked.Connect(this, &StorePack::Clicked);
    _priceText = AddLabel(_button, "Price", Fractions({0.28f, 0.1f}, {0.9f, 0.9f}), "",
                          {.size = 34, .color = kWhite, .outlined = true});
    AddIcon(_button, "Gem", Fractions({0.07f, 0.16f}, {0.28f, 0.84f}), Art("ZARN_UI2/ui2_ic_knb"));
    return AddLabel(card, "Note", Fractions({0.08f, 0.23f}, {0.92f, 0.34f}), "",
                    {.size = 36, .color = kWhite, .outlined = true});
}

void UI_GemPack::OnCreated() {
    AddFace(LocalizationVI::Line(fmt::format("Gem Pack {}", pack)), "ZARN_UI2/ui2_ic_knb");
    _priceText->SetText("Mua");
    // Off until `UI_Store::ServiceStarted` switches the gem packs on.
    SetStatus(false);
}

void UI_GemPack::Clicked() {
    SoundManager::Click();
}

void UI_ShieldPack::OnCreated() {
    _cooldownText = AddFace(fmt::format("Gói khiên bảo vệ {}", pack), "ZARN_UI2/ui2_hud_truce");
}

// Recomputed each time, because both the gems held and the cooldown can change while the card is
// in view. Buying needs enough gems and no cooldown left.
void UI_ShieldPack::Update() {
    const Data::ShieldPack& shield = Data::kShieldPacks.at(pack - 1);
    const double cooldown = CooldownOf(pack);
    const bool affordable =
        ShowPrice(*_priceText, shield.gems, Player::instanse->data.gems >= shield.gems);
    _cooldownText->SetText(cooldown > 0 ? Tools::SecondsToTimeFormat(cooldown) : LabelOf(shield));
    _cooldownText->color = cooldown > 0 ? kCoolingDown : kWhite;
    SetStatus(affordable && cooldown <= 0);
}

void UI_ShieldPack::Clicked() {
    SoundManager::Click();
    // The box answers after this call has returned, so the callback carries a handle to the pack.
    const auto responded = [self = Handle(this)](int layout, int button) {
        self->MessageResponded(layout, button);
    };
    OpenWordedBox(MessageBox::kQuestion, responded,
                  {"Buy the shield pack?", "خرید بسته سپر دفاعی؟"},
                  {{"Yes", "بله"}, {"No", "خیر"}});
}

void UI_ShieldPack::MessageResponded(int layoutIndex, int buttonIndex) {
    if (layoutIndex != MessageBox::kQuestion) {
        return;
    }
    // Buttons are numbered in the order of the wordings given in `Clicked`, so 0 is "Yes"; another
    // answer just closes the box.
    if (buttonIndex == 0) {
        SetStatus(false);
        Requests::BuyShield(pack);
    }
    MessageBox::Close();
}

void UI_ResourcePack::OnCreated() {
    // The clamp keeps the index inside the table for a pack numbered beyond the three resources.
    const auto& resource = kResources[Clamp(ResourceOf(pack), 0, Count(kResources) - 1)];
    amountText_ =
        AddFace(fmt::format("Đổ đầy {}% chỗ trống kho {}", PercentOf(pack), resource.storage),
                resource.icon);
}

// A named pack has one amount above zero at most, so the sum is that amount; one without a name
// shows the total of all three. The test for a price above zero stops a pack that costs nothing
// from being bought, though any balance would cover it.
void UI_ResourcePack::Initialize() {
    const auto [gold, elixir, dark] = AmountsOf(pack);
    const int price = Data::GetResourceGemCost(gold, elixir, dark);
    amountText_->SetText(fmt::format("+{}", gold + elixir + dark));
    SetStatus(ShowPrice(*_priceText, price, Player::instanse->data.gems >= price) && price > 0);
}

void UI_ResourcePack::Clicked() {
    SoundManager::Click();
    if (MayOrder(RequestsID::BUYRESOURCE)) {
        // Switches the packs off before the request leaves, so that no second one can be pressed
        // on a price about to change.
        UI_Store::instanse->GoingToBuyResource(pack);
        Requests::BuyResource(static_cast<int>(pack));
    }
}

// ---- The screen

namespace {

constexpr int kGemPacks = 5;
constexpr Vec2 kWindowSize{1700, 760};
constexpr Edges kBalances{120, 8, 1484, 72};
constexpr Edges kShelf{0, 100, 1604, 640};
// Five gem cards take 1550 of the shelf's 1604, which leaves 54 for gaps.
constexpr float kPackWidth = 310;
constexpr float kWidePackWidth = 526;

constexpr Wording kGemsBought{"Target pack purchased successfully.",
                              "بسته مورد نظر با موفقیت خریداری شد."};
constexpr Wording kShieldBought{"Target shield purchased and activated successfully.",
                                "سپر دفاعی مورد نظر با موفقیت خریداری و فعال شد."};

template <class Packs>
void ShowPacks(const Packs& packs, bool shown) {
    for (const auto& pack : packs) {
        pack->GetNode()->SetActive(shown);
    }
}

}  // namespace

void UI_Store::Build(Handle<Node> canvas) {
    const auto [root, elements] = AddPage(canvas, "Store");
    const Window window = AddWindow(
        elements, {.title = "Cửa hàng", .size = kWindowSize, .page = Stage::Panel::Store});
    UI_Store& store = *root->Add<UI_Store>();
    store._elements = elements;
    store._closeButton = window.close;
    store.AddBalances(window.body);
    store.AddPacks(window.body);
    window.close->clicked.Connect(&store, &UI_Store::Close);
}

void UI_Store::AddBalances(Handle<Node> body) {
    const auto add = [&](int column, const char* name, const char* icon) {
        return AddCostTag(body, name, kBalances.Column(column, 4, 24), Art(icon)).text;
    };
    _goldText = add(0, "Gold", "Icons/gold");
    _elixirText = add(1, "Elixir", "Icons/elixir");
    _darkText = add(2, "Silver", "ZARN_UI2/ui2_ic_silver");
    _gemsText = add(3, "Gems", "ZARN_UI2/ui2_ic_knb");
}

// Gem and shield packs are pushed in order from 1, so a pack sits at its number minus one;
// `ShieldPurchased` relies on this.
void UI_Store::AddPacks(Handle<Node> body) {
    _itemsGrid = AddList(body, "Packs", kShelf, {.axis = kHorizontal})->content;
    for (int pack = 1; pack <= kGemPacks; ++pack) {
        gemPacks.push_back(AddWidget<UI_GemPack>(_itemsGrid, fmt::format("GemPack{}", pack),
                                                 Item(kPackWidth), pack));
    }
    for (int pack = 1; pack <= Count(Data::kShieldPacks); ++pack) {
        shieldPacks.push_back(AddWidget<UI_ShieldPack>(
            _itemsGrid, fmt::format("ShieldPack{}", pack), Item(kWidePackWidth), pack));
    }
    // Narrower, so that a cut card shows that the row goes on.
    for (const auto pack : Data::EnumValues<Data::BuyResourcePack>()) {
        // Each is 279 wide, so a sixth card would end at 1674 or beyond, past the shelf's 1604.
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
    ShowPacks(gemPacks, section == kGems);
    ShowPacks(shieldPacks, section == kShields);
    ShowPacks(resourcePacks, section == kResources);
    waitingSync = true;  // so that `Sync` prices the resource packs
    Sync();
    // Scrolls back to the first card, as the shelf may have been left further along in another
    // section.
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
    _goldText->SetText(WrittenNumber(player.gold));
    _elixirText->SetText(WrittenNumber(player.elixir));
    // This label shows the silver of the client state, not the player's dark elixir, and 0 while
    // there is no state.
    _darkText->SetText(WrittenNumber(state ? state->silver : 0));
    _gemsText->SetText(WrittenNumber(player.data.gems));
    // Clears the flag as it reads it, so one request prices the packs once. Other syncs leave them
    // alone and so do not switch on packs that await the answer to a purchase.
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

// Gives 0 when no pack has this product, which cannot be mistaken for a pack since they count from
// 1.
int UI_Store::GetGemPackNumber(std::string_view productId) const {
    const auto found =
        std::ranges::find_if(gemPacks, [&](const auto& pack) { return pack->id == productId; });
    return found == gemPacks.end() ? 0 : (*found)->pack;
}

void UI_Store::GemPurchased() {
    OpenWordedBox(MessageBox::kNotice, MessageResponded, kGemsBought, {kOkWording});
}

void UI_Store::ShieldPurchased(bool success, int pack) {
    // The number comes with the answer, so it is checked before it is used as an index; `1LL`
    // widens the subtraction so that it cannot overflow. The button comes back on failure too, but
    // the notice needs success.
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
    // Released before the result is looked at, so a refused purchase does not block the next
    // order.
    ZARN_SliceClient::lock.Answered({RequestsID::BUYRESOURCE});
    if (success) {
        // Set before the sync is hurried, so that the sync finds it and prices the packs from the
        // new balances.
        waitingSync = true;
        Player::RushSync();
    }
}

void UI_Store::MessageResponded(int layoutIndex, int /*buttonIndex*/) {
    Log::Info("{}", layoutIndex);
    // Other layouts are left open, such as the shield question, which its own pack answers and
    // closes.
    if (layoutIndex == MessageBox::kNotice) {
        MessageBox::Close();
    }
}

}  // namespace Orvessa::Keepwright
