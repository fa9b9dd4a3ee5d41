/*
 * Opens the SQLite file for one server process and runs statements and transactions on it. The
 * constructor locks the file, then checks it, and refuses a damaged one; Update must come next, as
 * it turns on the settings for serving once the tables are up to date. Run, Insert, Rows and
 * FirstRow share Execute, which reuses prepared statements. Transact commits or rolls back, and
 * after a commit runs the effects that AfterCommit has held back.
 */
#include "server/frame/database.hpp"

#include <chrono>
#include <stdexcept>
#include <system_error>
#include <thread>

#include <fcntl.h>
#include <fmt/format.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

#include "core/log.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// A commit reaches the write-ahead log before it returns, so it outlives a killed process.
constexpr Sql kServing = R"(
    PRAGMA journal_mode = WAL;
    PRAGMA synchronous = NORMAL;
    PRAGMA foreign_keys = ON;
)";

/// Another program, such as a developer's SQL shell, holds the file.
struct BusyError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
constexpr const char* kIsBusy = "is being changed by another program";

/// Called again and again while another program holds the file. Gives 0 to wait no longer.
int WaitForOthers(void* /*context*/, int tries) {
    constexpr std::chrono::milliseconds kPause{10};
    constexpr int kTriesUntilTold = 200;
    constexpr int kMostTries = 3000;
    // At 10 ms a try, the warning comes after about 2 seconds and the wait ends after about 30.
    // SQLite then reports SQLITE_BUSY, which Check turns into a BusyError.
    if (tries == kTriesUntilTold) {
        Log::Warning("waiting: the database {}", kIsBusy);
    }
    if (tries >= kMostTries) {
        return 0;
    }
    std::this_thread::sleep_for(kPause);
    return 1;
}

/// Holds a file for this process while it lives; the system lets go of it when the process is
/// killed. Only other locks are kept out, so a developer's SQL shell still opens the file.
class FileLock {
public:
    /// Makes the file, readable by its owner only, when there is none. Throws when it cannot, and
    /// when the file is taken.
    explicit FileLock(const std::filesystem::path& file) {
        std::error_code ignored;  // opening the file reports what matters
        std::filesystem::create_directories(file.parent_path(), ignored);
        // Without O_CLOEXEC a program started from here would inherit the descriptor and could
        // hold the lock after this process has ended.
        descriptor_ = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
        if (descriptor_ < 0) {
            throw std::system_error(errno, std::generic_category(), "cannot open " + file.string());
        }
        if (flock(descriptor_, LOCK_EX | LOCK_NB) != 0) {
            // No destructor runs for a constructor that throws, so the descriptor is closed by
            // hand.
            close(descriptor_);
            throw std::runtime_error(
                fmt::format("{} is in use. Is the game open already?", file.string()));
        }
    }
    ~FileLock() { close(descriptor_); }
    // A copy would close the same descriptor twice.
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;

private:
    int descriptor_ = -1;
};

int Bind(sqlite3_stmt* statement, int place, const SqlValue& value) {
    if (const auto* integer = std::get_if<std::int64_t>(&value)) {
        return sqlite3_bind_int64(statement, place, *integer);
    }
    if (const auto* real = std::get_if<double>(&value)) {
        return sqlite3_bind_double(statement, place, *real);
    }
    if (const auto* text = std::get_if<std::string>(&value)) {
        // The statement stays in the cache with its bindings after Execute returns, so SQLite must
        // take its own copy of the text.
        return sqlite3_bind_text64(statement, place, text->data(), text->size(), SQLITE_TRANSIENT,
                                   SQLITE_UTF8);
    }
    return sqlite3_bind_null(statement, place);
}

