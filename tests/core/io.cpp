/*
 * Tests the file layer and the formats read through it: archives, compressed data, XML, JSON,
 * stored values, settings and SQLite databases. Tests that touch the disk begin with a Folder,
 * which points the roots of Files at a new temporary place and so must exist before the first path
 * is used. Reads and unzipping end in callbacks that need the loop to run, hence runUntil(). The
 * damage tests use fixed random seeds, so a failing round can be repeated.
 */
#include "Archive.h"
#include "Folder.h"

#include "platform/io/Database.h"
#include "platform/io/Json.h"
#include "platform/io/Packed.h"
#include "platform/io/Settings.h"
#include "platform/io/Store.h"
#include "platform/io/Xml.h"

#include <gtest/gtest.h>
#include <random>
#include <sqlite3.h>

namespace fs = std::filesystem;

// Makes every fsync() of the process fail while it is set, so a test has to clear it before it
// ends.
static bool isDiskFull = false;
/// Replaces the system's function: some file systems only notice here that the disk is full.
extern "C" int fsync(int)
{
    errno = ENOSPC;
    return isDiskFull ? -1 : 0;
}

TEST(Files, theOverrideFolderComesFirstAndPathsStayInsideTheRoots)
{
    Folder folder;
    // This file lies beside the package and storage folders, where "../secret" would lead from
    // either root.
    Files::save(folder.path / "secret", "no");
    Files::save(folder.path / "package/a/b.txt", "packaged");
    EXPECT_EQ(Files::readNow("a/b.txt"), "packaged");
    Files::save(Files::overridePath("a/b.txt"), "newer");
    EXPECT_EQ(Files::readNow("a/b.txt"), "newer");
    EXPECT_EQ(Files::readPackagedNow("a/b.txt"), "packaged");
    // While the override is closed, the same name is read from the package again.
    Files::closeOverride(true);
    EXPECT_EQ(Files::readNow("a/b.txt"), "packaged");
    Files::closeOverride(false);

    // These names try a parent folder, an absolute path, backslashes and a drive letter. Reading
    // gives nothing, and the path functions answer with an empty path, which save() then refuses.
    for (std::string name : {"../secret", "a/../../secret", "/etc/passwd", "a\\..\\..\\secret", "c:x"}) {
        EXPECT_EQ(Files::readNow(name), std::nullopt) << name;
        EXPECT_TRUE(Files::overridePath(name).empty()) << name;
        EXPECT_TRUE(Files::storagePath(name).empty()) << name;
    }
    EXPECT_EQ(Files::overridePath(""), folder.path / "storage/RES_UPDATE/");
    EXPECT_FALSE(Files::save(Files::storagePath("../x"), "x"));
}

TEST(Files, aFullDiskLeavesTheOldFile)
{
    Folder folder;
    fs::path file = folder.path / "accounts";
    EXPECT_TRUE(Files::save(file, "old"));
    isDiskFull = true;
    EXPECT_FALSE(Files::save(file, "new"));
    isDiskFull = false;
    EXPECT_EQ(Files::load(file), "old");
}

TEST(Files, everyReadEndsOnceInOrder)
{
    Folder folder;
    // The large file is asked for first, so a reader that reported each result as soon as it was
    // ready could put the small one ahead of it.
    Files::save(folder.path / "package/big", std::string(5'000'000, 'x'));
    Files::save(folder.path / "package/small", "s");
    std::vector<int> ends;
    // A failed read is noted as -1, which no file size can be.
    auto note = [&](std::optional<Bytes> bytes) { ends.push_back(bytes ? int(bytes->size()) : -1); };
    for (const char* name : {"big", "missing", "small", "a/.."}) Files::read(nullptr, name, note);
    // No callback runs inside read() itself, not even for a missing file, so callers can finish
    // their own work first.
    EXPECT_TRUE(ends.empty());
    EXPECT_TRUE(runUntil([&] { return !Loop::working(); }));
    EXPECT_EQ(ends, (std::vector{5'000'000, -1, 1, -1}));
}

