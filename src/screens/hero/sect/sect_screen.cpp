#include "screens/hero/sect/sect_screen.hpp"

#include <algorithm>

#include "core/unicode.hpp"
#include "engine/text/rich_text.hpp"
#include "screens/hero/battle/hero_injury.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/parts/hero_art.hpp"
#include "screens/hero/parts/hero_words.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "services/translation/i18n.hpp"
#include "services/translation/i18n_runner.hpp"
#include "ui/dialogs/confirm_box.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;
using namespace HeroWords;
using namespace Palette;
using enum TextAlign;

constexpr Edges kRouteButton{300, 18, 640, 80};
constexpr Color kMet{0.2f, 0.36f, 0.16f, 1.0f};
constexpr Color kUnmet{0.4f, 0.14f, 0.12f, 1.0f};

Action ChoosingRoute(const ZarnRouteDef& route) {
    return [id = route.id] { ZARN_SliceClient::ChooseSect("ROUTE:" + id); };
}

void AddRoutePicks(Handle<Node> root, const ZarnSectDef& sect) {
    Edges edges = kRouteButton;
    for (const ZarnRouteDef& route : sect.routes) {
        if (route.playable) {
            AddButton(root, "PickRoute_" + route.id, "CHỌN NHÁNH: " + Unicode::ToUpper(route.name),
                      edges, {.size = 22}, ChoosingRoute(route));
            edges = edges.Moved(350, 0);
        }
    }
}

void AddRouteChange(Handle<Node> root, const ZarnSectDef& sect, const std::string& routeId) {
    const auto own = std::ranges::find(sect.routes, routeId, &ZarnRouteDef::id);
    const auto current = own == sect.routes.end() ? sect.routes.begin() : own;
    const auto other = std::ranges::find_if(sect.routes, [&](const ZarnRouteDef& route) {
        return route.playable && route.id != current->id;
    });
    if (other == sect.routes.end()) {
        return;
    }
    const auto ask = [from = current->name, to = *other] {
        ConfirmBox::Confirm("Đổi sang nhánh " + to.name + "?",
                            "Đang theo nhánh " + from +
                                ".\nĐổi nhánh tiêu hao 1 TẨY TỦY DỊCH.\nVõ công chủ động của nhánh "
                                "cũ sẽ không dùng được; vũ khí phải đổi theo nhánh mới.",
                            "ĐỔI NHÁNH", ChoosingRoute(to));
    };
    AddButton(root, "ChangeRoute", "ĐỔI NHÁNH: " + Unicode::ToUpper(other->name), kRouteButton,
              {.size = 22}, ask);
}

std::string HeroStats(const ZarnState& state) {
    return fmt::format(
        "Máu:  {}   (gốc {} + trang bị {})\nCông:  {}   (gốc {} + trang bị {})\n"
        "Vũ khí môn phái:  {}\nTầm đánh:  {}\n{}",
        state.hero ? state.hero->health : 0, state.heroBaseHealth, state.heroArmorHealth,
        state.hero ? RoundToInt(state.hero->damage) : 0, state.heroBaseAttack,
        state.heroWeaponAttack, WeaponName(RouteWeapon(state)), RangeText(state),
        ZARN_HeroInjuryUI::Line());
}

void AddHeroCard(Handle<Node> root, const ZarnState& state) {
    AddCard(root, "HeroCard", {60, 130, 560, 990});
    HeroArt::HeroPortrait(root, {110, 150, 510, 650});
    AddHeading(root, "HeroName",
               ZARN_I18N::T(state.characterTitle) + "  " + Literal(state.heroName),
               {70, 660, 550, 710}, 30, Center)
        ->GetNode()
        ->Add<Untranslated>();
    if (ZARN_SliceUI::DebugIds()) {
        AddText(root, "HeroTemp", "(hình tạm " + state.heroVisual + " – prototype nội bộ)",
                {70, 710, 550, 740}, {.size = 16, .color = DIM, .align = Center});
    }
    AddText(root, "HeroStats", HeroStats(state), {100, 736, 540, 918},
            {.size = 24, .align = TopLeft})
        ->SetAutoSize(14, 24);

    const bool capped = state.heroLevel >= state.heroCap;
    const std::string progress =
        capped ? "  (lên Nhà Chính để mở thêm)"
               : fmt::format("  ·  {} / {} KN", state.heroXp, state.heroXpNeed);
    AddHeading(root, "HeroLv",
               fmt::format("CẤP NHÂN VẬT  {} / {}{}", state.heroLevel, state.heroCap, progress),
               {100, 925, 540, 957}, 22);
    AddBar(root, "HeroXpBg", "HeroXpFill", {100, 962, 540, 978},
           capped ? 1 : Share(state.heroXp, state.heroXpNeed), SEL);
}

/// One row for each requirement, from `first` downward.
void Tags(Handle<Node> root, std::string_view prefix, const std::vector<ZarnRequirement>& list,
          const Edges& first) {
    for (int i = 0; i < Count(list); ++i) {
        const auto name = [&](const char* word) { return fmt::format("{}{}{}", prefix, word, i); };
        const Edges row = first.Row(i, 6);
        const Edges badge = Edges::Sized(row.l, row.t + 6, 100, 38);
        const bool met = list[i].met;
        AddRow(root, name("Tag"), badge, met ? kMet : kUnmet);
        AddText(root, name("TagT"), met ? "ĐẠT" : "CHƯA", badge.Inset(0, 2),
                {.size = 20, .color = met ? OK : NO, .align = Center, .bold = true});
        AddText(root, name("Req"), list[i].text, {row.l + 115, row.t, row.r, row.b}, {.size = 23});
    }
}

}  // namespace

void SectScreen::OnOpening() {
    list_ = {};
    HeroPanel::OnOpening();
}

void SectScreen::BuildSect() {
    const Handle<Node> root = ZARN_SliceUI::I->NewPanel("VÕ ĐƯỜNG  ·  MÔN PHÁI");
    btnSectUp = {};
    skillUpButtons.clear();
    const auto state = HeroStateOrWait(root);
    if (!state) {
        return;
    }
    btnLoadout = AddButton(root, "OpenLoadout", "Ô VÕ CÔNG", {30, 18, 280, 80}, {},
                           [] { LoadoutScreen::OpenLoadout(kName); });
    if (const ZarnSectDef* sect = OwnSect(*state)) {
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

    const bool hasHall = state.voDuongLevel >= 1;
    AddText(root, "SkillCap",
            hasHall ? fmt::format("VÕ ĐƯỜNG cấp {}: võ công luyện tối đa cấp {}.",
                                  state.voDuongLevel, state.skillCap)
                    : "Chưa xây VÕ ĐƯỜNG — chưa luyện (nâng) được võ công.",
            {630, 946, 1210, 981}, {.size = 20, .color = hasHall ? OK : NO, .align = Center});
}

void SectScreen::AddLevelUpCard(Handle<Node> root, const ZarnState& state) {
    AddCard(root, "UpCard", {1280, 130, 1860, 990}, CARD2);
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
    btnSectUp = AddButton(root, "SectUp", "NÂNG CẤP MÔN PHÁI", {1340, 860, 1800, 960},
                          {.size = 28, .enabled = state.canSectUp}, ZARN_SliceClient::SectUp);
}

}  // namespace Orvessa::Keepwright
