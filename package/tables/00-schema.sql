-- Every table and column of sqlite.db. Rows follow in the other files of this folder, in name order.
-- actioninfo, actionparts, actionskillinfo, background and background_res are filled from the art.

-- Actors and animation ---------------------------------------------------------------------------

-- One frame of an actor's action; name is "<model>_<action>".
CREATE TABLE actioninfo (
  name TEXT, roundNum INTEGER, PicId INTEGER, Time INTEGER,
  LoopBegin INTEGER, LoopEnd INTEGER, LoopNum INTEGER,
  MoveX INTEGER, MoveY INTEGER, IsReverse INTEGER,
  Kf TEXT, Kf_Angle REAL, BearSound TEXT, HitSound TEXT,
  IsAtk INTEGER, AtkPer INTEGER, HitLeft INTEGER, HitRight INTEGER, HitHeight INTEGER,
  HitStand INTEGER, HitBack INTEGER, HitFloat INTEGER, IsHitDown INTEGER, IsJudder INTEGER,
  DizzyRate INTEGER, DizzyTime INTEGER, SkillId INTEGER,
  PicId1 INTEGER, MoveX1 INTEGER, MoveY1 INTEGER,
  IsSkill INTEGER, Ef TEXT, IsArrow INTEGER, ArrowSort INTEGER, ArrowSpeed REAL,
  ActionSkillType INTEGER, IsHinder INTEGER,
  IsNotBreak INTEGER, IsAir INTEGER, IsAllowScaleX INTEGER, IsAutoScaleX INTEGER, IsCameraMove INTEGER,
  PRIMARY KEY (name, roundNum)
) WITHOUT ROWID;

-- One frame picture: its rectangle in the user's atlas and the foot point inside it.
CREATE TABLE actionparts (
  id INTEGER PRIMARY KEY, X INTEGER, Y INTEGER, Width INTEGER, Height INTEGER, Px INTEGER, Py INTEGER
);

-- One frame of a skill effect, projectile or story effect.
CREATE TABLE actionskillinfo (
  name TEXT, roundNum INTEGER, PicId INTEGER, Time INTEGER, HitSound TEXT,
  LoopBegin INTEGER, LoopEnd INTEGER, LoopNum INTEGER, MoveX INTEGER, MoveY INTEGER,
  Kf TEXT, Kf_Angle REAL, BearSound TEXT,
  IsAtk INTEGER, AtkPer INTEGER, HitLeft INTEGER, HitRight INTEGER, HitHeight INTEGER,
  HitStand INTEGER, HitBack INTEGER, HitFloat INTEGER, IsHitDown INTEGER, IsJudder INTEGER,
  DizzyRate INTEGER, DizzyTime INTEGER, SkillId INTEGER,
  Skill_Angle REAL, Bf TEXT, BombSound TEXT,
  PRIMARY KEY (name, roundNum)
) WITHOUT ROWID;

-- Resource set of a city, stage or resource: town NPC atlas and the content package that holds it.
CREATE TABLE actionsort (Id INTEGER PRIMARY KEY, PicInfo TEXT, DownPack INTEGER);

-- An actor model, an exit or a street picture.
CREATE TABLE res (
  Id INTEGER PRIMARY KEY, Pic TEXT, RoleId INTEGER, Speed INTEGER, CityId INTEGER, BustPic TEXT,
  LeftX INTEGER, RightX INTEGER, Width INTEGER, ResSortId INTEGER, ActionSortId INTEGER
);

-- Basic attack of ordinary monsters by level.
CREATE TABLE resup (
  ResId INTEGER, Lv INTEGER, BaseAtk INTEGER, AtkPer INTEGER, MAtkPer INTEGER, PreLv INTEGER, BaseNum INTEGER,
  PRIMARY KEY (ResId, Lv)
);

-- Name parts of the walkers that fill a quiet street.
CREATE TABLE teamname (id INTEGER PRIMARY KEY, FrontName TEXT, MidName TEXT, BreakName TEXT);

-- World ------------------------------------------------------------------------------------------

-- A map of stages, or a dungeon.
CREATE TABLE chapter (
  Id INTEGER PRIMARY KEY, "Order" INTEGER, ChapterName TEXT, CityLayoutId INTEGER, IsFB INTEGER,
  ChapterSortId INTEGER, RoleId INTEGER, DesInfo TEXT
);

