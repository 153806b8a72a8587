-- Basic attacks: always there, on button 1.
WITH c(RoleId, last) AS (VALUES (1, 6), (2, 7), (3, 6), (4, 6), (5, 7)),
     a(Action) AS (VALUES (3), (4), (5), (6), (7), (12), (13), (14))
INSERT INTO skill (Id, RoleId, Action, Name, Info, Pic, UpPic, ButtonNum, CoolTime, IsStudy, ContSkillId,
                   ActionSort, IsEarth, SkillTypeId, BaseAtk, AtkPer, MAtkPer, IsShow)
SELECT RoleId * 100 + Action, RoleId, Action, '普通攻击', '连续按下可打出连招。',
       'skillBt' || RoleId || '_3', 'skillBt' || RoleId || '_3', 1, 0, 0, 0, 0, 0, 1,
       5, (Action % 12) * 5, (Action % 12) * 5, 0
FROM c JOIN a ON Action <= last OR Action >= 12 ORDER BY RoleId, Action;

-- Skills to learn. Opening skills are on their button at rest; the others follow the opening skill of their button.
CREATE TEMP TABLE s (RoleId, Action, ButtonNum, IsStart, Cool, IsEarth, IsLock, Target, BaseAtk, Per, Mp, Num, Name, Info);
INSERT INTO s VALUES
  (1, 16, 2, 1, 5,  1, 0, 1, 30, 60,  18, 1, '旋风斩', '身随剑转，横扫四周敌人并将其击退。'),
  (1, 20, 2, 0, 6,  1, 0, 1, 34, 70,  20, 1, '升龙斩', '旋风斩后追击，将敌人高高挑起。'),
  (1, 25, 3, 1, 7,  1, 0, 1, 40, 90,  24, 1, '裂空跃斩', '纵身跃起，当头劈下，震倒落点四周。'),
  (1, 15, 3, 0, 6,  1, 0, 1, 32, 65,  20, 1, '疾风突刺', '跃斩落地后顺势突进，贯穿前方敌人。'),
  (1, 27, 4, 1, 8,  0, 0, 1, 42, 95,  26, 1, '破军剑气', '挥出一道剑气，撕裂前方所有敌人。'),
  (1, 21, 4, 0, 7,  0, 0, 1, 36, 80,  22, 1, '十字斩', '剑气出手后，再补交叉两剑。'),
  (1, 35, 5, 1, 18, 1, 0, 1, 70, 180, 50, 1, '山崩地裂', '以剑击地，大地崩裂，拖倒周围的敌人。'),
  (1, 33, 5, 0, 12, 0, 0, 1, 55, 130, 36, 1, '流星踏', '腾空连踢，踢得敌人落不了地。'),
  (2, 9,  2, 1, 4,  1, 0, 1, 34, 70,  22, 1, '火球术', '掷出炽热火球，一路焚穿敌阵。'),
  (2, 15, 2, 0, 6,  1, 0, 1, 38, 80,  26, 1, '冰锥术', '地面升起冰锥，将敌人刺上半空。'),
  (2, 21, 3, 1, 8,  0, 1, 1, 46, 100, 32, 1, '天雷引', '按住瞄准，推动摇杆换目标，松手落雷。'),
  (2, 23, 4, 1, 20, 0, 0, 2, 0,  0,   40, 1, '灵光护盾', '为全队罩上护盾，五秒内大幅提升双防。'),
  (2, 24, 4, 0, 10, 1, 0, 1, 42, 90,  34, 1, '烈焰墙', '唤出火墙，阻挡并灼烧来敌。'),
  (2, 22, 5, 1, 16, 0, 0, 1, 72, 185, 58, 1, '陨星天降', '叫下一场陨石，砸满前方。'),
  (3, 18, 2, 1, 5,  1, 0, 1, 30, 62,  18, 1, '三连矢', '三箭连发，随后进入瞄准姿态。'),
  (3, 29, 2, 0, 6,  0, 0, 1, 40, 90,  22, 1, '穿云箭', '瞄准后射出贯穿一切的长箭。'),
  (3, 15, 3, 1, 6,  1, 0, 1, 32, 66,  20, 1, '回旋踢射', '踢开近身之敌，同时补上一箭。'),
  (3, 33, 3, 0, 8,  0, 0, 1, 38, 82,  24, 1, '燕返', '后跃之中回身两箭。'),
  (3, 32, 4, 1, 18, 1, 0, 1, 45, 95,  42, 1, '寒冰箭阵', '箭落成冰，冻结范围内所有敌人。'),
  (3, 21, 5, 1, 15, 0, 0, 1, 68, 175, 48, 1, '万箭齐发', '箭雨铺满远处，躲都没处躲。'),
  (4, 20, 2, 1, 5,  1, 0, 1, 32, 68,  20, 1, '爆裂药瓶', '抛出药瓶，在远处炸开一片酸雾。'),
  (4, 24, 2, 0, 7,  1, 0, 1, 40, 88,  26, 1, '连环爆', '引燃残留药剂，接连爆炸。'),
  (4, 22, 3, 1, 8,  0, 0, 1, 38, 84,  24, 1, '俯冲丹炉', '驾丹炉自空中俯冲，落地震退敌人。'),
  (4, 31, 4, 0, 12, 1, 0, 1, 48, 100, 36, 1, '五行光束', '凝聚五行之力，持续照射前方。'),
  (4, 33, 4, 1, 16, 1, 0, 1, 36, 70,  40, 1, '迷魂药雾', '散开药雾，熏得四周敌人晕头转向。'),
  (4, 11, 5, 1, 18, 1, 0, 1, 66, 170, 54, 1, '混沌漩涡', '打开漩涡，将敌人尽数卷入其中。'),
  (5, 15, 2, 1, 5,  1, 0, 1, 32, 68,  18, 1, '影步', '化作残影穿过敌阵，所过皆伤。'),
  (5, 27, 2, 0, 6,  0, 0, 1, 34, 76,  20, 1, '淬毒飞刃', '影步之后掷出一排毒刃。'),
  (5, 22, 3, 1, 7,  1, 0, 1, 40, 92,  24, 1, '乱刃舞', '双刃翻飞，转瞬七刀。'),
  (5, 35, 4, 1, 14, 1, 0, 0, 0,  0,   30, 1, '潜行', '连斩四周，随即隐入暗影，<br/>行走如常，敌人难以察觉。'),
  (5, 24, 4, 0, 8,  1, 0, 1, 60, 150, 26, 1, '背刺', '潜行中出手，单下伤害最高。'),
  (5, 33, 5, 1, 15, 0, 0, 1, 66, 175, 46, 1, '夺命连环踢', '腾空一踢命中后，紧接第二踢。');

