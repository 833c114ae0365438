#include "engine/services/device.h"

#include "engine/services/stored_settings.h"
#include "tests/base/temporary_folder.h"

#include <gtest/gtest.h>

TEST(Device, EachDataFolderIsADeviceOfItsOwn)
{
    const TemporaryFolder one, other;
    const auto idIn = [](const TemporaryFolder& folder) {
        StoredSettings::Open(folder.Path());
        const std::string id = Device::ID();
        StoredSettings::SaveNow();
        return id;
    };
    const std::string id = idIn(one);
    EXPECT_EQ(id.size(), 32);
    EXPECT_NE(idIn(other), id);
    EXPECT_EQ(idIn(one), id);
    StoredSettings::Open({});
}
