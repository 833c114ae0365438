// A small file of this device that must outlive crashes and damage: beside the newest version stands the one before it,
// which steps in when the newest can't be used.
#pragma once

#include "base/files.h"

#include <functional>

class LastingFile
{
public:
    LastingFile() = default; // Keeps nothing: for a run without a data folder.
    explicit LastingFile(Files::Path file) : m_File(std::move(file)) {}

    bool Exists() const; // In any version.

    // Shows the versions, the newest first, until one is taken: `use` returns whether the bytes make sense. A log line
    // tells when the newest didn't.
    void Load(const std::function<bool(const std::string& bytes)>& use);

    // Only the owner can read it. False, with an error in the log, when that fails.
    bool Write(std::string_view bytes);

private:
    Files::Path Previous() const;

    Files::Path m_File;
    bool m_NewestIsGood = false;
};
