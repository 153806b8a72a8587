#pragma once

#include "platform/io/Files.h"

/// Bytes in big-endian order: written at the end, read from the front.
class ByteStream
{
public:
    ByteStream() = default;
    explicit ByteStream(Bytes bytes) : _bytes(std::move(bytes)) {}

    void writeByte(int value);
    void writeShort(int value);
    void writeInt(int value);
    void writeFloat(float value);
    void writeDouble(double value);
    void writeBytes(std::string_view bytes) { _bytes.append(bytes); }

    // Reading past the end throws std::out_of_range.
    int readByte(); ///< signed
    int readShort();
    int readInt();
    float readFloat();
    double readDouble();
    Bytes readBytes(size_t count);

    size_t available() const { return _bytes.size() - _at; }
    const Bytes& bytes() const { return _bytes; }

private:
    Bytes _bytes;
    size_t _at = 0;
};
