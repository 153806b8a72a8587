// Every SQL query in the sources fits the shipped tables.
#include <gtest/gtest.h>
#include <sqlite3.h>

#include <filesystem>
#include <fstream>
#include <regex>

// Reads a whole file as text. A file that can't be opened gives an empty string, in which no query
// is found.
static std::string read(const std::filesystem::path& file)
{
    std::ifstream in(file);
    return {std::istreambuf_iterator<char>(in), {}};
}

TEST(Queries, fitTheTables)
{
    sqlite3* database;
    ASSERT_EQ(sqlite3_open_v2(PACKAGE "/sqlite.db", &database, SQLITE_OPEN_READONLY, nullptr), SQLITE_OK);

    // A string literal that begins with SELECT, with the literals that follow it directly.
    const std::regex statement(R"lit("(SELECT [^"\\]*(?:(?:\\.|"\s*")[^"\\]*)*)")lit", std::regex::icase),
        seam(R"("\s*")");
    // A query in the sources may hold placeholders or stop where code appends a value. By the
    // steps below, in this order, "WHERE Id={} AND Lv IN (" becomes "WHERE Id=1 AND Lv IN (0)".
    const std::regex number(R"(\{\}|\{\d+\})"), openEnd(R"((=|<|>|\(|,)\s*$)");
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCES)) {
        if (file.path().extension() != ".cpp" || file.path().string().find("/platform/") != std::string::npos) continue;
        std::string code = read(file.path());
        for (std::sregex_iterator found(code.begin(), code.end(), statement), end; found != end; ++found) {
            // Group 1 starts behind the opening quote, so what is left to remove are the seams
            // between adjacent literals.
            std::string sql = std::regex_replace((*found)[1].str(), seam, "");
            sql = std::regex_replace(sql, std::regex(R"(\\")"), "\"");
            if (std::regex_search(sql, std::regex(R"(FROM \{)"))) continue; // the table is an argument
            sql = std::regex_replace(sql, number, "1");
            if (std::regex_search(sql, openEnd)) sql += "0"; // a number is appended
            if (std::count(sql.begin(), sql.end(), '(') > std::count(sql.begin(), sql.end(), ')')) sql += ")";
            sqlite3_stmt* prepared = nullptr;
            // Preparing checks tables and columns against the schema without running the query.
            // After an error the statement is null, which sqlite3_finalize() accepts.
            EXPECT_EQ(sqlite3_prepare_v2(database, sql.c_str(), -1, &prepared, nullptr), SQLITE_OK)
                << file.path() << ": " << sqlite3_errmsg(database) << " in " << sql;
            sqlite3_finalize(prepared);
            ++count;
        }
    }
    // Without a floor the test would pass when the path or the pattern matches nothing.
    EXPECT_GT(count, 3);
    sqlite3_close(database);
}
