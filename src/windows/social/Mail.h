/*
 * Declares the window for reading mails, its slot and the function that opens it.
 */
#pragma once

#include "childclass/MailClass.h"
#include "data/Windows.h"

/// The player's mails, and the goods in them.
class Mail : public MailClass
{
private:
    void initialize() override;
    void showList(const Value& mails);
    void open(const Value& mail);
    void read(const Value& goods);
    void pickGiftGoods() override;
    void reSet();

    // The mail opened last; read() and pickGiftGoods() refer to it.
    Value _nowChooseItem;
};

namespace Common
{
inline Slot<Mail> mailWin;
}
void openMailWindow();
