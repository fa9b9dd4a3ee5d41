/*
 * Runs the generals' page outside battle: a button that opens it, a rail with one entry per
 * general, and a stage that shows one of them in full. Pick sets the general being viewed and
 * Choose makes that one the army's commander; both end in Refresh, which marks the rail and has
 * FillGeneralStage build the stage anew. `viewing` is kept apart from ZARN_Generals::Selected(),
 * so looking along the rail changes nothing for the army until Choose runs. Update takes the
 * button away during a battle.
 */
#include "combat/generals/home_generals.hpp"

#include "combat/generals/battle_hud.hpp"
#include "combat/generals/general_presenter.hpp"
#include "core/lookup.hpp"
#include "core/unicode.hpp"
#include "engine/scene/registry.hpp"
#include "services/language/template_texts.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "sprites/motion/tweens.hpp"
#include "stage/canvas_order.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::SpellID;

// AddGeneralStats repeats both edges as numbers of its own, so a move of the column has to be made
// there as well.
constexpr float kColumnLeft = 1100;  ///< of the texts
constexpr float kColumnRight = 1870;

std::string_view BasicGlyph(const ZARN_GeneralDef& general) {
    static const std::map<std::string_view, std::string_view> glyphs = {
        {"dastrel", "zarn_gl_drill"}, {"seloune", "zarn_gl_twin"}, {"corvanti", "zarn_gl_bolt"}};
    // A general whose key is not listed gets the sword, so a new one needs no entry here to be
    // drawn.
    return ValueOr(glyphs, general.key, "zarn_gl_sword");
}

std::string_view SpellGlyph(SpellID spell) {
    static const std::map<SpellID, std::string_view> glyphs = {
        {SpellID::lightning, "zarn_gl_bolt"},
        {SpellID::healing, "zarn_gl_heal"},
        {SpellID::rage, "zarn_gl_banner"},
        {SpellID::invisibility, "zarn_gl_water"},
        {SpellID::haste, "zarn_gl_wind"}};
    return ValueOr(glyphs, spell, "zarn_gl_sword");
}

int StarsOf(ZARN_Source source) {
    // Gives the number of lit stars out of five; a source other than the two named gives 3.
    return source == ZARN_Source::HISTORICAL ? 5 : source == ZARN_Source::LEGENDARY ? 4 : 3;
}

void PopIn(Handle<Node> node, float fromX, float delay = 0) {
    const auto motion = node->Add<ZARN_PopIn>();
    motion->fromX = fromX;
    motion->delay = delay;
}

// ---- The portrait

void AddRays(Handle<Node> stage, const char* name, const Edges& edges, Color color, float speed) {
    const Handle<Image> rays = Kit::Pic(stage, name, ZARN_Art::S("zarn_rays"), edges);
    rays->color = color;
    rays->GetNode()->Add<ZARN_Spin>()->speed = speed;
}

void AddCorners(Handle<Node> stage) {
    constexpr float kSide = 104;
    // Left, top and turn of one corner picture used four times. The 104 wide squares span 356 to
    // 984 and 112 to 854, which is 16 beyond the portrait on each side.
    constexpr struct {
        float x, y, turn;
    } kCorners[] = {{356, 112, 0}, {880, 112, -90}, {356, 750, 90}, {880, 750, 180}};
    for (int i = 0; i < Count(kCorners); ++i) {
        const auto& corner = kCorners[i];
        const Handle<Image> piece =
            Kit::Pic(stage, fmt::format("Cor{}", i), ZARN_Art::S("zarn_corner"),
                     Edges::Sized(corner.x, corner.y, kSide, kSide));
        piece->GetNode()->SetLocalRotation(Euler(0, 0, corner.turn));
        piece->color = {1, 0.96f, 0.86f, 0.95f};
    }
}

