#pragma once

#include "platform/io/Files.h"

#include <sodium.h>

constexpr const char* THE_SHELL_VERSION_CODE = "CODE_THE_NEW_VERSION_26";

/// The signed data of an updated program: the version of the launcher, the number of the program, and its bytes. The
/// file beside the program contains the signature (64 bytes) and the number as text.
inline crypto_sign_state signedState(const Bytes& program, std::string_view number)
{
    auto add = [](crypto_sign_state& state, std::string_view bytes) {
        crypto_sign_update(&state, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    };
    crypto_sign_state state;
    crypto_sign_init(&state);
    add(state, THE_SHELL_VERSION_CODE);
    add(state, " " + std::string(number) + "\n");
    add(state, program);
    return state;
}
