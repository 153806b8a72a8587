#pragma once

#include "battle/Battle.h"
#include "core/Folder.h"
#include "screen/ScreenTest.h"
#include "stage/actors/Hero.h"

/// A fight that only writes down what the actors ask of it.
class FakeBattle : public Battle
{
public:
    FakeBattle() : Battle()
    {
        _maxMapX = 2000;
        _minMapX = -2000;
        _hpArrow = _mpArrow = make<Clip>(std::vector<Ref<Texture>>{});
        _pvpBox = make<Container>();
        _pvpBox->setVisible(false);
    }
    void initialize() override {}
    void closeWin() override {}
    void attackAction(HeroClip* army) override
    {
        said += "hit ";
        for (const auto& foe : foes) army->_atkObjArr.push_back(foe.get());
        army->attackObjAction();
        if (endsWithHit) army->recycle();
    }
    void skillAction(SkillClip* clip, HeroClip* owner) override { said += "skill "; }
    bool useMp(HeroClip* army, int action, bool isDecMp) override
    {
        said += "mp ";
        return hasMp;
    }
    void useHpItem() override { said += "takes potion "; }

    std::string said;
    std::vector<Ref<HeroClip>> foes;
    bool hasMp = true, endsWithHit = false;
};

/// Actors with a small database made by the test, and one atlas for all looks.
class ActorTest : public ScreenTest
{
protected:
    struct Frame {
        int time = 100;
        const char* columns = ""; ///< further columns: "IsAtk=1, HitBack=300"
        int w = 40, h = 80, px = 20, py = 80;
    };

    void SetUp() override;
    void TearDown() override;
    /// Whether the test uses the built package with the real actors.
    virtual bool usesPackage() const { return false; }

    void sql(const std::string& statement);
    /// Adds the frames of an action ("3_12") or of an effect.
    void frames(const std::string& name, std::initializer_list<Frame> frames, bool isEffect = false);
    /// Adds an actor on the ground line at x. He belongs to the player unless he is a monster.
    Ref<HeroClip> actor(int roleId, double x = 300);
    void fight();

    Folder folder;
    Ref<FakeBattle> battle;

private:
    int _pictures = 1;
};
