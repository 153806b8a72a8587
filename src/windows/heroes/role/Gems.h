#pragma once

#include "kit/Ask.h"
#include "platform/ui/Collection.h"

class Role;

namespace role
{

/// A gem in a slot, and the place in the list from which it came.
struct HeldGem {
    Value gem;
    int place = -1;
    explicit operator bool() const { return gem.isRecord(); }
};

/// The player's gems, and the one picker in which all slots choose from them.
class Gems
{
public:
    enum class For { Main, Material, Inlay };

    explicit Gems(Role& role) : _role(role) {}
    void start();

    void fetch(); ///< unless the list is known
    void forget() { _dataIsInvalid = true; }

    /// Opens the picker. `chosen` says whether it closes; `item` is what an inlay must fit.
    void pick(For use, std::function<bool(const Value& gem)> chosen, const Value& item = {});
    void choose(const Value& gem);
    bool closePicker(); ///< false when it was closed

    std::vector<Value> all() const;
    HeldGem take(const Value& gem); ///< nothing when the list hasn't got it
    void giveBack(HeldGem& held);
    /// Changed records from the server; one without a count has gone.
    void refreshGemList(const Value& gems);

private:
    void fill();

    Role& _role;
    Ref<Collection> _data_GemList; ///< none while it is asked for
    bool _dataIsInvalid = true;
    For _use = For::Main;
    Value _item;
    std::function<bool(const Value&)> _chosen;
};

} // namespace role
