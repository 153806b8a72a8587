/*
 * Groups the servers in tens by their Order, lists the groups as tabs and shows the servers of the
 * selected tab as tiles. setData() builds the tabs and selects the first; a click on another leads
 * to select(), which fills the tiles anew. A click on a tile or on the last server leads to
 * choose(), which dispatches the entry unless the server is under maintenance.
 */
#include "native/login/ServerListBox.h"

#include "data/Format.h"
#include "native/login/NativeLogin.h"

#include <map>

constexpr int64_t kSectionSize = 10; // 64 bits, since the servers' numbers may have any size

ServerSection::ServerSection(int tens)
    : NativeButton(NativeLogin::RESOURCE_ID, "", ""),
      _selectedSkin(nativePicture(NativeLogin::RESOURCE_ID, "selectframe")),
      _plainSkin(nativePicture(NativeLogin::RESOURCE_ID, "leftline"))
{
    setName("section" + std::to_string(tens));
    // Section 3 is labelled 30--39. Section 0 becomes 1--9, as the lower bound is raised to 1.
    int64_t first = tens * kSectionSize;
    auto label = nativeText(strReplace("{0}--{1}区", std::max<int64_t>(first, 1), first + kSectionSize - 1), 0, 5,
                            _selectedSkin->width(), {.size = 24, .color = 0xCDD647, .bold = true});
    label->setOutline(1);
    add(label);
    setSelected(false);
}

void ServerSection::setSelected(bool selected) { setDefaultSkin(selected ? _selectedSkin : _plainSkin); }

ServerListBox::ServerListBox()
    : _lastServerInfo(makeItem()), _lastServerCaption(nativePicture(NativeLogin::RESOURCE_ID, "lastserver")),
      _serverSectionList(make<NativeList>(190, 333)),
      _serverList(make<NativeList>(540, 270, std::make_unique<TileLayout>(30)))
{
    add(nativePicture(NativeLogin::RESOURCE_ID, "loginbg"));
    _lastServerInfo->move(452, 23);
    _lastServerCaption->move(338, 26);
    _serverSectionList->move(10, 70);
    _serverList->move(230, 135);
    add(_lastServerInfo);
    add(_lastServerCaption);
    add(_serverSectionList);
    add(_serverList);
}

void ServerListBox::setData(const Value& serverList, const Value& userList)
{
    std::map<int, Ref<ServerSection>, std::greater<>> sections; // the newest servers first
    for (const Value& server : serverList) {
        for (const Value& user : userList)
            if (user["Admin_ServerId"] == server["Id"]) server.set("userInfo", user);
        // Integer division: Orders 20 to 29 share section 2, and 30 opens section 3.
        int tens = server["Order"].toInt() / kSectionSize;
        auto& section = sections[tens];
        if (!section) section = make<ServerSection>(tens);
        // Inserting at the front reverses the incoming order: 21, 22, 23 are shown as 23, 22, 21.
        section->serverList.insert(0, server);
    }
    for (const auto& [tens, section] : sections) {
        listen(section.get(), "click", this, [this, section = section.get()] { select(section); });
        _serverSectionList->addElement(section);
    }
    // The map sorts its keys downwards, so this is the section with the highest numbers. Without
    // servers nothing is selected.
    if (!sections.empty()) select(sections.begin()->second);
}

void ServerListBox::setLastLoginInfo(const Value& server)
{
    _lastServerInfo->setVisible(server.isRecord());
    _lastServerCaption->setVisible(server.isRecord());
    _lastServerInfo->setServerData(server);
}

void ServerListBox::select(ServerSection* section)
{
    if (_upServerSection == section) return;
    if (_upServerSection) _upServerSection->setSelected(false);
    _upServerSection = section;
    section->setSelected(true);

    size_t count = size_t(section->serverList.size());
    // Tiles are added when needed and then kept. After a section of ten, one of four reuses the
    // first four tiles and hides the other six.
    while (_tiles.size() < count) {
        _tiles.push_back(makeItem());
        _serverList->addElement(_tiles.back());
    }
    for (size_t i = 0; i < _tiles.size(); ++i) {
        _tiles[i]->setVisible(i < count);
        if (i >= count) continue;
        const Value& server = section->serverList[int(i)];
        _tiles[i]->setName("server" + server["Id"].toText());
        _tiles[i]->setServerData(server);
    }
}

Ref<ListServerItem> ServerListBox::makeItem()
{
    auto item = make<ListServerItem>();
    // The handler reads the item's data at the time of the click, so a tile that is filled anew
    // needs no new listener.
    listen(item.get(), "click", this, [this, item = item.get()] { choose(item); });
    return item;
}

void ServerListBox::choose(ListServerItem* item)
{
    if (item->serverStatus() != ListServerItem::Maintenance) dispatch("selectedServer", item->serverData());
}
