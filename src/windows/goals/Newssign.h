#pragma once

#include "childclass/NewssignClass.h"

/// The notices of the server, each with its text.
class Newssign : public NewssignClass
{
private:
    void initialize() override;
    void showNotice();
};