-- One street. A stage is its main street and every street of the same group.
CREATE TABLE citystreet (
  Id INTEGER PRIMARY KEY, GroupCityStreetId INTEGER, ChapterId INTEGER, CityId INTEGER, ResId INTEGER,
  "Order" INTEGER, IsMain INTEGER, IsLast INTEGER, IsOut INTEGER, IsReversal INTEGER, Layer INTEGER,
  StreetName TEXT, TitleName TEXT, Info TEXT, NeedPH INTEGER, Info_Elite TEXT, NeedPH_Elite INTEGER,
  TimeNum1 INTEGER, TimeNum2 INTEGER, TimeNum3 INTEGER,
  MapX INTEGER, MapY INTEGER, IconPic TEXT, Target INTEGER, TargetPic TEXT,
  "Index" INTEGER, X INTEGER, IsReward INTEGER
);
CREATE INDEX citystreet_group ON citystreet (GroupCityStreetId);
CREATE INDEX citystreet_chapter ON citystreet (ChapterId);

CREATE TABLE city (Id INTEGER PRIMARY KEY, ActionSortId INTEGER, IsOut INTEGER, Music TEXT);

-- A placed NPC, monster, exit or arrival point.
CREATE TABLE citylayout (
  Id INTEGER PRIMARY KEY, CityStreetId INTEGER, CityId INTEGER, ChapterId INTEGER,
  ResId INTEGER, ResSortId INTEGER, IsShow INTEGER, IsBegin INTEGER, MapX INTEGER, MapY INTEGER,
  NpcName TEXT, Dir INTEGER, IsBoss INTEGER, ArmyLv INTEGER, PatrolArea INTEGER,
  SendCityStreetId INTEGER, SendCityLayoutId INTEGER,
  AtkRoleId INTEGER, HitNum INTEGER, HitTime INTEGER, TimerNum INTEGER
);
CREATE INDEX citylayout_street ON citylayout (CityStreetId);

-- A resource that is met on a street.
CREATE TABLE citystreet_member (CityStreetId INTEGER, ResId INTEGER);

-- A stage of a dungeon at one difficulty.
CREATE TABLE chapter_member (
  ChapterId INTEGER, Hard INTEGER, IsMain INTEGER, NeedPower INTEGER, IsPic INTEGER, ActionSortId INTEGER,
  PRIMARY KEY (ChapterId, Hard, IsMain)
);

-- Monster and drops of a tower floor or of the guild's raid.
CREATE TABLE chaptergoods_as (
  ChapterId INTEGER, Hard INTEGER, ResName TEXT, ResLv INTEGER, Info TEXT, GoodsArr_Down TEXT,
  PRIMARY KEY (ChapterId, Hard)
);

-- Goods of a stage: first clear ("name,icon,x,count|...") and drops ("name,icon|...").
CREATE TABLE streetgoods_as (
  CityStreetId INTEGER, GoodsArr_Pick TEXT, GoodsArr_Down TEXT, ResId INTEGER, Rank INTEGER
);
CREATE INDEX streetgoods_street ON streetgoods_as (CityStreetId);
CREATE TABLE StreetGoods_As_Elite (
  CityStreetId INTEGER PRIMARY KEY, GoodsArr_Pick TEXT, GoodsArr_Down TEXT, Info TEXT
);

-- A story that plays in a street, and its events.
CREATE TABLE plot (Id INTEGER PRIMARY KEY, CityStreetId INTEGER, TaskId INTEGER, MapX INTEGER);
CREATE TABLE plotevent (
  Id INTEGER PRIMARY KEY, PlotId INTEGER, NowStep INTEGER, EventSortId INTEGER, SoundName TEXT, Time INTEGER,
  CityLayoutArr TEXT, ResIdArr TEXT, DeleteIdArr TEXT, BeginX INTEGER, EndX INTEGER, Speed REAL,
  Action INTEGER, ActionState INTEGER, IsLeft INTEGER,
  SkillName TEXT, SkillX INTEGER, SkillY INTEGER, IsSkillLoop INTEGER,
  Name TEXT, Pic TEXT, FacePic TEXT, Info TEXT
);
CREATE INDEX plotevent_plot ON plotevent (PlotId, NowStep);

-- Skills and battle ------------------------------------------------------------------------------