TEST(Files, unzipsWholeArchivesOnly)
{
    Folder folder;
    fs::path archive = folder.path / "a.zip", target = folder.path / "out";
    // Turns the callback into a plain result. If the callback has not come after a minute, that
    // counts as a failure.
    auto unzip = [&] {
        std::optional<bool> result;
        Files::unzip(nullptr, archive, target, [&](bool good) { result = good; });
        runUntil([&] { return result.has_value(); });
        return result.value_or(false);
    };
    writeZip(archive, {{"x/y.txt", "why"}, {"z.txt", std::string(1'000'000, 'z')}});
    EXPECT_TRUE(unzip());
    EXPECT_EQ(Files::load(target / "x/y.txt"), "why");
    EXPECT_EQ(Files::size(target / "z.txt"), 1'000'000);

    fs::remove_all(target);
    // The good member is written first, so its absence afterwards shows that one bad member
    // rejects the whole archive and not just itself.
    for (const Member& bad : {Member{"../out2.txt", "bad"}, Member{"ln", "/etc", true}, Member{"/abs", "bad"}}) {
        writeZip(archive, {{"good.txt", "good"}, bad});
        EXPECT_FALSE(unzip()) << bad.name;
        EXPECT_FALSE(fs::exists(target / "good.txt"));
    }

    // The million letters z above shrink about as strongly as these zeros and are accepted, so the
    // ratio alone does not decide.
    writeZip(archive, {{"good.txt", "good"}, {"bomb", std::string(40 << 20, 0)}});
    EXPECT_FALSE(unzip()) << "40 KB for 40 MB";
    EXPECT_FALSE(fs::exists(target / "good.txt"));

    // A damaged archive either fails or is unpacked correctly, and leaves no partial file under its final name.
    std::string text;
    for (int i = 0; i < 3000; ++i) text += std::to_string(i * 7919);
    writeZip(archive, {{"t.txt", text}});
    Bytes whole = *Files::load(archive);
    std::mt19937 random(5);
    for (int i = 0; i < 300; ++i) {
        Bytes bytes = whole;
        // The value for the XOR lies between 1 and 255, never 0, so the chosen byte really
        // changes.
        bytes[random() % bytes.size()] ^= char(1 + random() % 255);
        // Every third archive is also cut to a random shorter length, which may be 0.
        if (i % 3 == 0) bytes.resize(random() % bytes.size());
        Files::save(archive, bytes);
        fs::remove_all(target);
        // The result is ignored because damage in an unimportant field may still allow correct
        // unpacking. What counts is the content of the files found, whose names may be damaged
        // too.
        unzip();
        if (!fs::exists(target)) continue;
        for (const auto& file : fs::recursive_directory_iterator(target))
            if (file.is_regular_file()) EXPECT_EQ(Files::load(file.path()), text) << i;
    }
}

