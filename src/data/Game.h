#pragma once

#include "platform/io/Xml.h"

class ClientSocket;
class GpuStage;
class ItemMovie;
class Kestor;
class MainUIWin;
class NativeLogin;
class Parkour;
class UpdateInfo;

/// Global values of the program: sizes, the main objects, the settings of the device. Other headers add to this
/// namespace: Common.h the data of the player, Fight.h the running fight, the header of each window its slot.
namespace Common
{

inline constexpr int Fps = 60;
inline constexpr int BaseMapY = 390; ///< the ground line, on which the actors' feet stand
inline constexpr int MapPx = -10, MapPy = -15;
inline constexpr int MaxRoleId = 6;
inline constexpr int FpsWait = 4;
inline int screenWidth = 854, screenHeight = 480;

inline Weak<Kestor> gameMain;
inline ForwardRef<GpuStage> gpuStage;
inline ForwardRef<ClientSocket> socketConn;
inline ForwardRef<MainUIWin> mainUIWin;
inline ForwardRef<ItemMovie> itemMovie;
inline ForwardRef<NativeLogin> loginWin;
inline ForwardRef<Parkour> parkourScene;
inline ForwardRef<UpdateInfo> updateInfo;
inline Value initLoginData; ///< user info that waits until the pictures are loaded
inline Xml xmlEffect, xmlEffect2, xmlCommon, xmlIcon;
inline std::vector<Xml> xmlBg, xmlMiniMap;
inline int mNumLostTextures = 0;
inline bool isLockUI = false; ///< a window that locks the interface is open

inline int serverId = 1;
inline std::string serverName;
inline bool isHaveSound = true, isHaveMusic = true, isHiderOtherHero = false, hasAiOnMyHero = false;
inline bool isUseHpTip = true, isUseMpTip = true; ///< whether the hint for each potion is still to be shown

} // namespace Common
