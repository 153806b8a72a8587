/*
 * Places the glyphs of a styled text with Pango and draws single glyphs with cairo. layOut() works
 * in large Pango units and divides by its scale, so the results are in design pixels and don't
 * depend on the screen. It stores a face number from faceOf() in each glyph; drawGlyph() later
 * turns that number back into a font. Faces holds one Pango layout for all texts, so each call of
 * layOut() must set everything that a former call may have changed. The shared objects have no
 * lock: use them from one thread at a time.
 */
#include "platform/text/TextLayout.h"

#include "platform/base/Log.h"
#include "platform/io/Files.h"
#include "platform/text/Glyphs.h"

#include <cairo-ft.h>
#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>
#include <pango/pangofc-font.h>
#include <pango/pangofc-fontmap.h>

// Ascent and height of a line as fractions of the font size. They are small, since Chinese characters fill their
// square.
static constexpr double kAscent = 0.93, kLine = 1.15;

/// Bytes. In longer texts, lines also end inside words: to look for the end of a very long word in each line takes
/// seconds.
static constexpr size_t kKeepsWords = 1 << 13;

/// The size of the first letter in Pango's units, whatever it is in pixels: Pango needs a millisecond to measure the
/// font in a new size. Widths aren't rounded, since the font defines them in thousandths of its size.
static constexpr double kSize = 16000;

namespace
{

/// The only font of the game: from the package's folder "font", else from the system.
class Faces
{
public:
    // Made at the first use and never destroyed, so the layout stays valid until the program ends.
    static Faces& instance()
    {
        static auto* faces = new Faces;
        return *faces;
    }

    PangoLayout* layout() { return _layout; }
    const std::string& family() const { return _family; }

private:
    Faces()
    {
        auto packaged = Files::package() / "font";
        std::string folder = std::filesystem::is_directory(packaged) ? packaged.string() : "/usr/share/fonts";
        FcConfig* config = FcConfigCreate();
        // The folder is escaped because the setup is XML: a path with "&" would make it
        // unreadable.
        std::string setup = "<fontconfig><dir>" + escapeMarkup(folder) +
                            "</dir><cachedir>/var/cache/fontconfig</cachedir>"
                            "<cachedir prefix=\"xdg\">fontconfig</cachedir></fontconfig>";
        FcConfigParseAndLoadFromMemory(config, reinterpret_cast<const FcChar8*>(setup.c_str()), FcTrue);
        // Scans the folder. The list of fonts in the next line is filled only by this.
        FcConfigBuildFonts(config);
        _family = chineseFamily(FcConfigGetFonts(config, FcSetSystem));
        if (_family.empty()) logLine("No font in " + folder + ": texts stay invisible. Install fonts-noto-cjk.");

        // The FreeType kind is needed: faceOf() asks its fonts for Fontconfig patterns.
        PangoFontMap* map = pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT);
        pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(map), config);
        PangoContext* context = pango_font_map_create_context(map);
        cairo_font_options_t* options = cairo_font_options_create();
        // Hinting would fit widths to the pixels of one size. Since texts are measured in one size
        // and drawn in others, the widths must grow evenly with the size; drawGlyph() switches
        // hinting off for the same reason.
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        pango_cairo_context_set_font_options(context, options);
        cairo_font_options_destroy(options);
        pango_context_set_round_glyph_positions(context, FALSE);
        pango_context_set_language(context, pango_language_from_string("zh-cn"));
        // Together with the automatic direction switched off below, this keeps paragraphs running
        // from left to right, whatever letter they begin with.
        pango_context_set_base_dir(context, PANGO_DIRECTION_LTR);
        _layout = pango_layout_new(context);
        pango_layout_set_auto_dir(_layout, FALSE);
    }

    // Returns the family with the highest rank, or an empty string if there are no fonts. "X Sans
    // SC" gets 4 + 2 + 1 = 7, "X Sans Mono SC" 6, "X Serif SC" 5 and "X Sans" 3. So the ending
    // counts more than the other two together, and among equals the first one found wins.
    static std::string chineseFamily(FcFontSet* fonts)
    {
        std::string best;
        int bestRank = -1;
        for (int i = 0; fonts && i < fonts->nfont; ++i) {
            FcChar8* name = nullptr;
            if (FcPatternGetString(fonts->fonts[i], FC_FAMILY, 0, &name) != FcResultMatch) continue;
            std::string family = reinterpret_cast<char*>(name);
            bool chinese = family.ends_with(" SC"), plain = family.find("Mono") == family.npos;
            int rank = chinese * 4 + (family.find("Sans") != family.npos) * 2 + plain;
            if (rank > bestRank) best = family, bestRank = rank;
        }
        return best;
    }

    PangoLayout* _layout;
    std::string _family;
};

