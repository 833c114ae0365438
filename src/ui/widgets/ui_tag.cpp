#include "ui/widgets/ui_tag.h"

REGISTER_COMPONENT(UITag, "Tag");
