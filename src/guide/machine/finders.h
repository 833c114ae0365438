// How a guide names things on the screen.
#pragma once

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/global_enum.h"
#include "engine/core/reflection/fields.h"
#include "engine/core/scene_object.h"

class UICard;

namespace KSGlobalEnum {

inline EnumNames Names(RACE_TYPE) { return {"HUMAN", "DEVIL", "FUSION"}; }
inline EnumNames Names(CARD_TYPE) { return {"CORE", "BUILDING", "ARMY", "RACE_SKILL", "COMMON_SKILL"}; }
inline EnumNames Names(CARD_RARITY)
{
    return {"NONE", "COMMON", "RARE", "EPIC", "LENGENDARY", "CONSTELLATION_LEGENDARY"};
}

} // namespace KSGlobalEnum

namespace Guides {

// In the warning of each step that can't do its work, because what it is about isn't there.
constexpr std::string_view MissingObject = ": Unable to find ";

template <class T> T* FindOrWarn(T* found, std::string_view step, std::string_view what)
{
    if (!found)
        Log::Warning(Format("{0}{1}{2}.", step, MissingObject, what));
    return found;
}

// An object by its path, as in "PageBar/Shop": its name after some of its ancestors', from anywhere in the scene. In
// content, a path alone will do.
class ObjectFinder
{
public:
    enum class ReplacePathType
    {
        PlayerPrefs, // The stored settings.
        Cache        // KSGameData.
    };
    friend EnumNames Names(ReplacePathType) { return {"PlayerPrefs", "Cache"}; }

    static void Describe(auto& type)
    {
        type.Field("Path", &ObjectFinder::m_Path);
        type.Field("IsReplacePath", &ObjectFinder::m_IsReplacePath);
        type.Field("ReplacePathType", &ObjectFinder::m_eReplacePathType);
        type.Field("Key_Of_ReplacePath", &ObjectFinder::m_KeyOfReplacePath);
    }

    ObjectFinder() = default;
    explicit ObjectFinder(std::string path) : m_Path(std::move(path)) {}

    SceneObject* FindGameObject() const; // Null unless it is active.
    SceneObject* FindInactive() const;   // The same, or an inactive one below an active parent.
    SceneObject* Need() const;           // Warns when a path was given, but there is no such active object.
    template <class T> T* FindComponent() const
    {
        const SceneObject* const object = FindGameObject();
        return object ? object->Get<T>() : nullptr;
    }
    std::string Path() const; // From wherever it is kept.

private:
    std::string m_Path;
    bool m_IsReplacePath = false;
    ReplacePathType m_eReplacePathType = ReplacePathType::PlayerPrefs;
    std::string m_KeyOfReplacePath;
};

// A view on the card page.
class CardFinder
{
public:
    enum class SourceType
    {
        Backpack,  // The card of the id.
        OpenChest, // The first card of at least the rarity that the last chest has brought.
        Cache      // The card whose id KSGameData keeps under the key.
    };
    friend EnumNames Names(SourceType) { return {"Backpack", "OpenChest", "Cache"}; }

    static void Describe(auto& type)
    {
        type.Field("Source", &CardFinder::m_Source);
        type.Field("MinRarity", &CardFinder::m_MinRarity);
        type.Field("CardID", &CardFinder::m_CardID);
        type.Field("CacheKey", &CardFinder::m_CacheKey);
    }

    UICard* FindCard() const; // Null when there is none.

private:
    SourceType m_Source = SourceType::Backpack;
    KSGlobalEnum::CARD_RARITY m_MinRarity = KSGlobalEnum::CARD_RARITY::NONE;
    std::int64_t m_CardID = 0;
    std::string m_CacheKey;
};

} // namespace Guides

template <> struct Codec<Guides::ObjectFinder>
{
    static void Read(Guides::ObjectFinder& value, const DataNode& node, const ReadContext* context)
    {
        if (node.IsScalar())
            value = Guides::ObjectFinder(node.Scalar());
        else
            DescriptionFor<Guides::ObjectFinder>().Read(&value, node, context);
    }
    static DataNode Write(const Guides::ObjectFinder& value) { return DataNode::MakeText(value.Path()); }
};
