#include "engine/ui/button.h"

static const RegisterComponent<Button> registered("Button");
