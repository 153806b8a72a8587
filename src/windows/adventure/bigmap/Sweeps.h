#pragma once

#include "windows/adventure/RowFeed.h"

class BigMap;
class MyButton;

namespace bigmap
{

/// How many runs the stamina allows, 5 at most.
int sweepsFor(int stamina, int cost);

/// Runs of a mastered stage that the server settles at once.
class Sweeps
{
public:
    explicit Sweeps(BigMap& map) : _map(map) {}

    /// In the box of the stage chosen; several runs at once only until some have been made.
    void showButtons(bool isMastered, bool mayRepeat = true);
    void once();
    void repeat(MyButton* pressed);
    void show(const Value& results);
    void close();
    void closeRepeated();

private:
    void ask(MyButton* pressed, int times);
    void showResult(const Value& result);
    void listResults(const Value& results);

    BigMap& _map;
    int _stage = 0; ///< the one swept last; another may be chosen when its results come
    RowFeed _sweepVos;
};

} // namespace bigmap
