#pragma once

#include "kit/BaseUI.h"

/// The dialogue with an NPC.
class Story : public BaseUI
{
public:
    Story(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory, bool isHoldWin);

    virtual void initDataPub(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory,
                             bool isHoldWin = true);

    bool _isLoadFinish = false;
};
