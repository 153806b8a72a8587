/*
 * Keeps one listener list for each of three events and calls the listeners without walking the
 * node tree. add() appends to the list of the listener's type, and send() goes through it in
 * order, passing over nodes under another root. The entries are weak references that can go stale
 * at any time; both functions drop stale ones, but never while a send() on that list is running,
 * because its loop works with indexes.
 */
#include "platform/display/Broadcast.h"

#include "platform/base/Log.h"
#include "platform/display/Screen.h"

namespace
{

struct Hearer {
    Weak<Node> node;
    std::weak_ptr<Listener> listener;
};
struct Channel {
    EventType type;
    std::vector<Hearer> hearers = {};
    int sending = 0;
};

std::array<Channel, 3>& channels()
{
    static auto* all = new std::array<Channel, 3>{Channel{"enterFrame"}, Channel{"keyDown"}, Channel{"keyUp"}};
    return *all;
}

Channel* channelOf(EventType type)
{
    for (Channel& channel : channels())
        if (channel.type == type) return &channel;
    return nullptr;
}

bool gone(const Hearer& hearer)
{
    auto listener = hearer.listener.lock();
    return !listener || listener->removed() || !hearer.node;
}

} // namespace

void Broadcast::add(Node* node, Listener& listener)
{
    Channel* channel = channelOf(listener.type);
    if (!channel) return;
    // send() removes listeners that are gone, but phones never send key events. So they are also removed here, before
    // the list grows.
    if (auto& all = channel->hearers; all.size() == all.capacity() && !channel->sending) {
        std::erase_if(all, gone);
        all.reserve(2 * all.size());
    }
    channel->hearers.push_back({node, listener.weak_from_this()});
}

void Broadcast::send(Event& event, const Root* root)
{
    Channel& channel = *channelOf(event.type);
    ++channel.sending;
    // The end is fixed before the loop, so a listener added by a handler doesn't hear this event.
    // Entries are read by index because such an addition can move the vector's storage.
    for (size_t i = 0, end = channel.hearers.size(); i < end; ++i) {
        Ref<Node> node(channel.hearers[i].node.get());
        if (!node || node->stage() != root) continue;
        auto listener = channel.hearers[i].listener.lock();
        if (!listener || listener->removed()) continue;
        Ref<Object> owner(listener->owner());
        // Removed before the call, so that the same event sent from within the handler doesn't
        // reach it again.
        if (listener->once) listener->remove();
        event.target = event.currentTarget = node;
        guarded([&] { listener->call(event); });
    }
    if (--channel.sending == 0) std::erase_if(channel.hearers, gone);
}
