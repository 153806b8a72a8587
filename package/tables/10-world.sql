-- Two towns, each with the stages outside it: 青石镇, and 望溪镇 from street 21 on. Layout ids are street * 100 + place.

INSERT INTO actionsort (Id, PicInfo, DownPack) VALUES (1, 'npc_1', 1), (2, 'npc_2', 1);

INSERT INTO city (Id, ActionSortId, IsOut, Music) VALUES (1, 1, 0, 'citystreet_1'), (2, 2, 1, 'citystreet_2');

-- Street pictures.
INSERT INTO res (Id, Pic, LeftX, RightX, Width, ResSortId, CityId, ActionSortId) VALUES
  (11, 'town1',   215, 1950, 2048, 5, 0, 1),
  (12, 'town2',   215, 1950, 2048, 5, 0, 1),
  (13, 'forest1', 90, 2000, 2048, 5, 0, 2),
  (14, 'forest2', 90, 2000, 2048, 5, 0, 2),
  (15, 'town3',   215, 1950, 2048, 5, 0, 1),
  (16, 'town4',   215, 1950, 2048, 5, 0, 1),
  (17, 'gorge',      90, 2000, 2048, 5, 0, 2),
  (18, 'stronghold', 90, 2000, 2048, 5, 0, 2),
  (19, 'marsh',      90, 2000, 2048, 5, 0, 2),
  (20, 'cave',       90, 2000, 2048, 5, 0, 2),
  (21, 'terrace',    90, 2000, 2048, 5, 0, 2);

-- Exits. 2 opens the chapter map, 4 the world map.
INSERT INTO res (Id, Pic, RoleId, Speed, CityId, ResSortId, ActionSortId) VALUES
  (1, 'exit1', 0, 0, 1, 3, 1),
  (2, 'exit2', 0, 0, 1, 3, 1),
  (3, 'exit3', 0, 0, 2, 3, 2),
  (4, 'exit4', 0, 0, 1, 3, 1);

-- The hero classes as actors of street stories.
INSERT INTO res (Id, Pic, RoleId, Speed, CityId, ResSortId, ActionSortId) VALUES
  (61, '1', 1, 18, 0, 2, 1), (62, '2', 2, 18, 0, 2, 1), (63, '3', 3, 18, 0, 2, 1), (64, '4', 4, 18, 0, 2, 1), (65, '5', 5, 18, 0, 2, 1);

-- Town folk, field folk and monsters; their models carry the same numbers.
INSERT INTO res (Id, Pic, RoleId, Speed, CityId, ResSortId, ActionSortId)
SELECT Id, Id, Id, Speed, CityId, ResSortId, CityId FROM (
  SELECT column1 AS Id, column2 AS CityId, column3 AS ResSortId, column4 AS Speed FROM (VALUES
    (201, 1, 2, 0), (202, 1, 2, 0), (203, 1, 2, 0), (204, 1, 2, 0), (205, 1, 8, 0),
    (206, 1, 19, 0), (207, 1, 18, 0), (208, 1, 20, 0), (209, 1, 2, 0), (210, 2, 1, 0), (211, 1, 21, 0),
    (212, 1, 0, 6), (213, 1, 0, 4), (214, 1, 0, 4), (215, 1, 2, 0), (216, 1, 2, 0), (217, 1, 2, 0),
    (1503, 0, 0, 0), (1504, 0, 0, 0), (1505, 0, 0, 0), (1506, 0, 0, 0), (1507, 0, 0, 0), (1508, 0, 0, 0),
    (101, 2, 10, 9), (102, 2, 10, 12), (103, 2, 10, 12), (104, 2, 10, 9), (105, 2, 10, 6), (106, 2, 10, 15),
    (107, 2, 10, 12), (108, 2, 10, 10),
    (502, 2, 10, 9)));

