/*
 * Builds the sect panel as three cards, with the hero at the left, the sect and its scrolling
 * skill list in the middle and the next sect level at the right, below a strip with the loadout
 * and route buttons. A fresh opening runs OnOpening and then Build, while a later rebuild runs
 * Build alone and starts again from an empty panel, so button handles are refilled each time and
 * list_ carries the last skill list over to the new one. What is shown, including whether an
 * upgrade is allowed, comes from ZarnState. The upgrade and route buttons only send requests
 * through ZARN_SliceClient and change nothing here themselves.
 */
#include "screens/hero/sect/sect_screen.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/item_rules.hpp"
#include "data/progression.hpp"
#include "engine/text/rich_text.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/sect/skill_slots.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "session/hero_injury.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
using namespace HeroWords;
using namespace Palette;
namespace {

using enum TextAlign;

// The loadout button ends at x 280, so this place starts at 300. The first route pick and the
// change button both use it, which works because BuildSect adds one kind or the other, never both.
constexpr Edges kRouteButton{300, 18, 640, 80};
constexpr Color kMet{0.2f, 0.36f, 0.16f, 1.0f};
constexpr Color kUnmet{0.4f, 0.14f, 0.12f, 1.0f};

// A route goes through the same call as a sect and is told apart by the ROUTE: prefix. The id is
// copied into the action, because the click comes after the reference to the route has gone.
Action ChoosingRoute(const ZarnRouteDef& route) {
    return [id = route.id] { ZARN_SliceClient::ChooseSect("ROUTE:" + id); };
}

void AddRoutePicks(Handle<Node> root, const ZarnSectDef& sect) {
    Edges edges = kRouteButton;
    for (const ZarnRouteDef& route : sect.routes) {
        // A route that is not playable leaves no hole, since the place moves on only after a
        // button is added. Buttons are 340 wide and the step is 350, so the first spans 300 to 640
        // and the second 650 to 990.
        if (route.playable) {
            AddOrderButton(root, "PickRoute_" + route.id,
                           "CHỌN NHÁNH: " + Unicode::ToUpper(route.name), edges, {.size = 22},
                           ChoosingRoute(route));
            edges = edges.Moved(350, 0);
        }
    }
}

// Offers a single alternative: the first playable route, in the sect's order, that is not the
// current one. With playable routes A, B and C, a player on B is offered A and a player on A is
// offered B.
void AddRouteChange(Handle<Node> root, const ZarnSectDef& sect, const std::string& routeId) {
    const auto own = std::ranges::find(sect.routes, routeId, &ZarnRouteDef::id);
    // A route id the sect does not list counts as its first route. If the sect has no routes,
    // current is the end iterator, but the search below then has nothing to test, so it is never
    // dereferenced and the function returns.
    const auto current = own == sect.routes.end() ? sect.routes.begin() : own;
    const auto other = std::ranges::find_if(sect.routes, [&](const ZarnRouteDef& route) {
        return route.playable && route.id != current->id;
    });
    if (other == sect.routes.end()) {
        return;
    }
    // Both routes are copied, because the button is pressed after this function has returned and
    // its iterators can no longer be relied on. The click only asks; the request itself is handed
    // to the box as its action.
    const auto ask = [from = *current, to = *other] {
        const char* lost = from.weaponType == to.weaponType
                               ? "Võ công chủ động của nhánh cũ sẽ không dùng được."
                               : "Võ công chủ động của nhánh cũ sẽ không dùng được; vũ khí phải "
                                 "đổi theo nhánh mới.";
        ConfirmBox::Confirm(
            "Đổi sang nhánh " + to.name + "?",
            fmt::format("Đang theo nhánh {}.\nĐổi nhánh tiêu hao 1 TẨY TỦY DỊCH.\n{}", from.name,
                        lost),
            "ĐỔI NHÁNH", ChoosingRoute(to));
    };
    AddOrderButton(root, "ChangeRoute", "ĐỔI NHÁNH: " + Unicode::ToUpper(other->name), kRouteButton,
                   {.size = 22}, ask);
}

// The whole is printed as given and not added up here, so a change to one part must reach the
// state's total as well.
std::string WithParts(int whole, int base, int gear) {
    return fmt::format("{}   (gốc {} + trang bị {})", WrittenNumber(whole), WrittenNumber(base),
                       WrittenNumber(gear));
}

// Serves both the first text of the label and its later refreshes, so it must take its values from
// the argument and not from the panel. Without a hero, health and attack read 0, while the base
// and gear parts still come from the state.
std::string HeroStats(const ZarnState& state) {
    const int health = state.hero ? state.hero->health : 0;
    const int attack = state.hero ? RoundToInt(state.hero->damage) : 0;
    return fmt::format("Máu:  {}\nCông:  {}\nVũ khí môn phái:  {}\nTầm đánh:  {}\n{}",
                       WithParts(health, state.heroBaseHealth, state.heroArmorHealth),
                       WithParts(attack, state.heroBaseAttack, state.heroWeaponAttack),
                       WeaponName(RouteWeapon(state)), RangeText(state), ZARN_HeroInjuryUI::Line());
}

void AddHeroCard(Handle<Node> root, const ZarnState& state) {
    AddCard(root, "HeroCard", {60, 130, 560, 990});
    HeroArt::HeroPortrait(root, {110, 150, 510, 650});
    // The title is translated here, by T, before it is joined to the player's own name. The
    // finished line is then marked Untranslated as a whole.
    AddHeading(root, "HeroName",
               ZARN_I18N::T(state.characterTitle) + "  " + Literal(state.heroName),
               {70, 660, 550, 710}, 30, Center)
        ->GetNode()
        ->Add<Untranslated>();
    if (ZARN_SliceUI::DebugIds()) {
        AddText(root, "HeroTemp", "(hình tạm " + state.heroVisual + " – prototype nội bộ)",
                {70, 710, 550, 740}, {.size = 16, .color = DIM, .align = Center});
    }
    const Handle<Label> stats = AddText(root, "HeroStats", HeroStats(state), {100, 760, 540, 918},
                                        {.size = 24, .align = TopLeft});
    stats->SetAutoSize(14, 24);
    // The callback reads the client's state anew at each call. Capturing the state parameter
    // instead would keep a reference that need not outlive this build.
    ZARN_HeroInjuryUI::KeepCurrent(stats, [] { return HeroStats(*ZARN_SliceClient::state); });

    // Below the cap the heading shows experience, such as 350 / 500 KN. At a cap lower than the
    // last entry of ZARN_HERO_CAP it points to Nhà Chính, and at that last entry it says the
    // maximum is reached.
    const bool capped = state.heroLevel >= state.heroCap;
    const std::string progress =
        !capped ? fmt::format("  ·  {} / {} KN", WrittenNumber(state.heroXp),
                              WrittenNumber(state.heroXpNeed))
        : state.heroCap < Data::ZARN_HERO_CAP.back() ? "  (lên Nhà Chính để mở thêm)"
                                                     : "  (tối đa)";
    AddHeading(root, "HeroLv",
               fmt::format("CẤP NHÂN VẬT  {} / {}{}", state.heroLevel, state.heroCap, progress),
               {100, 925, 560, 957}, 22);
    AddBar(root, "HeroXpBg", "HeroXpFill", {100, 962, 540, 978},
           capped ? 1 : Share(state.heroXp, state.heroXpNeed), SEL);
}

// Gives a disabled upgrade button its reason: the unmet texts in list order, or an empty string
// when all are met. Whether the button is enabled is a separate flag of the state, so a refusal
// for something outside the list comes without a reason here.
std::string WhatLacks(const std::vector<ZarnRequirement>& list) {
    std::vector<std::string> unmet;
    for (const ZarnRequirement& requirement : list) {
        if (!requirement.met) {
            unmet.push_back(requirement.text);
        }
    }
    return unmet.empty() ? "" : "Chưa đủ điều kiện: " + Strings::Join(unmet, " · ");
}

/// One row for each requirement, from `first` downward.
void Tags(Handle<Node> root, std::string_view prefix, const std::vector<ZarnRequirement>& list,
          const Edges& first) {
    for (int i = 0; i < Count(list); ++i) {
        // The index is part of each node name, so the first row under the prefix Up makes UpTag0,
        // UpTagT0 and UpReq0, and rows do not share names.
        const auto name = [&](const char* word) { return fmt::format("{}{}{}", prefix, word, i); };
        const Edges row = first.Row(i, 6);
        // A badge 38 high, set 6 below the row's top, is centred in the rows of 50 that
        // AddLevelUpCard asks for. The text starts at 115, which leaves 15 free after the badge's
        // 100.
        const Edges badge = Edges::Sized(row.l, row.t + 6, 100, 38);
        const bool met = list[i].met;
        AddRow(root, name("Tag"), badge, met ? kMet : kUnmet);
        AddText(root, name("TagT"), met ? "ĐẠT" : "CHƯA", badge.Inset(0, 2),
                {.size = 20, .color = met ? OK : NO, .align = Center, .bold = true});
        AddText(root, name("Req"), list[i].text, {row.l + 115, row.t, row.r, row.b}, {.size = 23});
    }
}

// ---- The list of skills

constexpr float kRowHeight = 140;
constexpr float kRowGap = 8;
// This is the distance the lower half moves, not the height of the warning's box, which runs from
// 84 to 104 within the row. Moved by 18, the requirements start at 106 instead of 88 and so clear
// it.
constexpr float kWarningHeight = 18;
constexpr float kTextLeft = 95;
// A skill at this level gets the mastery words, and the button that leads to it, seen at level 9,
// gets a caption of its own.
constexpr int kMasteryLevel = 10;
constexpr Color kLearnedRow{0.16f, 0.12f, 0.08f, 1.0f};
constexpr Color kLockedRow{0.07f, 0.06f, 0.06f, 1.0f};
constexpr Color kLockedIcon{0.45f, 0.45f, 0.45f, 1.0f};

/// How far the warning about a missing weapon pushes the row's lower half down.
float Shift(const ZarnSkillState& skill) {
    // An unlearned skill is not shifted even when it is unusable, since its row shows lock reasons
    // and no warning.
    return skill.learned && !skill.usableNow ? kWarningHeight : 0;
}

float HeightOf(const ZarnSkillState& skill) {
    // The row grows by as much as its lower half moves, 140 to 158, so that half keeps its full
    // room.
    return kRowHeight + Shift(skill);
}

// Any type other than exactly "passive" is shown as active.
std::string Title(const ZarnSkillState& skill) {
    return fmt::format(
        "{}   ·   {}   ·   {}", Unicode::ToUpper(skill.def->name),
        skill.def->type == "passive" ? "Bị động" : "Chủ động",
        skill.learned ? fmt::format("Cấp {} / {}", skill.level, skill.maxLevel) : "CHƯA HỌC");
}

std::string Requirements(const ZarnSkillState& skill) {
    std::vector<std::string> items;
    for (const ZarnRequirement& requirement : skill.nextRequirements) {
        // The non-breaking space ties the dot to the first word after it, so a wrapped line cannot
        // end in a lone dot.
        items.push_back(requirement.met
                            ? "<color=#8FD27A>●\u00A0" + requirement.text + " (đạt)</color>"
                            : "<color=#E07A66>●\u00A0" + requirement.text + " (chưa)</color>");
    }
    // Only the second item gets a break. The first stays beside the heading, and the third and
    // later ones follow the second, three spaces apart.
    if (items.size() > 1) {
        items[1].insert(0, "\n");  // else the line would break within a requirement
    }
    return fmt::format("<color=#C8B890>Lên cấp {} cần:</color>  {}", skill.level + 1,
                       Strings::Join(items, "   "));
}

/// What it does now, and what it will do at the next level.
std::string Worth(const ZarnSkillState& skill) {
    const ZarnSkillLevel* level = SkillSlots::FindLevel(*skill.def, skill.level);
    // An unlearned skill gets no preview. A missing record for the next level also gives null, and
    // the text then has no second part.
    const ZarnSkillLevel* next =
        skill.learned ? SkillSlots::FindLevel(*skill.def, skill.level + 1) : nullptr;
    std::string text = level ? WrittenNumber(level->desc) : "";
    // With equal descriptions the preview would seem to promise nothing, so a shorter cooldown is
    // named instead: going from 8 to 7 seconds gives 7, with the present 8 in brackets. When the
    // descriptions differ, the new one is shown alone.
    if (next) {
        const bool onlyCoolsSooner =
            level && next->desc == level->desc && next->cooldown < level->cooldown;
        const std::string gain =
            onlyCoolsSooner
                ? fmt::format("Hồi chiêu {} giây (hiện {})", Format::Number(next->cooldown, "0.#"),
                              Format::Number(level->cooldown, "0.#"))
                : next->desc;
        text +=
            fmt::format("\n<color=#8FD27A>Cấp {}:  {}</color>", next->level, WrittenNumber(gain));
    }
    return text;
}

// Called for a learned skill with no record of the next level, so the end of the definition's
// records decides what is the top, not skill.maxLevel. Records that end at 5 give the plain words,
// and level 10 gives the mastery ones.
void AddTopLevel(Handle<Node> list, const ZarnSkillState& skill, const Edges& row) {
    std::string text = skill.level >= kMasteryLevel
                           ? "<color=#FF9A2E>CHÂN TRUYỀN</color> — đã đạt cấp tối đa."
                           : "Đã đạt cấp tối đa.";
    if (!skill.usableNow) {
        text += "  (Cần mặc vũ khí để ra chiêu.)";
    }
    AddText(list, "SkM_" + skill.def->id, text,
            {kTextLeft, row.t + 92 + Shift(skill), row.r - 10, row.b - 6},
            {.size = 18, .color = OK});
}

// No lock reasons means the skill can be learned now, and the row says where. The text needs no
// Shift, because that is 0 for an unlearned skill.
void AddLock(Handle<Node> list, const ZarnSkillState& skill, const Edges& row) {
    const bool free = skill.lockReasons.empty();
    AddText(
        list, "SkL_" + skill.def->id,
        free ? "Đã có bí kíp — vào TÀNG KINH CÁC để học." : Strings::Join(skill.lockReasons, "\n"),
        {kTextLeft, row.t + 86, row.r - 10, row.b - 4},
        {.size = 18, .color = free ? OK : NO, .align = TopLeft});
}

}  // namespace

