/*
 * Runs the server program as a child process and learns its port from the log that it writes.
 * Start spawns the child and polls the log until the port appears, the child ends or the time is
 * up. Stop and Kill both end in EndWith, which waits for the child and sets process_ to 0, the
 * mark for no child.
 */
#include "tests/support/server/server_process.hpp"

#include <csignal>
#include <stdexcept>
#include <thread>

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/clock.hpp"
#include "core/files.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"

namespace Orvessa::Testing {
namespace {

constexpr double kStartSeconds = 60;
constexpr std::string_view kReadyLine = "listening on 127.0.0.1:";

// Takes a port from a finished line only: if "54" of "54321" is written so far, that piece is
// dropped and a later poll finds the whole number.
std::optional<int> PortIn(const std::string& output) {
    std::vector<std::string> lines = Strings::Split(output, '\n');
    lines.pop_back();  // not yet whole
    for (const std::string& line : lines) {
        if (line.starts_with(kReadyLine)) {
            return Parse::Int(line.substr(kReadyLine.size()));
        }
    }
    return std::nullopt;
}

}  // namespace

ServerProcess::ServerProcess(std::vector<std::string> options, Merchants merchants)
    : options_(std::move(options)) {
    if (merchants == Merchants::Quiet) {
        options_.insert(options_.end(), {"--seed", "quiet"});
    }
    Start();
}

ServerProcess::~ServerProcess() {
    Kill();
}

std::string ServerProcess::Address() const {
    return "127.0.0.1:" + std::to_string(port_);
}

std::string ServerProcess::Output() const {
    return Files::ReadText(folder_ / "server.log").value_or("");
}

int ServerProcess::Stop() {
    // A frozen process would not act on SIGTERM, and the wait for its end would not return.
    SetFrozen(false);
    return EndWith(SIGTERM);
}

void ServerProcess::Kill() {
    EndWith(SIGKILL);
}

void ServerProcess::SetFrozen(bool frozen) {
    // With 0, kill would signal the test's own process group.
    if (process_ > 0) {
        kill(process_, frozen ? SIGSTOP : SIGCONT);
    }
}

void ServerProcess::Start() {
    Kill();
    Spawn();
    const double limit = Clock::MachineSeconds() + kStartSeconds;
    while (process_ > 0 && Clock::MachineSeconds() < limit) {
        if (const auto port = PortIn(Output())) {
            // Kept for the next Spawn, so that a restart asks for the same port.
            port_ = *port;
            return;
        }
        // Without blocking, this notices a child that ended early. It is then reaped, so its id
        // must not be signalled again.
        if (waitpid(process_, nullptr, WNOHANG) == process_) {
            process_ = 0;
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    Kill();
    throw std::runtime_error("the server did not start: " + Output());
}

void ServerProcess::Spawn() {
    std::vector<std::string> words = {KEEPWRIGHT_SERVER_PROGRAM, "--port", std::to_string(port_),
                                      "--db", DatabaseFile()};
    words.insert(words.end(), options_.begin(), options_.end());
    std::vector<char*> arguments;
    for (std::string& word : words) {
        arguments.push_back(word.data());
    }
    arguments.push_back(nullptr);

    // Empties the old log, or Start could take the port line of the run before for the new one.
    const int log = creat((folder_ / "server.log").c_str(), S_IRUSR | S_IWUSR);
    process_ = fork();
    if (process_ == 0) {
        // Linux sends this when the thread that forked ends, so that thread has to live as long as
        // the server is needed.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        dup2(log, STDOUT_FILENO);
        dup2(log, STDERR_FILENO);
        closefrom(STDERR_FILENO + 1);  // or it would hold the test's sockets open
        execv(arguments.front(), arguments.data());
        // Reached only when execv fails. It skips the exit handlers copied from the test.
        _exit(EXIT_FAILURE);
    }
    close(log);
}

int ServerProcess::EndWith(int signal) {
    if (process_ <= 0) {
        return -1;
    }
    int status = 0;
    kill(process_, signal);
    waitpid(std::exchange(process_, 0), &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

}  // namespace Orvessa::Testing
