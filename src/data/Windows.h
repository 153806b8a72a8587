#pragma once

#include "platform/base/Value.h"

class BaseUI;

/// The place of one open window; keeps it until it closes.
class WindowSlot
{
public:
    explicit operator bool() const { return window(); }
    BaseUI* window() const;
    /// It has loaded and shows: only then it takes replies and pushes.
    bool isReady() const;
    void set(BaseUI* window);
    void clear() { set(nullptr); }
    /// Redraws what the window shows; one that still loads reads the new values by itself.
    void refresh() const;

private:
    Ref<Object> _window;
};

/// The slot of one kind of window stands in its own header, in the namespace Common.
template <class T> class Slot : public WindowSlot
{
public:
    T* get() const { return static_cast<T*>(window()); }
    T* operator->() const { return get(); }
};

enum class Lock : uint8_t {
    None,
    Honour, ///< stays closed while the interface is locked, and locks it
    Set,    ///< locks it without asking
};

/// Everything that routing, opening, closing and refreshing need to know of a window.
struct WindowRow {
    const char* layout;
    WindowSlot* slot;
    struct {
        int first = 0, last = 0;
    } codes; ///< the messages that it receives
    Lock lock = Lock::None;
    int closeOrder = 0;   ///< place in the list that closes all feature windows; 0 stays open
    double dim = 0.65;    ///< of what lies behind it, if it asks for that
    int staysInGuide = 0; ///< in that sequence of the guide it stays when all others close
};

const std::vector<WindowRow>& windowRows();
const WindowRow* windowRow(std::string_view layout);
/// One of the feature windows lies over the scene.
bool isWindowOpen();

/// Opens a window unless it stands open, or the interface is locked.
void openWindow(const char* layout, std::initializer_list<Value> arguments = {});

/// Tells the game of a window: its row, and how it is made from its opener's arguments. Both stand in its own source:
///   static WindowMaker maker({.layout = "Bag", .slot = &Common::bagWin, .codes = {10400, 10499}},
///                            [](const Value& arg) { return make<Bag>(arg[0].toInt()); });
///   void openBagWindow(int firstChoose) { openWindow("Bag", {firstChoose}); }
class WindowMaker
{
public:
    template <class F> WindowMaker(const WindowRow& row, F f) : WindowMaker(row.layout, f) { announce(row); }
    /// A part of another window with a layout of its own.
    template <class F>
    WindowMaker(const char* layout, F f)
        : WindowMaker(layout, Make([f](const Value& arg) -> Ref<Object> { return f(arg); }))
    {
    }
    static Ref<BaseUI> makeWindow(const std::string& layout, const Value& arguments);

private:
    using Make = std::function<Ref<Object>(const Value&)>;
    WindowMaker(const char* layout, Make make);
    static void announce(const WindowRow& row);
};

/// A callback among a window's arguments.
class Callback : public Object
{
public:
    using Call = std::function<void(const Value& given)>;
    explicit Callback(Call call) : _call(std::move(call)) {}
    explicit Callback(std::function<void()> call) : _call([call = std::move(call)](const Value&) { call(); }) {}
    /// As an argument; absent when there is nothing to call.
    static Value of(std::function<void()> call);
    /// Runs the callback in an argument, if there is one.
    static void run(const Value& argument, const Value& given = {});

private:
    Call _call;
};
