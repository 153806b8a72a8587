#pragma once

#include "platform/base/Value.h"

class Kestor;

namespace kestor
{

/// Follows the heroes' levels and power, and opens the functions that come with them.
class Progress
{
public:
    explicit Progress(Kestor& main) : _main(main) {}

    void lvUp(int roleId);
    void celebrate(); ///< a new level
    void refreshRoleInfo(const Value& heroes);
    void refreshPower(int oldPower);
    void openFunctionByLv(const Value& hero);
    void openSkillByLv(const Value& hero);
    void refreshContorl(const std::string& ids);
    /// The buttons that a player has at login.
    void startButtons(const std::string& ids);

    /// The functions of all levels up to that one, as the table has them.
    static Value rowsUpTo(int level);
    /// Says where the function's icon flies.
    static void mark(const Value& row, bool isFun);

private:
    void welcome(int roleId);

    Kestor& _main;
};

} // namespace kestor
