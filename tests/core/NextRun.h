#pragma once

#include "core/Folder.h"

#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>

/// Runs a disabled test of this program in a new process, on the same stored files.
inline void nextRun(const std::string& test, const std::filesystem::path& storage)
{
    Store::waitForWrites();
    setenv("STORAGE", storage.c_str(), 1);
    std::string self = std::filesystem::read_symlink("/proc/self/exe"), filter = "--gtest_filter=*" + test;
    char* arguments[] = {self.data(), filter.data(), const_cast<char*>("--gtest_also_run_disabled_tests"), nullptr};
    pid_t child = 0;
    int status = -1;
    posix_spawn(&child, self.c_str(), nullptr, nullptr, arguments, environ);
    while (waitpid(child, &status, WNOHANG) == 0) {
        Loop::run(); // this program may be its server
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(status, 0) << test;
}