SqlValue ReadColumn(sqlite3_stmt* statement, int column) {
    switch (sqlite3_column_type(statement, column)) {
        case SQLITE_NULL:
            return {};
        case SQLITE_INTEGER:
            return static_cast<std::int64_t>(sqlite3_column_int64(statement, column));
        case SQLITE_FLOAT:
            return sqlite3_column_double(statement, column);
        default:
            // Blobs come here too. The length is asked for after the text, since SQLite's
            // conversion can change it, and it keeps zero bytes inside the text.
            const auto* text = sqlite3_column_text(statement, column);
            return std::string(text, text + sqlite3_column_bytes(statement, column));
    }
}

Row ReadRow(sqlite3_stmt* statement) {
    Row row;
    for (int column = 0; column < sqlite3_column_count(statement); ++column) {
        row.Add(sqlite3_column_name(statement, column), ReadColumn(statement, column));
    }
    return row;
}

}  // namespace

void Row::Add(std::string column, SqlValue value) {
    columns_.emplace_back(std::move(column), std::move(value));
}

std::int64_t Row::Long(std::string_view column) const {
    return IsNull(column) ? 0 : std::get<std::int64_t>(At(column));
}

double Row::Real(std::string_view column) const {
    // SQLite may hand over a whole number as an integer, so anything but a double goes to Long,
    // which also turns NULL into 0.
    const auto* real = std::get_if<double>(&At(column));
    return real != nullptr ? *real : static_cast<double>(Long(column));
}

std::string Row::Text(std::string_view column) const {
    return IsNull(column) ? "" : std::get<std::string>(At(column));
}

bool Row::IsNull(std::string_view column) const {
    return std::holds_alternative<std::monostate>(At(column));
}

const SqlValue& Row::At(std::string_view column) const {
    // When two columns share a name, as after a join, the first one is read.
    for (const auto& [name, value] : columns_) {
        if (name == column) {
            return value;
        }
    }
    throw std::out_of_range(fmt::format("the row has no column '{}'", column));
}

void Database::Closer::operator()(sqlite3* connection) const {
    // SQLite does not close a connection that still has statements. The member order sees to this:
    // statements_ is destroyed before connection_, and lock_ after both.
    sqlite3_close(connection);
}

void Database::Closer::operator()(sqlite3_stmt* statement) const {
    sqlite3_finalize(statement);
}

Database::Database() {
    Open(":memory:");
}

Database::Database(const std::filesystem::path& file)
    : file_(file), lock_(std::make_shared<FileLock>(file)) {
    Open(file);
    // Closing the last connection would normally copy the write-ahead log into the file. That is
    // off until Update has committed, so a refused file keeps its bytes.
    SetWritesBackOnClose(false);
    std::string fault;
    try {
        // The check gives the single row "ok" for a sound file, or else the first fault it meets.
        fault = FirstRow("PRAGMA quick_check(1)")->Text("quick_check");
    } catch (const BusyError&) {
        // A busy file says nothing about damage, so it gets its own reason. This handler must
        // stand before the one for std::exception, which would catch BusyError too.
        Refuse(kIsBusy);
    } catch (const std::exception& error) {
        fault = error.what();
    }
    if (fault != "ok") {
        Refuse(fmt::format("is damaged ({})", fault));
    }
}

void Database::Open(const std::filesystem::path& file) {
    sqlite3* connection = nullptr;
    const int result = sqlite3_open(file.c_str(), &connection);
    // SQLite usually hands out a connection even when opening fails. It is owned before Check
    // throws, so that it is closed and its error text can be read.
    connection_.reset(connection);
    Check(result);
    sqlite3_busy_handler(connection, WaitForOthers, nullptr);
}

void Database::SetWritesBackOnClose(bool writesBack) {
    // The option forbids the write-back, hence the negation.
    Check(sqlite3_db_config(connection_.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, !writesBack,
                            nullptr));
}

void Database::Update(const std::function<void()>& work) {
    Transact(work);
    // This has to follow the commit: SQLite ignores a change of foreign_keys inside a transaction,
    // and switching to WAL writes to the file, which must stay untouched if `work` throws.
    RunScript(kServing);
    SetWritesBackOnClose(true);
}

