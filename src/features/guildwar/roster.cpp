// The members of a clan, of whom its leader picks the war's team.
#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "data/constants.hpp"
#include "engine/text/rich_text.hpp"
#include "features/guildwar/guild_war.hpp"
#include "features/guildwar/views.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/panel_parts.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace GuildWarColors;
using namespace HeroParts;
namespace {

using enum TextAlign;

constexpr Color kPicked{0.42f, 0.30f, 0.10f, 1};
constexpr Color kRow{0.13f, 0.10f, 0.08f, 1};
constexpr Color kNotReached{0.54f, 0.50f, 0.44f, 1};
constexpr Color kReached = Color::Hex(0xE8C060);
constexpr Color kAbout = Color::Hex(0xB0A890);

/// By `Data::ClanRank`.
constexpr const char* kRanks[] = {"Thành Viên", "Bang Chủ", "Phó Bang Chủ", "Trưởng Lão"};

// Dereferences the held state without a test, so nothing in this view may be drawn before a first
// state has arrived.
const ZarnGwarState& State() {
    return *ZARN_GuildWarUI::war.state;
}

TeamPick& Team() {
    return ZARN_GuildWarUI::war.desk.team;
}

// Decides between the two forms of the page. While it holds, the sizes, the touch on each row and
// the registration button are there; otherwise the same list is only for reading.
bool MayPick() {
    return State().canManage && !State().registered;
}

/// A time in the clan, of which only what is over counts. Minutes matter while it is short.
std::string Stay(double hours, std::string_view unit) {
    // Rounds to whole seconds before the integer division, so a product that falls just short of a
    // full minute does not lose that minute. 0.5 hours gives 1800 seconds and "30 phút"; 1.5 hours
    // gives 90 minutes, written as 1 and the unit, since the part of an hour left over is dropped.
    const int minutes = RoundToInt(hours * 3600) / 60;
    return minutes < 60 ? fmt::format("{} phút", minutes) : fmt::format("{}{}", minutes / 60, unit);
}

// ---- The head

std::string HeadText() {
    if (State().registered) {
        return fmt::format("ĐỘI {} NGƯỜI ĐÃ ĐĂNG KÝ  ·  {}", State().size, State().stage);
    }
    return MayPick() ? fmt::format("CHỌN {0} NGƯỜI RA TRẬN  ({1}/{0})", Team().TeamSize(),
                                   Team().Picked())
                     : "Bang Chủ / Phó Bang Chủ xếp đội";
}

void AddSizes(Handle<Node> root) {
    AddLine(root, "SizeL", "Cỡ đội", {1000, 208, 1150, 246},
            {.size = 22, .color = DIM, .align = Right});
    Edges edges{1160, 204, 1288, 250};
    // The server's sizes come first, and the built-in ones serve only when it sent none. Both are
    // viewed as spans to give the two arms one type; neither list is copied.
    for (const int size : State().sizes.empty() ? std::span<const int>(Data::clanWarAvailableCounts)
                                                : std::span<const int>(State().sizes)) {
        AddButton(root, fmt::format("Size{}", size), std::to_string(size), edges,
                  {.size = 26, .primary = size == Team().TeamSize()}, [size] {
                      // A smaller size may drop marked members, so the page is rebuilt after the
                      // change to bring the rows, the head and the registration button in line
                      // with it.
                      Team().SetSize(size);
                      ZARN_GuildWarUI::Rebuild();
                  });
        edges = edges.Moved(140, 0);
    }
}

void AddHead(Handle<Node> root) {
    AddText(root, "Rule", State().rule, {200, 142, 1720, 196},
            {.size = 20, .color = DIM, .align = TopLeft});
    AddLine(root, "Head", HeadText(), {200, 204, 1000, 248},
            {.size = 30, .color = INK, .bold = true});
    // The sizes and the line on eligibility share the right end of the head, so only one of them
    // is drawn.
    if (MayPick()) {
        return AddSizes(root);
    }
    AddLine(root, "Elig",
            fmt::format("Đủ điều kiện (ở bang ≥ {}): {} người", Stay(State().needHours, " giờ"),
                        State().eligibleCount),
            {1100, 210, 1720, 248}, {.size = 22, .color = DIM, .align = Right});
}

// ---- The members

/// Too new to the clan for its wars.
bool IsNew(const ZarnGwarMember& member) {
    // Also tells apart the two reasons for a refusal: a member who is not eligible but has stayed
    // long enough is taken to be held by a battle of his old clan.
    return member.hours < State().needHours;
}

std::string MemberText(const ZarnGwarMember& member) {
    // A rank of 0 or outside the table falls back to the first name, so an unknown rank from the
    // server cannot read past the array.
    const bool hasRank = member.rank > 0 && member.rank < static_cast<int>(std::size(kRanks));
    const std::string about =
        fmt::format("{} · Nhà Chính {}", kRanks[hasRank ? member.rank : 0], member.th);
    const std::string stay = member.eligible ? Tinted("đủ " + Stay(State().needHours, "h"), OK)
                             : IsNew(member) ? Tinted("mới " + Stay(member.hours, "h"), THEM)
                                             : Tinted("còn trận ở bang cũ", THEM);
    // The member's name goes through `Literal` and stays out of the translation, which gets only
    // the page's own words.
    return fmt::format("{}  <size=18>{}</size>   {}", Literal(member.name),
                       Tinted(ZARN_I18N::T(about), kAbout), ZARN_I18N::T(stay));
}

// A refusal shows its reason and changes nothing; only a real change of the team rebuilds the
// page.
void Pick(const ZarnGwarMember& member) {
    if (!member.eligible) {
        Toast(IsNew(member)
                  ? "Chưa ra trận được. Cần ở bang đủ " + Stay(State().needHours, " giờ") + "."
                  : "Người này còn trong trận của bang cũ.");
    } else if (Team().IsFull() && !Team().Has(member.id)) {
        Toast("Đội đã đủ người. Bấm một người đã chọn để bỏ ra.");
    } else {
        Team().Toggle(member.id);
        ZARN_GuildWarUI::Rebuild();
    }
}

void AddMember(Handle<Node> content, const Edges& edges, const ZarnGwarMember& member) {
    const Handle<Image> row = AddRow(content, fmt::format("M{}", member.id), edges,
                                     Team().Has(member.id) ? kPicked : kRow);
    AddQuote(content, fmt::format("MT{}", member.id), MemberText(member),
             {edges.l + 14, edges.t + 6, edges.r - 10, edges.b - 4}, {.size = 22, .color = INK});
    // The lambda holds a copy of the member: the reference points into the held state, which a
    // later answer may replace before the tap comes.
    if (MayPick()) {
        MakeCell(row, [member] { Pick(member); });
    }
}

void AddMembers(Handle<Node> root) {
    constexpr Edges kFirst{10, 4, 760, 54};
    constexpr float kColumn = 765;
    constexpr float kLine = 56;
    constexpr Edges kList{190, 258, 1730, 748};
    // Rounds up, so an odd last member still gets a line: 5 members need (5 + 1) / 2 = 3 lines and
    // a height of 3 * 56 + 6 = 174.
    const int lines = (Count(State().members) + 1) / 2;
    const float height = static_cast<float>(lines) * kLine + 6;
    const Handle<Node> content =
        ZARN_GuildWarUI::I->listScroll.Scroll(root, "MemberList", kList, height);
    for (int i = 0; i < Count(State().members); ++i) {
        AddMember(
            content,
            kFirst.Moved(kColumn * static_cast<float>(i % 2), kLine * static_cast<float>(i / 2)),
            State().members[i]);
    }
}

// ---- What lies below them

std::string MilestoneText(int index) {
    const ZarnGwarState& state = State();
    const int goal = state.milestones[index];
    // The rewards lie in a list parallel to the goals, which may be shorter; a goal without an
    // entry shows 0.
    const int silver = index < Count(state.milestoneSilver) ? state.milestoneSilver[index] : 0;
    const std::string text = fmt::format("{} người +{} Bạc", goal, WrittenNumber(silver));
    // The list of what is done holds the goals themselves, not their indexes. It is asked before
    // the participation, so a goal already rewarded keeps its mark whatever the count says.
    if (Includes(state.milestonesDone, goal)) {
        return Tinted(text + " (đã thưởng)", OK);
    }
    return Tinted(text, state.participation < goal ? kNotReached : kReached);
}

void AddActivity(Handle<Node> root) {
    constexpr int kShown = 3;
    std::string chain = fmt::format("Tham chiến tuần này: {} người  ·  ", State().participation);
    for (int i = 0; i < Count(State().milestones); ++i) {
        chain += MilestoneText(i) + "   ";
    }
    AddLine(root, "Part", chain, {200, 760, 1720, 790}, {.size = 20, .color = INK});
    AddHeading(root, "ActH", "HOẠT ĐỘNG GẦN ĐÂY", {200, 796, 900, 822}, 20);
    constexpr Edges kFirst{200, 826, 1720, 850};
    // Shows at most three entries, since the hint for the registration begins at 906, not far
    // below them.
    for (int i = 0; i < std::min(kShown, Count(State().activity)); ++i) {
        AddLine(root, fmt::format("Act{}", i), Untagged(State().activity[i]), kFirst.Row(i),
                {.size = 18, .color = DIM});
    }
}

void AddRegistration(Handle<Node> root) {
    AddText(root, "Hint",
            "Nhà yếu vẫn được chọn. Chỉ gặp bang cùng cỡ đội; ghép theo HÌNH ĐỘI (mạnh nhất · "
            "trung bình · yếu nhất), không chỉ tổng sức mạnh.",
            {200, 906, 1340, 966}, {.size = 20, .color = DIM});
    // While an answer is awaited the button shows "…", is disabled and gives no reason. Otherwise
    // a short team disables it and the reason names the gap: 17 marked of 20 leaves 3.
    const bool waits = ZARN_GuildWarUI::war.registering.IsOn();
    AddButton(root, "Reg", waits ? "…" : fmt::format("ĐĂNG KÝ ĐỘI {}", Team().TeamSize()),
              {1360, 900, 1720, 970},
              {.size = 28,
               .primary = Team().IsFull(),
               .enabled = Team().IsFull() && !waits,
               .whyNot = waits ? ""
                               : fmt::format("Đội còn thiếu {} người.",
                                             Team().TeamSize() - Team().Picked())},
              [] { ZARN_GuildWarUI::war.RegisterTeam(); });
}

}  // namespace

void GuildWarViews::RenderRoster(Handle<Node> root) {
    constexpr Edges kFoot{160, 972, 1760, 1012};
    AddHead(root);
    AddMembers(root);
    AddActivity(root);
    if (MayPick()) {
        AddRegistration(root);
    }
    // The message and the line on the last war share one place at the foot, so the latter is drawn
    // only when there is no message.
    if (!AddMessage(root, kFoot, 24)) {
        AddLine(root, "Last", Untagged(State().lastWar), kFoot,
                {.size = 24, .color = Kit::GOLD, .align = Center});
    }
}

}  // namespace Orvessa::Keepwright
