// The components of the templates in the package "news/bundle". A link opens in the browser.
#pragma once

#include "engine/ui/text/label.h"

class UIHeadline final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("LinkURL", &UIHeadline::m_LinkURL);
        type.Method("Open", &UIHeadline::OnGUIClick);
    }

    void OnGUIClick();

private:
    std::string m_LinkURL;
};

// A line of the list. It leads to its link or, without one, to its page.
class UINewsTitle final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("LinkURL", &UINewsTitle::m_LinkURL);
        type.Field("Page", &UINewsTitle::LinkPrefab);
        type.Field("BigImageBundle", &UINewsTitle::BigImageBundle);
        type.Field("BigImage", &UINewsTitle::BigImageAsset);
        type.Field("Age", &UINewsTitle::m_Age);
        type.Field("LinkMarker", &UINewsTitle::m_ObjURL);
        type.Field("PageMarker", &UINewsTitle::m_ObjPrefab);
        type.Method("Open", &UINewsTitle::OnGUIClick);
    }

    void Assign(std::int64_t startDate);
    void OnGUIClick();

    std::string LinkPrefab;
    std::string BigImageBundle, BigImageAsset; // A picture or a template above the page. The default is "news/art".

private:
    std::string m_LinkURL;
    Ref<Label> m_Age;
    Ref<SceneObject> m_ObjURL, m_ObjPrefab;
};

// A page. It serves the TextLinks below it.
class UINewsContent final : public Component
{
public:
    void OnCreate() override;
};
