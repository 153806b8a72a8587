-- Outfits, pets and other ways to strengthen the team ----------------------------------------------

INSERT INTO equipfashion (Id, RoleId, FashionId, Name, Info, Pic, NeedMoney, Atk, MAtk, Def, MDef, Crit, HP)
SELECT column1 * 10 + column2, column1, column2, column3, column4, 'fashion' || column1 || '_' || column2, (column2 - 1) * 588,
       (column2 - 1) * 60, (column2 - 1) * 60, (column2 - 1) * 45, (column2 - 1) * 45, (column2 - 1) * 20, (column2 - 1) * 600
FROM (VALUES
  (1, 1, '青布短打', '下山时穿的，结实，经打。'), (1, 2, '赤焰战铠', '火里炼过三回，冬天穿着正好。'), (1, 3, '墨龙帝甲', '据说是龙鳞。龙没来要过。'),
  (2, 1, '紫布法袍', '学徒法袍，袖口烧过两个洞。'),     (2, 2, '碧空霓裳', '晴天织的，走路带着云。'),     (2, 3, '凤羽仙衣', '苏娘熬了七夜，一针一根凤羽。'),
  (3, 1, '猎户皮衣', '穿林子不挂枝，走路没声。'),     (3, 2, '金羽劲装', '羽毛是认风向用的，不是好看。'),     (3, 3, '逐日神装', '穿上它的人，追过一次太阳。'),
  (4, 1, '药师长衫', '十八个口袋，十八瓶药，别乱翻。'), (4, 2, '机关大褂', '袖里机关三百六，自己也常忘。'), (4, 3, '星盘圣袍', '星星怎么转，炉火就怎么烧。'),
  (5, 1, '夜行衣',   '白天穿它，反倒显眼。'),       (5, 2, '雪影披风', '披风一展，人就不见了。'),     (5, 3, '修罗鬼面', '戴面具的人，其实怕黑。'));

INSERT INTO equipset (RoleId, Rank, Atk, MAtk, Def, MDef, Crit, Hp, Mp)
SELECT r.column1, q.column1,
       CASE WHEN r.column1 IN (1, 3, 5) THEN q.column2 ELSE 0 END, CASE WHEN r.column1 IN (2, 4) THEN q.column2 ELSE 0 END,
       0, 0, 0, 8 * q.column2, 0
FROM (VALUES (1), (2), (3), (4), (5)) r, (VALUES (1, 5), (2, 15), (3, 30), (4, 50), (5, 80)) q ORDER BY 1, 2;

INSERT INTO card (Id, CardName, Pic, ChapterId, CityStreetId, EffId) VALUES
  (1,  '青泥怪',   'res_card1',  1, 7,  4), (2,  '竹灵',     'res_card2',  1, 7,  2),
  (3,  '山猪',     'res_card3',  1, 9,  6), (4,  '夜蝠',     'res_card4',  1, 9,  7),
  (5,  '山贼',     'res_card5',  1, 11, 1), (6,  '守关石像', 'res_card6',  1, 11, 5),
  (7,  '黑风寨主', 'res_card7',  1, 13, 1), (8,  '云伯',     'res_card8',  1, 13, 4),
  (9,  '石大锤',   'res_card9',  1, 11, 6), (10, '白芷',     'res_card10', 1, 9,  3),
  (11, '试炼石像', 'res_card11', 9, 0,  5), (12, '柳三',     'res_card12', 9, 0,  2);

INSERT INTO pet (Id, PetSortId, Rank)
SELECT p.column1 * 10 + r.column1, p.column1, r.column1
FROM (VALUES (1), (2), (3), (4), (5)) p, (VALUES (1), (2), (3)) r;

INSERT INTO petstory (PetSortId, Status, Info) VALUES
  (1, 0, '今天的糖葫芦闻起来真香！'), (1, 0, '主人，铁匠铺又打折啦？'), (1, 1, '前面有妖气，让我烧它！'), (1, 2, '主人你回来啦，小火等好久了！'),
  (2, 0, '月亮今晚会圆吗？'),         (2, 0, '白芷姐姐给了我一根胡萝卜！'), (2, 1, '受伤了别怕，有我在。'), (2, 2, '蹦蹦跳跳，欢迎回来！'),
  (3, 0, '镇上太闹，我打个盹。'),     (3, 0, '别摸头，摸下巴。'),       (3, 1, '风里有猎物的味道。'),     (3, 2, '出发吧，我已经热好身了。'),
  (4, 0, '飞高一点，能看见整座青石镇。'), (4, 0, '羽毛又要梳理了。'),   (4, 1, '从天上看，敌人在东边。'), (4, 2, '清风送好音，别来无恙？'),
  (5, 0, '本麒麟只吃最贵的点心。'),   (5, 0, '踏云而行，是很讲究的。'), (5, 1, '区区小妖，也敢放肆！'),   (5, 2, '瑞兽在此，百邪不侵。');

