#include "native/login/ListServerItem.h"

#include "data/Format.h"
#include "native/login/NativeLogin.h"

constexpr int kLowestOpen = 5; // a server is open from this `status` on
constexpr double kTextSize = 18, kTextWidth = 190, kBesideHead = 160;

struct ServerState {
    int status;
    const char* icon;
    unsigned color;
};
constexpr ServerState kMaintenance{ListServerItem::Maintenance, "image4", 0xADBCB7};
constexpr ServerState kOpen[] = {
    {2, "image2", 0xF5CC00}, {3, "image3", 0x0DCC26}, {1, "image1", 0xF5CC00}}; // by `GMStatus`

ListServerItem::ListServerItem(const std::string& up, const std::string& down)
    : NativeButton(NativeLogin::RESOURCE_ID, up, down),
      _text(nativeText("", 30, 10, kTextWidth, {.size = kTextSize, .bold = true})), _state(make<Image>()),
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
    fitText();
    showState();
}

/// Long names are written smaller, so that they don't cover the state, the head, or the next server.
void ListServerItem::fitText()
{
    _text->setFixedWidth(_head->visible() ? kBesideHead : kTextWidth);
    auto write = [this](double size) {
        TextFormat format = _text->format();
        format.size = size;
        format.tabStops.clear(); // the name begins after the number, which has up to four digits
        for (double digits : {44, 54, 64}) format.tabStops.push_back(digits * size / kTextSize);
        _text->setFormat(format);
    };
    write(kTextSize);
    write(kTextSize * std::min(1.0, _text->width() / _text->textWidth()));
}

void ListServerItem::showState()
{
    int kind = _serverData["GMStatus"].toInt();
    const ServerState* state = _serverData["status"].toInt() < kLowestOpen ? &kMaintenance
                               : kind >= 0 && kind < 3                     ? &kOpen[kind]
                                                                           : nullptr;
    _serverStatus = state ? state->status : 0;
    auto icon = state ? NativeResourceManager::instance().getBitmapDataByName(NativeLogin::RESOURCE_ID, state->icon)
                      : Ref<Bitmap>();
    _state->setTexture(icon ? icon->texture() : nullptr);
    TextFormat format = _text->format();
    format.color = state ? state->color : 0xFFFFFF;
    _text->setFormat(format);
}
