#pragma once

class HeroClip;
class Battle;

namespace battle
{

/// The AI: whom the fighters attack, and when they cast skills.
class CombatAi
{
public:
    explicit CombatAi(Battle& battle) : _battle(battle) {}

    void setAIObject(); ///< gives every fighter his list of possible targets
    void tick();        ///< called every frame until the fight is decided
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
