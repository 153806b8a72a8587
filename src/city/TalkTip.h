#pragma once

#include "platform/ui/Label.h"

class Timer;

/// The speech bubble of the player's pet. Now and then it shows a random line for the kind of pet and the place.
class TalkTip : public Container
{
public:
    enum Status { InTown, Outside, Greeting };

    TalkTip();
    void show(int petSortId, int status, int showTime = 2000, int hideTime = 20000, bool isLeft = true);
    /// Stops talking; the current text stays.
    void clear();

    void setIsLeft(bool isLeft);
    void setStatus(int status);
    int petSortId() const { return _petSortId; }
    void setPetSortId(int petSortId);

private:
    void turn();
    void readLines();
    void say();

    Ref<Image> _bubble;
    Ref<Label> _label;
    Ref<Timer> _timer;
    Value _lines;
    int _petSortId = 0, _status = InTown, _showTime = 0, _hideTime = 0;
    bool _isShown = false, _isLeft = true;
};
