#pragma once

#include "data/Game.h"
#include "data/SQLite.h"
#include "platform/app/App.h"
#include "platform/base/Log.h"
#include "platform/time/Loop.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

/// Runs frames without drawing until everything is loaded.
inline void settle()
{
    do {
        Loop::waitForWork();
        App::instance().frame(1 / 60.0, false);
    } while (Loop::working());
}

/// Opens the game's render tree with the built package, without a window.
inline MainRender& openStage()
{
    std::string problem;
    setLogSink([](const std::string&) {});
    if (!App::instance().open({.offscreen = true}, problem)) throw std::runtime_error(problem);
    Files::setRoots(PACKAGE, "none");
    SQLite::setLocalSQLServer("sqlite.db");
    Common::gpuStage = make<GpuStage>();
    do settle();
    while (!Common::gpuStage->mainRender || !Common::gpuStage->mainRender->touchable());
    return *Common::gpuStage->mainRender;
}
