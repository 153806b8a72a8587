#include "Look.h"

// Animations that the game loads one by one; their frames are numbered from 1.
static void writeEffects(Step& step, const Atlas& effects)
{
    for (const Picture& effect : effects.pictures) {
        Atlas own(effects.path + "/" + effect.name);
        for (int i = 0; i < effect.frames; ++i)
            own.add(effect.name + std::to_string(i + 1), effect.w, effect.h,
                    [&effect, i](cairo_t* cr) { effect.draw(cr, i); });
        own.write(step);
        step.write("xml/effect/" + effect.name + ".xml", own.description());
    }
}

// package/art/atlases: pictures that many windows share, or that code loads by a name of their own.
//   <atlas path="image/common" document="common">       a texture, described in xml/embedded/common.xml
//   <atlas path="image/ui/login" file="xml/login.xml">  a PNG with a description of its own
//   <atlas path="image/fram" own="xml/fram.xml">        a texture with a description of its own
//   <atlas path="image/effect" each="effect">           a texture and a description for each animation
//   <atlas path="image/story" each="ktx">               a texture for each picture, or with each="png" a PNG
static Packing atlases("atlases", [](Step& step) {
    pugi::xml_document source;
    look::begin(step, source);
    pugi::xml_node root = source.document_element();
    Atlas atlas(root.attribute("path").value());
    for (const pugi::xml_node& node : root.children()) look::addPictures(atlas, node);
    if (std::string own = root.attribute("own").value(); !own.empty()) {
        atlas.write(step);
        step.write(own, atlas.description());
    } else if (std::string file = root.attribute("file").value(); !file.empty()) {
        atlas.writePng(step);
        step.write(file, atlas.description());
    } else if (std::string document = root.attribute("document").value(); !document.empty()) {
        atlas.write(step);
        atlas.describe(step, document);
    } else {
        if (root.attribute("each").value() == std::string("effect")) return writeEffects(step, atlas);
        bool texture = root.attribute("each").value() == std::string("ktx") && step.png.empty();
        for (const Picture& picture : atlas.pictures) {
            Canvas canvas(picture.w * picture.frames, picture.h, kDensity);
            for (int frame = 0; frame < picture.frames; ++frame) {
                picture.draw(canvas, frame);
                cairo_translate(canvas, picture.w, 0);
            }
            std::string file = atlas.path + "/" + picture.name;
            if (texture)
                step.write(file + ".ktx", encodeTexture(canvas, 4, kDensity));
            else
                canvas.save(step.out(file + ".png"));
        }
    }
});
