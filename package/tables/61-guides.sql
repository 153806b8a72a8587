-- The lessons after the first guide: what to touch at each step, and in which window (ControlArea). Missing steps
-- show nothing: their window skips them, or they wait for its answer.
INSERT INTO newguide (NewGuideSortId, Step, ControlArea, ControlName, TipName, TipkInfo, TipLeft, TipOn) VALUES
  -- New functions; the icon flies to its place during the first step
  (19, 2, 1, 'raidBt',             'fingerLeft', '【副本】开放了，进去看看',       411, 116),
  (19, 4, 8, 'raidBg3',            'finger',     '先试试【经验副本】',             8, 6),
  (19, 6, 8, 'raidRoom3_1',        'finger',     '从【难度一】开始',               8, 6),
  (37, 2, 1, 'pvpBt',              'fingerLeft', '【竞技场】开放了，去会会高手', 411, 116),
  (38, 1, 1, '_navBt',             'fingerLeft', '组合技还能更强，打开【菜单】',   576, 342),
  (38, 3, 1, '_skillBt',           'finger',     '【组合技】能升级了',             573, 327),
  (38, 5, 4, 'frendSkillBt',       'finger',     '看看【组合技】',                 370, 40),
  (38, 7, 4, 'frendSkillUpBt',     'finger',     '【升级】后威力更大',             262, 334),
  (39, 2, 1, '_roleBt1',           'finger',     '装备可以【洗炼】了，打开英雄', 508, 327),
  (39, 4, 6, '_btn_recastBt',      'finger',     '选好装备，点【洗炼】',           530, 322),
  (39, 6, 6, '_recastBt',          'finger',     '【洗炼】一次，属性会涨',         79, 373),
  (40, 2, 1, '_cardBt',            'finger',     '【图鉴】能让全队变强',           443, 327),
  (40, 3, 11, '_takeCardBt',       'fingerLeft', '向别的少侠【索取】一张',         426, 403),
  (40, 5, 11, 'getitem',           'finger',     '就向这位【少侠】要吧',             66, 68),
  (40, 7, 11, 'item',              'finger',     '点开新得的【图鉴】',             345, 40),
  (40, 9, 11, '_equipBt',          'finger',     '【装备】上就能生效',             415, 422),
  (45, 2, 1, '_bigMapBt',          'fingerLeft', '【精英关卡】开放了，打开地图', 434, 104),
  (45, 4, 7, 'chapterSwitchBt1',   'finger',     '先回到【青石镇】',               277, 180),
  (45, 6, 7, 'tbtn_superMonsterBt','finger',     '切换到【精英】',                 254, 60),
  (45, 7, 7, 'box_9',              'finger',     '山猪在【古树坡】等着',            30, 205),
  (45, 8, 7, 'flyMapBt',           'finger',     '看清条件，【挑战】吧',           74, 348),
  (45, 9, 7, 'anotherRole',        'finger',     '再带上一位【伙伴】',             74, 348),
  (45, 10, 7, 'anotherRole',       'finger',     '还能再带【一位】',               74, 348),
  (45, 11, 7, 'fightBt',           'finger',     '可以【开战】了！',               74, 348),
  (46, 2, 1, 'groupBt2',           'finger',     '【通天塔】开放了，点开冒险',     576, 263),
  (46, 4, 1, 'towerIconBt',        'finger',     '进入【通天塔】',                 434, 172),
  (46, 6, 12, 'TowBox_1',          'finger',     '从【第一层】开始',               30, 373),
  (46, 8, 12, 'selectRole1',       'finger',     '选一位【英雄】',                 70, 64),
  (46, 10, 12, 'fightTowerBt',     'finger',     '准备好了就【开战】',             74, 342),
  (47, 2, 1, '_roleBt1',           'finger',     '打开【英雄】，装备能镶宝石了',   508, 327),
  (47, 4, 6, 'btn_goInsertStone',  'finger',     '点【镶嵌】',                     530, 322),
  (47, 6, 6, 'img_addInsertStone1','finger',     '点一个【空孔】',                 150, 312),
  (47, 8, 6, 'item',               'finger',     '放上这颗【宝石】',               500, 330),
  (49, 2, 1, 'groupBt',            'finger',     '【团队培养】开放了，点开养成', 313, 327),
  (49, 4, 1, 'feedBt',             'finger',     '打开【培养】',                   273, 242),
  (49, 6, 13, 'feedBt',            'finger',     '【培养】一次，全队变强',         330, 385),
  (50, 2, 1, 'groupBt',            'finger',     '【守护】开放了，点开养成',       313, 327),
  (50, 4, 1, 'forceBt',            'finger',     '打开【守护】',                   243, 242),
  (50, 6, 14, 'forceBt',           'finger',     '【升级】一次试试',               372, 389),
  (51, 2, 1, 'goToPet',            'finger',     '【宠物图谱】开了，去看看',       434, 116),
  (51, 4, 15, 'item',              'finger',     '宠物各有【本领】，点开看看',     69, 30),
  (53, 2, 1, 'groupBt',            'finger',     '【魔阵】开放了，点开养成',       313, 327),
  (53, 4, 1, 'magicBt',            'finger',     '打开【魔阵】',                   213, 242),
  (53, 6, 17, 'img_nounlock1',     'finger',     '花金币【激活】第一个魔阵',       24,  230),
  -- Heroes and their skills
  (2, 1, 1, '_navBt',              'fingerLeft', '点这里打开【菜单】',             576, 342),
  (2, 2, 1, '_skillBt',            'finger',     '【技能】能升级了',                 573, 327),
  (2, 4, 4, 'skill_8',             'finger',     '点一下这个【技能】',             110, 338),
  (2, 6, 4, 'upSkillBt',           'finger',     '点【升级】，威力更大',             262, 334),
  (2, 8, 4, 'upSkillBt',           'finger',     '再升【一级】',                     262, 334),
  (2, 11, 4, 'closeBt',            'fingerLeft', '战斗里就用它，【回去】试试',           110, 338),
  (3, 1, 1, '_navBt',              'fingerLeft', '点这里打开【菜单】',             576, 342),
  (3, 2, 1, '_skillBt',            'finger',     '【技能】又能升级了',             573, 327),
  (3, 4, 4, 'skill_125',           'finger',     '选中这个【技能】',               280, 338),
  (3, 6, 4, 'upSkillBt',           'finger',     '点【升级】',                     262, 334),
  (3, 8, 4, 'closeBt',             'fingerLeft', '升好了，【回去】吧',             110, 338),
  (6, 1, 1, '_navBt',              'fingerLeft', '点这里打开【菜单】',             576, 342),
  (6, 2, 1, '_skillBt',            'finger',     '伙伴的【技能】也能升',           573, 327),
  (6, 4, 4, 'heroHead_2',          'finger',     '换成这位【伙伴】',               110, 338),
  (6, 6, 4, 'skill_209',           'finger',     '点一下她的【技能】',             110, 338),
  (6, 8, 4, 'upSkillBt',           'finger',     '点【升级】',                     262, 334),
  (6, 10, 4, 'upSkillBt',          'finger',     '再升【一级】',                     262, 334),
  (6, 12, 4, 'closeBt',            'fingerLeft', '升好了，【回去】吧',             110, 338),
  (7, 1, 1, '_navBt',              'fingerLeft', '点这里打开【菜单】',             576, 342),
  (7, 2, 1, '_roleBt1',            'finger',     '打开【英雄】，装备能强化了',     508, 327),
  (7, 3, 6, '_weaponImg_1',        'finger',     '点一下【武器】',                 107, 322),
  (7, 4, 6, '_btn_goStrengthenBt', 'finger',     '点【强化】',                     454, 322),
  (7, 5, 6, '_btn_strengthenBt',   'finger',     '【强化三次】，攻击更高',         79,  350),
  (7, 6, 6, '_btn_strengthenBt',   'finger',     '再来【两次】',                   79,  350),
  (7, 7, 6, '_btn_strengthenBt',   'finger',     '最后【一次】',                   79,  350),
  (7, 8, 6, 'closeBt',             'fingerLeft', '强化好了，【回去】吧',           534, 322),
  (14, 1, 1, '_navBt',             'fingerLeft', '点这里打开【菜单】',             576, 342),
  (14, 2, 1, '_skillBt',           'finger',     '帮伙伴把【技能】升一升',         573, 327),
  (14, 4, 4, 'skill_209',          'finger',     '先点【这个】',                   110, 338),
  (14, 6, 4, 'upSkillBt',          'finger',     '点【升级】',                     262, 334),
  (14, 8, 4, 'skill_221',          'finger',     '再点【这个】',                   247, 48),
  (14, 11, 4, 'upSkillBt',         'finger',     '点【升级】',                     262, 334),
  (14, 13, 4, 'skill_222',         'finger',     '还有【这个】',                   325, 261),
  (14, 16, 4, 'upSkillBt',         'finger',     '点【升级】',                     262, 334),
  (14, 18, 4, 'closeBt',           'fingerLeft', '都升好了，【回去】吧',           110, 338),
  (16, 1, 1, '_navBt',             'fingerLeft', '点这里打开【菜单】',             576, 342),
  (16, 2, 1, '_skillBt',           'finger',     '别忘了升【技能】',               573, 327),
  (16, 4, 4, 'skill_127',          'finger',     '选中这个【技能】',               217, 338),
  (16, 6, 4, 'upSkillBt',          'finger',     '点【升级】',                     262, 334),
  (16, 8, 4, 'closeBt',            'fingerLeft', '升好了，【回去】吧',             110, 338),
  (25, 1, 1, '_navBt',             'fingerLeft', '点这里打开【菜单】',             576, 342),
  (25, 2, 1, '_roleBt1',           'finger',     '打开【英雄】，多强化几次武器',   508, 327),
  (25, 3, 6, '_weaponImg_1',       'finger',     '点一下【武器】',                 107, 322),
  (25, 4, 6, '_btn_goStrengthenBt','finger',     '点【强化】',                     454, 322),
  (25, 5, 6, '_btn_strengthenBt',  'finger',     '连着强化【五次】',               79,  350),
  (25, 6, 6, '_btn_strengthenBt',  'finger',     '还有【四次】',                   79,  350),
  (25, 7, 6, '_btn_strengthenBt',  'finger',     '还有【三次】',                   79,  350),
  (25, 8, 6, '_btn_strengthenBt',  'finger',     '还有【两次】',                   79,  350),
  (25, 9, 6, '_btn_strengthenBt',  'finger',     '最后【一次】',                   79,  350),
  (25, 10, 6, 'closeBt',           'fingerLeft', '手熟了！【回去】吧，剩下的自己来', 534, 322),
  (29, 1, 6, '_btn_goStrengthenBt','finger',     '强化到顶了，该【进阶】了',       454, 322),
  (29, 2, 6, 'btn_jinjie2',        'finger',     '点【进阶】，品质更高',           79, 381),
  (30, 1, 4, 'skill_8',            'finger',     '这招练到顶了',                   110, 338),
  (30, 2, 4, 'skillLvBreak',       'finger',     '【突破】之后还能再升',           262, 334),
  (36, 1, 1, 'taskList',           'finger',     '按【任务】去强化戒指',           8, 77),
  (36, 2, 6, '_ringImg_1',         'finger',     '选中【戒指】',                   545, 325),
  (36, 3, 6, '_btn_goStrengthenBt','finger',     '点【强化】',                     454, 322),
  (36, 5, 6, '_btn_strengthenBt',  'finger',     '强化【三次】',                   79,  350),
  (36, 6, 6, 'closeBt',            'fingerLeft', '任务完成，【回去】吧',           534, 322),
  (43, 2, 6, '_necklaceImg_1',     'finger',     '选中【项链】',                   107, 322),
  (43, 3, 6, '_btn_goStrengthenBt','finger',     '点【强化】',                     454, 322),
  (43, 5, 6, '_btn_strengthenBt',  'finger',     '强化【三次】',                   79,  350),
  (43, 6, 6, '_btn_strengthenBt',  'finger',     '再来【两次】',                   79,  350),
  (43, 7, 6, '_btn_strengthenBt',  'finger',     '最后【一次】',                   79,  350),
  (43, 8, 6, 'closeBt',            'fingerLeft', '强化好了，【回去】吧',           534, 322),
  -- The line-up
  (4, 2, 0, '_bigHeadPic',         'finger',     '点【头像】安排队伍',             8, 275),
  (4, 4, 5, 'roleInfoBg2',         'finger',     '选中要换下的【伙伴】',           18, 384),
  (4, 6, 5, 'roleInfoBg4',         'fingerLeft', '让【他】上场',                   356, 233),
  (4, 7, 5, 'closeBt',             'fingerLeft', '换好了，【回去】吧',             499, 6),
  (5, 1, 0, '_bigHeadPic',         'finger',     '点【头像】安排队伍',             8, 275),
  (5, 3, 5, 'roleInfoBg1',         'finger',     '想换【队长】，先点他',           312, 330),
  (34, 1, 5, 'roleInfoBg2',        'finger',     '再点新的【队长】',               18, 384),
  (34, 2, 5, 'closeBt',            'fingerLeft', '新队长上任，【出发】！',         499, 6),
  (35, 1, 5, 'roleInfoBg4',        'fingerLeft', '再点新的【队长】',               330, 384),
  (35, 2, 5, 'closeBt',            'fingerLeft', '新队长上任，【出发】！',         499, 6),
  (28, 1, 0, '_bigHeadPic',        'finger',     '队里还有【空位】',               8, 275),
  (28, 3, 5, 'roleInfoBg3',        'finger',     '点这里，挑一位【伙伴】',         235, 233),
  -- Dungeons, gold and treasures
  (20, 1, 1, 'raidBt',             'fingerLeft', '【技能副本】开放了',             295, 116),
  (20, 3, 8, 'raidBg2',            'finger',     '进入【技能副本】',               50, 6),
  (20, 5, 8, 'enterRaidBt1',       'finger',     '从【初级试炼】开始',             329, 67),
  (21, 1, 1, 'raidBt',             'fingerLeft', '【装备副本】开放了',             295, 116),
  (21, 3, 8, 'raidBg4',            'finger',     '进入【装备副本】',               540, 6),
  (21, 5, 8, 'raidRoom4_1',        'finger',     '从【难度一】开始',               8, 6),
  (23, 1, 1, 'raidBt',             'fingerLeft', '【金币副本】开放了',             295, 116),
  (23, 3, 8, 'raidBg1',            'fingerLeft', '进入【金币副本】',               576, 6),
  (23, 5, 8, 'gotoRaidBt1',        'finger',     '点【开始】，路上点屏幕就跳',     325, 354),
  (24, 1, 1, 'addMoneyBt',         'finger',     '缺金币？来【转盘】',             255, 116),
  (24, 3, 10, 'costbuttenBt',      'finger',     '【转一次】试试手气',             484, 408),
  (24, 5, 10, 'moneyBigBlackBox',  'finger',     '点这里【回去】，<br/>回头再来转',  430, 4),
  (52, 1, 15, 'buttonItem',        'finger',     '去看看你的【宠物】',             416, 286),
  (52, 3, 16, 'btn_petLvUp',       'finger',     '【升级】让它更强',               313, 331),
  (52, 5, 16, 'btn_petLvUpBt',     'finger',     '喂它一颗【兽灵丹】',                 90, 347),
  (54, 2, 1, 'openTreasureBt',     'finger',     '【寻宝】去，第一次免费',         434, 116),
  (54, 4, 18, 'btn_treasureOneTimeBt','finger',  '【寻宝一次】',                   48,  34),
  (54, 6, 18, 'btn_closeGetItemBt','finger',     '【收下】宝物',                   163, 352),
  (54, 8, 18, 'btn_treasureTenTimeBt','fingerLeft','一次寻【十回】，宝物更多',     48,  34),
  (107, 1, 1, 'talkBt',            'fingerLeft', '点【互动】，看看时装',           434, 174),
  -- Lessons that are fights
  (15, 4, 2, 'skillBt2',           'fingerLeft', '用【技能】打倒他们！',           287, 150),
  (15, 6, 2, '',                   '',           '干得好，【继续】攻击！',         277, 110),
  (15, 10, 2, 'skillBt5',          'fingerLeft', '又来一批，放【大招】！',         287, 150),
  (15, 14, 2, '',                  '',           '把他们【全部】打倒！',           277, 110),
  (26, 4, 2, 'skillBt4',           'fingerLeft', '先用【这招】起手',               287, 150),
  (26, 7, 2, 'firendSkillBt',      'fingerLeft', '伙伴来了，放【组合技】！',       287, 150),
  (26, 11, 2, '',                  '',           '看，这就是【组合技】！',         277, 110),
  (26, 12, 2, '',                  '',           '',                               -1, -1), -- the combo is shown
  (32, 4, 2, 'skillBt2',           'fingerLeft', '试试你的【新技能】！',           287, 150),
  (32, 6, 2, '',                   '',           '剩下的也【别放过】！',           277, 110),
  (33, 4, 2, 'skillBt2',           'fingerLeft', '先放【技能】',                   287, 150),
  (33, 7, 2, 'skillBt5',           'fingerLeft', '马上接【大招】！',               287, 150),
  (33, 10, 2, 'skillBt5',          '',           '一口气【打倒】他们！',           277, 110),
  -- During other fights: how to use a new skill
  (41, 4, 2, 'skillBt2',           'fingerLeft', '新招可以【连】起来用',           287, 118),
  (41, 6, 2, 'skillBt4',           'fingerLeft', '接上【第二招】',                 287, 118),
  (41, 8, 2, 'skillBt4',           'fingerLeft', '再接【第三招】',                 287, 118),
  (41, 10, 2, 'skillBt4',          'fingerLeft', '最后【一招】收尾！',             287, 118),
  (42, 4, 2, 'skillBt2',           'fingerLeft', '先用【这招】起手',               287, 118),
  (42, 6, 2, 'skillBt2',           'fingerLeft', '马上再【接一招】！',             287, 118),
  (48, 4, 2, 'skillBt3',           'fingerLeft', '先用【这招】起手',               287, 118),
  (48, 6, 2, 'skillBt2',           'fingerLeft', '再接【这招】追击！',             287, 118),
  -- Achievements
  (22, 1, 1, '_navBt',             'fingerLeft', '点这里打开【菜单】',             576, 342),
  (22, 2, 1, '_achieveBt',         'finger',     '有【成就】达成了',               378, 327),
  (22, 4, 9, 'achieveItem',        'fingerLeft', '点【领取】，拿走奖励',           204, 40),
  (22, 5, 9, 'closeBt',            'fingerLeft', '先【回去】，其余随时能领',       204, 40);

