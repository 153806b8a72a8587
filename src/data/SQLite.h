#pragma once

#include "platform/base/Value.h"

/// Statement parameters by name.
using SqlParameter = Value;

/// The static data in "sqlite.db". Faulty statements are logged and throw.
class SQLite
{
public:
    /// Opens the database in the override folder or the package; does nothing if it is open.
    static bool setLocalSQLServer(const std::string& fileName);

    /// Returns the rows as new records; absent if there are none. Values from outside must be passed in `parameters`.
    static Value query(const std::string& sql, const SqlParameter& parameters = {});
    static bool querySQLWithOutParameter(const std::string& sql) { return query(sql), true; }
    /// Returns the number of changed rows: always 0, since the data is read-only.
    static int executeSql(const std::string& sql, const SqlParameter& parameters = {})
    {
        return query(sql, parameters), 0;
    }
    /// Queries with :id as the only parameter: the first function returns all rows, the second one the first row.
    static Value queryById(const std::string& sql, const Value& id)
    {
        return query(sql, SqlParameter::record({{"id", id}}));
    }
    static Value rowById(const std::string& sql, const Value& id) { return queryById(sql, id)[0]; }

    // The results are cached and shared by all callers; absent if there are none.
    static Value getPicVoById(int id);
    static Value getActionListByName(const std::string& name);
    static Value getActionSkillListByName(const std::string& name);
    static void clear();

    static bool exists(const std::string& sql, const SqlParameter& parameters = {});
    static int getMaxID(const std::string& column, const std::string& table);
    static int getRecordNum(const std::string& table, const std::string& column, const SqlParameter& parameters = {},
                            const std::string& condition = {});
    /// Pages count from 1.
    static Value pageList(const std::string& sql, const SqlParameter& parameters, int pageSize, int page);
    static Value getItemFromNpcByRank(int resId, int rank);
};

/// The row of a street in `citystreet`; a stage has the id of its main street. Absent if there is none. chapterRow()
/// does the same for chapters.
inline Value streetRow(const Value& id) { return SQLite::rowById("SELECT * FROM citystreet WHERE Id = :id", id); }
inline Value chapterRow(const Value& id) { return SQLite::rowById("SELECT * FROM chapter WHERE Id = :id", id); }
