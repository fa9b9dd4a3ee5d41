/*
 * Lays out the page that presents one general: portrait, titles, statistics, biography, skill
 * cards and the button that selects them. `FillGeneralStage` calls one builder for each part, and
 * they share nothing but the stage node, the definition and the edges of the text column. Places
 * are fixed stage coordinates, given as left, top, right and bottom with y growing downward, so
 * moving one part means checking its neighbours' numbers. The page is a snapshot: nothing here
 * updates it after it is built.
 */
#include "combat/generals/general_stage.hpp"

#include "core/lookup.hpp"
#include "core/unicode.hpp"
#include "sprites/motion/tweens.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::SpellID;

constexpr float kColumnLeft = 1100;  ///< of the texts
constexpr float kColumnRight = 1870;

std::string_view BasicGlyph(const ZARN_GeneralDef& general) {
    static const std::map<std::string_view, std::string_view> glyphs = {
        {"dastrel", "zarn_gl_drill"}, {"seloune", "zarn_gl_twin"}, {"corvanti", "zarn_gl_bolt"}};
    // A general without an entry gets the sword.
    return ValueOr(glyphs, general.key, "zarn_gl_sword");
}

std::string_view SpellGlyph(SpellID spell) {
    static const std::map<SpellID, std::string_view> glyphs = {
        {SpellID::lightning, "zarn_gl_bolt"},
        {SpellID::healing, "zarn_gl_heal"},
        {SpellID::rage, "zarn_gl_banner"},
        {SpellID::invisibility, "zarn_gl_water"},
        {SpellID::haste, "zarn_gl_wind"}};
    // Spells not listed get the sword. The button in battle chooses its glyph in `GlyphOf`,
    // separately from this table, so a new spell may need an entry in both.
    return ValueOr(glyphs, spell, "zarn_gl_sword");
}

int StarsOf(ZARN_Source source) {
    // Any source other than these two gets three stars.
    return source == ZARN_Source::HISTORICAL ? 5 : source == ZARN_Source::LEGENDARY ? 4 : 3;
}

void PopIn(Handle<Node> node, float fromX, float delay = 0) {
    // A negative `fromX` starts on the left, as for the portrait, and a positive one on the right,
    // as for the name. At 0 there is no sideways shift, and `delay` staggers a row.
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
    // One picture serves for all four corners, turned for each. The pieces reach 16 beyond the
    // portrait's frame on every side: 356 against its left edge at 372, and 880 + 104 = 984
    // against its right edge at 968. If the frame moves, these must move too.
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
    AddRays(stage, "Rays", {110, -10, 1250, 1070}, {1, 0.9f, 0.72f, 0.5f}, 4.5f);
    // The smaller rays turn the other way and faster, so that the two layers keep crossing. Both
    // are centred within a few units of the glow.
    AddRays(stage, "Rays2", {260, 120, 1090, 950}, general.color.WithAlpha(0.44f), -7);

    const Handle<LayoutRect> wrap = AddRect(stage, "PortraitWrap", Edges{372, 128, 968, 838});
    // The floating is put on the wrapper and the entrance on the picture inside, so that the two
    // motions do not write to the same node. The corners belong to the stage and stay still.
    wrap->GetNode()->Add<ZARN_Float>()->amp = 7;
    PopIn(Kit::Raw(wrap, "Portrait", ZARN_Art::S(fmt::format("zarn_hero_{}", general.key)), {}),
          -50);
    AddCorners(stage);
}

// ---- Who it is

void Chip(Handle<Node> stage, float x, std::string_view text, Color back, Color ink) {
    constexpr float kTop = 294;
    constexpr float kLetter = 13;
    // Counted in characters and not bytes, since accented letters take several bytes in UTF-8. Ten
    // letters give 13 * 10 + 40 = 170.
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
    for (int i = 0; i < 5; ++i) {
        // Stars are 42 wide at steps of 48, so the fifth ends at 1334, clear of the first chip at
        // 1364.
        const Handle<Image> star = Kit::Pic(stage, fmt::format("St{}", i),
                                            ZARN_Art::S(i < lit ? "zarn_star_on" : "zarn_star_off"),
                                            kStar.Moved(48 * static_cast<float>(i), 0));
        if (i < lit) {
            // The lit stars appear one after another, the fifth after 0.2 seconds; unlit ones are
            // there from the start.
            PopIn(star, 0, 0.05f * static_cast<float>(i));
        }
    }
    const int source = static_cast<int>(general.source);
    Chip(stage, 1364, ZARN_Generals::SourceLabel(source), ZARN_Generals::SourceColor(source),
         {0.1f, 0.08f, 0.06f});
    // The chips start 210 apart, so a source label of up to 13 letters, 209 wide, fits before this
    // one.
    Chip(stage, 1574, Unicode::ToUpper(general.weapon), {0.3f, 0.26f, 0.24f}, {0.9f, 0.85f, 0.76f});
    Kit::Pic(stage, "Div", ZARN_Art::S("zarn_divider"), {kColumnLeft, 352, kColumnRight, 384});
}

void AddBiography(Handle<Node> stage, const ZARN_GeneralDef& general) {
    Kit::Box(stage, "BioBg", "zarn_plate_inner", {kColumnLeft, 682, kColumnRight, 830},
             kWhite.WithAlpha(0.55f));
    // The texts are inset by 18 from the plate's sides. These numbers are written out, so they do
    // not follow when the column's constants change.
    Kit::Txt(stage, "Bio", general.bio, 21, {0.8f, 0.75f, 0.67f}, TextAlign::TopLeft,
             {1118, 696, 1852, 782});
    Kit::Txt(stage, "Note", fmt::format("·  {}", general.sourceNote), 17, {0.56f, 0.5f, 0.44f},
             TextAlign::TopLeft, {1118, 786, 1852, 824});
}

// ---- What they can do

struct SkillCard {
    // These are views, so the texts they point to must outlive the card's construction.
    std::string_view label;
    std::string_view name;
    std::string_view glyph;
    bool isUltimate = false;
};

void AddSkillCard(Handle<Node> stage, int index, const SkillCard& skill) {
    constexpr Edges kFirst{292, 852, 488, 1048};
    constexpr float kStep = 218;
    const auto place = static_cast<float>(index);
    const bool isUltimate = skill.isUltimate;
    const Handle<LayoutRect> card =
        AddRect(stage, fmt::format("Sk{}", index), kFirst.Moved(kStep * place, 0));
    // Cards enter from left to right, the fourth 0.18 seconds after the first.
    PopIn(card, 0, 0.06f * place);
    // Ring and glyph are both centred at 98, half of the card's width of 196. The fourth card
    // spans 946 to 1142 and so ends before the button at 1300.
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
    // The order here is the order on screen, since the index sets both a card's place and its
    // delay.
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
    // Compared by key at the time of building. After `choose` has changed the selection, the stage
    // must be filled again for the button to show it.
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

}  // namespace

void FillGeneralStage(Handle<Node> stage, const ZARN_GeneralDef& general, const Action& choose) {
    // Nothing is cleared first, so a stage that is filled again must be emptied by the caller. The
    // portrait comes before the texts because its glow and rays reach past the column's left edge
    // at 1100, as far as 1250.
    AddPortrait(stage, general);
    AddTitles(stage, general);
    AddGeneralStats(stage, general);
    AddBiography(stage, general);
    AddSkills(stage, general);
    AddChoice(stage, general, choose);
}

}  // namespace Orvessa::Keepwright
