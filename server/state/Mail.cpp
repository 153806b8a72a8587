// The mailbox: part "Mail", newest first.
#include "server/State.h"

#include "platform/time/Clock.h"

static void tellUnread(GameServer& server)
{
    Value mails = featureState(server, "Mail");
    int unread = 0;
    for (const Value& mail : mails) unread += !mail["IsReaded"].toBool();
    change(server, {{"NewMailNum", unread}, {"IsMailShow", !mails.empty()}});
}

static const OnReturn again{tellUnread};
/// The mailbox may have been emptied by an earlier version, which kept the button.
static const UserInfoPart button{
    [](GameServer& server, const Value&) { server.player.set("IsMailShow", !featureState(server, "Mail").empty()); }};

void sendMail(GameServer& server, const Value& mail)
{
    int last = 0;
    for (const Value& other : featureState(server, "Mail")) last = std::max(last, other["UserMailId"].toInt());
    Value sent = deepCopy(mail);
    sent.merge(Value::record({{"UserMailId", last + 1}, {"IsReaded", false}, {"Sent", Clock::unixSeconds()}}));
    featureState(server, "Mail").insert(0, sent);
    tellUnread(server);
}

void readMail(GameServer& server, const Value& mail)
{
    if (mail["Goods"].empty()) return removeMail(server, mail); // the open window still shows it
    mail.set("IsReaded", true);
}

void removeMail(GameServer& server, const Value& mail)
{
    Value mails = featureState(server, "Mail");
    if (int index = mails.indexOf(mail); index >= 0) mails.removeAt(index);
    if (mails.empty()) tellUnread(server); // or the town would keep its button if this one had no goods
}
