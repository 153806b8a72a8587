#include "data/Members.h"

#include "data/Common.h"
#include "platform/base/Log.h"

#include <unordered_map>

/// Absent counts as 0, a truth as 0 or 1.
static bool asNumber(const Value& value, double& number)
{
    number = value.toReal();
    return value.isAbsent() || value.kind() == Value::Kind::Boolean || value.asNumber(number);
}

static bool store(std::monostate, const Value&) { return false; }

static bool store(Value* member, const Value& value)
{
    bool fits = value.kind() == member->kind() || (member->isAbsent() && (value.isList() || value.isRecord()));
    if (fits) *member = value;
    return fits;
}

static bool store(std::string* member, const Value& value)
{
    if (value.isList() || value.isRecord()) return false;
    *member = value.toText();
    return true;
}

constexpr double kMost = 2'000'000'000; ///< leaves room to count on

template <class T> static bool store(T* member, const Value& value)
{
    double number = 0;
    if (!asNumber(value, number)) return false;
    if constexpr (std::is_same_v<T, int>)
        *member = Value(std::clamp(number, -kMost, kMost)).toInt();
    else
        *member = T(number);
    return true;
}

bool writeMember(const std::string& name, const Member& member, const Value& value)
{
    if (std::visit([&](auto target) { return store(target, value); }, member)) return true;
    logOnce("the server names a value that does not exist or has another kind: " + name);
    return false;
}

#define MEMBER(name) std::pair(#name, &Common::name)

