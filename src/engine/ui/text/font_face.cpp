/*
 * Opens font files and rasterizes single glyphs, with HarfBuzz for lookup and metrics and FreeType
 * for drawing. Faces are cached by file and index, and the first glyph drawn adds a Drawer that
 * reads the same bytes as the shaper. The shaper keeps those bytes alive, so the Drawer has to go
 * before it, and the FreeType library has to outlive the faces.
 */
#include "engine/ui/text/font_face.h"

#include "base/format.h"
#include "base/log.h"
#include "engine/core/assets/package.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>
#include <map>

#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace {

constexpr const char* SystemFonts = "/usr/share/fonts/";

FT_Library Library()
{
    static const std::unique_ptr<FT_LibraryRec_, decltype(&FT_Done_FreeType)> library(
        [] {
            FT_Library made = nullptr;
            FT_Init_FreeType(&made);
            return made;
        }(),
        FT_Done_FreeType);
    return library.get();
}

// Looks among the system's fonts first, then in the content; null when neither has the file.
// HarfBuzz reports a failed open as an empty blob, hence the test of the length. The caller owns
// the reference.
hb_blob_t* OpenFile(const std::string& file)
{
    hb_blob_t* blob = hb_blob_create_from_file((SystemFonts + file).c_str());
    if (hb_blob_get_length(blob) > 0)
        return blob;
    hb_blob_destroy(blob);
    auto bytes = Content::Read("fonts/" + file);
    if (!bytes)
        return nullptr;
    // The blob points into this string without copying it, so the string stays on the heap until
    // the last reference runs the deleter.
    auto* kept = new std::string(std::move(*bytes));
    return hb_blob_create(kept->data(), static_cast<unsigned>(kept->size()), HB_MEMORY_MODE_READONLY, kept,
                          [](void* data) { delete static_cast<std::string*>(data); });
}

// FreeType's 26.6 fixed point: 12.5 becomes 800.
FT_F26Dot6 Fixed(float value) { return std::lround(value * 64); }

} // namespace

struct FontFace::Drawer
{
    FT_Face Face = nullptr;
    FT_Stroker Stroker = nullptr;

    Drawer(hb_font_t* shaper, int index)
    {
        hb_blob_t* blob = hb_face_reference_blob(hb_font_get_face(shaper));
        unsigned length = 0;
        const char* bytes = hb_blob_get_data(blob, &length);
        if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(bytes), length, index, &Face) != 0)
            Face = nullptr;
        FT_Stroker_New(Library(), &Stroker);
        hb_blob_destroy(blob); // The shaper keeps the bytes.
    }
    ~Drawer()
    {
        FT_Stroker_Done(Stroker);
        FT_Done_Face(Face);
    }
    Drawer(const Drawer&) = delete;
    Drawer& operator=(const Drawer&) = delete;
};

const FontFace* FontFace::Open(const std::string& file, int index)
{
    Library(); // Initialized before the faces, it outlives them.
    static std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>> faces;
    const auto known = faces.find({file, index});
    if (known != faces.end())
        return known->second.get();

    // The entry is made before the file is opened, so a missing file stays null and is reported
    // only once.
    std::unique_ptr<FontFace>& face = faces[{file, index}];
    hb_blob_t* blob = OpenFile(file);
    if (!blob) {
        Log::Warning(Format("There is no font file {0}", file));
        return nullptr;
    }
    hb_face_t* parsed = hb_face_create(blob, static_cast<unsigned>(index));
    face.reset(new FontFace);
    face->m_Index = index;
    // The font holds the face and the face holds the blob, so both local references can be
    // released below. The font's scale defaults to the units per em, so dividing by them gives
    // ems: 1900 of 2000 is 0.95.
    face->m_Shaper = hb_font_create(parsed);
    face->m_UnitsPerEm = static_cast<float>(hb_face_get_upem(parsed));
    hb_font_extents_t extents{};
    hb_font_get_h_extents(face->m_Shaper, &extents);
    face->m_Ascent = static_cast<float>(extents.ascender) / face->m_UnitsPerEm;
    // HarfBuzz gives the descender as a negative number.
    face->m_Descent = static_cast<float>(-extents.descender) / face->m_UnitsPerEm;
    hb_position_t capHeight = 0;
    const bool hasCapHeight = hb_ot_metrics_get_position(face->m_Shaper, HB_OT_METRICS_TAG_CAP_HEIGHT, &capHeight);
    face->m_CapHeight = hasCapHeight ? static_cast<float>(capHeight) / face->m_UnitsPerEm : 0.7f;
    hb_face_destroy(parsed);
    hb_blob_destroy(blob);
    return face.get();
}

FontFace::~FontFace()
{
    m_Drawer.reset();
    hb_font_destroy(m_Shaper);
}

bool FontFace::Has(char32_t character) const
{
    // Glyph 0 stands for a missing character.
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(m_Shaper, character, &glyph) && glyph != 0;
}

FontFace::Image FontFace::Draw(std::uint32_t glyph, float pixels, float shift, float outline) const
{
    if (!m_Drawer)
        m_Drawer = std::make_unique<Drawer>(m_Shaper, m_Index);
    // At 72 dpi a point is a pixel, so the size can be passed as it is. When a step fails the
    // image is empty, and the atlas reserves no room for it.
    const FT_Face face = m_Drawer->Face;
    // Light hinting moves outlines only up and down, onto the rows of pixels: crisp, with true widths.
    if (!face || FT_Set_Char_Size(face, 0, Fixed(pixels), 72, 72) != 0 ||
        FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0)
        return {};

    FT_Glyph drawn = nullptr;
    if (FT_Get_Glyph(face->glyph, &drawn) != 0)
        return {};
    // Replaces the glyph by the outer border of its stroke. Filled, that is the letter itself,
    // grown by the outline on all sides.
    if (outline > 0) {
        FT_Stroker_Set(m_Drawer->Stroker, Fixed(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&drawn, m_Drawer->Stroker, false, true);
    }
    FT_Vector origin{Fixed(shift), 0};
    Image image;
    // On success the bitmap replaces the outline, which is freed; on failure the outline stays.
    // FT_Done_Glyph() below frees whichever is left.
    if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, &origin, true) == 0) {
        const auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(drawn);
        image.Left = bitmap->left;
        image.Top = bitmap->top;
        image.Width = static_cast<int>(bitmap->bitmap.width);
        image.Height = static_cast<int>(bitmap->bitmap.rows);
        // Rows are copied one by one because the bitmap's pitch may differ from its width;
        // Coverage has no padding.
        for (int row = 0; row < image.Height; ++row) {
            const std::uint8_t* line = bitmap->bitmap.buffer + row * bitmap->bitmap.pitch;
            image.Coverage.insert(image.Coverage.end(), line, line + image.Width);
        }
    }
    FT_Done_Glyph(drawn);
    return image;
}
