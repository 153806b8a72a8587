/*
 * Joins the card table with the server's records into one list of rows and answers questions about
 * it. A row is shared, not copied, when it is handed out: what showOwned() sets on the result of
 * cardOf() also changes the album.
 */
#include "windows/bonus/CardAlbum.h"

#include "data/Common.h"
#include "data/SQLite.h"
#include "data/Team.h"

Value cardAlbum(const Value& owned)
{
    Value album = Value::list();
    for (const Value& kind : SQLite::query("SELECT * FROM card")) {
        Value row = kind.copy();
        row.merge(Value::record({{"CardId", kind["Id"]}, {"CardRank", 0}, {"Lv", 0}}));
        for (const Value& record : owned)
            if (record["CardId"] == row["CardId"]) showOwned(row, record);
        album.push(row);
    }
    return album;
}

void showOwned(const Value& row, const Value& record)
{
    for (const char* key :
         {"Id", "CardId", "Lv", "CardRank", "Position", "NowPro", "NextPro", "NowExp", "NextExp", "UseExp"})
        row.set(key, record[key]); // a missing number is 0
    // Lifts the current bonus out of its nested record, so that filter, sorting and canEquip() can
    // read it directly from the row.
    for (const char* key : {"EffName", "EffNum", "EffId"}) row.set(key, record["NowPro"][key]);
}

Value cardOf(const Value& album, const Value& cardId)
{
    for (const Value& row : album)
        if (row["CardId"] == cardId) return row;
    return {};
}

int cardSlots()
{
    Value row = SQLite::rowById("SELECT CardNum FROM herosup WHERE Lv = :id", getHighestLv()["Lv"]);
    return row["CardNum"].toInt() + Common::vipCardNum;
}

Equip canEquip(const Value& album, const Value& card, int slots)
{
    constexpr int kPlaces = 4; // cards in later positions don't count
    int equipped = 0;
    for (const Value& other : album) {
        int position = other["Position"].toInt();
        if (position < 1 || position > kPlaces) continue;
        if (other["EffId"] == card["EffId"]) return Equip::SameProperty;
        ++equipped;
    }
    // Reached with a position above 4, as the loop skips those. A shared effect is reported even
    // if the slots are full; without one, three cards in three slots give Full.
    if (card["Position"].toInt()) return Equip::SameProperty;
    return equipped < slots ? Equip::Free : Equip::Full;
}