void AddPortrait(Handle<Node> stage, const ZARN_GeneralDef& general) {
    const Handle<Image> glow =
        Kit::Pic(stage, "Glow", ZARN_Art::S("zarn_fx_glow"), {160, 60, 1200, 1000});
    glow->color = general.color.WithAlpha(0.55f);
    glow->GetNode()->Add<ZARN_Pulse>()->amp = 0.03f;
    // The two layers of rays have speeds of opposite sign, so they turn against each other.
    AddRays(stage, "Rays", {110, -10, 1250, 1070}, {1, 0.9f, 0.72f, 0.5f}, 4.5f);
    AddRays(stage, "Rays2", {260, 120, 1090, 950}, general.color.WithAlpha(0.44f), -7);

    // The floating sits on the wrap and the entry on the picture inside it, so each motion has a
    // node of its own. The corners hang on the stage and stay still.
    const Handle<LayoutRect> wrap = AddRect(stage, "PortraitWrap", Edges{372, 128, 968, 838});
    wrap->GetNode()->Add<ZARN_Float>()->amp = 7;
    PopIn(Kit::Raw(wrap, "Portrait", ZARN_Art::S(fmt::format("zarn_hero_{}", general.key)), {}),
          -50);
    AddCorners(stage);
}

// ---- Who it is

void Chip(Handle<Node> stage, float x, std::string_view text, Color back, Color ink) {
    constexpr float kTop = 294;
    constexpr float kLetter = 13;
    // Length stands for letters and not bytes, which matters as accented letters take several
    // bytes in UTF-8. Ten letters give 13 * 10 + 40 = 170; the first chip has 210 to the start of
    // the second, which is enough for 13 letters.
    const float width = kLetter * static_cast<float>(Unicode::Length(text)) + 40;
    const Handle<Image> chip = Kit::Box(stage, fmt::format("Chip_{}", text), "zarn_white",
                                        Edges::Sized(x, kTop, width, 44), back);
    Kit::Text(chip, "T", text, 20, ink, TextAlign::Center, {}, Kit::kBold);
}

void AddTitles(Handle<Node> stage, const ZARN_GeneralDef& general) {
    PopIn(Kit::Txt(stage, "Name", general.name, 74, {0.98f, 0.92f, 0.78f}, TextAlign::Left,
                   {kColumnLeft, 132, kColumnRight, 224}, Kit::kBold),
          46);
    Kit::Box(stage, "NameBar", "zarn_white", {kColumnLeft, 226, 1360, 232}, general.color);
    Kit::Txt(stage, "Title", fmt::format("{}   ·   {}", general.title, general.era), 27,
             {0.76f, 0.7f, 0.6f}, TextAlign::Left, {kColumnLeft, 244, kColumnRight, 284});

    constexpr Edges kStar = Edges::Sized(kColumnLeft, 296, 42, 42);
    const int lit = StarsOf(general.source);
    // Five stars are made whatever the source, the first `lit` of them bright: 4 lights indices 0
    // to 3. A step of 48 leaves 6 between stars and ends the last at 1334, clear of the chip at
    // 1364.
    for (int i = 0; i < 5; ++i) {
        const Handle<Image> star = Kit::Pic(stage, fmt::format("St{}", i),
                                            ZARN_Art::S(i < lit ? "zarn_star_on" : "zarn_star_off"),
                                            kStar.Moved(48 * static_cast<float>(i), 0));
        if (i < lit) {
            PopIn(star, 0, 0.05f * static_cast<float>(i));
        }
    }
    const int source = static_cast<int>(general.source);
    Chip(stage, 1364, ZARN_Generals::SourceLabel(source), ZARN_Generals::SourceColor(source),
         {0.1f, 0.08f, 0.06f});
    Chip(stage, 1574, Unicode::ToUpper(general.weapon), {0.3f, 0.26f, 0.24f}, {0.9f, 0.85f, 0.76f});
    Kit::Pic(stage, "Div", ZARN_Art::S("zarn_divider"), {kColumnLeft, 352, kColumnRight, 384});
}

void AddBiography(Handle<Node> stage, const ZARN_GeneralDef& general) {
    Kit::Box(stage, "BioBg", "zarn_plate_inner", {kColumnLeft, 682, kColumnRight, 830},
             kWhite.WithAlpha(0.55f));
    Kit::Txt(stage, "Bio", general.bio, 21, {0.8f, 0.75f, 0.67f}, TextAlign::TopLeft,
             {1118, 696, 1852, 782});
    Kit::Txt(stage, "Note", fmt::format("·  {}", general.sourceNote), 17, {0.56f, 0.5f, 0.44f},
             TextAlign::TopLeft, {1118, 786, 1852, 824});
}

