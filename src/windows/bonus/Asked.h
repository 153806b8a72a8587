#pragma once

#include <deque>

/// Which guardian or bonus an answer is about, and whether it rose: answers don't tell, but come in the order of the
/// requests.
class Asked
{
public:
    struct Request {
        int id = 0; ///< 0 = nobody asked
        bool rises = false;
    };
    void ask(int id, bool rises = false);
    Request answered();
    void forgetRises(); ///< another one is shown: what rises meanwhile isn't celebrated

private:
    struct Sent : Request {
        double at;
    };
    std::deque<Sent> _sent;
};

/// While that sequence runs, the guide lies over the window that has just shown what it waited for, and goes on.
void goOnInGuide(int sort);
