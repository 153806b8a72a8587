#pragma once

#include "platform/display/Container.h"

/// The news bar: texts wait in order of priority and scroll one after the other.
class Notification : public Container
{
public:
    static Notification& getInstance();
    void addTextToQueue(const std::string& text, int priority, bool isHTML = false);
};
