#include "ui/widgets/tag.h"

REGISTER_COMPONENT(UITag, "Tag");
