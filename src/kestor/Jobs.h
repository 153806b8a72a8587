#pragma once

#include "kestor/Lifecycle.h"
#include "kestor/Messages.h"
#include "kestor/NativeLayer.h"
#include "kestor/Progress.h"
#include "kestor/Pulse.h"
#include "kestor/Scenes.h"
#include "kestor/Session.h"
#include "kestor/Updates.h"

namespace kestor
{

/// The parts of the controller, one for each job. A new one needs a line here.
struct Jobs {
    Kestor& main;
    NativeLayer natives{main};
    Lifecycle lifecycle{main};
    Session session{main};
    Updates updates{main};
    Pulse pulse{main};
    Messages messages{main};
    Progress progress{main};
    Scenes scenes{main};
};

} // namespace kestor