INSERT INTO magic (Id, RoleId, NeedGameMoney, NeedMoney, Atk, MAtk, Def, MDef, Crit, Hp, Mp) VALUES
  (1, 1, 20000, 0,   0,  0,  0,  0,  0,  200,  0),
  (2, 2, 20000, 0,   0,  20, 0,  0,  0,  0,    0),
  (3, 3, 30000, 0,   20, 0,  0,  0,  0,  0,    0),
  (4, 4, 0,     200, 0,  0,  0,  15, 0,  0,    0),
  (5, 5, 0,     300, 0,  0,  15, 0,  0,  0,    0);

INSERT INTO aigrow (Id) VALUES (1), (2), (3), (4);
INSERT INTO aigrowskill (Id, AigRowId, SkillId, Lv) VALUES (1, 3, 8, 1), (2, 3, 209, 1), (3, 3, 318, 1);

-- Maze, treasure hunt ------------------------------------------------------------------------------

INSERT INTO maze (Id, OrderNum, LimitLv, Pic, Info) VALUES
  (1, 1, 14, 'maze1', '竹海迷踪：每根竹子都长得一样。'),
  (2, 2, 25, 'maze2', '古墓疑云：走出竹海迷踪，才找得到墓门。机关还醒着，宝藏睡着。'),
  (3, 3, 40, 'maze3', '星辰幻境：走出古墓疑云，抬头才有星星。踩着走，别低头。');
INSERT INTO maze_eventtype (Id, Pic) VALUES
  (1, 'mazeEvent1'), (2, 'mazeEvent2'), (3, 'mazeEvent3'), (4, 'mazeEvent4'), (5, 'mazeEvent5'), (6, 'mazeEvent5'),
  (7, 'mazeEvent5'), (8, 'mazeEvent5'), (9, 'mazeEvent5'); -- these look alike until the player is there

INSERT INTO prizePic (Rank, Name, Pic, Num, GoodsSortId, IsSp) VALUES
  (0, '生命药水', 'item_hp', 5, 2, 0),      (0, '法力药水', 'item_mp', 5, 2, 0),      (0, '玄铁', 'material_1', 10, 3, 0),
  (0, '金币', 'gameMoney', 8000, 6, 0),     (0, '物攻宝石', 'gem_atk_1', 1, 9, 0),    (0, '物防宝石', 'gem_def_1', 1, 9, 0),
  (0, '兽灵丹', 'material_3', 5, 3, 0),     (0, '图鉴残页', 'cardPart', 3, 8, 0),
  (1, '精炼石', 'material_2', 10, 3, 0),    (1, '晶石', 'money', 188, 4, 0),          (1, '龙吟剑', 'equip1_1_5', 1, 1, 1),
  (1, '高级物攻宝石', 'gem_atk_3', 1, 9, 0), (1, '玉兔', 'item_egg', 1, 2, 1),         (1, '云豹', 'item_egg', 1, 2, 1),
  (1, '青鸾', 'item_egg', 1, 2, 1),         (1, '修罗鬼面', 'fashion5_3', 1, 2, 1),   (1, '星盘圣袍', 'fashion4_3', 1, 2, 1),
  (1, '逐日神装', 'fashion3_3', 1, 2, 1),   (1, '凤羽仙衣', 'fashion2_3', 1, 2, 1),   (1, '墨龙帝甲', 'fashion1_3', 1, 2, 1);

-- Achievements -------------------------------------------------------------------------------------

INSERT INTO successsort (id, BackGroundId) VALUES
  (2, 4), (3, 14), (4, 22), (5, 21), (8, 44), (10, 17), (11, 30), (23, 17);
