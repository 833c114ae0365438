// A nullable list: an absent one has a count of 0 or less, and reads as empty.
#pragma once

#include "net/protocol/codec.h"

template <class T> struct OptionalList : std::vector<T>
{
    using std::vector<T>::vector;

    static OptionalList Unpack(MessageReader& reader)
    {
        OptionalList list;
        for (std::int32_t left = reader.Int32(); left > 0; --left)
            list.push_back(reader.Read<T>());
        return list;
    }
    void Pack(MessageWriter& writer) const { writer.Write(static_cast<const std::vector<T>&>(*this)); }
};
