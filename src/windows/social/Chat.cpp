/*
 * Runs the chat window: it fills one list from four tabs, sends what is typed and takes in what
 * the server pushes. changeChannel() decides where the lines come from: the server, the stored
 * world history or Common::privateChatArr. Lines are kept as text and parsed with readChatLine()
 * when shown. Private lines and the count of those seen live in Common, so they outlast the window
 * and drive the tips for unread messages. A private message waits in _pending until its status
 * arrives, and only then joins the list.
 */
#include "windows/social/Chat.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "platform/time/Clock.h"
#include "stage/GpuStage.h"
#include "windows/social/ChatLine.h"
#include "windows/social/ChatListItem_Chat.h"
#include "wire/DataSendPack.h"

#include <fmt/format.h>

static WindowMaker
    maker({.layout = "Chat", .slot = &Common::chatWin, .codes = {11700, 11799}, .lock = Lock::Honour, .closeOrder = 19},
          [](const Value&) { return make<Chat>(); });
void openChatWindow() { openWindow("Chat"); }

constexpr double kSlide = 0.5, kPause = 10000;
constexpr int kMostLines = 20, kWorldLv = 1;

// Left of the visible screen; initialize() slides the box in from here and closeWin() back.
static double outside() { return GpuStage::screen().x - 540; }

// Forbidden words --------------------------------------------------------------------------------------------------

Value Chat::getChatIllegalityArrays(const std::string& text)
{
    // In SQLite instr() finds an empty string in every text, so empty words are left out or each
    // message would match.
    Value words = SQLite::query("SELECT Info FROM language_chat WHERE Info <> '' AND instr(:text, Info) > 0",
                                SqlParameter::record({{"text", text}}));
    return words.isList() ? words : Value::list();
}

std::string Chat::maskIllegality(std::string text)
{
    // In UTF-8 the bytes after a character's first have the form 10xxxxxx. Leaving them out gives
    // one star per character: a word of two characters with 3 bytes each becomes 2 stars, not 6.
    auto begins = [](char c) { return (c & 0xC0) != 0x80; };
    for (const Value& row : getChatIllegalityArrays(text)) {
        std::string word = row["Info"].toText();
        text = replaceAll(text, word, std::string(size_t(std::count_if(word.begin(), word.end(), begins)), '*'));
    }
    return text;
}

// Opening and closing ----------------------------------------------------------------------------------------------

void Chat::initialize()
{
    _tabs = {{WorldTab, _worldBt}, {SystemTab, _systemBt}, {GuildTab, _guildBt}, {PrivateTab, _privateBt}};
    _chatList->setRow<ChatListItem_Chat>();
    _chatList->setLayout(ListLayout::vertical(10, 10));
    onRow(_chatList, this, [this](const Value& record) { pick(record); });
    listen(this, TouchEvent::kType, this, &Chat::touched);
    _chatBox->setX(outside());
    tween(_chatBox.get(), kSlide)->to(Prop::x, 0);
    changeChannel(WorldTab);
    if (hasNews()) _privateBt->showTip();
}

void Chat::touched(TouchEvent& event)
{
    const Touch* touch = event.touch(this, TouchPhase::Began);
    if (touch && touch->in(_chatBox).x > _chatbg->width()) closeWin();
}

void Chat::closeWin()
{
    // A second call during the slide must not start it again or send 11702 twice.
    if (std::exchange(_isLeaving, true)) return;
    if (!isReady()) return BaseUI::closeWin();
    DataSendPack::SendData(11702);
    _chatTxt->clearFocus();
    setTouchable(false);
    Common::isLockUI = false; // what lies below can be pressed already
    tween(_chatBox.get(), kSlide)->to(Prop::x, outside())->onComplete([this] {
        BaseUI::closeWin();
        if (hasNews() && Common::cityWin) Common::cityWin->jobs->hud.showChatNum();
    });
}

// Tabs -------------------------------------------------------------------------------------------------------------

