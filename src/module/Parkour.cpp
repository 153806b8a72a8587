/*
 * Passes the name of each called Parkour member to notBuilt() and ignores the arguments.
 */
#include "module/Parkour.h"

#include "common/Windows.h"

Parkour::Parkour(int chapterId) { notBuilt("Parkour"); }
void Parkour::dataReceive(int code, const Value& body) { notBuilt("Parkour::dataReceive"); }
void Parkour::closeParkour() { notBuilt("Parkour::closeParkour"); }
