/*
 * Answers from the chain of nodes that was recorded when a finger went down, so a touch still
 * belongs to a node after the finger has slid off it.
 */
#include "platform/display/Touch.h"

#include "platform/display/Container.h"

Point Touch::in(const Node* node) const { return node->fromGlobal(point); }

bool Touch::belongsTo(const Node* node) const
{
    return std::any_of(chain.begin(), chain.end(), [&](const Weak<Node>& link) { return link == node; });
}

const Touch* TouchEvent::touch(const Node* node) const
{
    for (const Touch& touch : touches)
        if (touch.belongsTo(node)) return &touch;
    return nullptr;
}

const Touch* TouchEvent::touch(const Node* node, TouchPhase phase) const
{
    for (const Touch& touch : touches)
        if (touch.phase == phase && touch.belongsTo(node)) return &touch;
    return nullptr;
}
