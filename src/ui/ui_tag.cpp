#include "ui/ui_tag.h"

static const RegisterComponent<UITag> registered("Tag");
