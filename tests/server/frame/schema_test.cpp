/*
 * Runs lists of SQL steps against a database file in a temporary folder and checks what they leave
 * in it. Each call of Update opens the file anew, hands over the complete list under one name and
 * closes it again, so the file is all that remembers earlier steps. A later list therefore repeats
 * the old steps unchanged and adds its new ones at the end.
 */
#include "server/frame/schema.hpp"

#include <gtest/gtest.h>

#include "tests/support/core/folders.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr Sql kWells = R"(
    CREATE TABLE villages (id INTEGER PRIMARY KEY);
    CREATE TABLE wells (village INTEGER REFERENCES villages ON DELETE CASCADE, record TEXT))";
constexpr Sql kDeeper = "ALTER TABLE wells ADD COLUMN depth INTEGER NOT NULL DEFAULT 7";
// The new key is set from the old one before that is removed: {"ful":3} becomes {"ful":3,"full":3}
// and then {"full":3}.
constexpr Sql kRenamedField = R"(
    UPDATE wells SET record = json_remove(json_set(record, '$.full', record ->> '$.ful'), '$.ful'))";
/// Dropping a table deletes its rows, and with them whatever refers to them.
constexpr Sql kRebuilt = R"(
    CREATE TABLE new_villages (id INTEGER PRIMARY KEY, name TEXT);
    INSERT INTO new_villages SELECT id, 'Kim' FROM villages;
    DROP TABLE villages;
    ALTER TABLE new_villages RENAME TO villages;)";
// No step creates this table, so the statement throws whenever it is run.
constexpr Sql kWrong = "ALTER TABLE lakes ADD COLUMN depth";

void Update(const std::filesystem::path& file, std::initializer_list<Sql> steps) {
    Database db(file);
    Schema schema(db);
    db.Update([&] {
        schema.Add("wells", steps);
        schema.Check();
    });
}

TEST(Schema, AnOldDatabaseHasOnlyTheStepsThatItLacksAndKeepsItsRows) {
    const Testing::TemporaryFolder folder;
    const std::filesystem::path file = folder / "wells.db";
    Update(file, {kWells});
    {
        Database db(file);
        db.Run("INSERT INTO villages VALUES (1)");
        db.Run(R"(INSERT INTO wells VALUES (1, '{"ful":3}'))");
    }
    // kDeeper comes before the step that fails. The next call lists it again, which works only if
    // its column and the note that it was applied were kept or undone together.
    EXPECT_THROW(Update(file, {kWells, kDeeper, kWrong}), std::runtime_error);
    Update(file, {kWells, kDeeper, kRenamedField, kRebuilt});
    // Nothing may be run a second time here: another kDeeper would fail on the duplicate column.
    Update(file, {kWells, kDeeper, kRenamedField, kRebuilt});

    Database db(file);
    // The join gives a row only if the cascade spared the well when the old villages table was
    // dropped.
    const std::vector<Row> wells = db.Rows("SELECT * FROM wells JOIN villages ON id = village");
    ASSERT_EQ(wells.size(), 1);
    EXPECT_EQ(wells[0].Int("depth"), 7);
    EXPECT_EQ(wells[0].Text("record"), R"({"full":3})");
    EXPECT_EQ(wells[0].Text("name"), "Kim");
}

TEST(Schema, AStepThatWasEditedAfterwardsIsNoticed) {
    const Testing::TemporaryFolder folder;
    Update(folder / "wells.db", {"CREATE TABLE wells (depth INTEGER)"});
    EXPECT_THROW(Update(folder / "wells.db", {"CREATE TABLE wells (depth INTEGER, water INTEGER)"}),
                 std::runtime_error);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