INSERT INTO chapter (Id, "Order", ChapterName, CityLayoutId, ChapterSortId, RoleId, DesInfo) VALUES
  (1, 1, '青石镇', 103, 0, 0,
   '青石镇|青岚山下的小镇，靠雾种茶养药。<br/>山门一夜成灰，<font color=''#FF6600''>雾里有了妖</font>。'),
  (2, 2, '望溪镇', 2103, 0, 0,
   '望溪镇|溪水绕镇，渔火点点。<br/>寨主抢船而逃，<font color=''#FF6600''>镇河台</font>夜夜凿石。');

INSERT INTO citystreet
  (Id, GroupCityStreetId, ChapterId, CityId, ResId, "Order", IsMain, IsLast, IsOut, IsReversal, Layer, StreetName, TitleName) VALUES
  (1, 1, 1, 1, 11, 0, 0, 0, 0, 0, 1, '青石街', '青石街'),
  (3, 1, 1, 1, 12, 1, 0, 0, 0, 0, 1, '听溪桥', '听溪桥'),
  (5, 1, 1, 1, 15, 2, 0, 0, 0, 0, 1, '栖云渡', '栖云渡'),
  (21, 21, 2, 1, 16, 0, 0, 0, 0, 0, 1, '望溪街', '望溪街');

INSERT INTO citystreet
  (Id, GroupCityStreetId, "Order", IsMain, IsLast, ResId, IsReversal, StreetName, TitleName, NeedPH, NeedPH_Elite,
   TimeNum1, TimeNum2, TimeNum3, MapX, MapY, IconPic, Target, TargetPic, Info, Info_Elite, ChapterId, CityId, IsOut, Layer)
SELECT column1, column2, column3, column1 = column2, column4, column5, column6, column7, column8, 3, 6,
       60, 90, 120, column9, column10, column11, column12, column13, column14, column15,
       CASE WHEN column1 > 21 THEN 2 ELSE 1 END, 2, 1, 1
FROM (VALUES
  (7,  7,  0, 0, 13, 0, '翠竹林', '翠竹林', 95, 286, 'stage1', 0, '',
   '雾里的泥活了，专拽采药人的鞋。', '雾记得它们。泥又站了起来，一拳接一拳，别停手。'),
  (8,  7,  1, 1, 13, 0, '翠竹林·内', '翠竹林', 0, 0, '', 0, '', '', ''),
  (9,  9,  0, 0, 14, 1, '古树坡', '古树坡', 270, 205, 'stage2', 3, 'gem_atk_1',
   '树根吸饱了雾，山猪红着眼，见人就撞。', '树在长，猪也在长。让弓箭手带路，别等它撞上来。'),
  (10, 9,  1, 1, 14, 1, '古树坡·上', '古树坡', 0, 0, '', 0, '', '', ''),
  (11, 11, 0, 0, 17, 1, '断石谷', '断石谷', 440, 282, 'stage3', 0, '',
   '山贼在谷口收过路钱，商队三天没敢动身。', '谷底的石像睁开了眼。不打碎它，谁也过不去。'),
  (12, 11, 1, 1, 17, 1, '断石谷·底', '断石谷', 0, 0, '', 0, '', '', ''),
  (13, 13, 0, 0, 18, 0, '黑风寨', '黑风寨', 620, 190, 'stageBoss1', 3, 'equip1_1_2',
   '寨主坐在聚义厅，斧头靠着膝，岚心搁在脚边。', '寨里的火把又亮了，影子杀不尽。撑住两分钟。'),
  (14, 13, 1, 1, 18, 0, '黑风寨·聚义厅', '黑风寨', 0, 0, '', 0, '', '', ''),
  (23, 23, 0, 0, 19, 1, '芦花荡', '芦花荡', 125, 245, 'stage4', 0, '',
   '苇子比人高，水匪借着雾摸船。', '夜雾压水，只听得见桨声。远处看不清，近身打。'),
  (24, 23, 1, 1, 19, 1, '芦花荡·苇海', '芦花荡', 0, 0, '', 0, '', '', ''),
  (25, 25, 0, 0, 20, 0, '回音洞', '回音洞', 375, 180, 'stage5', 3, 'gem_def_1',
   '洞里一直有人在喊同一个名字：岳沉。', '回声成了精，药水也不灵了。撑过九十秒。'),
  (26, 25, 1, 1, 20, 0, '回音洞·深处', '回音洞', 0, 0, '', 0, '', '', ''),
  (27, 27, 0, 0, 21, 0, '镇河台', '镇河台', 600, 262, 'stageBoss2', 3, 'equip1_1_3',
   '寨主吞下岚心，满台石像都听他的。', '雾里的寨主还守着镇河台。再送他一程。'),
  (28, 27, 1, 1, 21, 0, '镇河台·祭坛', '镇河台', 0, 0, '', 0, '', '', ''));

