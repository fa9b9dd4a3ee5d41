// A player's town outlives every change of the server, and a file that cannot be used is left
// alone.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/files.hpp"
#include "data/battle_report.hpp"
#include "data/hero_state.hpp"
#include "data/player.hpp"
#include "server/accounts/account.hpp"
#include "server/frame/schema.hpp"
#include "server/mail/offers.hpp"
#include "server/market/deals.hpp"
#include "server/shop/shop.hpp"
#include "server/topics.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/server/replays.hpp"
#include "tests/support/server/town_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The first step of an invented topic. Its wells go when their village goes, which makes the
// rebuilding of the villages below a real danger to them.
constexpr Sql kWells = R"(
    CREATE TABLE villages (id INTEGER PRIMARY KEY);
    CREATE TABLE wells (village INTEGER REFERENCES villages ON DELETE CASCADE, record TEXT))";
constexpr Sql kDeeper = "ALTER TABLE wells ADD COLUMN depth INTEGER NOT NULL DEFAULT 7";
// The old field is read before it is removed: {"ful":3} becomes {"full":3}.
constexpr Sql kRenamedField = R"(
    UPDATE wells SET record = json_remove(json_set(record, '$.full', record ->> '$.ful'), '$.ful'))";
/// Dropping a table deletes its rows, and with them whatever refers to them.
constexpr Sql kRebuilt = R"(
    CREATE TABLE new_villages (id INTEGER PRIMARY KEY, name TEXT);
    INSERT INTO new_villages SELECT id, 'Kim' FROM villages;
    DROP TABLE villages;
    ALTER TABLE new_villages RENAME TO villages;)";
// There is no table of lakes, so this step fails.
constexpr Sql kWrong = "ALTER TABLE lakes ADD COLUMN depth";

// Does to the file what a server does at its start. All steps share one transaction, so a step
// that fails takes back those before it.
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
        // The block closes this connection before the schema is updated over another.
        Database db(file);
        db.Run("INSERT INTO villages VALUES (1)");
        db.Run(R"(INSERT INTO wells VALUES (1, '{"ful":3}'))");
    }
    // The column is added before the wrong step fails, and must be gone again afterwards.
    // Otherwise the next update would add it twice and throw.
    EXPECT_THROW(Update(file, {kWells, kDeeper, kWrong}), std::runtime_error);
    Update(file, {kWells, kDeeper, kRenamedField, kRebuilt});
    // Nothing is left to do the second time. Any step run again would fail or change the rows that
    // are checked below.
    Update(file, {kWells, kDeeper, kRenamedField, kRebuilt});

    Database db(file);
    // The join finds the well only if both it and its village have come through the rebuilding.
    const std::vector<Row> wells = db.Rows("SELECT * FROM wells JOIN villages ON id = village");
    ASSERT_EQ(wells.size(), 1);
    EXPECT_EQ(wells[0].Int("depth"), 7);
    EXPECT_EQ(wells[0].Text("record"), R"({"full":3})");
    EXPECT_EQ(wells[0].Text("name"), "Kim");
}

// The number of steps is the same both times, so the text of a step that was already done must be
// compared too.
TEST(Schema, AStepThatWasEditedAfterwardsIsNoticed) {
    const Testing::TemporaryFolder folder;
    Update(folder / "wells.db", {"CREATE TABLE wells (depth INTEGER)"});
    EXPECT_THROW(Update(folder / "wells.db", {"CREATE TABLE wells (depth INTEGER, water INTEGER)"}),
                 std::runtime_error);
}

using Testing::TestClient;
using Testing::TestServer;

/// The account of the seed "player", as every packed database has it.
class Veteran {
public:
    // The login gives a token, and the token signs the client in. If the account is missing,
    // value() throws and the test fails here.
    explicit Veteran(int port) : client_(port) {
        const std::string login = "hero_99";
        client_.SignIn(client_.Operate(AccountOperation::LOGIN, login, "matkhau123").token).value();
    }

    Data::Player Town() {
        Packet answer = client_.Ask(RequestsID::SYNC, client_.Device());
        EXPECT_EQ(answer.ReadInt(), 1);
        return ReadRecord<Data::Player>(answer);
    }

    ZarnState Hero() {
        Packet answer = client_.Ask(RequestsID::STATE);
        return ReadRecord<ZarnState>(answer);
    }

    /// As the list of reports tells of it, and as it was fought.
    std::pair<Data::BattleReportItem, Data::BattleReport> LastRaid() {
        // The list is asked for first, as it holds the id under which the fight itself can be
        // fetched. With no report in it, at(0) throws.
        Packet list = client_.Ask(RequestsID::BATTLEREPORTS);
        list.ReadInt();
        const auto reports = ReadRecord<std::vector<Data::BattleReportItem>>(list);
        Packet answer = client_.Ask(RequestsID::BATTLEREPORT, reports.at(0).id);
        EXPECT_EQ(answer.ReadInt(), 1);
        return {reports.at(0), ReadRecord<Data::BattleReport>(answer)};
    }

    bool FindsABattle() {
        Packet answer = client_.Ask(RequestsID::BATTLEFIND, std::int64_t{0});
        return Testing::Raider::ReadFound(std::move(answer)).opponent.has_value();
    }

private:
    TestClient client_;
};

