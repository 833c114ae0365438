/*
 * Maps a tap on the label to a position in its text and raises OnLink when a link lies there.
 */
#include "engine/ui/text/text_links.h"

#include "engine/ui/screen_point.h"
#include "engine/ui/text/label.h"

REGISTER_COMPONENT(TextLinks, "TextLinks");

void TextLinks::Click(PointerEvent& event)
{
    const Label* label = Object().Get<Label>();
    const auto point = PointOn(Object(), event.Position);
    if (!label || !point)
        return;
    // Block positions count from the area's lower left corner, before scrolling.
    const std::string target = label->Block().LinkAt(*point - label->Transform().Area().Min - label->Scroll());
    if (!target.empty())
        OnLink(target);
}