-- In the guide the warrior's spin is skill 8.
INSERT INTO skill (Id, RoleId, Action, Name, Info, Pic, UpPic, ButtonNum, CoolTime, IsStudy, ContSkillId, IsPassive, EffPic,
                   ActionSort, IsEarth, IsLockTarget, IsSync, IsBreakOnTargetDead, SkillTypeId, BaseAtk, AtkPer, MAtkPer,
                   IsShow, OrderNum, MapX, MapY, VipLv, IsHands, IsStart)
SELECT CASE WHEN RoleId = 1 AND Action = 16 THEN 8 ELSE RoleId * 100 + Action END, RoleId, Action, Name, Info,
       'skill' || RoleId || '_' || Action, 'skillBt' || RoleId || '_' || Action, ButtonNum, Cool * 1000, 1, 0, 0, '',
       1, IsEarth, IsLock, 0, 0, Target, BaseAtk, Per, Per, 1, place, 24 + place % 4 * 108, 20 + place / 4 * 128, 0, 0, IsStart
FROM (SELECT *, row_number() OVER (PARTITION BY RoleId ORDER BY ButtonNum, IsStart DESC) - 1 AS place FROM s);

-- The mage has to aim before the lightning: 111 is the action for that; she learns it together with the skill.
UPDATE skill SET ContSkillId = Id WHERE RoleId = 2 AND Action = 21;
INSERT INTO skill (Id, RoleId, Action, Name, Info, Pic, UpPic, ButtonNum, CoolTime, IsStudy, ContSkillId, ActionSort, IsEarth,
                   SkillTypeId, BaseAtk, AtkPer, MAtkPer, IsShow, IsStart)