INSERT INTO success (id, SuccessSortId, Name, Info, Pic, NeedNum, Money, GameMoney, ToolId) VALUES
  (1,  10, '鞋还在',     '通关翠竹林',           'achieve1',  1,   10, 1000, 7),
  (2,  10, '比猪快',     '通关古树坡',           'achieve1',  1,   10, 1500, 9),
  (3,  10, '过路费免了', '通关断石谷',           'achieve1',  1,   15, 2000, 11),
  (4,  10, '黑风停了',   '击败黑风寨主',         'achieve2',  1,   30, 5000, 13),
  (5,  23, '泥水匠',     '击败30只青泥怪',       'achieve3',  30,  10, 1000, 101),
  (6,  23, '加菜',       '击败50头山猪',         'achieve3',  50,  10, 1000, 102),
  (7,  2,  '锤子都熟了', '将任意装备强化至10级', 'achieve4',  10,  20, 2000, 0),
  (8,  3,  '闭眼也会',   '将任意技能升至10级',   'achieve5',  10,  20, 2000, 0),
  (9,  8,  '腿还不酸',   '打通通天塔第10层',     'achieve6',  10,  30, 3000, 0),
  (10, 5,  '见过世面',   '收集5张图鉴',          'achieve7',  5,   20, 2000, 0),
  (11, 4,  '天天见',     '完成20次每日副本',     'achieve2',  20,  20, 2000, 0),
  (12, 11, '手气不错',   '转动金币转盘10次',     'achieve8',  10,  10, 5000, 0);

-- Advice -------------------------------------------------------------------------------------------

INSERT INTO gameaide (GameAideSortId, Name, Info, IconPic, BackGroundId, RoleId, ChapterId) VALUES
  (1, '主线任务', '经验最多，先做它', 'fun_task', 103, 0, 0),
  (1, '经验副本', '每日两次，打妖换经验',   'fun_raid', 22, 0, 0),
  (1, '每日任务', '活跃度够了就能开宝箱',   'fun_daily', 16, 0, 0),
  (2, '强化装备', '花金币就行，见效最快',     'fun_strengthen', 4, 0, 0),
  (2, '提升技能', '花技能点，每级都更疼',     'fun_skill', 14, 0, 0),
  (2, '镶嵌宝石', '一件装备两个孔，别空着',     'gem_atk_1', 101, 0, 0),
  (2, '洗炼装备', '附加属性只涨不跌',   'fun_recast', 27, 0, 0),
  (2, '换上时装', '好看，还加属性',           'fun_dress', 100, 0, 0),
  (2, '宠物出战', '它打它的，你打你的',     'fun_pet', 56, 0, 0),
  (2, '激活魔阵', '一次激活，一直有效',       'fun_magic', 54, 0, 0),
  (2, '升级守护', '四只守护，四种本事',       'fun_force', 28, 0, 0),
  (2, '团队培养', '花本源之力，全队一起涨',   'fun_feed', 24, 0, 0),
  (2, '装备图鉴', '装备上的才加属性',     'fun_card', 21, 0, 0),
  (3, '金币转盘', '每八小时免费转一次', 'gameMoney', 30, 0, 0),
  (3, '金币副本', '跑得越远，捡得越多',     'fun_raid', 22, 3, 0),
  (3, '领取成就', '做完的别忘了领', 'achieve1', 12, 0, 0),
  (3, '以一敌百', '一个人闯别家公会五关',     'fun_guild', 39, 0, 0),
  (3, '精彩活动', '签到、礼包、兑换都在这儿',     'fun_act', 36, 0, 0),
  (3, '支线任务', '顺手就做了，另有金币拿', 'fun_hands', 55, 0, 0),
  (3, 'VIP特权',  '每天多转几次金币转盘', 'money', 26, 0, 0),
  (4, '章节关卡', '第一次通关，奖励最多',       'fun_map', 17, 0, 1),
  (4, '精英关卡', '掉进阶材料，三星后可扫荡', 'fun_elite', 102, 0, 1),
  (4, '装备副本', '玄铁、精炼石、洗炼石，一趟带回',     'fun_raid', 22, 2, 0),
  (4, '通天塔',   '每十层一位寨主，有晶石拿',     'fun_tower', 44, 0, 0),
  (4, '资源扩展', '新章节的资源在这里下载',     'fun_map', 43, 0, 0),
  (5, '战士',     '名号“巡风客”。贴身连招，剑气一穿一整排。', 'roletouxiang1', 0, 0, 0),
  (5, '魔法师',   '苏灵儿，名号“魔女”。火力最猛，最怕被近身。进了青石镇就来。', 'roletouxiang2', 0, 0, 0),
  (5, '弓箭手',   '叶清风，名号“随从骑士”。站得远，射得准，还能冻人。在听溪桥等您。', 'roletouxiang3', 0, 0, 0),
  (5, '炼金师',   '陆九炉，名号“学者”。先用漩涡聚成一堆，再一起炸。黑风寨门一破就来。', 'roletouxiang4', 0, 0, 0),
  (5, '刺客',     '夜无痕，名号“夜锋卒”。先潜行，再背刺，一下见底。拿下镇河台，他就摘下面罩。', 'roletouxiang5', 0, 0, 0);

