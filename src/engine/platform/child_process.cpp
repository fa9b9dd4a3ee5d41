#include "engine/platform/child_process.hpp"

#include <array>
#include <cerrno>
#include <chrono>
#include <csignal>
#include <system_error>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/log.hpp"

extern char** environ;

namespace Orvessa {
namespace {

void Check(int error, const std::string& what) {
    if (error != 0) {
        throw std::system_error(error, std::generic_category(), what);
    }
}

/// Both ends are closed in every other child.
struct Pipe {
    Pipe() { Check(pipe2(ends.data(), O_CLOEXEC) == 0 ? 0 : errno, "pipe"); }
    ~Pipe() {
        for (const int end : ends) {
            if (end >= 0) {
                close(end);
            }
        }
    }
    Pipe(const Pipe&) = delete;
    Pipe& operator=(const Pipe&) = delete;

    int Reader() const { return ends[0]; }
    int Writer() const { return ends[1]; }
    int TakeReader() { return std::exchange(ends[0], -1); }
    int TakeWriter() { return std::exchange(ends[1], -1); }

    std::array<int, 2> ends{-1, -1};
};

/// What is set up in the child before the program starts.
class SpawnPlan {
public:
    SpawnPlan(const Pipe& input, const Pipe& errors) {
        posix_spawn_file_actions_init(&files_);
        posix_spawn_file_actions_adddup2(&files_, input.Reader(), STDIN_FILENO);
        posix_spawn_file_actions_adddup2(&files_, errors.Writer(), STDERR_FILENO);
        // In a group of its own, it outlives a Ctrl-C that ends the game, and can finish its work.
        posix_spawnattr_init(&attributes_);
        posix_spawnattr_setflags(&attributes_, POSIX_SPAWN_SETPGROUP | POSIX_SPAWN_SETSIGDEF);
        sigset_t usual;
        sigemptyset(&usual);
        sigaddset(&usual, SIGPIPE);
        posix_spawnattr_setsigdefault(&attributes_, &usual);
    }
    ~SpawnPlan() {
        posix_spawn_file_actions_destroy(&files_);
        posix_spawnattr_destroy(&attributes_);
    }
    SpawnPlan(const SpawnPlan&) = delete;
    SpawnPlan& operator=(const SpawnPlan&) = delete;

    /// Gives the process's id.
    int Start(const std::string& program, std::vector<std::string> arguments) const {
        arguments.insert(arguments.begin(), program);
        std::vector<char*> words;
        for (std::string& argument : arguments) {
            words.push_back(argument.data());
        }
        words.push_back(nullptr);
        pid_t id = 0;
        Check(posix_spawnp(&id, program.c_str(), &files_, &attributes_, words.data(), environ),
              "cannot start " + program);
        return id;
    }

private:
    posix_spawn_file_actions_t files_{};
    posix_spawnattr_t attributes_{};
};

/// Waits for more to read. Nothing once the last writer is gone.
std::string_view ReadSome(int file, std::span<char> buffer) {
    ssize_t count = 0;
    do {
        count = read(file, buffer.data(), buffer.size());
    } while (count < 0 && errno == EINTR);
    return {buffer.data(), static_cast<std::size_t>(std::max<ssize_t>(count, 0))};
}

/// Calls `hear` for each line that is not empty.
void ReadLines(int file, const ChildProcess::LineListener& hear) {
    std::string line;
    const auto end = [&] {
        if (!line.empty()) {
            hear(std::exchange(line, {}));
        }
    };
    std::array<char, 4096> buffer{};
    for (std::string_view part = ReadSome(file, buffer); !part.empty();
         part = ReadSome(file, buffer)) {
        for (const char letter : part) {
            if (letter == '\n') {
                end();
            } else {
                line.push_back(letter);
            }
        }
    }
    end();
}

}  // namespace

ChildProcess::ChildProcess(const std::string& program, const std::vector<std::string>& arguments,
                           LineListener hearErrorLine) {
    // Writing to a process that has gone is an error like others, and no reason to end the game.
    std::signal(SIGPIPE, SIG_IGN);
    Pipe input;
    Pipe errors;
    id_ = SpawnPlan(input, errors).Start(program, arguments);
    input_ = input.TakeWriter();
    std::promise<int> exit;
    exit_ = exit.get_future().share();
    listener_ = std::jthread(
        [this, file = errors.TakeReader(), hear = std::move(hearErrorLine),
         exit = std::move(exit)]() mutable { HearUntilExit(file, hear, std::move(exit)); });
}

ChildProcess::~ChildProcess() {
    if (!WaitForExit(0)) {
        Kill();
    }
    listener_.join();
    CloseInput();
    // Only now may its id go to another process.
    waitpid(id_, nullptr, 0);
}

void ChildProcess::HearUntilExit(int errors, const LineListener& hear,
                                 std::promise<int> exit) const {
    Guarded([&] { ReadLines(errors, hear); });
    close(errors);
    constexpr int kSignalBase = 128;
    siginfo_t end{};
    while (waitid(P_PID, static_cast<id_t>(id_), &end, WEXITED | WNOWAIT) != 0 && errno == EINTR) {
    }
    exit.set_value(end.si_code == CLD_EXITED ? end.si_status : kSignalBase + end.si_status);
}

void ChildProcess::Write(std::span<const std::byte> bytes) {
    while (!bytes.empty()) {
        const ssize_t count = write(input_, bytes.data(), bytes.size());
        if (count >= 0) {
            bytes = bytes.subspan(static_cast<std::size_t>(count));
        } else if (errno != EINTR) {
            Check(errno, "write");
        }
    }
}

void ChildProcess::CloseInput() {
    if (input_ >= 0) {
        close(std::exchange(input_, -1));
    }
}

void ChildProcess::Kill() {
    // With whatever it has started, or a listener would wait for that.
    kill(-id_, SIGKILL);
}

std::optional<int> ChildProcess::WaitForExit(double seconds) {
    if (exit_.wait_for(std::chrono::duration<double>(seconds)) != std::future_status::ready) {
        return std::nullopt;
    }
    return exit_.get();
}

}  // namespace Orvessa
