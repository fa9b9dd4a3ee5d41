// The look of the shop and its cards, and what is on sale.
#include "base/shop/ui_shop.hpp"
#include "ui/no_theme.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Template;
using enum Data::BuildingID;

/// The kinds that some town-hall level allows.
constexpr Data::BuildingID kOnSale[] = {
    goldmine,   elixirmine, goldstorage, elixirstorage, buildershut, armycamp, barracks,
    laboratory, clancastle, wall,        cannon,        archertower, mortor,   boomb};

// Two lines of cards fit into the list: 392 + 16 + 392 = 800 of the 812 units between its edges at
// 136 and 948. A taller card or a wider gap has to stay within that.
constexpr Vec2 kCardSize{326, 392};
/// The footer reaches the sides of the longest screen.
constexpr float kFooterOvershoot = 1000;

// Makes one purse of the footer and hands back its empty label, which `UI_Shop::Refresh` fills.
// `index` counts from 0 and picks one of four columns.
Handle<Label> AddPurse(Handle<Node> footer, const char* name, int index, const char* icon) {
    // The footer starts 1000 units left of the layout, so what lies in it is moved right by as
    // much: 200 becomes 1200 in the footer, which is 200 on the screen again.
    const Handle<Node> purse = AddRect(
        footer, name, Edges{200, 24, 1720, 88}.Moved(kFooterOvershoot, 0).Column(index, 4, 40));
    AddWidget<Image>(purse, "Image", {}, Art("Template/UI_ETCBAR"), ImageType::Sliced);
    AddIcon(purse, "Icon", Edges::Sized(12, 4, 56, 56), Art(icon));
    // The text starts at 80 because the icon ends at 12 + 56 = 68.
    return AddLabel(purse, "Text", {.offsetMin = {80, 4}, .offsetMax = {-24, -4}}, "",
                    {.size = 32, .align = TextAlign::Right, .color = Palette::INK});
}

}  // namespace

// The texts and both pictures stay empty here, since this card is a template; `Initialize` fills
// them in on the copies.
Handle<UI_Building> UI_Building::Build(Handle<Node> parent) {
    const auto entry = AddWidget<UI_Building>(parent, "UI_Building", Centered(kCardSize));
    const Handle<Node> card = AddPlate(entry, "Button", {}, Plate::Card);
    card->Get<Image>()->color = Color::Hex(0xfff0d8);
    entry->_button = card->Add<Button>();
    // This tint shows the whole card as out of reach once `Initialize` turns the button off.
    entry->_button->tints.disabled = Color::Hex(0x6e6660);

    const Handle<Image> board = AddPlate(card, "Board", Edges{18, 18, 308, 70}, Plate::Well);
    entry->_titleText =
        AddLabel(board, "Title", Placement::Inset(12, 4), "", {.size = 28, .color = Palette::INK});
    entry->_icon = AddIcon(card, "Picture", Edges{48, 72, 278, 284}, {});
    // Lies across the lower part of the picture, 222 to 264 within 72 to 284. It is empty while
    // the town may have more of the kind.
    entry->_unlockText =
        AddLabel(card, "Unlock", Edges{20, 222, 306, 264}, "",
                 {.size = 30, .align = TextAlign::Center, .color = Kit::GOLD, .outlined = true});
    AddIcon(card, "Clock", Edges::Sized(22, 270, 34, 34), Art("Icons/time"));
    const LabelOptions note{
        .size = 25, .align = TextAlign::Left, .color = Palette::INK, .outlined = true};
    entry->_timeText = AddLabel(card, "Time", Edges{60, 268, 200, 306}, "", note);
    entry->_countText = AddLabel(card, "Count", Edges{200, 268, 298, 306}, "", note);
    // `note` is shared with the time and aligns left, so the count has to be turned to the right
    // afterwards.
    entry->_countText->SetAlign(TextAlign::Right);

    const Handle<Node> price = AddRect(card, "Resource", Edges{20, 310, 306, 374});
    AddWidget<Image>(price, "Image", {}, Art("Template/BTN_GREEN_RECT_OUT"), ImageType::Sliced);
    // A dark well, on which a price in red can be read.
    const Handle<Image> well = AddPlate(price, "Well", Edges{68, 9, 276, 55}, Plate::Well);
    entry->_resourceIcon = AddIcon(price, "Currency", Edges::Sized(14, 8, 48, 48), {});
    entry->_resourceText = AddLabel(well, "Text", Placement::Inset(8, 2), "", {.color = kWhite});
    // A child of the entry and not of the card, which keeps it outside the buy button.
    // `Initialize` leaves it alone, so a kind that cannot be bought can still be read about.
    entry->_buttonInfo = AddPictureButton(entry, "ButtonInfo", Edges::Sized(254, 76, 52, 52),
                                          Art("ZARN_UI2/ui2_hud_info"));
    return entry;
}

Handle<UI_Shop> UI_Shop::Build(Handle<Node> canvas) {
    const ScreenRoot screen = AddScreen(canvas, "Shop");
    // The component sits on the root and only `_elements` is switched, so `instanse` stays usable
    // while the shop is closed.
    const auto shop = screen.root->Add<UI_Shop>();
    shop->_elements = screen.elements;
    shop->_elements->SetActive(false);
    shop->_buildingsAvailable.assign(std::begin(kOnSale), std::end(kOnSale));

    AddBackdrop(screen.elements);
    AddTitle(screen.elements, Edges{620, 22, 1300, 114}, "Cửa hàng");
    shop->_closeButton =
        AddPictureButton(screen.elements, "ButtonClose", Edges::Sized(1792, 22, 92, 92),
                         Art("ZARN_UI2/ui2_hud_close"));
    // The content is kept and not the list itself: `Start` copies the cards into it and `Refresh`
    // moves it to scroll back.
    shop->_buildingsGrid =
        AddList(screen.elements, "List", Edges{36, 136, 1884, 948},
                {.axis = kHorizontal, .spacing = 16, .cell = kCardSize, .lines = 2})
            ->content;

    // The negative inset widens the footer from 0..1920 to -1000..2920.
    const Handle<Node> footer =
        AddWidget<Image>(screen.elements, "Footer",
                         Edges{0, 968, 1920, 1080}.Inset(-kFooterOvershoot, 0), Palette::CARD);
    ZARN_NoTheme::Mark(footer);
    shop->_goldText = AddPurse(footer, "Gold", 0, "Icons/gold");
    shop->_elixirText = AddPurse(footer, "Elixir", 1, "Icons/elixir");
    // `Refresh` fills this purse from the slice client's silver, not from the player's dark
    // elixir.
    shop->_darkText = AddPurse(footer, "Dark", 2, "Template/Minerals");
    shop->_gemsText = AddPurse(footer, "Gem", 3, "Template/Crystal");

    // The inactive parent keeps the template card out of sight. `Start` copies the card into the
    // list, and so out of this node.
    const Handle<Node> templates = AddRect(screen.root, "Templates");
    templates->SetActive(false);
    shop->_buildingPrefab = UI_Building::Build(templates);
    return shop;
}

}  // namespace Orvessa::Keepwright
