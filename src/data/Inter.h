/*
 * Holds the Chinese wording of the client's messages, questions and labels as compile-time
 * constants, so nothing here runs or keeps state. A caller picks a constant, passes it through
 * strReplace() if it has placeholders, and hands the result to a control. Which value belongs in
 * which placeholder is known only from the sentence, and the compiler checks neither their number
 * nor their order. Some texts carry font tags or <br />, others hold several sentences divided by
 * '|' or '&', so their display has to interpret or split them. Limits and prices written out as
 * digits in a sentence are plain text, tied to no constant.
 */
#pragma once

#include <array>

/// The fixed texts of the client, by area and meaning. strReplace() fills {0} and {1}.
namespace Inter
{

// Prices in crystals. They are only listed here: the server tells the ones that are paid.
constexpr int CoolSkillMoney = 10, ReliveMoney = 100, CoolStrengthenMoney = 10, Feed_NeedMoney = 100,
              Pvp_NeedMoney = 100;

constexpr const char* ReplaceString = "";
constexpr const char* Font = "黑体";
// {0} is the name of the stage the player left; the brackets around it are part of the text, so
// the name is passed without them.
constexpr const char* BattleTip = "你上次在关卡中的【{0}】退出,是否继续挑战?";

// System
constexpr const char* System_NetError = "你已断开网络";
constexpr const char* System_LoginYe = "账号在别处登陆";
constexpr const char* System_NetBad = "网络不好";

// Common
constexpr const char* Common_GameMoney = "金币";
constexpr const char* Common_Money = "晶石";
// A label without a placeholder: the number has to be appended after the colon, since strReplace()
// would find nothing to fill.
constexpr const char* Common_Lv = "等级:";
constexpr const char* Common_Get = "获得";
constexpr const char* Common_NeedLv = "需要等级:";
// Only states the shortage. Guild3_NotSpar and Daily_NotSpar ask in addition whether to recharge,
// so they need a dialog with an answer.
constexpr const char* Common_NoEnoughMoney = "没有足够的晶石";
constexpr const char* Common_NoEnoughMp = "法力不足无法使用该技能";
constexpr const char* Common_NoEnoughGameMoney = "没有足够的金币";
constexpr const char* Common_FullHp = "当前生命值已满";
constexpr const char* Common_FullMp = "当前魔力值已满";
constexpr const char* Common_NoHaveHp = "没有生命药水了";
constexpr const char* Common_NoHaveMp = "没有魔力药水了";
constexpr const char* Common_NeedVipLv = "VIP等级不足";
constexpr const char* Common_NoEnoughMaterial = "材料不足";
constexpr const char* Common_NoTarget = "没有目标";
constexpr const char* Common_LockedOperate = "请先完成当前操作";
constexpr const char* Common_DropPlace = "掉落地点:";
// {0} is the price in gold, not the destination; City_IsJump and Common_BiMapJump are the ones
// that name a place.
constexpr const char* Common_UseGameMoneyJump = "是否花费{0}金币传送？";
constexpr const char* Common_UseGameMoneyBuy = "是否花费{0}金币购买？";
constexpr const char* Common_GameMoneyTip = "金币不足，可通过金币转盘获得";
constexpr const char* Common_IsOpenRaid = "是否打开副本界面？";
constexpr const char* Common_NoEnoughMat = "所需材料数量不足";
// The font tags colour the price and its unit, so the text needs a control that interprets markup;
// a plain one would show the tags. With 10 for {0}, the coloured part reads "10晶石".
constexpr const char* Common_UseMoneyToClear = "是否花费<font color='#F600FF'>{0}晶石</font>清除冷却时间？";
constexpr const char* Common_HaveTime = "剩余{0}次";
constexpr const char* Common_NotoCold = "当前没有冷却时间";
constexpr const char* Common_BiMapJump = "是否传送到{0}？";

// City
constexpr const char* City_InStreetYet = "您已经在这条街道了";
constexpr const char* City_IsJump = "是否前往{0}？";
constexpr const char* City_IsBackCity = "是否返回到城镇?";
constexpr const char* City_isBackCityFinTask = "是否回城完成任务？";
// Word for word the same as Raid_OutTip: it warns that leaving the unfinished dungeon forfeits the
// remaining rewards. A change of wording has to be made in both.
constexpr const char* City_IsMatJump = "副本挑战尚未结束，退出后无法获得剩余奖励，是否确定退出？";
// Despite the name, this is the negative case: the player does not have the hero yet.
constexpr const char* City_IsHaveHero = "您还没有这位英雄";
constexpr const char* City_IsNewGuide = "请先完成新手引导";
constexpr const char* City_RaidNotOpen = "副本未开启";
constexpr const char* City_VipNotOpen = "VIP未开启";
constexpr const char* City_LvNotOpen = "系统未开启，请努力升级";
// Refuses a jump because the player is outside a town.
constexpr const char* City_isOut = "非城镇不能跳转";
constexpr const char* City_PleaseClick = "请点击这里";
constexpr const char* City_LimitLv = "等级不足,是否提升等级?";

// Role, Strengthen, Gem
constexpr const char* Role_RefuseLv = "英雄等级不足，无法装备";
constexpr const char* Role_NoBest = "没有更好的装备了";
// Means gold, although "Money" in Common_Money and Common_NoEnoughMoney stands for crystals.
constexpr const char* Role_NoMoney = "金币不足";
constexpr const char* Role_ConfirmClearTime = "是否花费<font color='#F600FF'>{0}晶石</font>清除强化冷却时间？";
// Refuses a second gem of a type that the same piece of equipment already holds.
constexpr const char* Role_EmbeddedGemHasSomeOne = "该装备已经嵌入了相同类型的宝石，不可重复添加。";
constexpr const char* Role_StoneTip = "请选择要镶嵌的宝石";
constexpr const char* Role_GemPropertyInconformity = "宝石只能镶嵌在相同属性的装备上!";
constexpr const char* Strengthen_EquipedCantMerge = "已装备的物品不能合成";
constexpr const char* Strengthen_MaxLevel = "已达到强化的最大等级！";
constexpr const char* Gem_NotMainGemData = "请先添加主体宝石。";
constexpr const char* Gem_NotMaterialData = "请至少添加一项合成材料。";
constexpr const char* Gem_TheInlaySpaceNotOpen = "此镶嵌位暂未开放！";
constexpr const char* Gem_GemRankMax = "当前主宝石已达最高等级!";

// Alchemy, Card
constexpr const char* Alchemy_Lv = "炼金等级:";
constexpr const char* Card_NoEnoughExp = "图鉴经验不足";
constexpr const char* Card_InStreetYet = "您已经在图鉴所在的街道了";
constexpr const char* Card_ConfirmRefresh = "是否花费<font color='#F600FF'>{0}晶石</font>重置索取列表？";
constexpr const char* Card_NoStarTip = "该图鉴还没有星级";
constexpr const char* Card_SameCard = "已装备同类型的图鉴，可以进行替换";
constexpr const char* Card_NeedLv = "需要等级:";
constexpr const char* Card_Equiped = "该图鉴已装备";
constexpr const char* Card_MaxEquiped = "可装备图鉴数量已经达到上限";
constexpr const char* Card_NoExpItem = "没有可用的经验道具";

// Skill
constexpr const char* Skill_NoUnlock = "该技能尚未解锁";
constexpr const char* Skill_AllowLearn = "可以学习";
constexpr const char* Skill_CanBreak = "可以突破";
// The price of 10 crystals is part of the sentence, with no placeholder. If the cost of a reset
// changes, this text has to be edited too, or the player is told the wrong price.
constexpr const char* Skill_ConfirmResetSkill =
    "技能重置后将返还当前角色已使用的技能点，需要消耗<font color='#F600FF'>10晶石</font>。";
constexpr const char* Skill_NeedMap = "需要通关:";
// Says that there are too few skill points, not that none are needed.
constexpr const char* Skill_NoNeedSp = "技能点不足";
constexpr const char* Skill_NoHaveRole = "角色未激活";
// {0} is the time in which one point grows back, already formatted as text: "02:05" gives
// "(02:05恢复1点)".
constexpr const char* Skill_SkillPointTip = "({0}恢复1点)";
constexpr const char* Skill_NotNeedLv = "角色等级不足";
constexpr const char* Skill_FriendSkillInfo = "学习<font color='#FF0000'>{0}</font>，可激活本角色的连击";
constexpr const char* Skill_FriendSkillNeedInfo = "激活连击所需技能:";
// Only the price is filled in; the amount of one point is fixed in the sentence, as ten is in the
// next text. The choice between the two must therefore match the amount really bought.
constexpr const char* Skill_IsBuyOneSp = "是否花费<font color='#F600FF'>{0}晶石</font>购买1点技能点？";
constexpr const char* Skill_IsBuyTenSp = "是否花费<font color='#F600FF'>{0}晶石</font>购买10点技能点？";
constexpr const char* Skill_OpenRole = "激活角色连击要消耗<font color='#F600FF'>{0}晶石</font>，是否激活？";
constexpr const char* Skill_Sp = "技能点:";

// Raid
constexpr const char* Raid_EndInfo = "副本挑战结束";
// This and the next three differ only in the dungeon named in red. {0} is the price in crystals
// for renewing the attempts of that dungeon.
constexpr const char* Raid_ConfirmRefreshExpNum =
    "是否花费<font color='#F600FF'>{0}晶石</font>刷新<font color='#FF0000'>[经验副本]</font>副本挑战次数？";
// The dungeon shown to the player is the one for equipment, although the constant speaks of
// material.
constexpr const char* Raid_ConfirmRefreshMaterialNum =
    "是否花费<font color='#F600FF'>{0}晶石</font>刷新<font color='#FF0000'>[装备副本]</font>副本挑战次数？";
constexpr const char* Raid_ConfirmRefreshMoneyNum =
    "是否花费<font color='#F600FF'>{0}晶石</font>刷新<font color='#FF0000'>[金币副本]</font>副本挑战次数？";
constexpr const char* Raid_ConfirmRefreshSkillNum =
    "是否花费<font color='#F600FF'>{0}晶石</font>刷新<font color='#FF0000'>[技能副本]</font>副本挑战次数？";
constexpr const char* Raid_NoHaveAtkNum = "可挑战次数已用完！";
constexpr const char* Raid_HaveAtkNum = "还有可挑战次数！";
constexpr const char* Raid_NeedToChargeVip = "VIP等级不足，是否查看VIP等级信息？";
constexpr const char* Raid_Mat = "材料";
constexpr const char* Raid_Exp = "经验";
constexpr const char* Raid_NoPlay = "该关卡还没开启";
constexpr const char* Raid_NoOpen = "完成主线任务开启该副本";
constexpr const char* Raid_NoHaveRefreshNum = "今日刷新次数已用完";
constexpr const char* Raid_MinRole = "已最左";
constexpr const char* Raid_MaxRole = "已最右";
constexpr const char* Raid_OutTip = "副本挑战尚未结束，退出后无法获得剩余奖励，是否确定退出？";
constexpr const char* Raid_NoHaveRole = "没有当前角色";
constexpr const char* Raid_PowerTip = "你的战力不足，是否提升战力？";
constexpr const char* Raid_BuySuccess = "购买成功！";

// Pvp, Feed
constexpr const char* Pvp_EndInfo = "本次挑战结束";
constexpr const char* Pvp_NeedChargeInfo = "是否花费<font color='#F600FF'>{0}晶石</font>增加1次挑战次数?";
constexpr const char* Pvp_Rank = "排名:{0}";
constexpr const char* Pvp_RankRound = "第{0}轮";
constexpr const char* Pvp_NoOpen = "暂未开放.";
constexpr const char* Pvp_NoHaveRole = "当前角色不存在.";
// The adjacent literals join into one string, so no commas may stand between them. The <br />
// marks also break lines inside sentences, which fits the text to a certain width; after
// rewording, they have to be placed anew. The hour of the rewards, 21, is fixed in the text.
constexpr const char* Pvp_RoleInfo =
    "1.参战的英雄，会根据该职业的<br />排名情况，自动匹配排名在该英雄前面的同职业英雄。<br />"
    "2.在战斗结束之后，会根据胜负获得<br />相应的荣誉点及相关资源奖励。<br />"
    "3.每天21点的时候，系统会自动判断<br />所有英雄中，排名最高的一位，发放排名奖励，奖励需要玩家<br />"
    "到竞技场相关界面中领取。<br />"
    "4.当玩家升至自己历史最高排名时，会<br />发放一次性的晶石奖励，该奖励会根据前进的名次的幅度而不同，<br />"
    "最低至少获得1晶石。";
// The same rules for teams. Here lines break only after a whole point, so wrapping within a point
// is left to the control.
constexpr const char* Pvp_TeamInfo = "1.参战的队伍，会自动匹配排名在其前面的队伍。<br />"
                                     "2.战斗结束之后，会根据胜负获得荣誉点及资源奖励。<br />"
                                     "3.每天21点按照队伍排名发放奖励，请到竞技场界面中领取。<br />"
                                     "4.队伍刷新历史最高排名时，会获得一次性的晶石奖励，最低至少获得1晶石。";
constexpr const char* Pvp_CDTime = "还在冷动劫时间中，无法挑战";
// {0} is the level alone, since the unit follows it: 30 gives "30级解锁".
constexpr const char* Feed_Unlock = "{0}级解锁";
constexpr const char* Feed_NeedChargeInfo = "是否花费<font color='#F600FF'>{0}晶石</font>购买本源之力?";
constexpr const char* Feed_MaxLv = "当前属性已满级";

// Bag
constexpr const char* Bag_UseSuccess = "使用成功";
constexpr const char* Bag_CantUse = "等级不足,无法使用该物品";
// Refuses a VIP voucher because the player's own VIP level is already above the one it grants.
constexpr const char* Bag_VipLvOver = "当前Vip等级大于使用卷的Vip等级";
constexpr const char* Bas_UseOver = "该物品已用完";
constexpr const char* Bag_UseFatigue = "恢复{0}点体力";
constexpr const char* Bag_UseGold = "金币增加{0}";
// {0} is the kind of dungeon without the word 副本, which the text adds: "经验" gives "经验副本挑战次数+1".
// The gain of one attempt is fixed.
constexpr const char* Bag_UseRaid = "{0}副本挑战次数+1";
constexpr const char* Bag_UseExp = "所有英雄经验增加{0}";
// Has no placeholder, unlike the text for experience above: it reports exactly one level, whatever
// the item grants.
constexpr const char* Bag_UseLv = "所有英雄等级+1";

// Recast, Force
constexpr const char* Recast_NoEnoughMaterial = "洗炼材料不足";
constexpr const char* Recast_NoEnoughMoney = "金币不足,无法洗炼";
constexpr const char* Recast_MaxNum = "请进阶装备后再洗炼";
// Indexed by the grade of a recast, 0 to 3: none, common, middle, high. The first entry has no
// tags, the others bring their own colour. The type is deduced as an array of four const char*;
// operator[] does not check the range, so a further grade needs a further entry here.
constexpr std::array Recast_LvString{"无", "<font color='#00FF00'>普通</font>", "<font color='#F600FF'>中级</font>",
                                     "<font color='#FF9000'>高级</font>"};
constexpr const char* Force_NoEnoughForce = "守护之力不足";
constexpr const char* Force_NeedMoney = "是否花费 <font color='#F600FF'>{0}晶石 </font>升级守护?";

// Chat
constexpr const char* Chat_PleaseInPut = "请输入内容.";
constexpr const char* Chat_NoHaveGuild = "加入公会后就可以和伙伴一起聊天了";
// Level 18 is written into the sentence; whatever enforces the limit has to use the same number.
constexpr const char* Chat_NeedLv = "角色等级达到18级就可以在世界频道聊天";
// The trailing space separates the name from the message typed after it, so it must stay.
constexpr const char* Chat_ChatTo = "@{0} ";
constexpr const char* Chat_NoChatTo = "没有私聊对象";
constexpr const char* Chat_ChatToNoOL = "私聊对象没在线";
// The wait of 10 seconds is text only and does not set the limit.
constexpr const char* Chat_ChatTime = " 您说话太快了,请在10秒后再发言";
constexpr const char* Chat_ChatToMe = "不允许私聊自己";
constexpr const char* Chat_NoChat = "已禁言";

// Achieve, BattleReport, Relive, TeamName, Team
constexpr const char* Achieve_NoHaveReceive = "没有完成的成就";
constexpr const char* BattleReport_Net = "正在提交战斗结果";
constexpr const char* Relive_HaveNum = "今日剩余复活次数:{0}";
constexpr const char* Relive_ChargeTip = "晶石不足，无法复活";
// Six Chinese characters are exactly the default limit of stringLength() in IncClass.h: each
// counts twice, and 6 x 2 = 12. Twelve Latin letters have the same width, though the message
// speaks of six characters.
constexpr const char* TeamName_NametoLong = "名称不得超过6个字";
constexpr const char* TeamName_Illegality = "名称不能有非法词汇或符号！";
constexpr const char* Team_Nochange = "当前无法更换队员";

// Shop
constexpr const char* Shop_NeedMoney = "是否花费 <font color='#F600FF'>{0}晶石 </font>刷新?";
// The bars divide independent lines of the shopkeeper, three here. Shop_FristBuy holds one and
// Shop_Refresh two, so code that splits them must take the count from the result. A bar cannot be
// used inside a line.
constexpr const char* Shop_Open =
    "欢迎观临，这里出售物品都是物美价廉的。|每天固定时间都会刷新商品哦。|走过路过，不要错过。";
constexpr const char* Shop_FristBuy = "购买完所有商品时，自动刷新商店物品哦。";
constexpr const char* Shop_SecondBuy = "你很懂行情。|这是出售得最好的商品了。|这东西最紧缺了";
constexpr const char* Shop_Refresh = "要多少有多少。|看来你很着急嘛。";

// Battle
constexpr const char* Battle_MaxRevive = "已超过复活上限";
// {0} is the hero whose joint attack is not active yet; the next text says the same of a teammate
// without naming him.
constexpr const char* Battle_NoActive = "{0}未还激活连击技";
constexpr const char* Battle_NoActiveTeam = "队友未还激活连击技";
constexpr const char* Battle_CDIng = "组合技能冷却中";
constexpr const char* Battle_MaxUse = "使用次数已达上限";
constexpr const char* Battle_RoleDead = "角色已死亡";
constexpr const char* Battle_NoNum = "数量不足";

// Login
constexpr const char* Login_HaveUser = "账号已存在。";
constexpr const char* Login_NoUserId = "请输入账号。";
constexpr const char* Login_NoHavePass = "请输入密码。";
constexpr const char* Login_Error = "账号或者密码错误。";
constexpr const char* Login_IPError = "你的IP已经被冻结。";
// Concerns a banned account, not an address; {0} is the number of the QQ group to contact.
constexpr const char* Login_IPError2 = "您的账号已经被封禁，被进入QQ群：{0}联系管理员。";
// Reports that the versions of server and client do not match, in spite of its name.
constexpr const char* Login_IPError3 = "服务器版本号不支持当前客户端版本号。";
constexpr const char* Login_OverrideLogin = "您的账号在其它地方登录，请确认账号信息是否安全。";
constexpr const char* Login_OutByGameMaster = "您已经被GM踢下线了。";
constexpr const char* Login_OutByInternetBad = "您已经掉线，请重新连接。";
constexpr const char* Login_ServerError = "服务器正在维护中，请稍后再试!";
// Nine tips in one string, divided by '&' where the shop texts use '|'. The first two literals end
// with the divider because joining adds none; the last has none, so splitting leaves no empty tip.
constexpr const char* Login_Tip = "轻点空白处即可跳跃&连续攻击可打出整套连招&技能环亮起时出手，连击不断&"
                                  "同伴受伤时，可点击头像给他用药&强化装备是提升战力最快的方法&每天记得领取在线礼包&"
                                  "收集图鉴可以提升全队属性&加入公会，与伙伴一起冒险&刺客潜行时出手，伤害最高";

// MoneyTree
constexpr const char* MoneyTree_NoHaveNum = "当天转盘次数已经用完.";
constexpr const char* MoneyTree_NoBuyTen = "剩余次数不足10次";
constexpr const char* MoneyTree_BuyTip = "转动一次可获得大量金币";
constexpr const char* MoneyTree_VipTip = "转盘次数已经用完，提升VIP可以增加转盘次数，是否提升？";
constexpr const char* MoneyTree_MoneyTip = "是否花费 <font color='#F600FF'>{0}晶石 </font>进行金币转盘?";

// Guild, Guild3, Employ
constexpr const char* Guild_NoName = "公会名称不能为空";
constexpr const char* Guild_PleaseInput = "请输入公会名称";
constexpr const char* Guild_HaveName = "名称已存在";
// Speaks of the length only, so it does not suit a name refused for its characters.
constexpr const char* Guild_NameNoRight = "长度不正确";
constexpr const char* Guild_NoChoosePic = "请选择图片";
constexpr const char* Guild_DefNote = "公会之中有各种精彩活动，期待与你一起探索.";
// The first of two questions before leaving a guild; Guild_OutTip2 asks again. The waiting times
// are fixed in the text.
constexpr const char* Guild_OutGuild = "退出公会之后，一小时之内不能加入其他公会，48之后不能返回本公会，确定退出公会？";
constexpr const char* Guild_OutTip2 = "请再次确认,是否真的要退出公会？";
// Handing over the leadership is also asked twice: the next text is worded as the repetition and
// makes no sense alone.
constexpr const char* Guild_ChangeManTip1 = "确认要把会长位置转让给该玩家么？";
constexpr const char* Guild_ChangeManTip2 = "请再次确认一次，是否要把会长转给该玩家";
constexpr const char* Guild_ActiviteNoOpen = "公会活动尚未开放";
constexpr const char* Guild_NoGetGift = "无法领取奖励";
constexpr const char* Guild_NoDead = "请通关上一关卡";
constexpr const char* Guild_GetGift = "未领取上一关的奖励";
// Means that the reward has been claimed already, not that one is waiting.
constexpr const char* Guild_HaveGift = "已领取";
constexpr const char* Guild_RoleDead = "角色已阵亡";
constexpr const char* Guild_NoHaveAuthority = "没有相应的权限";
constexpr const char* Guild_OutToTip = "确定要将【{0}】踢出公会吗？";
constexpr const char* Guild_JopUpTip = "确定要将【{0}】提升为长老吗？";
constexpr const char* Guild_JopDownTip = "确定要将【{0}】降为普通成员吗？";
constexpr const char* Guild_NoHire = "派佣兵出战才会开启";
constexpr const char* Guild3_NotSpar = "晶石不足,是否立即充值?";
constexpr const char* Guild3_NotMoney = "金币不足,是否前往兑换金币?";
constexpr const char* Guild3_NotFight = "挑战次数已用完";
constexpr const char* Guild3_SAME = "不可邀请与队长职业相同的佣兵";
// Unlike Guild3_SAME, which refuses a mercenary of the leader's class, this lets the player go on:
// confirming removes the earlier mercenary of the same class.
constexpr const char* Guild3_REPLACE = "你已邀请相同职业佣兵，如果确认原佣兵将会被移除队列。";
constexpr const char* Employ_HaveSame = "出战英雄中已有同职业英雄。";
constexpr const char* Employ_TeamFull = "出战英雄队伍已满。";
// The price is in gold, though it has the colour that the other questions use for crystals.
constexpr const char* Employ_EmployHero = "租用英雄，需花费<font color='#F600FF'>{0}金币</font>,是否租借?";
constexpr const char* Employ_OnlyOne = "一次只能够租用一个英雄。";
constexpr const char* Employ_PleaseChooseHero = "请选择出战英雄";

// Binding, Activies
constexpr const char* Binding_CodeError = "验证码不正确";
constexpr const char* Binding_NoInput = "未输入手机号码或者验证码";
constexpr const char* Activies_NoHaveStones = "曜晶石数量不足";
constexpr const char* Activies_NoEmpty = "不允许为空";
constexpr const char* Activies_ConfirmBuyGrowthFund = "确定花费{0}晶石购买成长基金吗？";
constexpr const char* Activies_VIPLevelInsufficient = "您当前的VIP等级不足，升级到VIP2方可购买！";
// {0} is the player's name, {1} the crystals won. The last tag is split across two literals, and
// the space after "<font" must stay, or the tag name would run into its attribute.
constexpr const char* Activies_LuckyCatItemTemplate =
    "恭喜玩家<font color='#BB7C1D'>【{0}】</font>从招财猫手中换得<font color='#0FFF0F'>{1}</font><font "
    "color='#C41FB1'>晶石</font>";
constexpr const char* Activies_RemainingTime = "剩余时间:";
constexpr const char* Activies_OverUpperLimit = "超出当前VIP等级上限！";
constexpr const char* Activies_InputMoney = "请投入晶石后再开始招财！";
constexpr const char* Activies_RepeatTip = "招财猫正在恢复魔力，无法招财！";
constexpr const char* Activies_ConfirmStartLucky = "是否花费{0}晶石进行招财？";
constexpr const char* Activies_LuckyCatWorkedTip = "招财猫正在招财";
constexpr const char* Activies_ResetLuckyCat = "当前可以招财";

// BigMap, Tower
constexpr const char* BigMap_OverNum = "体力不足";
constexpr const char* BigMap_OverNoOver = "没有通关当前章节";
constexpr const char* BigMap_SaveTip = "第一次通关此关卡，可以获得以下丰富奖励。";
constexpr const char* BigMap_SuperTip = "完成第三章主线任务开放精英关卡";
// {0} is the number of purchases left today, {1} the price of one: 2 and 50 offer a reset for 50
// crystals with two left. Swapped arguments would still compile. The line break is \n here, not
// <br />.
constexpr const char* Tower_BuyTowerTime =
    "今日剩余购买次数:{0}\n是否花费<font color='#F600FF'>{1}晶石</font>购买重置次数?";
constexpr const char* Tower_ChooseHeroTip = "请至少选择一个英雄";
constexpr const char* Tower_NoAllow = "当前不需要重新挑战";
constexpr const char* Tower_FullTeam = "队伍已满";
constexpr const char* Tower_NoRevive = "不允许复活";
constexpr const char* Tower_NoChangeLeader = "不允许更换队长";
constexpr const char* Tower_ChangleTip = "重新挑战会刷新当前进度，返回第一层，是否确定刷新？";
// VIP level 5 is fixed in the sentence and has to agree with the level that really opens the
// purchase.
constexpr const char* Tower_VipTip = "VIP5级开启购买次数功能";
constexpr const char* Tower_LvTip = "等级不足，无法进入通天塔";
constexpr const char* Tower_NoHitNum = "挑战次数不足";
constexpr const char* Tower_NoAttackNum = "扫荡次数已用完";
constexpr const char* Tower_NoLayer = "您目前没有可以扫荡的层数";

// Mail, Setting, Offline
constexpr const char* Mail_Close = "领取成功！";
constexpr const char* Setting_InputTip = "点击此处输入文字";
constexpr const char* Setting_Sended = "发送成功";
constexpr const char* Offline_NoRewards = "没有奖励可以领取了。";
constexpr const char* Offline_GetRewardsSuccess = "领取成功！";

// Magic, Parkour, Daily
constexpr const char* Magic_NoHaveHero = "没有【{0}】，无法解锁。是否前往获得英雄?";
// Differs from the next one only in the currency, gold here and crystals there. {0} is the bare
// amount, so the caller has to choose the text that fits the price.
constexpr const char* Magic_NeedOpen1 = "是否花费{0}金币激活该魔阵。";
constexpr const char* Magic_NeedOpen2 = "是否花费{0}晶石激活该魔阵。";
constexpr const char* Magic_NeedTip1 = "激活所需:";
constexpr const char* Magic_NeedExp = "经验不足，无法突破";
constexpr const char* Magic_NeedGameMoney = "所需金币:";
constexpr const char* Magic_NeedMoney = "所需晶石:";
constexpr const char* Parkour_TheGoodsUsing = "当前道具正在使用中！";
constexpr const char* Daily_NotSpar = "晶石不足,是否立即充值?";
constexpr const char* Daily_NeedSpar = "是不花费{0}晶石完成任务?";

// Pet, PetStore
constexpr const char* PetStore_BuySuccess = "恭喜您已获得了宠物{0}，是否需要前往培养宠物？";
constexpr const char* PetStore_GotoFinder = "该宠物可以从【寻宝】中获得，是否前往寻宝？";
constexpr const char* Pet_UpgradeSuccess_Normal = "升级成功！";
constexpr const char* Pet_UpgradeSuccess_Money = "晶石升级成功！";
constexpr const char* Pet_UpgradeSuccess_Double = "升级触发暴击，获得经验加倍！";
constexpr const char* Pet_JoinBattleSuccess = "出战成功！";
constexpr const char* Pet_UpgradeMax = "当前宠物等级已达最高！";
constexpr const char* Pet_AdvancedMax = "当前宠物已是最高进阶状态！";
constexpr const char* Pet_GotoBuyPet = "是否打开宠物商店？";

// Guide, FashionShop, Suits
constexpr const char* Guide_NoActivateStreet = "该关卡还未开始。";
constexpr const char* Guide_NoOpenFunction = "该系统还未开启。";
constexpr const char* FashionShop_WaitServerBack = "您刚刚购买的商品正在受理，请稍后……";
constexpr const char* FashionShop_IsGotoTreasureHunt = "该时装可以从【寻宝】中获得，是否前往寻宝？";
constexpr const char* FashionShop_BuySuccess = "已成功购买并切换。";
constexpr const char* Suits_Title = "强化装备效果";
// Breaks off before the level, which has to be put between this and Suits_Tip2.
constexpr const char* Suits_Tip1 = "所有装备强化到";
// Two pairs of attribute and bonus, in the order name, value, name, value: "攻击", 50, "生命", 200
// give ": 攻击+50,生命+200". The leading colon closes the phrase begun by Suits_Tip1 and the level.
constexpr const char* Suits_Tip2 = ": {0}+{1},{2}+{3}";

} // namespace Inter