void SectScreen::OnOpening() {
    // With the old list forgotten, the first Build hands KeepScroll an empty handle, so a new
    // opening does not continue from the last visit. This has to happen before Build; rebuilds
    // skip it and so keep their list.
    list_ = {};
    HeroPanel::OnOpening();
}

void SectScreen::BuildSect() {
    const Handle<Node> root = ZARN_SliceUI::I->NewPanel("VÕ ĐƯỜNG  ·  MÔN PHÁI");
    // NewPanel has just destroyed the old nodes. The handles to them are dropped before the early
    // return below, or they would still refer to the last build's buttons while the panel waits
    // for a state.
    btnSectUp = {};
    skillUpButtons.clear();
    const auto state = HeroStateOrWait(root);
    if (!state) {
        return;
    }
    btnLoadout = AddButton(root, "OpenLoadout", "Ô VÕ CÔNG", {30, 18, 280, 80}, {},
                           [] { LoadoutScreen::OpenLoadout(kName); });
    if (const ZarnSectDef* sect = OwnSect(*state)) {
        // The first choice of a route is sent at once, while a change asks for confirmation, as it
        // uses up an item.
        if (state->routeId.empty()) {
            AddRoutePicks(root, *sect);
        } else {
            AddRouteChange(root, *sect, state->routeId);
        }
    }
    AddHeroCard(root, *state);
    AddSectCard(root, *state);
    AddLevelUpCard(root, *state);
}