SELECT 311, RoleId, 111, Name, Info, Pic, UpPic, ButtonNum, 0, 1, Id, 0, 1, 1, 0, 0, 0, 0, 0 FROM skill WHERE Id = 221;

-- Bosses and pets.
INSERT INTO skill (Id, RoleId, Action, Name, Info, ButtonNum, CoolTime, IsStudy, ContSkillId, ActionSort, IsEarth,
                   SkillTypeId, BaseAtk, AtkPer, MAtkPer, IsShow) VALUES
  (50103, 501, 3,  '重斧劈砍', '', 0, 0,     0, 0, 1, 1, 1, 10, 0,   0,   0),
  (50104, 501, 4,  '烈焰升斩', '', 0, 6000,  0, 0, 1, 1, 1, 15, 20,  0,   0),
  (50112, 501, 12, '裂地狂斩', '', 0, 8000,  0, 0, 1, 1, 1, 20, 40,  0,   0),
  (50203, 502, 3,  '巨斧横扫', '', 0, 0,     0, 0, 1, 1, 1, 15, 10,  0,   0),
  (50204, 502, 4,  '开山斧',   '', 0, 9000,  0, 0, 1, 1, 1, 40, 80,  0,   0),
  (50212, 502, 12, '蛮牛冲撞', '', 0, 9000,  0, 0, 1, 1, 1, 20, 30,  0,   0),
  (50303, 503, 3,  '巨岩重拳', '', 0, 0,     0, 0, 1, 1, 1, 15, 10,  0,   0),
  (50304, 503, 4,  '晶刺裂地', '', 0, 9000,  0, 0, 1, 1, 1, 30, 60,  0,   0),
  (50312, 503, 12, '天石坠落', '', 0, 12000, 0, 0, 1, 1, 1, 20, 30,  0,   0),
  (70111, 701, 11, '狐火',     '', 0, 10000, 0, 0, 1, 0, 1, 20, 20,  20,  0),
  (70211, 702, 11, '月华',     '', 0, 12000, 0, 0, 1, 0, 2, 0,  0,   0,   0),
  (70311, 703, 11, '豹袭',     '', 0, 10000, 0, 0, 1, 0, 1, 22, 22,  22,  0),
  (70411, 704, 11, '青鸾鸣',   '', 0, 10000, 0, 0, 1, 0, 1, 24, 24,  24,  0),
  (70511, 705, 11, '麒麟踏云', '', 0, 12000, 0, 0, 1, 0, 1, 30, 30,  30,  0);

-- These pets hover, so their skills land on the target that they have chosen.
UPDATE skill SET IsLockTarget = 1 WHERE RoleId BETWEEN 703 AND 705;

-- Levels 1 to 20; every fifth one ends in a breakthrough with the same strength.
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 20), up(u) AS (VALUES (0), (1))
INSERT INTO skillup (SkillId, Lv, IsUp, NeedLv, NeedSp, NeedGameMoney, AbilityInfo, HandsGameMoney, HandsAbilityInfo,
                     BaseAtk, AtkPer, MAtkPer, DefPer, MDefPer, Mp, DecMp, SkillNum, BaseNum)
