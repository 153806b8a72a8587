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

/// The player's gems, and the picker in which he chooses one for any slot.
class Gems
{
public:
    enum class For { Main, Material, Inlay };

    explicit Gems(Role& role) : _role(role) {}
    void start();

    void fetch(); ///< does nothing if the list is up to date
    void forget() { _dataIsInvalid = true; }

    /// Opens the picker. It closes when `chosen` returns true. For an inlay, gems must fit `item`.
    void pick(For use, std::function<bool(const Value& gem)> chosen, const Value& item = {});
    void choose(const Value& gem);
    bool closePicker(); ///< false if it wasn't open

    std::vector<Value> all() const;
    HeldGem take(const Value& gem); ///< empty if the gem isn't in the list
    void giveBack(HeldGem& held);
    /// Applies changes from the server; a gem with count 0 has gone.
    void refreshGemList(const Value& gems);

private:
    void fill();

    Role& _role;
    Ref<Collection> _data_GemList; ///< null until the server has sent it
    bool _dataIsInvalid = true;
    For _use = For::Main;
    Value _item;
    std::function<bool(const Value&)> _chosen;
};

} // namespace role
