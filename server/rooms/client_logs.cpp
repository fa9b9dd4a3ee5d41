/*
 * Appends the log text of all clients to one file, up to a limit for each run. KeepClientLog
 * checks the limit, opens the file at the first message, and has Signed put the sender's number
 * before each line. The OpenLog in the realm's state remembers between messages how much is
 * written and whose line is still open.
 */
#include "server/rooms/client_logs.hpp"

#include <algorithm>
#include <fstream>

#include "core/log.hpp"
#include "core/log_limit.hpp"
#include "server/rooms/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kMegabyte = 1024 * 1024;

struct OpenLog {
    std::ofstream file;
    // Written so far, with the numbers that Signed adds.
    std::size_t bytes = 0;
    AccountId unfinished = 0;  ///< whose line is not complete; a message may end anywhere
};

/// Begins anew with each server, or it would grow for ever.
bool Open(std::ofstream& file, const std::filesystem::path& path) {
    file.open(path, std::ios::trunc);
    std::error_code error;
    using std::filesystem::perms;
    std::filesystem::permissions(path, perms::owner_read | perms::owner_write, error);
    return file.is_open() && !error;
}

/// The sender's number stands before each line, so that nobody writes in another's name.
std::string Signed(OpenLog& log, AccountId sender, std::string_view text) {
    // Ends the open line of another sender first. If 7 sends "a\nb", the file gets "7 a\n7 b" and
    // 7 stays unfinished; if 9 then sends "c\n", it gets "\n9 c\n" and nobody is unfinished.
    std::string lines = log.unfinished == 0 || log.unfinished == sender ? "" : "\n";
    bool isNewLine = log.unfinished != sender;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        lines += isNewLine ? fmt::format("{} ", sender) : "";
        lines += Log::Printable(text.substr(0, end));
        isNewLine = end < text.size();
        lines += isNewLine ? "\n" : "";
        text.remove_prefix(isNewLine ? end + 1 : end);
    }
    log.unfinished = isNewLine ? 0 : sender;
    return lines;
}

}  // namespace

std::filesystem::path RoomLogOf(const std::filesystem::path& database) {
    return database.string() + ".rooms.log";
}

void KeepClientLog(Request& request) {
    const std::string text = request.packet.ReadString();
    OpenLog& log = request.realm.State<OpenLog>();
    const std::size_t most = RoomRulesOf(request.realm).mostLogMegabytes * kMegabyte;
    if (log.bytes + text.size() > most) {
        return;
    }
    const std::filesystem::path path = RoomLogOf(request.realm.options.database);
    if (!log.file.is_open() && !Open(log.file, path)) {
        Log::Warning("cannot write {}", path.string());
        // Uses up the limit, so that later messages are dropped above, without a new attempt or
        // warning.
        log.bytes = most;
        return;
    }
    const std::string lines = Signed(log, request.account, text);
    log.file << lines << std::flush;
    log.bytes += lines.size();
}

}  // namespace Orvessa::Keepwright::Server
