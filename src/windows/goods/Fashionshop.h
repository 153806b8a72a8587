#pragma once

#include "childclass/FashionshopClass.h"
#include "data/HeroClass.h"
#include "data/Windows.h"
#include "kit/Rows.h"

/// The shop for outfits. Shows two at a time, each on its hero.
class Fashionshop : public FashionshopClass
{
public:
    void changeFashion(int role) override;
    void dataReceive(int code, const Value& body) override;
    void wearClothes() override { act(Left); }
    void buyClothes() override { act(Right); }

private:
    enum Side { Left = 1, Right };

    void initialize() override;
    void showOffers(const Value& offers);
    void showClass();
    void place(const Value& outfit, Side side);
    void act(Side side);
    void wear(const Value& outfit);
    void purchase(const Value& outfit);

    Value _offers = Value::list();                          ///< joined with the table of outfits
    Tabs _tabs;                                             ///< by hero class
    std::array<bool, HeroClass::kCount + 1> _isLeftTaken{}; ///< by class; true = the next outfit is shown on the right
    struct Stand {
        Value outfit;
        Ref<Container> figure = make<Container>();
    };
    std::array<Stand, 3> _stands; ///< by side
    bool _isBuying = false;       ///< a purchase is running; only one at a time
};

namespace Common
{
inline Slot<Fashionshop> fashionshopWin;
}
void openFashionShopWindow();
