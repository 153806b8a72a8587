#pragma once

#include "platform/base/Value.h"

class BigMap;

namespace bigmap
{

/// A normal stage: what it gives, what it costs, and the way in.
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
