#include "ui/ui_tag.h"

REGISTER_COMPONENT(UITag, "Tag");
