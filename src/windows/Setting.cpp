/*
 * Runs the settings window: three switches and a box for feedback. Each switch changes a flag in
 * Common, which the rest of the game reads, and stores it on the device under its own key.
 * Feedback is masked when the field loses the focus, and its length is checked both then and on
 * sending.
 */
#include "windows/Setting.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Format.h"
#include "data/Game.h"
#include "data/Inter.h"
#include "data/LocalStorageSession.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SoundAction.h"
#include "kit/Boxes.h"
#include "native/sdk/ChannelSdk.h"
#include "windows/social/Chat.h"
#include "wire/DataSendPack.h"

static WindowMaker maker({.layout = "Setting", .slot = &Common::settingWin, .codes = {0, 0}, .closeOrder = 30},
                         [](const Value&) { return make<Setting>(); });
void openSettingWindow() { openWindow("Setting"); }

constexpr int kMostWords = 199;

void Setting::initialize()
{
    // The music and sound buttons are selected when the thing is off, the third when hiding is on.
    // That is why two handlers negate isSelected() and hiddenPlayer() doesn't.
    for (const auto& [button, selected] : {std::pair{_muiseBt, !Common::isHaveMusic},
                                           {_soundBt, !Common::isHaveSound},
                                           {_hiddenPlayerBt, Common::isHiderOtherHero}}) {
        button->setIsSelectAble(true);
        button->setSelected(selected);
    }
    _enterQuestionWord->setMultiline(true);
    _enterQuestionWord->setPrompt(Inter::Setting_InputTip, TextFormat{.size = 24, .color = 0x5E4535});
    listen(_enterQuestionWord.get(), "focusOut", this, &Setting::wordsEntered);
}

// The switches -----------------------------------------------------------------------------------------------

static void set(bool& value, const char* key, bool on)
{
    value = on;
    LocalStorageSession::localStorageSession().setLocalObject(key, on);
}

void Setting::muiseSwitch()
{
    set(Common::isHaveMusic, Kestor::ISHAVEMUSIC, !_muiseBt->isSelected());
    // The flag has its new value before the music is resumed or stopped.
    if (Common::isHaveMusic)
        SoundAction::goOnSound();
    else
        SoundAction::stopSound();
}

void Setting::switchSound() { set(Common::isHaveSound, Kestor::ISHAVESOUND, !_soundBt->isSelected()); }

void Setting::hiddenPlayer()
{
    set(Common::isHiderOtherHero, Kestor::ISHIDEOTHER, _hiddenPlayerBt->isSelected());
    // Outside the city only the flag changes.
    if (Common::cityWin) Common::cityWin->jobs->actors.hideOtherHero();
}

// Feedback ---------------------------------------------------------------------------------------------------

void Setting::gotoQuestion() { openBox(_enterQuestionBox); }

void Setting::closenterewin()
{
    closeBox(_enterQuestionBox);
    _enterQuestionWord->setText("");
}

bool Setting::isTooLong() const
{
    // A result of true from stringLength() means more than kMostWords here. The player is told at
    // once, so callers only have to stop.
    if (!stringLength(_enterQuestionWord->text(), kMostWords)) return false;
    Common::gameMain->alertMessage(Inter::Guild_NameNoRight);
    return true;
}

void Setting::wordsEntered()
{
    // Words that are too long stay as typed, neither masked nor cut, so that the player can
    // shorten them.
    if (!isTooLong()) _enterQuestionWord->setText(Chat::maskIllegality(_enterQuestionWord->text()));
}

void Setting::enterQuestion()
{
    // Checked again, since leaving the field doesn't remove words that are too long.
    if (isTooLong()) return;
    const std::string& text = _enterQuestionWord->text();
    if (text.empty()) return Common::gameMain->alertMessage(Inter::Setting_InputTip);
    tell(20094, {DataSendPack::typed(text)});
    // Comes after the sending, because it empties the field that the text is read from.
    closenterewin();
    Common::gameMain->alertMessage(Inter::Setting_Sended);
}

void Setting::accountSwitch() { ChannelSdk::logout(); }
