#include "Look.h"

// package/art/atlases: pictures that many windows share, or that the native screens show.
//   <atlas path="image/common" document="common">   a texture, described in xml/embedded/common.xml
//   <atlas path="image/embedded">   a PNG for each picture
//   <atlas path="image/ui/login" file="xml/login.xml">   a PNG with a description of its own
static Packing atlases("atlases", [](Step& step) {
    pugi::xml_document source;
    if (auto result = source.load_string(step.read(step.source).c_str()); !result)
        throw std::runtime_error(result.description());
    look::begin(step);
    pugi::xml_node root = source.document_element();
    Atlas atlas(root.attribute("path").value());
    for (const pugi::xml_node& node : root.children()) look::addPictures(atlas, node);
    if (std::string file = root.attribute("file").value(); !file.empty()) {
        atlas.writePng(step);
        step.write(file, atlas.description());
    } else if (std::string document = root.attribute("document").value(); !document.empty()) {
        atlas.write(step);
        atlas.describe(step, document);
    } else {
        std::filesystem::path folder = step.png.empty() ? step.package / atlas.path : step.png;
        std::filesystem::create_directories(folder);
        for (const Picture& picture : atlas.pictures) {
            Canvas canvas(picture.w, picture.h);
            picture.draw(canvas, 0);
            canvas.save(folder / (picture.name + ".png"));
        }
    }
});
