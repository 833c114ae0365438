/*
 * Simulates a phone that refuses the location permission, and records what repeated requests lead
 * to.
 */
#include "app/location_permission.h"

#include "app/platform.h"

#include <gtest/gtest.h>

#include <utility>

TEST(LocationPermission, IsAskedForOnceAndAfterARefusalLeadsToTheSettings)
{
    using Platform::Permission;
    Permission state = Permission::ShouldAsk;
    std::string calls;
    Platform::LocationPermission phone;
    phone.State = [&] { return state; };
    phone.Request = [&](auto done) {
        calls += "ask ";
        done(state = Permission::Denied);
    };
    phone.OpenAppSettings = [&] {
        calls += "settings ";
        state = Permission::Granted;
    };
    const auto desktop = std::exchange(Platform::Location, phone);
    // The first round asks and is refused, the second opens the settings, which grant it, and the
    // third does nothing.
    for (int i = 0; i < 3; ++i)
        Program::CheckAndRequestPermission();
    Platform::Location = desktop;
    EXPECT_EQ(calls, "ask settings ");
}
