/*
 * Finds a window's picture by the names of layout and picture, and cuts it out of the atlas.
 * windowPicture() reads place and frame count from the tables; the other two functions use it to
 * return one texture or a series of frames.
 */
#include "baseClass/WindowPictures.h"

#include "baseClass/SQLite.h"
#include "platform/base/Log.h"

#include <fmt/format.h>

WindowPicture windowPicture(const std::string& layout, const std::string& picName)
{
    Value row = SQLite::query("select r.X, r.Y, r.W, r.H, r.F from background b join background_res r"
                              " on r.BackGroundId = b.Id where b.Name = :layout and r.Name = :name limit 1",
                              Value::record({{"layout", layout}, {"name", picName}}))[0];
    if (row.isAbsent()) logOnce(fmt::format("The window {} has no picture {}", layout, picName));
    // A frame count of 0 or less becomes 1, while 6 stays 6.
    return {{row["X"].toReal(), row["Y"].toReal(), row["W"].toReal(), row["H"].toReal()},
            std::max(row["F"].toInt(), 1)};
}

Ref<Texture> selectResByName(const Texture* atlas, const std::string& layout, const std::string& picName)
{
    return atlas->region(windowPicture(layout, picName).rect);
}

Frames selectResArrByName(const Texture* atlas, const std::string& layout, const std::string& picName)
{
    WindowPicture picture = windowPicture(layout, picName);
    // An empty rectangle, as for an unknown name, gives an empty list instead of a cut.
    return picture.rect.empty() ? Frames{} : cutWhole(atlas->region(picture.rect), picture.frames);
}