-- Spoken lines.
INSERT INTO newguide (NewGuideSortId, Step, IsShowStory, StoryInfo, Pic) VALUES
  (15, 12, 1, '误差三寸，威力满分。', 'role4'),
  (15, 13, 1, '剩下的你来，我记数据。', 'role4'),
  (32, 3, 1, '纸上会了不算，打中了才算。', 'role4'),
  (33, 3, 1, '两招之间别超过一息，他们就站不起来。', 'role4'),
  (54, 1, 1, '话说这青岚山里，埋着不少【宝物】……|想听下回？自己去挖！', '209');

UPDATE newguide SET Name = t.column2
FROM (VALUES ('role2', '苏灵儿'), ('role3', '叶清风'), ('role4', '陆九炉'), ('501', '黑风魔将'), ('204', '守卫'),
  ('209', '说书人·柳三')) t
WHERE Pic = t.column1;

-- Both guards have the same picture.
UPDATE newguide SET Name = iif(Step < 50, '守卫·小武', '守卫·孙石') WHERE NewGuideSortId = 1 AND Pic = '204';

-- The position of the finger if the control's window doesn't know it.
UPDATE newguide SET "Left" = t.column2, "On" = t.column3
FROM (VALUES ('_navBt', 820, 444), ('taskList', 209, 172), ('_bigHeadPic', 43, 42), ('moneyBigBlackBox', 734, 34),
  ('skillBt2', 678, 430), ('skillBt3', 686, 346), ('skillBt4', 762, 302), ('skillBt5', 602, 422), ('firendSkillBt', 597, 337)) t