// The place in this table is the face number. Entries are only appended, since glyphs in layouts
// and in the glyph cache keep these numbers.
std::vector<cairo_font_face_t*>& faceTable()
{
    static auto* table = new std::vector<cairo_font_face_t*>;
    return *table;
}

/// `scale`: Pango's units per pixel, here and below.
PangoAttrList* attributes(const StyledText& text, double scale)
{
    PangoAttrList* list = pango_attr_list_new();
    for (size_t i = 0; i < text.changes.size(); ++i) {
        const TextStyle& style = text.changes[i].style;
        PangoFontDescription* font = pango_font_description_new();
        pango_font_description_set_family(font, Faces::instance().family().c_str());
        // With a first size of 20, the scale is 800: a style of 20 becomes 16000 units and one of
        // 30 becomes 24000.
        pango_font_description_set_absolute_size(font, std::round(style.size * scale));
        pango_font_description_set_weight(font, style.bold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
        PangoAttribute* attribute = pango_attr_font_desc_new(font);
        pango_font_description_free(font);
        attribute->start_index = text.changes[i].byte;
        // Each style ends where the next begins; the last one reaches to the end of the text.
        attribute->end_index = i + 1 < text.changes.size() ? text.changes[i + 1].byte : G_MAXUINT;
        pango_attr_list_insert(list, attribute);
    }
    return list;
}

void setTabs(PangoLayout* layout, const std::vector<double>& stops, double scale)
{
    // Null brings back Pango's own tab stops. Without it, a text without stops would get those of
    // the text before it.
    PangoTabArray* tabs = stops.empty() ? nullptr : pango_tab_array_new(int(stops.size()), FALSE);
    for (size_t i = 0; i < stops.size(); ++i)
        pango_tab_array_set_tab(tabs, int(i), PANGO_TAB_LEFT, int(stops[i] * scale));
    pango_layout_set_tabs(layout, tabs);
    if (tabs) pango_tab_array_free(tabs);
}

} // namespace

short faceOf(PangoFont* font)
{
    static auto* known = new std::vector<std::pair<std::string, short>>;
    FcPattern* pattern = pango_fc_font_get_pattern(PANGO_FC_FONT(font));
    FcChar8* file = nullptr;
    int index = 0;
    FcPatternGetString(pattern, FC_FILE, 0, &file);
    FcPatternGetInteger(pattern, FC_INDEX, 0, &index);
    // One file can contain several fonts, so its path alone doesn't identify one. The size isn't
    // in the key: all sizes of a font share a number.
    std::string key = std::to_string(index) + (file ? reinterpret_cast<char*>(file) : "");
    for (const auto& [name, face] : *known)
        if (name == key) return face;

    FcPattern* bare = FcPatternCreate(); // without the size and settings of this one
    FcPatternAddString(bare, FC_FILE, file);
    FcPatternAddInteger(bare, FC_INDEX, index);
    faceTable().push_back(cairo_ft_font_face_create_for_pattern(bare));
    FcPatternDestroy(bare);
    known->emplace_back(key, short(faceTable().size() - 1));
    return known->back().second;
}