// ---- What they can do

struct SkillCard {
    // The views point at literals or into the general's definition, so a card must not outlive
    // either.
    std::string_view label;
    std::string_view name;
    std::string_view glyph;
    bool isUltimate = false;
};

void AddSkillCard(Handle<Node> stage, int index, const SkillCard& skill) {
    // Places are 196 wide and 218 apart, which leaves 22 between cards; the fourth runs from 946
    // to 1142, short of the choice button at 1300.
    constexpr Edges kFirst{292, 852, 488, 1048};
    constexpr float kStep = 218;
    const auto place = static_cast<float>(index);
    const bool isUltimate = skill.isUltimate;
    const Handle<LayoutRect> card =
        AddRect(stage, fmt::format("Sk{}", index), kFirst.Moved(kStep * place, 0));
    PopIn(card, 0, 0.06f * place);
    Kit::Pic(card, "Ring", ZARN_Art::S(isUltimate ? "zarn_ring_ult" : "zarn_ring_normal"),
             {38, 0, 158, 120});
    Kit::Pic(card, "Gl", ZARN_Art::S(skill.glyph), {64, 26, 132, 94});
    Kit::Txt(card, "L", skill.label, 15,
             isUltimate ? Color{0.94f, 0.56f, 0.42f} : Color{0.56f, 0.5f, 0.42f}, TextAlign::Center,
             {0, 126, 196, 146}, Kit::kBold);
    Kit::Txt(card, "N", skill.name, isUltimate ? 21 : 19,
             isUltimate ? Color{0.98f, 0.84f, 0.6f} : Color{0.86f, 0.82f, 0.74f}, TextAlign::Center,
             {0, 146, 196, 196}, Kit::kBold);
}

void AddSkills(Handle<Node> stage, const ZARN_GeneralDef& general) {
    // The order of the table is the order on screen. The basic attack has no spell behind it, so
    // its glyph is found by the general's key.
    const SkillCard cards[] = {
        {"ĐÁNH THƯỜNG", general.basicAttackName, BasicGlyph(general)},
        {"KỸ NĂNG I", general.skill1Name, SpellGlyph(general.skill1)},
        {"KỸ NĂNG II", general.skill2Name, SpellGlyph(general.skill2)},
        {"TUYỆT KỸ", general.ultimateName, SpellGlyph(general.ultimate), /*isUltimate=*/true}};
    for (int i = 0; i < Count(cards); ++i) {
        AddSkillCard(stage, i, cards[i]);
    }
}

void AddChoice(Handle<Node> stage, const ZARN_GeneralDef& general, const Action& choose) {
    // For the present commander the button is a mere label: it says so and cannot be pressed, so
    // `choose` runs just for another general.
    const bool isChosen = general.key == ZARN_Generals::Selected().key;
    const Handle<Button> pick =
        Kit::Button4(stage, "Pick", isChosen ? "ĐANG XUẤT TRẬN" : "CHỌN LÀM CHỦ SOÁI", 28,
                     {1300, 880, kColumnRight, 962}, !isChosen, choose);
    pick->interactable = !isChosen;
    Kit::Txt(stage, "Quote", fmt::format("“{}”", general.ultimateQuote), 20, {0.66f, 0.6f, 0.52f},
             TextAlign::Center, {1300, 976, kColumnRight, 1010});
    Kit::Txt(stage, "QuoteNote", general.ultimateQuoteNote, 15, {0.46f, 0.42f, 0.38f},
             TextAlign::Center, {1300, 1010, kColumnRight, 1056});
}

// ---- How strong they are

struct StatRow {
    std::string_view label;
    // The bar is full at this value. Figures above it keep a full bar and are still printed as
    // they are.
    float max = 1;
    // Empty means unknown and is printed as a dash; a known 0 is printed as 0.
    std::optional<float> value;
};

const Data::Unit* FindUnit(Data::UnitID id) {
    if (!Player::instanse) {
        return nullptr;
    }
    const std::vector<Data::Unit>& units = Player::instanse->data.units;
    return FindWhere(units,
                     [id](const Data::Unit& unit) { return unit.id == id && unit.health > 0; });
}