void Chat::changeChannel(int tab)
{
    _tabs.choose(tab);
    _chatBt->setEnabled(tab != SystemTab);
    // Empties the field too, so a name chosen for a private message can't slip into another
    // channel.
    if (tab != PrivateTab) aim("", 0);
    // Unlocks first; the cases below lock again where the player may not write.
    lock(nullptr);
    switch (tab) {
    case WorldTab:
        _channel = ChatSort::World;
        if (!Common::mainUIWin->isThisLv(kWorldLv)) lock(Inter::Chat_NeedLv);
        return askHistory();
    case SystemTab:
        // The system tab has no request of its own: it picks the notices out of the world history.
        return showLines(_worldHistory, true);
    case GuildTab:
        _channel = ChatSort::Guild;
        if (Common::userGuildId > 0) return askHistory();
        lock(Inter::Chat_NoHaveGuild);
        return showLines({});
    default:
        _channel = ChatSort::Private;
        if (Common::cityWin) Common::cityWin->jobs->hud.hideChatNum();
        _privateBt->hideTip();
        Common::seenPrivateChats = Common::privateChatArr.size();
        showLines(Common::privateChatArr);
    }
}

void Chat::refreshData()
{
    if (_tabs.chosen() == GuildTab) changeChannel(GuildTab);
}

/// Disables the input field and shows the reason; null enables it.
void Chat::lock(const char* why)
{
    _lockBox->setVisible(why);
    _lockTxt->setText(why ? why : "");
    _chatTxt->setEnabled(!why);
}

void Chat::aim(const std::string& chosen, int userId)
{
    _chosen = chosen;
    _chosenId = userId;
    _chatTxt->setText(chosen);
}

void Chat::askHistory()
{
    showLines({});
    askView(this, _chatList, 11700, {_channel}, [this, tab = _tabs.chosen()](const Value& lines) {
        // World lines are stored even if the player has changed tabs meanwhile, as the system tab
        // is made from them. Lines of a tab that is no longer chosen aren't shown.
        if (tab == WorldTab) _worldHistory = lines;
        if (_tabs.chosen() == tab) return showLines(lines);
        if (_tabs.chosen() == SystemTab) showLines(_worldHistory, true);
    });
}

/// `lines` begins with the oldest one. The list shows the newest on top.
void Chat::showLines(const Value& lines, bool onlyNotices)
{
    Value records = Value::list();
    for (int i = lines.size(); i-- > 0;)
        if (Value record = readChatLine(lines[i].toText()); record.isRecord() && (!onlyNotices || isNotice(record)))
            records.push(record);
    _chatList->setItems(records);
}

/// Adds it on top. Older lines that the player has scrolled to stay in their place.
void Chat::addLine(const Value& record)
{
    double before = _chatList->maxScrollY(), read = _chatList->scrollY();
    _chatList->collection()->insert(0, record);
    // Scrolled to 120, with the maximum growing from 300 to 360, the list moves to 180. At the top
    // it stays put, so the new line is seen.
    if (read > 0 && !_chatList->isScrolling()) _chatList->setScrollY(read + _chatList->maxScrollY() - before);
    // receiveLine() and delivered() store a private line before they call this, so the size
    // already includes it.
    if (_channel == ChatSort::Private) Common::seenPrivateChats = Common::privateChatArr.size();
}

void Chat::dropOldest()
{
    Collection& lines = *_chatList->collection();
    // Removes one line at most: a list of 25 that gets a new one goes back to 25, not to 20.
    if (lines.size() > kMostLines) lines.removeAt(lines.size() - 1);
}

// Sending ----------------------------------------------------------------------------------------------------------

void Chat::pick(const Value& record)
{
    if (record["UserId"].toInt() == Common::userId) return;
    changeChannel(PrivateTab);
    aim(strReplace(Inter::Chat_ChatTo, record["Name"]), record["UserId"].toInt());
}

