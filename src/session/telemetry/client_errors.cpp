/*
 * Turns errors in the log into JSON reports for the web host. OnLog can run on any thread: it
 * drops repeats, shortens the text and queues it, while Update takes out at most one entry per gap
 * and sends it. The mutex guards the queue, the seen keys and both counters, which the two sides
 * share. The production check comes at sending, so elsewhere the queue is emptied without a
 * report.
 */
#include "session/telemetry/client_errors.hpp"

#include <cstdlib>
#include <filesystem>

#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/json.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "session/telemetry/report_host.hpp"
#include "session/version.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {

struct ErrorReport {
    std::string k;   ///< kind
    std::string m;   ///< message
    std::string st;  ///< stack
    std::string pf;  ///< platform
    std::string dev;
    std::string os;
    int ram = 0;
    std::string gpu;
    std::string ver;
    std::string cm;        ///< commit
    std::string res;       ///< content version
    std::string w;         ///< where the player is
    int t = 0;             ///< seconds since the start
    std::int64_t mem = 0;  ///< mebibytes
    std::int64_t acc = 0;
    int n = 0;  ///< counts the run's reports from 1
    int drop = 0;
};
RECORD(ErrorReport, k, m, st, pf, dev, os, ram, gpu, ver, cm, res, w, t, mem, acc, n, drop);

namespace {

/// Sends no error reports.
constexpr OnWhenOne KeepsErrors{"-zarnnoerr"};

// Shorter than the message limit: messages that differ only after this point, with the same first
// stack line, count as one error.
constexpr int kKeyLength = 120;
constexpr int kMessageLength = 300;
constexpr int kStackLength = 700;
constexpr float kSendGap = 2.0f;
constexpr std::int64_t kMebibyte = 1024 * 1024;

/// Folders bear the player's name: his home, and the disks that are mounted for him.
std::string WithoutLogin(std::string_view text) {
    const char* home = std::getenv("HOME");
    // The added empty part makes sure of a closing slash, so a home of "/home/player" gives
    // "player" with or without one. An unset HOME gives an empty name, and the text is then left
    // as it is.
    const std::string login =
        (std::filesystem::path(home != nullptr ? home : "") / "").parent_path().filename();
    // The slashes on both sides limit this to whole folder names: "/home/player/a" becomes
    // "/home/~/a", while "players" stays.
    return login.empty() ? std::string(text) : Strings::Replace(text, "/" + login + "/", "/~/");
}

std::string Cut(std::string_view text, int length) {
    // The name is replaced before the cut; the other way round, a cut inside the folder name would
    // leave a part that no longer matches.
    const std::string line = Strings::Replace(WithoutLogin(text), "\r", "");
    return Unicode::Repair(Unicode::Truncate(line, length));
}

std::uint32_t KeyOf(const Log::Entry& entry) {
    const std::hash<std::string_view> hash;
    // Only the first stack line counts. A stack without a line break is used whole, because substr
    // accepts npos as a length.
    return static_cast<std::uint32_t>(hash(Unicode::Truncate(entry.message, kKeyLength)) ^
                                      hash(entry.stack.substr(0, entry.stack.find('\n'))));
}

const char* KindName(Log::Level level) {
    switch (level) {
        case Log::Level::Assert:
            return "Assert";
        case Log::Level::Exception:
            return "Exception";
        default:
            return "Error";
    }
}

// Read when the report is sent, not when the error occurred, so a queued error bears the place the
// player has reached since.
std::string WhereThePlayerIs() {
    return Scenes::ActiveName() + (Stage::IsShowing(Stage::View::Battle) ? " TRAN" : "") +
           (Stage::room.inWorld ? " MP" : "");
}

}  // namespace

void ZARN_ClientErrors::Boot() {
    if (!KeepsErrors()) {
        Node::Create("~ZARN_ClientErrors")->Add<ZARN_ClientErrors>();
    }
}

bool ZARN_ClientErrors::Prod() {
    return ReportHost::Prod();
}

void ZARN_ClientErrors::OnCreated() {
    GetNode()->KeepAcrossScenes();
    born_ = Time::Real();
    // Set up last, because entries can arrive from other threads from here on.
    listener_.emplace([this](const Log::Entry& entry) { OnLog(entry); });
}

void ZARN_ClientErrors::OnLog(const Log::Entry& entry) {
    if (entry.level < Log::Level::Error) {
        return;
    }
    const std::scoped_lock lock(gate_);
    // The key is stored before the limit is checked, so an error beyond the limit adds to dropped_
    // only once.
    if (!seen_.insert(KeyOf(entry)).second) {
        return;
    }
    // Waiting entries count as well: 20 sent and 5 queued reach 25, and the next distinct error is
    // dropped.
    if (sent_ + Count(pending_) >= MAX_PER_SESSION) {
        ++dropped_;
        return;
    }
    pending_.push_back({.kind = KindName(entry.level),
                        .message = Cut(entry.message, kMessageLength),
                        .stack = Cut(entry.stack, kStackLength)});
}

void ZARN_ClientErrors::Update() {
    if (Time::Unscaled() < nextSend_) {
        return;
    }
    if (std::optional<Entry> entry = TakeOldest()) {
        nextSend_ = Time::Unscaled() + kSendGap;
        // Outside production the entry has already left the queue and is discarded; sent_ does not
        // grow.
        if (Prod()) {
            Send(std::move(*entry));
        }
    }
}

// Holds the lock only while moving the entry out, so loggers on other threads do not wait for a
// report to be put together.
std::optional<ZARN_ClientErrors::Entry> ZARN_ClientErrors::TakeOldest() {
    const std::scoped_lock lock(gate_);
    if (pending_.empty()) {
        return std::nullopt;
    }
    Entry oldest = std::move(pending_.front());
    pending_.pop_front();
    return oldest;
}

void ZARN_ClientErrors::Send(Entry entry) {
    const PlatformFacts& platform = Platform();
    ErrorReport report{.k = std::move(entry.kind),
                       .m = std::move(entry.message),
                       .st = std::move(entry.stack),
                       .pf = std::string(platform.KindName()),
                       .dev = platform.deviceModel,
                       .os = platform.operatingSystem,
                       .ram = platform.memoryMb,
                       .gpu = platform.graphicsDevice,
                       .ver = std::string(Application::Version()),
                       .cm = ZarnVersion::Commit(),
                       .res = ZARN_Res::ActiveVersion(),
                       .w = WhereThePlayerIs(),
                       .t = RoundToInt(Time::Real() - born_),
                       .mem = AllocatedBytes() / kMebibyte,
                       .acc = ReportHost::AccountId()};
    {
        // Both counters are read under one lock and so belong together. Encoding and sending stay
        // outside it, because a line logged there would enter OnLog, which takes this same
        // non-recursive mutex.
        const std::scoped_lock lock(gate_);
        report.n = ++sent_;
        report.drop = dropped_;
    }
    Run(ReportHost::Send("e", Data::ToJson(report)));
}

}  // namespace Orvessa::Keepwright
