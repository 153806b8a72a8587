#pragma once

#include "city/City.h"
#include "city/Dummy.h"
#include "game/ControllerTest.h"
#include "kit/AlertMessage.h"
#include "platform/text/TextNode.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

/// The whole game, signed in and standing in the town.
class TownTest : public ControllerTest
{
protected:
    void enterTown()
    {
        enterGame();
        ASSERT_TRUE(wait([&] { return Common::cityWin && city()._myHero && !main->_mask; }));
    }
    /// Runs the game until the condition holds, at most a minute.
    template <class F> bool wait(F holds)
    {
        for (int i = 0; i < 600 && !holds(); ++i) {
            step(0.1);
            settle();
        }
        return holds();
    }
    /// Opens a window and waits until it is loaded and in its place.
    void open(const std::function<void()>& window)
    {
        window();
        settle();
        step(1);
        settle();
    }
    /// The text of the last toast.
    static std::string toast()
    {
        std::string last;
        const Container& notices = *Common::gpuStage->mainRender->notices;
        for (int i = 0; i < notices.count(); ++i)
            if (auto* message = dynamic_cast<AlertMessage*>(notices.childAt(i)))
                last = static_cast<TextNode*>(message->childAt(2))->text();
        return last;
    }
    City& city() { return *Common::cityWin.get(); }
    Hero* hero(const std::string& name)
    {
        return dynamic_cast<Hero*>(Common::gpuStage->roleRender->_roleSprite->child(name));
    }
};
