/*
 * Lets the player name his team, starting from a name that the server proposes. randomName()
 * fetches the proposal and keeps it in _randName; createTaem() compares the entry with it, checks
 * it and sends it. The answer arrives in dataReceive(), which closes the window and goes on to
 * showStory() unless the name was refused.
 */
#include "windows/social/TeamName.h"

#include "city/AutoWalk.h"
#include "data/Format.h"
#include "data/Game.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "windows/goals/NewGuide.h"
#include "windows/social/Chat.h"

static WindowMaker maker({.layout = "TeamName", .slot = &Common::teamNameWin, .codes = {11400, 11499}},
                         [](const Value&) { return make<TeamName>(); });

void openTeamNameWindow()
{
    city::AutoWalk::stop(); // or whoever he is walking to would talk to him above this window
    openWindow("TeamName");
}

void TeamName::initialize()
{
    listen(_inputName.get(), "focusOut", this, [this] {
        // A non-zero stringLength() means that the name is too long, as in createTaem(). An
        // untouched proposal is exempt.
        if (_inputName->text() != _randName && stringLength(_inputName->text()))
            Common::gameMain->alertMessage(Inter::Guild_NameNoRight);
    });
    randomName();
}

void TeamName::randomName()
{
    ask(this, 11400, {}, [this](const Value& name) {
        _randName = name.toText();
        _inputName->setText(_randName);
    });
}

void TeamName::createTaem()
{
    constexpr const char* kSeparators = "&| \t"; // they separate fields, or end a name in private messages
    std::string name = trimEnd(_inputName->text());
    if (name.empty()) return;
    bool isOwn = name != _randName; // a proposed name may be longer
    if (isOwn && stringLength(name)) return Common::gameMain->alertMessage(Inter::TeamName_NametoLong);
    // Unlike the length, this is checked for a proposed name too.
    if (name.find_first_of(kSeparators) != name.npos || Chat::getChatIllegalityCode(name))
        return Common::gameMain->alertMessage(Inter::TeamName_Illegality);
    // Sends 1 with a name the player typed and 0 with an unchanged proposal.
    askOnce(this, _createBt, 11401, {name, int(isOwn)});
}

void TeamName::dataReceive(int code, const Value& body)
{
    if (code != 11401 || refused(code, body)) return;
    closeWin();
    showStory();
}

void TeamName::showStory()
{
    if (!Common::newGuideWin) return NewGuide::saveNamed();
    setNewGuideWindowTop();
}
