#include "windows/events/Claim.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "platform/time/Clock.h"

static int rowOf(List* list, const char* key, const Value& id)
{
    const Collection& rows = *list->collection();
    for (int i = 0; i < rows.size(); ++i)
        if (rows[i][key].toInt() == id.toInt()) return i;
    return -1;
}

Value markRow(List* list, const char* key, const Value& id, const char* mark, const Value& taken)
{
    int at = rowOf(list, key, id);
    if (at < 0) return {};
    Value row = (*list->collection())[at];
    row.set(mark, taken);
    list->collection()->update(at);
    return row;
}

void claim(BaseUI* window, List* list, const Claim& claim, std::vector<Value> fields, std::function<void()> then)
{
    constexpr double kPatience = 5000; // ms
    constexpr const char* kAsked = "waitsUntil";
    int at = rowOf(list, claim.key, fields.back());
    if (at < 0) return;
    Value row = (*list->collection())[at];
    if (Clock::now() < row[kAsked].toReal()) return;
    row.set(kAsked, Clock::now() + kPatience);
    ask(window, claim.code, std::move(fields), [=](const Value& answer) {
        row.set(kAsked, 0);
        bool isRefused = answer.toInt() < 0;
        if (isRefused && claim.word) return void(refused(claim.word, answer));
        if (isRefused) return void(refused(claim.code, answer));
        if (markRow(list, claim.key, answer, claim.mark, claim.taken).isAbsent()) return;
        if (claim.isTold) Common::gameMain->alertMessage("领取成功！");
        if (then) then();
    });
}
