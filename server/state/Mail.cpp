// The mailbox: part "Mail", newest first.
#include "server/State.h"

#include "platform/time/Clock.h"

static void tellUnread(Peer& peer)
{
    Value mails = part(peer, "Mail");
    int unread = 0;
    for (const Value& mail : mails) unread += !mail["IsReaded"].toBool();
    change(peer, {{"NewMailNum", unread}, {"IsMailShow", !mails.empty()}});
}

void sendMail(Peer& peer, const Value& mail)
{
    int last = 0;
    for (const Value& other : part(peer, "Mail")) last = std::max(last, other["UserMailId"].toInt());
    Value sent = deepCopy(mail);
    sent.merge(Value::record({{"UserMailId", last + 1}, {"IsReaded", false}, {"Sent", Clock::unixSeconds()}}));
    part(peer, "Mail").insert(0, sent);
    tellUnread(peer);
}

void readMail(Peer& peer, const Value& mail)
{
    if (mail["Goods"].empty()) return removeMail(peer, mail); // the open window still shows it
    mail.set("IsReaded", true);
    tellUnread(peer);
}

void removeMail(Peer& peer, const Value& mail)
{
    Value mails = part(peer, "Mail");
    if (int index = mails.indexOf(mail); index >= 0) mails.removeAt(index);
    tellUnread(peer);
}
