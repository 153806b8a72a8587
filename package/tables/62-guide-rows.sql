-- Which row follows which: only for rows that aren't followed by the next number, and for those that show nothing and
-- wait for something. src/data/GuideSteps.h says what ends a row, and what is taught there.
-- To add a sentence, give it any free number, and enter that as the next row of the one before.
CREATE TEMP TABLE way (sort, step, next);
INSERT INTO way VALUES
  -- The first guide: the fight, then the town
  (1, 3, 5), (1, 7, 9), (1, 9, 10), (1, 11, 13), (1, 13, 19), (1, 19, 22), (1, 25, 27), (1, 29, 30), (1, 31, 32),
  (1, 34, 36), (1, 36, 38), (1, 38, 40), (1, 40, 41), (1, 41, 42), (1, 42, 43), (1, 45, 46), (1, 46, 47), (1, 47, 48),
  (1, 48, 49), (1, 49, 50),
  -- The map, dungeons, the tower
  (17, 1, 2), (19, 1, 2), (19, 2, 4), (19, 4, 6), (20, 1, 3), (20, 3, 5), (21, 1, 3), (21, 3, 5), (23, 1, 3),
  (23, 3, 5), (45, 1, 2), (45, 2, 4), (45, 4, 6), (46, 1, 2), (46, 2, 4), (46, 4, 6), (46, 6, 8), (46, 8, 10),
  -- Skills
  (2, 3, 4), (2, 4, 6), (2, 7, 8), (2, 9, 11), (3, 3, 4), (3, 4, 6), (3, 7, 8), (6, 3, 4), (6, 5, 6), (6, 6, 8),
  (6, 9, 10), (6, 11, 12), (14, 2, 4), (14, 4, 6), (14, 7, 8), (14, 8, 11), (14, 12, 13), (14, 13, 16), (14, 17, 18),
  (16, 3, 4), (16, 4, 6), (16, 7, 8), (38, 1, 3), (38, 2, 3), (38, 4, 5), (38, 5, 7),
  -- Equipment
  (36, 4, 5), (43, 1, 2), (43, 3, 5), (39, 1, 2), (39, 2, 4), (39, 4, 6), (47, 1, 2), (47, 2, 4), (47, 4, 6),
  (47, 6, 8),
  -- The line-up
  (4, 1, 2), (4, 3, 4), (4, 4, 6), (5, 2, 3), (28, 2, 3),
  -- What makes the whole team stronger
  (40, 1, 2), (40, 3, 5), (40, 5, 7), (40, 7, 9), (49, 1, 2), (49, 2, 4), (49, 5, 6), (50, 1, 2), (50, 2, 4),
  (50, 5, 6), (51, 1, 2), (51, 3, 4), (52, 2, 3), (52, 4, 5), (53, 1, 2), (53, 2, 4), (53, 5, 6),
  -- Others
  (22, 3, 4), (24, 2, 3), (24, 3, 4), (24, 4, 5), (37, 1, 2), (54, 3, 4), (54, 5, 6), (54, 6, 8),
  -- Lessons that are fights
  (15, 2, 3), (15, 3, 4), (15, 4, 6), (15, 6, 8), (15, 8, 10), (15, 10, 12), (15, 14, 15), (26, 2, 4), (26, 4, 7),
  (26, 7, 11), (26, 11, 12), (26, 12, 13), (32, 2, 3), (32, 4, 6), (32, 6, 7), (33, 2, 3), (33, 4, 7), (33, 7, 10),
  -- During other fights: new skills
  (41, 1, 4), (41, 5, 6), (41, 6, 8), (41, 8, 10), (42, 1, 4), (42, 5, 6), (48, 1, 4), (48, 5, 6);
UPDATE newguide SET NextStep = next FROM way WHERE NewGuideSortId = sort AND newguide.Step = way.step;

-- Deletes the rows that show nothing and wait for nothing: the guide would stop there.
DELETE FROM newguide WHERE NextStep > 0 AND NOT IsShowStory AND NOT IsShowTipk AND ControlName = '' AND
  NOT EXISTS (SELECT * FROM way WHERE NewGuideSortId = sort AND newguide.Step = way.step);
DROP TABLE way;
