#pragma once

#include "platform/display/Image.h"

/// A line that slides in from the left, with an animated clip at its head.
class DownloadProgressBar : public Container
{
public:
    explicit DownloadProgressBar(Node* clip);
    double progressRate() const { return _rate; }
    void setProgressRate(double rate);

private:
    double _rate = 0, _length;
    Ref<Container> _moving;
};
