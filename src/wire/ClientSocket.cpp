/*
 * Keeps the connection to the server and cuts its byte stream into messages. Each has a head with
 * length, sequence type and data type; the body is decoded by data type and passed to
 * `DataRequestPack::Receive`. Frames sent without a connection wait in `_dataCache` for
 * `sendDataAgain`. A lost or failed connection ends in `dropped`, which asks the player whether to
 * connect again.
 */
#include "wire/ClientSocket.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "native/NativeConfirm.h"
#include "platform/base/Log.h"
#include "platform/io/StartMark.h"
#include "platform/net/Amf.h"
#include "wire/DataRequestPack.h"

// Four bytes of length, two of sequence type and one of data type.
constexpr size_t kHeadSize = 7;
constexpr int kLongestBody = 16 << 20;
constexpr int kReconnect = 10099;

ClientSocket::ClientSocket()
{
    listen(_socket.get(), "connect", this, &ClientSocket::connected);
    listen(_socket.get(), "close", this, &ClientSocket::dropped);
    listen(_socket.get(), "ioError", this, &ClientSocket::failed);
    listen(_socket.get(), "socketData", this, &ClientSocket::receive);
}

void ClientSocket::connectServer(const std::string& ip, int port)
{
    // Frames waiting for one server must not go to another.
    if (ip != _ip || port != _port) clearDataCache();
    _ip = ip;
    _port = port;
    connect();
}

void ClientSocket::reConnet()
{
    closeSocket();
    connect();
}

void ClientSocket::connect()
{
    // Calling this while connected or connecting changes nothing.
    if (isConnect() || _socket->connecting()) return;
    if (Kestor* main = Common::gameMain.get()) main->jobs->natives.addLoading();
    // A head left from the old connection would be matched with the first bytes of the new one.
    _isReadHead = false;
    _socket->connect(_ip, _port);
}

void ClientSocket::connected()
{
    logDebug("连接成功");
    pendingRequests::onNewConnection();
    _isRestored = !Common::userId; // before the login there is nothing to restore
    Kestor* main = Common::gameMain.get();
    if (!main) return;
    main->jobs->session.sendReConnect();
    main->jobs->natives.removeLoading();
    if (_alertBoxRef) _alertBoxRef->removeMe();
    main->connetSuccess();
}

void ClientSocket::closeSocket()
{
    _socket->close();
    _isReadHead = false;
}

void ClientSocket::dropped()
{
    StartMark::pause();
    closeSocket();
    alertBreakTip();
}

void ClientSocket::failed(Event& event)
{
    logLine("连接失败：" + event.data.toText());
    dropped();
}

void ClientSocket::alertBreakTip()
{
    Kestor* main = Common::gameMain.get();
    if (!main) return;
    main->jobs->natives.removeLoading();
    // One box is enough, even if several events report the same loss.
    if (isAlertTip()) return;
    NativeConfirm* box = main->createNativeConfirm("提示", Inter::Login_OutByInternetBad);
    _alertBoxRef = box;
    listen(box, "complete", this, [this] {
        _alertBoxRef = nullptr;
        connect();
    });
    listen(box, "cancel", this, [this] {
        _alertBoxRef = nullptr;
        // With the login window open there is nothing to go back to.
        if (!Common::loginWin && Common::gameMain) Common::gameMain->jobs->session.backLogin();
    });
}

void ClientSocket::sendData(const Bytes& frame)
{
    if (!isConnect()) return _dataCache.push_back(frame);
    try {
        _socket->write(frame);
    } catch (const std::runtime_error&) {
        // An event will report the lost connection.
    }
}

void ClientSocket::clearDataCache()
{
    _dataCache.clear();
    pendingRequests::forget();
}

void ClientSocket::sendDataAgain()
{
    pendingRequests::resend([this] {
        // Checked before each frame, because without a connection `sendData` would append the
        // frame to this same queue and the loop would not end.
        while (isConnect() && !_dataCache.empty()) {
            sendData(_dataCache.front());
            _dataCache.pop_front();
        }
    });
}

using Reader = std::optional<Value> (*)(const Bytes&);
// Ordered by data type, which starts at 1: type 4 takes entry 3, `readInt`.
constexpr Reader kReaders[] = {ClientSocket::readFloat, ClientSocket::readBoolean, ClientSocket::readList,
                               ClientSocket::readInt,   ClientSocket::readString,  ClientSocket::readObject};

void ClientSocket::receive()
{
    // One event can bring several messages, and handling one of them can close the connection.
    while (isConnect()) {
        ByteStream& input = _socket->input();
        if (!_isReadHead) {
            if (input.available() < kHeadSize) return;
            // A negative length counts as 0.
            _bodylen = std::max(input.readInt(), 0);
            _seqtype = input.readShort();
            _datatype = input.readByte();
            // A body above 16 MiB (16,777,216 bytes) is not waited for; the connection is given
            // up.
            if (_bodylen > kLongestBody) return dropped();
            _isReadHead = true;
        }
        // If 400 of 1000 bytes are there, the head stays remembered and the next event continues
        // at this check.
        if (input.available() < size_t(_bodylen)) return;
        _isReadHead = false;
        Bytes body = input.readBytes(size_t(_bodylen));
        std::optional<Value> value;
        // An empty body or an unknown type yields no value, and the request is then skipped rather
        // than answered.
        if (!body.empty() && _datatype >= 1 && _datatype <= 6) value = kReaders[_datatype - 1](body);
        if (value && !value->isAbsent())
            guarded([&] { DataRequestPack::Receive(_seqtype, *value); });
        else
            pendingRequests::skip(_seqtype);
        _isRestored |= _seqtype == kReconnect; // whatever it answers
    }
}

std::optional<Value> ClientSocket::readFloat(const Bytes& body)
{
    // A body too short for its type gives no value, so `receive` skips it.
    if (body.size() < 4) return {};
    return double(ByteStream(body).readFloat());
}

std::optional<Value> ClientSocket::readBoolean(const Bytes& body)
{
    if (body.empty()) return {};
    return body[0] != 0;
}

std::optional<Value> ClientSocket::readInt(const Bytes& body)
{
    if (body.size() < 4) return {};
    return ByteStream(body).readInt();
}

std::optional<Value> ClientSocket::readString(const Bytes& body) { return Value(body); }
std::optional<Value> ClientSocket::readList(const Bytes& body) { return decodeAmf(body); }
std::optional<Value> ClientSocket::readObject(const Bytes& body) { return decodeAmf(body); }
