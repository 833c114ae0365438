// One face of a font file: which characters it has, their outlines, and its metrics.
#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct hb_font_t;

class FontFace
{
public:
    // The file is under fonts/ in the content or, by the same path, among the fonts of the system. It is memory-mapped:
    // only the parts that a text needs come into memory. Faces are shared and stay open; null when there is no such
    // file.
    static const FontFace* Open(const std::string& file, int index);

    ~FontFace();
    FontFace(const FontFace&) = delete;
    FontFace& operator=(const FontFace&) = delete;

    bool Has(char32_t character) const;

    // In ems.
    float Ascent() const { return m_Ascent; }
    float Descent() const { return m_Descent; }
    float CapHeight() const { return m_CapHeight; }

    // For shaping; its positions are in UnitsPerEm().
    hb_font_t* Shaper() const { return m_Shaper; }
    float UnitsPerEm() const { return m_UnitsPerEm; }

    struct Image
    {
        int Left = 0, Top = 0; // From the pen on the baseline to the upper left corner, y up.
        int Width = 0, Height = 0;
        std::vector<std::uint8_t> Coverage;
    };
    // Rasterizes a glyph at this pixel size, with a subpixel offset and an outline.
    Image Draw(std::uint32_t glyph, float pixels, float shift, float outline) const;

private:
    FontFace() = default;

    struct Drawer;
    hb_font_t* m_Shaper = nullptr;
    float m_UnitsPerEm = 1000;
    float m_Ascent = 0;
    float m_Descent = 0;
    float m_CapHeight = 0;
    int m_Index = 0;
    mutable std::unique_ptr<Drawer> m_Drawer; // Created when the first glyph is rasterized.
};
