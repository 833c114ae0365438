// All requests to the server, by families.
#pragma once

#include "net/client/connection.h"
#include "net/client/login.h"
