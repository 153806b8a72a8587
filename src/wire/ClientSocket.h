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

    /// Writes a frame, or keeps it while there is no connection.
    void sendData(const Bytes& frame);
    /// Sends what was kept; the controller asks for it once the server has taken the player back.
    void sendDataAgain();
    /// What was kept belongs to one login: forgotten when that ends.
    void clearDataCache();

    void alertBreakTip();
    bool isAlertTip() const { return bool(_alertBoxRef.get()); }
    bool isConnecting() const { return _socket->connecting(); }

    // The bodies of replies by their type; none when a body is damaged.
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
    std::string _ip;
    int _port = 0;
    std::deque<Bytes> _dataCache;
    Weak<NativeConfirm> _alertBoxRef;

    // The head of a reply whose body has not arrived whole
    bool _isReadHead = false;
    int _bodylen = 0, _seqtype = 0, _datatype = 0;
};
