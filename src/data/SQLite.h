#pragma once

#include "platform/base/Value.h"

/// Statement parameters by name.
using SqlParameter = Value;

/// The static data, read from "sqlite.db" for the whole run.
/// Statements with a mistake throw; their text and the reason stand in the log.
class SQLite
{
public:
    /// Opens the override copy or the packaged one, once.
    static bool setLocalSQLServer(const std::string& fileName);

    /// Rows as fresh records, absent when there are none. Whatever comes from outside goes into `parameters`.
    static Value query(const std::string& sql, const SqlParameter& parameters = {});
    static bool querySQLWithOutParameter(const std::string& sql) { return query(sql), true; }
    /// How many rows it changed: none, the data is only read.
    static int executeSql(const std::string& sql, const SqlParameter& parameters = {})
    {
        return query(sql, parameters), 0;
    }
    /// With :id as the only parameter; all rows, or the first one.
    static Value queryById(const std::string& sql, const Value& id)
    {
        return query(sql, SqlParameter::record({{"id", id}}));
    }
    static Value rowById(const std::string& sql, const Value& id) { return queryById(sql, id)[0]; }

    // Kept for the run and shared by all callers; absent when there is nothing.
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

/// A street, by its row of `citystreet`; a stage is its main street. Absent when there is none, as a chapter is.
inline Value streetRow(const Value& id) { return SQLite::rowById("SELECT * FROM citystreet WHERE Id = :id", id); }
inline Value chapterRow(const Value& id) { return SQLite::rowById("SELECT * FROM chapter WHERE Id = :id", id); }
