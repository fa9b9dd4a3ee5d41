/*
 * Keeps what the server last told about an event's queue, turns it into sentences, and holds the
 * two tables that set the battlefield and the war apart. Read stores an answer with its time of
 * arrival, and SecsLeft counts down from that time, so both must be given seconds of the same
 * clock. Say fills a table's pattern from the state. The `usual` state in each table supplies the
 * hours until a first answer comes.
 */
#include "realtime/party/queue_event.hpp"

#include <algorithm>

#include <fmt/args.h>

#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "net/wire/rooms/party.hpp"
#include "stage/canvas_order.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

// Shared by both events' icons, which are told apart by their glow and art.
constexpr Color kDisc{0.22f, 0.1f, 0.05f, 1.0f};

}  // namespace

// The order of reading is fixed: the first fields, then the practice flag, then the slots. The
// last two may be absent, so each is read only while something is left in the packet.
void QueueState::Read(Packet& packet, double clockSeconds) {
    got = true;
    secsAt = clockSeconds;
    ReadFields(packet, BfQueueStatus::FirstFields(status));
    // An answer without the flag turns practice off; it doesn't keep the former value.
    status.practice = packet.UnreadLength() > 0 && packet.ReadBool();
    // Asked again because the flag may have been the last thing in the packet.
    if (packet.UnreadLength() > 0) {
        slots = packet.ReadString();
    }
}

// Counts from the arrival of the answer, so no further packet is needed for a running clock. With
// 90 seconds told at 100, the result is 60 at 130 and stays 0 from 190 on.
int QueueState::SecsLeft(double clockSeconds) const {
    return std::max(status.secs - ToInt(clockSeconds - secsAt), 0);
}

// Compares the times as text, which works because hours have two digits. With "12:00,20:00" and an
// opening at 12:00, the slot 20:00 is greater and the result is true; with an opening at 20:00 it
// is false. A slot written "9:00" would wrongly sort after "12:00".
bool QueueState::HasLaterSlot() const {
    return std::ranges::any_of(Strings::Split(slots, ','),
                               [this](const std::string& slot) { return slot > status.opn; });
}

std::string QueueState::Slots(std::string_view separator) const {
    return Strings::Replace(slots, ",", separator);
}

// Arguments are found by name, and those that a pattern doesn't use are ignored, so one set serves
// every text. The pattern is known only at run time: a name in braces that isn't listed here makes
// fmt throw when the sentence is made, not when the code is built.
std::string QueueState::Say(std::string_view pattern, double clockSeconds) const {
    return fmt::format(fmt::runtime(pattern), fmt::arg("reg", status.reg),
                       fmt::arg("opn", status.opn), fmt::arg("cls", status.cls),
                       fmt::arg("count", status.count), fmt::arg("slots", Slots(" và ")),
                       fmt::arg("times", Slots(" · ")),
                       fmt::arg("left", Mmss(SecsLeft(clockSeconds))));
}

std::string QueueState::Mmss(int seconds) {
    return Tools::MinutesAndSeconds(seconds, 2);
}

