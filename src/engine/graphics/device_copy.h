// The GPU resource of a picture or a mesh. Its owner holds it and frees it.
#pragma once

#include <memory>

struct DeviceCopy
{
    virtual ~DeviceCopy() = default;
};

class HasDeviceCopy
{
public:
    // Only the renderer looks at this; its owner stays the same for everybody else.
    std::unique_ptr<DeviceCopy>& OnDevice() const { return m_OnDevice; }

private:
    mutable std::unique_ptr<DeviceCopy> m_OnDevice;
};
