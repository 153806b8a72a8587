#pragma once

#include "platform/base/Value.h"

class BigMap;

namespace bigmap
{

/// The box of a normal stage: its rewards, its cost, and the button to enter it.
class StageBox
{
public:
    explicit StageBox(BigMap& map) : _map(map) {}

    void start();
    void show(int stage);
    void close();
    void enter();

private:
    void showRewards(const Value& goods, bool isCleared);
    void showDrops(const Value& goods);
    void send(int street, int resumes);

    BigMap& _map;
};

} // namespace bigmap
