// Reading mail and taking its goods.
#include "server/State.h"

#include "platform/time/Clock.h"

namespace
{

Value mailOf(GameServer& server, const Request& request)
{
    return find(featureState(server, "Mail"), "UserMailId", request.number(0));
}

/// When a mail was sent. The first mails of an account are some days old.
std::string sendTime(const Value& mail)
{
    if (!mail.has("Sent")) mail.set("Sent", Clock::unixSeconds() - mail["DaysAgo"].toReal() * 86400);
    return timeText(mail["Sent"].toReal());
}

void list(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& mail : featureState(server, "Mail")) {
        std::string time = sendTime(mail);
        list.push(mail.copy());
        list.back().set("SendTime", time);
        list.back().remove("Goods");
        list.back().set("IsGoods", !mail["Goods"].empty());
    }
    server.push(12500, list);
}

void read(GameServer& server, const Request& request)
{
    Value mail = mailOf(server, request);
    server.push(12501, goodsOf(server, mail["Goods"]));
    if (mail.isRecord()) readMail(server, mail);
}

/// The client has taken the mail off its list already.
void take(GameServer& server, const Request& request)
{
    Value mail = mailOf(server, request);
    if (mail.isAbsent()) return; // repeated after a lost connection
    removeMail(server, mail);
    gain(server, mail["Goods"]);
}

/// Some stages bring a mail when they are cleared for the first time.
const OnDeed thanks{[](GameServer& server, const Deed& deed) {
    if (deed.what != TaskSort::ID_20_MoveToNext || timesDone(server, deed.what, deed.target) > 1) return;
    if (Value mail = server.data("stageMails")[std::to_string(deed.target)]; mail.isRecord()) sendMail(server, mail);
}};

const Answers mail{{12500, list}, {12501, read}, {12502, take}};

} // namespace
