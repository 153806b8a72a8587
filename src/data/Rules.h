#pragma once

#include "platform/base/Value.h"

// What is open
bool isHaveButton(int id);
bool isHaveOtherButton(int id);
/// True when the stage's content is not installed; the question whether to fetch it is then open.
bool isHavePack(int hard, int chapterId);
bool isHavePackByStreetId(int groupCityStreetId);

bool isPc();

/// The streets from the one after `from` up to `to`, each {x, id}; within the current group or over all.
Value findRoad(int from, int to);
Value findRoad_All(int from, int to);

double randomNumber(double low, double high); ///< whole steps above low
