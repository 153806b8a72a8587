/*
 * Runs the window that ties the role to a phone. reset() sets the main buttons by whether the role
 * is bound, and two panels serve the first binding and the change of number. Both go the same way:
 * sendCode() requests a code for the new number, then bind() sends the typed code with the
 * player's data and waits for the verdict.
 */
#include "windows/events/Binding.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "native/sdk/RuvoSdk.h"
#include "platform/display/Screen.h"

static WindowMaker maker("Binding", [](const Value&) { return make<Binding>(); });

// How long the button for the first binding's code stays disabled after a request.
constexpr Ms kNextCode = 180s;

void Binding::initialize()
{
    // No separate pictures are needed: a disabled button keeps its pressed look.
    for (MyButton* button : {_lockPhoneBox.get(), _changePhone.get(), _pickPhoneGift.get(), _sendMessageBt.get()})
        button->setDisabledSkin(button->downSkin());
    reset();
}

// Returns to the state with both panels hidden. An unbound role can only open the lock panel, a
// bound one can only change the phone or take the gift.
void Binding::reset()
{
    for (Container* panel : {_lockPhoneWin.get(), _changePhoneWin.get()}) panel->setVisible(false);
    _lockPhoneBox->setEnabled(!Common::isBindRole);
    for (MyButton* button : {_changePhone.get(), _pickPhoneGift.get()}) button->setEnabled(Common::isBindRole);
}

void Binding::lockPhone()
{
    openBox(_lockPhoneWin, {.darkness = 0, .onOutsideTouch = [this] { reset(); }});
}
void Binding::lockPhoneWin() { fade(_changePhoneWin, true); }

void Binding::pickGiftWin()
{
    askOnce(this, _pickPhoneGift, 12619, {activityID}, [](const Value& status) { refused(12619, status); });
}

// Numbers and codes ------------------------------------------------------------------------------------------

static bool areFilled(std::initializer_list<const TextInput*> inputs)
{
    // Stops at the first empty field, so several empty ones still give a single message.
    for (const TextInput* input : inputs)
        if (input->text().empty()) return Common::gameMain->alertMessage(Inter::Binding_NoInput), false;
    return true;
}

void Binding::sendTelMessage()
{
    if (!areFilled({_inputNum})) return;
    // Comes after the check of the field, so an empty number doesn't cost the player the wait of
    // 180 seconds.
    _sendMessageBt->setEnabled(false);
    sendCode(_inputNum);
}

void Binding::sendCode(const TextInput* phone)
{
    RuvoSdk::getRoleBindValidateCode(phone->text(), RuvoSdk::Bind);
    // The earlier timer has to go, or it would enable the button before the new 180 seconds are
    // over. sendTelMessage2() comes here too, so a code for a changed number also restarts the
    // wait.
    cancel(_codeTimer);
    _codeTimer = after(this, kNextCode, [this] { _sendMessageBt->setEnabled(true); });
}

void Binding::confirmLockTel()
{
    if (areFilled({_inputNum, _inputPw})) bind(_confirmLockBt, RuvoSdk::Bind, _inputNum, "", _inputPw);
}

void Binding::sendTelMessage2()
{
    // The old number must be filled in as well, though the code is requested for the new one.
    if (areFilled({_inputNewNum, _inputOldNum})) sendCode(_inputNewNum);
}

void Binding::changeLockTel()
{
    if (areFilled({_inputNewPw}))
        bind(_changeLockBt, RuvoSdk::ChangeBind, _inputNewNum, _inputOldNum->text(), _inputNewPw);
}

/// A code can be used once, so the button waits for the verdict, and then ignores the rest of a double tap.
void Binding::bind(MyButton* pressed, const char* kind, const TextInput* phone, const std::string& oldPhone,
                   const TextInput* code)
{
    std::string server = std::to_string(Common::serverId), player = "1&" + std::to_string(Common::userId);
    pressed->setTouchable(false);
    // The callback holds the button weakly, since the verdict may come after the window is gone.
    // Only a button that still exists is made touchable again.
    RuvoSdk::sendRoleBindData(kind, phone->text(), server, Common::userName, oldPhone, Common::userLv, player,
                              code->text(), [button = Weak<Node>(pressed)](bool isRight) {
                                  if (button) button->setTouchable(true);
                                  Screen::instance().ignoreRepeatedTaps(button.get());
                                  if (!isRight) Common::gameMain->alertMessage(Inter::Binding_CodeError);
                              });
}