CREATE TABLE skill (
  Id INTEGER PRIMARY KEY, RoleId INTEGER, Action INTEGER, Name TEXT, Info TEXT, Pic TEXT, UpPic TEXT,
  ButtonNum INTEGER, CoolTime REAL, IsStudy INTEGER, ContSkillId INTEGER, IsPassive INTEGER, EffPic TEXT,
  ActionSort INTEGER, IsEarth INTEGER, IsLockTarget INTEGER, IsSync INTEGER, IsBreakOnTargetDead INTEGER,
  SkillTypeId INTEGER, BaseAtk INTEGER, AtkPer INTEGER, MAtkPer INTEGER, BaseNum INTEGER,
  IsShow INTEGER, OrderNum INTEGER, MapX INTEGER, MapY INTEGER, VipLv INTEGER,
  IsHands INTEGER, HandsName TEXT, HandsInfo TEXT, IsStart INTEGER
);
CREATE UNIQUE INDEX skill_action ON skill (RoleId, Action);

-- One level of a skill; IsUp 1 is the breakthrough that follows the level.
CREATE TABLE skillup (
  SkillId INTEGER, Lv INTEGER, IsUp INTEGER, NeedLv INTEGER, NeedSp INTEGER, NeedGameMoney INTEGER,
  AbilityInfo TEXT, HandsGameMoney INTEGER, HandsAbilityInfo TEXT,
  BaseAtk INTEGER, AtkPer INTEGER, MAtkPer INTEGER, DefPer INTEGER, MDefPer INTEGER,
  Mp INTEGER, DecMp INTEGER, SkillNum INTEGER, BaseNum INTEGER,
  PRIMARY KEY (SkillId, Lv, IsUp)
);

-- Which action may follow which, and what comes after it.
CREATE TABLE skillaction (
  RoleId INTEGER, FrontAction INTEGER, Action INTEGER, BackAction INTEGER, UpAction INTEGER, DownPic TEXT
);
CREATE INDEX skillaction_front ON skillaction (RoleId, FrontAction);
CREATE INDEX skillaction_action ON skillaction (RoleId, Action);

-- A combo of the leader with one or two partners.
CREATE TABLE skillBatter (
  RoleId INTEGER, Action INTEGER,
  Auto_RoleId1 INTEGER, Auto_Dir1 INTEGER, Auto_Action1 INTEGER, Auto_Time1 INTEGER,
  Auto_RoleId2 INTEGER, Auto_Dir2 INTEGER, Auto_Action2 INTEGER
);

CREATE TABLE skillcombo_as (RoleId INTEGER, "Order" INTEGER, SkillIdArr TEXT);

-- Battle buttons: distances from the right and bottom edge of the screen.
CREATE TABLE rolebutton (roleid INTEGER, ButtonNum INTEGER, X INTEGER, Y INTEGER, PRIMARY KEY (roleid, ButtonNum));

CREATE TABLE herosup (
  RoleId INTEGER, Lv INTEGER, Exp INTEGER, CardNum INTEGER,
  SkillIdArr TEXT, NewGuideSortId INTEGER, NewGuideStep INTEGER,
  PRIMARY KEY (RoleId, Lv)
);

-- Windows, guide, texts --------------------------------------------------------------------------

CREATE TABLE background (Id INTEGER PRIMARY KEY, Name TEXT UNIQUE);
CREATE TABLE background_res (
  BackGroundId INTEGER, Name TEXT, X INTEGER, Y INTEGER, W INTEGER, H INTEGER, F INTEGER,
  PRIMARY KEY (BackGroundId, Name)
);

-- A control that the player unlocks.
CREATE TABLE newcontrols (
  Id INTEGER PRIMARY KEY, Name TEXT, BackgroundId INTEGER, "Order" INTEGER, LimitLv INTEGER, IsTask INTEGER,
  MoveXY TEXT, MovePic TEXT, NewGuideSortId INTEGER, NewGuideStep INTEGER
);

-- A step of a guide. A place of -1 is not given.
CREATE TABLE newguide (
  NewGuideSortId INTEGER, Step INTEGER, NextStep INTEGER, ControlArea INTEGER DEFAULT 0, ControlName TEXT DEFAULT '',
  IsShowTip INTEGER DEFAULT 0, TipName TEXT DEFAULT '', IsCenter INTEGER DEFAULT 0,
  "On" INTEGER DEFAULT -1, Down INTEGER DEFAULT -1, "Left" INTEGER DEFAULT -1, "Right" INTEGER DEFAULT -1,
  X INTEGER DEFAULT 0, Y INTEGER DEFAULT 0,
  IsShowTipk INTEGER DEFAULT 0, TipkInfo TEXT DEFAULT '', TipOn INTEGER DEFAULT -1, TipDown INTEGER DEFAULT -1,
  TipLeft INTEGER DEFAULT -1, TipRight INTEGER DEFAULT -1,
  Sound TEXT DEFAULT '', IsLockUI INTEGER DEFAULT 0, IsShowStory INTEGER DEFAULT 0, StoryInfo TEXT DEFAULT '',
  Pic TEXT DEFAULT '', Name TEXT DEFAULT '', IsAtk INTEGER DEFAULT 0,
  Info TEXT, Explain TEXT, IsBattle INTEGER,
  PRIMARY KEY (NewGuideSortId, Step)
);