void SectScreen::AddSectCard(Handle<Node> root, const ZarnState& state) {
    AddCard(root, "SectCard", {600, 130, 1240, 990});
    AddHeading(root, "SectName", state.sectName, {600, 145, 1240, 215}, 50, Center);
    AddText(root, "SectLv",
            fmt::format("{}Cấp môn phái  {} / {}",
                        ZARN_SliceUI::DebugIds() ? state.sectId + "   ·   " : "", state.sectLevel,
                        state.sectMaxLevel),
            {600, 215, 1240, 262}, {.size = 28, .align = Center, .bold = true});
    AddBox(root, "Div1", {640, 275, 1200, 277}, Kit::GOLD_D);
    BuildSkillList(root, state, {625, 285, 1225, 940});

    // Level 0 means the hall is not built. The line then leaves out skillCap and says that skills
    // cannot be trained yet.
    const bool hasHall = state.voDuongLevel >= 1;
    AddText(root, "SkillCap",
            hasHall ? fmt::format("VÕ ĐƯỜNG cấp {}: võ công luyện tối đa cấp {}.",
                                  state.voDuongLevel, state.skillCap)
                    : "Chưa xây VÕ ĐƯỜNG — chưa luyện (nâng) được võ công.",
            {600, 950, 1240, 985}, {.size = 20, .color = hasHall ? OK : NO, .align = Center});
}

