/*
 * Asks once for both rankings when the window is set up and keeps the answer in _receiveData. The
 * two buttons only choose which part of it showBoard() draws, so switching sends no request.
 */
#include "windows/adventure/Rank.h"

#include "data/Common.h"
#include "kit/Ask.h"
#include "windows/adventure/RankListItem_Rank.h"

static WindowMaker maker({.layout = "Rank", .slot = &Common::rankWin, .codes = {11200, 11299}, .closeOrder = 7},
                         [](const Value&) { return make<Rank>(); });
void openRankWindow() { openWindow("Rank"); }

void Rank::initialize()
{
    _rankList->setRow<RankListItem_Rank>();
    ListLayout layout = ListLayout::vertical(0);
    layout.virtualRows = true;
    _rankList->setLayout(layout);
    _name->setMarkup(false);
    askView(this, 11200, {1}, [this](const Value& boards) {
        _receiveData = boards;
        showBoard(!_lvRankBt->isSelected());
    });
}

void Rank::showPowerRank() { showBoard(true); }
void Rank::showLvrank() { showBoard(false); }

void Rank::showBoard(bool byPower)
{
    // Until the answer has come there is no record, so a tap changes nothing; the callback in
    // initialize() then draws the first board.
    if (!_receiveData.isRecord()) return;
    _powerRank->setSelected(byPower);
    _lvRankBt->setSelected(!byPower);
    _powerTitle->setVisible(byPower);
    _lvTitle->setVisible(!byPower);
    int place = _receiveData[byPower ? "MyPowerRank" : "MyLvRank"].toInt();
    // Place 0 means unranked and is replaced by a text.
    _rankSelf->setText(place ? Value(place) : Value("未上榜"));
    _rankNum->setText(byPower ? Value(Common::userPower) : Value(Common::userLv));
    _name->setText(Common::userName);
    _rankList->setItems(_receiveData[byPower ? "RankList" : "RankListLv"]);
}
