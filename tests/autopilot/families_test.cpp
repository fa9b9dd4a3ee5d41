// Every phase has a row that judges it, in the file of its family.
#include "autopilot/scenarios/families.hpp"

#include <map>
#include <regex>
#include <set>

#include <gtest/gtest.h>

#include "autopilot/scenarios/account.hpp"
#include "core/files.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa::Keepwright {
namespace {

using Phases = std::set<std::string>;

/// What the runner's rows of a family ask the client for: their own names, unless they say
/// otherwise.
Phases AskedFor(const std::filesystem::path& table) {
    // The first form takes a row's header and, before the next header, its phase line; the second
    // takes a header alone. So [a] with phase = "b" gives b, [c] without one gives c, and an empty
    // phase gives an empty name, dropped below. Both forms start with a line end, hence the one
    // put before the text.
    static const std::regex kRow(R"(\n\[(\w+)\](?:\n(?!\[).*)*?\nphase = "(\w*)\"|\n\[(\w+)\])");
    const std::string text = "\n" + Files::ReadText(table).value();
    Phases phases;
    for (std::sregex_iterator row(text.begin(), text.end(), kRow), end; row != end; ++row) {
        phases.insert((*row)[1].matched ? (*row)[2] : (*row)[3]);
    }
    phases.erase("");  // a run without a phase
    return phases;
}

std::map<std::string, Phases> RunnersTables() {
    std::map<std::string, Phases> tables;
    const auto folder = Testing::BuildFolder() / "../../tests/phases";
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() == ".toml") {
            tables[file.path().stem()] = AskedFor(file.path());
        }
    }
    return tables;
}

// Checks both ways: each judged phase needs a routine, and each row at least one judged phase,
// since a row may name several by a prefix.
void ExpectToMatch(std::string_view family, const auto& rows, const Phases& judged) {
    for (const std::string& phase : judged) {
        EXPECT_TRUE(FindRow(rows, phase)) << family << " has no routine for " << phase;
    }
    for (const auto& row : rows) {
        const auto names = [&](const std::string& phase) { return Names(row.names, phase); };
        EXPECT_TRUE(std::ranges::any_of(judged, names))
            << family << " does not judge " << row.names;
    }
}

TEST(Families, EveryRoutineHasARunnersRowAndEveryRowARoutine) {
    // Each family takes its table out of the map, so what remains at the end has no family.
    // Looking up a table that is missing adds an empty one, and then each row of that family
    // fails.
    std::map<std::string, Phases> tables = RunnersTables();
    ExpectToMatch("account", kAccountPhases, tables["account"]);
    tables.erase("account");
    for (const Family& family : Families()) {
        ExpectToMatch(family.name, family.phases, tables[std::string(family.name)]);
        tables.erase(std::string(family.name));
    }
    for (const auto& [name, phases] : tables) {
        ADD_FAILURE() << "no family is named " << name;
    }
}

TEST(Families, APhaseIsNamedByWholeNameOrPrefixAndInOneFamily) {
    for (const Family& family : Families()) {
        for (const PhaseRow& row : family.phases) {
            for (const Family& other : Families()) {
                // A family is not compared with itself, where its rows would be found.
                const bool taken = other.name != family.name && FindRow(other.phases, row.names);
                EXPECT_FALSE(taken)
                    << row.names << " is in " << family.name << " and " << other.name;
            }
        }
    }
    // A star stands for any ending, while a name without one must match in full.
    EXPECT_TRUE(Names("sp_* hr_shot", "sp_all"));
    EXPECT_TRUE(Names("sp_* hr_shot", "hr_shot"));
    EXPECT_FALSE(Names("sp_* hr_shot", "hr_shot2"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
