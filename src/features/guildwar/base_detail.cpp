/*
 * Fills the right-hand column of the war screen with one base or, when none is given, with the log
 * of the war. RenderDetail draws the box and the line about orders in both cases, then branches.
 * All it shows is read from the base it is given and from the shared war.state, and nothing is
 * kept here, so a redraw is enough to bring the column up to date. The buttons only pass a base's
 * id to the war model, which sends the request.
 */
#include "engine/text/rich_text.hpp"
#include "features/guildwar/guild_war.hpp"
#include "features/guildwar/hall_icon.hpp"
#include "features/guildwar/views.hpp"
#include "features/parts/quote.hpp"
#include "features/parts/tinted.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;
using namespace GuildWarColors;
using enum TextAlign;

constexpr Color kColumn{0.13f, 0.10f, 0.08f, 1};
constexpr Color kMerit{0.91f, 0.77f, 0.38f, 1};

// There must be a state already, since this does not test for one. The next full answer replaces
// the state, so references into its lists must not be kept beyond the drawing; the buttons below
// copy an id instead.
const ZarnGwarState& State() {
    return *ZARN_GuildWarUI::war.state;
}

bool IsGathering() {
    return State().warStage == "tapket";
}

bool IsCombat() {
    return State().warStage == "giaochien";
}

bool IsOver() {
    return State().warStage == "tongket";
}

// Hours are rounded down: 59 gives "59 phút trước", while 60 and 119 both give "1 giờ trước". Zero
// and negative minutes count as just now.
std::string Ago(int minutes) {
    if (minutes < 1) {
        return "vừa xong";
    }
    return minutes < 60 ? fmt::format("{} phút trước", minutes)
                        : fmt::format("{} giờ trước", minutes / 60);
}

std::string OrdersText() {
    if (IsGathering()) {
        return "Tập Kết: chưa xem được nhà địch";
    }
    if (IsOver()) {
        return "Tổng Kết: đang chờ kết quả";
    }
    // Whatever is none of the three known stages ends up here, an empty or unknown name included.
    if (!IsCombat()) {
        return "Do Thám: xem nhà địch, chưa đánh";
    }
    // The count of orders is shown only to a player in the roster; the others are told that they
    // are not in the team.
    return State().inRoster ? fmt::format("Quân Lệnh còn {}/{}", State().ordersLeft, State().orders)
                            : "Bạn không trong đội ra trận";
}

// ---- One base

void AddIdentity(Handle<Node> root, const ZarnGwarMember& base, bool enemySide) {
    const auto T = ZARN_I18N::T;
    // The total is that of the base's own side, so base 3 of 20 ends in "3/20".
    const int bases = Count(enemySide ? State().enemies : State().allies);
    AddIcon(root, "DI", HallIcon(base.th), {1474, 218, 1674, 378});
    AddQuote(root, "DN", fmt::format("{}. {}", base.num, Literal(base.name)),
             {1412, 382, 1736, 418}, {.size = 26, .color = INK, .align = Center, .bold = true})
        ->SetWrap(false);
    AddLine(root, "DT",
            fmt::format("{} {} {} {} {}/{}", T(enemySide ? "Phe địch" : "Phe ta"), T("· NC"),
                        base.th, T("· hạng"), base.num, bases),
            {1412, 418, 1736, 444}, {.size = 18, .color = DIM, .align = Center});
}

/// An attack may have earned nothing.
bool WasAttacked(const ZarnGwarMember& base) {
    return base.best > 0 || base.hits > 0;
}

// The wording turns on whose base it is: an enemy's base was hit by us, ours by them. A base with
// 2 hits and a best of 0 still counts as attacked and shows "0 điểm".
std::string BestText(const ZarnGwarMember& base, bool enemySide) {
    if (!WasAttacked(base)) {
        return enemySide ? "Chưa ai đánh" : "Chưa bị đánh";
    }
    return fmt::format("{}: {} điểm{}", enemySide ? "Ta đạt" : "Địch đạt", base.best,
                       base.mainDown ? " · hạ NC" : "");
}

void AddStanding(Handle<Node> root, const ZarnGwarMember& base, bool enemySide) {
    AddLine(root, "DB", BestText(base, enemySide), {1412, 450, 1736, 478},
            {.size = 20, .color = WasAttacked(base) ? Kit::GOLD : DIM, .align = Center});
    // Only our own bases tell how many orders their owners have used, out of the number in the
    // state.
    if (!enemySide) {
        AddLine(root, "DO",
                fmt::format("Quân Lệnh đã dùng: {}/{}", base.ordersUsed, State().orders),
                {1412, 480, 1736, 504}, {.size = 18, .color = DIM, .align = Center});
    }
}

