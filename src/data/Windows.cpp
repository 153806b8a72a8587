/*
 * Keeps the register of windows: one list of rows that describe them and one map of functions that
 * create them, both keyed by layout. WindowMaker objects fill the two during static
 * initialisation, and makeWindow() later looks up the function and calls it. The slots in the rows
 * tell which windows are open.
 */
#include "data/Windows.h"

#include "kit/BaseUI.h"
#include "platform/base/Log.h"

#include <algorithm>
#include <map>
#include <stdexcept>

/// The rows are added before main() begins, in any order.
static std::vector<WindowRow>& rows()
{
    // Created on first use, so a WindowMaker in any source file can add its row before main(),
    // whatever the order of initialisation. It is never deleted, so it outlives other static
    // objects.
    static auto* rows = new std::vector<WindowRow>;
    return *rows;
}

const std::vector<WindowRow>& windowRows() { return rows(); }

const WindowRow* windowRow(std::string_view layout)
{
    // The pointer leads into the vector and holds only as long as no further row is added.
    for (const WindowRow& row : rows())
        if (row.layout == layout) return &row;
    return nullptr;
}

bool isWindowOpen()
{
    return std::ranges::any_of(rows(), [](const WindowRow& row) { return row.closeOrder && *row.slot; });
}

BaseUI* WindowSlot::window() const { return static_cast<BaseUI*>(_window.get()); }

void WindowSlot::set(BaseUI* window) { _window = window; }

bool WindowSlot::isReady() const { return window() && window()->isReady() && window()->visible(); }

void WindowSlot::refresh() const
{
    if (window() && window()->isReady()) window()->refreshData();
}

static std::map<std::string, std::function<Ref<Object>(const Value&)>>& makers()
{
    static auto* makers = new std::map<std::string, std::function<Ref<Object>(const Value&)>>;
    return *makers;
}

WindowMaker::WindowMaker(const char* layout, Make make) { makers()[layout] = std::move(make); }

/// Throws at the start if another window has the same closeOrder or message codes, so that nobody has to find out
/// later.
void WindowMaker::announce(const WindowRow& row)
{
    for (const WindowRow& other : rows()) {
        bool isOrderTaken = row.closeOrder && row.closeOrder == other.closeOrder;
        // Two ranges overlap if each begins before the other ends: 10450 to 10460 collides with
        // 10400 to 10499. A row whose first code is 0 receives no messages and is not compared.
        bool areCodesTaken =
            row.codes.first && row.codes.first <= other.codes.last && row.codes.last >= other.codes.first;
        if (isOrderTaken || areCodesTaken)
            throw std::logic_error(std::string(row.layout) + " wants the " + (isOrderTaken ? "closeOrder" : "codes") +
                                   " of " + other.layout);
    }
    rows().push_back(row);
}

Ref<BaseUI> WindowMaker::makeWindow(const std::string& layout, const Value& arguments)
{
    auto found = makers().find(layout);
    // An unknown layout is logged and gives null, which the caller must expect.
    if (found == makers().end()) return logOnce("No window is made for the layout " + layout), nullptr;
    Ref<Object> window = found->second(arguments);
    return static_cast<BaseUI*>(window.get());
}

// An empty function must not be wrapped, because calling it later would throw.
Value Callback::of(std::function<void()> call) { return call ? Value(make<Callback>(std::move(call))) : Value(); }

void Callback::run(const Value& argument, const Value& given)
{
    Ref<Callback> callback = argument.object<Callback>();
    if (callback && callback->_call) callback->_call(given);
}