// clang-format off
static const std::unordered_map<std::string, Member>& members()
{
    static const std::unordered_map<std::string, Member> members = {
        MEMBER(userId), MEMBER(userName), MEMBER(userLv), MEMBER(serverId), MEMBER(serverName), MEMBER(userGuildId),
        MEMBER(userPower), MEMBER(arenaDot), MEMBER(achieveNum), MEMBER(firstStatus), MEMBER(isBindRole), MEMBER(money),
        MEMBER(gameMoney), MEMBER(vipLv), MEMBER(vipTime), MEMBER(isVipForever), MEMBER(nowVipExp), MEMBER(maxVipExp),
        MEMBER(vipRefreshSpeedFBNum), MEMBER(vipRefreshExpFBNum), MEMBER(vipRefreshMaterialFBNum),
        MEMBER(vipSkillRaidNum), MEMBER(vipIsOpenStrengthenTen), MEMBER(vipIsAllowBuyAlchemy),
        MEMBER(vipIsAllowBuySkillPoint), MEMBER(vipIsAllowBuyArenaNum), MEMBER(vipFeedNum), MEMBER(vipForceNum),
        MEMBER(vipCardNum), MEMBER(vipSweepByOneStar), MEMBER(vipRepeateSweep), MEMBER(vipAllowAuto),
        MEMBER(vipIsOpenRefreshShop), MEMBER(vipDailyGift), MEMBER(vipGiftByOnce), MEMBER(vipIsStrengthenNoTime),
        MEMBER(vipIsOpenMySteryShop), MEMBER(vipIsOpenBlackMarket), MEMBER(vipBuyDoubleRewardNum), MEMBER(vipBuyMoneyNum),
        MEMBER(vipSpMaxNum), MEMBER(vipFreeGoldRaid), MEMBER(vipUseStoneMaxNum), MEMBER(aiHp), MEMBER(aiAtk),
        MEMBER(cardAtk), MEMBER(cardMAtk), MEMBER(cardDef), MEMBER(cardMDef), MEMBER(cardCrit), MEMBER(cardHp),
        MEMBER(cardMp), MEMBER(magicAtk), MEMBER(magicMAtk), MEMBER(magicDef), MEMBER(magicMDef), MEMBER(magicCrit),
        MEMBER(magicHp), MEMBER(magicMp), MEMBER(petAtk), MEMBER(petMAtk), MEMBER(petDef), MEMBER(petMDef),
        MEMBER(petCrit), MEMBER(petHp), MEMBER(petMp), MEMBER(forceCrit), MEMBER(forceSuckHp), MEMBER(forceAttackAddMp),
        MEMBER(forceAddHpNoBattle), MEMBER(aiSkillLuck), MEMBER(aiSkillTrend), MEMBER(nowPH), MEMBER(maxPH),
        MEMBER(replyMin), MEMBER(replyPoint), MEMBER(strPHTime), MEMBER(nextReplyTime), MEMBER(allReplyTime),
        MEMBER(buyPHNum), MEMBER(maxBuyPHNum), MEMBER(buyPHNeedMoney), MEMBER(buyPH), MEMBER(nowSp),
        MEMBER(strengthenTimer), MEMBER(step), MEMBER(newGuideSortId), MEMBER(isNavigationOpen),
        MEMBER(getNewGuideSkillArr), MEMBER(getNewFunctionArr), MEMBER(getNewSkillObj), MEMBER(buttonList),
        MEMBER(otherbuttonList), MEMBER(battlebuttonList), MEMBER(cityId), MEMBER(cityPic), MEMBER(chapterId),
        MEMBER(chapterOrder), MEMBER(streetId), MEMBER(groupCityStreetId), MEMBER(isCityOut), MEMBER(cityDir),
        MEMBER(miniMapList), MEMBER(nowTaskId), MEMBER(isLoginOpenCity), MEMBER(isFirstMove), MEMBER(nextStreedId),
        MEMBER(backStreedId), MEMBER(isReadyAutoMove), MEMBER(isNeedJumpStreet), MEMBER(autoMoveTargetId),
        MEMBER(autoMoveMapX), MEMBER(autoMoveStreetId), MEMBER(nowEnemyMapX), MEMBER(isFromBattle), MEMBER(maxHeroNum),
                MEMBER(nowTowLayer), MEMBER(maxTowLayer),         MEMBER(arenaSort), MEMBER(showArenaUiId), MEMBER(beforeHeadRoleId), MEMBER(nowHeadRoleId),         MEMBER(currRaidRoleId), MEMBER(superRaidStar),
        MEMBER(isBackCityOpenMaze), MEMBER(mazeTollgate), MEMBER(isNeedBackUpMyTeam),         MEMBER(isAllowAction), MEMBER(isStop), MEMBER(isBattleOver), MEMBER(isRelive), MEMBER(isComboSkill),
        MEMBER(batterSp), MEMBER(NowMaxSp), MEMBER(nowBatter), MEMBER(maxBatter), MEMBER(ArenaTimes),
        MEMBER(hasAiOnMyHero), MEMBER(isAutoUseHp), MEMBER(isAutoUseMp), MEMBER(isUseHpTip), MEMBER(isUseMpTip),
        MEMBER(raceGameMoney), MEMBER(raceMoney), MEMBER(expRaidExpNum), MEMBER(isLoginFinish), MEMBER(isLockUI),
        MEMBER(activityList), MEMBER(dailyTaskList), MEMBER(onlineGiftList),
        MEMBER(hasOnlineTime), MEMBER(currentOnline), MEMBER(privateChatArr), MEMBER(newMailNum), MEMBER(isMailShow),
        MEMBER(offlineExpTime), MEMBER(offlineGoldTime), MEMBER(cardNum), MEMBER(guileObj), MEMBER(isHaveSound),
        MEMBER(isHaveMusic), MEMBER(isHiderOtherHero), MEMBER(isShowLvUp), MEMBER(isShowRedDot), MEMBER(skillTimer),
        MEMBER(battleId), MEMBER(isStopStrengthen), MEMBER(isLockBatleReport), MEMBER(isChangeChapter),
        {"aiAtkTrend", &Common::aiSkillTrend},
    };
    return members;
}
// clang-format on

bool writeCommon(const std::string& name, const Value& value)
{
    auto member = members().find(name);
    return writeMember(name, member == members().end() ? Member() : member->second, value);
}

/// What belongs to the device and to the login screen's choice, whoever plays.
static constexpr std::string_view kNobodys[] = {"serverId",         "serverName",    "isHaveSound", "isHaveMusic",
                                                "isHiderOtherHero", "hasAiOnMyHero", "isLockUI"};

static Value fresh(const Value& value) { return value.isList() || value.isRecord() ? value.copy() : value; }
template <class T> static const T& fresh(const T& value) { return value; }

CommonDefaults::CommonDefaults()
{
    for (const auto& [name, member] : members()) {
        if (std::find(std::begin(kNobodys), std::end(kNobodys), name) != std::end(kNobodys)) continue;
        std::visit(
            [&](auto target) {
                if constexpr (std::is_pointer_v<decltype(target)>)
                    _restore.push_back([target, value = fresh(*target)] { *target = fresh(value); });
            },
            member);
    }
}

void CommonDefaults::restore() const
{
    for (const auto& restore : _restore) restore();
}
