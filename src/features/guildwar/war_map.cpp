// The map of the guild war, and the details of a base beside it.
#include <algorithm>
#include <array>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "engine/text/rich_text.hpp"
#include "features/guildwar/guild_war.hpp"
#include "features/guildwar/views.hpp"
#include "features/page_parts.hpp"
#include "services/audio/sfx.hpp"
#include "world3d/city/building_icon_3d.hpp"

namespace Orvessa::Keepwright {
using namespace GuildWarColors;
using namespace HeroParts;
namespace {

using enum TextAlign;

constexpr Color kColumn{0.13f, 0.10f, 0.08f, 1};
constexpr Color kMerit = Color::Hex(0xE8C060);

/// A base's town hall; null when it has no picture. Its server may not know the level yet.
Ref<Sprite> HallIcon(int level) {
    return ZARN_BuildingIcon3D::Icon(Data::BuildingID::townhall, std::max(level, 1));
}

// Needs a held state: it is dereferenced without a test, here and in `RenderMap`.
const ZarnGwarState& State() {
    return *ZARN_GuildWarUI::war.state;
}

// The stage is compared as the server's exact key. A key that matches none of these three tests is
// treated as the time for scouting, as `OrdersText` shows.
bool IsGathering() {
    return State().warStage == "tapket";
}

bool IsCombat() {
    return State().warStage == "giaochien";
}

bool IsOver() {
    return State().warStage == "tongket";
}

// ---- Where the bases lie, and how they look

constexpr float MAP_W = 1200;
// The picture is stretched to this height whatever `MapHeight` returns for the bases.
constexpr float MAP_ART_H = 1540;
constexpr float kStep = 70;  ///< from one base down to the next
constexpr float kFirst = 110;
constexpr std::array<float, 2> kLanes{170, 410};

// So that no row looks ruled.
constexpr std::array<float, 20> JIT{0, 18,  -12, 10, -20, 6,   14, -8,  22, -16,
                                    4, -22, 12,  -6, 20,  -14, 8,  -18, 16, -10};
// Must be as long as the table above, because `SlotPos` wraps its index by the length of that one
// and reads both with it.
constexpr std::array<float, 20> JY{0, 8,  -6, 10, -4, 6, -10, 4, 8, -8,
                                   2, 10, -6, 6,  -2, 8, -8,  4, 6, -4};

// Its width, 1390 - 190 = 1200, equals that of the map's content, so the bases of both halves fit
// across it.
constexpr Edges kMapArea{190, 206, 1390, 1006};
constexpr Color kMapGround{0.13f, 0.15f, 0.10f, 1};
constexpr Color kOurBoard{0.10f, 0.20f, 0.32f, 0.85f};
constexpr Color kTheirBoard{0.32f, 0.10f, 0.08f, 0.85f};
constexpr Color kTaken{0.62f, 0.58f, 0.55f, 1};
constexpr Color kPlate{0.50f, 0.42f, 0.30f, 1};
constexpr Color kHitPlate{0.40f, 0.30f, 0.10f, 0.95f};
constexpr Color kTakenPlate{0.25f, 0.45f, 0.18f, 0.95f};
// From this merit on a base counts as taken: its hall and plate change colour, and its details say
// that another attack adds nothing.
constexpr int kFullMerit = 100;

// ---- The score

void ZarnGwarHeader(Handle<Node> root, const ZarnGwarState& state) {
    constexpr Edges kBar{200, 194, 1720, 200};
    const auto T = ZARN_I18N::T;
    AddLine(root, "Head", fmt::format("TRẬN {0} vs {0}  ·  {1}", state.size, state.stage),
            {200, 146, 1000, 192}, {.size = 28, .color = INK, .bold = true});
    AddLine(root, "Score",
            fmt::format("{}  {}  —  {}", T("Chiến Công"),
                        Tinted(fmt::format("{} {}", T("ta"), state.meritUs), US),
                        Tinted(fmt::format("{} {}", T("địch"), state.meritThem), THEM)),
            {1000, 146, 1720, 192}, {.size = 28, .color = INK, .align = Right, .bold = true});
    const int both = state.meritUs + state.meritThem;
    // Without merit on either side there is nothing to divide, and the bar is split in the middle.
    const float ours = both < 1 ? 0.5f : Share(state.meritUs, both);
    AddBox(root, "SBarT", kBar, THEM * 0.8f);
    // Laid over the full bar in the enemy's colour, so only our part needs a width: a share of 0.5
    // covers 760 of the 1520 pixels. The order of the two boxes matters.
    AddBox(root, "SBarU", Edges::Sized(kBar.l, kBar.t, ours * kBar.Width(), kBar.Height()), US);
}

// ---- One base on the map

/// Lays out the parts of a base round the point on which it stands.
struct BaseNode {
    Handle<Node> map;
    // Refers into the held state, so a node must not outlive the drawing; the touch handler copies
    // what it needs instead.
    const ZarnGwarMember& base;
    Vec2 at;
    bool enemySide;
    // Grows with the hall's level, held between 1 and 10: level 5 gives 64 + 45 = 109, and the
    // limits are 73 and 154. The height below is derived from it, so this member has to be
    // declared first.
    float width = 64 + 9 * static_cast<float>(std::clamp(base.th, 1, 10));  ///< of the hall
    float height = 0.78f * width;

