#pragma once

class Event;
class Kestor;

namespace kestor
{

/// Starts the game and reacts to the device: background, rotation, a lost network or GPU context, the back key. Loads
/// and stores the player's settings.
class Lifecycle
{
public:
    explicit Lifecycle(Kestor& main) : _main(main) {}

    void start();
    void getSettingInfo();
    void setSettingInfo();
    void getAiState(); ///< loads whether the player has switched on automatic fighting
    void setAiState();
    void musicEnable(bool enable);

private:
    void holdLandscape();
    void watchDevice();
    void deactivated();
    void activated();
    void networkChanged();
    void texturesRestored();
    void showTip();

    Kestor& _main;
};

} // namespace kestor
