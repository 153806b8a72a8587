/*
 * Creates the one shared bar on first use and reports queued texts to notBuilt.
 */
#include "component/notification/Notification.h"

#include "common/Windows.h"

Notification& Notification::getInstance()
{
    static Ref<Notification> bar = make<Notification>();
    return *bar;
}

void Notification::addTextToQueue(const std::string& text, int priority, bool isHTML)
{
    notBuilt("Notification::addTextToQueue");
}
