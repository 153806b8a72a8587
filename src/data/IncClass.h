#pragma once

#include "platform/base/Numbers.h"
#include "platform/base/Value.h"
#include "platform/time/Timer.h"

class BaseUI;
class Bitmap;
class Container;
class Node;
class QuadBatch;
class RoleObj;
class TextInput;
class Texture;
class Xml;

/// Helpers that every part of the game calls.
namespace IncClass
{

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
std::string replaceChatKey(std::string text);
std::string convertRankToABC(int rank);
std::string loadRank(int rank); ///< a row of stars, two ranks each
int HeroRankColor(int rank);
std::string HeroRankColorText(int rank);
double randomNumber(double low, double high); ///< whole steps above low
bool isMix(int number);
double getForce(double mass1, double mass2, double distance);
Value clone(const Value& record);
void TextInputMax(TextInput* input, int max = -1);
void addRdsTextInput(TextInput* input, bool isAdd, int max = 99);

// Times
std::string converSecondToDateString(double seconds); ///< 01:02:05
std::string converSecondToHourString(double seconds); ///< 01:02
std::string converSecondToMinString(double seconds);  ///< 02:05
int nowTimeSec();                                     ///< since midnight
Date formatDateTime(const std::string& text);         ///< YYYY-MM-DD hh:mm:ss; "" is now
std::string formatDate(const Date& date, const std::string& pattern);
double TimeDifferenceByDate(const Date& a, const Date& b);
double TimeDifferenceByString(const std::string& from, const std::string& to);

// The texts of the static data
/// "" when there is none.
std::string selectLanguage(const std::string& name);
/// The text by which a window words a reply with a status.
inline std::string StatusTextKey(int code, int status) { return strReplace("{0}_{1}", code, status); }

// The player's heroes
std::string getRoleName(int roleId);
Value getHighestLv(); ///< a record {RoleId, Lv}
RoleObj* getLeaderRole();
int getRoleHeroId(int roleId);
bool isMyTeamById(int id);
std::string strByRoleList(); ///< the line-up as hero ids, the leader first

// What is open
bool isHaveButton(int id);
bool isHaveOtherButton(int id);
/// True when the stage's content is not installed; the question whether to fetch it is then open.
bool isHavePack(int hard, int chapterId);
bool isHavePackByStreetId(int groupCityStreetId);

// The limits of an elite stage
void setLimitType(const Value& limits);
void clearType();

/// How many looks of hero classes 2 to 5 are loaded.
int getTextureNum();

// On the screen
/// Shakes it sideways for a moment.
void judder(Node* object);
void setGray(Node* control, bool enabled = true);     ///< enables a button
void setGrayAble(Node* control, bool normal = false); ///< greys a picture or a button
void setBroad(Node* text);                            ///< a thin dark outline
/// A bubble at the target; the direction is the side on which it stands.
void callOut(Node* target, const std::string& html, const std::string& direction = "any", bool lock = false);
void addMaskToBox(Container* box);
void judderFight(Node* mapLayer); ///< one jolt of the battle's ground
/// Moves there, rests, fades away; the second one fades in first and leaves while it fades.
void moveEffect(Node* object, double x, double y, bool dispose = true, double seconds = 0.5);
void moveEffect2(Node* object, double x, double y, bool dispose = true, double seconds = 0.5);
/// A picture that the tables name for a window, or the frames of a strip, cut from one of its atlases.
Ref<Texture> selectResByName(const Texture* atlas, const std::string& layout, const std::string& picName);
std::vector<Ref<Texture>> selectResArrByName(const Texture* atlas, const std::string& layout,
                                             const std::string& picName);
/// Plays a strip of the window's pictures once, on the window or among the actors.
void showEffect(const std::string& strip, double x, double y, BaseUI* window);
void showEffectInRole(const std::string& strip, double x, double y, BaseUI* window);
// A number in pictures named prefix + digit, of the common atlas or of a window's
void changeImgNum(int number, QuadBatch* batch, const std::string& prefix);
void changeImgStrByRes(const std::string& text, QuadBatch* batch, const std::string& prefix, const BaseUI* window,
                       double step = 0);
inline void changeImgNumByRes(int number, QuadBatch* batch, const std::string& prefix, const BaseUI* window,
                              double step = 0)
{
    changeImgStrByRes(Value(number).toText(), batch, prefix, window, step);
}
Xml selectXmlVo(const Xml& xml, const std::string& name);

// Pictures in memory
Ref<Bitmap> converTextToBitmap(const std::string& html, unsigned color = 0xFFFFFF, int width = 20, int height = 20,
                               double size = 12, const std::string& align = "left", bool bold = false);
/// A soft halo; sorts the radii from large to small.
Ref<Bitmap> drawRound(std::vector<double>& radii, unsigned color = 0x00C0FF, double alpha = 0.06);
/// One corner for each value, as far from the middle.
Ref<Bitmap> hexagon(const std::vector<double>& values, double min, double max, double rotation = 0);
inline bool crossRect(const Rect& a, const Rect& b) { return a.intersects(b); }
void delay(Object* owner, std::function<void()> call, Ms time = 350ms, int times = 1);
void pauseMovie(Ms time); ///< stops all frames

bool isPc();

// Asked for here and there, and without an effect
inline void setRed(Node* control, bool red = true) {}
inline void twinkle(Node* target, int repeats = 5, unsigned color = 0xFF0000, double blur = 1, double step = 0.3) {}
inline void cleartwinkle(Node* target) {}
inline void openUrl(const std::string& address, const std::string& target = "_top") {}
inline void traceHitNum(int userId, int hitNum) {}

// Values that grow back while the server is silent
void startReplyTimer();
int fullReplyTime(); ///< seconds until the stamina is full
void startSkillTime();
void startStrengthenTime();

/// The streets from the one after `from` up to `to`, each {x, id}; within the current group or over all.
Value findRoad(int from, int to);
Value findRoad_All(int from, int to);

} // namespace IncClass
