/*
 * Turns a window's source into the final layout XML, its texture atlas and the database rows for
 * its pictures. packLayout first adds the listed pictures, then the walkers' frames, then the
 * controls with their inline drawings. While controls are added, Layout only notes which picture
 * each rectangle needs; finish packs the atlas and fills in the numbers. After that the atlases
 * are written, followed by either a preview image or the XML and the rows.
 */
#include "figure/FigureSheet.h"
#include "kit/ControlTypes.h"
#include "Look.h"

#include <algorithm>
#include <map>
#include <sstream>

// Window layouts. The source is the final layout, but with pictures instead of rectangles: a picture element inside a
// control, or `pic` and `pic2` with names from the list <pictures>. That list also has the pictures that the window's
// code uses.
namespace
{

// Attributes copied unchanged, in this order, whatever their order in the source. Those in kSource
// are used up here instead: the type becomes a number, and the pictures become rectangles. A name
// in neither list is an error in addControls, so a new attribute must be entered here first.
const char* const kKept[] = {
    "name",     "mapx",     "mapy",  "width",        "height",    "ishide",   "color",
    "fontsize", "isbold",   "align", "leading",      "maxchars",  "restrict", "displayaspassword",
    "texture",  "pt1",      "pt2",   "ishorizontal", "eventtype", "fun",      "arg",
    "isdata",   "bindname", "edge"};
const char* const kSource[] = {"type", "pic", "pic2"};

// Joins the controls of the result with pictures of the atlas, by name. It keeps pugi handles, not
// copies, so the result document must outlive it.
class Layout
{
public:
    explicit Layout(const std::string& name) : atlas("image/ui/" + lower(name)) {}

    // Calls itself for nested controls, so the result has the same tree as the source. Only "info"
    // children count as controls; another element inside a control is its drawing, which
    // addRectangles handles.
    void addControls(const pugi::xml_node& from, pugi::xml_node to)
    {
        for (const pugi::xml_node& control : from.children("info")) {
            pugi::xml_node final = to.append_child("info");
            final.append_attribute("type") = int(controlType(control.attribute("type").value()));
            for (const char* attribute : kKept)
                if (auto given = control.attribute(attribute)) final.append_attribute(attribute) = given.value();
            for (const pugi::xml_attribute& given : control.attributes()) {
                auto is = [&](const char* known) { return std::string_view(known) == given.name(); };
                if (std::none_of(std::begin(kKept), std::end(kKept), is) &&
                    std::none_of(std::begin(kSource), std::end(kSource), is))
                    throw std::runtime_error(fmt::format("control \"{}\" has an unknown attribute {}",
                                                         control.attribute("name").value(), given.name()));
            }
            addRectangles(control, final);
            addControls(control, final);
        }
    }

    // Rectangles are known only after packing, so they are written last.
    void finish()
    {
        atlas.pack();
        for (const Use& use : _uses) {
            const Picture* picture = atlas.find(use.picture);
            if (!picture) throw std::runtime_error("no picture " + use.picture);
            // The width covers the whole strip: a picture 40 wide with 3 frames gives w1="120".
            // For the second rectangle the names end in 2, as in x2.
            const std::pair<const char*, int> values[] = {
                {"x", picture->x}, {"y", picture->y}, {"w", picture->w * picture->frames}, {"h", picture->h}};
            pugi::xml_node control = use.control;
            for (auto [letter, value] : values)
                control.append_attribute((letter + std::to_string(use.rectangle)).c_str()) = value;
        }
    }

