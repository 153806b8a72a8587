-- The steps of the new-player guide. Every guide has all its rows in order. The last one only ends it, so it is empty;
-- rows that are skipped are empty, too.
WITH RECURSIVE
length(sort, rows) AS (VALUES (1, 52), (17, 4)),
step(sort, step) AS (SELECT sort, 1 FROM length UNION ALL
                     SELECT s.sort, step + 1 FROM step s JOIN length l ON l.sort = s.sort WHERE step < rows)
INSERT INTO newguide (NewGuideSortId, Step, NextStep, ControlArea, ControlName, IsShowTip, TipName, IsCenter,
                      "On", Down, "Left", "Right", X, Y, IsShowTipk, TipkInfo, TipOn, TipDown, TipLeft, TipRight,
                      Sound, IsLockUI, IsShowStory, StoryInfo, Pic, IsAtk)
SELECT s.sort, s.step, iif(s.step = rows, 0, s.step + 1), 0, '', 0, '', 0, -1, -1, -1, -1, 0, 0, 0, '', -1, -1, -1, -1,
       '', 0, 0, '', '', 0
FROM step s JOIN length l ON l.sort = s.sort;

-- What to touch: area and control, the picture of the finger and its position if the control's window doesn't know it,
-- the tip and its position. The screen accepts only this touch.
UPDATE newguide SET
  ControlArea = t.column3, ControlName = t.column4, IsShowTip = 1, TipName = t.column5, "Left" = t.column6,
  "On" = t.column7, IsShowTipk = 1, TipkInfo = t.column8, TipLeft = t.column9, TipOn = t.column10, IsLockUI = 1
FROM (VALUES
  (1, 5,  0, '_joystick',     'finger',     170, 400, '按住摇杆向右推，|走到【陆九炉】身边',         287, 150),
  (1, 7,  2, '_jumpBox',      'fingerLeft', 640, 220, '点一下亮起的地方，【跳】起来！', 90,  150),
  (1, 10, 2, 'skillBt1',      'fingerLeft', 780, 406, '点击【攻击】，连点可以连招',       287, 150),
  (1, 22, 2, 'skillBt4',      'fingerLeft', 798, 338, '该用【技能】了！',                 287, 150),
  (1, 23, 2, 'skillBt4',      'fingerLeft', 798, 338, '趁势【再来一招】！',               287, 150),
  (1, 24, 2, 'skillBt4',      'fingerLeft', 798, 338, '最后一击，【收招】！',             287, 150),
  (1, 36, 2, 'skillBt4',      'fingerLeft', 798, 338, '用【技能】破开他的架势！',         287, 150),
  (1, 38, 2, 'firendSkillBt', 'fingerLeft', 597, 337, '伙伴就位，放【组合技】！',         287, 150),
  (17, 2, 7, 'box_7',         'finger',     -1,  -1,  '第一关就在【这里】',               56,  200),
  (17, 3, 7, 'flyMapBt',      'finger',     -1,  -1,  '准备好了就【挑战】！',             175, 420)) t
WHERE NewGuideSortId = t.column1 AND Step = t.column2;
UPDATE newguide SET TipkInfo = replace(TipkInfo, '|', '<br/>');

-- Tips without a control.
UPDATE newguide SET IsShowTipk = 1, TipkInfo = t.column3, TipLeft = t.column4, TipOn = t.column5, IsLockUI = t.column6
FROM (VALUES
  (1, 13, '打得漂亮！点一下屏幕继续', 287, 150, 1),
  (1, 42, '先去见见【守卫·小武】吧',       287, 400, 0)) t
WHERE NewGuideSortId = t.column1 AND Step = t.column2;

-- The joystick is shown because the player may have run past his enemies.
UPDATE newguide SET
  ControlName = '_joystick', "Left" = 170, "On" = 400, IsShowTipk = 1, TipLeft = 15, TipOn = 225,
  TipkInfo = '打倒青泥怪！走过了头，<br/>就推【摇杆】转身'
WHERE NewGuideSortId = 1 AND Step = 11;

-- Spoken lines.
UPDATE newguide SET IsShowStory = 1, StoryInfo = t.column3, Pic = t.column4, IsLockUI = 1
FROM (VALUES
  (1, 1,  '还站得住？有脉，没死。', 'role4'),
  (1, 2,  '山门的火还没灭，妖物就追下山了。', 'role4'),
  (1, 3,  '别慌。我念步骤，你照做。', 'role4'),
  (1, 6,  '第一步，对。第二步：跳！', 'role4'),
  (1, 27, '倒下了……只剩一摊泥？', 'role1'),
  (1, 28, '不对，雾里还有东西！', 'role1'),
  (1, 30, '烧了山门，还漏了一个巡风客？', '501'),
  (1, 32, '漏了可不止一个！看火！', 'role2'),
  (1, 33, '上。', 'role3'),
  (1, 34, '你先放技能，我们接组合技！', 'role2'),
  (1, 43, '站住！……咦，妖物是你打退的？', '204'),
  (1, 44, '好身手！镇上正缺能打的。', '204'),
  (1, 50, '好名字！我记在城门簿上了。', '204'),
  (1, 51, '白芷在青石街等着呢，快去！', '204')) t
WHERE NewGuideSortId = t.column1 AND Step = t.column2;
