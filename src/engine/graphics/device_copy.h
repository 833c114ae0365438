// The GPU resource of a texture or a mesh. Its owner holds it and frees it.
#pragma once

#include <memory>

struct DeviceCopy
{
    virtual ~DeviceCopy() = default;
};

class HasDeviceCopy
{
public:
    // Only the renderer accesses this; the owner is logically const.
    std::unique_ptr<DeviceCopy>& OnDevice() const { return m_OnDevice; }

private:
    mutable std::unique_ptr<DeviceCopy> m_OnDevice;
};