SELECT k.Id, i, u, CASE k.OrderNum WHEN 0 THEN i ELSE 1 + i * 2 + k.OrderNum END, CASE i WHEN 1 THEN 1 ELSE 1 + i / 5 END, i * i * (60 + 20 * s.IsStart) * (1 + u),
       CASE s.Target
         WHEN 2 THEN '全队防御提升<font color=''#1E7A3C''>' || (20 + i * 5) || '</font>点'
         ELSE '威力为攻击力的<font color=''#B8530A''>' || (100 + s.Per + i * 6) || '%</font>加<font color=''#B8530A''>'
              || (s.BaseAtk + i * 12) || '</font>点，<br/>每一击的伤害不同，重击更高' END,
       i * i * 100, '升级后，伙伴的大招有<font color=''#B8530A''>' || i || '级</font>威力',
       s.BaseAtk + i * 12, s.Per + i * 6, s.Per + i * 6,
       CASE s.Target WHEN 2 THEN 20 + i * 5 ELSE 0 END, CASE s.Target WHEN 2 THEN 20 + i * 5 ELSE 0 END,
       s.Mp + i * 2, CASE WHEN s.RoleId = 4 AND s.Action IN (11, 31) THEN 4 + i / 4 ELSE 0 END, s.Num, 0
FROM n JOIN up ON u = 0 OR i % 5 = 0 JOIN s JOIN skill k ON k.RoleId = s.RoleId AND k.Action = s.Action
ORDER BY k.Id, i, u;
INSERT INTO skillup (SkillId, Lv, IsUp, BaseAtk, AtkPer, MAtkPer, DefPer, MDefPer, Mp, DecMp, SkillNum, BaseNum)
SELECT 311, Lv, IsUp, 0, 0, 0, 0, 0, 0, 0, 9, 0 FROM skillup WHERE SkillId = 221;

-- Which skill can follow which. The client reads the rows in this order: button 1 first.
-- Button 1 continues the attack chain, and restarts it after its end and after every skill.
WITH last(RoleId, n) AS (VALUES (1, 6), (2, 7), (3, 6), (4, 6), (5, 7)),
     front(RoleId, FrontAction, air) AS (
       SELECT RoleId, Action, Action BETWEEN 12 AND 14 FROM skill WHERE RoleId <= 5
         AND NOT (RoleId = 4 AND Action IN (11, 31)) -- a hero who channels can do nothing else
       UNION SELECT RoleId, column1, column1 = 100 FROM last, (VALUES (1), (2), (100), (111))),
     next(RoleId, FrontAction, Action) AS (
       SELECT f.RoleId, FrontAction,
              CASE WHEN air THEN CASE WHEN FrontAction IN (12, 13) THEN FrontAction + 1 ELSE 12 END
                   WHEN FrontAction BETWEEN 3 AND n - 1 THEN FrontAction + 1 ELSE 3 END
       FROM front f JOIN last USING (RoleId)
       UNION ALL
       SELECT f.RoleId, f.FrontAction, k.Action
       FROM front f JOIN skill k ON k.RoleId = f.RoleId AND k.IsStudy = 1 AND k.IsShow = 1
       LEFT JOIN skill own ON own.RoleId = f.RoleId AND own.Action = f.FrontAction
       WHERE k.Action <> f.FrontAction AND (NOT air OR k.IsEarth = 0)
         AND k.IsStart = (ifnull(own.IsStart, 0) = 0 OR own.ButtonNum <> k.ButtonNum))
INSERT INTO skillaction (RoleId, FrontAction, Action, BackAction, UpAction, DownPic)
SELECT x.RoleId, x.FrontAction, x.Action, 0, 0, k.UpPic || '_d'
FROM next x JOIN skill k ON k.RoleId = x.RoleId AND k.Action = x.Action
ORDER BY x.RoleId, x.FrontAction, k.ButtonNum;