-- Streets for the fights of two tasks, at the ferry and at the mountain gate. No map leads there.
INSERT INTO citystreet
  (Id, GroupCityStreetId, ChapterId, CityId, ResId, "Order", IsMain, IsLast, IsOut, IsReversal, Layer, StreetName, TitleName,
   NeedPH, NeedPH_Elite, TimeNum1, TimeNum2, TimeNum3)
VALUES (396, 396, 1, 2, 15, 0, 0, 1, 1, 0, 1, '栖云渡', '栖云渡', 0, 0, 60, 90, 120),
       (397, 397, 1, 2, 14, 0, 0, 1, 1, 0, 1, '山门', '山门', 0, 0, 60, 90, 120);

-- Time limits of elite stages in seconds, for the third star, then for the others. Auto-battle is too slow for three.
UPDATE citystreet SET TimeNum3 = t.column2, TimeNum2 = t.column2 * 2 / 3, TimeNum1 = t.column2
FROM (VALUES (7, 22), (9, 45), (11, 100), (13, 180), (23, 60), (25, 70), (27, 130)) t WHERE Id = t.column1;

-- Dungeons. Their order numbers are higher than those of the story chapters.
INSERT INTO chapter (Id, "Order", ChapterName, CityLayoutId, IsFB, ChapterSortId, RoleId, DesInfo) VALUES
  (8,  101, '金币副本', 103, 1, 1, 0, '财神洞里下金雨。跑得越远，捡得越多，当心炸弹和飞弹。'),
  (9,  102, '技能副本', 103, 1, 2, 0, '五座试炼台，各考一门本事。打赢石像，带精炼石回来突破技能。'),
  (21, 103, '经验副本', 103, 1, 3, 0, '守住水晶祭坛，打退一波波妖潮，经验管够。'),
  (22, 104, '装备副本', 103, 1, 4, 0, '古战场的石像守着一地残兵。打赢它，进阶材料归你。'),
  (26, 105, '通天塔', 103, 1, 0, 0, '塔高百层，层层有妖。老人说，青岚最早就是从塔顶升起来的。'),
  (27, 106, '公会团本', 103, 1, 0, 0, '山里最老的石头醒了。带上两位佣兵，哄它再睡。'),
  (31, 111, '战士试炼', 103, 1, 2, 1, '一把剑，一条路。挡路的，砍开。'),
  (32, 112, '魔法师试炼', 103, 1, 2, 2, '火要大，心要静。'),
  (33, 113, '弓箭手试炼', 103, 1, 2, 3, '弓拉满，别眨眼。'),
  (34, 114, '炼金师试炼', 103, 1, 2, 4, '配方记牢。炸了，别怨炉子。'),
  (35, 115, '刺客试炼', 103, 1, 2, 5, '进来没声，出去没影。');

-- A street for each hero class and difficulty: 41 to 45, 51 to 55, 61 to 65.
INSERT INTO citystreet
  (Id, GroupCityStreetId, ChapterId, CityId, ResId, "Order", IsMain, IsLast, IsOut, IsReversal, Layer, StreetName, TitleName,
   NeedPH, NeedPH_Elite, TimeNum1, TimeNum2, TimeNum3)
