#pragma once

#include "platform/base/Value.h"

class BaseUI;

/// Holds a window while it is open.
class WindowSlot
{
public:
    explicit operator bool() const { return window(); }
    BaseUI* window() const;
    /// True if the window is loaded and visible. Only then does it get messages.
    bool isReady() const;
    void set(BaseUI* window);
    void clear() { set(nullptr); }
    /// Updates the window. One that is still loading will read the new values anyway.
    void refresh() const;

private:
    Ref<Object> _window;
};

/// The slot for one class of windows. Each window defines its own in its header, in the namespace Common.
template <class T> class Slot : public WindowSlot
{
public:
    T* get() const { return static_cast<T*>(window()); }
    T* operator->() const { return get(); }
};

enum class Lock : uint8_t {
    None,
    Honour, ///< doesn't open while the interface is locked, and locks it
    Set,    ///< opens even then, and locks it
};

/// What the game needs to know to open, close and refresh a window, and to pass messages to it.
struct WindowRow {
    const char* layout;
    WindowSlot* slot;
    struct {
        int first = 0, last = 0;
    } codes; ///< the messages that it receives
    Lock lock = Lock::None;
    int closeOrder = 0;   ///< order in which windows are closed together; 0 = stays open
    double dim = 0.65;    ///< opacity of the dark layer behind the window, if it has one
    int staysInGuide = 0; ///< the lesson in which it stays open when all others close
};

const std::vector<WindowRow>& windowRows();
const WindowRow* windowRow(std::string_view layout);
/// True if any feature window is open.
bool isWindowOpen();

/// Opens a window, unless it is open already or the interface is locked.
void openWindow(const char* layout, std::initializer_list<Value> arguments = {});
/// Follows a link that the player has pressed: `open` calls the opener of a window. If the window is open already,
/// below others, it comes to the top. Returns the window, or null if none has opened.
BaseUI* follow(const std::function<void()>& open);

/// Registers a window: its row, and how it is created from the arguments of openWindow(). In the window's source:
///   static WindowMaker maker({.layout = "Bag", .slot = &Common::bagWin, .codes = {10400, 10499}},
///                            [](const Value& arg) { return make<Bag>(arg[0].toInt()); });
///   void openBagWindow(int firstChoose) { openWindow("Bag", {firstChoose}); }
class WindowMaker
{
public:
    template <class F> WindowMaker(const WindowRow& row, F f) : WindowMaker(row.layout, f) { announce(row); }
    /// Registers a part of another window that has its own layout.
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

/// A callback that is passed to a window as an argument.
class Callback : public Object
{
public:
    using Call = std::function<void(const Value& given)>;
    explicit Callback(Call call) : _call(std::move(call)) {}
    explicit Callback(std::function<void()> call) : _call([call = std::move(call)](const Value&) { call(); }) {}
    /// Creates the argument; absent if there is nothing to call.
    static Value of(std::function<void()> call);
    /// Runs the callback in an argument, if there is one.
    static void run(const Value& argument, const Value& given = {});

private:
    Call _call;
};
