/*
 * Shows a window with picture, title and description for a troop, a building or a spell. The three
 * `Open…Info` methods go through `Describe`, which fills the widgets, sets the short window and
 * brings it to the front. A troop with an entry in `ZARN_TROOP_LORE` then gets a longer sheet in a
 * larger window, made of that lore and of figures worked out for the player's current level. The
 * helpers in the second half each turn a part of those figures into one line of the sheet.
 */
#include "screens/ui_info.hpp"

#include <cmath>

#include "core/format.hpp"
#include "core/lookup.hpp"
#include "data/progression.hpp"
#include "data/troop_tables.hpp"
#include "screens/army/troop_lab.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/descriptions.hpp"
#include "session/player.hpp"
#include "ui/assets_bank.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Width and height for a plain description; `Describe` returns to it each time, so a building
// opened after a troop's sheet does not keep the large window.
constexpr Vec2 kShortWindow{1240, 500};
constexpr Vec2 kSheetWindow{1640, 920};
constexpr float kPortraitSide = 384;
constexpr float kDescriptionSize = 34;
constexpr float kSheetScale = 0.9f;  ///< leaves room for the trait
constexpr float kSmallestShare = 0.55f;
constexpr Color kInk{0.2f, 0.13f, 0.07f, 1};
constexpr Color kPage{0.95f, 0.9f, 0.78f, 1};

}  // namespace

void UI_Info::Build(Handle<Node> canvas) {
    using namespace Template;
    const auto [root, elements] = AddPage(canvas, "Info");
    const Window window = AddWindow(elements, {.size = kShortWindow, .page = Stage::Panel::Info});
    UI_Info& panel = *root->Add<UI_Info>();
    panel._elements = elements;
    panel._closeButton = window.close;
    panel._titleText = window.title;
    panel.window_ = Kit::Rect(window.panel);

    // The portrait's niche fills the first 384 of the width. The page's rim starts at 384 + 20 =
    // 404, which leaves a gap between them.
    const Placement leftSide{.anchorMax = Anchor::kTopLeft, .offsetMax = {kPortraitSide, 0}};
    const Handle<Node> niche = AddPlate(window.body, "Niche", leftSide, Plate::Card);
    panel._icon = AddIcon(niche, "Portrait", Placement::Inset(24, 24), nullptr);
    const Handle<Node> rim =
        AddPlate(window.body, "Rim", {.offsetMin = {kPortraitSide + 20, 0}}, Plate::Slot);
    const Handle<Node> page = Kit::Panel(rim, "Page", "zarn_white", Placement::Inset(7, 7), kPage);
    panel._descriptionText = Kit::Text(page, "Description", "", kDescriptionSize, kInk,
                                       TextAlign::Left, Placement::Inset(32, 20));
    panel._descriptionText->SetWrap(true);
    panel._descriptionText->SetOverflow(TextOverflow::Overflow);

    window.close->clicked.Connect(&panel, &UI_Info::Close);
}

// `Kind` is the id type of a troop, building or spell, and selects the matching overloads of
// `Descriptions`. The title and the icon come from the caller because their lookups differ; a
// building's also need the level.
template <class Kind>
void UI_Info::Describe(Kind id, std::string_view title, const Ref<Sprite>& icon) {
    if (icon) {
        _icon->sprite = icon;
    }
    _titleText->SetText(title);
    const bool persian = Language::IsPersian();
    // Persian is written from right to left. The alignment is set on each call, since the same
    // label serves both directions.
    _descriptionText->SetAlign(persian ? TextAlign::Right : TextAlign::Left);
    _descriptionText->SetText(persian ? std::string(Descriptions::InPersian(id))
                                      : LocalizationVI::Line(Descriptions::Of(id)));
    window_->SetSize(kShortWindow);
    ShowInFront();
}

void UI_Info::OpenUnitInfo(Data::UnitID id) {
    // Has to come first: it sets text, alignment and window size, and the sheet then replaces all
    // three.
    Describe(id, Language::GetUnitName(id), AssetsBank::GetUnitIcon(id));
    const std::optional<std::string> sheet = ZarnUnitInfoVI(id);
    if (sheet) {
        // The sheet is in Vietnamese whatever language is chosen, so it undoes the right alignment
        // that `Describe` gives Persian.
        _descriptionText->SetAlign(TextAlign::Left);
        _descriptionText->SetText(*sheet);
        window_->SetSize(kSheetWindow);
    }
    zarnInfoMax = zarnInfoMax.value_or(kDescriptionSize * (sheet ? kSheetScale : 1));
    // Long text may shrink to 55% of the largest size but not below 10. With a maximum of 34 × 0.9
    // = 30.6 the smallest is about 16.8.
    _descriptionText->SetAutoSize(std::max(10.0f, *zarnInfoMax * kSmallestShare), *zarnInfoMax);
}