GlyphShape drawGlyph(short face, unsigned index, double size, double shift, double outline)
{
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    cairo_matrix_t scale, identity;
    // The font is one unit high, so this matrix makes it `size` pixels high.
    cairo_matrix_init_scale(&scale, size, size);
    cairo_matrix_init_identity(&identity);
    cairo_scaled_font_t* font = cairo_scaled_font_create(faceTable()[face], &scale, &identity, options);
    cairo_font_options_destroy(options);

    cairo_glyph_t glyph{index, 0, 0};
    cairo_text_extents_t extents;
    cairo_scaled_font_glyph_extents(font, &glyph, 1, &extents);
    GlyphShape shape;
    // A blank, such as a space, keeps width 0 and no coverage; glyphPicture() recognises it by
    // that.
    if (extents.width > 0 && extents.height > 0) {
        // The outline reaches this far beyond the shape, and one more pixel leaves room for soft
        // edges. Take a bearing of 1.2, a width of 8.5, a shift of 0.5 and an outline of 2: left
        // is floor(-1.3) = -2, the right edge is ceil(13.2) = 14, so the picture is 16 wide.
        double margin = outline + 1;
        shape.left = int(std::floor(extents.x_bearing + shift - margin));
        shape.top = int(std::floor(extents.y_bearing - margin));
        shape.width = int(std::ceil(extents.x_bearing + extents.width + shift + margin)) - shape.left;
        shape.height = int(std::ceil(extents.y_bearing + extents.height + margin)) - shape.top;
        cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, shape.width, shape.height);
        cairo_t* cairo = cairo_create(surface);
        cairo_set_scaled_font(cairo, font);
        // Moves the pen so that the picture's corner is at 0, 0. In the example above, the pen is
        // at 2.5.
        glyph.x = shift - shape.left;
        glyph.y = -shape.top;
        if (outline > 0) {
            cairo_glyph_path(cairo, &glyph, 1);
            // A stroke lies half on each side of the path, so it must be twice as wide as the
            // outline. The path is preserved for the fill, which closes the inside of thick
            // letters.
            cairo_set_line_width(cairo, 2 * outline);
            cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
            cairo_stroke_preserve(cairo);
            cairo_fill(cairo);
        } else {
            cairo_show_glyphs(cairo, &glyph, 1);
        }
        cairo_destroy(cairo);
        // Cairo may still hold back drawing; the pixels may be read only after this.
        cairo_surface_flush(surface);
        const uint8_t* pixels = cairo_image_surface_get_data(surface);
        int stride = cairo_image_surface_get_stride(surface);
        // Rows in the surface can be longer than the picture. Copying them one by one leaves
        // exactly width * height bytes.
        for (int y = 0; y < shape.height; ++y)
            shape.coverage.insert(shape.coverage.end(), pixels + y * stride, pixels + y * stride + shape.width);
        cairo_surface_destroy(surface);
    }
    cairo_scaled_font_destroy(font);
    return shape;
}

// Makes one rectangle for neighbouring glyphs of the same style, and begins a new one on each
// line. line.x must be final before the call.
static void underline(TextLayout& text, const TextLayout::Line& line)
{
    for (int i = line.firstGlyph; i < line.endGlyph; ++i) {
        const auto& glyph = text.glyphs[i];
        const TextStyle& style = text.styles[glyph.style];
        if (!style.underline) continue;
        // Up to size 18 the line is 1 thick; at size 36 it is 2 thick and begins 3.6 below the
        // baseline.
        Rect place{line.x + glyph.x, line.baseline + style.size * 0.1, glyph.advance, std::max(1.0, style.size / 18)};
        bool goesOn = i > line.firstGlyph && !text.underlines.empty() && text.glyphs[i - 1].style == glyph.style;
        if (goesOn)
            text.underlines.back().place.width += glyph.advance;
        else
            text.underlines.push_back({place, glyph.style});
    }
}

/// The glyph to draw; 0 = nothing. Characters that the font lacks, such as emoji, are shown as boxes.
static unsigned visibleGlyph(const PangoGlyphInfo& info, PangoFont* font)
{
    constexpr hb_codepoint_t kBox = 0x25A1;
    if (info.glyph == PANGO_GLYPH_EMPTY) return 0;
    if (!(info.glyph & PANGO_GLYPH_UNKNOWN_FLAG)) return info.glyph;
    hb_codepoint_t box = 0;
    // A missing character without width stays invisible, and so does one whose font has no box
    // either.
    if (info.geometry.width > 0) hb_font_get_nominal_glyph(pango_font_get_hb_font(font), kBox, &box);
    return box;
}

