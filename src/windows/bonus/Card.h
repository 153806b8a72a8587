#pragma once

#include "childclass/CardClass.h"
#include "data/Windows.h"
#include "kit/Rows.h"
#include "kit/Texts.h"

/// The card collection: the grid, the chosen card, and the players who can be asked for more cards.
class Card : public CardClass
{
public:
    explicit Card(int sort) : _opensAsking(sort == 1) {}

    void dataReceive(int code, const Value& body) override;
    void getCardBySortId(); ///< requests the cards again
    void freshLeaderData(); ///< the sums of all equipped cards have changed

    // The grid
    void allCard() override;
    void equipped() override;
    void selectCard() override;
    void select(int effId) override;
    void closeSelectBox() override;

    // The chosen card
    void equipCard() override;
    void removeCard() override;
    void cardLvUp() override;
    void backToMain() override;

    // More cards
    void takeCard() override;
    void refreshCallCard() override;
    void gotoPickCard() override;
    void gotoMapCard() override;
    void gotoCardRaid() override;
    void hideMinBox() override;

private:
    enum Tab { All = 1, Equipped = 2 };

    void initialize() override;
    void setGuide();
    int newCard() const;
    Node* rowOf(int index);
    void showCards(const Value& owned);
    void showSum(int line, const std::string& name, const std::string& sum);
    void showFilter(int effId);
    void showGrid();
    void showEquipped();
    void showEffect();
    void choose(const Value& card);
    void showInfo();
    void showBox();
    void growBar(double from, double to);
    void replaceSame();
    void change(int code, std::vector<Value> fields, Node* pressed);
    void receive(const Value& changes);
    void showPlayers(const Value& reply);
    void askPlayer(const Value& player);

    const bool _opensAsking;
    Tabs _tabs;
    Value _album;
    int _effId = 0; ///< effect by which the grid is filtered; 0 = all
    Value _nowItem; ///< the chosen card
    int _slots = 0;
    bool _replaces = false;   ///< the next tap on an equipped card replaces it by the chosen one
    bool _isUpgraded = false; ///< the chosen card was upgraded; to upgrade it again, the player chooses it again
    Delayed _upgrade;         ///< sends the request when the bar has grown
    // What showBox() waits for
    bool _hasChosen = false; ///< a card was chosen
    bool _hasAsked = false;  ///< another player was asked for one
    Countdown _free;         ///< until the next refresh is free
};

namespace Common
{
inline Slot<Card> cardWin;
}
void openCardWindow(int sort = 0);
