/*
 * Gives access to the static game data through one database that all callers share.
 * setLocalSQLServer must succeed before the queries can find data. The three lookups by id or name
 * keep their results in memory until clear(), while the other helpers build their SQL and query
 * each time.
 */
#include "data/SQLite.h"

#include "platform/base/Log.h"
#include "platform/io/Database.h"
#include "platform/io/Files.h"

#include <fmt/format.h>
#include <unordered_map>

static Database database;

bool SQLite::setLocalSQLServer(const std::string& fileName)
{
    // Once a database is open, further calls succeed without looking at the file name.
    if (database.isOpen() || database.open(Files::resolvePath(fileName))) return true;
    // Tries again as long as reportDamaged returns true, and gives up at the first false.
    if (Files::reportDamaged(fileName)) return setLocalSQLServer(fileName);
    logLine("No static data: " + fileName + " is missing or damaged");
    return false;
}

Value SQLite::query(const std::string& sql, const SqlParameter& parameters) { return database.query(sql, parameters); }

static std::unordered_map<int, Value> _picVoList;
static std::unordered_map<std::string, Value> _actionList, _actionSkillList;

/// Absent values aren't cached.
template <class Key, class Read> static Value cached(std::unordered_map<Key, Value>& cache, const Key& key, Read read)
{
    if (auto found = cache.find(key); found != cache.end()) return found->second;
    Value value = read();
    // A key without a result is queried again on each call.
    if (!value.isAbsent()) cache[key] = value;
    return value;
}

Value SQLite::getPicVoById(int id)
{
    return cached(_picVoList, id, [&] {
        return query("SELECT * FROM actionparts WHERE id = :id", SqlParameter::record({{"id", id}}))[0];
    });
}

Value SQLite::getActionListByName(const std::string& name)
{
    return cached(_actionList, name, [&] {
        return query("SELECT * FROM actioninfo WHERE name = :name ORDER BY roundNum",
                     SqlParameter::record({{"name", name}}));
    });
}

Value SQLite::getActionSkillListByName(const std::string& name)
{
    return cached(_actionSkillList, name, [&] {
        return query("SELECT * FROM actionskillinfo WHERE name = :name ORDER BY roundNum",
                     SqlParameter::record({{"name", name}}));
    });
}

void SQLite::clear()
{
    // Only the remembered results go; the database stays open and later lookups read from it
    // again.
    _picVoList.clear();
    _actionList.clear();
    _actionSkillList.clear();
}

bool SQLite::exists(const std::string& sql, const SqlParameter& parameters) { return !query(sql, parameters).empty(); }

int SQLite::getMaxID(const std::string& column, const std::string& table)
{
    // SQL can't bind the names of columns and tables as parameters, so they become part of the
    // text.
    return query(fmt::format("SELECT MAX({}) AS max FROM {}", column, table))[0]["max"].toInt();
}

int SQLite::getRecordNum(const std::string& table, const std::string& column, const SqlParameter& parameters,
                         const std::string& condition)
{
    // The condition must bring its own WHERE. COUNT skips rows in which the column is NULL, unless
    // the column is *.
    return query(fmt::format("SELECT COUNT({}) AS count FROM {} {}", column, table, condition), parameters)[0]["count"]
        .toInt();
}

Value SQLite::pageList(const std::string& sql, const SqlParameter& parameters, int pageSize, int page)
{
    // Pages start at 1: page 3 with a size of 10 gives LIMIT 20, 10, which is rows 21 to 30. The
    // query must not have a LIMIT of its own, and needs an ORDER BY for pages that don't overlap.
    return query(fmt::format("{} LIMIT {}, {}", sql, pageSize * (page - 1), pageSize), parameters);
}

Value SQLite::getItemFromNpcByRank(int resId, int rank)
{
    // Returns the goods of this rank and of higher ones, in no fixed order.
    return query("SELECT * FROM streetgoods_as WHERE ResId = :ResId AND Rank >= :Rank",
                 SqlParameter::record({{"ResId", resId}, {"Rank", rank}}));
}
