/*
 * Draws the tower panel, either as a strip of floor cards or as one floor, and rebuilds the whole
 * page whenever the pick or the state changes. `Open` and `Pick` lead to `Build`, which replaces
 * the canvas and puts a poller on it. The poller's requests come back through `OnPacket`, which
 * stores the state and then redraws the page or just the hint line. State, pick and strip are
 * static, so they outlast each rebuild. `InstallTower` has to run before answers can arrive.
 */
#include "screens/tower.hpp"

#include <array>

#include "base/hooks.hpp"
#include "core/format.hpp"
#include "core/periodic.hpp"
#include "core/strings.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "net/sender.hpp"
#include "net/wire/rooms/modes.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hooks.hpp"
#include "services/language/i18n.hpp"
#include "session/hero_injury.hpp"
#include "session/order_once.hpp"
#include "session/player.hpp"
#include "session/router.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "ui/palette.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

// Display text only. Whether a hero is too weak is decided by the server's numbers through `Req`,
// not by `need`.
struct Floor {
    const char* name;
    const char* mobs;
    const char* need;         ///< the hero for whom it is meant, whatever his sect
    const char* ironLevel;    ///< of the refined iron that drops
    const char* gearColours;  ///< of the gear that drops
};

// The position is the floor's index: the first entry is shown as floor 1 and the last is the
// summit. The strip's width, the clamps and the Prev and Next limits follow from the count.
constexpr std::array<Floor, 10> FLOORS{{
    {"Thảo Nguyên Xuân", "Thỏ rừng · Nai sao", "Tướng mới", "1", "Trắng"},
    {"Rừng Thu", "Heo rừng", "Cấp tướng 8", "1", "Trắng"},
    {"Tùng Lâm Nguyệt", "Bầy sói", "Cấp tướng 12", "2", "Trắng"},
    {"Hổ Khiếu Nhai", "Mãnh hổ", "3 món đồ tím", "2", "Trắng / Xanh"},
    {"Trại Sơn Tặc", "Sơn tặc · Lính đao", "4 món đồ tím", "3", "Trắng / Xanh"},
    {"Diễn Võ Trường", "Lính đao · Cung thủ", "5 món đồ tím", "3", "Trắng / Xanh"},
    {"Thiết Môn Quan", "Khiên binh · Nỏ thủ", "6 món tím, 1 món vàng", "4", "Xanh / Tím"},
    {"Dạ Cung", "Kỵ binh · Thích khách", "2 món đồ vàng", "4", "Xanh / Tím"},
    {"Huyền Đạo Điện", "Thương binh · Thuật sĩ · Y sư", "4 món đồ vàng", "5", "Xanh / Tím"},
    {"Đỉnh Tháp", "BOSS Đại Tướng", "Mạnh nhất server", "5–6", "Xanh / Tím / VÀNG (rất hiếm)"},
}};

Periodic poll{.seconds = 20};  ///< a rebuild leaves it alone

/// Lives on the panel's canvas, and so polls only while that is open.
class Poller : public Component {
    void Update() override {
        // Goes by unscaled time, so slowing or pausing the game's clock does not hold up the
        // polling.
        if (poll.IsDue(Time::Unscaled())) {
            ZARN_Tower::Send(TowerOperation::State, 0);
        }
    }
};

/// Differs between two states when more than the running times has changed.
std::string Key(const ZarnTowerState& state) {
    // The remaining times count just as zero or not zero. They change from one poll to the next,
    // and in full they would force a redraw each time: 3600 paid seconds falling to 3580 leave the
    // key alone, while 20 falling to 0 changes it. A new field that the page draws has to be added
    // here, or its change goes unseen.
    return fmt::format("{}|{}|{}|{}|{}|{}|{}|{}", state.active, state.floor, state.score,
                       state.heroKo, state.uyThacToday, state.log.empty() ? "" : state.log.front(),
                       state.paidSec > 0, state.freeLeftSec > 0);
}