TextLayout layOut(const StyledText& text, const LayoutOptions& options)
{
    PangoLayout* pango = Faces::instance().layout();
    bool wrap = options.wrap && options.fixedWidth > 0;
    // The limit of 1 keeps the scale at 16000 or less, even for a tiny first size.
    double scale = kSize / std::max(text.changes[0].style.size, 1.0);
    PangoAttrList* styles = attributes(text, scale);
    pango_layout_set_attributes(pango, styles);
    pango_attr_list_unref(styles);
    // Rounded up, so that a line that just fits isn't broken. -1 switches wrapping off, also after
    // a text that had a width.
    pango_layout_set_width(pango, wrap ? int(std::ceil(options.fixedWidth * scale)) : -1);
    pango_layout_set_wrap(pango, text.text.size() > kKeepsWords ? PANGO_WRAP_CHAR : PANGO_WRAP_WORD_CHAR);
    setTabs(pango, options.tabStops, scale);
    pango_layout_set_text(pango, text.text.data(), int(text.text.size()));

    TextLayout out;
    for (const auto& change : text.changes) out.styles.push_back(change.style);
    // Returns the last change at or before the byte. It starts from the former result, which is
    // quick because neighbouring glyphs are mostly close in the text; it also steps back, since
    // bytes descend in right-to-left runs.
    auto styleIndex = [&, style = size_t(0)](int byte) mutable {
        while (style > 0 && text.changes[style].byte > byte) --style;
        while (style + 1 < text.changes.size() && text.changes[style + 1].byte <= byte) ++style;
        return int(style);
    };
    for (GSList* entry = pango_layout_get_lines_readonly(pango); entry; entry = entry->next) {
        auto* source = static_cast<PangoLayoutLine*>(entry->data);
        TextLayout::Line line{.firstGlyph = int(out.glyphs.size()),
                              .firstByte = source->start_index,
                              .endByte = source->start_index + source->length};
        double size = 0;
        for (GSList* item = source->runs; item; item = item->next) {
            auto* run = static_cast<PangoLayoutRun*>(item->data);
            short face = faceOf(run->item->analysis.font);
            for (int i = 0; i < run->glyphs->num_glyphs; ++i) {
                const PangoGlyphInfo& info = run->glyphs->glyphs[i];
                // Pango counts clusters from the start of the run, but the layout needs places in
                // the whole text.
                int byte = run->item->offset + run->glyphs->log_clusters[i];
                double advance = info.geometry.width / scale;
                int style = styleIndex(byte);
                size = std::max(size, out.styles[style].size);
                // The offset moves only this glyph, such as an accent; the next one follows from
                // the advance alone.
                out.glyphs.push_back({visibleGlyph(info, run->item->analysis.font), byte, face, style,
                                      line.width + info.geometry.x_offset / scale, advance});
                line.width += advance;
            }
        }
        line.endGlyph = int(out.glyphs.size());
        // A line without glyphs takes its height from the style at its start, so blank lines keep
        // their space.
        if (size == 0) size = out.styles[styleIndex(line.firstByte)].size;
        if (!out.lines.empty()) out.height += options.leading;
        line.top = out.height;
        // The largest style on the line decides. At size 20, the baseline is 18.6 below the top
        // and the line is 23 high.
        line.baseline = out.height + size * kAscent;
        line.height = size * kLine;
        out.height += line.height;
        out.width = std::max(out.width, line.width);
        out.lines.push_back(line);
    }
    double share = options.align == Align::Center ? 0.5 : options.align == Align::Right ? 1 : 0;
    // A second pass, since without a fixed width the lines are aligned to the widest one, known
    // only now. In a fixed width of 200, a line of 80 begins at 60 if centred and at 120 if
    // right-aligned; one of 240 begins at -20 if centred.
    for (auto& line : out.lines) {
        line.x = share * ((options.fixedWidth > 0 ? options.fixedWidth : out.width) - line.width);
        underline(out, line);
    }
    return out;
}

// A byte where a wrapped line begins belongs to that line, not to the end of the one before.
// Behind the last glyph, the caret is at the line's width. There must be at least one line.
Rect TextLayout::caret(int byte) const
{
    const Line* line = &lines.front();
    for (const Line& next : lines)
        if (next.firstByte <= byte) line = &next;
    double x = line->width;
    for (int i = line->firstGlyph; i < line->endGlyph; ++i) {
        if (glyphs[i].byte < byte) continue;
        x = glyphs[i].x;
        break;
    }
    return {line->x + x, line->top, 0, line->height};
}

// Points above the first line or below the last count as in that line. With glyphs of advance 10
// at 0 and 10, x = 4 gives the byte of the first and x = 6 that of the second.
int TextLayout::byteAt(Point point) const
{
    const Line* line = &lines.front();
    for (const Line& next : lines)
        if (next.top <= point.y) line = &next;
    for (int i = line->firstGlyph; i < line->endGlyph; ++i)
        if (point.x < line->x + glyphs[i].x + glyphs[i].advance / 2) return glyphs[i].byte;
    return line->endByte;
}
