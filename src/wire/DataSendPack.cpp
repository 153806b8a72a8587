#include "wire/DataSendPack.h"

#include "data/Game.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "platform/net/ByteStream.h"
#include "wire/ClientSocket.h"

/// Whether the game waits for the answer, as in fights and dialogues. If that takes long, the busy spinner appears.
static bool isAwaited(int code)
{
    return (code >= 10200 && code <= 10299 && code != 10253 && code != 10256) || (code >= 10700 && code <= 10799);
}

void DataSendPack::SendList(int code, const Value& fields)
{
    Bytes body = fields.join("|");
    if (!body.empty()) std::swap(body.front(), body.back());
    ByteStream frame;
    frame.writeShort(code);
    frame.writeInt(int(body.size()));
    frame.writeBytes(body);
    if (Kestor* main = Common::gameMain.get(); main && isAwaited(code)) main->jobs->pulse.requetStart();
    DoSendData(frame.bytes());
    ++sent;
}

void DataSendPack::DoSendData(const Bytes& frame)
{
    if (ClientSocket* socket = Common::socketConn) socket->sendData(frame);
}