// The level affects the name and the picture; the description is the same for all levels.
void UI_Info::OpenBuildingInfo(Data::BuildingID id, int level) {
    Describe(id, Language::GetBuildingName(id, level), AssetsBank::GetBuildingIcon(id, level));
}

void UI_Info::OpenSpellInfo(Data::SpellID id) {
    Describe(id, Language::GetSpellName(id), AssetsBank::GetSpellIcon(id));
}

void UI_Info::Close() {
    SoundManager::Click();
    Show(false);
}

// For callers that don't know whether the window is open: if it isn't, there is no click sound.
void UI_Info::ZarnClose() {
    if (isActive()) {
        Close();
    }
}

// ---- A troop's sheet

namespace {

using Data::UnitID;
using Figures = Data::ZarnSiegeDef;

// Compounds: level 2 has 1.085 times the damage of level 1, level 3 about 1.177 times.
constexpr float kDamageGrowth = 1.085f;  ///< a level
// Lower bound for the divisor in `AttackLine`, so that an interval of 0 does not divide by zero.
constexpr float kShortestAttack = 0.1f;

/// The two first troops have no definition.
Figures FirstLevelFigures(UnitID id) {
    if (const Figures* definition = Data::ZarnTroopDef(id)) {
        return *definition;
    }
    // Any id without a definition that is not the barbarian gets the archer's figures, so a new
    // troop needs a definition before its sheet is opened.
    const bool melee = id == UnitID::barbarian;
    Figures figures;
    figures.id = id;
    figures.damage = melee ? 8.1f : 8.5f;
    figures.health = melee ? 75 : 40;
    // A range of 0 is what `AttackLine` reads as close combat.
    figures.attackRange = melee ? 0 : 3.5f;
    figures.attackSpeed = 1;
    figures.moveSpeed = 2;
    figures.housing = 1;
    // At 1 `PriorityLine` leaves the multiplier out.
    figures.priorityMultiplier = 1;
    return figures;
}

/// Written alike in all languages.
std::string Tenths(float value) {
    // At most one decimal, and none for whole numbers: 3.5 stays "3.5" and 2 gives "2".
    return Format::Number(value, "0.#");
}

const char* PriorityWord(const Figures& figures) {
    // Tested before the table, as this troop heals its own side and the words for buildings would
    // not fit, whatever its definition names as target.
    if (figures.id == UnitID::ysu) {
        return "quân mình bị thương";
    }
    constexpr std::pair<std::string_view, const char*> kWords[] = {
        {"defenses", "công trình phòng thủ"},
        {"resources", "công trình có tài nguyên"},
        {"walls", "tường / cổng"}};
    for (const auto& [key, word] : kWords) {
        if (key == figures.targetPriority) {
            return word;
        }
    }
    // Reached with an empty or unlisted key, so a new kind of target needs its own row in the
    // table to be named.
    return "mọi công trình";
}

// Finds the first threshold that the speed reaches, so the table must run from fast to slow; with
// 1.7 on top, everything faster would get the word for medium. A speed of 2.5 gives "nhanh", 2
// gives "vừa", and below 1.7 the last word applies.
const char* SpeedWord(float speed) {
    constexpr std::pair<float, const char*> kWords[] = {
        {3.0f, "rất nhanh"}, {2.2f, "nhanh"}, {1.7f, "vừa"}};
    for (const auto& [least, word] : kWords) {
        if (speed >= least) {
            return word;
        }
    }
    return "chậm";
}

// `attackSpeed` is the time between two attacks in seconds, so a smaller value is faster. Damage
// 12 at 1.5 is shown as 12 every 1.5 seconds and 8 per second. For `ysu` the same figures are
// labelled as healing. The splash is added only where there is one.
std::string AttackLine(const Figures& figures) {
    std::string line =
        fmt::format("{} <b>{}</b> mỗi {} giây ({}/giây)  ·  Tầm {}",
                    figures.id == UnitID::ysu ? "Hồi máu" : "Công", Tenths(figures.damage),
                    Tenths(figures.attackSpeed),
                    Tenths(figures.damage / std::max(figures.attackSpeed, kShortestAttack)),
                    figures.attackRange > 0 ? Tenths(figures.attackRange) + " ô" : "cận chiến");
    if (figures.splashRange > 0) {
        line += fmt::format("  ·  Nổ lan {} ô", Tenths(figures.splashRange));
    }
    return line;
}

std::string DefenceLine(const Figures& figures) {
    return fmt::format("Thủ (máu) <b>{}</b>  ·  Tốc độ {}  ·  Sức chứa <b>{}</b> chỗ",
                       figures.health, SpeedWord(figures.moveSpeed), figures.housing);
}

// The multiplier is shown only above 1, where it says something.
std::string PriorityLine(const Figures& figures) {
    std::string line = fmt::format("Ưu tiên: {}", PriorityWord(figures));
    if (figures.priorityMultiplier > 1) {
        line += fmt::format(" (×{} sát thương)", Tenths(figures.priorityMultiplier));
    }
    const Data::ZarnTroopUnlock* rule = Data::ZarnUnlockRule(figures.id);
    // The town hall needed is named only for troops with both an unlock rule and a definition. The
    // two first troops have no definition, so their line ends before it.
    if (rule != nullptr && Data::ZarnTroopDef(figures.id) != nullptr) {
        line += fmt::format("  ·  <color=#6B5B45>Mở: Nhà Chính {}</color>", rule->townHall);
    }
    return line;
}

// Puts together the block with attack, defence and priority for the level the player has
// researched. The figures have to be raised before the three lines are formatted from them.
std::string CombatBlock(UnitID id) {
    Figures figures = FirstLevelFigures(id);
    std::string levelText;
    const int level = ZARN_TroopLab::Level(id);
    // Health is taken from the table row of the level, while damage is computed from the first
    // level: 8.1 at level 3 becomes 8.1 × 1.085² ≈ 9.5. At level 1, or when the table has no such
    // row, the first level's figures stand and no level is named, so the heading never claims a
    // level that the figures don't show.
    if (const Data::ServerUnit* row = level > 1 ? RowAt(id, level) : nullptr) {
        figures.health = row->health;
        figures.damage *= std::pow(kDamageGrowth, static_cast<float>(level - 1));
        levelText = fmt::format("  <color=#B8860B>(Cấp {})</color>", level);
    }
    return fmt::format("<color=#8A2A10><b>CÔNG / THỦ</b></color>{}\n{}\n{}\n{}", levelText,
                       AttackLine(figures), DefenceLine(figures), PriorityLine(figures));
}

}  // namespace

