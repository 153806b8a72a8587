// Signs the game program of an update. The first command makes a key and prints its public half, for `updateKey` in the
// settings. The second one writes PROGRAM.sig.
//
//     signer new KEYFILE
//     signer KEYFILE NUMBER PROGRAM
//
// Devices refuse a lower number than that of a program that they have run.
#include "GameShell.h"

#include <charconv>
#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

static unsigned char* raw(Bytes& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

static int fail(const std::string& problem)
{
    std::fprintf(stderr, "%s\n", problem.c_str());
    return 1;
}

static int makeKey(const char* file)
{
    Bytes secret(crypto_sign_SECRETKEYBYTES, 0), open(crypto_sign_PUBLICKEYBYTES, 0);
    crypto_sign_keypair(raw(open), raw(secret));
    int out = ::open(file, O_WRONLY | O_CREAT | O_EXCL, 0600);
    if (out < 0 || write(out, secret.data(), secret.size()) != ssize_t(secret.size()) || close(out) != 0)
        return fail("cannot make " + std::string(file) + ": it must be a new file");
    char hex[2 * crypto_sign_PUBLICKEYBYTES + 1];
    std::printf("%s\n", sodium_bin2hex(hex, sizeof hex, raw(open), open.size()));
    return 0;
}

static int sign(const char* keyFile, std::string_view number, const std::string& program)
{
    auto secret = Files::load(keyFile), bytes = Files::load(program);
    int64_t value = 0;
    auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), value);
    if (!secret || secret->size() != crypto_sign_SECRETKEYBYTES)
        return fail("no secret key in " + std::string(keyFile));
    if (error != std::errc() || end != number.data() + number.size() || value < 1)
        return fail("the number must be a whole one from 1 on");
    if (!bytes) return fail("cannot read " + program);
    Bytes signature(crypto_sign_BYTES, 0);
    crypto_sign_state state = signedState(*bytes, number);
    crypto_sign_final_create(&state, raw(signature), nullptr, raw(*secret));
    return Files::save(program + ".sig", signature.append(number)) ? 0 : 1;
}

int main(int count, char** arguments)
{
    if (sodium_init() < 0) return fail("the system has no randomness");
    if (count == 3 && arguments[1] == std::string_view("new")) return makeKey(arguments[2]);
    if (count == 4) return sign(arguments[1], arguments[2], arguments[3]);
    return fail("signer new KEYFILE, or signer KEYFILE NUMBER PROGRAM");
}
