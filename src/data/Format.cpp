/*
 * Turns numbers, ranks and times into display texts, and measures, cuts and cleans UTF-8 texts.
 * The functions keep no state and mostly build on one another: stringLength asks stringCut, the
 * shorter time texts are cut from the full one, and differences between date texts go through
 * formatDateTime. Values out of range mostly give a neutral result, such as white or an empty
 * text, instead of an error.
 */
#include "data/Format.h"

#include "data/SQLite.h"
#include "platform/base/Numbers.h"
#include "platform/net/Amf.h"

#include <array>
#include <fmt/format.h>

std::string fill(std::string text, const std::vector<Value>& values)
{
    // The values go in one after the other, so a first value that contains "{1}" has that part
    // replaced in the next round. Placeholders without a value stay in the text.
    for (size_t i = 0; i < values.size(); ++i)
        text = replaceAll(std::move(text), fmt::format("{{{}}}", i), values[i].toText());
    return text;
}

std::string convertNumToText(int64_t number)
{
    // The division drops the rest: 25999 becomes "2万". Negative numbers are below 10000 and are
    // written in full.
    return number < 10000 ? fmt::format("{}", number) : fmt::format("{}万", number / 10000);
}

std::string numColor(int before, int now) { return before > now ? "#FF0000" : before < now ? "#00FF00" : "#FFFFFF"; }

/// The length of a character in bytes and its width, found by its first byte.
static std::pair<size_t, int> measure(char first)
{
    uint8_t byte = uint8_t(first);
    // First bytes below 0xC4 cover the characters up to U+00FF, which count once. A stray
    // continuation byte counts as one byte, so the loop in stringCut still moves on.
    if (byte < 0xC4) return {byte < 0xC0 ? 1 : 2, 1};
    if (byte < 0xF0) return {byte < 0xE0 ? 2 : 3, 2};
    return {4, 4};
}

std::string stringCut(std::string_view text, int limit)
{
    size_t end = 0;
    while (end < text.size()) {
        auto [bytes, width] = measure(text[end]);
        // The character that would pass the limit is left out whole. With limit 3, "a中b" leaves 2,
        // then 0, then -1, and the result is "a中".
        if ((limit -= width) < 0) break;
        end += bytes;
    }
    return std::string(text.substr(0, end));
}

bool stringLength(std::string_view text, int limit) { return stringCut(text, limit).size() < text.size(); }

std::string trimEnd(std::string text)
{
    // For a text of spaces only, the search gives npos; npos + 1 wraps to 0, and the whole text is
    // erased.
    text.erase(text.find_last_not_of(' ') + 1);
    return text;
}

/// True for all characters beyond U+00FF.
bool hasChineseChar(std::string_view text)
{
    // Continuation bytes are below 0xC0, so only the first byte of a character can match.
    return std::ranges::any_of(text, [](char c) { return uint8_t(c) >= 0xC4; });
}

std::string replaceKey(std::string text)
{
    // The listed characters are single ASCII bytes, which never occur inside a longer UTF-8
    // character, so no character is split.
    std::erase_if(text, [](char c) { return std::string_view("#<>/\\\"'").find(c) != std::string_view::npos; });
    return text;
}

// Rank 1 gives "D" and rank 5 gives "S".
std::string convertRankToABC(int rank) { return rank >= 1 && rank <= 5 ? std::string(1, "DCBAS"[rank - 1]) : ""; }

std::string loadRank(int rank)
{
    std::string stars;
    // Rank 5 gives two full stars here and a hollow one for the odd rank left over.
    for (int i = 0; i < rank / 2; ++i) stars += "★";
    return rank % 2 ? stars + "☆" : stars;
}

int HeroRankColor(int rank)
{
    constexpr std::array colors{0xFFFFFF, 0x00FF96, 0x0066FF, 0x7E00FF, 0xFF6600, 0xFFFF00};
    return rank >= 1 && rank <= 6 ? colors[size_t(rank - 1)] : 0xFFFFFF;
}

