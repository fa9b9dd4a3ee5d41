#pragma once

#include <exception>
#include <filesystem>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>

#include <fmt/format.h>

/// The process's log: standard output, an optional file, and listeners. Safe on any thread.
namespace Orvessa::Log {

enum class Level { Info, Warning, Error, Assert, Exception };

struct Entry {
    Level level = Level::Info;
    std::string_view message;
    std::string_view stack;  ///< empty unless stacks are switched on for the level
};

void Write(Level level, std::string_view message);

/// `Log::Info("[NET] port {}", port)`. For a text made elsewhere: `Log::Info("{}", text)`.
/// A bool prints as "true": pass `Format::Bool(value)` for the "True" that logs use.
template <class... Args>
void Info(fmt::format_string<Args...> pattern, Args&&... args) {
    Write(Level::Info, fmt::vformat(pattern, fmt::make_format_args(args...)));
}

template <class... Args>
void Warning(fmt::format_string<Args...> pattern, Args&&... args) {
    Write(Level::Warning, fmt::vformat(pattern, fmt::make_format_args(args...)));
}

template <class... Args>
void Error(fmt::format_string<Args...> pattern, Args&&... args) {
    Write(Level::Error, fmt::vformat(pattern, fmt::make_format_args(args...)));
}

/// One message whose further lines stand below its first, each behind `indent`. A line feed within
/// one of them begins no line, so that no text can pass for a message of its own.
void Report(std::string_view first, std::string_view indent, std::span<const std::string> further);

/// Logs the exception that is being handled. Call it inside a catch block.
void CurrentException();

/// The calling thread's stack, a frame a line, without the frames of libraries.
std::string StackTrace();

/// Whether entries of a level carry their stack. Off at start.
void SetStackTraces(Level level, bool on);

/// Copies every later entry to a file, which starts empty. False when it cannot be opened.
bool OpenFile(const std::filesystem::path& path);

/// Hears every entry, on the thread that wrote it, for as long as it lives.
/// What a listener logs itself is written but not heard.
class Listener {
public:
    explicit Listener(std::function<void(const Entry&)> hear);
    ~Listener();
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

    void Hear(const Entry& entry) const { hear_(entry); }

private:
    std::function<void(const Entry&)> hear_;
};

}  // namespace Orvessa::Log

namespace Orvessa {

/// Runs a call as a boundary: an exception is logged and ends only that call. False if it threw.
template <class Call>
bool Guarded(Call&& call) {
    try {
        call();
        return true;
    } catch (...) {
        Log::CurrentException();
        return false;
    }
}

/// Lets a diagnostic line be written only its first few times.
class LogQuota {
public:
    explicit constexpr LogQuota(int lines) : left_(lines) {}

    bool HasRoom() const { return left_ > 0; }
    bool Take() { return HasRoom() && left_-- > 0; }

private:
    int left_;
};

/// A class's name without its namespaces, for logs.
std::string TypeName(const std::type_info& type);

}  // namespace Orvessa