SELECT column1 + RoleId, column1 + RoleId, Id, 2, 14, 0, 1, 1, 1, RoleId % 2, 1, ChapterName || column2, ChapterName, 0, 0, 60, 90, 120
FROM chapter, (VALUES (40, '·初级'), (50, '·中级'), (60, '·高级')) WHERE RoleId > 0;

-- Figures and exits in the streets. Columns that follow from the id, the figure and the street are filled in below.

-- The HUD must not cover the exits of a town street, so they are beside the task list and the talk button.
-- An exit leads to the place in the other street where the party arrives.
INSERT INTO citylayout (Id, ResId, MapX, MapY, NpcName, SendCityLayoutId, IsBegin) VALUES
  (101,  1, 1840, 390, '听溪桥', 301, 1),
  (102,  2, 265,  390, '野外',   701, 0),
  (301,  1, 265,  390, '青石街', 101, 1),
  (302,  1, 1840, 390, '栖云渡', 501, 0),
  (501,  1, 265,  390, '听溪桥', 302, 1),
  (502,  4, 1840, 390, '远方',   101, 0),
  (2101, 2, 265,  390, '野外',   2301, 1),
  (2102, 4, 1840, 390, '远方',   101, 0);

INSERT INTO citylayout (Id, ResId, MapX, MapY, NpcName) VALUES
  (103, 201, 545,  380, '云伯'), -- players from other places arrive beside him
  (104, 202, 860,  380, '铁匠·石大锤'),
  (105, 203, 1180, 380, '药师·白芷'),
  (109, 211, 1275, 380, '炼制炉'),
  (106, 206, 400,  380, '告示牌'),
  (107, 207, 1500, 380, '英雄碑'),
  (108, 204, 1690, 380, '守卫·赵铁'),

  (303, 205, 620,  380, '锦绣坊·苏娘'),
  (304, 204, 1480, 380, '守卫·孙石'),

  (503, 208, 700,  380, '驯兽师·阿黎'),
  (504, 209, 1250, 380, '说书人·柳三'),

  (2103, 215, 620,  380, '船娘·江三娘'),
  (2104, 216, 1060, 380, '河防·周定'),
  (2105, 217, 1480, 380, '船匠·老樟'),

  -- People who only stand there.
  (113, 1503, 1590, 384, '书生·沈砚'),
  (114, 1504, 985,  386, '陈奶奶'),
  (313, 1507, 790,  384, '阿檀'),
  (314, 1506, 1190, 384, '街坊·何五'),
  (513, 1505, 960,  384, '北客·巴图'),
  (514, 1508, 1600, 384, '渔夫·老秦');

-- People who walk about.
INSERT INTO citylayout (Id, ResId, MapX, MapY, NpcName, PatrolArea) VALUES
  (111,  212, 1100, 386, '阿宝', 260),
  (112,  213, 800,  388, '', 420),
  (311,  214, 1000, 384, '挑夫·王二', 480),
  (312,  212, 1350, 386, '小满', 200),
  (511,  213, 900,  388, '', 380),
  (512,  214, 1450, 384, '挑夫·阿牛', 300),
  (2111, 212, 850,  386, '豆豆', 260),
  (2112, 214, 1280, 384, '挑夫·李四', 360);

-- Streets outside the towns: place 1 is the way back, where a fight begins; place 9 at the other end leads on. All
-- begin at the left end, because the buttons of a fight would cover the heroes at the right one.
INSERT INTO citylayout (Id, ResId, MapX, MapY, NpcName, SendCityLayoutId, IsBegin)
SELECT s.Id * 100 + 1, 3, 110, 390, ifnull(t.StreetName, iif(s.ChapterId = 2, '望溪镇', '青石镇')),
       ifnull(t.Id * 100 + 9, iif(s.ChapterId = 2, 2101, 102)), 1