/// The lowest level that the server knows.
const Data::ServerUnit* FindServerUnit(Data::UnitID id) {
    // Stays null without a player or a definition of the kind. Levels 3, 1, 2 end at 1, whatever
    // their order in the list.
    const Data::ServerUnit* lowest = nullptr;
    if (Player::instanse) {
        for (const Data::ServerUnit& unit : Player::instanse->initializationData.serverUnits) {
            if (unit.id == id && (!lowest || unit.level < lowest->level)) {
                lowest = &unit;
            }
        }
    }
    return lowest;
}

std::string UnitLabel(Data::UnitID id) {
    std::string name(Data::ToString(id));
    name.front() = static_cast<char>(std::toupper(name.front()));
    return Unicode::ToUpper(ZARN_VI::Or(name));
}

std::vector<StatRow> RowsOf(const Data::Unit& unit) {
    return {{"SINH LỰC", 900, unit.health},
            {"SÁT THƯƠNG", 120, unit.damage},
            {"TỐC ĐỘ", 40, unit.moveSpeed * 10},
            {"TẦM ĐÁNH", 60, unit.attackRange * 10}};
}

std::vector<StatRow> RowsOf(const Data::ServerUnit* unit) {
    // Takes the field as a pointer to member, so the null check stands in one place for four rows.
    const auto known = [unit](int Data::ServerUnit::* field) {
        return unit ? std::optional<float>(static_cast<float>(unit->*field)) : std::nullopt;
    };
    return {{"SINH LỰC", 900, known(&Data::ServerUnit::health)},
            {"CHỖ CHỨA", 25, known(&Data::ServerUnit::housing)},
            {"HUẤN LUYỆN", 300, known(&Data::ServerUnit::trainTime)},
            {"PHÍ LƯƠNG", 3000, known(&Data::ServerUnit::requiredElixir)}};
}

void Stat(Handle<Node> stage, float x, float y, const StatRow& row, Color accent) {
    constexpr float kFull = 460;
    const std::string name(row.label);
    Kit::Txt(stage, "SL_" + name, row.label, 20, {0.7f, 0.64f, 0.56f}, TextAlign::Left,
             {x, y, x + 190, y + 34}, Kit::kBold);
    Kit::Box(stage, "ST_" + name, "zarn_bartrack", {x + 196, y + 6, x + 660, y + 34});
    // A missing value counts as 0 and leaves the track bare. A trainTime of 75 out of 300 gives
    // 0.25, so the fill runs from x + 198 to x + 313.
    const float share = std::min(row.value.value_or(0) / row.max, 1.0f);
    if (share > 0) {
        Kit::Box(stage, "SF_" + name, "zarn_barfill_gold",
                 {x + 198, y + 8, x + 198 + kFull * share, y + 32},
                 {0.72f + 0.4f * accent.r, 0.56f + 0.4f * accent.g, 0.3f + 0.4f * accent.b});
    }
    Kit::Txt(stage, "SV_" + name, row.value ? std::to_string(ToInt(*row.value)) : "—", 20,
             {0.92f, 0.86f, 0.74f}, TextAlign::Left, {x + 676, y, x + 800, y + 34}, Kit::kBold);
}

/// Rows of figures from (1100, 424) down: those of the player's own unit of the kind, or else what
/// the server says of the kind.
void AddGeneralStats(Handle<Node> stage, const ZARN_GeneralDef& general) {
    constexpr float kLeft = 1100;
    constexpr float kTop = 424;
    constexpr float kRow = 56;
    Kit::Txt(stage, "StatHdr", "CHỈ SỐ MÔ PHỎNG  —  " + UnitLabel(general.unit), 19,
             {0.6f, 0.54f, 0.46f}, TextAlign::Left, {kLeft, 392, 1870, 418}, Kit::kBold);

    const Data::Unit* own = FindUnit(general.unit);
    // Null has two meanings, a unit of the player's own or no definition; the note below asks for
    // `own` first to tell them apart.
    const Data::ServerUnit* known = own ? nullptr : FindServerUnit(general.unit);
    float y = kTop;
    for (const StatRow& row : own ? RowsOf(*own) : RowsOf(known)) {
        Stat(stage, kLeft, y, row, general.color);
        // Four rows start at 424, 480, 536 and 592; the last ends at 626, above the note at 646.
        y += kRow;
    }
    if (!own) {
        Kit::Txt(stage, "NoUnit",
                 known ? "Định nghĩa cấp 1 từ máy chủ — số liệu chiến đấu hiện sau khi chiêu mộ."
                       : "Máy chủ chưa gửi định nghĩa cho loại quân này.",
                 18, {0.6f, 0.5f, 0.42f}, TextAlign::Left, {kLeft, 646, 1870, 674});
    }
}

