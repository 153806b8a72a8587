#pragma once

#include "kit/MyControls.h"

#include <array>

class Skill;

namespace skill
{

/// The tab for joint attacks: skills of the hero that partners of other classes join. Each partner must be unlocked.
class Combos
{
public:
    explicit Combos(Skill& window) : _window(window) {}
    void start();

    void ask(); ///< fetches the combos of the chosen hero
    void clear() { show({}); }
    void choose(int slot); ///< 1 or 2
    void frendSkillUp();
    void refresh(const Value& combos); ///< called when the server pushes changes
    void unlock(int lock);             ///< counted from 1
    int skillId() const { return _chosen["Id"].toInt(); }

private:
    void show(const Value& combos);
    void showSlot(int slot, const Value& combo);
    void showDetail();
    void celebrate();

    Skill& _window;
    std::array<Ref<MyImage>, 8> _locks; ///< four for each slot; `data` is the partner's class
    std::array<Value, 2> _slots;        ///< the rows of `skill` with HandsLv
    Ref<Image> _ring;
    Value _chosen;
    int _wanted = 0; ///< the class of the partner whose lock was pressed last
    bool _isLevelUpPending = false;
};

} // namespace skill
