#pragma once

#include "childclass/RoleClass.h"
#include "data/Windows.h"
#include "windows/heroes/HeroHeadItem.h"
#include "windows/heroes/role/Fashions.h"
#include "windows/heroes/role/GemInlay.h"
#include "windows/heroes/role/GemMerge.h"
#include "windows/heroes/role/Recast.h"
#include "windows/heroes/role/Upgrades.h"
#include "windows/heroes/role/Worn.h"

/// The hero window: a hero's values and equipment. Each way to improve them has a box and a class of its own.
class Role : public RoleClass
{
public:
    /// The box that opens together with the window.
    enum State { NORMAL, CLOTHES, INSERTSTONE, RECAST };

    Role(int roleId, int equipId, int state) : _chooseRoleId(roleId), _equipId(equipId), _state(state) {}

    void dataReceive(int code, const Value& body) override;
    void refreshData() override;
    void closeWin() override;

    void addMoney() override;
    void addGameMoney() override;
    void gotoRaid() override;
    void gotoMapRole() override;
    void openSuits() override;
    void openStrengthenWin() override;
    void strengthenUp() override { _upgrades.strengthen(_btn_strengthenBt, false); }
    void strengthenBt10() override { _upgrades.strengthen(_btn_strengthenBt10, true); }
    void gotoBreakEquip() override { _upgrades.advance(); }
    void openEquipBreakWin() override {}
    void openRecastWin() override { _recast.ask(); }
    void normalRecast() override { _recast.recast(); }
    void openMakeStoneWin() override { _merge.openMakeStoneWin(); }
    void addStone(int slot) override { _merge.addStone(slot); }
    void easyToAdd() override { _merge.easyToAdd(); }
    void gotoMakeStone() override { _merge.gotoMakeStone(); }
    void openInsertStone() override { _inlay.openInsertStone(); }
    void addInsertStone(int slot) override { _inlay.addInsertStone(slot); }
    void openNewClothes() override { _fashions.openNewClothes(); }
    void buyClothes() override { _fashions.buyClothes(); }
    void putOnClothes() override { _fashions.putOnClothes(); }
    void showClothes(int number) override { _fashions.show(number); }
    void showTipInfo(int material) override { _upgrades.showTipInfo(material); }
    void closeBoxes() override;
    void closeMinBoxes() override;

    // For the parts
    RoleObj* hero() const { return _heroes.hero(); }
    void open(Container* box, double darkness = 0.7);
    void showGem(Image* slot, const Value& gem) const; ///< without a gem, a plus
    void startGuide(int sort);

    Value _nowHeroVo; ///< the hero's values, as last received
    Value _nowItem;   ///< the chosen piece of equipment, which all boxes are about

    void fetch(); ///< reads everything about the hero again

    role::Worn _worn{*this};
    role::Upgrades _upgrades{*this};
    role::Recast _recast{*this};
    role::Gems _gems{*this};
    role::GemMerge _merge{*this};
    role::GemInlay _inlay{*this};
    role::Fashions _fashions{*this};

private:
    void initialize() override;
    void showUnlocked();
    void chooseRoleSendData(HeroHeadItem* row);
    void getRoleInfo(const Value& sheet);
    void goOn(role::OpenBoxes open);
    void showTotals();
    void showExp();
    void showLife();
    void applyState();
    void setGuide();
    Node* wayOut() const;
    void pointOut();

    const int _chooseRoleId, _equipId;
    int _state;
    HeroColumn _heroes;
    bool _isSheetShown = false; ///< whether the values of the chosen hero have come
    int _strengthened = 0;      ///< how often; a lesson wants three times
};

namespace Common
{
inline Slot<Role> roleWin;
}
void openRoleWindow(int roleId = 1, int equipId = 0, int state = Role::NORMAL);