    // Draws the window as it looks when it opens, for checking.
    void preview(cairo_t* cr, const pugi::xml_node& parent) const
    {
        for (const pugi::xml_node& control : parent.children("info")) {
            if (control.attribute("ishide").as_bool()) continue;
            cairo_save(cr);
            cairo_translate(cr, control.attribute("mapx").as_double(), control.attribute("mapy").as_double());
            // Rectangle 2 is the pressed or switched look, so only rectangle 1 is drawn.
            for (const Use& use : _uses)
                if (use.control == control && use.rectangle == 1) atlas.find(use.picture)->draw(cr, 0);
            if (const Picture* strip = atlas.find(control.attribute("texture").value())) strip->draw(cr, 0);
            if (ControlType type = ControlType(control.attribute("type").as_int());
                type == ControlType::Label || type == ControlType::Text) {
                TextLook look;
                look.size = control.attribute("fontsize").as_double(20);
                look.colour = look.low = Colour(control.attribute("color").as_uint(0xFFFFFF));
                look.bold = control.attribute("isbold").as_bool();
                // The control's name serves as sample text. The alignment becomes a fraction of
                // the free width: 0.5 for center, 1 for right, and 0 for anything else, also when
                // it is missing.
                std::string align = control.attribute("align").value(), name = control.attribute("name").value();
                look.align = align == "center" ? 0.5 : align == "right" ? 1 : 0;
                drawText(cr, name, 0, 0, control.attribute("width").as_double(200), look.size * 1.3, look);
            }
            preview(cr, control);
            cairo_restore(cr);
        }
    }

    Atlas atlas;
    std::vector<std::string> strips; // named by animations

    static std::string lower(std::string text)
    {
        std::transform(text.begin(), text.end(), text.begin(), ::tolower);
        return text;
    }

private:
    // A rectangle that finish has to write: the control in the result, the digit that ends the
    // attribute names, and the picture's name in the atlas.
    struct Use {
        pugi::xml_node control;
        int rectangle;
        std::string picture;
    };

    // Animations get the name of a strip, controls without pictures a size of 1 by 1, and the
    // others one rectangle, or two if they have a second state.
    void addRectangles(const pugi::xml_node& control, pugi::xml_node final)
    {
        ControlType type = controlType(control.attribute("type").value());
        bool pictured = type == ControlType::Button || type == ControlType::Image || type == ControlType::Toggle ||
                        type == ControlType::Bar,
             two = type == ControlType::Button || type == ControlType::Toggle;
        // The first element that isn't a nested control; text and comments are passed over.
        pugi::xml_node drawn = control.find_child([](const pugi::xml_node& child) {
            return child.type() == pugi::node_element && std::string_view(child.name()) != "info";
        });
        if (type == ControlType::Animation) {
            if (drawn) final.append_attribute("texture") = drawing(drawn, look::Up).c_str();
            // The name comes from the drawing just added or from the copied texture attribute.
            // writePictures makes a row for each of these strips and throws if the atlas lacks
            // one.
            return strips.push_back(final.attribute("texture").value());
        }
        if (!pictured) {
            if (drawn || control.attribute("pic"))
                throw std::runtime_error(fmt::format("control \"{}\" of type {} has no picture",
                                                     control.attribute("name").value(),
                                                     control.attribute("type").value()));
            final.append_attribute("w1") = 1, final.append_attribute("h1") = 1;
            return;
        }
        // Without pic2 both states share the first picture. An inline drawing takes precedence
        // over both attributes.
        std::string first = control.attribute("pic").value(),
                    second = control.attribute("pic2").as_string(first.c_str());
        if (drawn) {
            first = drawing(drawn, look::Up);
            second = two ? drawing(drawn, look::Pressed) : "";
        }
        if (first.empty())
            throw std::runtime_error(fmt::format("control \"{}\" needs a picture", control.attribute("name").value()));
        _uses.push_back({final, 1, first});
        if (two) _uses.push_back({final, 2, second});
        if (type == ControlType::Bar && !control.attribute("pt1")) {
            // The marks lie a third from either end, and the subtraction keeps both ends equal
            // when the width doesn't divide by three: 100 gives 33 and 67. A bar without a drawing
            // counts as 120 wide.
            int width = drawn.attribute("w").as_int(120);
            final.append_attribute("pt1") = width / 3, final.append_attribute("pt2") = width - width / 3;
            if (!control.attribute("ishorizontal")) final.append_attribute("ishorizontal") = 1;
        }
    }

    // Returns the name of the drawing's picture. Equal drawings are stored once.
    std::string drawing(const pugi::xml_node& node, look::State state)
    {
        // The key is the element's raw XML plus the state, so a button's drawing takes two
        // entries, for example "_1" and "_2". These names have none of the signs that make
        // addPictures expand a name, so each call adds one picture.
        std::ostringstream key;
        node.print(key, "", pugi::format_raw);
        key << int(state);
        auto [known, fresh] = _drawings.try_emplace(key.str(), fmt::format("_{}", _drawings.size() + 1));
        if (fresh) look::addPictures(atlas, node, known->second, state);
        return known->second;
    }

