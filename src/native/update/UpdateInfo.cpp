/*
 * Keeps the installed phase and version in a local record and derives the next download addresses
 * and rewards from it. The record is read on each call, so the addresses change as soon as an
 * update has been recorded.
 */
#include "native/update/UpdateInfo.h"

#include "data/LocalStorageSession.h"

#include <fmt/format.h>

static constexpr const char* kRecord = "updateRecordObject";

UpdateInfo::UpdateInfo()
{
    auto& session = LocalStorageSession::localStorageSession();
    _record = session.getLocalObject(kRecord);
    if (_record.isRecord()) return;
    _record = Value::record({{"clientPhase", INIT_CLIENT_PHASE}, {"clientVersion", INIT_CLIENT_VERSION}});
    session.setLocalObject(kRecord, _record);
}

int UpdateInfo::clientPhase() const { return _record["clientPhase"].toInt(); }
std::string UpdateInfo::clientVersion() const { return _record["clientVersion"].toText(); }
void UpdateInfo::setClientPhase(int phase) { write("clientPhase", phase); }
void UpdateInfo::setClientVersion(const std::string& version) { write("clientVersion", version); }

void UpdateInfo::write(const char* member, const Value& value)
{
    _record.set(member, value);
    // The record isn't passed to the session again, so _record has to stay the object that the
    // session holds.
    LocalStorageSession::localStorageSession().flush();
}

bool UpdateInfo::isLastPhase() const
{
    // Relies on the highest phase being last in the list. An empty list counts as finished.
    return allPackageList.empty() || allPackageList.back()["DownPack"].toInt() == clientPhase();
}

Value UpdateInfo::nextPhaseRewards() const
{
    for (const Value& phase : allPackageList) {
        if (phase["DownPack"].toInt() != clientPhase() + 1) continue;
        // Summed afresh on each call, so repeated calls don't add up: 10, 20, 30 and 40 give 100.
        int sum = 0;
        for (const char* reward : {"Num1", "Num2", "Num3", "Num4"}) sum += phase[reward].toInt();
        phase.set("Sum", sum);
        return phase;
    }
    return {};
}

std::string UpdateInfo::nextVersionXmlURL() const
{
    // The installed version selects the list: 0.1.7 leads to "updateversion/xml/0.1.7.xml".
    // packageUrl must end with a slash.
    return fmt::format("{}updateversion/xml/{}.xml", packageUrl, clientVersion());
}

std::string UpdateInfo::latestResourceURL() const { return packageUrl + "latest/"; }

std::string UpdateInfo::nextPhaseDownloadURL() const
{
    return fmt::format("{}updatepackage/{}/update.zip", packageUrl, clientPhase() + 1);
}