-- Stances: the mage aims and releases, the archer aims after a volley, the assassin hides.
UPDATE skillaction SET Action = 111, UpAction = 21 WHERE RoleId = 2 AND Action = 21
  AND FrontAction NOT IN (12, 13, 14, 100);
UPDATE skillaction SET BackAction = 111 WHERE (RoleId = 3 AND Action = 18) OR (RoleId = 5 AND Action = 35);
UPDATE skillaction SET Action = 29, DownPic = 'skillBt3_29_d' WHERE RoleId = 3 AND FrontAction = 111 AND Action = 18;
UPDATE skillaction SET Action = 24, DownPic = 'skillBt5_24_d' WHERE RoleId = 5 AND FrontAction = 111 AND Action = 35;

-- A VIP level unlocks these earlier.
UPDATE skill SET VipLv = 5 WHERE IsShow = 1 AND Action = 33;

DROP TABLE s;

-- Combos of the captain with the partners that stand beside him.
INSERT INTO skillBatter (RoleId, Action, Auto_RoleId1, Auto_Dir1, Auto_Action1, Auto_Time1, Auto_RoleId2, Auto_Dir2, Auto_Action2)
SELECT a.RoleId, a.Action, b.RoleId, 80, b.Action, 2400, c.RoleId, -80, c.Action
FROM skill a JOIN skill b ON b.IsStart = 1 AND b.ButtonNum = 5 AND b.RoleId <> a.RoleId
             JOIN skill c ON c.IsStart = 1 AND c.ButtonNum = 5 AND c.RoleId NOT IN (a.RoleId, b.RoleId)
WHERE a.IsStart = 1 AND a.ButtonNum = 2 ORDER BY a.RoleId, b.RoleId, c.RoleId;
-- The first fight teaches a combo after the warrior's skill on the fourth button.
INSERT INTO skillBatter (RoleId, Action, Auto_RoleId1, Auto_Dir1, Auto_Action1, Auto_Time1, Auto_RoleId2, Auto_Dir2, Auto_Action2)
SELECT RoleId, 15, Auto_RoleId1, Auto_Dir1, Auto_Action1, Auto_Time1, Auto_RoleId2, Auto_Dir2, Auto_Action2
FROM skillBatter WHERE RoleId = 1 AND Auto_RoleId1 = 2 AND Auto_RoleId2 = 3;
UPDATE skill SET IsHands = 1, HandsName = '组合·' || Name,
  HandsInfo = '放出' || Name || '后，花一格怒气，<br/>叫伙伴跟上打出组合技。<br/>有英雄到17级，出招才攒怒气。'
WHERE IsStart = 1 AND ButtonNum = 2;

INSERT INTO skillcombo_as (RoleId, "Order", SkillIdArr) VALUES
  (1, 1, '125,8,120'), (1, 2, '125,115,127'), (1, 3, '127,121,135'),
  (2, 1, '209,215,221'), (2, 2, '223,224,222'), (3, 1, '318,329,315'), (3, 2, '315,333,321'),
  (4, 1, '420,424,422'), (4, 2, '420,433,411'), (5, 1, '515,527,522'), (5, 2, '535,524,533');

INSERT INTO rolebutton (roleid, ButtonNum, X, Y)
SELECT r.column1, b.column1, b.column2, b.column3
FROM (VALUES (1), (2), (3), (4), (5)) r, (VALUES (1, 74, 74), (2, 176, 50), (3, 168, 134), (4, 92, 178), (5, 252, 58)) b;

-- Levels. A card slot opens every ten levels. 61-guides.sql adds lessons to the warrior's rows.
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100), c(r) AS (VALUES (1), (2), (3), (4), (5))
INSERT INTO herosup (RoleId, Lv, Exp, CardNum, SkillIdArr, NewGuideSortId, NewGuideStep)
SELECT r, i, CASE i WHEN 1 THEN 0 ELSE 20 * i * i + 40 * i END, min(1 + i / 10, 8), '', 0, 0 FROM c, n ORDER BY r, i;
