// The server's one SQLite file: prepared statements and transactions.
#pragma once

#include <filesystem>
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

#include "core/date_time.hpp"

struct sqlite3;
struct sqlite3_stmt;

namespace Orvessa::Keepwright::Server {

using SqlValue = std::variant<std::monostate, std::int64_t, double, std::string>;

/// Flags and enumerations are stored as integers, and a date-time as its UTC ticks.
template <class T>
SqlValue ToSql(const T& value) {
    if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        return static_cast<std::int64_t>(value);
    } else if constexpr (std::is_floating_point_v<T>) {
        return static_cast<double>(value);
    } else if constexpr (std::is_same_v<T, DateTime>) {
        return value.ticks;
    } else {
        return std::string(value);
    }
}

template <class T>
SqlValue ToSql(const std::optional<T>& value) {
    return value ? ToSql(*value) : SqlValue();
}

/// One row of a result, read by column name. NULL reads as 0 or "".
/// A name that the row lacks, or a value of another type, throws.
class Row {
public:
    void Add(std::string column, SqlValue value);

    std::int64_t Long(std::string_view column) const;
    int Int(std::string_view column) const { return static_cast<int>(Long(column)); }
    bool Bool(std::string_view column) const { return Long(column) != 0; }
    double Real(std::string_view column) const;
    std::string Text(std::string_view column) const;
    DateTime Time(std::string_view column) const { return {Long(column), ZoneKind::Utc}; }
    bool IsNull(std::string_view column) const;

private:
    const SqlValue& At(std::string_view column) const;

    std::vector<std::pair<std::string, SqlValue>> columns_;
};

/// A statement's text. It must be a constant, so outside input can only be bound to a `?`.
struct Sql {
    consteval Sql(const char* constant) : text(constant) {}
    const char* text;
};

/// Every failure throws.
class Database {
public:
    /// A database in memory.
    Database();
    /// Keeps other servers off the file. Throws when one has it, and when it is damaged.
    explicit Database(const std::filesystem::path& file);

    /// The first transaction, which brings the tables up to date. The file keeps every byte until
    /// it commits. Foreign keys are enforced only afterwards, so that `work` may rebuild a table
    /// that others refer to.
    void Update(const std::function<void()>& work);

    /// Throws: the server does not start with this file, `reason` being what the file "is" or
    /// "was".
    [[noreturn]] void Refuse(std::string_view reason) const;

    /// Runs several statements.
    void RunScript(Sql statements);

    /// Gives the number of rows changed.
    template <class... Values>
    int Run(Sql sql, const Values&... values) {
        Execute(sql, {ToSql(values)...});
        return ChangedRows();
    }

    /// Gives the id of the new row.
    template <class... Values>
    std::int64_t Insert(Sql sql, const Values&... values) {
        Execute(sql, {ToSql(values)...});
        return LastRowId();
    }

    template <class... Values>
    std::vector<Row> Rows(Sql sql, const Values&... values) {
        return Execute(sql, {ToSql(values)...});
    }

    template <class... Values>
    std::optional<Row> FirstRow(Sql sql, const Values&... values) {
        std::vector<Row> rows = Rows(sql, values...);
        return rows.empty() ? std::nullopt : std::optional(std::move(rows.front()));
    }

    /// Commits all that `work` did, or none of it when it throws; the exception goes on.
    void Transact(const std::function<void()>& work);

    /// Counts the rows that were ever changed over this connection.
    int TotalChanges() const;

    /// Holds back an effect outside the database until the running transaction has committed.
    /// Effects run in the order given, and never after a rollback.
    void AfterCommit(std::function<void()> effect);

private:
    struct Closer {
        void operator()(sqlite3* connection) const;
        void operator()(sqlite3_stmt* statement) const;
    };

    void Open(const std::filesystem::path& file);
    void SetWritesBackOnClose(bool writesBack);
    std::vector<Row> Execute(Sql sql, std::initializer_list<SqlValue> values);
    sqlite3_stmt* Prepared(Sql sql);
    void Check(int result) const;
    int ChangedRows() const;
    std::int64_t LastRowId() const;
    bool InTransaction() const;

    std::filesystem::path file_;
    std::shared_ptr<const void> lock_;  ///< keeps other servers off the file while it lives
    std::unique_ptr<sqlite3, Closer> connection_;
    std::unordered_map<const char*, std::unique_ptr<sqlite3_stmt, Closer>> statements_;
    std::vector<std::function<void()>> effects_;
};

}  // namespace Orvessa::Keepwright::Server