WHERE ControlName = t.column1 AND NextStep IS NULL;

-- The missing steps, and one more that ends the lesson.
WITH RECURSIVE
lesson(sort, last) AS (SELECT NewGuideSortId, max(Step) + 1 FROM newguide WHERE NextStep IS NULL GROUP BY 1),
step(sort, step, last) AS (SELECT sort, 1, last FROM lesson UNION ALL SELECT sort, step + 1, last FROM step WHERE step < last)
INSERT OR IGNORE INTO newguide (NewGuideSortId, Step) SELECT sort, step FROM step;
UPDATE newguide SET
  NextStep = iif(Step = (SELECT max(Step) FROM newguide n WHERE n.NewGuideSortId = newguide.NewGuideSortId), 0, Step + 1),
  IsShowTip = TipName <> '', IsShowTipk = TipkInfo <> '',
  -- Players may leave dungeons and the map of the elite stages during a lesson. The first row for a new function only
  -- shows its button; players may go on with something else.
  IsLockUI = IsShowStory OR TipName <> '' AND ControlArea NOT IN (7, 8) AND ControlName NOT IN ('raidBt', 'pvpBt') AND
    NOT (ControlArea = 1 AND NewGuideSortId IN (39, 40, 46, 47, 49, 50, 51, 53))
