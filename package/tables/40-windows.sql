-- Buttons of the town (9), the hero window (4), the skill window (14), the battle (2) and login (100). A level unlocks
-- at most one function with a lesson, because only one lesson can begin after the icons have flown to their places.
INSERT INTO newcontrols (Id, Name, BackgroundId, "Order", LimitLv, IsTask, MoveXY, MovePic) VALUES
  (1,  'bagBt1',        9, 1,  0,  0, '734,399', ''),
  (2,  'skillBt',       9, 2,  0,  0, '669,399', ''),
  (3,  'roleBt1',       9, 3,  0,  0, '604,399', ''),
  (4,  'cardBt',        9, 4,  8,  1, '539,399', 'fun_card'),
  (5,  'groupBt',       9, 6,  0,  0, '409,399', ''),
  (6,  'groupBt2',      9, 14, 0,  0, '674,331', ''),
  (7,  'achieveBt',     9, 5,  0,  0, '474,399', ''),
  (8,  'settingBt',     9, 36, 0,  0, '739,331', ''),
  (9,  'raidBt',        9, 20, 6,  1, '582,5',  'fun_raid'),
  (10, 'pvpBt',         9, 21, 10, 1, '524,5',  'fun_pvp'),
  (11, 'addMoneyBt',    9, 22, 0,  0, '352,5',  ''),
  (12, 'shopBt',        9, 12, 0,  0, '544,331', ''),
  (13, 'guildBt',       9, 13, 12, 1, '609,331', 'fun_guild'),
  (14, 'openTreasureBt', 9, 26, 0, 0, '640,5',  ''),
  (15, 'feedBt',        9, 8,  9,  1, '409,399', 'fun_feed'),
  (16, 'giftBt',        9, 25, 4,  1, '582,5',  ''),
  (17, 'forceBt',       9, 9,  11, 1, '409,399', 'fun_force'),
  (18, 'magicBt',       9, 10, 13, 1, '409,399', 'fun_magic'),
  (19, 'helperBt',      9, 40, 0,  0, '409,399', ''),
  (20, 'towerIconBt',   9, 35, 7,  1, '674,331', 'fun_tower'),
  (21, 'dailyBt',       9, 27, 5,  1, '756,5',  'fun_daily'),
  (22, 'mazeBt',        9, 35, 14, 1, '674,331', 'fun_maze'),
  (23, 'goToPet',       9, 28, 16,  1, '756,5',  'fun_pet'),
  (24, 'heroSkillBt',   14, 0, 1,  1, '669,399', 'fun_skill'),
  (25, 'frendSkillBt',  14, 0, 5, 1, '669,399', 'fun_hands'),
  (26, 'btn_goStrengthenBt', 4, 0, 1, 1, '604,399', 'fun_role'),
  (27, 'btn_recastBt',  4, 0,  12, 1, '604,399',    'fun_recast'),
  (28, 'firendSkillBt', 2, 0,  5, 1, '0,0',     ''),
  (29, 'btn_goInsertStone', 4, 0, 14, 1, '0,0',  ''),
  (31, 'btn_goMakeStone', 4, 0, 14, 1, '0,0',    ''),
  (30, 'tbtn_superMonsterBt', 100, 0, 15, 1, '705,170', 'fun_elite'),
  (32, 'openLvUiBox',   100, 0, 1, 1, '0,0',     ''),
  (39, 'offlineBt',     9, 24, 0,  1, '524,5',  '');
UPDATE newcontrols SET NewGuideSortId = 0, NewGuideStep = 0;

-- The next functions that the town announces: by level, then by main task.
INSERT INTO gamefunction (limitlv, LimitTaskId, Name, Des, Pic, Status)
SELECT LimitLv, 0, column2, column2 || '：' || column3, column1, 1
FROM (VALUES
  ('fun_daily', '每日任务', '每天几件小事，换一箱好东西'),
  ('fun_raid',  '每日副本', '四种副本，一天跑一圈'),
  ('fun_tower', '通天塔',   '一层一层打上去，塔顶看云'),
  ('fun_elite', '精英关卡', '敌人更狠，掉得也更多'),
  ('fun_feed',  '团队培养', '一次培养，全队都变强'),
  ('fun_pvp',   '竞技场',   '跟别的队伍比比名次'),
  ('fun_force', '守护',     '四只守护，各护一样'),
  ('fun_guild', '公会',     '人多了，石灵也敢打'),
  ('fun_magic', '魔阵',     '一位英雄激活一座，全队受益'),
  ('fun_pet',   '宠物',     '它打它的，你打你的'),
  ('fun_maze',  '迷宫探宝', '步数有限，先翻哪一格？')) f
JOIN newcontrols ON MovePic = column1 ORDER BY LimitLv;
INSERT INTO gamefunction (limitlv, LimitTaskId, Name, Des, Pic, Status)
SELECT column1, column2, column3, column3 || '：' || column4, column5, column6
FROM (VALUES
  (8,  0,  '十字斩',     '剑气出手后，再补交叉两剑', 'skill1_21', 0),
  (0,  63, '夜无痕加入', '拿下镇河台，他就摘下面罩', 'roletouxiang5', 1),
  (25, 0,  '古墓疑云',   '到25级，走出第一座迷宫就能进', 'fun_maze', 1),
  (40, 0,  '星辰幻境',   '到40级，走出第二座迷宫就能进', 'fun_maze', 1));