    // The base's id makes a part's name differ from the same part of the other bases on the map.
    std::string Named(const char* part) const { return fmt::format("{}{}", part, base.id); }
    bool IsTaken() const { return base.best >= kFullMerit; }
    Color SideColor() const { return enemySide ? THEM : US; }
    bool IsSelected() const { return ZARN_GuildWarUI::war.desk.selected == base.id; }
    // Turns offsets from the standing point into edges on the map. As y grows downwards, a
    // negative top lies above the point.
    Edges Around(float left, float top, float right, float bottom) const {
        return {at.x + left, at.y + top, at.x + right, at.y + bottom};
    }

    void AddHall() const;
    void AddTouch() const;
    void AddNumber() const;
    void AddName() const;
    void AddMerit() const;
};

// The glow goes in before the hall so that it lies behind it. The hall's lower edge sits 14 pixels
// below the standing point at any level, so larger halls grow upwards.
void BaseNode::AddHall() const {
    if (IsSelected()) {
        if (const Handle<Image> glow = AddIcon(map, Named("Sel"), ZARN_Art::S("zarn_fx_glow"),
                                               Around(-width, -0.9f * height, width, 0.6f * height),
                                               SideColor().WithAlpha(0.75f))) {
            // Lets the glow fill its wide, flat area instead of keeping the picture's own
            // proportions.
            glow->keepAspect = false;
        }
    }
    if (const Ref<Sprite> hall = HallIcon(base.th)) {
        AddIcon(map, Named("I"), hall, Around(-width / 2, 14 - height, width / 2, 14),
                IsTaken() ? kTaken : kWhite);
    } else {
        // Without a picture, a plain plate takes the hall's place and name, and the base can still
        // be seen and found.
        Kit::Box(map, Named("I"), "zarn_plate_dark",
                 Around(-0.35f * width, 20 - height, 0.35f * width, 10), kPlate);
    }
}

void BaseNode::AddTouch() const {
    // The id and the selection are captured by value, because the node is gone once the map is
    // drawn. A tap on the selected base passes 0, which clears the selection and brings back the
    // log. The area is 140 wide for every level, so small halls are as easy to hit across as large
    // ones.
    Kit::HitArea(map, Named("N"), Around(-70, -height, 70, 30), [id = base.id, on = IsSelected()] {
        ZARN_Sfx::Ui("ui_click", 0.5f, 0.1f);
        ZARN_GuildWarUI::Select(on ? 0 : id);
    });
}

void BaseNode::AddNumber() const {
    // The number sits on the outer edge of the hall and the merit on the inner one, mirrored for
    // the enemy. For a hall 109 wide, the plate starts at -54.5 - 22 = -76.5 on our side and at
    // 54.5 - 6 = 48.5 on theirs.
    const float left = enemySide ? width / 2 - 6 : -width / 2 - 22;
    const Edges place = Around(left, 10 - height, left + 30, 40 - height);
    AddRow(map, Named("NB"), place, SideColor() * 0.9f);
    AddLine(map, Named("NN"), std::to_string(base.num), place,
            {.size = 20, .color = kWhite, .align = Center, .bold = true});
}

void BaseNode::AddName() const {
    // Wrapping is off because the space is one line high; a long name would otherwise break into a
    // second line over what lies below.
    AddQuote(
        map, Named("NM"), Literal(base.name), Around(-90, 14, 90, 34),
        {.size = 16, .color = IsSelected() ? kWhite : INK, .align = Center, .bold = IsSelected()})
        ->SetWrap(false);
}

void BaseNode::AddMerit() const {
    // A base that was attacked without earning anything gets no plate either; only its details
    // tell it from an untouched one.
    if (base.best < 1) {
        return;
    }
    const float left = enemySide ? -width / 2 - 44 : width / 2 - 4;
    const Edges place = Around(left, -24, left + 48, 2);
    AddRow(map, Named("BP"), place, IsTaken() ? kTakenPlate : kHitPlate);
    AddLine(map, Named("BS"), std::to_string(base.best), place,
            {.size = 18, .color = IsTaken() ? OK : Kit::GOLD, .align = Center, .bold = true});
}

void AddBases(Handle<Node> map, const std::vector<ZarnGwarMember>& side, bool enemySide) {
    for (int i = 0; i < Count(side); ++i) {
        // The place follows from the position in the list, not from `base.num`, so the order in
        // which the server sends a side is the order down the map.
        const BaseNode node{map, side[i], GuildWarViews::SlotPos(i, enemySide), enemySide};
        node.AddHall();
        node.AddTouch();
        node.AddNumber();
        node.AddName();
        node.AddMerit();
    }
}

// ---- The map

void AddBoard(Handle<Node> map, const std::string& name, const char* text, float left, Color color,
              Color ground) {
    const Edges place = Edges::Sized(left, 18, 300, 40);
    AddRow(map, name, place, ground);
    AddLine(map, name + "T", text, place,
            {.size = 26, .color = color, .align = Center, .bold = true});
}

void AddMap(Handle<Node> root, const ZarnGwarState& state) {
    AddBox(root, "MapBg", kMapArea, kMapGround);
    // Measured before the scroll area is made, since the content has to be tall enough for the
    // longer side.
    const float height = GuildWarViews::MapHeight(Count(state.allies), Count(state.enemies));
    const Handle<Node> map = ZARN_GuildWarUI::I->mapScroll.Scroll(root, "Map", kMapArea, height);
    // The picture goes in first, beneath the boards and the bases. When it cannot be had, the map
    // is drawn without it.
    if (const Handle<Image> art =
            AddIcon(map, "MapArt", ZARN_Art::S("zarn_gwar_map"), {0, 0, MAP_W, MAP_ART_H})) {
        art->keepAspect = false;
    }
    // Each board is 300 wide, so these two are centred on 300 and 900, the middles of the halves
    // of a map 1200 wide.
    AddBoard(map, "LblU", "PHE TA", 150, US, kOurBoard);
    AddBoard(map, "LblE", "PHE ĐỊCH", 750, THEM, kTheirBoard);
    AddBases(map, state.allies, /*enemySide=*/false);
    AddBases(map, state.enemies, /*enemySide=*/true);
}

// ---- The details of one base

void AddIdentity(Handle<Node> root, const ZarnGwarMember& base, bool enemySide) {
    const auto T = ZARN_I18N::T;
    // Counts the side to which this base belongs, so that its number reads as a place among its
    // own.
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

// The wording follows the viewer: for an enemy base it tells what we have earned there, for one of
// ours what the enemy has.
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
    // The orders used are shown only for our own members.
    if (!enemySide) {
        AddLine(root, "DO",
                fmt::format("Quân Lệnh đã dùng: {}/{}", base.ordersUsed, State().orders),
                {1412, 480, 1736, 504}, {.size = 18, .color = DIM, .align = Center});
    }
}

void AddAttacks(Handle<Node> root, const ZarnGwarMember& base) {
    constexpr int kShown = 6;
    constexpr Edges kFirst{1420, 542, 1734, 570};
    // The count in the heading comes from the base itself, while the rows come from the war's log
    // and stop at six, so the two need not agree.
    AddHeading(root, "DAH", fmt::format("ĐÃ BỊ ĐÁNH ({})", base.hits), {1420, 512, 1734, 538}, 18);
    int shown = 0;
    for (const ZarnGwarHit& hit : State().log) {
        // Matched by the defender's id, since the numbers in the log are only places within a
        // side. Entries beyond the sixth are passed over.
        if (hit.def == base.id && shown < kShown) {
            const std::string merit = fmt::format(" — {} điểm ({}%)", hit.merit, hit.pct);
            // Rows are named from 1 up, which leaves "DA0" to the line for an empty list.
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

void AddOrders(Handle<Node> root, const ZarnGwarMember& base) {
    // Visits are offered in every stage but the gathering, whether or not the base can be
    // attacked.
    if (!IsGathering()) {
        AddButton(root, "DScout", "XEM", {1420, 836, 1728, 892}, {.size = 26, .primary = false},
                  [id = base.id] { ZARN_GuildWarUI::war.ScoutBase(id); });
    }
    // The server decides whether an attack is possible. Full merit only adds a notice; the button
    // stays, because such an attack is still allowed.
    if (base.canHit) {
        if (base.best >= kFullMerit) {
            AddLine(root, "DFull", "Đã đủ điểm: đánh nữa không thêm điểm.", {1412, 800, 1736, 830},
                    {.size = 19, .color = OK, .align = Center});
        }
        AddButton(root, "DHit", "ĐÁNH", {1420, 902, 1728, 962}, {.size = 30},
                  [id = base.id] { ZARN_GuildWarUI::war.Attack(id); });
    }
}

// ---- The log of the war

std::string Ago(int minutes) {
    // Covers 0 and also a negative number, which may come from clocks that differ. Above that,
    // hours are cut, not rounded, and never become days: 125 minutes read as 2 hours, 1500 as 25.
    if (minutes < 1) {
        return "vừa xong";
    }
    return minutes < 60 ? fmt::format("{} phút trước", minutes)
                        : fmt::format("{} giờ trước", minutes / 60);
}

// One flag sets both ends of the arrow: when `us` is true the attacker is ours and the defender
// theirs, and otherwise the reverse. Only numbers are given here, so the line fits the column; the
// names are in the details of a base.
std::string HitText(const ZarnGwarHit& hit) {
    const auto T = ZARN_I18N::T;
    const std::string attacker = fmt::format("{} {}", T(hit.us ? "Ta" : "Địch"), hit.atkNum);
    const std::string merit = T(fmt::format("{} điểm", hit.merit));
    return fmt::format("{} → {} {}   {}", Tinted(attacker, hit.us ? US : THEM),
                       T(hit.us ? "địch" : "ta"), hit.defNum, Tinted(merit, kMerit));
}

void AddLog(Handle<Node> root) {
    constexpr int kShown = 13;
    constexpr Edges kFirst{1420, 286, 1734, 310};
    constexpr Edges kBelow{1434, 309, 1734, 329};
    // Hides the map's own step within this function. Each entry takes two lines: the thirteenth
    // starts at 286 + 12 * 50 = 886 and ends at 929, clear of the line on the orders at 972.
    constexpr float kStep = 50;
    AddHeading(root, "DH", "DIỄN BIẾN", {1420, 216, 1734, 250}, 24);
    AddLine(root, "DHint", "Chạm nhà trên bản đồ để xem / đánh", {1420, 250, 1734, 272},
            {.size = 16, .color = DIM});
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

// ---- The column beside the map

std::string OrdersText() {
    if (IsGathering()) {
        return "Tập Kết: chưa xem được nhà địch";
    }
    if (IsOver()) {
        return "Tổng Kết: đang chờ kết quả";
    }
    // Reached only when the stage is neither the gathering nor the end, so this covers the
    // scouting and any key that is not known here.
    if (!IsCombat()) {
        return "Do Thám: xem nhà địch, chưa đánh";
    }
    return State().inRoster ? fmt::format("Quân Lệnh còn {}/{}", State().ordersLeft, State().orders)
                            : "Bạn không trong đội ra trận";
}

/// The details of one base; without one, the log of the war.
void RenderDetail(Handle<Node> root, const ZarnGwarMember* base, bool enemySide) {
    AddPanel(root, "Det", {1404, 206, 1744, 1006}, kColumn);
    // Drawn before the choice below, so it stands at the foot of both the log and a base's
    // details. It is green only when orders are left and the battle is on.
    AddLine(
        root, "Orders", OrdersText(), {1412, 972, 1736, 998},
        {.size = 19, .color = IsCombat() && State().ordersLeft > 0 ? OK : DIM, .align = Center});
    // Ends here without a base, so the calls below may dereference the pointer.
    if (!base) {
        return AddLog(root);
    }
    AddIdentity(root, *base, enemySide);
    AddStanding(root, *base, enemySide);
    AddAttacks(root, *base);
    GuildWarViews::AddMessage(root, {1412, 766, 1736, 826}, 20);
    // Our own bases get no buttons; they can be neither visited nor attacked from here.
    if (enemySide) {
        AddOrders(root, *base);
    }
}

}  // namespace

// The offsets repeat after twenty bases but y keeps growing, so no two places coincide. Index 21
// uses entry 1: x = 410 + 18 = 428, or 772 for the enemy, and y = 110 + 8 + 21 * 70 = 1588.
Vec2 GuildWarViews::SlotPos(int index, bool enemySide) {
    const std::size_t place = static_cast<std::size_t>(index) % JIT.size();
    const float x = kLanes.at(place % 2) + JIT.at(place);
    const float y = kFirst + JY.at(place) + kStep * static_cast<float>(index);
    return {enemySide ? MAP_W - x : x, y};
}

float GuildWarViews::MapHeight(int allies, int enemies) {
    constexpr float kEnds = 230;
    // The 0 keeps two empty sides from giving less than the margins. With 20 against 15 the height
    // is 19 * 70 + 230 = 1560, which leaves 124 below the last base at 1436.
    return kStep * static_cast<float>(std::max({allies - 1, enemies - 1, 0})) + kEnds;
}

void GuildWarViews::RenderMap(Handle<Node> root) {
    const ZarnGwarState& state = *ZARN_GuildWarUI::war.state;
    const std::int64_t selected = ZARN_GuildWarUI::war.desk.selected;
    ZarnGwarHeader(root, state);
    AddMap(root, state);
    // The enemy's side is searched first, and ours only when nothing is found there. An id in
    // neither list, such as 0 or a base that is gone from a newer state, ends as null, and the
    // column shows the log.
    const ZarnGwarMember* enemy = FindById(state.enemies, selected);
    RenderDetail(root, enemy ? enemy : FindById(state.allies, selected), enemy != nullptr);
}

}  // namespace Orvessa::Keepwright
