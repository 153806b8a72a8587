/*
 * Passes City:: names to notBuilt() and keeps no tasks: the lists and changes that are handed in
 * aren't read.
 */
#include "module/city/TaskList.h"

#include "common/Windows.h"

namespace city
{

// Movement::start() reports under this same label.
void TaskList::start() { notBuilt("City::start"); }
void TaskList::stop() { notBuilt("City::stop"); }
void TaskList::getTaskList(const Value& tasks) { notBuilt("City::getTaskList"); }
void TaskList::refreshTaskList(const Value& changes) { notBuilt("City::refreshTaskList"); }
void TaskList::getFinishTask(int status) { notBuilt("City::getFinishTask"); }
void TaskList::clickTask(const Value& task) { notBuilt("City::clickTask"); }
void TaskList::chooseTaskByNew() { notBuilt("City::chooseTaskByNew"); }
void TaskList::chooseTaskByOther() { notBuilt("City::chooseTaskByOther"); }
void TaskList::talkBtChange() { notBuilt("City::talkBtChange"); }
// City::talkToNpc() leads here through _tasks, so the label names the method where the call began.
void TaskList::talkToNpc() { notBuilt("City::talkToNpc"); }

} // namespace city
