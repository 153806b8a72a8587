#include "platform/io/Settings.h"

#include "platform/io/Files.h"
#include "platform/io/Xml.h"

static Value packaged, given = Value::record();

bool Settings::load(std::string& problem)
{
    auto bytes = Files::readPackagedNow("settings.json");
    packaged = bytes ? parseJson(*bytes) : Value();
    if (packaged.isRecord()) return true;
    problem = bytes ? "settings.json in " + Files::package().string() + " is damaged: build the package again"
                    : "no game package in " + Files::package().string() +
                          ": build it with ./play or name its folder "
                          "with --package DIR";
    return false;
}

void Settings::set(std::string_view name, Value value) { given.set(name, std::move(value)); }

Value Settings::get(std::string_view name) { return given.has(name) ? given[name] : packaged[name]; }