// Looked up by id, so the order of the entries is free, but each id should occur once. The number
// of entries is part of the type: one more needs a higher count, and a count set too high leaves
// blank entries at the end. Places, ranges and multipliers in these texts are plain words that
// don't follow the definitions. A changed definition alters the lines of `CombatBlock` by itself,
// but here the text must be edited by hand, or the two halves of one sheet disagree. Tags such as
// <b> are read by the label.
const std::array<TroopLore, 14> ZARN_TROOP_LORE{{
    {.id = UnitID::barbarian,
     .history = "Đao binh là xương sống của mọi đạo quân thời Tống – Kim: trai tráng các làng được "
                "phát một thanh đơn đao, luyện vài bộ đao pháp rồi ra trận. Rẻ, đông và gan lì.",
     .trait = "<b>Đông Quân</b> — mỗi Đao Binh đứng cạnh +1,5% công (tối đa +4,5%). Thả thành cụm.",
     .strengths = "Rẻ, luyện nhanh, chỉ tốn 1 chỗ · đông quân để hút đạn cho tuyến sau",
     .weaknesses = "Máu và giáp mỏng · dễ chết hàng loạt trước Máy Bắn Đá",
     .combination = "Đi đầu che cho Cung Thủ / Nỏ Thủ"},
    {.id = UnitID::archer,
     .history = "Cung thủ xuất thân từ thợ săn vùng biên ải, quen bắn trúng con mồi từ xa trong "
                "rừng núi. Triều đình chiêu mộ họ thành những đội tiễn binh giữ thành.",
     .trait = "<b>Liên Châu</b> — cứ phát tên thứ 8 gây ×1,6 sát thương.",
     .strengths = "Bắn từ xa qua tường · rẻ, 1 chỗ",
     .weaknesses = "Máu rất mỏng · chết nhanh nếu bị áp sát",
     .combination = "Đứng sau Đao Binh / Khiên Binh"},
    {.id = UnitID::khienbinh,
     .history = "Khiên binh mang khiên tròn bọc sắt và giáp nặng, được cấm quân dùng làm bức tường "
                "người chặn kỵ binh Kim. Họ bước đều và không lùi.",
     .trait = "<b>Khiên Chắn</b> — chỉ nhận 65% sát thương; đồng đội đứng trong 1,5 ô nhận 85%.",
     .strengths = "Máu rất dày · đi thẳng vào công trình phòng thủ, hút đạn cho cả đội",
     .weaknesses = "Sát thương thấp · tốn 4 chỗ",
     .combination = "Thả trước, rồi Cung Thủ / Thuật Sĩ theo sau"},
    {.id = UnitID::phathanh,
     .history =
         "Phá thành là những lực sĩ vác chùy sắt, chuyên đập cổng và tường khi công thành. Trong "
         "quân họ được gọi là đội cảm tử, vì luôn là người đầu tiên lao vào chân thành.",
     .trait = "<b>Bộc Phá</b> — khi ngã thì nổ: tường / cổng trong 1,2 ô mất 90 máu.",
     .strengths = "Gây sát thương lên TƯỜNG gấp 6 lần · chạy nhanh · 2 chỗ",
     .weaknesses = "Máu mỏng · đánh công trình thường yếu",
     .combination = "Mở lối tường cho Đao Binh / Kỵ Binh tràn vào"},
    {.id = UnitID::siegecatapult,
     .history = "Xe bắn đá là khí giới công thành của nhà Tống: cần gỗ dài, quả nặng, ném đá tảng "
                "qua tường thành. Một cỗ xe cần cả chục người kéo.",
     .trait = "<b>Đá Nổ</b> — sát thương lan 1,2 ô, cực mạnh vào tường.",
     .strengths = "Tầm rất xa · đá NỔ LAN dọc tường · phá tường ×6",
     .weaknesses = "Rất chậm · tốn 8 chỗ · cần quân che chắn",
     .combination = "Khiên Binh đi trước che, Xe Bắn Đá dọn tường"},
    {.id = UnitID::siegeballista,
     .history = "Xe nỏ (sàng nỏ) bắn những mũi tên to như cây giáo, xuyên cả khiên gỗ lẫn tháp "
                "canh. Đây là nỗi khiếp sợ của các chòi gác.",
     .trait = "<b>Nỏ Công Thành</b> — tầm xa, sát thương lớn vào công trình phòng thủ.",
     .strengths = "Tầm xa 6 ô · ưu tiên công trình phòng thủ ×3",
     .weaknesses = "Chậm · tốn 8 chỗ · bị Nỏ Lớn (tầm 8) bắn trả",
     .combination = "Đi sau tuyến cận chiến để hạ tháp"},
    {.id = UnitID::thuongbinh,
     .history = "Thương binh luyện trận trường thương của một dòng danh tướng lừng lẫy: giữ vững "
                "hàng ngũ, đâm thẳng và không sợ ngựa. Họ là khắc tinh của chòi canh và trụ tên.",
     .trait = "<b>Đâm Xuyên</b> — mỗi đòn lan sang tường và quân thủ trong 1 ô, tới 50%.",
     .strengths = "Ưu tiên PHÒNG THỦ ×1,6 · máu khá · mở sớm (Nhà Chính 2)",
     .weaknesses = "Đánh kho tài nguyên bình thường · chậm hơn kỵ",
     .combination = "Cùng Khiên Binh phá tuyến phòng thủ"},
    {.id = UnitID::kybinh,
     .history = "Kỵ binh cưỡi ngựa chiến phương Bắc, cầm trường thương xung phong. Thời Tống – "
                "Kim, một đội kỵ binh có thể quét sạch kho lương của cả một trại.",
     .trait = "<b>Xung Phong</b> — đòn đầu sau khi phi ngựa ≥ 3 ô gây ×1,8.",
     .strengths = "Nhanh nhất chiến trường · ưu tiên KHO TÀI NGUYÊN ×1,8 · máu dày",
     .weaknesses = "Tốn 8 chỗ · đắt · bỏ qua phòng thủ nên dễ bị bắn khi đi lạc",
     .combination = "Cướp tài nguyên nhanh; Phá Thành mở tường trước"},
    {.id = UnitID::ysu,
     .history = "Y sư là các thầy thuốc theo quân, mang bùa và thuốc chữa thương. Họ không cầm vũ "
                "khí: chỉ niệm chú cầm máu cho đồng đội.",
     .trait = "<b>Trị Thương</b> — hồi máu quân mình ở gần.",
     .strengths = "HỒI MÁU liên tục cho quân mình gần nhất · kéo dài sức chiến đấu cả đội",
     .weaknesses = "Không đánh công trình · vô dụng khi đi một mình · tốn 8 chỗ",
     .combination = "Đi cùng Khiên Binh / Đại Đao Tướng"},
    {.id = UnitID::xungxa,
     .history = "Xung xa là cỗ xe gỗ bọc da sống, bên trong treo một khúc gỗ lớn để húc cổng "
                "thành. Quân lính đẩy xe tiến dưới mưa tên.",
     .trait = "<b>Giáp Gỗ Dày</b> — chỉ nhận 70% sát thương.",
     .strengths = "Máu cực dày · húc TƯỜNG / CỔNG ×8",
     .weaknesses = "Rất chậm · tốn 8 chỗ · chỉ giỏi phá tường",
     .combination = "Mở cổng cho đạo quân chính"},
    {.id = UnitID::nothu,
     .history = "Nỏ thủ dùng thần tí nỏ, loại nỏ mạnh có thể xuyên giáp từ hơn trăm bước. Nhà Tống "
                "dựa vào nỏ thủ để giữ thành trước kỵ binh Kim.",
     .trait = "<b>Xuyên Giáp</b> — ×1,08 sát thương vào công trình phòng thủ.",
     .strengths = "Tầm xa 5 ô (xa hơn cung) · ưu tiên PHÒNG THỦ ×1,4",
     .weaknesses = "Máu mỏng · bắn chậm",
     .combination = "Bắn tháp từ sau Khiên Binh"},
    {.id = UnitID::thichkhach,
     .history = "Thích khách thuộc các tổ chức bí mật, mặc dạ hành y, đột nhập ban đêm đốt kho và "
                "hạ thủ lĩnh. Họ đến rồi đi như bóng ma.",
     .trait = "<b>Ám Sát</b> — đòn đầu vào mỗi mục tiêu mới gây ×1,6.",
     .strengths = "Rất nhanh · sát thương cao · ưu tiên KHO TÀI NGUYÊN ×2,2",
     .weaknesses = "Máu mỏng · 4 chỗ · không chịu được đòn",
     .combination = "Thả ở rìa xa phòng thủ để cướp kho"},
    {.id = UnitID::thuatsi,
     .history = "Thuật sĩ là đạo nhân tu luyện bùa chú, phóng cầu lửa thiêu cả một vùng. Trong "
                "quân, họ hiếm và được bảo vệ cẩn mật.",
     .trait = "<b>Pháp Nổ</b> — sát thương lan 1 ô quanh mục tiêu.",
     .strengths = "Phép NỔ LAN · sát thương mạnh · bắn từ xa",
     .weaknesses = "Máu rất mỏng · chậm · 5 chỗ",
     .combination = "Đứng sau Khiên Binh; mạnh khi quân thủ đứng sát nhau"},
    {.id = UnitID::daituong,
     .history = "Đại đao tướng là võ tướng cầm Thanh Long đại đao, mặc giáp sắt trọng. Chỉ cần ông "
                "xuất hiện, sĩ khí cả đạo quân đã dâng cao.",
     .trait = "<b>Uy Hùng</b> — quân mình đứng trong 2 ô +15% sát thương.",
     .strengths = "Máu khổng lồ · sát thương mạnh · ưu tiên PHÒNG THỦ ×1,3",
     .weaknesses = "Tốn 15 chỗ · chậm · đắt",
     .combination = "Mở đường xuyên tuyến phòng thủ cho cả đội"},
}};

// Gives nothing for a troop without lore, and `OpenUnitInfo` then keeps the short description and
// the small window.
std::optional<std::string> UI_Info::ZarnUnitInfoVI(UnitID id) {
    const TroopLore* lore = FindById(ZARN_TROOP_LORE, id);
    if (!lore) {
        return std::nullopt;
    }
    // The placeholders are filled in order: history, combat block, trait, strengths, weaknesses,
    // combination. Their number must match the arguments below. Lore is passed as an argument and
    // not as part of the format, so a brace in it would be printed as it is.
    return fmt::format(
        "<color=#8A2A10><b>LỊCH SỬ</b></color>\n{}\n\n{}\n\n"
        "<color=#B8860B><b>ĐẶC TÍNH</b></color>  {}\n"
        "<color=#2E6B1F><b>ƯU ĐIỂM</b></color>  {}\n"
        "<color=#A3271B><b>NHƯỢC ĐIỂM</b></color>  {}\n"
        "<color=#1E4F8A><b>PHỐI HỢP</b></color>  {}",
        lore->history, CombatBlock(id), lore->trait, lore->strengths, lore->weaknesses,
        lore->combination);
}

}  // namespace Orvessa::Keepwright
