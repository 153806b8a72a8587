/*
 * Builds a package's SQLite database by running SQL files in one transaction, then writes XML
 * files from its rows. Rows in the temporary description table become one XML file per document,
 * and the citystreet rows become the street map. All steps share one connection, because the
 * temporary table exists only there. The database is filled under another name and renamed last,
 * so a run that throws leaves an earlier sqlite.db in place.
 */
#include "Package.h"
#include "Step.h"

#include <map>
#include <sqlite3.h>

namespace fs = std::filesystem;

namespace
{

struct Database {
    explicit Database(const fs::path& file)
    {
        if (sqlite3_open(file.c_str(), &handle)) throw std::runtime_error("cannot make " + file.string());
    }
    ~Database() { sqlite3_close(handle); }

    void run(const std::string& sql, const std::string& from)
    {
        if (sqlite3_exec(handle, sql.c_str(), nullptr, nullptr, nullptr))
            throw std::runtime_error(from + ": " + sqlite3_errmsg(handle));
    }

    template <class Each> void rows(const char* sql, Each each)
    {
        sqlite3_stmt* statement;
        if (sqlite3_prepare_v2(handle, sql, -1, &statement, nullptr)) throw std::runtime_error(sqlite3_errmsg(handle));
        while (sqlite3_step(statement) == SQLITE_ROW)
            each([&](int column) {
                // SQLite's pointer is valid only until the next step, so the text is copied. NULL
                // becomes an empty string.
                const unsigned char* text = sqlite3_column_text(statement, column);
                return std::string(text ? reinterpret_cast<const char*>(text) : "");
            });
        sqlite3_finalize(statement);
    }

    sqlite3* handle = nullptr;
};

// The map on which routes are searched: each street is connected to the next one of its group.
std::string streetMap(Database& database)
{
    struct Street {
        std::string id, order;
    };
    std::map<int, std::vector<Street>> groups;
    database.rows("SELECT GroupCityStreetId, Id, \"Order\" FROM citystreet ORDER BY GroupCityStreetId, \"Order\"",
                  [&](auto text) {
                      groups[std::stoi(text(0))].push_back({text(1), text(2)});
                  });
    std::string xml = "<ico>\n";
    for (const auto& [group, streets] : groups) {
        xml += fmt::format("<chapxml chapterid=\"{}\">\n", group);
        for (size_t i = 0; i < streets.size(); ++i) {
            // Streets 7, 9 and 12 of one group get "9", "7|12" and "9"; a street alone in its
            // group gets "0".
            std::string beside = i ? streets[i - 1].id : "";
            if (i + 1 < streets.size()) beside += (beside.empty() ? "" : "|") + streets[i + 1].id;
            xml +=
                fmt::format("<info id=\"{}\" x=\"{}\" y=\"0\" nodestr=\"{}\" doorstr=\"\" layer=\"\" minpic=\"\"/>\n",
                            streets[i].id, std::stoi(streets[i].order) * 100, beside.empty() ? "0" : beside);
        }
        xml += "</chapxml>\n";
    }
    return xml + "</ico>\n";
}

} // namespace

void packTables(const fs::path& package, const std::vector<std::string>& files)
{
    fs::create_directories(package);
    fs::path finished = package / "sqlite.db", aside = package / "sqlite.new";
    // A file left by a failed run would otherwise be opened and filled again.
    fs::remove(aside);
    {
        Database database(aside);
        // Without a journal a failure can't be rolled back, but the file is then never renamed
        // into place.
        database.run("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF; BEGIN;"
                     "CREATE TEMP TABLE description (Document TEXT, Element TEXT);",
                     "database");
        for (const std::string& file : files) database.run(readFile(file), file);
        std::map<std::string, std::string> documents;
        // The rowid order keeps a document's elements in the order they were inserted.
        database.rows("SELECT Document, Element FROM temp.description ORDER BY rowid",
                      [&](auto text) { documents[text(0)] += text(1) + "\n"; });
        for (const auto& [name, elements] : documents)
            writeFile(package / "xml/embedded" / (name + ".xml"), "<ico>\n" + elements + "</ico>\n");
        writeFile(package / "xml/embedded/minimap.xml", streetMap(database));
        // VACUUM fails inside a transaction, so COMMIT comes first.
        database.run("COMMIT; DROP TABLE temp.description; VACUUM;", "database");
    }
    // The block's end has closed the connection before the file is moved.
    fs::rename(aside, finished);
}
