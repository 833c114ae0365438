// The shipped fonts, for tests of text.
#pragma once

#include "engine/core/assets/package.h"

// Registers the fonts in content/fonts for its lifetime.
class TextFonts
{
public:
    TextFonts() { Content::Mount(m_Package); }
    ~TextFonts() { Content::Unmount(m_Package); }
    TextFonts(const TextFonts&) = delete;
    TextFonts& operator=(const TextFonts&) = delete;

private:
    std::shared_ptr<Package> m_Package = Package::Open(CONTENT_SOURCE);
};
