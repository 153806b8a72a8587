/*
 * Writes and reads numbers with the highest byte first, whatever the order of the machine. Two
 * templates do the conversion, and floating-point numbers pass through them as their bit patterns.
 * Reading consumes the stream.
 */
#include "platform/net/ByteStream.h"

#include <bit>
#include <stdexcept>

template <class T> static void write(ByteStream& stream, T value)
{
    char bytes[sizeof value];
    // For 0x1234 the shifts are 8 and 0, which gives 0x12 and 0x34.
    for (size_t i = 0; i < sizeof value; ++i) bytes[i] = char(value >> 8 * (sizeof value - 1 - i));
    stream.writeBytes({bytes, sizeof bytes});
}

template <class T> static T read(ByteStream& stream)
{
    T value = 0;
    // Shifting in 64 unsigned bits avoids overflow of a signed type; the cast cuts the result to
    // its size.
    for (char byte : stream.readBytes(sizeof value)) value = T(uint64_t(value) << 8 | uint8_t(byte));
    return value;
}

void ByteStream::writeByte(int value) { write(*this, uint8_t(value)); }
void ByteStream::writeShort(int value) { write(*this, uint16_t(value)); }
void ByteStream::writeInt(int value) { write(*this, uint32_t(value)); }
void ByteStream::writeFloat(float value) { write(*this, std::bit_cast<uint32_t>(value)); }
void ByteStream::writeDouble(double value) { write(*this, std::bit_cast<uint64_t>(value)); }

// The result has a sign: a byte written as 200 comes back as -56.
int ByteStream::readByte() { return read<int8_t>(*this); }
int ByteStream::readShort() { return read<int16_t>(*this); }
int ByteStream::readInt() { return read<int32_t>(*this); }
float ByteStream::readFloat() { return std::bit_cast<float>(read<uint32_t>(*this)); }
double ByteStream::readDouble() { return std::bit_cast<double>(read<uint64_t>(*this)); }

Bytes ByteStream::readBytes(size_t count)
{
    // Checked first, so a failed read takes nothing.
    if (count > available()) throw std::out_of_range("read past the end");
    Bytes bytes = _bytes.substr(_at, count);
    _at += count;
    // Frees what was read once it is everything, or more than half of a long stream.
    if (_at == _bytes.size() || (_at > 1 << 16 && _at > _bytes.size() / 2)) {
        // In a long stream less is left than was read, so erasing moves fewer bytes than it frees.
        _bytes.erase(0, _at);
        _at = 0;
    }
    return bytes;
}
