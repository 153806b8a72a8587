-- What the new-player guide shows. Every guide has all its rows, one after the other; the last one only closes it, and
-- so stays empty. What is passed over has nothing to show either.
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

-- What to touch: area and control, the finger's strip and its place where the control's window doesn't tell it, the tip
-- and its place. The screen takes only that touch.
UPDATE newguide SET
  ControlArea = t.column3, ControlName = t.column4, IsShowTip = 1, TipName = t.column5, "Left" = t.column6,
  "On" = t.column7, IsShowTipk = 1, TipkInfo = t.column8, TipLeft = t.column9, TipOn = t.column10, IsLockUI = 1
FROM (VALUES
  (1, 5,  0, '_joystick',     'finger',     170, 400, '按住摇杆向右推，|走到【陆九炉】身边',         287, 150),
  (1, 7,  2, '_jumpBox',      'fingerLeft', 640, 220, '轻点屏幕右侧，【跳】起来！',       90,  150),
  (1, 10, 2, 'skillBt1',      'fingerLeft', 780, 406, '点击【攻击】，连点可以连招',       287, 150),
  (1, 22, 2, 'skillBt4',      'fingerLeft', 798, 338, '该用【绝技】了！',                 287, 150),
  (1, 23, 2, 'skillBt4',      'fingerLeft', 798, 338, '趁势【再来一招】！',               287, 150),
  (1, 24, 2, 'skillBt4',      'fingerLeft', 798, 338, '最后一击，【收招】！',             287, 150),
  (1, 36, 2, 'skillBt4',      'fingerLeft', 798, 338, '用【绝技】破开他的架势！',         287, 150),
  (1, 38, 2, 'firendSkillBt', 'fingerLeft', 597, 337, '伙伴已经就位，发动【合击】！',     287, 150),
  (17, 2, 7, 'box_7',         'finger',     -1,  -1,  '第一关就在【这里】',               56,  200),
  (17, 3, 7, 'flyMapBt',      'finger',     -1,  -1,  '准备好了就【出发】！',             175, 376)) t
WHERE NewGuideSortId = t.column1 AND Step = t.column2;
UPDATE newguide SET TipkInfo = replace(TipkInfo, '|', '<br/>');

-- Tips without a control.
UPDATE newguide SET IsShowTipk = 1, TipkInfo = t.column3, TipLeft = t.column4, TipOn = t.column5, IsLockUI = t.column6
FROM (VALUES
  (1, 13, '打得漂亮！点一下屏幕继续', 287, 150, 1),
  (1, 14, '新的对手来了，再点一下',     287, 150, 1),
  (1, 42, '去见见【巡逻守卫】吧',         287, 400, 0)) t
WHERE NewGuideSortId = t.column1 AND Step = t.column2;

-- What somebody says.
UPDATE newguide SET IsShowStory = 1, StoryInfo = t.column3, Pic = t.column4, IsLockUI = 1
FROM (VALUES
  (1, 1,  '少侠，快醒醒！', 'role4'),
  (1, 2,  '黑风寨的妖物|已经追来了！', 'role4'),
  (1, 3,  '别怕，我教你几手。', 'role4'),
  (1, 6,  '好身法！妖物要来了，先学会跳。', 'role4'),
  (1, 27, '它们都倒下了……', 'role1'),
  (1, 28, '不对，前面还有动静！', 'role1'),
  (1, 30, '哈哈哈，谁敢伤我手下？', '501'),
  (1, 32, '少侠，我们来助你！', 'role2'),
  (1, 33, '一起上！', 'role3'),
  (1, 34, '先用绝技，再接合击！', 'role2'),
  (1, 43, '你就是打退妖物的少侠？', '204'),
  (1, 44, '青石镇正需要你这样的人！', '204'),
  (1, 50, '好名字！江湖很快会记住它。', '204'),
  (1, 51, '去吧，乡亲们都指望你了！', '204')) t
WHERE NewGuideSortId = t.column1 AND Step = t.column2;