namespace TowerViews {

using HeroParts::AddBox;
using HeroParts::AddPanel;
using Tower = ZARN_Tower;
using enum TextAlign;

constexpr Color BG{0.05f, 0.04f, 0.05f, 0.96f};
constexpr Color DIM{0.72f, 0.66f, 0.56f, 1};
constexpr Color kPlate{0.09f, 0.075f, 0.07f, 1};
constexpr Color kNoPicture{0.15f, 0.12f, 0.1f, 1};
constexpr Color kIdlingFrame{0.45f, 0.85f, 0.35f, 1};
constexpr Color kSummitFrame{0.75f, 0.22f, 0.12f, 1};
constexpr Color kStrongEnough{0.6f, 0.9f, 0.5f, 1};
constexpr Color kTooWeak{1, 0.55f, 0.45f, 1};
constexpr Color kKnockedOut{1, 0.5f, 0.4f, 1};

constexpr int kSummit = Count(FLOORS) - 1;
constexpr float kCardWidth = 470;
// Leaves 26 units between cards. Card 2 starts at 30 + 2 × 496 = 1022 and ends at 1492; the tenth
// ends at 4964, within a content width of 30 + 10 × 496 = 4990.
constexpr float kCardStep = 496;
constexpr float kStripMargin = 30;
// With less paid time than this, the idle button says that a token is needed.
constexpr int kLeastIdleSeconds = 60;
// Four hours, shown until the server has named a daily allowance of at least 1 second.
constexpr int kUsualFreeSeconds = 14400;
constexpr std::size_t kLogLines = 5;

/// A text that wraps in its box.
void Paragraph(Handle<Node> parent, std::string name, std::string_view text, float size,
               Color color, const Edges& edges) {
    Kit::Txt(parent, std::move(name), text, size, color, TopLeft, edges)->SetWrap(true);
}

// Outlives the page, because each new strip is given the previous one as `drawnBefore`. `OnPacket`
// empties it when the first answer after opening brings a change.
Handle<ScrollView> strip;   ///< of the floors
bool isStripStale = false;  ///< it was opened before the server's answer

Color NumberColor(int index) {
    return index == kSummit ? Color{1, 0.55f, 0.4f, 1} : Color{1, 0.86f, 0.55f, 1};
}

/// The floor being idled on, or else the highest that the hero is ready for.
int FocusedFloor() {
    if (Tower::st && Tower::st->active) {
        // The wire counts from 1. Clamping before the subtraction keeps a bad number on a real
        // card: 0 gives index 0, and 12 gives index 9.
        return Clamp(Tower::st->floor, 1, Count(FLOORS)) - 1;
    }
    // Walks down from the summit and stops at the first floor that is not too hard, or at index 0
    // even if that one is. Before any answer no floor counts as too hard, so the summit is chosen;
    // that is why the first answer may have to move the strip.
    int index = kSummit;
    while (index > 0 && Tower::IsTooWeakFor(index)) {
        --index;
    }
    return index;
}

void AddCard(Handle<Node> strip, int index) {
    const Floor& floor = FLOORS.at(index);
    const bool here = Tower::IsIdlingOn(index);
    // All cards put their parts straight into the strip, so the index keeps the names apart, as in
    // "Card0" and "Card1".
    const auto named = [index](const char* word) { return word + std::to_string(index); };
    const float left = kStripMargin + kCardStep * static_cast<float>(index);
    const float right = left + kCardWidth;
    const auto line = [&](float top, float bottom) {
        return Edges{left + 18, top, right - 12, bottom};
    };

    const Color usualFrame = index == kSummit ? kSummitFrame : Kit::GOLD_D;
    // Reaches 3 units beyond the picture and the plate on every side. Added before them, it stays
    // visible as a frame.
    AddBox(strip, named("Card"), {left - 3, -3, right + 3, 643}, here ? kIdlingFrame : usualFrame);
    if (const Ref<Sprite> picture = Tower::FloorPic(index)) {
        Kit::Pic(strip, named("Pic"), picture, {left, 0, right, 313});
    } else {
        AddBox(strip, named("Pic"), {left, 0, right, 313}, kNoPicture);
    }
    AddPanel(strip, named("Info"), {left, 313, right, 640}, kPlate);
    Kit::Txt(strip, named("No"), fmt::format("TẦNG {}", index + 1), 34, NumberColor(index), Left,
             line(325, 371), Kit::kBold);
    Kit::Txt(strip, named("N"), floor.name, 28, kPageInk, Left, line(373, 413), Kit::kBold);
    Kit::Txt(strip, named("M"), fmt::format("Quái: {}", floor.mobs), 22, kPageInk, Left,
             line(417, 453));
    // Without a state, or for a floor the server left out, the strength reads 0 and the colour is
    // that of a strong enough hero.
    Kit::Txt(strip, named("S"),
             fmt::format("Sức đề nghị {} · {}", WrittenNumber(Tower::Req(index)), floor.need), 21,
             Tower::IsTooWeakFor(index) ? kTooWeak : kStrongEnough, Left, line(457, 493));
    // Opens the floor's view even when the hero idles here; stopping is done from there.
    Kit::Button4(strip, named("Go"), here ? "ĐANG TREO ĐÂY" : "XEM TẦNG", 24,
                 {left + 40, 540, right - 40, 604}, Kit::kPrimary, [index] { Tower::Pick(index); });
}

/// A band of the floor view's right-hand column.
constexpr Edges Side(float top, float bottom) {
    return {1300, top, 1860, bottom};
}

void AddDescription(Handle<Node> root, int index, const ZarnTowerState& state) {
    const Floor& floor = FLOORS.at(index);
    Kit::Txt(root, "N", fmt::format("TẦNG {}", index + 1), 46, NumberColor(index), Left,
             Side(140, 200), Kit::kBold);
    Kit::Txt(root, "T", floor.name, 34, kPageInk, Left, Side(205, 250), Kit::kBold);
    Paragraph(root, "M", fmt::format("Quái: {}", floor.mobs), 26, kPageInk, Side(270, 340));
    Paragraph(root, "S", fmt::format("Sức đề nghị: {}", floor.need), 22, DIM, Side(345, 380));
    const char* warning =
        Tower::IsTooWeakFor(index) ? "  — <color=#FF7A5A>CHƯA ĐỦ: tướng sẽ bị hạ gục</color>" : "";
    Paragraph(root, "Pw",
              fmt::format("Sức tướng của bạn: {} / cần {}{}", WrittenNumber(state.score),
                          WrittenNumber(Tower::Req(index)), warning),
              22, kPageInk, Side(390, 445));
    Paragraph(root, "Drop",
              fmt::format("Rơi: Bạc · KN tướng · Tinh Thiết cấp {} · đồ {} · Thuốc Trị Thương",
                          floor.ironLevel, floor.gearColours),
              20, DIM, Side(450, 520));
}

void AddIdleButton(Handle<Node> root, int index, const ZarnTowerState& state) {
    const bool here = Tower::IsIdlingOn(index);
    // Asked only when a state is known and the hero is not idling: 59 paid seconds need a token,
    // 60 do not. A hero who already idles can stop or switch whatever time is left.
    const bool needsToken = Tower::st && !state.active && state.paidSec < kLeastIdleSeconds;
    std::string label = fmt::format("VÀO TREO TẦNG {}", index + 1);
    if (state.active) {
        label = here ? "DỪNG TREO" : "CHUYỂN SANG TẦNG NÀY";
    } else if (needsToken) {
        label = fmt::format("TREO TẦNG {} (CẦN LỆNH BÀI)", index + 1);
    }
    // `here` is fixed when the button is drawn. That holds because a change of `active` or `floor`
    // changes the key and so redraws the page. Lacking a token alters the label and the style,
    // while a press sends the same request.
    Kit::Button4(root, "Start", label, 24, Side(530, 600), !needsToken, [here, index] {
        SendOnce(Tower::ID, here ? TowerOperation::StopIdling : TowerOperation::StartIdling,
                 index + 1);
    });
}

/// How long the hero still recovers.
class KnockOutNote : public Component {
    void Update() override {
        const int left = ZARN_HeroInjuryUI::KoLeft();
        // Runs every frame but rewrites the text only when the value differs from the last one
        // shown. Starting at -1 makes the first pass write even a 0.
        if (const int before = std::exchange(shown_, left); before != left) {
            GetNode()->Get<Label>()->SetText(
                fmt::format("Tướng đang DƯỠNG THƯƠNG còn {} — chờ hồi hoặc dùng Thuốc Trị Thương "
                            "(túi đồ). "
                            "KHÔNG cần mua lệnh bài; giờ đánh thật vẫn còn nguyên.",
                            ZARN_HeroInjuryUI::Clock(left)));
            // True for the step from 1 to 0, but not for the first pass, where `before` is -1.
            // Without that test, a note built when the count is already 0 would hurry the poll
            // after every rebuild.
            if (left == 0 && before > 0) {
                poll.Hurry();  // the buttons go by the server's answer
            }
        }
    }

