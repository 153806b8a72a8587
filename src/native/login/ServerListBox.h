#pragma once

#include "native/login/ListServerItem.h"
#include "native/NativeList.h"

/// A tab of the dialog, with up to ten servers in reverse order.
class ServerSection : public NativeButton
{
public:
    explicit ServerSection(int tens);
    void setSelected(bool selected);

    Value serverList = Value::list();

private:
    Ref<Image> _selectedSkin, _plainSkin;
};

/// The dialog for choosing a game server.
/// Event: "selectedServer" (data: the server's entry).
class ServerListBox : public Container
{
public:
    ServerListBox();
    /// Shows the servers. Stores the account's hero on a server in that server's entry, as `userInfo`.
    void setData(const Value& serverList, const Value& userList);
    void setLastLoginInfo(const Value& server); ///< absent hides it

private:
    void select(ServerSection* section);
    void choose(ListServerItem* item);
    Ref<ListServerItem> makeItem();

    Ref<ListServerItem> _lastServerInfo;
    Ref<Image> _lastServerCaption;
    Ref<NativeList> _serverSectionList, _serverList;
    std::vector<Ref<ListServerItem>> _tiles;
    Ref<ServerSection> _upServerSection;
};