TEST(SavedTowns, OpenAndPlayWithTheirHeroesAndReplays) {
    // Each packed database in the folder gets a server of its own, and the trace names the file in
    // a failure.
    for (const auto& packed : std::filesystem::directory_iterator(Testing::SavedTownsFolder())) {
        SCOPED_TRACE(packed.path());
        TestServer server({.savedTowns = packed.path()});
        // The second round opens the town after this server has stored it and started again, not
        // just as it was packed.
        for (int start = 0; start < 2; ++start) {
            Veteran player(server.Port());
            const Data::Player town = player.Town();
            EXPECT_GT(town.buildings.size(), 50);
            EXPECT_GT(town.units.size(), 10);
            EXPECT_NE(town.clanID, 0);
            const ZarnState hero = player.Hero();
            EXPECT_EQ(hero.sectId, "SECT_01");
            EXPECT_GT(hero.items.size(), 10);
            const auto [raid, replay] = player.LastRaid();
            EXPECT_GT(raid.stars, 0);
            // The recorded fight is run through the simulation again and must end with the stars
            // that were stored at the time. A change in how battles go shows up here.
            EXPECT_EQ(Testing::Replay(replay)->stars(), raid.stars);
            EXPECT_TRUE(player.FindsABattle());
            server.Do([](Realm& realm) {
                EXPECT_TRUE(realm.db.Rows("PRAGMA foreign_key_check").empty());
            });
            server.Restart();
        }
    }
}

TEST(SavedTowns, BringBackWhatTheirMarketHeld) {
    TestServer server({.savedTowns = Testing::SavedTownsFolder() / "2026-12-market.db.gz"});
    // Two days let whatever is still open in the market expire.
    server.SkipSeconds(48 * 3600);
    server.Do([](Realm& realm) {
        // Unless the server has already done it by itself.
        EndExpired(realm);
        ExpireOffers(realm);
        const Hero player = LoadHero(realm, FindAccountByLogin(realm, "hero_99").value().id);
        // One comes from a listing, and 60 silver from a request and an offer.
        EXPECT_EQ(player.CountOf("ITEM_RING_T1"), 2);
        EXPECT_EQ(player.silver, 1995);
        // When every deal has ended, nothing may be kept back for one.
        EXPECT_TRUE(realm.db.Rows("SELECT 1 FROM holds").empty());
        EXPECT_EQ(ShopFor(realm, player.account).monthDays, 30);
    });
}

class UnusableTowns : public testing::Test {
protected:
    // The server is a temporary, so it opens the database and ends again within this statement. A
    // database that it cannot use makes the constructor throw.
    void Start() { GameServer(options, AllTopics()); }

    // Compares the whole file before and after the refused start, so even an update that was begun
    // and undone may leave no trace in it.
    void ExpectRefusal(std::string_view reason) {
        const auto before = Files::Read(options.database);
        EXPECT_THAT([this] { Start(); }, testing::ThrowsMessage<std::runtime_error>(
                                             testing::HasSubstr(std::string(reason))));
        EXPECT_EQ(Files::Read(options.database), before) << reason;
    }

    Testing::TemporaryFolder folder;
    // Port 0 lets the system choose a free one. The folder is declared first because the path of
    // the database is made from it.
    const Options options{
        .port = 0, .database = folder / "towns.db", .tables = Testing::ServerTablesFolder()};
};

TEST_F(UnusableTowns, OfAnotherVersionOrShapeKeepEveryByte) {
    const struct {
        Sql change;
        std::string_view reason;
    } cases[] = {
        {"ALTER TABLE towns DROP COLUMN record", "is damaged"},
        {"DROP TABLE towns", "is damaged"},
        {"UPDATE schema_steps SET done = 99 WHERE topic = 'towns'", "newer version"},
        {"INSERT INTO schema_steps VALUES ('airships', 1)", "newer version"},
    };
    Start();
    // The untouched file is kept in memory and written back before each case, so that no case sees
    // the damage of the one before.
    const Bytes sound = Files::Read(options.database).value();
    for (const auto& [change, reason] : cases) {
        ASSERT_TRUE(Files::Write(options.database, sound));
        {
            // The change must be committed and the file closed before its bytes are read for the
            // comparison.
            Database db(options.database);
            db.Update([&] { db.RunScript(change); });
        }
        ExpectRefusal(reason);
    }
}

TEST_F(UnusableTowns, WithBrokenBytesKeepThem) {
    Start();
    const Bytes sound = Files::Read(options.database).value();
    // The damage hits the header once and the middle once. The file must have at least 8192 bytes,
    // or the second piece would run past its end.
    for (const std::size_t place : {std::size_t{0}, sound.size() / 2}) {
        Bytes broken = sound;
        std::fill_n(broken.begin() + place, 4096, 0xAA);
        ASSERT_TRUE(Files::Write(options.database, broken));
        ExpectRefusal("is damaged");
    }
}

TEST_F(UnusableTowns, InUseAreRefusedUntilTheirServerEnds) {
    {
        // This server lives until the end of the block and holds the database for that long.
        const GameServer first(options, AllTopics());
        EXPECT_THAT([this] { Start(); },
                    testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("is in use")));
    }
    // Throws nothing now, which shows that the hold on the file ended with the first server.
    Start();
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