    int shown_ = -1;
};

void AddKnockOutNote(Handle<Node> root) {
    const auto note =
        Kit::Txt(root, "Ko", "", 22, kKnockedOut, TopLeft, Side(530, 570), Kit::kBold);
    note->SetWrap(true);
    // Sits on the label's own node, since `Update` looks for the label there. The text stays empty
    // until its first run.
    note->GetNode()->Add<KnockOutNote>();
}

void AddTimes(Handle<Node> root, const ZarnTowerState& state) {
    // A missing state or an allowance below 1 falls back to the usual one, so the line never reads
    // as zero hours a day.
    const int perDay = Tower::st && state.freePerDay >= 1 ? state.freePerDay : kUsualFreeSeconds;
    Paragraph(root, "Time1",
              fmt::format("ĐÁNH THẬT miễn phí còn {} hôm nay ({} / ngày, đổi ngày lúc 0 giờ)",
                          Tower::Hm(state.freeLeftSec), Tower::Hm(perDay)),
              19, DIM, Side(612, 666));
    Paragraph(root, "Time2",
              fmt::format("TREO TẦNG: Lệnh Bài Ủy Thác còn {} (tắt máy vẫn treo)",
                          Tower::Hm(state.paidSec)),
              19, DIM, Side(668, 722));
    // Left out until a state has come, for a default one would pass off its figures as today's
    // gains.
    if (Tower::st) {
        Paragraph(
            root, "Today",
            fmt::format("Hôm nay: {} phút · +{} Bạc · +{} KN", WrittenNumber(state.minutesToday),
                        WrittenNumber(state.silverToday), WrittenNumber(state.xpToday)),
            19, kPageInk, Side(726, 756));
    }
}

void AddFloorButtons(Handle<Node> root, int index) {
    // The panel closes first, so it does not stay open along with the shop.
    Kit::Button4(root, "Buy", "MUA ỦY THÁC LỆNH", 20, {1300, 772, 1570, 822}, Kit::kNormal, [] {
        Tower::Close();
        BaseHooks::openPremiumShop(/*topUp=*/false);
    });
    Kit::Button4(root, "Fight", "VÀO ĐÁNH THẬT", 22, {1585, 772, 1860, 822}, Kit::kPrimary,
                 [index] { Tower::Fight(index); });
    Kit::Button4(root, "Back", "QUAY LẠI", 24, {30, 18, 250, 80}, Kit::kNormal,
                 [] { Tower::Pick(Tower::kFloorList); });
    // Each handler keeps its own copy of the target floor, since it runs long after this function
    // has returned.
    const auto goTo = [](int floor) { return [floor] { Tower::Pick(floor); }; };
    // At index 0 the target would be -1, which is `kFloorList`, so `enabled` is what keeps this
    // button from leading to the list.
    HeroParts::AddButton(root, "Prev", "TẦNG DƯỚI", {1300, 840, 1570, 900},
                         {.size = 22,
                          .primary = false,
                          .enabled = index > 0,
                          .whyNot = "Đây là tầng thấp nhất.",
                          .repeats = true},
                         goTo(index - 1));
    // At the summit the target would be index 10, past the end of `FLOORS`.
    HeroParts::AddButton(root, "Next", "TẦNG TRÊN", {1590, 840, 1860, 900},
                         {.size = 22,
                          .primary = false,
                          .enabled = index < kSummit,
                          .whyNot = "Đây là tầng cao nhất.",
                          .repeats = true},
                         goTo(index + 1));
}

void AddLog(Handle<Node> root, std::span<const std::string> lines) {
    if (lines.empty()) {
        return;
    }
    AddPanel(root, "LogBg", {40, 930, 1240, 1070}, kBlack.WithAlpha(0.7f));
    // `first` must not be asked for more than the span holds: three lines give three, eight give
    // five.
    Paragraph(root, "Log", Strings::Join(lines.first(std::min(lines.size(), kLogLines)), "\n"), 17,
              kPageInk, {52, 936, 1230, 1066});
}

/// The background and the title bar. Gives "R", the parent of either view.
Handle<Node> BuildFrame(Handle<Node> canvas) {
    Kit::Veil(canvas, "BG", BG);
    // `OnPacket` finds the hint by the path "R/Hint", so this name and that of the label have to
    // stay as they are.
    const Handle<Node> root = AddRect(canvas, "R", Centered(kReferenceSize));
    HeroParts::AddEdgedTitleBar(root);
    HeroParts::AddPageTitle(root, GameModes::kTower.name, 42, {"Ic", Tower::Icon(), 640});
    Kit::Button4(root, "Close", "ĐÓNG", 24, {1700, 18, 1890, 80}, Kit::kNormal, Tower::Close);
    return root;
}

/// The strip of floor cards, which an idling hero's news draws anew.
void BuildGrid(Handle<Node> root) {
    Kit::Txt(root, "Hint", Tower::Sum(), 22, kPageInk, Center, {0, 108, 1920, 146}, Kit::kBold);
    // The strip is centred on the middle of this card: for index 2 that is 30 + 992 + 235 = 1257.
    const auto focus = static_cast<float>(FocusedFloor());
    const Handle<Node> cards =
        ZARN_CardStrip::Make(root, "Ttt", {0, 170, 1920, 810},
                             {.contentW = kStripMargin + kCardStep * Count(FLOORS),
                              .step = kCardStep,
                              .focusX = kStripMargin + kCardStep * focus + kCardWidth / 2,
                              .drawnBefore = &strip});
    for (int index = 0; index <= kSummit; ++index) {
        AddCard(cards, index);
    }
}

/// One floor, with what can be done there.
void BuildFloor(Handle<Node> root, int index) {
    // Before the first answer a default state is drawn, so the page can open at once. The helpers
    // that must tell the two apart look at `Tower::st` itself.
    const ZarnTowerState state = Tower::st.value_or(ZarnTowerState());
    if (const Ref<Sprite> picture = Tower::FloorPic(index)) {
        AddBandEdges(Kit::Pic(root, "Big", picture, {40, 120, 1240, 920}));
    }
    AddPanel(root, "Side", {1270, 120, 1880, 920}, kPlate);
    AddDescription(root, index, state);
    // The note takes the idle button's place, at the same height, so a knocked-out hero cannot be
    // sent to idle from here.
    if (state.heroKo) {
        AddKnockOutNote(root);
    } else {
        AddIdleButton(root, index, state);
    }
    AddTimes(root, state);
    AddFloorButtons(root, index);
    AddLog(root, state.log);
}

}  // namespace TowerViews
}  // namespace