TEST(Files, inflatesOnlyCompleteDataWithinTheLimit)
{
    std::string text(100'000, 'a');
    Bytes packed = deflate(text);
    EXPECT_EQ(inflate(packed), text);
    EXPECT_EQ(inflate(deflate("")), "");
    // With a limit of 99,999 for 100,000 letters there is no result at all, rather than a
    // shortened one.
    EXPECT_EQ(inflate(packed, text.size() - 1), std::nullopt);
    EXPECT_EQ(inflate(packed.substr(0, packed.size() / 2)), std::nullopt);
    EXPECT_EQ(inflate("no zlib data"), std::nullopt);
}

TEST(Files, unpacksBothTextureFormats)
{
    EXPECT_EQ(unpack(deflate("texture")), "texture");
    // 2000 letters packed by Zstandard, with a checksum.
    constexpr std::string_view kFrame("\x28\xb5\x2f\xfd\x64\xd0\x06\x4d\0\0\x10"
                                      "aa\x01\0\xcb\xff\0\x0b\x3e\x7b\x4e\x2a",
                                      23);
    // The frame contains zero bytes, so its length of 23 is given explicitly; a view made from the
    // bare literal would end at the first zero.
    EXPECT_EQ(unpack(kFrame), std::string(2000, 'a'));
    EXPECT_EQ(unpack(kFrame, 1999), std::nullopt);
    EXPECT_EQ(unpack(kFrame.substr(0, 20)), std::nullopt);
    // Twelve bytes ending in "copy" follow the frame. unpack() passes over them, while
    // smallerCopy() returns just those last four letters. Without such an addition, smallerCopy()
    // hands back its input unchanged.
    std::string two = std::string(kFrame) + std::string("\x50\x2a\x4d\x18\x04\0\0\0copy", 12);
    EXPECT_EQ(unpack(two), std::string(2000, 'a'));
    EXPECT_EQ(smallerCopy(two), "copy");
    for (std::string_view whole : {kFrame, std::string_view("plain"), std::string_view()})
        EXPECT_EQ(smallerCopy(whole), whole);
    std::string damaged(kFrame);
    // Index 12 is the second letter a inside the frame. The change hits content, not structure, so
    // it takes the checksum to notice it.
    damaged[12] = 'b';
    EXPECT_EQ(unpack(damaged), std::nullopt);
}

TEST(Xml, readsWhatLayoutsNeed)
{
    auto root = Xml::parse("\xEF\xBB\xBF<any><!-- c --><b name='2' empty=''>文<![CDATA[<x>]]></b><a/><b name='0x10'/>"
                           "</any>");
    ASSERT_TRUE(root);
    // The comment is not counted: the three children are b, a and b.
    EXPECT_EQ(root->children().size(), 3u);
    EXPECT_EQ(root->children("b").size(), 2u);
    // With two arguments child() searches by attribute and value, with one by element name.
    Xml second = root->child("name", "0x10");
    root.reset();
    EXPECT_EQ(second.integer("name"), 16) << "an element keeps its document";
    Xml first = Xml::parse("<r><b name='2' empty=''>文<![CDATA[<x>]]></b></r>")->child("b");
    EXPECT_EQ(first.text(), "文<x>");
    EXPECT_TRUE(first.has("empty"));
    EXPECT_FALSE(first.has("absent"));
    // An absent attribute does not match an empty value.
    EXPECT_FALSE(first.child("absent", ""));
    // A missing child is an empty element that can be asked again, so a chain of calls needs no
    // check at each step.
    EXPECT_EQ(first.child("none").child("none").attribute("x"), "");
    // The parser may refuse this document or keep the reference as text, but the content of the
    // named file must not appear.
    auto outside = Xml::parse("<!DOCTYPE r [<!ENTITY e SYSTEM 'file:///etc/hostname'>]><r>&e;</r>");
    if (outside) EXPECT_EQ(outside->text(), "&e;");
    EXPECT_FALSE(Xml::parse("no document"));
    EXPECT_FALSE(Xml::parse("<a><b></a>"));
}

TEST(Texts, damagedDocumentsNeverBreakTheReader)
{
    const std::string xml = "<r a='1'><b c=\"&lt;&#65;\">t<![CDATA[x]]></b><!-- n --><?p i?><d/></r>";
    const std::string json = R"({"a":[1,-2.5e3,true,null,"\u4e2d\n"],"b":{"c":18446744073709551615}})";
    std::mt19937 random(7);
    for (int i = 0; i < 20'000; ++i) {
        std::string text = i % 2 ? xml : json;
        // Each round overwrites one to four bytes. Both parsers then get the text, so each also
        // sees the other's format.
        for (int n = 1 + int(random() % 4); n > 0; --n) text[random() % text.size()] = char(random());
        if (auto root = Xml::parse(text)) root->text();
        toJson(parseJson(text));
    }
    // A reader that calls itself for each bracket without a limit on depth would run out of stack
    // here.
    EXPECT_TRUE(parseJson(std::string(100'000, '[')).isAbsent());
    EXPECT_TRUE(parseJson("{\"a\":1").isAbsent());
}

TEST(Store, survivesARestartAndADamagedFile)
{
    Folder folder;
    fs::path file = folder.path / "storage/user.json";
    {
        Store store(file);
        store.set("sound", false);
        store.set("name", "张三");
        store.set("last", Value::record({{"ip", "1.2.3.4"}, {"scale", 5.0}}));
        Value last = store.get("last");
        // The record from get() is shared with the store, so the port is saved without another
        // set().
        last.set("port", 9100);
        store.flush();
        // This change comes after the flush and must still reach the file, although nothing
        // flushes again.
        store.remove("name");
    }
    Store store(file);
    EXPECT_TRUE(store.get("sound").equals(false));
    EXPECT_TRUE(store.get("last").equals(Value::record({{"ip", "1.2.3.4"}, {"scale", 5.0}, {"port", 9100}})));
    EXPECT_TRUE(store.get("name").isAbsent());
    Store busy(file, true);
    for (int i = 0; i <= 50; ++i) busy.set("count", i);
    EXPECT_EQ(Store(file).get("count").toInt(), 50) << "the last change wins, and reading waits for it";
    // A file cut off in the middle gives a store without the value, not an error.
    Files::save(file, "{\"sound\":");
    EXPECT_TRUE(Store(file).get("sound").isAbsent());
}

TEST(Settings, argumentsOverrideThePackage)
{
    Folder folder;
    std::string problem;
    EXPECT_FALSE(Settings::load(problem));
    EXPECT_NE(problem.find("--package"), problem.npos);
    Files::save(folder.path / "package/settings.json", R"({"port": 1, "name": "a"})");
    // Port 666 must not win: settings are taken from the package even when the override folder has
    // a newer file.
    Files::save(folder.path / "storage/RES_UPDATE/settings.json", R"({"port": 666})");
    // A value set before load() is kept, so "b" wins over the "a" in the package.
    Settings::set("name", "b");
    EXPECT_TRUE(Settings::load(problem));
    EXPECT_EQ(Settings::get("port").toInt(), 1);
    EXPECT_EQ(Settings::get("name").text(), "b");
}

TEST(Database, answersQueriesAndRefusesDamagedFiles)
{
    Folder folder;
    fs::path file = folder.path / "t.db";
    Database database;
    EXPECT_FALSE(database.open(file));
    EXPECT_FALSE(fs::exists(file)) << "no file is created";
    // SQLite itself would open a temporary database for an empty name, so this has to be refused
    // beforehand.
    EXPECT_FALSE(database.open({})) << "a name without a file";
    Files::save(file, "this is no database, though it is there");
    EXPECT_FALSE(database.open(file));
    fs::remove(file);
    sqlite3* writer;
    sqlite3_open(file.c_str(), &writer);
    sqlite3_exec(writer,
                 "CREATE TABLE t (Id INTEGER, Name TEXT, Rate REAL); CREATE TABLE u (Id INTEGER, Name TEXT);"
                 "INSERT INTO t VALUES (2, '二', 1.5), (1, NULL, 2); INSERT INTO u VALUES (1, 'other'), (2, 'x')",
                 nullptr, nullptr, nullptr);
    sqlite3_close(writer);

    ASSERT_TRUE(database.open(file));
    Value rows = database.query("SELECT * FROM t");
    ASSERT_EQ(rows.size(), 2);
    // Column names are found in any case, and a NULL column leaves no member at all.
    EXPECT_EQ(rows[0]["NAME"].text(), "二");
    EXPECT_EQ(rows[0]["rate"].toReal(), 1.5);
    EXPECT_TRUE(rows[1]["Name"].isAbsent());
    EXPECT_FALSE(rows[1].has("Name"));
    rows[0].set("Id", 99);
    EXPECT_EQ(database.query("SELECT * FROM t")[0]["Id"].toInt(), 2) << "fresh records each time";

    // Parameters may be named with or without the colon, as "id" here and ":n" below.
    Value joined = database.query("SELECT * FROM t JOIN u ON t.Id = u.Id WHERE t.Id = :id", Value::record({{"id", 1}}));
    // For Id 1 the Name in t is NULL and the one in u is "other". The NULL still hides the second
    // column.
    EXPECT_FALSE(joined[0].has("Name")) << "the first of two columns wins, empty or not";
    EXPECT_EQ(database.query("SELECT MAX(Id) FROM t")[0]["MAX(Id)"].toInt(), 2);
    // The text is bound as a value and never becomes part of the statement, so it matches no row.
    // A query without rows gives an absent Value, not an empty list.
    Value name = Value::record({{":n", "x' OR 1=1 --"}});
    EXPECT_TRUE(database.query("SELECT * FROM u WHERE Name = :n", name).isAbsent());
    EXPECT_THROW(database.query("SELECT * FROM nothing"), std::runtime_error);
    EXPECT_THROW(database.query("DELETE FROM t"), std::runtime_error);
    database.close();
    EXPECT_THROW(database.query("SELECT 1"), std::runtime_error);

    // The order matters: the second script drops the view that the first one created.
    for (const char* hostile :
         {"CREATE VIEW v AS WITH RECURSIVE r(x) AS (SELECT 1 UNION ALL SELECT x FROM r) SELECT * FROM r",
          "DROP VIEW v; CREATE TABLE w AS SELECT zeroblob(5000000) AS x"}) {
        sqlite3_open(file.c_str(), &writer);
        ASSERT_EQ(sqlite3_exec(writer, hostile, nullptr, nullptr, nullptr), SQLITE_OK);
        sqlite3_close(writer);
        // Refusal may come from open() or from query(). A false from open() is turned into the
        // same exception, so both pass.
        EXPECT_THROW(database.open(file) ? database.query("SELECT * FROM w") : throw std::runtime_error("refused"),
                     std::runtime_error);
    }
}