    std::vector<Use> _uses;
    std::map<std::string, std::string> _drawings;
};

void saveScreen(const Layout& layout, const pugi::xml_node& root, const std::string& file)
{
    Canvas screen(854, 480);
    setLinear(screen, 0, 0, 0, 480, {{0, 0x6C93B8}, {0.6, 0xA9B78C}, {1, 0x5E6A48}});
    cairo_paint(screen);
    layout.preview(screen, root);
    screen.save(file);
}

// Rows for the pictures that the window's code loads by name: the strips, the first `listed` of the window's atlas, and
// all of the further atlases.
void writePictures(Step& step, const Layout& layout, size_t listed, const std::deque<Atlas>& further)
{
    // This row must come first, because the statements below look up its Id by name and would
    // insert nothing without it.
    step.row("INSERT INTO background (Name) VALUES ({})", sqlText(step.name));
    auto row = [&](const Picture& p) {
        step.row("INSERT INTO background_res SELECT Id, {}, {}, {}, {}, {}, {} FROM background WHERE Name = {}",
                 sqlText(p.name), p.x, p.y, p.w * p.frames, p.h, p.frames, sqlText(step.name));
    };
    // The pictures from index `listed` on belong to walkers and controls. They get no row here
    // unless an animation names them.
    for (size_t i = 0; i < layout.atlas.pictures.size(); ++i)
        if (const Picture& p = layout.atlas.pictures[i];
            i < listed || std::count(layout.strips.begin(), layout.strips.end(), p.name))
            row(p);
    for (const Atlas& atlas : further) std::for_each(atlas.pictures.begin(), atlas.pictures.end(), row);
    for (const std::string& strip : layout.strips)
        if (!layout.atlas.find(strip)) throw std::runtime_error("no strip " + strip);
}

void packLayout(Step& step)
{
    pugi::xml_document source, result;
    look::begin(step, source);
    Layout layout(step.name);
    pugi::xml_node root = result.append_child("container");
    root.append_attribute("url") = (layout.atlas.path + ".ktx").c_str();
    root.append_attribute("win") = step.name.c_str();
    // A deque builds each atlas in place and doesn't move the earlier ones when it grows.
    std::deque<Atlas> further; // atlases that the window's code loads by itself
    for (const pugi::xml_node& list : source.document_element().children("pictures")) {
        std::string name = list.attribute("atlas").value();
        Atlas& atlas = name.empty() ? layout.atlas : further.emplace_back("image/ui/" + name);
        for (const pugi::xml_node& picture : list.children())
            if (picture.type() == pugi::node_element && std::string_view(picture.name()) != "walker")
                look::addPictures(atlas, picture);
    }
    // <walker figure="w1500"/>: actors whose frames are in this atlas.
    std::vector<figure::Figure> figures;
    for (const pugi::xml_node& walker : source.document_element().child("pictures").children("walker"))
        figures.push_back(readFigure(step, walker.attribute("figure").value()));
    FigureSheet walkers(std::move(figures));
    // Counted before walkers and controls add theirs, since writePictures takes the pictures below
    // this index as the listed ones.
    size_t listed = layout.atlas.pictures.size();
    walkers.addActions(layout.atlas);
    layout.addControls(source.document_element(), root);
    // A window made only of labels, say, would leave the atlas empty, so it gets a blank picture
    // of 4 by 4.
    if (layout.atlas.pictures.empty()) layout.atlas.add("_empty", 4, 4, [](cairo_t*) {});
    layout.finish();
    layout.atlas.write(step);
    for (Atlas& atlas : further) atlas.write(step);

    // With a folder for previews set, the work ends here, without the XML and the rows.
    if (!step.png.empty()) return saveScreen(layout, root, step.png / (step.name + ".png"));

    std::ostringstream text;
    result.save(text, " ", pugi::format_indent | pugi::format_write_bom, pugi::encoding_utf8);
    step.write("xml/ui/" + step.name + ".xml", text.str());

    walkers.writeRows(step, layout.atlas, Atlas(""), Atlas(""));
    writePictures(step, layout, listed, further);
}

Packing layouts("layouts", packLayout);

} // namespace
