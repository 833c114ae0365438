#include "server/make_code.h"

#include "base/digest.h"

#include <random>

std::string MakeCode()
{
    std::random_device random;
    std::string bytes;
    for (int i = 0; i < 24; ++i)
        bytes += static_cast<char>(random());
    return Digest::Hex(bytes);
}
