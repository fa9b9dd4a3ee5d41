/*
 * Hangs a strip under the opponent's name that tells the sect of the town's master and its
 * element. A call first removes the strip of the last opponent, then takes the first building that
 * carries a sect, looks that sect up in the client's state, and builds the badge, the sentence and
 * the width from the result. The element indexes parallel tables, which must stay equally long
 * because one range check serves them all.
 */
#include "battle/screen/opponent_sect.hpp"

#include <regex>

#include "core/log.hpp"
#include "data/elements.hpp"
#include "session/slice_client.hpp"
#include "ui/art.hpp"
#include "ui/kit.hpp"
#include "ui/layout/fit_left_of.hpp"
#include "ui/no_theme.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

// The strip is found again by this name under the name label, so making it and searching for it
// must share the constant.
constexpr const char* kLineName = "~ZARN_OppSect";
constexpr Vec2 kLineSize{420, 34};
constexpr float kEndRoom = 12;

// By element, as `Data::ZARN_ELEM_NAME`; 0 is none.
constexpr std::array ZARN_ELEM_KEY{"", "kim", "moc", "thuy", "hoa", "tho"};
constexpr Color ZARN_ELEM_COL[] = {kWhite,
                                   {0.92f, 0.92f, 0.96f, 1},
                                   {0.55f, 0.9f, 0.5f, 1},
                                   {0.55f, 0.78f, 1, 1},
                                   {1, 0.58f, 0.32f, 1},
                                   {0.92f, 0.74f, 0.42f, 1}};

struct Sect {
    std::string name;
    int element = 0;

    bool HasElement() const { return element >= 1 && InRange(element, ZARN_ELEM_KEY); }
};

/// Without its tags, and without what follows a dot in the middle.
std::string PlainName(const std::string& displayName) {
    const std::string name = std::regex_replace(displayName, std::regex("<[^>]+>"), "");
    const std::size_t dot = name.find(" · ");
    // Without a dot, find gives npos and the whole name is kept. A dot at 0 is left in, since
    // cutting there would leave nothing.
    return dot == 0 ? name : name.substr(0, dot);
}

// The id stands in for the name when the client has no state or does not list the sect; the caller
// tests for that by its prefix.
Sect SectOf(const Data::Building& master) {
    Sect sect{.name = master.zarnSect, .element = master.zarnElement};
    if (const auto state = ZARN_SliceClient::state) {
        const auto known = std::ranges::find(state->sects, master.zarnSect, &ZarnSectDef::id);
        if (known != state->sects.end()) {
            sect.name = known->displayName;
            // The building's own element wins: 2 stays 2, while 0 takes the one listed for the
            // sect.
            sect.element = sect.element < 1 ? known->element : sect.element;
        }
    }
    sect.name = PlainName(sect.name);
    return sect;
}

/// Gives the room that it takes.
float AddBadge(Handle<Node> line, const Sect& sect) {
    constexpr float kRoom = 40;
    const Ref<Sprite> badge =
        sect.HasElement() ? ZARN_Art::U(fmt::format("ui2_elem_{}", ZARN_ELEM_KEY[sect.element]))
                          : nullptr;
    if (!badge) {
        return 0;
    }
    Kit::Raw(line, "Badge", badge,
             Placement::At(Anchor::kLeft, {0, 0}, Vec2(kLineSize.y), Anchor::kLeft));
    return kRoom;
}

std::string Sentence(const Sect& sect) {
    std::string text = "Chưởng Môn: " + sect.name;
    if (sect.HasElement()) {
        text += fmt::format("  ·  <color=#{}>Hệ {}</color>",
                            Tools::ColorToHex(ZARN_ELEM_COL[sect.element]),
                            Data::ZARN_ELEM_NAME[sect.element]);
    }
    return text;
}

Handle<Label> AddLine(const InfoPanel& panel, const Sect& sect) {
    const Handle<Node> line =
        Kit::Panel(panel._playerNameText, kLineName, "",
                   Placement::At(Anchor::kBottomLeft, {0, -2}, kLineSize, Anchor::kTopLeft),
                   {0.05f, 0.04f, 0.03f, 0.55f});
    ZARN_NoTheme::Mark(line);
    const float indent = AddBadge(line, sect);
    const Handle<Label> label = Kit::Text(line, "Txt", Sentence(sect), 22, {0.96f, 0.92f, 0.82f, 1},
                                          TextAlign::Left, {.offsetMin = {indent, 0}});
    label->SetWrap(false);

    // A long name widens the strip.
    const Handle<LayoutRect> strip = line->Get<LayoutRect>();
    // 420 is the least width: an indent of 40 and a text of 400 give 452, while a text of 300
    // leaves it at 420.
    strip->SetWidth(std::max(kLineSize.x, indent + label->PreferredSize(kHorizontal) + kEndRoom));

    const Handle<ZARN_FitLeftOf> fit = line->Add<ZARN_FitLeftOf>();
    fit->text = label;
    fit->blockers = {panel._timerText->GetRect(), panel._timerDescription->GetRect()};
    return label;
}

}  // namespace

void ZarnOpponentSect(const InfoPanel& panel, const std::vector<Data::Building>& buildings,
                      Data::BattleType battleType) {
    // Comes before the tests below, so that a town without a sect does not keep the line of the
    // one before.
    if (const Handle<Node> old = panel._playerNameText->GetNode()->Find(kLineName)) {
        old->DestroyNow();
    }
    const auto master = std::ranges::find_if(
        buildings, [](const Data::Building& building) { return !building.zarnSect.empty(); });
    if (battleType != Data::BattleType::normal || master == buildings.end()) {
        return;
    }
    // The strip is an extra: an exception while making it is logged, and the rest of the screen
    // goes on.
    try {
        const Sect sect = SectOf(*master);
        if (!sect.name.starts_with("SECT_")) {
            // The strip is made here, as an argument of the log call, so taking out the log would
            // take out the strip with it.
            Log::Info("[ZARN] doi thu: chuong mon {} ({}) he {} | text={}", master->zarnSect,
                      sect.name, sect.element, AddLine(panel, sect)->Text());
        }
    } catch (const std::exception& error) {
        Log::Warning("[ZARN] doi thu: bo qua dong phai ({})", error.what());
    }
}

}  // namespace Orvessa::Keepwright