INSERT INTO gameguide (ID, Type, Title, Info, IconPic, IsOpen)
SELECT column1, column1, column2, column3, column4, column5 FROM (VALUES
  (1,  '章节关卡', '关卡掉落',           'fun_map',   1), (2,  '精英关卡', '精英掉落',       'fun_elite', 1),
  (3,  '技能副本', '试炼奖励',           'fun_skill', 1), (4,  '装备副本', '进阶材料产出',   'fun_raid',  1),
  (5,  '金币副本', '一路奔跑一路金币',   'gameMoney', 1), (6,  '通天塔',   '登塔宝箱',       'fun_tower', 1),
  (7,  '公会团本', '团本宝箱与贡献',     'fun_guild', 0), (9,  '迷宫探宝', '迷宫宝藏',       'fun_maze',  1),
  (10, '金币转盘', '每日免费转动',       'fun_wheel', 1), (11, '以一敌百', '闯关宝箱',       'fun_guild', 0),
  (12, '每日任务', '活跃宝箱',           'fun_daily', 1), (13, '成就奖励', '完成成就领晶石', 'achieve1',  1),
  (14, '精彩活动', '限时好礼',           'fun_act',   1), (15, 'VIP特权',  '充值获得晶石',   'money',     1),
  (16, '商城',     '每日刷新',           'fun_shop',  1));

-- Guild, VIP ---------------------------------------------------------------------------------------

INSERT INTO guildicon (Id, Pic) VALUES
  (1, 'guildicon_1'), (2, 'guildicon_2'), (3, 'guildicon_3'), (4, 'guildicon_4'), (5, 'guildicon_5'),
  (6, 'guildicon_6'), (7, 'guildicon_7'), (8, 'guildicon_8'), (9, 'guildicon_9'), (10, 'guildicon_10');
INSERT INTO guildpost (Id, Name) VALUES (1, '会员'), (2, '长老'), (10, '会长');

CREATE TEMP TABLE v (VipEffId, OpenLv, Base, Step);   -- flags have Step 0; counts grow by Step each level from OpenLv on
INSERT INTO v VALUES
  (1, 1, 1, 0.5), (2, 1, 1, 0.5), (3, 1, 1, 0.5), (13, 2, 1, 0.5), (14, 1, 2, 2), (17, 0, 20, 2), (19, 3, 1, 0.25),
  (20, 0, 1, 0.5), (21, 0, 1, 0.5), (24, 1, 5, 1), (25, 1, 1, 0.5), (36, 4, 1, 0.25),
  (7, 3, 1, 0), (8, 2, 1, 0), (9, 1, 1, 0), (11, 2, 1, 0), (12, 1, 1, 0), (15, 1, 1, 0), (16, 1, 1, 0), (18, 5, 1, 0),
  (22, 4, 1, 0), (23, 6, 1, 0), (32, 2, 1, 0), (33, 1, 1, 0);
WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < 13)
INSERT INTO vipfunctioneff (VipLv, VipEffId, Num)
SELECT i, VipEffId, CASE WHEN i < OpenLv THEN 0 ELSE CAST(Base + Step * (i - OpenLv) AS INTEGER) END FROM n, v ORDER BY i, VipEffId;

INSERT INTO vipfunction (VipLv, Info)
SELECT e.VipLv,
       '1. 金币转盘每日可多转 <font color=''#FFCC00''>' || max(Num) FILTER (WHERE VipEffId = 14) || '</font> 次<br />'
    || '2. 每种副本每日可加购 <font color=''#FFCC00''>' || max(Num) FILTER (WHERE VipEffId = 2) || '</font> 次<br />'
    || '3. 技能点上限提升至 <font color=''#FFCC00''>' || max(Num) FILTER (WHERE VipEffId = 17) || '</font> 点'
    || CASE e.VipLv
         WHEN 1 THEN '<br />4. 开启<font color=''#66FF66''>连续扫荡</font>与<font color=''#66FF66''>技能点购买</font>'
         WHEN 2 THEN '<br />4. 开启<font color=''#66FF66''>一星扫荡</font>，<font color=''#66FF66''>晶石补材料</font>'
         WHEN 3 THEN '<br />4. 开启<font color=''#66FF66''>强化十次</font>'
         WHEN 4 THEN '<br />4. 开启<font color=''#66FF66''>神秘商店</font>，图鉴栏位增加'
         WHEN 5 THEN '<br />4. 强化装备<font color=''#66FF66''>不再冷却</font>'
         WHEN 6 THEN '<br />4. 开启<font color=''#66FF66''>黑市</font>'
         ELSE '<br />4. 包含此前所有特权' END
