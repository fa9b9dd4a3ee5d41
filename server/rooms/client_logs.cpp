#include "server/rooms/client_logs.hpp"

#include <fstream>

#include "core/log.hpp"
#include "server/rooms/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kMegabyte = 1024 * 1024;

struct OpenLog {
    std::ofstream file;
    std::size_t bytes = 0;
    AccountId lastSender = 0;
};

bool Open(std::ofstream& file, const std::filesystem::path& path) {
    file.open(path, std::ios::app);
    std::error_code error;
    using std::filesystem::perms;
    std::filesystem::permissions(path, perms::owner_read | perms::owner_write, error);
    return file.is_open() && !error;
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
        log.bytes = most;
        return;
    }
    if (std::exchange(log.lastSender, request.account) != request.account) {
        log.file << "\n== account " << request.account << '\n';
    }
    log.file << text << std::flush;
    log.bytes += text.size();
}

}  // namespace Orvessa::Keepwright::Server
