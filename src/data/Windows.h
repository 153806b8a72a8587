#pragma once

#include "platform/base/Value.h"

class BaseUI;

class Achieve;
class Activities;
class Alchemy;
class Arena;
class Bag;
class Battle;
class BattleReport;
class BeComeStrong;
class BigMap;
class Card;
class Chat;
class City;
class Daily;
class DoubleHit;
class Employ;
class Fashionshop;
class Feed;
class First;
class Force;
class Guide;
class Guild;
class Guild3;
class Helper;
class Magic;
class Mail;
class Maze;
class MoneyTree;
class NewGuide;
class Newssign;
class OfflineExp;
class Pet;
class PetStore;
class Physical;
class Raid;
class Rank;
class Role;
class Setting;
class Shop;
class Skill;
class Story;
class Team;
class TeamBattleReport;
class TeamName;
class TipBox;
class Tower;
class Treasure;
class Vip;
class VipUpGrade;

/// The place of one open window; keeps it until it closes.
class WindowSlot
{
public:
    explicit operator bool() const { return window(); }
    BaseUI* window() const;
    /// It has loaded and shows: only then it takes replies and pushes.
    bool isReady() const;
    void set(BaseUI* window);
    void clear() { set(nullptr); }
    /// Redraws what the window shows; one that still loads reads the new values by itself.
    void refresh() const;

private:
    Ref<Object> _window;
};

/// Needs the window's own header only where the window is used.
template <class T> class Slot : public WindowSlot
{
public:
    T* get() const { return static_cast<T*>(window()); }
    T* operator->() const { return get(); }
};

/// One slot for each window and scene that is built from a layout.
class WindowSlots
{
public:
    inline static Slot<City> cityWin;
    inline static Slot<Battle> battleWin;
    inline static Slot<Story> storyWin;
    inline static Slot<Role> roleWin;
    inline static Slot<Bag> bagWin;
    inline static Slot<Shop> equipShopWin;
    inline static Slot<Skill> skillWin;
    inline static Slot<Card> cardWin;
    inline static Slot<Team> teamWin;
    inline static Slot<TeamName> teamNameWin;
    inline static Slot<Chat> chatWin;
    inline static Slot<Mail> mailWin;
    inline static Slot<Rank> rankWin;
    inline static Slot<Achieve> achieveWin;
    inline static Slot<Daily> dailyWin;
    inline static Slot<BigMap> bigMapWin;
    inline static Slot<Raid> raidWin;
    inline static Slot<Tower> towerWin;
    inline static Slot<Maze> mazeWin;
    inline static Slot<Arena> arenaWin;
    inline static Slot<BattleReport> battleReportWin;
    inline static Slot<TeamBattleReport> teamBattleReportWin;
    inline static Slot<Alchemy> alchemyWin;
    inline static Slot<Fashionshop> fashionshopWin;
    inline static Slot<Feed> feedWin;
    inline static Slot<Vip> vipWin;
    inline static Slot<VipUpGrade> vipUpGradeWin;
    inline static Slot<Force> forceWin;
    inline static Slot<Magic> magicWin;
    inline static Slot<Pet> petWin;
    inline static Slot<PetStore> petStoreWin;
    inline static Slot<MoneyTree> moneyTreeWin;
    inline static Slot<Treasure> treasureWin;
    inline static Slot<First> firstWin;
    inline static Slot<Activities> activitiesWin;
    inline static Slot<Newssign> newssignWin;
    inline static Slot<OfflineExp> offlineExpWin;
    inline static Slot<Physical> physicalWin;
    inline static Slot<Guild> guildWin;
    inline static Slot<Guild3> guild3Win;
    inline static Slot<Employ> employWin;
    inline static Slot<Helper> helperWin;
    inline static Slot<Guide> guideWin;
    inline static Slot<NewGuide> newGuideWin;
    inline static Slot<BeComeStrong> becomestrongWin;
    inline static Slot<DoubleHit> doubleHitWin;
    inline static Slot<TipBox> tipBoxWin;
    inline static Slot<Setting> settingWin;
};

enum class Lock : uint8_t {
    None,
    Honour, ///< stays closed while the interface is locked, and locks it
    Set,    ///< locks it without asking
};

/// Everything that routing, opening, closing and refreshing need to know of a window.
struct WindowRow {
    const char* layout;
    WindowSlot* slot;
    int firstCode = 0, lastCode = 0; ///< the message codes it receives
    Lock lock = Lock::None;
    int closeOrder = 0;         ///< place in the list that closes all feature windows; 0 stays open
    bool showsBalances = false; ///< redraws crystals and gold when they change
};

const std::vector<WindowRow>& windowRows();
const WindowRow* windowRow(std::string_view layout);

/// How a window is made from its opener's arguments. Each window's own source file holds one:
///   static WindowMaker bag("Bag", [](const Value& arg) { return make<Bag>(arg[0].toInt()); });
class WindowMaker
{
public:
    template <class F>
    WindowMaker(const char* layout, F f)
        : WindowMaker(layout, Make([f](const Value& arg) -> Ref<Object> { return f(arg); }))
    {
    }
    static Ref<BaseUI> makeWindow(const std::string& layout, const Value& arguments);

private:
    using Make = std::function<Ref<Object>(const Value&)>;
    WindowMaker(const char* layout, Make make);
};

/// A callback among a window's arguments.
class Callback : public Object
{
public:
    using Call = std::function<void(const Value& given)>;
    explicit Callback(Call call) : _call(std::move(call)) {}
    explicit Callback(std::function<void()> call) : _call([call = std::move(call)](const Value&) { call(); }) {}
    /// Runs the callback in an argument, if there is one.
    static void run(const Value& argument, const Value& given = {});

private:
    Call _call;
};
