/*
 * Keeps the mark as the whole contents of one file in the storage and reads it again for each
 * question.
 */
#include "platform/io/StartMark.h"

#include "platform/io/Files.h"

static std::filesystem::path file() { return Files::storagePath("start"); }

void StartMark::set(std::string_view now)
{
    if (reached() != now) Files::save(file(), now);
}

void StartMark::pause()
{
    // A mark beyond loading stays.
    if (reached() == kLoading) set(kLogin);
}

void StartMark::clear()
{
    std::error_code error;
    std::filesystem::remove(file(), error);
}

std::string StartMark::reached() { return Files::load(file()).value_or(""); }
