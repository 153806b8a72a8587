#include "platform/io/StartMark.h"

#include "platform/io/Files.h"

static std::filesystem::path file() { return Files::storagePath("start"); }

void StartMark::set(std::string_view place)
{
    if (!isAt(place)) Files::save(file(), place);
}

void StartMark::pause()
{
    if (isAt(kLoading)) set(kLogin);
}

void StartMark::clear()
{
    std::error_code error;
    std::filesystem::remove(file(), error);
}

bool StartMark::isAt(std::string_view place) { return Files::load(file()) == place; }
