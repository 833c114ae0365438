// The data sheet: all game configuration in one binary image. For every category its schema, then its rows.
#pragma once

#include "coreobjects/field_values.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace KESTOVA::CoreObjects {

struct DataSheet
{
    struct Row
    {
        std::int64_t Serial = 0;
        FieldValues Values; // in the slots of the section's schema
    };
    struct Section
    {
        CoreSchema Schema;
        std::vector<Row> Rows;
    };

    std::vector<Section> Sections;

    // The schema that a section of a category extends, or null.
    using KnownSchemas = std::function<const CoreSchema*(std::string_view category)>;

    // Parses without touching any record. Throws if the image is corrupt; bytes after the last section are ignored.
    static DataSheet Read(std::string_view image, const KnownSchemas& known = {});

    // A value that a row lacks is written as the default.
    std::string Write() const;
};

} // namespace KESTOVA::CoreObjects

using KESTOVA::CoreObjects::DataSheet;
