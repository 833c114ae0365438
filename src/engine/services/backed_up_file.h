// A small file with a backup of its previous version, which is used when the newest is damaged.
#pragma once

#include "base/files.h"

#include <functional>

class BackedUpFile
{
public:
    BackedUpFile() = default; // Persists nothing: for a run without a data folder.
    explicit BackedUpFile(Files::Path file) : m_File(std::move(file)) {}

    bool Exists() const; // In any version.

    // Offers the versions, the newest first, until `use` accepts one. A fallback to the backup is logged.
    void Load(const std::function<bool(const std::string& bytes)>& use);

    // Only the owner can read it. False, with an error in the log, when that fails.
    bool Write(std::string_view bytes);

private:
    Files::Path Previous() const;

    Files::Path m_File;
    bool m_NewestIsValid = false;
};
