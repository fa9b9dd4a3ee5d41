/*
 * Reports a few milestones of a run as usage events. Direct calls to Ev, log lines matched by
 * OnLog and the checks in Update all pass through Ev, which tests the run's limit and the server,
 * and then Record, which drops quick repeats and sends. Record takes no lock, so events have to
 * come from the thread that created the component; the log listener keeps to this by ignoring
 * other threads.
 */
#include "session/telemetry/funnel.hpp"

#include <thread>

#include "core/digest.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/json.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "session/player.hpp"
#include "session/telemetry/report_host.hpp"
#include "session/version.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {

struct UsageEvent {
    std::string ev;
    std::string v;
    std::int64_t acc = 0;
    std::string sid;
    int t = 0;       ///< seconds since the start
    std::string pf;  ///< platform
    std::string cm;  ///< commit
};
RECORD(UsageEvent, ev, v, acc, sid, t, pf, cm);

namespace {

/// Sends usage events.
constexpr OnUnlessZero ReportsUse{"-zarnfunnel"};

constexpr int kMaxEvents = 80;
constexpr float kRepeatGap = 20.0f;
constexpr std::size_t kRunIdBytes = 5;

std::string_view BattleKind(std::string_view line) {
    constexpr std::string_view kMark = "| loai ";
    const std::size_t at = line.find(kMark);
    // A line ending in "| loai abc" gives "abc". The view points into the line and must not
    // outlive it.
    return at == std::string_view::npos ? "" : Strings::Trim(line.substr(at + kMark.size()));
}

std::string_view RoomMode(std::string_view line) {
    constexpr std::pair<std::string_view, std::string_view> kModes[] = {
        {"@ttt", "thap"}, {"@bf", "trandia"}, {"@thuai", "3v3"}, {"'q", "3v3"}};
    // The first match wins, wherever it stands in the line, so the order of the table decides when
    // a line holds two of the marks.
    for (const auto& [suffix, mode] : kModes) {
        if (Strings::Contains(line, suffix)) {
            return mode;
        }
    }
    return "khac";
}

struct LogEvent {
    std::string_view start;
    std::string_view event;
    std::string_view (*value)(std::string_view line) = nullptr;
};

// OnLog compares these with the beginning of each line and stops at the first match. A changed log
// text silently ends its event, and a row whose start is also the beginning of another's must
// stand after it.
constexpr LogEvent kLogEvents[] = {
    {"[ZARN_RESULT] THANG", "battle_win", BattleKind},
    {"[ZARN_RESULT] THUA", "battle_lose", BattleKind},
    {"[W3D] man che Đang vào trận BAT", "battle_start"},
    {"[MP] gui JOIN", "mp_join", RoomMode},
    {"[ZARN] mo cu diem", "pve_open"},
    {"[DAILY] nhan", "daily_claim"},
    {"[ZARN_KNB] ket qua", "shop_buy"},
    {"[ZARN_TOWER] op", "tower"},
    {"[ZARN_FORGE] op", "forge"},
    {"[MARKET]", "market"},
};

}  // namespace

void ZARN_Funnel::Boot() {
    if (instance_ || !ReportsUse()) {
        return;
    }
    Node::Create("~ZARN_Funnel")->Add<ZARN_Funnel>();
    // Ev does nothing without instance_, which OnCreated sets, so the component has to exist
    // first.
    Ev("start");
}

bool ZARN_Funnel::Prod() {
    return ReportHost::Prod();
}

void ZARN_Funnel::Ev(std::string_view event, std::string_view value) {
    // An event that fails one of these tests is lost, not kept for later.
    if (instance_ && instance_->sent_ < kMaxEvents && Prod()) {
        instance_->Record(event, value);
    }
}

void ZARN_Funnel::OnCreated() {
    instance_ = this;
    GetNode()->KeepAcrossScenes();
    // Five random bytes make ten hex digits, which tie the events of one run together.
    sid_ = ToHex(Digest::SecureRandom(kRunIdBytes));
    born_ = Time::Real();
    listener_.emplace([this, mainThread = std::this_thread::get_id()](const Log::Entry& entry) {
        if (std::this_thread::get_id() == mainThread) {
            OnLog(entry.message);
        }
    });
}

void ZARN_Funnel::Update() {
    if (!homeSent_) {
        NoteHomeReached();
    }
    const float age = Time::Real() - born_;
    if (age > nextAlive_) {
        // Moves on from the planned time, not from now, so late frames do not shift the later
        // ones. After a long pause the overdue events follow one per update.
        nextAlive_ += kAliveGap;
        Ev("alive", fmt::format("{}m", RoundToInt(age / 60)));
    }
}

void ZARN_Funnel::NoteHomeReached() {
    const Handle<Player> session = Player::instanse;
    // Tried again at each update until the home view is showing and the player's buildings have
    // arrived.
    if (!Stage::IsShowing(Stage::View::Home) || !session || session->data.buildings.empty()) {
        return;
    }
    int townHallLevel = 0;
    for (const Data::Building& building : session->data.buildings) {
        if (building.id == Data::BuildingID::townhall) {
            townHallLevel = building.level;
        }
    }
    // Set before the call, so this is attempted once even if Ev turns the event away.
    homeSent_ = true;
    // A town hall of level 5 among 32 buildings gives "th5_b32"; without a town hall the level
    // stays 0.
    Ev("home", fmt::format("th{}_b{}", townHallLevel, session->data.buildings.size()));
}

void ZARN_Funnel::OnLog(std::string_view line) {
    for (const LogEvent& row : kLogEvents) {
        if (line.starts_with(row.start)) {
            Ev(row.event, row.value != nullptr ? row.value(line) : "");
            return;
        }
    }
}

void ZARN_Funnel::Record(std::string_view event, std::string_view value) {
    // Each way of failing to sign in counts by itself.
    const std::string key = fmt::format("{}{}", event, event == "auth_fail" ? value : "");
    const float now = Time::Real();
    const auto last = last_.find(key);
    // Sent at 100 s, the same key is dropped at 115 and passes at 121. A dropped repeat leaves
    // last_ alone, so the gap runs from the last event that went out.
    if (event != "alive" && last != last_.end() && now - last->second < kRepeatGap) {
        return;
    }
    last_[key] = now;
    // Counts the event before it is sent, so a failed transfer also uses up part of the limit.
    ++sent_;

    const UsageEvent report{.ev = std::string(event),
                            .v = Strings::Replace(Unicode::Repair(value), "\"", "'"),
                            .acc = ReportHost::AccountId(),
                            .sid = sid_,
                            .t = RoundToInt(now - born_),
                            .pf = std::string(Platform().KindName()),
                            .cm = ZarnVersion::Commit()};
    Run(ReportHost::Send("f", Data::ToJson(report)));
}

}  // namespace Orvessa::Keepwright
