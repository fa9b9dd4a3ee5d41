// The real keepwright-server as a child process.
#pragma once

#include <string>
#include <vector>

#include <sys/types.h>

#include "tests/support/core/folders.hpp"

namespace Orvessa::Testing {

/// On a free port, with a temporary database. It never outlives the test.
class ServerProcess {
public:
    /// Returns when the server listens; throws with its output when it does not.
    /// `options` are such as `{"--seed", "player", "--clock-rate", "10"}`.
    /// Unless asked for, the computer players of the market do nothing.
    enum class Merchants { Quiet, Lively };
    explicit ServerProcess(std::vector<std::string> options = {},
                           Merchants merchants = Merchants::Quiet);
    ~ServerProcess();

    int Port() const { return port_; }
    /// "127.0.0.1:PORT".
    std::string Address() const;
    std::filesystem::path DatabaseFile() const { return folder_ / "server.db"; }
    /// What the latest run has printed.
    std::string Output() const;

    /// SIGTERM. Gives the exit code, or -1 when the server did not exit by itself.
    int Stop();
    /// SIGKILL.
    void Kill();
    /// After `Stop` or `Kill`: again, on the same port and database.
    void Start();
    /// Frozen, it keeps its connections and answers nothing.
    void SetFrozen(bool frozen);

private:
    void Spawn();
    int EndWith(int signal);

    TemporaryFolder folder_;
    std::vector<std::string> options_;
    int port_ = 0;
    pid_t process_ = 0;
};

}  // namespace Orvessa::Testing