void SectScreen::AddLevelUpCard(Handle<Node> root, const ZarnState& state) {
    AddCard(root, "UpCard", {1280, 130, 1860, 990}, CARD2);
    // At the highest level the function returns before the button is made, so btnSectUp keeps the
    // empty handle that BuildSect gave it.
    if (state.sectLevel >= state.sectMaxLevel) {
        AddHeading(root, "MaxH", fmt::format("{} — CẤP {}", state.sectName, state.sectLevel),
                   {1280, 160, 1860, 260}, 34, Center);
        AddText(root, "MaxD",
                "Máu và Công gốc của nhân vật đã tăng.\nVõ công mới tự mở theo cấp nhân vật (xem "
                "danh sách VÕ CÔNG).\n\n(Cấp cao hơn sẽ mở trong bản cập nhật sau.)",
                {1320, 280, 1830, 600}, {.size = 24, .align = TopLeft});
        return;
    }
    AddHeading(root, "UpH", fmt::format("MÔN PHÁI LÊN CẤP {}", state.sectLevel + 1),
               {1280, 150, 1860, 210}, 36, Center);
    AddText(root, "UpPerk", state.nextLevelDesc, {1320, 225, 1830, 380},
            {.size = 23, .align = TopLeft});
    AddHeading(root, "ReqH", "ĐIỀU KIỆN", {1320, 400, 1830, 445}, 28);
    Tags(root, "Up", state.sectUpRequirements, {1320, 455, 1840, 505});
    btnSectUp = AddOrderButton(
        root, "SectUp", "NÂNG CẤP MÔN PHÁI", {1340, 860, 1800, 960},
        {.size = 28, .enabled = state.canSectUp, .whyNot = WhatLacks(state.sectUpRequirements)},
        ZARN_SliceClient::SectUp);
}

