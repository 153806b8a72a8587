/*
 * Claims the reward of a list row and shows the result. The server's answer serves two ends: below
 * 0 it is a refusal with a text of its own, otherwise it is the id by which markRow() finds the
 * row to mark. That row then supplies the goods for noteTaken().
 */
#include "windows/events/Claim.h"

#include "data/Game.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Rows.h"
#include "windows/events/Activities.h"

Value markRow(List* list, const char* key, const Value& id, const char* mark, const Value& taken)
{
    Collection& rows = *list->collection();
    int at = findRow(rows.list(), key, id.toInt());
    if (at < 0) return {};
    Value row = rows[at];
    row.set(mark, taken);
    rows.update(at);
    return row;
}

void claim(BaseUI* window, List* list, const Claim& claim, std::vector<Value> fields, std::function<void()> then)
{
    askOnce(window, nullptr, claim.code, std::move(fields), [=](const Value& answer) {
        bool isRefused = answer.toInt() < 0;
        // Both kinds of refusal end here, so no row is marked and `then` isn't called.
        if (isRefused && claim.word) return void(refused(claim.word, answer));
        if (isRefused) return void(refused(claim.code, answer));
        Value row = markRow(list, claim.key, answer, claim.mark, claim.taken);
        // Without a row of that id nothing is noted or told, and `then` isn't called either.
        if (row.isAbsent()) return;
        if (Common::activitiesWin) Common::activitiesWin->noteTaken(row["GoodsList"]); // he may have opened it again
        if (claim.isTold) Common::gameMain->alertMessage(Inter::Mail_Close);
        if (then) then();
    });
}
