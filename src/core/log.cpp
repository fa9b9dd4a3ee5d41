/*
 * Takes every message down one path: `EmitWithinQuota` locks and counts it, `Emit` adds a stack if
 * the level wants one, `Print` writes it out and the listeners hear it last. All shared state
 * lives in one `Sinks`, touched only under its mutex. `Write` prints a cleaned copy but gives
 * listeners the message as it came.
 */
#include "core/log.hpp"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <memory>
#include <mutex>
#include <optional>
#include <utility>
#include <vector>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include "core/clock.hpp"
#include "core/log_limit.hpp"
#include "core/unicode.hpp"

namespace Orvessa::Log {
namespace {

// Indexed by `Level`, so the order must be that of the enum.
constexpr std::array<std::string_view, 5> kPrefixes = {
    "", "WARNING: ", "ERROR: ", "ASSERT: ", "EXCEPTION: "};

/// The lines of information and warnings that are left in this minute.
class MinuteQuota {
public:
    explicit MinuteQuota(int lines) : lines_(lines), left_(lines) {}

    /// Begins a new minute when it is time. Gives how many lines the last one has left out.
    int Renew() {
        // A minute begins with the first message after the last one ended, so the count of lines
        // left out waits until something is logged.
        if (Clock::Seconds() < end_) {
            return 0;
        }
        end_ = Clock::Seconds() + 60.0;
        left_ = lines_;
        return std::exchange(leftOut_, 0);
    }
    bool Take() {
        leftOut_ += left_ > 0 ? 0 : 1;
        // The first test keeps `left_` from falling below zero. With a quota of 2, the third call
        // fails and counts one line as left out.
        return left_ > 0 && left_-- > 0;
    }

private:
    int lines_;
    int left_;
    int leftOut_ = 0;
    double end_ = Clock::Seconds() + 60.0;
};

struct Sinks {
    // Recursive because a listener that logs comes back here on the same thread with the lock
    // held.
    std::recursive_mutex mutex;
    std::ofstream file;
    std::vector<const Listener*> listeners;
    std::array<bool, kPrefixes.size()> withStack{};
    std::optional<MinuteQuota> quota;
    bool inListener = false;
};

/// Never destroyed, so that the destructors of other statics can still log.
Sinks& TheSinks() {
    static Sinks& sinks = *new Sinks;
    return sinks;
}

void Print(Sinks& sinks, const Entry& entry, std::string_view printable) {
    const std::string line =
        fmt::format("{}{}\n{}", kPrefixes[static_cast<int>(entry.level)], printable, entry.stack);
    std::fwrite(line.data(), 1, line.size(), stdout);
    // Flushed at each entry, so that a crash does not take the last lines with it.
    std::fflush(stdout);
    if (sinks.file.is_open()) {
        sinks.file << line << std::flush;
    }
}

void TellListeners(Sinks& sinks, const Entry& entry) {
    // A message from within a listener has been printed by now and stops here, or it could call
    // the listeners without end.
    if (sinks.inListener) {
        return;
    }
    sinks.inListener = true;
    // By index, since a listener may make another one while it hears, and the growing vector would
    // invalidate iterators.
    for (std::size_t i = 0; i < sinks.listeners.size(); ++i) {
        // An exception is logged while `inListener` is still set, so it is printed but not heard,
        // and the other listeners still get their turn.
        Guarded([&] { sinks.listeners[i]->Hear(entry); });
    }
    sinks.inListener = false;
}

void Emit(Sinks& sinks, Level level, std::string_view message, std::string_view printable) {
    const std::string stack = sinks.withStack[static_cast<int>(level)] ? StackTrace() : "";
    const Entry entry{.level = level, .message = message, .stack = stack};
    Print(sinks, entry, printable);
    TellListeners(sinks, entry);
}

void EmitWithinQuota(Level level, std::string_view message, std::string_view printable) {
    Sinks& sinks = TheSinks();
    const std::scoped_lock lock(sinks.mutex);
    // Comes before `Take`, so that the new minute's lines are there for this message. The notice
    // goes straight to `Emit` and uses none of them.
    if (const int leftOut = sinks.quota ? sinks.quota->Renew() : 0; leftOut > 0) {
        const std::string gap = fmt::format("{} lines were left out", leftOut);
        Emit(sinks, Level::Warning, gap, gap);
    }
    // Errors and worse pass before `Take` is reached, so they neither wait for room nor use it up.
    if (!sinks.quota || level > Level::Warning || sinks.quota->Take()) {
        Emit(sinks, level, message, printable);
    }
}

/// Where the program or library that holds an address was loaded.
const void* ImageOf(const void* address) {
    Dl_info image{};
    dladdr(address, &image);
    return image.dli_fbase;
}

}  // namespace

void Write(Level level, std::string_view message) {
    EmitWithinQuota(level, message, Printable(message));
}

void Report(std::string_view first, std::string_view indent, std::span<const std::string> further) {
    // Each piece is cleaned on its own and the line feeds are added afterwards, since cleaning the
    // finished report would take them out too.
    std::string report = Printable(first);
    for (const std::string& line : further) {
        report += fmt::format("\n{}{}", indent, Printable(line));
    }
    EmitWithinQuota(Level::Info, report, report);
}

void CurrentException() {
    try {
        // Throws the current exception again to learn its type. With none being handled this ends
        // the process.
        throw;
    } catch (const std::exception& error) {
        Write(Level::Exception, TypeName(typeid(error)) + ": " + error.what());
    } catch (...) {
        Write(Level::Exception, "unknown exception");
    }
}

std::string StackTrace() {
    std::array<void*, 24> frames{};
    const int count = backtrace(frames.data(), static_cast<int>(frames.size()));
    const std::unique_ptr<char*, decltype(&std::free)> names(
        backtrace_symbols(frames.data(), count), &std::free);
    std::string trace;
    // Starts at 1 to leave out this function's own frame. `names` is null when memory ran out,
    // which gives an empty trace.
    for (int i = 1; names && i < count; ++i) {
        // `kPrefixes` stands for the image that this code is in; frames from any other are
        // skipped.
        if (ImageOf(frames[i]) == ImageOf(&kPrefixes)) {
            trace += fmt::format("  at {}\n", names.get()[i]);
        }
    }
    return trace;
}

void SetStackTraces(Level level, bool on) {
    const std::scoped_lock lock(TheSinks().mutex);
    TheSinks().withStack[static_cast<int>(level)] = on;
}

bool OpenFile(const std::filesystem::path& path) {
    const std::scoped_lock lock(TheSinks().mutex);
    TheSinks().file = std::ofstream(path);
    return TheSinks().file.is_open();
}

std::string Printable(std::string_view text) {
    std::u32string characters = Unicode::Decode(text);
    std::ranges::replace_if(characters, Unicode::IsControl, U' ');
    return Unicode::Encode(characters);
}

void LimitLines(int aMinute) {
    const std::scoped_lock lock(TheSinks().mutex);
    // Replaces a running quota, along with its count of lines left out.
    TheSinks().quota.emplace(aMinute);
}

Listener::Listener(std::function<void(const Entry&)> hear) : hear_(std::move(hear)) {
    const std::scoped_lock lock(TheSinks().mutex);
    TheSinks().listeners.push_back(this);
}

Listener::~Listener() {
    // Waits for an entry that another thread is handing out, so that thread cannot call a listener
    // that is gone.
    const std::scoped_lock lock(TheSinks().mutex);
    std::erase(TheSinks().listeners, this);
}

}  // namespace Orvessa::Log

namespace Orvessa {

std::string TypeName(const std::type_info& type) {
    const std::unique_ptr<char, decltype(&std::free)> readable(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
    const std::string name = readable ? readable.get() : type.name();
    // Looks only before the first `<`, so that the arguments' namespaces do not count:
    // "a::Box<b::Item>" gives "Box<b::Item>".
    const std::size_t scope = name.rfind("::", name.find('<'));
    return scope == std::string::npos ? name : name.substr(scope + 2);
}

}  // namespace Orvessa