// The padding to six digits matters for colours with a low red part: 0x00FF96 must become
// "#00FF96", not "#FF96".
std::string HeroRankColorText(int rank) { return fmt::format("#{:06X}", HeroRankColor(rank)); }

// Writing the record out and reading it back shares nothing with the original. If it can't be read
// back, the result is a default Value.
Value clone(const Value& record) { return decodeAmf(encodeAmf(record)).value_or(Value()); }

std::string converSecondToDateString(double seconds)
{
    int64_t whole = int64_t(seconds);
    // Fractions of a second are dropped, and hours don't wrap at a day: 90000 gives "25:00:00".
    return fmt::format("{:02}:{:02}:{:02}", whole / 3600, whole % 3600 / 60, whole % 60);
}

std::string converSecondToHourString(double seconds)
{
    std::string text = converSecondToDateString(seconds);
    return text.substr(0, text.size() - 3);
}

std::string converSecondToMinString(double seconds)
{
    std::string text = converSecondToDateString(seconds);
    // The last five characters are minutes and seconds; whole hours are lost, so 3725 gives
    // "02:05".
    return text.substr(text.size() - 5);
}

int nowTimeSec()
{
    Date now = Clock::date();
    return now.hour * 3600 + now.minute * 60 + now.second;
}

Date formatDateTime(const std::string& text)
{
    if (text.empty()) return Clock::date();
    auto parts = split(text, " ");
    // The last word is taken as the time and the word before it as the day, so a single word is
    // read as a time.
    auto time = split(parts.back(), ":");
    auto day = split(parts.size() > 1 ? parts[parts.size() - 2] : "", "-");
    // Parts that are missing become empty texts, so that "2000-05-01 12:30" can still be read up
    // to time[2].
    time.resize(3);
    day.resize(3);
    auto number = [](const std::string& digits) { return Value(digits).toInt(); };
    Date date{number(day[0]), number(day[1]), number(day[2]), number(time[0]), number(time[1]), number(time[2])};
    return Clock::dateOf(Clock::unixSecondsOf(date));
}

std::string formatDate(const Date& date, const std::string& pattern)
{
    std::string text;
    for (size_t from = 0, to; from < pattern.size(); from = to) {
        // A run of the same character is one field, and its length is the width. The minimum ends
        // the last run at the end of the pattern.
        to = std::min(pattern.find_first_not_of(pattern[from], from), pattern.size());
        constexpr std::string_view letters = "YMDhms";
        size_t letter = letters.find(pattern[from]);
        if (letter == letters.npos) {
            text.append(pattern, from, to - from);
            continue;
        }
        int number = std::array{date.year, date.month, date.day, date.hour, date.minute, date.second}[letter];
        size_t width = to - from;
        std::string digits = fmt::format("{:0{}}", number, width);
        // Wider fields are padded or cut to their last digits: for the year 2024 "YY" gives "24",
        // for May "MM" gives "05". A single letter writes the number in full.
        text += width > 1 ? digits.substr(digits.size() - width) : digits;
    }
    return text;
}

double TimeDifferenceByDate(const Date& a, const Date& b)
{
    return std::abs(Clock::unixSecondsOf(a) - Clock::unixSecondsOf(b));
}

double TimeDifferenceByString(const std::string& from, const std::string& to)
{
    // Unlike TimeDifferenceByDate this keeps the sign: it is negative if the second time is the
    // earlier one.
    return Clock::unixSecondsOf(formatDateTime(to)) - Clock::unixSecondsOf(formatDateTime(from));
}

std::string selectLanguage(const std::string& name)
{
    // Callers get an empty text instead of an exception when the query fails. The name is bound as
    // a parameter, so quotes in it don't end the SQL text.
    try {
        return SQLite::query("SELECT Info FROM language WHERE Name = :name",
                             SqlParameter::record({{"name", name}}))[0]["Info"]
            .toText();
    } catch (const std::exception&) {
        return {}; // logged already
    }
}
