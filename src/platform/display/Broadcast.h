#pragma once

#include "platform/display/Node.h"

/// Sends frame and key events to all nodes of a tree that listen to them, in order of registration.
namespace Broadcast
{

/// Registers a listener, if it is for one of these events.
void add(Node* node, Listener& listener);
void send(Event& event, const Root* root);

} // namespace Broadcast
