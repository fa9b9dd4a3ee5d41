/*
 * Draws the panel of one event's queue from the state that the queue holds. Build makes the canvas
 * once, hidden, under the queue's node; Rebuild throws its children away and makes all texts and
 * buttons anew, so no widget is ever updated in place. The buttons call back into the same queue,
 * which they hold by reference, so it has to outlive them.
 */
#include "realtime/queue/queue_panel.hpp"

#include "core/clock.hpp"
#include "realtime/queue/event_queue.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "stage/stage.hpp"
#include "ui/layout/middle_page.hpp"
#include "ui/page_ink.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;

constexpr Color DIM{0.72f, 0.66f, 0.56f, 1.0f};
constexpr Color kCard{0.09f, 0.065f, 0.05f, 0.97f};
constexpr Color kTakesPart{0.5f, 0.95f, 0.55f, 1.0f};

// Picks the line about the present stage, with its placeholders still in it; AddTexts has them
// filled in. The comparison relies on the order of the windows: CLOSED and whatever is below it
// count as closed, and what is neither that nor REGISTERING counts as a battle under way.
std::string_view StagePattern(const EventQueue& queue) {
    const BfQueueStatus& status = queue.state.status;
    if (status.window <= BfQueueStatus::CLOSED) {
        return queue.event.closed;
    }
    if (status.window == BfQueueStatus::REGISTERING) {
        return status.registered ? "Bạn ĐÃ BÁO DANH — tới {opn} tự vào trận (còn {left})."
                                 : "Đang BÁO DANH — bấm để giữ chỗ (còn {left} tới giờ đánh).";
    }
    return status.registered ? "Đang đánh — hệ thống đang xếp bạn vào trận…"
                             : "Trận đang đánh (còn {left}) — đã KHOÁ báo danh. Hẹn hôm sau, báo "
                               "danh từ {reg}.";
}

}  // namespace

void QueuePanel::Build(EventQueue& queue) {
    panel = Kit::MakeCanvas(std::string(queue.event.panel), queue.event.panelOrder)->GetNode();
    panel->SetParent(queue.GetNode());
    Show(false);
}

void QueuePanel::Show(bool shows) {
    panel->SetActive(shows);
    // The stage hears of every call, also the first one from Build, so its flag for the event
    // panel follows the canvas.
    Stage::SetOpen(Stage::Panel::Event, shows);
}

void QueuePanel::Rebuild(EventQueue& queue) {
    if (!panel->ActiveSelf()) {
        return;
    }
    for (const Handle<Node>& child : panel->Children()) {
        child->Destroy();
    }
    Kit::Veil(panel, "Dim", kBlack.WithAlpha(0.66f));
    root_ = MiddlePage::AddRoot(panel)->GetNode();
    ZARN_NoTheme::Mark(root_);
    AddTexts(queue);
    AddButtons(queue);
}

void QueuePanel::AddTexts(const EventQueue& queue) const {
    const QueueEvent& event = queue.event;
    // The time that is left is worked out once for each text, so {left} stands still on the panel
    // until the next Rebuild.
    const auto say = [&](std::string_view pattern) {
        return queue.state.Say(pattern, Clock::Seconds());
    };
    AddCard(root_, "Bg", {360, 120, 1560, 960}, kCard);
    AddHeading(root_, "Title", std::string(event.word) + " 10v10", {400, 140, 1300, 210}, 50);
    AddText(root_, "Sched", say(event.hours), {400, 220, 1520, 262},
            {.size = 28, .color = kPageInk});
    AddLine(root_, "St", say(StagePattern(queue)), {400, 290, 1520, 336},
            {.size = 28, .color = queue.state.status.registered ? kTakesPart : kPageInk});
    AddText(root_, "Cnt", say(event.enrolled), {400, 348, 1520, 386}, {.size = 24, .color = DIM});
    // The rules are shown as they are written. They do not pass through say, so a placeholder in
    // them would stay visible as text.
    AddText(root_, "Rules", event.rules, event.rulesPlace,
            {.size = event.rulesSize, .color = kPageInk, .align = TextAlign::TopLeft});
}

void QueuePanel::AddButtons(EventQueue& queue) const {
    const BfQueueStatus& status = queue.state.status;
    // At most one of these three buttons appears, and the order decides which. A battle to return
    // to outranks the registration, and someone registered can cancel during the battle as well. A
    // player who is not registered finds no button here once registration has ended.
    if (!status.rejoinKey.empty()) {
        AddButton(root_, "Rj", "VÀO LẠI TRẬN ĐANG DIỄN RA", {400, 600, 960, 680}, {.size = 26},
                  [&queue] { queue.Rejoin(queue.event.panelRejoins); });
    } else if (status.registered && status.window >= BfQueueStatus::REGISTERING) {
        AddButton(root_, "Cx", "HUỶ BÁO DANH", {400, 600, 800, 690}, {.size = 26, .primary = false},
                  [&queue] { queue.Cancel(); });
    } else if (status.window == BfQueueStatus::REGISTERING) {
        AddButton(root_, "Reg", "BÁO DANH", {400, 600, 900, 690}, {.size = 28},
                  [&queue] { queue.Register(); });
    }
    // Practice has its own place from x = 1000, to the right of the buttons above, which end at
    // 960 at the latest. It can therefore be offered together with any of them.
    if (status.practice) {
        AddButton(root_, "Pr", "LUYỆN TRẬN (đánh với máy)", {1000, 600, 1520, 690},
                  {.size = 22, .primary = false},
                  [&queue] { EventQueue::Send(queue.event.operations.practice); });
    } else if (queue.state.isPracticeFull) {
        AddText(root_, "PrFull", "Đang có quá nhiều trận luyện. Hãy thử lại sau ít phút.",
                {1000, 600, 1520, 690}, {.size = 22, .color = DIM});
    }
    AddButton(root_, "X", "ĐÓNG", {1300, 860, 1520, 935}, {.primary = false},
              [&queue] { queue.Close(); });
}

}  // namespace Orvessa::Keepwright
