#include "server/frame/realm.hpp"

#include <algorithm>
#include <stdexcept>

#include <fmt/format.h>

#include "core/clock.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr Sql kFirstStep = R"(
    CREATE TABLE IF NOT EXISTS clock (
        id INTEGER PRIMARY KEY CHECK (id = 1),
        reading INTEGER NOT NULL,
        ahead INTEGER NOT NULL  -- of the machine's calendar, in ticks
    );
)";
constexpr Sql kWithLag = "ALTER TABLE clock ADD COLUMN lag INTEGER NOT NULL DEFAULT 0";

/// The calendar as it would stand had the clock's rate always been 1.
DateTime MachineCalendar() {
    return Clock::UtcNow().AddSeconds(Clock::MachineSeconds() - Clock::Seconds());
}

}  // namespace

void ServerClock::AddSchema(Schema& schema) {
    schema.Add("clock", {kFirstStep, kWithLag});
}

void ServerClock::Resume() {
    DateTime start = MachineCalendar();
    if (const auto stored = db_.FirstRow("SELECT * FROM clock")) {
        start = start + TimeSpan{stored->Long("ahead")};
        const TimeSpan missing = stored->Time("reading") - start;
        if (missing.ticks > 0) {
            machineLag_ = {std::max(missing.ticks, stored->Long("lag"))};
        }
    }
    offset_ = start + machineLag_ - Clock::UtcNow();
    now_ = Clock::UtcNow() + offset_;
}

void ServerClock::Tick() {
    now_ = Clock::UtcNow() + offset_;
    const TimeSpan ahead = now_ - machineLag_ - MachineCalendar();
    db_.Run("REPLACE INTO clock VALUES (1, ?, ?, ?)", now_, ahead.ticks, machineLag_.ticks);
}

void ServerClock::Skip(double seconds) {
    offset_ = offset_ + TimeSpan::FromSeconds(seconds);
    Tick();
}

void Jobs::Every(double seconds, std::function<void(Realm&)> work) {
    jobs_.push_back({.gap = seconds, .work = std::move(work)});
}

void Jobs::RunDue(Realm& realm) {
    const double now = Clock::Seconds();
    for (Job& job : jobs_) {
        if (now >= job.dueAt) {
            job.dueAt = now + job.gap;
            Guarded([&] { realm.Transact([&] { job.work(realm); }); });
        }
    }
}

void Seeds::AddSchema(Schema& schema) {
    schema.Add("seeds", {"CREATE TABLE IF NOT EXISTS planted_seeds (name TEXT PRIMARY KEY)"});
}

void Seeds::Add(const std::string& name, std::function<void(Realm&)> plant, Of whom) {
    if (!seeds_.emplace(name, Seed{std::move(plant), whom}).second) {
        throw std::logic_error(fmt::format("two seeds are named '{}'", name));
    }
}

void Seeds::Plant(const std::string& name) {
    if (const std::size_t colon = name.find(':'); colon != std::string::npos) {
        const std::string before = std::exchange(player_, name.substr(0, colon));
        Plant(name.substr(colon + 1));
        player_ = before;
        return;
    }
    if (!seeds_.contains(name)) {
        std::string known;
        for (const auto& entry : seeds_) {
            known += " " + entry.first;
        }
        throw std::runtime_error(fmt::format("no seed is named '{}'; there are:{}", name, known));
    }
    if (realm_.db.Run("INSERT OR IGNORE INTO planted_seeds VALUES (?)", KeyOf(name)) > 0) {
        seeds_.at(name).plant(realm_);
    }
}

bool Seeds::IsPlanted(const std::string& name) const {
    return realm_.db.FirstRow("SELECT 1 FROM planted_seeds WHERE name = ?", name).has_value();
}

std::string Seeds::KeyOf(const std::string& name) const {
    const bool isAnothers = player_ != "player" && seeds_.at(name).whom == Of::Player;
    return isAnothers ? player_ + ":" + name : name;
}

}  // namespace Orvessa::Keepwright::Server
