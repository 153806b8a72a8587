#pragma once

/// Values that grow back while the server is silent.
void startReplyTimer();
int fullReplyTime(); ///< seconds until the stamina is full
void startSkillTime();
void startStrengthenTime();
