/*
 * Opens a SQLite file for reading only and turns query results into Value records. open() stores a
 * connection only after an integrity check and a test for views and triggers; without one query()
 * throws. query() takes a prepared statement from the connection's cache, binds the parameters by
 * name, collects the rows and resets the statement for the next call. The connection owns the
 * statements, so closing it ends them too.
 */
#include "platform/io/Database.h"

#include "platform/base/Log.h"

#include <sqlite3.h>
#include <stdexcept>
#include <unordered_map>

namespace
{

struct Statement {
    struct Column {
        int index;
        std::string name;
    };
    sqlite3_stmt* handle = nullptr;
    std::vector<Column> columns; ///< of two with the same name only the first
    ~Statement() { sqlite3_finalize(handle); }
};

// Indexes start at 1. An absent value is bound as NULL, so a condition such as `x = :id` then
// matches no row.
void bind(sqlite3_stmt* statement, int index, const Value& value)
{
    switch (value.kind()) {
    case Value::Kind::Absent:
        sqlite3_bind_null(statement, index);
        break;
    case Value::Kind::Boolean:
    case Value::Kind::Integer:
        sqlite3_bind_int64(statement, index, value.kind() == Value::Kind::Boolean ? value.toBool() : value.toInt64());
        break;
    case Value::Kind::Real:
        sqlite3_bind_double(statement, index, value.toReal());
        break;
    default:
        std::string text = value.toText();
        // SQLite must copy the bytes, since `text` is gone before the statement runs.
        sqlite3_bind_text(statement, index, text.data(), int(text.size()), SQLITE_TRANSIENT);
    }
}

Value cell(sqlite3_stmt* statement, int column)
{
    switch (sqlite3_column_type(statement, column)) {
    case SQLITE_INTEGER:
        return int64_t(sqlite3_column_int64(statement, column));
    case SQLITE_FLOAT:
        return sqlite3_column_double(statement, column);
    case SQLITE_NULL:
        return {};
    default:
        // Serves text and blobs alike. The length comes from SQLite, so zero bytes inside are
        // kept; an empty blob has a null pointer and becomes an empty string.
        const void* bytes = sqlite3_column_blob(statement, column);
        return std::string(static_cast<const char*>(bytes), bytes ? sqlite3_column_bytes(statement, column) : 0);
    }
}

} // namespace

constexpr size_t kMostStatements = 500; // texts that contain numbers would fill the cache without end

struct Database::Connection {
    sqlite3* handle = nullptr;
    std::unordered_map<std::string, Statement> statements;

    ~Connection()
    {
        // sqlite3_close() refuses to close a connection that still has statements, so they are
        // finalized first.
        statements.clear();
        sqlite3_close(handle);
    }

    [[noreturn]] void fail(const std::string& sql) const
    {
        std::string problem = std::string(sqlite3_errmsg(handle)) + " in: " + sql;
        logLine(problem);
        throw std::runtime_error(problem);
    }

    Statement& prepare(const std::string& sql)
    {
        // Drops all statements at once; a reference from an earlier prepare() is then invalid.
        if (statements.size() >= kMostStatements) statements.clear();
        Statement& statement = statements[sql];
        if (statement.handle) return statement;
        sqlite3_prepare_v2(handle, sql.c_str(), -1, &statement.handle, nullptr);
        // The handle is also null for text without a statement, such as a lone comment. Erasing
        // the entry keeps unusable statements out of the cache.
        if (!statement.handle) {
            statements.erase(sql);
            fail(sql);
        }
        Value seen = Value::row();
        for (int i = 0; i < sqlite3_column_count(statement.handle); ++i) {
            const char* name = sqlite3_column_name(statement.handle, i);
            if (!seen.has(name)) statement.columns.push_back({i, name});
            seen.set(name, i);
        }
        return statement;
    }
};

Database::Database() = default;
Database::~Database() = default;

bool Database::open(const std::filesystem::path& file)
{
    auto connection = std::make_unique<Connection>();
    // The previous database is closed even if the new one is refused.
    _connection.reset();
    if (file.empty()) return false; // SQLite would create a temporary database
    bool isSound = false;
    auto judge = [](void* sound, int, char** answer, char**) {
        *static_cast<bool*>(sound) = answer[0] && answer[0] == std::string_view("ok");
        return 0;
    };
    // A view could run forever, and a huge cell could fill the memory; our databases have neither.
    constexpr int kLongestCell = 1 << 20;
    constexpr const char *kOwnCode = "SELECT CASE COUNT(*) WHEN 0 THEN 'ok' END FROM sqlite_master "
                                     "WHERE type IN ('view', 'trigger')",
                         *kWhole = "PRAGMA trusted_schema = OFF; PRAGMA quick_check(1)";
    bool isOpen = sqlite3_open_v2(file.c_str(), &connection->handle, SQLITE_OPEN_READONLY, nullptr) == SQLITE_OK;
    if (isOpen) sqlite3_limit(connection->handle, SQLITE_LIMIT_LENGTH, kLongestCell);
    // Both questions must answer "ok". With one view COUNT(*) is 1, the CASE has no branch for it
    // and gives NULL, and judge sets isSound to false.
    for (const char* question : {kWhole, kOwnCode})
        isOpen = isOpen && sqlite3_exec(connection->handle, question, judge, &isSound, nullptr) == SQLITE_OK && isSound;
    if (!isOpen) {
        logLine("cannot read the database " + file.string() + ": " + sqlite3_errmsg(connection->handle));
        return false;
    }
    _connection = std::move(connection);
    return true;
}

bool Database::isOpen() const { return bool(_connection); }
void Database::close() { _connection.reset(); }

Value Database::query(const std::string& sql, const Value& parameters)
{
    if (!_connection) throw std::runtime_error("no database is open for: " + sql);
    Statement& statement = _connection->prepare(sql);
    for (int i = 1; i <= sqlite3_bind_parameter_count(statement.handle); ++i) {
        const char* name = sqlite3_bind_parameter_name(statement.handle, i);
        // SQLite's name includes the prefix, so name + 1 turns ":id" into "id". Old bindings
        // survive a reset, but each named parameter is bound again here.
        if (name) bind(statement.handle, i, parameters.has(name) ? parameters[name] : parameters[name + 1]);
    }

    Value rows;
    int result;
    while ((result = sqlite3_step(statement.handle)) == SQLITE_ROW) {
        if (rows.isAbsent()) rows = Value::list();
        Value row = Value::row();
        for (const auto& column : statement.columns) row.set(column.name, cell(statement.handle, column.index));
        rows.push(std::move(row));
    }
    // Needed after errors too: a statement that isn't reset can't be bound again.
    sqlite3_reset(statement.handle);
    if (result != SQLITE_DONE) _connection->fail(sql);
    return rows;
}