FROM vipfunctioneff e WHERE e.VipLv > 0 GROUP BY e.VipLv;
DROP TABLE v;

-- Runner -------------------------------------------------------------------------------------------

INSERT INTO build (Id, Name, BuildSortId, Pic) VALUES
  (1, '金币', 1, 'jinbi'), (2, '炸弹', 2, 'bigBomb'), (3, '飞弹', 6, 'flyBomb'), (4, '矮墙', 7, 'wall1'), (5, '高墙', 7, 'wall2');

-- The layouts. Obstacles are 850 px apart, the first one 425 px into a layout. The last coin is 100 px before the end,
-- where the next layout begins. Coins show the way: over an obstacle they follow the arc of a jump.
-- At the end of a run a jump takes longer than the way between two obstacles. So there are never three in a row on the
-- ground, and the place before a wall is free: hitting a wall then ends the run.
WITH pattern (What, BuildId, BuildSortId, X, Y) AS (VALUES
  ('arc', 1, 1, -120, 190), ('arc', 1, 1, -70, 150), ('arc', 1, 1, -20, 130), ('arc', 1, 1, 30, 150), ('arc', 1, 1, 80, 190),
  ('row', 1, 1, -160, 330), ('row', 1, 1, -90, 330), ('row', 1, 1, -20, 330), ('row', 1, 1, 50, 330), ('row', 1, 1, 120, 330),
  ('sky', 1, 1, -120, 130), ('sky', 1, 1, -70, 130), ('sky', 1, 1, -20, 130), ('sky', 1, 1, 30, 130), ('sky', 1, 1, 80, 130),
  ('hill', 1, 1, -160, 330), ('hill', 1, 1, -100, 280), ('hill', 1, 1, -20, 250), ('hill', 1, 1, 60, 280), ('hill', 1, 1, 120, 330),
  ('bomb', 2, 2, -30, 330), ('low', 4, 7, -92, 262), ('high', 5, 7, -87, 270), ('hung', 2, 2, -30, 180),
  ('way', 1, 1, 325, 330)),
road (Type, Beat, What) AS (VALUES
  (1, 0, 'row'), (2, 0, 'sky'), (3, 0, 'hill'),
  (4, 0, 'bomb arc'), (5, 0, 'sky'), (5, 1, 'low arc'), (6, 0, 'bomb arc'), (6, 1, 'bomb arc'), (7, 0, 'hung row'),
  (8, 0, 'row'), (8, 1, 'sky'), (9, 0, 'hill'), (9, 1, 'row'), (10, 0, 'bomb arc'), (10, 1, 'row'),
  (11, 0, 'hill'), (11, 1, 'high arc'), (11, 2, 'sky'), (12, 0, 'bomb arc'), (12, 1, 'hung row'),
  (13, 0, 'hung row'), (13, 1, 'bomb arc'), (14, 0, 'bomb arc'), (14, 1, 'hill'), (14, 2, 'bomb arc'),
  (15, 0, 'sky'), (15, 1, 'row'), (15, 2, 'sky'), (16, 0, 'bomb arc'), (16, 1, 'bomb arc'), (16, 2, 'sky'),
  (17, 0, 'row'), (17, 1, 'low arc'), (17, 2, 'hill'), (18, 0, 'hung row'), (18, 1, 'bomb arc'), (18, 2, 'hung row'),
  (19, 0, 'sky'), (19, 1, 'high arc'), (20, 0, 'hill'), (20, 1, 'sky'), (20, 2, 'row'))
INSERT INTO build_member (BuildId, BuildSortId, Type, X, Y, TimerNum)
SELECT BuildId, BuildSortId, Type, 425 + 850 * Beat + X, Y, 0
FROM road JOIN pattern ON ' ' || road.What || ' way ' LIKE '% ' || pattern.What || ' %' ORDER BY Type, Beat, X;
-- Missiles, one at a time and low. None come later, when they would be too fast to be seen. The first four pass between
-- two obstacles, with time for a separate jump, the others shortly before one, so that the same jump clears both.
INSERT INTO build_member (BuildId, BuildSortId, Type, X, Y, TimerNum)
SELECT 3, 6, 0, 854, 325, column1
FROM (VALUES (14700), (26300), (40100), (50700), (63800), (77700), (91500), (104200));