void ZARN_Tower::Open() {
    // Makes the poll due, so the new canvas asks for the state on its first update instead of up
    // to 20 seconds later.
    poll.Hurry();
    TowerViews::isStripStale = true;
    Pick(kFloorList);
}

void ZARN_Tower::Close() {
    // `Build` calls this too, with or without a page open, hence the test. Hiding comes first, so
    // the old page is out of sight even if its destruction takes effect later.
    if (cv) {
        cv->GetNode()->SetActive(false);
        cv->GetNode()->Destroy();
    }
    cv = nullptr;
}

// Takes `kFloorList` or an index from 0 to 9 and does not check it; any other value makes
// `FLOORS.at` throw.
void ZARN_Tower::Pick(int index) {
    pick = index;
    Build();
}

void ZARN_Tower::DevPick(int index) {
    // Clamps -1 to 0, so this cannot show the list.
    Pick(Clamp(index, 0, Count(FLOORS) - 1));
}

void ZARN_Tower::Build() {
    // Removes the old page first, as `cv` holds one canvas and would lose track of it.
    Close();
    cv = Kit::MakePage("~ZARN_TowerPanel", CanvasOrder::kTower, Close);
    cv->GetNode()->Add<Poller>();
    const Handle<Node> root = TowerViews::BuildFrame(cv);
    if (pick == kFloorList) {
        TowerViews::BuildGrid(root);
    } else {
        TowerViews::BuildFloor(root, pick);
    }
}

