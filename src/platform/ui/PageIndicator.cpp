/*
 * Draws a centred row of page symbols and lets a touch pick one. The setters only store clamped
 * numbers and invalidate; redraw() then matches the images to the count and places them. handle()
 * takes the symbol nearest to the finger.
 */
#include "platform/ui/PageIndicator.h"

constexpr double kGap = 3, kPadding = 6;

PageIndicator::PageIndicator(Texture* normal, Texture* selected) : _normal(normal), _chosen(selected) {}

void PageIndicator::setPageCount(int count)
{
    _count = std::max(count, 0);
    _selected = std::clamp(_selected, 0, std::max(_count - 1, 0));
    invalidate(Data);
}

void PageIndicator::setSelectedIndex(int index)
{
    _selected = std::clamp(index, 0, std::max(_count - 1, 0));
    invalidate(Selected);
}

void PageIndicator::redraw()
{
    while (int(_symbols.size()) > _count) {
        remove(_symbols.back(), true);
        _symbols.pop_back();
    }
    while (int(_symbols.size()) < _count) addPart(_symbols.emplace_back(make<Image>()));

    // The loop adds a gap per symbol, so one is taken off first: three symbols of 10 give 12 - 3 +
    // 39 = 48.
    double width = 2 * kPadding - (_count ? kGap : 0), height = 0;
    for (int i = 0; i < _count; ++i) {
        _symbols[i]->setTexture(i == _selected ? _chosen : _normal);
        _symbols[i]->refit();
        width += _symbols[i]->width() + kGap;
        height = std::max(height, _symbols[i]->height());
    }
    setContentSize(width, height + 2 * kPadding);
    double free = localBounds().width - width, x = kPadding + std::max(0.0, free) / 2;
    // With those 48 in a width of 40, each step shrinks by 8 / 2 = 4, and the last symbol still
    // ends before the padding.
    double overlap = std::max(0.0, -free) / std::max(_count - 1, 1); // if there are too many for the width
    for (const auto& symbol : _symbols) {
        symbol->move(x, kPadding + (height - symbol->height()) / 2);
        x += symbol->width() + kGap - overlap;
    }
}

void PageIndicator::handle(Event& event)
{
    static const EventType kTouch(TouchEvent::kType);
    const Touch* touch =
        event.type == kTouch ? static_cast<TouchEvent&>(event).touch(this, TouchPhase::Ended) : nullptr;
    if (!touch || !hits(touch->in(this))) return;
    int nearest = _selected;
    double distance = 1e9;
    for (int i = 0; i < int(_symbols.size()); ++i) {
        double away = std::abs(touch->in(this).x - _symbols[i]->x() - _symbols[i]->width() / 2);
        if (away < distance) distance = away, nearest = i;
    }
    if (nearest == _selected) return;
    // The index is set before the event, so listeners read the new page.
    setSelectedIndex(nearest);
    dispatch("change");
}
