#pragma once

#include "platform/base/Value.h"

/// What the device has installed, what the chosen server offers and what the account may install.
class UpdateInfo : public Object
{
public:
    static constexpr int INIT_CLIENT_PHASE = 1;
    static constexpr const char* INIT_CLIENT_VERSION = "0.1.7";

    UpdateInfo(); ///< reads the device's record

    // Changes are on disk at once.
    int clientPhase() const;
    std::string clientVersion() const;
    void setClientPhase(int phase);
    void setClientVersion(const std::string& version);

    bool isUpdateZIP() const { return accountPhase > clientPhase(); } ///< a content package can be installed
    /// Compared as text: 0.1.10 is lower than 0.1.9.
    bool isUpdateVersion() const { return serverVersion > clientVersion(); }
    bool isLastPhase() const;
    /// The record of the next phase, with its `Sum` added; absent if there is none.
    Value nextPhaseRewards() const;

    std::string nextVersionXmlURL() const;
    std::string latestResourceURL() const;
    std::string nextPhaseDownloadURL() const;

    std::string packageUrl, serverVersion;
    int accountPhase = 0;
    Value allPackageList = Value::list(), hasReceivePhases = Value::list();

private:
    void write(const char* member, const Value& value);
    Value _record;
};