/// Everything that the panel tells of one general, on an empty stage of the reference size.
/// `choose` makes the general the army's commander.
void FillGeneralStage(Handle<Node> stage, const ZARN_GeneralDef& general, const Action& choose) {
    // The parts use fixed coordinates and read nothing from one another, so one can be moved or
    // dropped without shifting the rest.
    AddPortrait(stage, general);
    AddTitles(stage, general);
    AddGeneralStats(stage, general);
    AddBiography(stage, general);
    AddSkills(stage, general);
    AddChoice(stage, general, choose);
}

}  // namespace

// ---- ZARN_HomeGenerals

namespace {

Ref<Sprite> FaceOf(const ZARN_GeneralDef& general) {
    // The key is part of the sprite's name: "dastrel" asks for zarn_face_dastrel.
    return ZARN_Art::S(fmt::format("zarn_face_{}", general.key));
}

}  // namespace

void ZARN_HomeGenerals::Boot() {
    // Repeated calls keep the first instance, and with the switch off neither button nor panel
    // comes into being.
    if (!_i && ZARN_Generals::HISTORICAL_ENABLED) {
        _i = CreatePersistent<ZARN_HomeGenerals>("~ZARN_Generals");
    }
}

void ZARN_HomeGenerals::Start() {
    ZARN_BattleHUD::Ensure();
    BuildOpenButton();
    BuildPanel();
    Close();
    // Connected after BuildPanel, so the signal cannot call Close before there is a panel.
    SessionEvents::ended.Connect(this, &ZARN_HomeGenerals::Close);
}

void ZARN_HomeGenerals::Update() {
    const bool isInBattle = Stage::IsShowing(Stage::View::Battle);
    openCanvas->GetNode()->SetActive(!isInBattle);
    if (isInBattle) {
        // Runs in each frame of a battle, so Close has to bear being called when the panel is
        // already closed.
        Close();
    }
}

void ZARN_HomeGenerals::BuildOpenButton() {
    openCanvas = Kit::MakeCanvas("~ZARN_GeneralsButton", CanvasOrder::kNavBar);
    openCanvas->GetNode()->SetParent(GetNode());
    const Handle<LayoutRect> anchor =
        AddRect(openCanvas, "Anchor",
                Placement::At(Anchor::kBottomLeft, {30, 518}, {112, 112}, Anchor::kBottomLeft));
    const Handle<Button> button =
        Kit::Btn(anchor, "OpenGenerals", "", 1, {}, Kit::kNormal, [this] { Open(); });
    openFace = Kit::Raw(button, "Face", FaceOf(ZARN_Generals::Selected()),
                        {.offsetMin = {8, 22}, .offsetMax = {-8, -6}});
    Kit::Text(button, "Lbl", "TƯỚNG", 17, Kit::GOLD, TextAlign::Center,
              {.anchorMax = Anchor::kBottomRight, .offsetMin = {4, 4}, .offsetMax = {-4, 22}},
              Kit::kBold);
}

