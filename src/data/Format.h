#pragma once

#include "platform/base/Numbers.h"
#include "platform/base/Value.h"
#include "platform/time/Timer.h"

// Texts and numbers
std::string fill(std::string text, const std::vector<Value>& values);
/// Puts the values in place of {0}, {1} and so on, one after the other.
template <class... Values> std::string strReplace(std::string text, const Values&... values)
{
    return fill(std::move(text), {Value(values)...});
}
std::string convertNumToText(int64_t number); ///< from 10000 on in ten-thousands
std::string numColor(int before, int now);    ///< red when it fell, green when it rose
/// Whether a text is wider than the limit; Chinese characters count twice.
bool stringLength(std::string_view text, int limit = 12);
std::string stringCut(std::string_view text, int limit = 12);
bool hasChineseChar(std::string_view text);
std::string replaceKey(std::string text); ///< without # < > / \ " '
inline std::string replaceChatKey(std::string text) { return replaceKey(std::move(text)); }
std::string convertRankToABC(int rank);
std::string loadRank(int rank); ///< a row of stars, two ranks each
int HeroRankColor(int rank);
std::string HeroRankColorText(int rank);
inline bool isMix(int number) { return number >= 1 && number <= 3; }
inline double getForce(double mass1, double mass2, double distance) { return mass1 * mass2 / distance; }
Value clone(const Value& record); ///< with all that it holds

// Times
std::string converSecondToDateString(double seconds); ///< 01:02:05
std::string converSecondToHourString(double seconds); ///< 01:02
std::string converSecondToMinString(double seconds);  ///< 02:05
int nowTimeSec();                                     ///< since midnight
Date formatDateTime(const std::string& text);         ///< YYYY-MM-DD hh:mm:ss; "" is now
std::string formatDate(const Date& date, const std::string& pattern);
double TimeDifferenceByDate(const Date& a, const Date& b); ///< seconds, never negative
double TimeDifferenceByString(const std::string& from, const std::string& to);

// The texts of the static data
/// "" when there is none.
std::string selectLanguage(const std::string& name);
/// The text by which a window words a reply with a status.
inline std::string StatusTextKey(int code, int status) { return strReplace("{0}_{1}", code, status); }