// EventQueue passes `registers`, `registersLate` and `rejoins` to the toast as they are, without
// Say, so names in braces would show there unfilled. The announcement does go through Say.
const QueueEvent kBattlefieldEvent{
    .mode = GameModes::kBattlefield,
    .operations = {BfQueueRequest::STATUS, BfQueueRequest::REGISTER, BfQueueRequest::CANCEL,
                   BfQueueRequest::PRACTICE},
    .usual = {.status = {.reg = "18:50", .opn = "19:00", .cls = "19:30"}},
    .icon = {.canvas = "~ZARN_BFHome",
             .name = "BFIcon",
             .order = CanvasOrder::kEventIcon,
             .anchor = Anchor::kTopRight,
             .position = {-300, -520},
             .glow = {1.0f, 0.35f, 0.2f, 0.55f},
             .disc = kDisc,
             .art = "ZARN_BF/ev_trandia"},
    .panel = "~ZARN_BFPanel",
    .panelOrder = CanvasOrder::kEventPanel,
    .hours = "Báo danh {reg}–{opn} · Đánh {opn}–{cls} (tới giờ đánh là khoá cửa)",
    .closed = "Chưa tới giờ. Trận Địa mở mỗi ngày theo lịch trên.",
    .enrolled = "Đã báo danh: {count} người · mỗi trận 10v10, thiếu người thì máy lấp chỗ",
    .rules =
        "• Phá Nhà Chính địch = thắng ngay (hạ Đại Tướng + vỡ 1 cổng mới mở cửa 3 phút)\n"
        "• Đường TRÊN: xe lương — hộ tống / phục kích · Đường GIỮA: lính đánh chính · "
        "Đường DƯỚI: đi vòng phá cổng hông\n"
        "• Quân Lương mua Bình Máu / Bình Nội Lực ở sân nhà · Hết giờ: tính điểm "
        "(mục tiêu > hạ địch)",
    .rulesPlace = {400, 410, 1520, 560},
    .rulesSize = 23,
    .announcement =
        "TRẬN ĐỊA 10v10: báo danh từ {reg} · đánh {opn}–{cls} — "
        "bấm nút TRẬN ĐỊA bên phải!",
    .registers = "Đã báo danh Trận Địa — tới giờ tự vào trận",
    .registersLate = "Đã báo danh — đang xếp vào trận",
    .rejoins = "Vào lại Trận Địa đang diễn ra…",
    .panelRejoins = "Vào lại Trận Địa…",
};

// Canvas orders are one above the battlefield's, so the two events never share a layer. The usual
// slots make HasLaterSlot true before the server has answered, since 20:00 follows the opening at
// 12:00. Both texts for registering are the same, so it makes no difference here which one
// EventQueue::Register picks.
const QueueEvent kWarEvent{
    .mode = GameModes::kWar,
    .operations = {WarQueueRequest::STATUS, WarQueueRequest::REGISTER, WarQueueRequest::CANCEL,
                   WarQueueRequest::PRACTICE},
    .usual = {.status = {.reg = "11:50", .opn = "12:00", .cls = "12:32"}, .slots = "12:00,20:00"},
    .icon = {.canvas = "~ZARN_KVHome",
             .name = "BFIcon",
             .order = CanvasOrder::kEventIcon + 1,
             .anchor = Anchor::kTopRight,
             .position = {-300, -720},
             .glow = {0.35f, 0.65f, 1.0f, 0.55f},
             .disc = kDisc,
             .art = "ZARN_BF/ev_kharu"},
    .panel = "~ZARN_KVPanel",
    .panelOrder = CanvasOrder::kEventPanel + 1,
    .hours =
        "Mỗi ngày 2 trận: {slots} · báo danh trước 10 phút · đánh 30 phút "
        "(tới giờ là khoá cửa)",
    .closed = "Chưa tới giờ. Khung kế tiếp: báo danh {reg}, đánh {opn}.",
    .enrolled =
        "Đã báo danh: {count} người · CÙNG BANG = CÙNG PHE · hai phe chia đều lực chiến · "
        "thiếu người thì máy lấp chỗ",
    .rules =
        "• Mang làng thật + quân đã luyện (theo sức chứa Nhà Chính) · mua thêm quân bằng Vàng "
        "ở nhà mình\n"
        "• Lập đạo quân (BIÊN CHẾ), chạm thẻ rồi chạm đất để tiến; giữ ngón = điểm đi qua · "
        "tướng TỰ ĐÁNH, chạm TƯỚNG để điều\n"
        "• THẮNG: hết 30 phút, phe PHÁ ĐƯỢC NHIỀU % công trình địch hơn thắng · phá sạch Nhà "
        "Chính phe địch = thắng ngay",
    .rulesPlace = {400, 400, 1520, 580},
    .rulesSize = 22,
    .announcement =
        "KHARU 10v10: báo danh từ {reg} · đánh {opn}–{cls} — "
        "bấm nút KHARU bên phải!",
    .registers = "Đã báo danh Kharu — tới giờ tự vào trận",
    .registersLate = "Đã báo danh Kharu — tới giờ tự vào trận",
    .rejoins = "Vào lại Kharu đang diễn ra…",
    .panelRejoins = "Vào lại Kharu đang diễn ra…",
};

}  // namespace Orvessa::Keepwright