void ZARN_Tower::Send(TowerOperation operation, int floor) {
    SendRequest(ID, operation, floor);
}

void ZARN_Tower::OnPacket(Packet& packet) {
    // The operation precedes the state in the packet, so it has to be read first.
    const int operation = packet.ReadInt();
    const auto state = ReadRecord<ZarnTowerState>(packet);
    // Compared before `st` is overwritten. A result forces a redraw even when the key is the same.
    const bool changed = !st || Key(*st) != Key(state) || state.hasResult;
    st = state;
    Log::Info("[ZARN_TOWER] op {} | {} | suc {}{}", operation, st->status, st->score,
              st->message.empty() ? "" : " | " + st->message);
    // A state that carries a result frees the lock on this ID and shows its message, even if the
    // panel has been closed meanwhile.
    if (st->hasResult) {
        ZARN_SliceClient::lock.Answered({ID});
        if (!st->message.empty()) {
            Toast(st->message);
        }
    }
    // The state is kept for the next opening. Returning before the flag below is touched leaves
    // the strip marked as stale.
    if (!cv) {
        return;
    }
    const bool isFirst = std::exchange(TowerViews::isStripStale, false);
    if (changed) {
        if (isFirst) {
            TowerViews::strip = {};  // the hero may be ready for a higher floor by now
        }
        HeroParts::Redraw(cv, Build);
    } else if (const Handle<Label> hint = cv->GetNode()->Find<Label>("R/Hint")) {
        // With the key unchanged, just the remaining times can be new, so the line is rewritten in
        // place and the strip is left alone. The floor view has no such label and is not touched.
        hint->SetText(Sum());
    }
}

