#pragma once

#include "platform/display/Image.h"

/// A short text on a bar; fades away by itself.
class AlertMessage : public Container
{
public:
    explicit AlertMessage(const std::string& text); ///< markup

private:
    void fade();

    double _counter = 0;
};
