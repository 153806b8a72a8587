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
    void celebrate(); ///< shows the "level up" banner
    void refreshRoleInfo(const Value& heroes);
    void refreshPower(int oldPower);
    void openFunctionByLv(const Value& hero);
    void openSkillByLv(const Value& hero);
    /// Remembers on the device that the lesson about new skills has begun. Otherwise each login would bring it again as
    /// long as the player has that level.
    static void noteSkillLesson(int sort);
    void refreshContorl(const std::string& ids);
    void refreshGifts(); ///< the buttons of gifts are there as long as there is one to take
    /// Opens the buttons that the player has when he signs in.
    void startButtons(const std::string& ids);

    /// The rows of `newcontrols` for all levels up to this one.
    static Value rowsUpTo(int level);
    /// Writes into the row where its icon flies to.
    static void mark(const Value& row, bool isFun);

private:
    void welcome(int roleId);

    Kestor& _main;
};

} // namespace kestor