void ZARN_Tower::Fight(int index) {
    // Does nothing while a room is open.
    if (Stage::room.isOpen) {
        return;
    }
    // The panel stays open here, as it is closed only once the fight goes ahead.
    if (st && st->heroKo) {
        Toast(
            fmt::format("Tướng đang DƯỠNG THƯƠNG {} — chờ hồi hoặc dùng Thuốc Trị Thương trong túi "
                        "đồ, rồi vào lại.",
                        ZARN_HeroInjuryUI::Clock(ZARN_HeroInjuryUI::KoLeft())));
        return;
    }
    Close();
    // The room's key is made from the floor's number, counted from 1, and the player's id, or 0
    // without a player.
    HeroHooks::enterWorldRoom(
        GameModes::FloorKey(index + 1, Player::instanse ? Player::instanse->data.id : 0));
    // One message, for a second one would take the place of the first.
    const std::string warning =
        IsTooWeakFor(index)
            ? fmt::format("Tầng này khó: sức tướng {} / đề nghị {} — đánh không nổi thì bấm RỜI.\n",
                          WrittenNumber(st->score), WrittenNumber(Req(index)))
            : "";
    // The warning does not hold the hero back; he has already been sent in. It reads `st` without
    // a test of its own because `IsTooWeakFor` is true only when there is a state.
    Toast(warning +
          fmt::format("THÔNG THIÊN THÁP tầng {} — hạ quái, nhặt Bạc. Lại gần DƯỢC SƯ để mua thuốc.",
                      index + 1));
}

std::string ZARN_Tower::Sum() {
    if (!st) {
        return "Đang tải…";
    }
    // `st->floor` is the wire's number and is shown as it comes, without adding 1.
    return fmt::format("{}  ·  Sức tướng {}  ·  Đánh thật còn {} hôm nay  ·  Lệnh Bài {}",
                       st->active
                           ? fmt::format("<color=#9BE37A>ĐANG TREO TẦNG {}</color>", st->floor)
                           : "Chưa treo",
                       WrittenNumber(st->score), Hm(st->freeLeftSec), Hm(st->paidSec));
}

std::string ZARN_Tower::Hm(int seconds) {
    // Whole minutes, rounded down: 3725 seconds give 1 hour and 02 minutes, and 59 seconds give 0
    // and 00.
    return fmt::format("{} giờ {} phút", seconds / 3600, Format::Number(seconds % 3600 / 60, "00"));
}

int ZARN_Tower::Req(int index) {
    // The server's list may be shorter than `FLOORS`. A floor it does not cover gets 0, so a hero
    // with a score of 0 or more is not too weak for it.
    return st && InRange(index, st->req) ? st->req[index] : 0;
}

Ref<Sprite> ZARN_Tower::Icon() {
    return HeroArt::Picture("ZARN_BF/", "ev_thongthienthap");
}

Ref<Sprite> ZARN_Tower::FloorPic(int index) {
    // Picture numbers start at 1 and have two digits: index 0 gives "ttt_f01" and index 9
    // "ttt_f10".
    return HeroArt::Picture("ZARN_BF/", fmt::format("ttt_f{:02}", index + 1));
}

void InstallTower() {
    // Routes the answers with the tower's ID to `OnPacket`, whether the panel is open or not.
    AnswerRouter::Claim(ZARN_Tower::ID, ZARN_Tower::OnPacket);
}

}  // namespace Orvessa::Keepwright
