#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/MyButton.h"

/// Base of the rows and tiles that place their parts in code.
class PlacedRow : public BaseListItemRender
{
protected:
    template <class T> Ref<T> put(Ref<T> part, double x = 0, double y = 0)
    {
        part->move(x, y);
        add(part);
        return part;
    }
    /// A text in a field of that width, 0 = as long as it is; it takes no touches.
    Ref<Label> words(double x, double y, double width, TextFormat format);
    /// The row is as large as that picture of its window.
    void lay(Image* ground, const std::string& name);
    void dim(Image* part, bool isDim); ///< what was taken
    /// By pictures of the window; without a third one it looks the same while it is disabled.
    void dress(MyButton* button, const std::string& normal, const std::string& pressed,
               const std::string& disabled = {});
};
