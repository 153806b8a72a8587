/*
 * Builds small zip archives for tests, with ordinary files or symbolic links as members.
 */
#pragma once

#include <filesystem>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <zip.h>

struct Member {
    std::string name, text;
    bool link = false;
};

inline void writeZip(const std::filesystem::path& file, const std::vector<Member>& members)
{
    zip_t* zip = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    /* libzip reads the texts only in zip_close(), so the list has to stay alive and unchanged
       until then. */
    for (const Member& member : members) {
        auto index = zip_file_add(zip, member.name.c_str(),
                                  zip_source_buffer(zip, member.text.data(), member.text.size(), 0), 0);
        if (member.link) zip_file_set_external_attributes(zip, index, 0, ZIP_OPSYS_UNIX, (S_IFLNK | 0777u) << 16);
    }
    ASSERT_EQ(zip_close(zip), 0);
}
