#pragma once

class Event;
class Kestor;

namespace kestor
{

/// Starts the game and follows the device: sleep, turned screens, lost networks and GPUs, the back key. Keeps the
/// player's switches.
class Lifecycle
{
public:
    explicit Lifecycle(Kestor& main) : _main(main) {}

    void start();
    void getSettingInfo();
    void setSettingInfo();
    void getAiState(); ///< whether the leader fights and walks by himself, as the player has left it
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
