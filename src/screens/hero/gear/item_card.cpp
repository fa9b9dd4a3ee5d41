// The gear screen's card of the selected item, with what can be done with it.
#include "core/strings.hpp"
#include "data/item_rules.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/slice_ui.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "session/hero_injury.hpp"

namespace Orvessa::Keepwright::GearCards {
namespace {

using namespace HeroParts;
using namespace Items;
using namespace Palette;
using enum TextAlign;
using Controls = GearScreen::Controls;

// The roll from which the serial line changes colour: 12 stays dim, 13 is highlighted.
constexpr int kFineRoll = 13;  ///< percent
constexpr Color kFineRollInk{1.0f, 0.60f, 0.18f, 1.0f};
constexpr Color kWarningInk{0.98f, 0.70f, 0.30f, 1.0f};
constexpr Color kDebugInk{0.6f, 0.6f, 0.7f, 1.0f};
// The place of the main button. A chest's button fills it, a manual's two and a piece of gear's
// three share it.
constexpr Edges kActions{1600, 878, 1875, 952};

// Both the kind line and WhereUsed ask this, so a new forge material has to be recognised here to
// be named and explained alike.
bool IsForForge(const ZarnItem& material) {
    return ForgeStoneLevel(material.key) > 0 || WashStoneTier(material.key) > 0 ||
           material.key == kCharmKey;
}

std::string_view MaterialKind(const ZarnItem& material) {
    if (IsForForge(material)) {
        return "Vật liệu rèn";
    }
    const bool raisesSkills = material.key == "ITEM_CHAN_TRUYEN" || material.key == "ITEM_NGO_DAO";
    return raisesSkills ? "Vật phẩm đột phá" : "Vật phẩm";
}

// Materials and manuals return early; level and slot are written for gear only.
std::string KindLine(const ZarnItem& item) {
    if (IsMaterial(item)) {
        return fmt::format("{}  ·  {}{}", RarityTag(item), MaterialKind(item),
                           MayChangeHands(item.key) ? "  ·  giao dịch được" : "");
    }
    if (IsManual(item)) {
        return "Bí kíp  ·  dạy " + item.teachesName;
    }
    return fmt::format("{}  ·  cấp {}  ·  {}{}{}", RarityTag(item), item.itemLevel, item.slotName,
                       item.slot == kWeaponSlot ? " · " + WeaponName(item.weaponType) : "",
                       item.equipped ? "   ·   ĐANG MẶC" : "");
}

// Expects an item already found incompatible. Outside the weapon slot it takes the cause to be
// whom the piece is made for, and tests nothing further.
std::string_view Mismatch(const ZarnItem& item) {
    if (item.slot == kWeaponSlot) {
        return "KHÔNG HỢP MÔN PHÁI (sai loại vũ khí)";
    }
    return IsForWomen(item.key) ? "KHÔNG HỢP MÔN PHÁI (đồ nữ)" : "KHÔNG HỢP MÔN PHÁI (đồ nam)";
}

std::string Requirements(const ZarnItem& item) {
    if (IsMaterial(item)) {
        return "";
    }
    // A manual that cannot be learned yet lists its blockers, one to a line, in place of the
    // requirements of gear.
    if (IsManual(item)) {
        return item.canLearn ? "Đủ điều kiện học ở Tàng Kinh Các."
                             : Strings::Join(item.learnBlockers, "\n");
    }
    std::vector<std::string> lines{fmt::format("Yêu cầu: môn phái cấp {}{}", item.requiredSectLevel,
                                               item.levelOk ? "  (đạt)" : "  (CHƯA ĐẠT)")};
    // The lines on the hall and the mismatch appear only when they stand in the way; the ones on
    // level and looks are there for all gear.
    if (const int hall = MissingHall(item); hall > 0) {
        lines.push_back(fmt::format("Cần Nhà Chính cấp {}", hall));
    }
    if (!item.compatible) {
        lines.emplace_back(Mismatch(item));
    }
    lines.emplace_back(item.changesLook ? "Ngoại hình: đổi khi mặc" : "Ngoại hình: không đổi");
    return Strings::Join(lines, "\n");
}

void AddHeader(Handle<Node> root, const ZarnItem& item) {
    // Only a worn item can bring a note with its picture. The other branch fills in the icon
    // alone, so no warning is drawn below it.
    const WornIcon picture = item.equipped ? SlotWeaponIcon(item) : WornIcon{ItemIcon(item)};
    AddRow(root, "InfoIB", {970, 610, 1110, 750}, kWell);
    AddIcon(root, "InfoI", picture.icon, {980, 620, 1100, 740});
    AddLine(root, "InfoN", item.name, {1130, 605, 1870, 652},
            {.size = 36, .color = NameColor(item), .bold = true});
    AddText(root, "InfoK", KindLine(item), {1130, 652, 1870, 685});
    AddText(root, "InfoS", Bonuses(item, "   "), {1130, 686, 1870, 726},
            {.size = 28, .color = OK, .bold = true});
    if (!picture.note.empty()) {
        AddText(root, "InfoWNote", picture.note, {970, 752, 1870, 800},
                {.size = 17, .color = kWarningInk, .align = TopLeft});
    }
}

void AddWorth(Handle<Node> root, const ZarnItem& item) {
    // A worn item shows no price, in keeping with AddActions, which offers no sale until it is
    // taken off.
    if (item.sellable && !item.equipped) {
        AddText(root, "InfoPrice",
                fmt::format("Giá bán cho hệ thống: {} Bạc", WrittenNumber(item.sellPrice)),
                {1400, 690, 1870, 724}, {.size = 21, .color = kSilverInk, .align = Right});
    }
    if (!item.serial.empty()) {
        // The roll is part of the serial line: an item without a serial shows none, and a roll
        // below 1 is left out.
        const std::string roll = item.roll < 1 ? "" : fmt::format("   ·   Luyện +{}%", item.roll);
        AddText(root, "InfoSer", "Mã vật phẩm: " + item.serial + roll, {1300, 582, 1870, 606},
                {.size = 16, .color = item.roll >= kFineRoll ? kFineRollInk : DIM, .align = Right});
    }
}

void AddAffixes(Handle<Node> root, const ZarnItem& item) {
    std::vector<std::string> lines;
    // The no-break spaces hold each bonus together, while the plain spaces of the Join below let
    // the text wrap between two of them.
    for (const std::string& line : ExtraLines(item)) {
        // Translated here: the table would not know a phrase with no-break spaces.
        lines.push_back("·\u00A0" + Strings::Replace(ZARN_I18N::T(line), " ", "\u00A0"));
    }
    const Handle<Label> label = Kit::Txt(root, "InfoA", Strings::Join(lines, "      "), 21,
                                         RarityColor(item.rarity), TopLeft, {1130, 728, 1870, 790});
    // The lines are translated already, and joined they are no phrase that the table could know.
    label->GetNode()->Add<Untranslated>();
    // Long lists shrink from 21 down to 14 first; what still does not fit ends in an ellipsis.
    label->SetAutoSize(14, 21);
    label->SetOverflow(TextOverflow::Ellipsis);
}

void AddComparison(Handle<Node> root, const ZarnItem& item) {
    AddRow(root, "CmpBg", {965, 795, 1590, 992}, kWell);
    const bool wearable = IsGear(item) && !item.equipped;
    // Compares only unworn gear with what its slot holds. With an empty slot, the description
    // follows a line that says so; worn items, manuals and materials get the description alone.
    if (const ZarnItem* worn = wearable ? ZARN_SliceClient::Equipped(item.slot) : nullptr) {
        AddText(root, "Cmp", Comparison(*worn, item), {980, 800, 1585, 990},
                {.size = 20, .align = TopLeft});
        return;
    }
    AddText(root, "InfoD",
            (wearable ? "Ô " + item.slotName + " đang trống.\n" : "") +
                (IsManual(item) ? WrittenNumber(item.desc) : item.desc),
            {980, 805, 1585, 985},
            {.size = 20, .color = IsMaterial(item) ? INK : DIM, .align = TopLeft});
}

void AddSource(Handle<Node> root, const ZarnItem& item) {
    AddText(root, "InfoSrc",
            fmt::format("{}  ←  QO {} ({}:{}, {})  ·  {}", item.key, item.sourceKey,
                        item.sourceTable, item.sourceLine, item.sourceStats, item.iconId),
            {1600, 960, 1875, 998}, {.size = 13, .color = kDebugInk, .align = TopLeft});
}

// The last answer is also the fallback, so a material with some other use needs a branch of its
// own. Chests and the healing medicine do not get here, as AddActions deals with them first.
std::string_view WhereUsed(const ZarnItem& material) {
    if (IsForForge(material)) {
        return "Dùng ở lò TINH LUYỆN.";
    }
    return material.key == kRouteChangeKey ? "Dùng ở VÕ ĐƯỜNG khi đổi nhánh."
                                           : "Dùng ở VÕ ĐƯỜNG khi nâng chiêu cấp 9 → 10.";
}

/// Below the only button.
void AddHint(Handle<Node> root, std::string_view hint, float size) {
    AddText(root, "InfoEqHint", hint, {1600, 956, 1875, 996},
            {.size = size, .color = DIM, .align = Center});
}

// The handler copies the item: the click may come after the next state, when the pointer from
// FindItem no longer holds.
Handle<Button> AddDiscard(Handle<Node> root, const ZarnItem& item, const Edges& edges, float size) {
    return AddButton(root, "InfoV", "VỨT", edges, {.size = size, .primary = false},
                     [item] { AskDiscard(item); });
}

// A manual is not learned here: the button only leads to the place for it. There is no sell
// button, so btnSell stays empty.
void AddManualActions(Controls& controls, Handle<Node> root, const ZarnItem& item) {
    controls.btnItemAction = AddButton(root, "InfoB", "TÀNG KINH", kActions.Column(0, 2, 5),
                                       {.size = 22}, [] { ZARN_SliceUI::I->OpenTangKinh(); });
    controls.btnDiscard = AddDiscard(root, item, kActions.Column(1, 2, 5), 26);
}

void AddGearActions(GearScreen& screen, Handle<Node> root, const ZarnItem& item) {
    Controls& controls = screen.controls;
    controls.btnItemAction = AddButton(root, "InfoB", "MẶC", kActions.Column(0, 3, 5), {},
                                       [item] { ZARN_SliceClient::Equip(item.id, item.slot); });
    // Without a sale the middle place stays free, and the discard button does not move.
    if (item.sellable) {
        controls.btnSell = AddButton(root, "InfoSell", "BÁN", kActions.Column(1, 3, 5), {},
                                     [item] { AskSell(item); });
    }
    controls.btnDiscard = AddDiscard(root, item, kActions.Column(2, 3, 5), 24);
}

void AddActions(GearScreen& screen, Handle<Node> root, const ZarnItem& item) {
    Controls& controls = screen.controls;
    const Action use = [id = item.id] { ZARN_SliceClient::UseItem(id); };
    // The order of the branches matters. Worn items come first, so that taking off is all they
    // offer. The chests and the medicine are picked by key before the general kinds, whose
    // branches have no button to use them.
    if (item.equipped) {
        // Chooses only the wording: a worn weapon counts as the only one when the bag holds no
        // other that fits. The button to take it off is there in both cases.
        AddHint(root,
                item.slot == kWeaponSlot && !HasSpareWeapon()
                    ? "Vũ khí duy nhất — không bán / vứt được."
                    : "Đang mặc — tháo ra mới bán / vứt được.",
                16);
        controls.btnItemAction =
            AddButton(root, "InfoB", "THÁO", {1620, 878, 1860, 952}, {.size = 28, .primary = false},
                      [item] { ZARN_SliceClient::Unequip(item.slot); });
    } else if (item.key == "ITEM_RUONG_CAM" || item.key == "ITEM_RUONG_VANG") {
        AddHint(root,
                item.key == "ITEM_RUONG_CAM" ? "Nhận 1 trang bị Cam ngẫu nhiên"
                                             : "Trang bị Vàng hoặc Tinh Thiết cao cấp",
                15);
        controls.btnItemAction = AddButton(root, "InfoB", "MỞ RƯƠNG", kActions, {.size = 28}, use);
    } else if (item.key == "ITEM_THUOC_TRI_THUONG") {
        // Where else to get one is of no interest to its owner.
        const std::string health = ZARN_HeroInjuryUI::Line();
        // Cuts the line before its first " (", so "A (B)" becomes "A". Without a bracket, find
        // returns npos and substr keeps the whole line.
        AddHint(root, health.substr(0, health.find(" (")), 15);
        // Stays visible but disabled while the hero is unhurt, with the reason given.
        controls.btnItemAction = AddButton(
            root, "InfoB", "DÙNG", kActions,
            {.size = 28, .enabled = ZARN_HeroInjuryUI::Hurt(), .whyNot = "Tướng đang đầy máu."},
            use);
    } else if (IsMaterial(item)) {
        // Text in the button's place, since there is nothing to press; btnItemAction stays empty.
        AddText(root, "InfoMat", WhereUsed(item), kActions,
                {.size = 18, .color = OK, .align = Center});
    } else if (IsManual(item)) {
        AddManualActions(controls, root, item);
    } else {
        AddGearActions(screen, root, item);
    }
}

}  // namespace

void AddItemDetails(GearScreen& screen, Handle<Node> root) {
    AddRow(root, "InfoCard", {940, 580, 1880, 1000}, CARD2);
    const ZarnItem* item = GearScreen::FindItem(screen.selectedItem);
    // Covers both no selection and a missing state. The controls of the card then stay empty, as
    // BuildGear cleared them.
    if (!item) {
        AddText(root, "InfoHint",
                "Chọn một món trong TÚI ĐỒ hoặc một ô trang bị để xem.\n"
                "Trang bị tân thủ đơn giản — hạ cứ điểm để nhận đồ tốt hơn.",
                {960, 720, 1860, 840}, {.size = 23, .color = DIM, .align = Center});
        return;
    }
    AddHeader(root, *item);
    AddWorth(root, *item);
    if (IsGear(*item)) {
        AddAffixes(root, *item);
    }
    // Takes the warning colour as a whole if the item does not fit, not just the line that fails.
    AddText(root, "InfoR", Requirements(*item), {1600, 795, 1875, 868},
            {.size = 19, .color = Fits(*item) ? DIM : NO, .align = TopLeft});
    AddComparison(root, *item);
    if (ZARN_SliceUI::DebugIds()) {
        AddSource(root, *item);
    }
    AddActions(screen, root, *item);
}

}  // namespace Orvessa::Keepwright::GearCards
