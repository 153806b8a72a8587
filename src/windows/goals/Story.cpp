#include "windows/goals/Story.h"

#include "data/Windows.h"

Story::Story(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory, bool isHoldWin)
    : BaseUI("Story", !isGoNextStory)
{
}

void Story::initDataPub(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory, bool isHoldWin)
{
    notBuilt("Story::initDataPub");
}