CREATE TABLE language (Name TEXT PRIMARY KEY, Info TEXT);
CREATE TABLE language_chat (Info TEXT);

-- Features ---------------------------------------------------------------------------------------

CREATE TABLE gamefunction (
  limitlv INTEGER, LimitTaskId INTEGER, Name TEXT, Des TEXT, Pic TEXT, Status INTEGER
);

CREATE TABLE equipfashion (
  Id INTEGER PRIMARY KEY, RoleId INTEGER, FashionId INTEGER, Name TEXT, Info TEXT, Pic TEXT, NeedMoney INTEGER,
  Atk INTEGER, MAtk INTEGER, Def INTEGER, MDef INTEGER, Crit INTEGER, HP INTEGER
);

CREATE TABLE equipset (
  RoleId INTEGER, Rank INTEGER, Atk INTEGER, MAtk INTEGER, Def INTEGER, MDef INTEGER,
  Crit INTEGER, Hp INTEGER, Mp INTEGER
);

CREATE TABLE card (
  Id INTEGER PRIMARY KEY, CardName TEXT, Pic TEXT, ChapterId INTEGER, CityStreetId INTEGER, EffId INTEGER
);

CREATE TABLE pet (Id INTEGER PRIMARY KEY, PetSortId INTEGER, Rank INTEGER);
CREATE TABLE petstory (PetSortId INTEGER, Status INTEGER, Info TEXT);

CREATE TABLE magic (
  Id INTEGER PRIMARY KEY, RoleId INTEGER, NeedGameMoney INTEGER, NeedMoney INTEGER,
  Atk INTEGER, MAtk INTEGER, Def INTEGER, MDef INTEGER, Crit INTEGER, Hp INTEGER, Mp INTEGER
);

CREATE TABLE aigrow (Id INTEGER PRIMARY KEY);
CREATE TABLE aigrowskill (Id INTEGER PRIMARY KEY, AigRowId INTEGER, SkillId INTEGER, Lv INTEGER);

CREATE TABLE maze (Id INTEGER PRIMARY KEY, OrderNum INTEGER, LimitLv INTEGER, Pic TEXT, Info TEXT);
CREATE TABLE maze_eventtype (Id INTEGER PRIMARY KEY, Pic TEXT);

CREATE TABLE prizePic (Rank INTEGER, Name TEXT, Pic TEXT, Num INTEGER, GoodsSortId INTEGER, IsSp INTEGER);

CREATE TABLE success (
  id INTEGER PRIMARY KEY, SuccessSortId INTEGER, Name TEXT, Info TEXT, Pic TEXT,
  NeedNum INTEGER, Money INTEGER, GameMoney INTEGER, ToolId INTEGER
);
CREATE TABLE successsort (id INTEGER PRIMARY KEY, BackGroundId INTEGER);

CREATE TABLE gameaide (
  GameAideSortId INTEGER, Name TEXT, Info TEXT, IconPic TEXT, BackGroundId INTEGER,
  RoleId INTEGER, ChapterId INTEGER
);
CREATE TABLE gameguide (
  ID INTEGER PRIMARY KEY, Type INTEGER, Title TEXT, Info TEXT, IconPic TEXT, IsOpen INTEGER
);

CREATE TABLE guildicon (Id INTEGER PRIMARY KEY, Pic TEXT);
CREATE TABLE guildpost (Id INTEGER PRIMARY KEY, Name TEXT);

CREATE TABLE vipfunction (VipLv INTEGER PRIMARY KEY, Info TEXT);
CREATE TABLE vipfunctioneff (VipLv INTEGER, VipEffId INTEGER, Num INTEGER, PRIMARY KEY (VipLv, VipEffId));

-- Elements of the runner and where its layouts place them.
CREATE TABLE build (Id INTEGER PRIMARY KEY, Name TEXT, BuildSortId INTEGER, Pic TEXT);
CREATE TABLE build_member (
  BuildId INTEGER, BuildSortId INTEGER, Type INTEGER, X INTEGER, Y INTEGER, TimerNum INTEGER
);