FROM citystreet s LEFT JOIN citystreet t ON t.GroupCityStreetId = s.GroupCityStreetId AND t."Order" = s."Order" - 1
WHERE s.IsOut = 1
UNION ALL
SELECT s.Id * 100 + 9, 3, 1930, 390, t.StreetName, t.Id * 100 + 1, 0
FROM citystreet s JOIN citystreet t ON t.GroupCityStreetId = s.GroupCityStreetId AND t."Order" = s."Order" + 1
WHERE s.IsOut = 1;

-- The first sign that a player sees explains how to go on.
UPDATE citylayout SET NpcName = '推摇杆进来' WHERE Id = 709;

-- Herbs and monsters: level and how far they patrol.
INSERT INTO citylayout (Id, ResId, MapX, MapY, NpcName, IsBoss, ArmyLv, PatrolArea)
SELECT column1, column2, column3, 385, column4, column2 >= 500, column5, column6
FROM (VALUES
  (702,  101, 700,  '青泥怪', 1, 120), (703,  101, 1300, '青泥怪', 2, 120), (704, 210, 1000, '止血草', 0, 0),
  (802,  104, 900,  '竹灵', 3, 140),   (803,  104, 1500, '竹灵', 3, 140),
  (902,  102, 700,  '山猪', 4, 160),   (903,  102, 1300, '山猪', 5, 160),   (904, 210, 1050, '灵芝', 0, 0),
  (1002, 106, 900,  '夜蝠', 6, 180),   (1003, 102, 1500, '山猪', 6, 160),
  (1102, 103, 700,  '山贼', 7, 140),   (1103, 103, 1300, '山贼', 8, 140),
  (1202, 105, 1100, '守关石像', 9, 100), (1203, 103, 1500, '山贼', 9, 140),
  (1302, 103, 700,  '黑风寨寨兵', 10, 140), (1303, 103, 1300, '黑风寨寨兵', 10, 140),
  (1402, 502, 1200, '黑风寨主', 12, 120),
  (2302, 108, 700,  '雾泥怪', 13, 120), (2303, 107, 1300, '水匪', 13, 140),
  (2402, 108, 900,  '雾泥怪', 14, 120), (2403, 107, 1500, '水匪', 14, 140),
  (2502, 106, 700,  '夜蝠', 15, 180),   (2503, 106, 1300, '夜蝠', 15, 180),
  (2602, 105, 1100, '守关石像', 16, 100), (2603, 106, 1500, '夜蝠', 16, 180),
  (2702, 107, 700,  '水匪', 17, 140),   (2703, 105, 1300, '守关石像', 17, 100),
  (2802, 502, 1200, '妖化·黑风寨主', 18, 120))
UNION ALL
SELECT Id * 100 + 2, 105, 1100, 385, '试炼石像', 0, 10 * (Id / 10 - 3), 100 FROM citystreet WHERE ChapterId > 30;

UPDATE citylayout SET
  CityStreetId = Id / 100, SendCityStreetId = ifnull(SendCityLayoutId / 100, 0),
  ResSortId = (SELECT ResSortId FROM res WHERE Id = ResId);
UPDATE citylayout SET
  CityId = (SELECT CityId FROM citystreet s WHERE s.Id = CityStreetId),
  ChapterId = (SELECT ChapterId FROM citystreet s WHERE s.Id = CityStreetId),
  Dir = iif(ResSortId = 3, iif(MapX < 1000, 3, 4), 0), IsShow = 1, IsBegin = ifnull(IsBegin, 0),
  SendCityLayoutId = ifnull(SendCityLayoutId, 0), IsBoss = ifnull(IsBoss, 0), ArmyLv = ifnull(ArmyLv, 0),
  PatrolArea = ifnull(PatrolArea, 0);

-- Six difficulties of the exp and the material dungeon, the floors of the tower.
WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100)
INSERT INTO chapter_member (ChapterId, Hard, IsMain, NeedPower, IsPic, ActionSortId)
SELECT c.Id, i, 1, CASE c.Id WHEN 26 THEN 0 ELSE 800 * i * i - 500 END, 1, 2
FROM chapter c JOIN n ON i <= CASE c.Id WHEN 26 THEN 100 ELSE 6 END WHERE c.Id IN (21, 22, 26);

WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100)
INSERT INTO chaptergoods_as (ChapterId, Hard, ResName, ResLv, Info, GoodsArr_Down)
SELECT 26, i,
       CASE i % 10 WHEN 0 THEN '黑风寨主' ELSE
         CASE i % 5 WHEN 0 THEN '守关石像' WHEN 1 THEN '青泥怪' WHEN 2 THEN '山猪' WHEN 3 THEN '山贼' ELSE '夜蝠' END END,
       4 + i * 2,
       CASE i % 10 WHEN 0 THEN '雾里的寨主守着这一层，赢了有晶石拿。' ELSE
         CASE i % 5 WHEN 0 THEN '石像会动，脚步很沉。' WHEN 1 THEN '一层烂泥，站稳了再出手。' WHEN 2 THEN '楼梯上全是蹄印。'
           WHEN 3 THEN '山贼占了这层，还支了口锅。' ELSE '灯灭了。抬头看。' END END,
       '金币,gameMoney,' || (500 * i) || '|玄铁,material_1,' || (1 + i / 5) || '|' ||
       CASE i % 10 WHEN 0 THEN '晶石,money,' || (5 * i / 10 + 5) || '|' ELSE '' END ||
       CASE i % 30 WHEN 5 THEN '物攻宝石,gem_atk_1,1' WHEN 10 THEN '魔攻宝石,gem_matk_1,1' WHEN 15 THEN '魔防宝石,gem_mdef_1,1'
         WHEN 20 THEN '暴击宝石,gem_crit_1,1' WHEN 25 THEN '生命宝石,gem_hp_1,1' WHEN 0 THEN '物防宝石,gem_def_1,1'
         ELSE '生命药水,item_hp,2' END
FROM n;

INSERT INTO chaptergoods_as (ChapterId, Hard, ResName, ResLv, Info, GoodsArr_Down) VALUES
  (27, 1, '沉睡石灵', 20, '睡了三百年，起床气很大。', '公会贡献,guildPoint,50|玄铁,material_1,5|金币,gameMoney,5000'),
  (27, 2, '狂暴石灵', 30, '它一跺脚，山下的茶碗都跳。', '公会贡献,guildPoint,80|玄铁,material_1,8|金币,gameMoney,8000'),
  (27, 3, '远古石灵', 40, '这座山，就是它堆的。', '公会贡献,guildPoint,120|精炼石,material_2,5|金币,gameMoney,12000');

INSERT INTO streetgoods_as (CityStreetId, GoodsArr_Pick, GoodsArr_Down) VALUES
  (7,  '晶石,money,1,20|玄铁,material_1,1,5|生命药水,item_hp,1,5', '生命药水,item_hp|玄铁,material_1|青石战衣,equip1_2_1'),
  (9,  '晶石,money,1,20|物攻宝石,gem_atk_1,1,1|法力药水,item_mp,1,5', '法力药水,item_mp|玄铁,material_1|物攻宝石,gem_atk_1'),
  (11, '晶石,money,1,30|精炼石,material_2,1,2', '玄铁,material_1|精炼石,material_2|物防宝石,gem_def_1'),
  (13, '晶石,money,1,50|黑风剑,equip1_1_2,1,1|兽灵丹,material_3,1,3', '黑风剑,equip1_1_2|精炼石,material_2|兽灵丹,material_3'),
  (23, '晶石,money,1,50|生命药水,item_hp,1,8|精炼石,material_2,1,3', '生命药水,item_hp|精炼石,material_2|玄铁,material_1'),
  (25, '晶石,money,1,60|物防宝石,gem_def_1,1,1|精炼石,material_2,1,3|法力药水,item_mp,1,8', '精炼石,material_2|物防宝石,gem_def_1|法力药水,item_mp'),
  (27, '晶石,money,1,80|寒铁剑,equip1_1_3,1,1|兽灵丹,material_3,1,5', '寒铁剑,equip1_1_3|兽灵丹,material_3|物攻宝石,gem_atk_1');
