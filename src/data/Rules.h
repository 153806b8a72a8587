#pragma once

#include "platform/base/Value.h"

// What is unlocked
bool isHaveButton(int id);
bool isHaveOtherButton(int id);
/// True if the files of a stage are missing; then the player is asked to download them.
bool isHavePack(int hard, int chapterId);
bool isHavePackByStreetId(int groupCityStreetId);

bool isPc();

/// The streets on the way from `from` (excluded) to `to`, each {x, id}. The first function searches the current group
/// only, the second one all streets.
Value findRoad(int from, int to);
Value findRoad_All(int from, int to);

double randomNumber(double low, double high); ///< low, low + 1 and so on, always less than high
