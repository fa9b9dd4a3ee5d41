/*
 * Builds the panel for choosing a sect: a grid of cards on the left, and one sect shown large on
 * the right with its routes and the join button. Nothing is patched in place: a click stores the
 * new sect or route and the panel is built again from the client's state. SettlePreview has to run
 * before the cards and the preview, because both compare themselves with the sect and route it
 * settles. Joining sends that choice through the slice client.
 */
#include "screens/hero/sect/choose_screen.hpp"

#include <algorithm>
#include <string_view>

#include "core/unicode.hpp"
#include "data/hero_state.hpp"
#include "data/item_rules.hpp"
#include "engine/ui/image.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "launch/option.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/slice_ui.hpp"

namespace Orvessa::Keepwright {
using namespace HeroArt;
using namespace HeroParts;
using namespace HeroWords;
using namespace Palette;
namespace {

/// How the choice pictures a sect: by the best source that exists.
namespace SectPictures {

/// A sect shows a face; otherwise its emblem.
constexpr OnUnlessZero ShowsFaces{"-zarnchooseportrait"};

constexpr Color kClosedTint{0.55f, 0.55f, 0.55f, 1.0f};
/// The head and shoulders in a route's portrait, in texture coordinates.
constexpr Rect kFace{0.09f, 0.547f, 0.82f, 0.393f};
constexpr Edges kStage{1170, 225, 1480, 715};

Ref<Sprite> PortraitOfRoute(std::string_view routeId) {
    // Null here sends both callers on to their next source, just as a missing portrait does.
    if (routeId.empty() || !ShowsFaces()) {
        return nullptr;
    }
    return Picture("ZARN_CS_RENDER/", fmt::format("CSR_{}_PORTRAIT", routeId));
}

/// The visual of the sect's hero, for previews.
const std::string& Preview(const ZarnSectDef& sect) {
    return sect.previewVisual.empty() ? sect.visualProfile : sect.previewVisual;
}

/// A painted portrait, a bust, or the sprite.
void AddCardPicture(Handle<Node> root, const ZarnSectDef& sect, int index, const Edges& card) {
    const std::string number = std::to_string(index);
    const Color tint = sect.playable ? kWhite : kClosedTint;
    // The window is written relative to the card's corner and then moved. For the first card, at
    // 40 and 155, it becomes 48, 197, 292, 371.
    const Edges window = Edges{8, 42, 252, 216}.Moved(card.l, card.t);
    // A card uses the portrait of the route id ending in "_R1", whichever route is picked, so
    // picking a route does not change the cards.
    if (const Ref<Sprite> portrait = PortraitOfRoute(sect.id + "_R1")) {
        const auto art = AddWidget<RawImage>(root, "ScArt" + number, window, portrait->texture);
        art->uv = kFace;
        art->color = tint;
        art->catchesPointer = false;
        return;
    }
    AddStage(root, "ScStage" + number, window);
    const Edges bust = Edges{48, 40, 212, 216}.Moved(card.l, card.t);
    // A false result from AddIcon means that no bust was drawn, and the sprite takes its place.
    if (!AddIcon(root, "ScA" + number, SectPicture(sect.id, "BUST"), bust, tint)) {
        VyPortrait(root, "ScP" + number, Preview(sect),
                   {.centreX = card.l + 130, .feetY = card.t + 210});
    }
}

/// The route's portrait, the live hero, the full picture, or the sprite. Gives its caption.
std::string_view AddStagePicture(Handle<Node> root, const ZarnSectDef& sect,
                                 std::string_view routeId) {
    AddStage(root, "PvStage", kStage);
    if (const Ref<Sprite> portrait = PortraitOfRoute(routeId)) {
        Kit::Raw(AddRect(root, "PvPortrait", kStage), "Fit", portrait, {});
        return "Chân dung nhánh (TEMP_AI_ART)";
    }
    // Set before the previews below are made: the picked route if there is one, else the sect. It
    // is skipped when a portrait was found, and it stays set after the return.
    HeroModels::PreviewSectOverride = routeId.empty() ? sect.id : std::string(routeId);
    if (HeroSwitches::SECTPROD() && ZARN_Char3DPreview::Enabled()) {
        ZARN_Char3DPreview::ShowIn(root, "PvHero3D", Preview(sect), kStage);
        return "Nhân vật 3D trong trận";
    }
    if (const Ref<Sprite> figure = SectPicture(sect.id, "FULL")) {
        // The faint seal is added before the figure, so that the figure is drawn over it.
        AddIcon(root, "PvSeal", Seal(sect.id), {1175, 305, 1475, 605}, kWhite.WithAlpha(0.38f));
        AddIcon(root, "PvArt", figure, {1180, 229, 1470, 711});
        return "Hình concept (TEMP_AI_ART) — nhân vật trong trận vẫn là hình tạm";
    }
    VyPortrait(root, "PvHero", Preview(sect), {.centreX = 1325, .feetY = 675, .scale = 2.4f});
    return "Hình tạm (prototype nội bộ)";
}

}  // namespace SectPictures

// Three rows of four end at 155 + 600 + 288 = 1043, just above the message line at 1046. A further
// row would cover it.
constexpr int kCards = 12;
constexpr int kColumns = 4;
constexpr int kOfferedRoutes = 2;
constexpr Color kPreviewedCard{0.36f, 0.26f, 0.10f, 1.0f};
constexpr Color kClosedCard{0.09f, 0.08f, 0.08f, 0.96f};
constexpr Color kWarning{1.0f, 0.78f, 0.45f, 1.0f};

std::string Fact(std::string_view name, std::string_view value) {
    return fmt::format("<color=#E8C070>{}</color>   {}\n", name, value);
}

std::string RouteFact(const ZarnSectDef& sect, int index) {
    // A sect with fewer than two routes gets a dash, so Facts can ask for both without checking.
    if (index >= Count(sect.routes)) {
        return "—";
    }
    const ZarnRouteDef& route = sect.routes[index];
    return route.name + (route.playable ? "" : "  — chưa mở");
}

std::string Facts(const ZarnSectDef& sect) {
    std::string gender = GenderRule(sect);
    // Only a sect open to any gender names the gender of its model. Every default other than "F"
    // reads as male.
    if (sect.allowedGender == "ANY") {
        gender += fmt::format("   <size=18>(hình mẫu: {})</size>",
                              sect.defaultGender == "F" ? "nữ" : "nam");
    }
    return Fact("Giới tính", gender) + Fact("Ngũ hành", ElemName(sect.element)) +
           Fact("Vũ khí", WeaponName(sect.weaponType)) +
           Fact("Đánh thường", sect.attackRange > 1 ? "tầm xa" : "cận chiến") + "\n" +
           Fact("Nhánh 1", RouteFact(sect, 0)) + Fact("Nhánh 2", RouteFact(sect, 1)) + "\n" +
           sect.desc +
           "\n<size=18><color=#9A9080>Bắt đầu với 1 võ công của nhánh; mở thêm võ công ở cấp nhân "
           "vật 3 / 6 / 10 / 12 / 15.</color></size>";
}

}  // namespace

void ChooseScreen::PreviewSect(const std::string& sectId) {
    // Stored before the rebuild, which reads it in SettlePreview. An id that is not in the list
    // makes the first sect the previewed one.
    previewSect = sectId;
    ZARN_SliceUI::I->Rebuild(kName);
}

void ChooseScreen::BuildChoose() {
    const Handle<Node> root = ZARN_SliceUI::I->NewPanel("CHỌN MÔN PHÁI");
    ZARN_SliceUI::I->btnClose->GetNode()->SetActive(false);
    root->Find<Label>("Msg")->GetRect()->Place(Edges{0, 1046, 1920, 1078});  // below the cards
    // The old handles are dropped before the state is checked, so a build that stops early leaves
    // none from the previous panel.
    sectButtons.clear();
    btnJoin = {};
    const auto state = ZARN_SliceClient::state;
    if (!state) {
        return;
    }
    AddText(root, "Sub",
            "THẬP NHỊ MÔN PHÁI  ·  bấm một phái để xem nhân vật, rồi GIA NHẬP. Chọn một lần, lưu "
            "trên máy chủ.",
            {0, 100, 1920, 140}, {.size = 24, .color = DIM, .align = TextAlign::Center});
    const ZarnSectDef* previewed = SettlePreview(state->sects);
    // Sects past the twelfth get no card, though SettlePreview searches the whole list and can
    // still show one large.
    for (int i = 0; i < std::min(kCards, Count(state->sects)); ++i) {
        AddSectCard(root, state->sects[i], i);
    }
    if (previewed) {
        AddPreview(root, *previewed);
    }
}

/// The sect to show large. Another sect than last time starts on its first open route.
const ZarnSectDef* ChooseScreen::SettlePreview(const std::vector<ZarnSectDef>& sects) {
    if (sects.empty()) {
        return nullptr;
    }
    // The search runs from the back, so of two sects with the same id the later one is shown. An
    // empty or unknown id matches none and falls back to the front of the list.
    const auto match =
        std::ranges::find(sects.rbegin(), sects.rend(), previewSect, &ZarnSectDef::id);
    const ZarnSectDef& sect = match == sects.rend() ? sects.front() : *match;
    previewSect = sect.id;
    // The exchange stores the new sect and compares the old one in a single step. A rebuild for
    // the same sect therefore keeps the player's route, while going from one sect to another and
    // back resets it. If no route is open, the pick becomes empty.
    if (std::exchange(pickRouteSect, sect.id) != sect.id) {
        const auto route = std::ranges::find_if(sect.routes, &ZarnRouteDef::playable);
        pickRoute = route == sect.routes.end() ? "" : route->id;
    }
    // Points into the caller's vector, so it is valid only as long as that vector is left
    // unchanged.
    return &sect;
}

void ChooseScreen::AddSectCard(Handle<Node> root, const ZarnSectDef& sect, int index) {
    const auto name = [index](const char* word) { return word + std::to_string(index); };
    // Index 5 falls in column 1 of row 1, which gives x = 40 + 272 = 312 and y = 155 + 300 = 455.
    // Both pitches exceed the card's size by 12, and that is the gap between cards.
    const auto x = static_cast<float>(40 + 272 * (index % kColumns));
    const int row = index / kColumns;
    const auto y = static_cast<float>(155 + 300 * row);
    const Edges card = Edges::Sized(x, y, 260, 288);
    const bool previewed = sect.id == previewSect;
    const Color ink = sect.playable ? INK : DIM;

    AddRow(root, name("Sc"), card,
           previewed ? kPreviewedCard : (sect.playable ? CARD2 : kClosedCard));
    if (previewed) {
        // The gold edge fills the card's lowest 5 units, from y + 283 to its bottom at y + 288.
        AddBox(root, name("ScE"), {x, y + 283, card.r, card.b}, Kit::GOLD);
    }
    SectPictures::AddCardPicture(root, sect, index, card);
    // Keeps the part before the first separator. Without one, find gives npos and substr returns
    // the whole name.
    AddText(root, name("ScN"), sect.displayName.substr(0, sect.displayName.find(" · ")),
            {x, y + 6, card.r, y + 42},
            {.size = 26,
             .color = previewed ? Kit::GOLD : ink,
             .align = TextAlign::Center,
             .bold = true});
    AddText(root, name("ScI"),
            (ZARN_SliceUI::DebugIds() ? sect.id + " · " : "") + "Hệ " + ElemName(sect.element) +
                "  ·  " + GenderRule(sect),
            {x, y + 218, card.r, y + 246}, {.size = 17, .color = ink, .align = TextAlign::Center});
    AddText(root, name("ScW"), WeaponName(sect.weaponType), {x, y + 246, card.r, y + 274},
            {.size = 17, .color = DIM, .align = TextAlign::Center});
    // Added last, so that it lies over the card's picture and texts. The handler holds its own
    // copy of the id, because it runs long after this reference to the sect was passed in.
    sectButtons[sect.id] =
        Kit::HitArea(root, name("ScH"), card, [this, id = sect.id] { PreviewSect(id); });
}

void ChooseScreen::AddPreview(Handle<Node> root, const ZarnSectDef& sect) {
    AddCard(root, "PvBox", {1150, 155, 1880, 1045});
    // The caption has to come from the same call that draws the picture, since only that call
    // knows which source was used.
    const std::string_view caption = SectPictures::AddStagePicture(root, sect, pickRoute);
    AddText(root, "PvTemp", caption, {1170, 720, 1480, 745},
            {.size = 15, .color = DIM, .align = TextAlign::Center});
    AddHeading(root, "PvName", sect.displayName, {1150, 165, 1880, 219}, 36, TextAlign::Center);
    AddText(root, "PvInfo", Facts(sect), {1500, 235, 1860, 700}, {.align = TextAlign::TopLeft});
    AddRoutes(root, sect);
    // A closed sect still gets the button, disabled and with another text, so that its preview
    // keeps the same layout.
    btnJoin = AddOrderButton(
        root, "PvJoin", sect.playable ? "GIA NHẬP" : "CHƯA MỞ", {1530, 935, 1840, 1015},
        {.size = 30, .primary = sect.playable, .enabled = sect.playable}, [this, id = sect.id] {
            // The sect is fixed when the button is built, but the route is read at the press. Sect
            // "A" with route "A_R1" is sent as "A|A_R1", and without a route as "A" alone.
            ZARN_SliceClient::ChooseSect(pickRoute.empty() ? id : id + "|" + pickRoute);
        });
}

void ChooseScreen::AddRoutes(Handle<Node> root, const ZarnSectDef& sect) {
    for (int k = 0; k < std::min(kOfferedRoutes, Count(sect.routes)); ++k) {
        const ZarnRouteDef& route = sect.routes[k];
        const bool picked = route.id == pickRoute;
        // Both must be open. SettlePreview looks only at the routes, so a closed sect can show a
        // marked route whose button is disabled.
        const bool open = route.playable && sect.playable;
        const Edges edges = Edges{1500, 710, 1860, 766}.Row(k, 8);
        AddButton(
            root, fmt::format("PvRoute{}", k),
            fmt::format("{}NHÁNH {}: {}", picked ? "● " : "", k + 1, Unicode::ToUpper(route.name)),
            edges, {.size = 21, .primary = open, .enabled = open}, [this, id = route.id] {
                // Stored before the rebuild, which reads it. The sect has not changed, so
                // SettlePreview leaves this pick alone.
                pickRoute = id;
                BuildChoose();
            });
        if (picked) {
            // The mark straddles the button's lower edge, 3 units inside and 1 below, and is added
            // after the button so that it shows on top.
            AddBox(root, fmt::format("PvRouteOn{}", k),
                   {edges.l, edges.b - 3, edges.r, edges.b + 1}, Kit::GOLD);
        }
    }
    AddText(root, "PvRouteNote",
            "Chọn 1 nhánh: đã học nhánh này thì KHÔNG học được nhánh kia. Muốn đổi nhánh sau này: "
            "cần 1 Tẩy Tủy Dịch (mua ở Bảo Các) rồi bấm ĐỔI NHÁNH (Võ Đường · Môn Phái).",
            {1500, 840, 1860, 930}, {.size = 18, .color = kWarning, .align = TextAlign::TopLeft});
}

}  // namespace Orvessa::Keepwright
