/*
 * Draws a small form from plain shapes and passes what was typed to the callback given at
 * construction. The buttons for signing in and registering both end in signIn(), with isreg 0 or
 * 1, and so does login(). The account's name is stored for the next start, but the password isn't.
 */
#include "native/login/TestBox.h"

#include "native/NativeScreen.h"
#include "platform/io/Store.h"
#include "platform/ui/Button.h"
#include "platform/ui/TextInput.h"

constexpr double kLeft = 227, kColumn = kLeft + 50;

static Store accounts() { return Store(Store::fileOf("userAccount")); }

static void addFrame(Container* to, double x, double y, double width, double height, unsigned color, double line = 2)
{
    auto frame = make<Quad>(width, height, color, line);
    // A button's frame is added after the button and lies on top of it, so it would otherwise
    // catch the taps.
    frame->setTouchable(false);
    frame->move(x, y);
    to->add(frame);
}

TestBox::TestBox(Login login) : _login(std::move(login))
{
    setName("TestBox");
    add(nativeMask(0.7));
    addFrame(this, kLeft, 100, 400, 200, 0xE49F58);
    add(nativeText("登录/注册测试", kLeft, 100, 400, {.size = 40, .color = 0xDF5845}));
    _account = input(150);
    _account->setName("account");
    _password = input(200);
    _password->setPassword(true);
    addButton("登录", kColumn, [this] { signIn(0); });
    // Buttons are 90 wide with gaps of 15. The third ends at 277 + 210 + 90 = 577, flush with the
    // inputs.
    addButton("注册", kColumn + 105, [this] { signIn(1); });
    addButton("关闭", kColumn + 210, [this] { setVisible(false); });

    Store store = accounts();
    _account->setText(store.get("name").toText());
    if (Value clear = store.get("pass"); !clear.isAbsent()) { // older versions stored the password
        _password->setText(clear.toText());
        store.remove("pass");
    }
}

Ref<TextInput> TestBox::input(double y)
{
    addFrame(this, kColumn, y, 300, 30, 0x5264BD);
    auto input = make<TextInput>(TextFormat{.size = 20, .color = 0xFF0000});
    input->setWidth(300);
    input->setHeight(30);
    input->move(kColumn, y);
    add(input);
    return input;
}

void TestBox::addButton(const char* text, double x, std::function<void()> tapped)
{
    auto button = make<Button>();
    auto face = make<Quad>(90, 30, 0x6BADF5);
    face->setAlpha(0.7);
    button->setDefaultSkin(face);
    button->setLabel(text, {.size = 20, .color = 0xDF5845});
    button->move(x, 250);
    button->setName(text);
    listen(button.get(), "triggered", this, std::move(tapped));
    add(button);
    addFrame(this, x, 250, 90, 30, 0x377BD9, 1);
}

void TestBox::signIn(int isreg)
{
    // If the callback rejects the input, the panel stays open for correction and the stored name
    // is left as it was.
    if (!_login(_account->text(), _password->text(), isreg)) return;
    accounts().set("name", _account->text());
    setVisible(false);
}