void SectScreen::BuildSkillList(Handle<Node> root, const ZarnState& state, const Edges& column) {
    const auto [left, top, right, bottom] = column;
    AddHeading(root, "SkH", "VÕ CÔNG", {left, top, right - 260, top + 40}, 28);
    AddText(root, "VoHoc", fmt::format("Điểm Võ Học: {}", state.voHoc),
            {right - 330, top, right, top + 40},
            {.size = 24, .color = OK, .align = Right, .bold = true});

    const Handle<ScrollView> list = AddList(root, "Sk", {left, top + 50, right, bottom}, 0);
    float y = 0;
    for (const ZarnSkillState& skill : state.skills) {
        // An entry without a definition is skipped and takes no space. The check also lets the
        // functions that fill the row dereference skill.def freely. After a plain first row the
        // next starts at 148, after one with a warning at 166.
        if (skill.def) {
            const Edges row = Edges::Sized(0, y, column.Width(), HeightOf(skill));
            AddSkill(list->content, skill, row);
            y = row.b + kRowGap;
        }
    }
    // Rows differ in height, so the total is known only now. It includes the gap after the last
    // row.
    list->content->SetHeight(y);
    // The exchange stores the new list and yields the previous one in a single step, which leaves
    // list_ ready for the next rebuild.
    KeepScroll(std::exchange(list_, list), list);
}

