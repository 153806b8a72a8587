#include "Look.h"

#include <sstream>

// package/art/movies: animations of the native layer, written to "movie/<name>".
//   <movie w="854" h="480" fps="24" frames="240">          loop="1": repeats
//     <pictures><scenery name="dawn" .../></pictures>      as in atlases; frames="8" makes a strip
//     <show picture="dawn">                                or strip="8" pace="2", or text="…" size="26"
//       <key at="1" x="427" y="240" alpha="0"/>            the middle of the picture; missing values don't change
//       <key at="24" alpha="1" soft="1"/>                  it moves between the keys, with soft="1" smoothly
//     </show>
//     <stop at="100"/>                                     waits for a tap
//   </movie>
static Packing movies("movies", [](Step& step) {
    pugi::xml_document source;
    look::begin(step, source);
    pugi::xml_node root = source.document_element(), pictures = root.child("pictures");
    Atlas atlas("movie/" + step.name);
    for (const pugi::xml_node& node : pictures.children()) look::addPictures(atlas, node);
    for (const pugi::xml_node& show : root.children("show")) {
        std::string picture = show.attribute("picture").value();
        if (!picture.empty() && !atlas.find(picture)) throw std::runtime_error("no picture " + picture);
    }
    atlas.writePng(step);
    if (!step.png.empty()) return;

    std::string sheet = step.out(atlas.path + ".png"), png = readFile(sheet);
    std::filesystem::remove(sheet);
    root.remove_child(pictures);
    root.append_buffer(atlas.description().data(), atlas.description().size());
    std::ostringstream text;
    root.print(text, "", pugi::format_raw);
    step.write(atlas.path, text.str() + png);
});
