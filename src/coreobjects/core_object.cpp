#include "coreobjects/core_object.h"

namespace KESTOVA::CoreObjects {

const CoreValue& CoreObject::getAttribute(std::string_view name) const
{
    const CoreValue* const own = getOwnAttribute(name);
    return own ? *own : m_Schema->Default(m_Schema->Slot(name));
}

const CoreValue* CoreObject::getOwnAttribute(std::string_view name) const { return m_Values.Find(*m_Schema, name); }

void CoreObject::setAttribute(std::string_view name, CoreValue value)
{
    if (const std::size_t slot = m_Observer ? m_Schema->Slot(name) : CoreSchema::None; slot != CoreSchema::None)
        m_Observer->BeforeWrite(*this, slot);
    m_Values.Set(*m_Schema, name, std::move(value));
}

} // namespace KESTOVA::CoreObjects
