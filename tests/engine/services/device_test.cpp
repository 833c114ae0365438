#include "engine/services/device.h"

#include "engine/services/host_network.h"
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

TEST(HostNetwork, RecognizesLocalAddresses)
{
    EXPECT_TRUE(HostNetwork::IsLocalIpAddress("127.0.0.2"));
    EXPECT_TRUE(HostNetwork::IsLocalIpAddress("localhost"));
    EXPECT_FALSE(HostNetwork::IsLocalIpAddress("203.0.113.9"));
    const std::string own = HostNetwork::GetIPAddress(HostNetwork::IPAddressProtocol::IPv4);
    EXPECT_TRUE(own.empty() || (HostNetwork::IsLocalIpAddress(own) && !own.starts_with("127."))) << own;
    EXPECT_NE(HostNetwork::GetMACAddress(), "000000000000"); // The loopback interface doesn't count.
}
