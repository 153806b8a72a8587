// Reading mail and taking its goods.
#include "server/State.h"

#include "platform/time/Clock.h"

namespace
{

Value mailOf(Peer& peer, const Request& request) { return find(part(peer, "Mail"), "UserMailId", request.number(0)); }

/// When a mail was sent. The first mails of an account are some days old.
std::string sendTime(const Value& mail)
{
    if (!mail.has("Sent")) mail.set("Sent", Clock::unixSeconds() - mail["DaysAgo"].toReal() * 86400);
    return timeText(mail["Sent"].toReal());
}

void list(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& mail : part(peer, "Mail")) {
        std::string time = sendTime(mail);
        list.push(mail.copy());
        list.back().set("SendTime", time);
        list.back().remove("Goods");
        list.back().set("IsGoods", !mail["Goods"].empty());
    }
    peer.push(12500, list);
}

void read(Peer& peer, const Request& request)
{
    Value mail = mailOf(peer, request);
    peer.push(12501, goodsOf(peer, mail["Goods"]));
    if (mail.isRecord()) readMail(peer, mail);
}

/// The client has taken the mail off its list already.
void take(Peer& peer, const Request& request)
{
    Value mail = mailOf(peer, request);
    if (mail.isAbsent()) return; // repeated after a lost connection
    removeMail(peer, mail);
    gain(peer, mail["Goods"]);
}

/// Some stages bring a mail when they are cleared for the first time.
const OnDeed thanks{[](Peer& peer, const Deed& deed) {
    if (deed.what != TaskSort::ID_20_MoveToNext || done(peer, deed.what, deed.target) > 1) return;
    if (Value mail = peer.data("stageMails")[std::to_string(deed.target)]; mail.isRecord()) sendMail(peer, mail);
}};

const Answers mail{{12500, list}, {12501, read}, {12502, take}};

} // namespace
