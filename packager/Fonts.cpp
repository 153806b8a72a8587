/*
 * Cuts an installed Chinese font down to a chosen set of characters and writes a regular and a
 * bold file into the package. For each weight, packFonts gets the whole face from systemFace,
 * collects the wanted code points in a HarfBuzz subset input and stores the bytes of the face that
 * comes out. The bold file holds fewer Chinese characters, chosen by isCommon. A missing font or a
 * failed cut throws.
 */
#include "Package.h"
#include "Step.h"

#include <fontconfig/fontconfig.h>
#include <glib.h>
#include <hb-subset.h>

// The file and face of the Chinese font with this weight.
static hb_face_t* systemFace(int weight)
{
    FcPattern* pattern = FcPatternCreate();
    FcPatternAddString(pattern, FC_FAMILY, reinterpret_cast<const FcChar8*>("Noto Sans CJK SC"));
    FcPatternAddInteger(pattern, FC_WEIGHT, weight);
    FcConfigSubstitute(nullptr, pattern, FcMatchPattern);
    FcDefaultSubstitute(pattern);
    FcResult result;
    FcPattern* match = FcFontMatch(nullptr, pattern, &result);
    FcChar8 *file = nullptr, *family = nullptr;
    int index = 0;
    if (match) {
        FcPatternGetString(match, FC_FAMILY, 0, &family);
        FcPatternGetString(match, FC_FILE, 0, &file);
        FcPatternGetInteger(match, FC_INDEX, 0, &index);
    }
    // FcFontMatch gives the nearest font it knows, even one of another family, so the family's
    // name is checked before the file is used.
    if (!file || std::string(reinterpret_cast<char*>(family)).find("CJK") == std::string::npos)
        throw std::runtime_error("no Chinese font; install fonts-noto-cjk");
    // The file's name lives inside the match, so the blob is made before the patterns are
    // destroyed.
    hb_blob_t* blob = hb_blob_create_from_file(reinterpret_cast<char*>(file));
    // The index picks one face out of a collection file. The face keeps its own reference to the
    // blob, so ours can be dropped at once.
    hb_face_t* face = hb_face_create(blob, unsigned(index));
    hb_blob_destroy(blob);
    FcPatternDestroy(match);
    FcPatternDestroy(pattern);
    return face;
}

// Whether a character is common. Rare ones, which occur in names, are only in the regular font.
static bool isCommon(unsigned character)
{
    gunichar text = character;
    gsize length = 0;
    // g_convert returns null for a character without a GB2312 code, and that is the test: 中
    // (0x4E2D) has a code, 喆 (0x5586) has none.
    char* coded =
        g_convert(reinterpret_cast<const char*>(&text), sizeof text, "GB2312", "UCS-4LE", nullptr, &length, nullptr);
    g_free(coded);
    return coded;
}

void packFonts(const std::filesystem::path& package)
{
    // Latin, punctuation and signs, arrows, shapes, full-width forms. Chinese characters follow below.
    constexpr std::pair<unsigned, unsigned> kShown[] = {{0x20, 0x17F},    {0x2010, 0x2044}, {0x20A0, 0x20BF},
                                                        {0x2100, 0x22FF}, {0x2460, 0x24FF}, {0x2500, 0x27BF},
                                                        {0x3000, 0x303F}, {0xFF00, 0xFFEF}};
    for (auto [name, weight] : {std::pair("regular", FC_WEIGHT_REGULAR), std::pair("bold", FC_WEIGHT_BOLD)}) {
        hb_face_t* whole = systemFace(weight);
        hb_subset_input_t* input = hb_subset_input_create_or_fail();
        // The set belongs to the input and goes away with it, so it has no destroy call of its
        // own.
        hb_set_t* shown = hb_subset_input_unicode_set(input);
        for (auto [from, to] : kShown) hb_set_add_range(shown, from, to);
        for (unsigned character = 0x4E00; character <= 0x9FFF; ++character)
            if (weight == FC_WEIGHT_REGULAR || isCommon(character)) hb_set_add(shown, character);
        hb_face_t* face = hb_subset_or_fail(whole, input);
        if (!face) throw std::runtime_error("cannot cut the font");
        hb_blob_t* blob = hb_face_reference_blob(face);
        unsigned size;
        const char* bytes = hb_blob_get_data(blob, &size);
        writeFile(package / "font" / (std::string(name) + ".otf"), std::string(bytes, size));
        hb_blob_destroy(blob);
        hb_face_destroy(face);
        hb_subset_input_destroy(input);
        hb_face_destroy(whole);
    }
    // The licence of the font demands that its text comes along.
    std::filesystem::path licence = "/usr/share/doc/fonts-noto-cjk/copyright";
    auto replace = std::filesystem::copy_options::overwrite_existing;
    if (exists(licence)) copy_file(licence, package / "font" / "LICENSE", replace);
}
