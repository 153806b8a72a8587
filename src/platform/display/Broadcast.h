#pragma once

#include "platform/display/Node.h"

/// Frame and key events go to every listening node of a tree, in order of registration.
namespace Broadcast
{

/// Remembers a listener if its event is one of these.
void add(Node* node, Listener& listener);
void send(Event& event, const Root* root);

} // namespace Broadcast
