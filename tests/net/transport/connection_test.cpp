#include "net/transport/technology_tcp.h"

#include <gtest/gtest.h>

using KESTOVA::Network::Technology::CTechnologyTCP;

TEST(Connection, CarriesFrames)
{
    CTechnologyTCP server, client;
    const auto listener = server.Listen({"127.0.0.1", 0});
    const FrameConnectionPtr sending = client.Connect({"127.0.0.1", listener->Port()});
    sending->Send(std::string("\x02\0hi\0\0\x01\0!", 9)); // The empty frame in between is skipped.
    FrameConnectionPtr receiving;
    while (!(receiving = listener->Accept()))
        server.Wait(1);
    std::string all;
    while (all != "hi!") {
        server.Wait(1);
        while (const auto frame = receiving->Take())
            all += *frame;
    }
}