void ZARN_HomeGenerals::BuildPanel() {
    constexpr Color kEdge{0.588f, 0.431f, 0.22f};
    panelCanvas =
        Kit::MakePage("~ZARN_GeneralsPanel", CanvasOrder::kHeroPanels, [this] { Close(); });
    panelCanvas->GetNode()->SetParent(GetNode());
    Kit::Veil(panelCanvas, "BG", {0.055f, 0.045f, 0.058f, 0.985f});
    Kit::Panel(panelCanvas, "Vignette", "zarn_vignette", {}, kWhite.WithAlpha(0.9f));
    const Handle<LayoutRect> root = Kit::Root(panelCanvas);

    Kit::Box(root, "TitleBar", "zarn_white", {0, 0, 1920, 92}, {0.086f, 0.07f, 0.086f});
    Kit::Box(root, "TitleEdge", "zarn_white", {0, 90, 1920, 93}, kEdge);
    Kit::Txt(root, "Title", "DANH TƯỚNG ĐẠI VIỆT", 40, {0.96f, 0.88f, 0.7f}, TextAlign::Center,
             {0, 22, 1920, 78}, Kit::kBold);
    Kit::Pic(root, "DivL", ZARN_Art::S("zarn_divider"), {500, 42, 700, 62});
    Kit::Pic(root, "DivR", ZARN_Art::S("zarn_divider"), {1220, 42, 1420, 62});
    Kit::Button4(root, "Close", "ĐÓNG", 22, {1740, 20, 1892, 74}, Kit::kNormal,
                 [this] { Close(); });
    Kit::Box(root, "Rail", "zarn_white", {0, 93, 250, 1080}, {0.086f, 0.072f, 0.082f});
    Kit::Box(root, "RailEdge", "zarn_white", {248, 93, 251, 1080}, {0.35f, 0.26f, 0.15f});
    // Adds the entries in the order of All(), on which Refresh relies. A second run would append
    // the generals again.
    for (const ZARN_GeneralDef& general : ZARN_Generals::All()) {
        AddToRail(root, general);
    }
    // Left empty here; Refresh fills it at the first Pick.
    stage = AddRect(root, "Stage");
}

void ZARN_HomeGenerals::AddToRail(Handle<Node> root, const ZARN_GeneralDef& general) {
    constexpr Edges kFirst{28, 130, 222, 324};
    constexpr float kGap = 18;
    // The count of earlier entries is this one's row, so the place has to be worked out before
    // railRect grows. The callback holds a key of its own, not the loop's reference.
    const Handle<Button> button =
        Kit::HitArea(root, fmt::format("Rail_{}", general.key), kFirst.Row(Count(railRect), kGap),
                     [this, key = general.key] { Pick(key); });
    railRect.push_back(button->GetRect());
    railRing.push_back(Kit::Pic(button, "Ring", ZARN_Art::S("zarn_ring_normal"), {0, 0, 194, 154}));
    Kit::Pic(button, "Face", FaceOf(general), {16, 16, 178, 138});
    Kit::Txt(button, "Nm", general.name, 19, {0.88f, 0.82f, 0.7f}, TextAlign::Center,
             {0, 156, 194, 190}, Kit::kBold);
}

void ZARN_HomeGenerals::Open() {
    panelCanvas->GetNode()->SetActive(true);
    // Starts from the present commander, not from the general viewed last.
    Pick(ZARN_Generals::Selected().key);
}

void ZARN_HomeGenerals::Pick(std::string_view key) {
    viewing = key;
    Refresh();
}

void ZARN_HomeGenerals::Choose() {
    // Goes first, since the face and the rebuilt choice button both read Selected().
    ZARN_Generals::Select(viewing);
    ZARN_GeneralPresenter::BattleReset();
    openFace->sprite = FaceOf(ZARN_Generals::Selected());
    // Comes last, as it clears the stage that holds the pressed button.
    Refresh();
}

void ZARN_HomeGenerals::Refresh() {
    constexpr float kViewed = 1.06f;
    constexpr Color kOther{0.72f, 0.68f, 0.62f};
    const ZARN_GeneralDef* general = ZARN_Generals::Get(viewing);
    // An unknown key leaves rail and stage as they were.
    if (!general) {
        return;
    }
    for (std::size_t i = 0; i < railRing.size(); ++i) {
        // Compares addresses, so Get has to return an element of All() itself. Index i fits both
        // lists, because the rail was filled in that order.
        const bool isViewed = &ZARN_Generals::All()[i] == general;
        railRing[i]->sprite = ZARN_Art::S(isViewed ? "zarn_ring_ult" : "zarn_ring_normal");
        railRing[i]->color = isViewed ? kWhite : kOther;
        // Each entry is set either way, which also takes the highlight off the one viewed before.
        railRect[i]->GetNode()->SetLocalScale(isViewed ? kViewed : 1);
    }
    // Without this the new general's nodes would pile up on the old ones.
    stage->GetNode()->DestroyChildren();
    FillGeneralStage(stage, *general, [this] { Choose(); });
}

}  // namespace Orvessa::Keepwright
