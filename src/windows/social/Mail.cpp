/*
 * Lists the player's mails, opens the selected one and lets him take the goods in it. The list
 * arrives with 12500; a selection leads through open() to the request 12501, whose answer read()
 * displays. _nowChooseItem connects these steps, as read() and pickGiftGoods() work on the mail
 * that open() stored there. Once the goods of the last mail are taken, the window closes and the
 * city's mail notice is updated.
 */
#include "windows/social/Mail.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "kit/Ask.h"
#include "kit/Goods.h"
#include "kit/Money.h"
#include "kit/Texts.h"
#include "windows/social/MailListItem_Mail.h"

static WindowMaker
    maker({.layout = "Mail", .slot = &Common::mailWin, .codes = {12500, 12598}, .lock = Lock::Honour, .closeOrder = 27},
          [](const Value&) { return make<Mail>(); });
void openMailWindow() { openWindow("Mail"); }

/// An item in a mail. Selecting it has no visible effect.
struct Enclosure : GoodsListItem_Bag {
    void selectedStateChanged() override { _frame->setVisible(false); }
};

void Mail::initialize()
{
    _pickGoodsBt->setVisible(false);
    showBalances(this, {.gold = _goldNum, .crystals = _moneyNum});
    _mailList->setRow<MailListItem_Mail>();
    _mailList->setLayout(ListLayout::vertical(3));
    _mailList->selectionKey = "UserMailId";
    _goodsList->setRow<Enclosure>();
    _goodsList->setLayout(ListLayout::horizontal(10, 4));
    listen(_mailList.get(), "change", this, [this] { open(_mailList->selectedItem()); });
    askView(this, 12500, {}, [this](const Value& mails) { showList(mails); });
}

/// Shows unread mails first, but mails that are shown already keep their order. The server no longer lists mails
/// without goods once they were read, but here they stay until the window closes.
void Mail::showList(const Value& mails)
{
    Value shown = _mailList->collection() ? _mailList->collection()->list() : Value::list();
    // A shown mail with goods isn't carried over: if the new list lacks it, it disappears.
    for (const Value& mail : shown)
        if (!mail["IsGoods"].toBool() && findRow(mails, "UserMailId", mail["UserMailId"]) < 0) mails.push(mail);
    // Smaller places come first: a new unread mail gets 0 - 2 = -2, a new read one 1 - 2 = -1, and
    // a shown one its old row from 0 up. So new mails stand above those already shown.
    auto place = [&](const Value& mail) {
        int row = findRow(shown, "UserMailId", mail["UserMailId"]);
        return row < 0 ? mail["IsReaded"].toBool() - 2 : row;
    };
    mails.sort([&](const Value& a, const Value& b) { return place(a) < place(b); });
    _mailList->setItems(mails);
}

void Mail::open(const Value& mail)
{
    // A change can leave no mail selected; the one opened last then stays as it is.
    if (mail.isAbsent()) return;
    _nowChooseItem = mail;
    _pickGoodsBt->setVisible(false); // until the chosen mail has loaded
    askView(this, _goodsList, 12501, {mail["UserMailId"]}, [this](const Value& goods) { read(goods); });
}

void Mail::read(const Value& goods)
{
    constexpr unsigned kInk = 0x3B2A1C;
    const Value& mail = _nowChooseItem;
    mail.set("IsReaded", true);
    _mailList->collection()->update(_mailList->collection()->indexOf(mail));
    _pickGoodsBt->setVisible(mail["IsGoods"].toBool());
    showName(_mailTitle, mail["Title"]);
    showLongText(_mailTxt, mail["Info"].toText(), {.size = 17, .color = kInk, .leading = 5});
    _sendPlayer->setText(mail["SortName"]);
    _goodsList->setItems(goods);
}

void Mail::pickGiftGoods()
{
    // Nothing here waits for an answer: the mail leaves the list at once.
    tell(this, 12502, {_nowChooseItem["UserMailId"]});
    Collection& mails = *_mailList->collection();
    mails.remove(_nowChooseItem);
    reSet();
    _mailList->scrollTo(0, 0);
    if (mails.size()) return _mailList->setSelectedIndex(0);
    closeWin();
    // Reached only when the list is empty, so the city must stop announcing mail.
    Common::newMailNum = 0;
    Common::isMailShow = false;
    if (!Common::cityWin) return;
    Common::cityWin->jobs->hud.refreshShowMail();
    Common::cityWin->jobs->protocol.askForMail(); // some may have come meanwhile
}

void Mail::reSet()
{
    _mailTitle->setText("");
    showLongText(_mailTxt, "", {});
    _sendPlayer->setText("");
    _goodsList->setItems(Value::list());
}
