#pragma once

/// Timers for values that change without a message of the server: stamina, skill points, the cooldown of strengthening.
void startReplyTimer();
int fullReplyTime(); ///< seconds until the stamina is full
void startSkillTime();
void startStrengthenTime();
