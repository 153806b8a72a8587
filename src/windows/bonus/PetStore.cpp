/*
 * Shows the pet catalogue as a horizontal list and leads the player to the source of each pet.
 * Setup waits until the pet pictures are loaded; ready() then wires the list, the balances and the
 * guide, and asks for the catalogue. A selected row leads to the pet's source, while its info
 * event opens a box with ranks and stats. When a new pet is reported, its entry is marked in place
 * and the player is offered the way to the pet window.
 */
#include "windows/bonus/PetStore.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Heroes.h"
#include "kit/Money.h"
#include "kit/Pictures.h"
#include "kit/Rows.h"
#include "windows/bonus/Pet.h"
#include "windows/bonus/PetPictures.h"
#include "windows/bonus/PetStoreSellItem.h"
#include "windows/events/Activities.h"
#include "windows/events/Panels.h"
#include "windows/goals/NewGuide.h"
#include "windows/goods/Treasure.h"
#include "windows/TipBox.h"

static WindowMaker
    maker({.layout = "PetStore", .slot = &Common::petStoreWin, .codes = {13700, 13798}, .closeOrder = 34},
          [](const Value&) { return make<PetStore>(); });
void openPetStoreWindow() { openWindow("PetStore"); }

constexpr double kTurn = 0.5;

void PetStore::initialize()
{
    // showInfo() needs the loaded pets for showPet(), so the list that leads to it is set up only
    // in the callback.
    keepPetsLoaded(this, [this] { ready(); });
}

void PetStore::ready()
{
    _list_petStoreShow->setRow<PetStoreSellItem>();
    _list_petStoreShow->setLayout(ListLayout::horizontal(30));
    _list_petStoreShow->snapToPages = true;
    onRow(_list_petStoreShow, this, [this](const Value& pet) { leadTo(pet); });
    listen(_list_petStoreShow.get(), PetStoreSellItem::INFO, this, [this](Event& event) { showInfo(event.data); });
    showBalances(this, {.gold = _lbl_petStoreGameMoneyNum,
                        .crystals = _lbl_petStoreMoneyNum,
                        .moreGold = _btn_addPetStoreGameMoneyBt,
                        .moreCrystals = _btn_addPetStoreMoneyBt});
    constexpr Point kOverThePet{0, -80};
    // The first row's action opens the info of the first pet. The second points at a button of the
    // tip box, which exists only while that box is open, hence the null.
    setGuideRows(this,
                 {{"item", [this] { showInfo((*_list_petStoreShow->collection())[0]); },
                   [this](int) { return _list_petStoreShow->row(0); }, kOverThePet},
                  {"buttonItem", [this] { goToPets(); },
                   [](int) { return Common::tipBoxWin ? Common::tipBoxWin->getUiButton("enterBt1") : nullptr; }}});
    fetch();
    goOnInGuide(NewGuideSort::PetStore);
}

void PetStore::dataReceive(int code, const Value& body)
{
    // A catalogue that arrives here takes the same path as the answer to fetch().
    if (code == 13700) showCatalogue(body);
    if (code == 13701 && !refused(13701, body)) obtained(body);
}

// The catalogue --------------------------------------------------------------------------------------------------

void PetStore::fetch()
{
    ask(this, 13700, {}, [this](const Value& pets) { showCatalogue(pets); });
}

void PetStore::refreshList()
{
    // Until a first catalogue has been shown there is nothing to refresh; ready() asks for that
    // one itself.
    if (_hasList) fetch();
}

void PetStore::showCatalogue(const Value& pets)
{
    _hasList = true;
    pets.sortByText("PetSortId");
    _list_petStoreShow->setItems(pets);
}

void PetStore::left()
{
    // A page is the list's own width: from scrollX 600 with a width of 300 this goes to 300.
    _list_petStoreShow->scrollTo(_list_petStoreShow->scrollX() - _list_petStoreShow->width(), 0, kTurn);
}

void PetStore::right()
{
    _list_petStoreShow->scrollTo(_list_petStoreShow->scrollX() + _list_petStoreShow->width(), 0, kTurn);
}

void PetStore::leadTo(const Value& pet)
{
    // Any other value of From does nothing.
    enum { SevenDayGift = 1, TreasureHunt = 2 };
    if (pet["From"].toInt() == SevenDayGift) follow([] { openActivitiesWindow(UI_SEVEN_GIFT_WINDOW); });
    if (pet["From"].toInt() == TreasureHunt)
        confirm(this, Inter::PetStore_GotoFinder, [this] {
            follow(openTreasureWindow);
            closeWin();
        });
}

void PetStore::showInfo(const Value& pet)
{
    int kind = pet["PetSortId"].toInt();
    openBox(_container_petInfoBox, {.closesOnOutsideTouch = false});
    showPicture(_img_petName, selectResByName("res_title" + pet["PetSortId"].toText()));
    for (int rank = 1; rank <= 3; ++rank) showPet(img_petImage(rank), kind, rank);
    showStats({{_lbl_attribute1, _lbl_attributeNum1}, {_lbl_attribute2, _lbl_attributeNum2}}, pet["AbilityList"], "+");
    _lbl_petSkillInfo->setText(pet["SkillInfo"]);
}

void PetStore::closePetInfoBox() { closeBox(_container_petInfoBox); }

// A new pet ------------------------------------------------------------------------------------------------------

void PetStore::obtained(const Value& id)
{
    // Null if no catalogue has been set; the loop is then skipped.
    Collection* pets = _list_petStoreShow->collection();
    std::string name;
    int owned = 0;
    for (int i = 0; pets && i < pets->size(); ++i) {
        Value pet = (*pets)[i];
        // The name doubles as the mark for "found", so after a named match a second entry with the
        // same Id is left alone.
        if (pet["Id"] == id && name.empty()) {
            name = pet["Name"].toText();
            pet.set("IsBuy", true);
            // The row takes the state of its button from IsBuy, so the change must be reported to
            // the list.
            pets->update(i);
        }
        // Counted after the marking, so the new pet is included: 1 means it is the first one.
        owned += pet["IsBuy"].toBool();
    }
    std::string question = strReplace(Inter::PetStore_BuySuccess, name);
    // With a second or later pet the question itself leads on. For the first, the box gets no
    // action, and the guide is set to step 1 of the pet part instead.
    if (owned != 1) return confirm(this, question, [this] { goToPets(); });
    confirm(this, question, {});
    Common::newGuideSortId = NewGuideSort::Pet;
    Common::step = 1;
    setNewGuideWindowTop();
}

void PetStore::goToPets()
{
    // The guide can call this while the tip box is still open.
    if (Common::tipBoxWin) Common::tipBoxWin.window()->closeWin();
    closeWin();
    follow(openPetWindow);
}