// The number in the heading comes from the base, the rows from the log. Rows are the first six
// entries against this base, in the order of the log.
void AddAttacks(Handle<Node> root, const ZarnGwarMember& base) {
    constexpr int kShown = 6;
    constexpr Edges kFirst{1420, 542, 1734, 570};
    AddHeading(root, "DAH", fmt::format("ĐÃ BỊ ĐÁNH ({})", base.hits), {1420, 512, 1734, 538}, 18);
    int shown = 0;
    for (const ZarnGwarHit& hit : State().log) {
        // `shown` counts the matches and not the entries passed, so the rows stay without gaps
        // however far apart the hits lie in the log.
        if (hit.def == base.id && shown < kShown) {
            const std::string merit = fmt::format(" — {} điểm ({}%)", hit.merit, hit.pct);
            // Only the merit goes through T. The attacker's name is joined to it afterwards, so it
            // is never part of what is looked up.
            AddQuote(root, fmt::format("DA{}", shown + 1),
                     fmt::format("{}. {}{}", hit.atkNum, Literal(hit.atkName), ZARN_I18N::T(merit)),
                     kFirst.Row(shown, 2), {.size = 17, .color = INK})
                ->SetWrap(false);
            ++shown;
        }
    }
    if (shown == 0) {
        AddLine(root, "DA0", "Chưa ai đánh nhà này.", kFirst, {.size = 17, .color = DIM});
    }
}

// Looking is offered in every stage but the gathering, attacking only where the state says
// `canHit`. Both actions hold a copy of the id, because the state may have been replaced by the
// time of the press.
void AddOrders(Handle<Node> root, const ZarnGwarMember& base) {
    if (!IsGathering()) {
        AddButton(root, "DScout", "XEM", {1420, 836, 1728, 892}, {.size = 26, .primary = false},
                  [id = base.id] { ZARN_GuildWarUI::war.ScoutBase(id); });
    }
    if (base.canHit) {
        AddButton(root, "DHit", "ĐÁNH", {1420, 902, 1728, 962}, {.size = 30},
                  [id = base.id] { ZARN_GuildWarUI::war.Attack(id); });
    }
}

// ---- The log of the war

std::string HitText(const ZarnGwarHit& hit) {
    const auto T = ZARN_I18N::T;
    const std::string attacker = fmt::format("{} {}", T(hit.us ? "Ta" : "Địch"), hit.atkNum);
    const std::string merit = T(fmt::format("{} điểm", hit.merit));
    return fmt::format("{} → {} {}   {}", Tinted(attacker, hit.us ? US : THEM),
                       T(hit.us ? "địch" : "ta"), hit.defNum, Tinted(merit, kMerit));
}

// Each entry takes two lines, 50 units below the entry before. The thirteenth is moved by 600 and
// ends at 929, clear of the line about orders that starts at 972; more entries or a larger step
// must keep to that.
void AddLog(Handle<Node> root) {
    constexpr int kShown = 13;
    constexpr Edges kFirst{1420, 286, 1734, 310};
    constexpr Edges kBelow{1434, 309, 1734, 329};
    constexpr float kStep = 50;
    AddHeading(root, "DH", "DIỄN BIẾN", {1420, 216, 1734, 250}, 24);
    AddLine(root, "DHint", "Chạm nhà trên bản đồ để xem / đánh", {1420, 250, 1734, 272},
            {.size = 16, .color = DIM});
    // No return is needed here, as the loop below does nothing for an empty log.
    if (State().log.empty()) {
        AddLine(root, "D0", "Chưa có lượt đánh nào.", {1420, 286, 1734, 316},
                {.size = 20, .color = DIM});
    }
    for (int i = 0; i < std::min(kShown, Count(State().log)); ++i) {
        const ZarnGwarHit& hit = State().log[i];
        const float down = kStep * static_cast<float>(i);
        AddLine(root, fmt::format("DL{}", i), HitText(hit), kFirst.Moved(0, down),
                {.size = 17, .color = INK});
        AddLine(
            root, fmt::format("DM{}", i),
            fmt::format("phá {}%{} · {}", hit.pct, hit.mainDown ? " · hạ NC" : "", Ago(hit.agoMin)),
            kBelow.Moved(0, down), {.size = 15, .color = DIM});
    }
}

}  // namespace

void GuildWarViews::RenderDetail(Handle<Node> root, const ZarnGwarMember* base, bool enemySide) {
    AddBox(root, "Det", {1404, 206, 1744, 1006}, kColumn);
    AddLine(
        root, "Orders", OrdersText(), {1412, 972, 1736, 998},
        {.size = 19, .color = IsCombat() && State().ordersLeft > 0 ? OK : DIM, .align = Center});
    // The log takes the rest of the column, so the server's message is not shown in this case.
    if (!base) {
        return AddLog(root);
    }
    AddIdentity(root, *base, enemySide);
    AddStanding(root, *base, enemySide);
    AddAttacks(root, *base);
    // An empty message adds nothing and leaves a gap above the buttons; their places are fixed.
    AddMessage(root, {1412, 766, 1736, 826}, 20);
    if (enemySide) {
        AddOrders(root, *base);
    }
}

}  // namespace Orvessa::Keepwright
