-- How the rows of the guides follow each other.
--   Until   what ends the row: windows, town and fights tell it by that word (kit/GuideRows.h). A story ends when it is
--           said, a control when it has been touched, and what is not to be seen "at once".
--   Lesson  what is taught there; whoever behaves differently meanwhile asks for that word.
--   Casts   the action that the skill button has just then, 0 its own.
--   Brings  what the server does when the row is reached; Lands: where a player goes on who left there.
-- Whoever adds a sentence takes any free number, and names it where the row before goes on.
UPDATE newguide SET Until = iif(IsShowStory, 'said', iif(ControlName <> '', 'touch', ''));

UPDATE newguide SET Until = t.column3, NextStep = t.column4, Casts = t.column5
FROM (VALUES
  -- The first guide: the fight, then the town
  (1, 3, 'said', 5, 0), (1, 5, 'met', 6, 0), (1, 7, 'jumped', 9, 0), (1, 9, 'begun', 10, 0), (1, 10, 'struck', 11, 0),
  (1, 11, 'won', 13, 0), (1, 13, 'tap', 19, 0), (1, 19, 'spawned', 22, 0),
  (1, 22, 'ended', 23, 15), (1, 23, 'rested', 24, 35), (1, 24, 'cast', 25, 33), (1, 25, 'won', 27, 0),
  (1, 28, 'arrived', 29, 0), (1, 29, 'spawned', 30, 0), (1, 31, 'spawned', 32, 0), (1, 34, 'said', 36, 0),
  (1, 36, 'blow', 38, 15), (1, 38, 'combined', 40, 0), (1, 40, 'report', 41, 0), (1, 41, 'street', 42, 0),
  (1, 42, 'talk', 43, 0), (1, 45, 'flown', 46, 0), (1, 46, 'said', 47, 0), (1, 47, 'named', 49, 0), (1, 49, 'closed', 50, 0),
  -- The map, dungeons, the tower
  (17, 1, 'normalList', 2, 0), (17, 2, 'normalBox', 3, 0),
  (19, 1, 'flown', 2, 0), (19, 2, 'listed', 4, 0), (19, 4, 'touch', 6, 0),
  (20, 1, 'listed', 3, 0), (20, 3, 'touch', 5, 0), (21, 1, 'listed', 3, 0), (21, 3, 'touch', 5, 0),
  (23, 1, 'listed', 3, 0), (23, 3, 'touch', 5, 0),
  (45, 1, 'flown', 2, 0), (45, 2, 'ready', 4, 0), (45, 4, 'firstChapter', 6, 0), (45, 7, 'eliteBox', 8, 0),
  (46, 1, 'flown', 2, 0), (46, 2, 'touch', 4, 0), (46, 4, 'ready', 6, 0), (46, 6, 'touch', 8, 0), (46, 8, 'touch', 10, 0),
  -- Skills
  (2, 3, 'board', 4, 0), (2, 4, 'chosen', 6, 0), (2, 7, 'level', 8, 0), (2, 9, 'level', 11, 0),
  (3, 3, 'board', 4, 0), (3, 4, 'chosen', 6, 0), (3, 7, 'level', 8, 0),
  (6, 3, 'board', 4, 0), (6, 5, 'board', 6, 0), (6, 6, 'chosen', 8, 0), (6, 9, 'level', 10, 0), (6, 11, 'level', 12, 0),
  (14, 2, 'board', 4, 0), (14, 4, 'chosen', 6, 0), (14, 7, 'pushed', 8, 0), (14, 8, 'chosen', 11, 0),
  (14, 12, 'pushed', 13, 0), (14, 13, 'chosen', 16, 0), (14, 17, 'pushed', 18, 0),
  (16, 3, 'board', 4, 0), (16, 4, 'chosen', 6, 0), (16, 7, 'level', 8, 0),
  (38, 1, 'touch', 3, 0), (38, 2, 'flown', 3, 0), (38, 4, 'board', 5, 0), (38, 5, 'touch', 7, 0),
  -- Equipment
  (7, 2, 'opened', 3, 0), (25, 2, 'opened', 3, 0), (36, 1, 'opened', 2, 0), (36, 4, 'previewed', 5, 0),
  (43, 1, 'opened', 2, 0), (43, 3, 'touch', 5, 0),
  (39, 1, 'flown', 2, 0), (39, 2, 'opened', 4, 0), (39, 4, 'touch', 6, 0),
  (47, 1, 'flown', 2, 0), (47, 2, 'opened', 4, 0), (47, 4, 'touch', 6, 0), (47, 6, 'touch', 8, 0),
  -- The line-up
  (4, 1, 'at once', 2, 0), (4, 3, 'drawn', 4, 0), (4, 4, 'touch', 6, 0), (5, 2, 'drawn', 3, 0), (28, 2, 'drawn', 3, 0),
  -- What makes the whole team stronger
  (40, 1, 'flown', 2, 0), (40, 2, 'ready', 3, 0), (40, 3, 'touch', 5, 0), (40, 5, 'touch', 7, 0), (40, 7, 'touch', 9, 0),
  (49, 1, 'flown', 2, 0), (49, 2, 'touch', 4, 0), (49, 5, 'ready', 6, 0),
  (50, 1, 'flown', 2, 0), (50, 2, 'touch', 4, 0), (50, 5, 'ready', 6, 0),
  (51, 1, 'flown', 2, 0), (51, 3, 'ready', 4, 0), (52, 2, 'ready', 3, 0), (52, 4, 'upgrade', 5, 0),
  (53, 1, 'flown', 2, 0), (53, 2, 'touch', 4, 0), (53, 5, 'ready', 6, 0),
  -- Others
  (22, 3, 'achievements', 4, 0), (24, 2, 'info', 3, 0), (24, 3, 'touch', 5, 0), (37, 1, 'flown', 2, 0),
  (54, 3, 'shown', 4, 0), (54, 5, 'shown', 6, 0), (54, 6, 'touch', 8, 0),
  -- Fights that only teach
  (15, 2, 'spawned', 3, 0), (15, 3, 'begun', 4, 0), (15, 4, 'cast', 6, 0), (15, 6, 'won', 8, 0), (15, 8, 'spawned', 10, 0),
  (15, 10, 'cast', 12, 0), (15, 14, 'rewarded', 15, 0),
  (26, 2, 'begun', 4, 0), (26, 4, 'blow', 7, 15), (26, 7, 'combined', 11, 0), (26, 11, 'closeUp', 12, 0),
  (32, 2, 'spawned', 3, 0), (32, 4, 'cast', 6, 0), (32, 6, 'rewarded', 7, 0),
  (33, 2, 'spawned', 3, 0), (33, 4, 'cast', 7, 0), (33, 7, 'cast', 10, 0), (33, 10, 'rewarded', 11, 0),
  -- In fights: a new skill
  (41, 1, 'flown', 4, 0), (41, 4, 'cast', 5, 25), (41, 5, 'ended', 6, 25), (41, 6, 'ended', 8, 15),
  (41, 8, 'rested', 10, 35), (41, 10, 'cast', 11, 33),
  (42, 1, 'flown', 4, 0), (42, 4, 'cast', 5, 25), (42, 5, 'ended', 6, 25), (42, 6, 'cast', 7, 27),
  (48, 1, 'flown', 4, 0), (48, 4, 'cast', 5, 34), (48, 5, 'ended', 6, 34), (48, 6, 'cast', 7, 25)) t
