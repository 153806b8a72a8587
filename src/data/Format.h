#pragma once

#include "platform/base/Numbers.h"
#include "platform/base/Value.h"
#include "platform/time/Timer.h"

// Texts and numbers
std::string fill(std::string text, const std::vector<Value>& values);
/// Replaces {0}, {1} and so on with the values.
template <class... Values> std::string strReplace(std::string text, const Values&... values)
{
    return fill(std::move(text), {Value(values)...});
}
std::string convertNumToText(int64_t number); ///< from 10000 on in units of 10000
std::string numColor(int before, int now);    ///< red if the value fell, green if it rose
/// Whether a text is wider than the limit; Chinese characters count twice.
bool stringLength(std::string_view text, int limit = 12);
std::string stringCut(std::string_view text, int limit = 12);
std::string trimEnd(std::string text); ///< removes the spaces that keyboards add to a word
bool hasChineseChar(std::string_view text);
std::string replaceKey(std::string text); ///< removes # < > / \ " '
inline std::string replaceChatKey(std::string text) { return replaceKey(std::move(text)); }
std::string convertRankToABC(int rank);
std::string loadRank(int rank); ///< stars; one star counts two ranks
int HeroRankColor(int rank);
std::string HeroRankColorText(int rank);
inline bool isMix(int number) { return number >= 1 && number <= 3; }
inline double getForce(double mass1, double mass2, double distance) { return mass1 * mass2 / distance; }
Value clone(const Value& record); ///< a deep copy

// Times
std::string converSecondToDateString(double seconds); ///< 01:02:05
std::string converSecondToHourString(double seconds); ///< 01:02
std::string converSecondToMinString(double seconds);  ///< 02:05
int nowTimeSec();                                     ///< seconds since midnight
Date formatDateTime(const std::string& text);         ///< YYYY-MM-DD hh:mm:ss; "" is now
std::string formatDate(const Date& date, const std::string& pattern);
double TimeDifferenceByDate(const Date& a, const Date& b); ///< seconds, never negative
double TimeDifferenceByString(const std::string& from, const std::string& to);

// The texts of the static data
/// "" if there is none.
std::string selectLanguage(const std::string& name);
/// The name of the text for a status in the answer to a request.
inline std::string StatusTextKey(int code, int status) { return strReplace("{0}_{1}", code, status); }
