#include "parkour/Parkour.h"

#include "data/NotBuilt.h"
#include "data/Windows.h"

Parkour::Parkour(int chapterId) { notBuilt("Parkour"); }
void Parkour::dataReceive(int code, const Value& body) { notBuilt("Parkour::dataReceive"); }
void Parkour::closeParkour() { notBuilt("Parkour::closeParkour"); }