WHERE NewGuideSortId = t.column1 AND Step = t.column2;

UPDATE newguide SET Lesson = t.column4
FROM (VALUES
  (1, 1, 6, 'walk'), (1, 7, 8, 'jump'), (1, 9, 18, 'attack'), (1, 19, 24, 'skills'), (1, 25, 26, 'free'),
  (1, 27, 30, 'boss'), (1, 31, 35, 'partners'), (1, 36, 39, 'combo'), (1, 41, 44, 'gate'), (1, 45, 45, 'town'), (1, 46, 46, 'road'), (1, 47, 52, 'town'),
  (15, 1, 12, 'skills'), (15, 13, 14, 'free'), (20, 5, 6, 'trial'), (38, 1, 1, 'menu')) t
WHERE NewGuideSortId = t.column1 AND Step BETWEEN t.column2 AND t.column3;

UPDATE newguide SET Brings = t.column3
FROM (VALUES
  (1, 9, 'wave 1'), (1, 19, 'wave 2'), (1, 29, 'wave 3'), (1, 31, 'partners'), (1, 42, 'guard'), (1, 45, 'rise'),
  (1, 47, 'name'), (15, 8, 'wave 1'), (39, 4, 'stones'), (47, 4, 'gem'), (7, 4, 'cool'), (25, 4, 'cool'), (36, 3, 'cool'), (43, 3, 'cool')) t
WHERE NewGuideSortId = t.column1 AND Step = t.column2;

-- The film and the first fight are played in one go, so is the way to the name. All others begin anew, at the first thing
-- that they show in the town.
UPDATE newguide SET Lands = iif(NewGuideSortId = 1,
  iif(Lesson = 'town' AND Step >= 50, 50, iif(Lesson IN ('gate', 'road', 'town'), 41, 1)),
  (SELECT min(Step) FROM newguide n WHERE n.NewGuideSortId = newguide.NewGuideSortId AND
    ((IsShowStory AND Step = 1) OR (ControlName <> '' AND ControlArea IN (0, 1)))));

-- Nobody stops at what nothing ends.
DELETE FROM newguide WHERE Until = '' AND NextStep > 0;