WHERE NextStep IS NULL;
UPDATE newguide SET IsLockUI = 1 WHERE NewGuideSortId = 26 AND Step = 11; -- a touch says that it has been read
-- The player may claim more achievements, use his free spins of the wheel, or improve other skills and equipment.
-- Treasures may cost crystals, so he may leave instead.
UPDATE newguide SET IsLockUI = 0 WHERE (NewGuideSortId, Step) IN (VALUES (22, 5), (24, 5), (54, 4), (54, 8)) OR
  ControlArea IN (4, 6) AND ControlName = 'closeBt';

-- Guides of a single step: the finger at the task list.
INSERT INTO newguide (NewGuideSortId, Step, NextStep, ControlArea, ControlName, IsShowTip, TipName, "Left", "On",
                      IsShowTipk, TipkInfo, TipLeft, TipOn, IsLockUI) VALUES
  (100, 61, 0, 1, 'taskList', 1, 'finger', 209, 172, 1, '点【任务】就能自动前往', 277, 215, 1),
  (101, 62, 0, 1, 'taskList', 1, 'finger', 209, 172, 1, '点【任务】，去外面看看', 277, 215, 0); -- the player may look round first

-- The lesson of each new function. Those of the tower and the elite stages start when the story leads there.
UPDATE newcontrols SET NewGuideSortId = t.column2, NewGuideStep = t.column3
FROM (VALUES
  ('raidBt', 19, 1), ('pvpBt', 37, 1), ('frendSkillBt', 38, 2), ('btn_recastBt', 39, 1), ('cardBt', 40, 1),
  ('tbtn_superMonsterBt', 0, 1), ('towerIconBt', 0, 1), ('btn_goInsertStone', 47, 1), ('feedBt', 49, 1),
  ('forceBt', 50, 1), ('goToPet', 51, 1), ('magicBt', 53, 1)) t
WHERE Name = t.column1;

-- The lessons that begin with a new skill of the warrior, in the next fight.
UPDATE herosup SET SkillIdArr = t.column2, NewGuideSortId = t.column3, NewGuideStep = 1
FROM (VALUES (5, '125', 48), (7, '127', 42), (10, '133', 41)) t WHERE RoleId = 1 AND Lv = t.column1;
