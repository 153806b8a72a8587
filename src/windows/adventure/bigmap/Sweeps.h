#pragma once

#include "windows/adventure/RowFeed.h"

class BigMap;
class MyButton;

namespace bigmap
{

/// How many sweeps the stamina allows, at most 5.
int sweepsFor(int stamina, int cost);

/// Sweeps: the server decides a run through a mastered stage at once, without a fight.
class Sweeps
{
public:
    explicit Sweeps(BigMap& map) : _map(map) {}

    /// Shows the buttons in the box of the chosen stage; the one for several sweeps only if `mayRepeat`.
    void showButtons(bool mayRepeat = true);
    void refresh() { showButtons(_mayRepeat); }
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
    bool _mayRepeat = false; ///< as the buttons were shown last
    int _stage = 0;          ///< the stage swept last; the player may choose another one before the results arrive
    RowFeed _sweepVos;
};

} // namespace bigmap
