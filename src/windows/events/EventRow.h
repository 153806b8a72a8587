#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/MyButton.h"

/// Base of the rows and tiles of the events.
class EventRow : public BaseListItemRender
{
protected:
    template <class T> Ref<T> put(Ref<T> part, double x = 0, double y = 0)
    {
        part->move(x, y);
        add(part);
        return part;
    }
    /// Plain text in a field of that width, 0 = as long as it is; it takes no touches.
    Ref<Label> words(double x, double y, double width, TextFormat format);
    /// The row is as large as that picture.
    void lay(Image* ground, const std::string& name);
    void dim(Image* part, bool isDim); ///< what was taken
    void dress(MyButton* button, const char* normal, const char* pressed, const char* disabled);
};
