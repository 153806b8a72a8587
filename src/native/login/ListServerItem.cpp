/*
 * Shows one server record as a row and derives its state from it. setServerData() stores the
 * record, fills in the text and the player's part, then lets showState() choose icon, colour and
 * `_serverStatus`. NativeLogin reads that status to decide whether it may connect.
 */
#include "native/login/ListServerItem.h"

#include "data/Format.h"
#include "native/login/NativeLogin.h"

constexpr int kLowestOpen = 5; // a server is open from this `status` on

struct ServerState {
    int status;
    const char* icon;
    unsigned color;
};
constexpr ServerState kMaintenance{ListServerItem::Maintenance, "image4", 0xADBCB7};
// The position is the `GMStatus`, so the order matters: 0 gives status 2, 1 gives status 3 and 2
// gives status 1.
constexpr ServerState kOpen[] = {
    {2, "image2", 0xF5CC00}, {3, "image3", 0x0DCC26}, {1, "image1", 0xF5CC00}}; // by `GMStatus`

ListServerItem::ListServerItem(const std::string& up, const std::string& down)
    : NativeButton(NativeLogin::RESOURCE_ID, up, down),
      // The name begins after the number, which has up to four digits.
      _text(nativeText("", 30, 10, 190, {.size = 18, .bold = true, .tabStops = {44, 54, 64}})), _state(make<Image>()),
      _head(make<Image>()), _level(make<Image>())
{
    _text->setName("text");
    _text->setOutline(1);
    _state->setY(5);
    _head->setX(190);
    _level->move(215, 20);
    for (Node* part : std::initializer_list<Node*>{_text, _state, _head, _level}) {
        part->setTouchable(false);
        add(part);
    }
}

void ListServerItem::setServerData(const Value& server)
{
    _serverData = server;
    // Anything but a record is stored, yet the row keeps showing what it showed before.
    if (!server.isRecord()) return;
    _text->setText(strReplace("{0}区\t{1}", server["Order"], server["Name"]));

    auto& pictures = NativeResourceManager::instance();
    const Value& user = server["userInfo"];
    _head->setVisible(user.isRecord());
    _level->setVisible(user.isRecord());
    if (user.isRecord()) {
        auto head = pictures.getBitmapDataByName(NativeLogin::RESOURCE_ID, "role" + user["Pic"].toText());
        _head->setTexture(head ? head->texture() : nullptr);
        nativeNumber(_level, NativeLogin::RESOURCE_ID, "font", user["Lv"].toText(), -2);
    }
    // A long name is shrunk, so that it covers neither the state nor the head.
    double room = user.isRecord() ? 160 : 190, scale = std::min(1.0, room / _text->textWidth());
    // A text 200 wide beside a head has room for 160: the scale becomes 0.8 and the fixed width
    // 200, which covers 160 again once scaled. Short texts keep scale 1.
    _text->setScale(scale);
    _text->setFixedWidth(room / scale);
    showState();
}

void ListServerItem::showState()
{
    int kind = _serverData["GMStatus"].toInt();
    // Maintenance is tested first, whatever `GMStatus` says. An open server with a `GMStatus`
    // outside 0 to 2 gets status 0, no icon and white text.
    const ServerState* state = _serverData["status"].toInt() < kLowestOpen ? &kMaintenance
                               : kind >= 0 && kind < 3                     ? &kOpen[kind]
                                                                           : nullptr;
    _serverStatus = state ? state->status : 0;
    auto icon = state ? NativeResourceManager::instance().getBitmapDataByName(NativeLogin::RESOURCE_ID, state->icon)
                      : Ref<Bitmap>();
    _state->setTexture(icon ? icon->texture() : nullptr);
    // Starts from the current format, so that only the colour changes.
    TextFormat format = _text->format();
    format.color = state ? state->color : 0xFFFFFF;
    _text->setFormat(format);
}
