#pragma once

class HeroClip;
class Battle;

namespace battle
{

/// Whom the fighters go for, and when they cast.
class Mind
{
public:
    explicit Mind(Battle& battle) : _battle(battle) {}

    void setAIObject(); ///< everybody learns whom there is to hate
    void tick();        ///< once a frame until the fight is decided
    void npcAISearch(HeroClip* army);
    void npcAISkill();
    void npcAISkillOnArena();
    void bossAISkill();

private:
    void castOrStrike(HeroClip& army, int action);

    Battle& _battle;
    int _frames = 0;
};

} // namespace battle