void Database::Refuse(std::string_view reason) const {
    throw std::runtime_error(fmt::format("{} {}. It was left as it is.", file_.string(), reason));
}

void Database::RunScript(Sql statements) {
    Check(sqlite3_exec(connection_.get(), statements.text, nullptr, nullptr, nullptr));
}

void Database::Transact(const std::function<void()>& work) {
    // IMMEDIATE takes the write lock now, so any wait for another program happens before `work`
    // has begun. It stands outside the try, because a failed BEGIN leaves nothing to undo. SQLite
    // has no nested BEGIN, so a Transact inside another throws here.
    Run("BEGIN IMMEDIATE");
    try {
        work();
        Run("COMMIT");
    } catch (...) {
        effects_.clear();
        // After some errors, such as a full disk, SQLite may have rolled back already. Another
        // ROLLBACK would then throw and hide the first exception.
        if (InTransaction()) {
            Run("ROLLBACK");
        }
        throw;
    }
    // The effects are taken out of the list before they run, so one of them may start a
    // transaction and hold back new effects without disturbing this loop.
    for (const auto& effect : std::exchange(effects_, {})) {
        Guarded(effect);
    }
}

void Database::AfterCommit(std::function<void()> effect) {
    if (InTransaction()) {
        effects_.push_back(std::move(effect));
    } else {
        effect();
    }
}

std::vector<Row> Database::Execute(Sql sql, std::initializer_list<SqlValue> values) {
    sqlite3_stmt* statement = Prepared(sql);
    // Bindings outlive a call, so a value left out would silently be NULL or that of the last
    // call.
    if (std::cmp_not_equal(values.size(), sqlite3_bind_parameter_count(statement))) {
        throw std::logic_error(fmt::format("{} values do not fit: {}", values.size(), sql.text));
    }
    int place = 0;
    for (const SqlValue& value : values) {
        Check(Bind(statement, ++place, value));
    }

    std::vector<Row> rows;
    // Anything but a row ends the loop, an error included. Each row is copied, since SQLite's own
    // buffers last only until the next step.
    while (sqlite3_step(statement) == SQLITE_ROW) {
        rows.push_back(ReadRow(statement));
    }
    Check(sqlite3_reset(statement));  // reports a step that failed
    return rows;
}

sqlite3_stmt* Database::Prepared(Sql sql) {
    // The key is the address of the constant, not its characters. Equal texts at two addresses are
    // merely prepared twice. An entry left empty by a failed prepare is tried again on the next
    // call.
    auto& statement = statements_[sql.text];
    if (!statement) {
        sqlite3_stmt* prepared = nullptr;
        Check(sqlite3_prepare_v2(connection_.get(), sql.text, -1, &prepared, nullptr));
        statement.reset(prepared);
    }
    return statement.get();
}

void Database::Check(int result) const {
    if (result == SQLITE_BUSY) {
        throw BusyError(fmt::format("{} {}", file_.string(), kIsBusy));
    }
    if (result != SQLITE_OK) {
        throw std::runtime_error(fmt::format("database: {}", sqlite3_errmsg(connection_.get())));
    }
}

int Database::ChangedRows() const {
    // Only INSERT, UPDATE and DELETE set this count. After any other statement it is still that of
    // an earlier one, so what Run gives then has no meaning.
    return sqlite3_changes(connection_.get());
}

std::int64_t Database::LastRowId() const {
    return sqlite3_last_insert_rowid(connection_.get());
}

int Database::TotalChanges() const {
    return sqlite3_total_changes(connection_.get());
}

bool Database::InTransaction() const {
    // SQLite leaves autocommit mode at BEGIN and returns to it at COMMIT or ROLLBACK.
    return sqlite3_get_autocommit(connection_.get()) == 0;
}

}  // namespace Orvessa::Keepwright::Server