INSERT INTO StreetGoods_As_Elite (CityStreetId, GoodsArr_Down)
SELECT CityStreetId, GoodsArr_Down || '|图鉴残页,cardPart' FROM streetgoods_as;

-- The thief at the bridge: the tailor cries out, he runs away into the mist, and his pursuer joins the team.
INSERT INTO plot (Id, CityStreetId, TaskId, MapX) VALUES (1, 3, 53, 900);
INSERT INTO plotevent
  (Id, PlotId, NowStep, EventSortId, Time, CityLayoutArr, ResIdArr, BeginX, EndX, Speed, Action, ActionState, IsLeft, Name, Pic, Info) VALUES
  (1, 1, 1, 2, 0,    '303', '',   760,  0,    0, 1, 0, 0, '', '', ''),
  (2, 1, 1, 2, 1500, '',    '65', 900,  1100, 4, 2, 0, 0, '', '', ''),
  (3, 1, 2, 1, 1,    '',    '',   0,    0,    0, 0, 0, 0, '锦绣坊·苏娘', '205',
   '抓贼！灵儿，拦住那个【黑衣的】！|他抢走了镇桥的【避雾珠】。没了它，妖雾今晚就要进镇！'),
  (4, 1, 3, 2, 1500, '',    '65', 0,    1500, 8, 2, 0, 0, '', '', ''),
  (5, 1, 3, 4, 0,    '',    '',   0,    360,  0, 0, 0, 0, '', '', ''),
  (6, 1, 4, 6, 0,    '',    '65', 0,    0,    0, 0, 0, 0, '', '', ''),
  (8, 1, 5, 3, 600,  '303', '',   0,    0,    0, 1, 0, 1, '', '', ''),
  (9, 1, 6, 1, 1,    '',    '',   0,    0,    0, 0, 0, 0, '叶清风', 'role3',
   '晚了。|一起追。');
INSERT INTO plotevent (Id, PlotId, NowStep, EventSortId, Time, SkillName, SkillX, SkillY, IsSkillLoop) VALUES
  (7, 1, 4, 5, 800, 'story_mist', 1500, 390, 1);

INSERT INTO citystreet_member (CityStreetId, ResId)
SELECT DISTINCT CityStreetId, ResId FROM citylayout WHERE ResSortId IN (1, 10);

WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 120)
INSERT INTO resup (ResId, Lv, BaseAtk, AtkPer, MAtkPer, PreLv, BaseNum) SELECT 0, i, 4 + i * 3, 0, 0, i, 0 FROM n;

INSERT INTO teamname (id, FrontName, MidName, BreakName) VALUES
  (1, '清风', '·', '剑客'), (2, '醉卧', '', '桃花'), (3, '孤城', '', '夜雨'), (4, '北冥', '', '有鱼'),
  (5, '云中', '', '白鹤'), (6, '长安', '', '故里'), (7, '扫雪', '', '掌柜'), (8, '一叶', '', '扁舟'),
  (9, '南山', '', '采菊'), (10, '青衫', '', '如故'), (11, '踏月', '', '打酒'), (12, '半斤', '', '八两'),
  (13, '打翻', '', '墨水'), (14, '风起', '', '收衣'), (15, '明月', '', '照我'), (16, '东篱', '', '把酒'),
  (17, '江湖', '', '小虾'), (18, '竹影', '', '扫阶'), (19, '寒江', '', '独钓'), (20, '大漠', '', '孤烟'),
  (21, '落花', '', '有意'), (22, '赤焰', '', '小将'), (23, '紫电', '', '青霜'), (24, '逍遥', '', '半日'),
  (25, '古道', '', '西风'), (26, '浮生', '', '补觉'), (27, '星河', '', '入梦'), (28, '山水', '', '相逢'),
  (29, '糖炒', '', '栗子');