void Chat::sendChat()
{
    std::string text = DataSendPack::typed(_chatTxt->text());
    bool isPrivate = _channel == ChatSort::Private;
    // The first reason that applies wins, so the pause is checked only for a text that could be
    // sent.
    const char* refusal = text.empty()                                      ? Inter::Chat_PleaseInPut
                          : isPrivate && whyNotPrivate(text)                ? whyNotPrivate(text)
                          : _lastSent && Clock::now() - *_lastSent < kPause ? Inter::Chat_ChatTime
                                                                            : nullptr;
    if (refusal) return Common::gameMain->alertMessage(refusal);
    _lastSent = Clock::now();
    // The status that comes back carries no text, so delivered() takes it from here.
    if (isPrivate) _pending = text;
    // The id counts only while the text still begins with the name that was picked; otherwise 0 is
    // sent, and chatTarget() alone names the receiver.
    bool isToChosen = isPrivate && !_chosen.empty() && text.starts_with(_chosen);
    _chatTxt->setText(_chosen);
    dropOldest();
    // A lost message doesn't count for the pause, so the player can send it again at once.
    auto lost = [=, this, channel = _channel] {
        _lastSent.reset();
        giveBack(text, channel);
    };
    say(this, {11701, 11703},
        {text, _channel, isToChosen ? _chosenId : 0, isPrivate ? chatTarget(text) : "", getChatIllegalityCode(text)},
        lost);
}

/// Puts a message that did not arrive back into the input field, unless the player has gone on to something else.
void Chat::giveBack(const std::string& text, int channel)
{
    // Still equal to _chosen means that nothing has been typed since sendChat() reset the field.
    if (channel == _channel && _chatTxt->text() == _chosen) _chatTxt->setText(text);
}

const char* Chat::whyNotPrivate(const std::string& text) const
{
    if (text.find('@') == text.npos) return Inter::Chat_NoChatTo;
    if (text == _chosen) return Inter::Chat_PleaseInPut;
    if (_chosen.starts_with(text)) return Inter::Chat_NoChatTo; // a part of the name was deleted
    return chatTarget(text) == Common::userName ? Inter::Chat_ChatToMe : nullptr;
}

// Receiving --------------------------------------------------------------------------------------------------------

void Chat::dataReceive(int code, const Value& body)
{
    if (code == 11701) receiveLine(body.toText());
    if (code == 11703) delivered(body.toInt());
}

void Chat::receiveLine(const std::string& line)
{
    Value record = readChatLine(line);
    if (record.isAbsent()) return;
    int sort = record["chatSort"].toInt();
    // World lines are kept whichever tab is open, and as text, since showLines() parses them.
    if (sort == ChatSort::World) _worldHistory.push(line);
    if (sort == ChatSort::Private) Common::privateChatArr.push(line);
    if (sort == _channel)
        addLine(record);
    else if (sort == ChatSort::Private)
        refreshPriChat();
    dropOldest();
}

void Chat::refreshPrivateChat(const std::string& line)
{
    // Leaves Common::privateChatArr as it is, unlike receiveLine().
    if (_channel != ChatSort::Private) return refreshPriChat();
    if (Value record = readChatLine(line); record.isRecord()) addLine(record);
    dropOldest();
}

bool Chat::hasNews() { return Common::privateChatArr.size() > Common::seenPrivateChats; }

void Chat::refreshPriChat()
{
    if (isReady()) _privateBt->showTip();
}

/// Called with the status of the last private message. If it was delivered, adds it to the list.
void Chat::delivered(int status)
{
    enum { NotThere = 0, Delivered = 1, Muted = 2 };
    // Taken out at once, so that a second status can't add the same message again.
    std::string text = std::exchange(_pending, "");
    if (status != Delivered && !text.empty()) giveBack(text, ChatSort::Private);
    if (status == NotThere) return Common::gameMain->alertMessage(Inter::Chat_ChatToNoOL);
    if (status == Muted) return Common::gameMain->alertMessage(Inter::Chat_NoChat);
    if (status != Delivered || text.empty()) return;
    Date now = Clock::date();
    Value record = Value::record({{"UserId", Common::userId},
                                  {"Time", fmt::format("{}-{:02} {}:{:02}", now.month, now.day, now.hour, now.minute)},
                                  {"Info", text},
                                  {"Name", Common::userName},
                                  {"Lv", Common::userLv},
                                  {"vipLv", Common::vipLv},
                                  {"chatSort", int(ChatSort::Private)}});
    // Must run before the push, which would make hasNews() true. With 5 of 5 seen it becomes 6 of
    // 6; with 5 of 7 the count stays, as it would otherwise mark an older line as seen.
    Common::seenPrivateChats += !hasNews(); // the player's own message counts as seen
    Common::privateChatArr.push(writeChatLine(record));
    if (_channel == ChatSort::Private) addLine(record);
}