// Fills the upper part alike for each skill and picks one of three lower parts. Needs a non-null
// skill.def, and a row tall enough for Shift, as BuildSkillList sees to.
void SectScreen::AddSkill(Handle<Node> list, const ZarnSkillState& skill, const Edges& row) {
    const ZarnSkillDef& def = *skill.def;
    const auto line = [&row](float from, float to) {
        return Edges{kTextLeft, row.t + from, row.r - 10, row.t + to};
    };
    AddRow(list, "Sk_" + def.id, row, skill.learned ? kLearnedRow : kLockedRow);
    AddIcon(list, "SkI_" + def.id, HeroArt::IconOf(def), Edges::Sized(12, row.t + 12, 70, 70),
            skill.learned ? kWhite : kLockedIcon);
    AddText(list, "SkN_" + def.id, Title(skill), line(8, 40),
            {.color = skill.learned ? Kit::GOLD : DIM, .bold = true});
    AddText(list, "SkD_" + def.id, Worth(skill), line(40, 84), {.size = 18, .align = TopLeft});
    if (ZARN_SliceUI::DebugIds()) {
        AddText(
            list, "SkX_" + def.id,
            def.id + " · " + def.logicId + " · anim " + def.animationId + " · fx " + def.effectId,
            line(84, 100), {.size = 12, .color = DIM});
    }

    // The learned test must come first: an unlearned skill may also have a record for the level
    // after its own, and would otherwise be given an upgrade button.
    if (!skill.learned) {
        AddLock(list, skill, row);
    } else if (SkillSlots::FindLevel(def, skill.level + 1)) {
        AddNextLevel(list, skill, row);
    } else {
        AddTopLevel(list, skill, row);
    }
    if (Shift(skill) > 0) {
        AddText(list, "SkW_" + def.id, "Đang không mặc vũ khí: chiêu này không ra được trong trận.",
                line(84, 104), {.size = 16, .color = NO});
    }
}

void SectScreen::AddNextLevel(Handle<Node> list, const ZarnSkillState& skill, const Edges& row) {
    const std::string& id = skill.def->id;
    const float top = row.t + Shift(skill);
    const int next = skill.level + 1;
    AddText(list, "SkR_" + id, Requirements(skill), {kTextLeft, top + 88, row.r - 180, row.b - 4},
            {.size = 17, .align = TopLeft});
    // The row ends at top + 140, so the button stays 8 above its lower edge with or without the
    // warning. The action holds its own copy of the id, since id here is a reference into the
    // skill's definition.
    skillUpButtons[id] = AddOrderButton(
        list, "SkU_" + id, next < kMasteryLevel ? fmt::format("NÂNG CẤP {}", next) : "ĐỘT PHÁ 10",
        {row.r - 170, top + 84, row.r - 12, top + 132},
        {.size = 18, .enabled = skill.canUpgrade, .whyNot = WhatLacks(skill.nextRequirements)},
        [id] { ZARN_SliceClient::SkillUp(id); });
}

}  // namespace Orvessa::Keepwright
