#include "kit/wl_localization.h"

#include "base/format.h"
#include "coreobjects/records/small_tables.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"

std::string WLLocalization::Get(std::int64_t id)
{
    const CoreObjects::String* record = CoreObjects::String::Resolve(id);
    if (!record)
        return {};
    std::string text = record->getAttribute(Locale()).ToString();
    return text.empty() ? record->en_us() : text;
}

std::string WLLocalization::Get(std::int64_t id, std::string_view fallback)
{
    std::string text = Get(id);
    const bool written = !text.empty() && text != Format("[{0}]", id);
    return written ? text : std::string(fallback);
}

std::string WLLocalization::Locale() { return StoredSettings::Text(KSGlobalDefine::SAVEKEY_LANGUAGE, "en_us"); }

void WLLocalization::Locale(std::string_view locale)
{
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_LANGUAGE, locale);
    StoredSettings::Save();
}
