#pragma once

#include "platform/net/Socket.h"

#include <deque>
#include <optional>

class NativeConfirm;

/// The one connection to the game server; Common::socketConn.
class ClientSocket : public Object
{
public:
    ClientSocket();

    void connectServer(const std::string& ip, int port);
    void reConnet(); ///< to the same address
    void closeSocket();
    bool isConnect() const { return _socket->connected(); }
    /// Whether the server also knows the player: after a reconnect that takes a while. Requests that were lost with the
    /// last connection are given up just before.
    bool isRestored() const { return isConnect() && _isRestored; }

    /// Sends a message; without a connection it is kept for later.
    void sendData(const Bytes& frame);
    /// Sends the kept messages; called when the server has accepted the reconnected player.
    void sendDataAgain();
    /// Deletes the kept messages; called when the login to which they belong has ended.
    void clearDataCache();

    void alertBreakTip();
    bool isAlertTip() const { return bool(_alertBoxRef.get()); }
    bool isConnecting() const { return _socket->connecting(); }

    // These decode the body of a message by its type, 1 to 6; empty if it is damaged.
    static std::optional<Value> readFloat(const Bytes& body);
    static std::optional<Value> readBoolean(const Bytes& body);
    static std::optional<Value> readList(const Bytes& body);
    static std::optional<Value> readInt(const Bytes& body);
    static std::optional<Value> readString(const Bytes& body);
    static std::optional<Value> readObject(const Bytes& body);

private:
    void onDispose() override { _socket->dispose(); }
    void connect();
    void connected();
    void dropped();
    void failed(Event& event);
    void receive();

    Ref<Socket> _socket = make<Socket>();
    bool _isRestored = true;
    std::string _ip;
    int _port = 0;
    std::deque<Bytes> _dataCache;
    Weak<NativeConfirm> _alertBoxRef;

    // The header of a message whose body hasn't arrived completely: the length of the body (4 bytes), the code of the
    // message (2) and the type of the body (1)
    bool _isReadHead = false;
    int _bodylen = 0, _seqtype = 0, _datatype = 0;
};
