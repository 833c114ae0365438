#include "net/protocol/catalogue.h"
#include "tests/coreobjects/tables.h"

#include <random>

namespace {

// Fills every field with sample data.
struct Fill
{
    template <class T> void operator()(T& value) const
    {
        if constexpr (std::is_same_v<T, MultiCoreObjectSync>) {
            const CoreID card{"CardEntity", 1};
            value.Add(*CoreObjectManager::Instance().getCoreObject(card));
            value.SyncList.push_back({card, {{"Count", 5}}});
        } else if constexpr (std::is_same_v<T, CoreID>)
            value = CoreID{"CardEntity", 1};
        else if constexpr (std::is_same_v<T, std::string>)
            value = "text";
        else if constexpr (requires { value->Schema(); }) // A record view.
            for (const CoreSchemaElement& field : value->Schema().Elements())
                value->setAttribute(field.Name, CoreValue(1));
        else if constexpr (std::is_enum_v<T> || std::is_arithmetic_v<T>)
            value = static_cast<T>(1);
        else if constexpr (!requires(MessageWriter writer) { value.Pack(writer); })
            ForEachField(value, *this);
    }
    template <class T> void operator()(std::vector<T>& list) const { (*this)(list.emplace_back()); }
    template <class T, std::size_t Size> void operator()(std::array<T, Size>& elements) const
    {
        std::ranges::for_each(elements, *this);
    }
    template <class Key, class T> void operator()(std::map<Key, T>& map) const
    {
        std::pair<Key, T> element;
        (*this)(element.first);
        (*this)(element.second);
        map.insert(std::move(element));
    }
};

template <class Message> std::string Sample()
{
    Message message{};
    if constexpr (!std::is_empty_v<Message>)
        Fill()(message);
    return PackFrame(message).substr(2);
}
template <class... Message> std::vector<std::string> Samples(MessageList<Message...>) { return {Sample<Message>()...}; }

class DamagedFrames : public Tables
{
protected:
    DamagedFrames() : Tables(CoreObjectManager::Instance())
    {
        std::map<std::string, std::map<std::int64_t, Fields>> tables{{"CardEntity", {{1, {}}}}};
        for (const std::string_view category : RecordClass::Categories())
            tables[std::string(category)];
        Load(tables);
    }
    ~DamagedFrames() override { m_Store.unload(); }

    template <class List> static bool CanRead(std::string_view content)
    {
        const std::vector<char> exact(content.begin(), content.end()); // The sanitizer catches a read past its end.
        MessageReader reader({exact.data(), exact.size()});
        auto receive = [](const auto&) {};
        try {
            return List::Dispatch(reader, receive);
        } catch (const std::exception&) {
            return false;
        }
    }

    template <class List> static void TryAll(List all)
    {
        std::mt19937 random(1);
        const auto damage = [&random](std::string& content) {
            content[2 + random() % (content.size() - 2)] = static_cast<char>(random());
        };
        for (const std::string& sample : Samples(all)) {
            const std::int16_t op = MessageReader(sample).Int16();
            SCOPED_TRACE(op);
            // Older servers don't send its last number.
            const std::size_t needed = sample.size() - (op == WLNetEventID::EVTID_PVP_RESULT_ACK ? 4 : 0);
            EXPECT_TRUE(CanRead<List>(sample));
            EXPECT_TRUE(CanRead<List>(sample + "more"));
            for (std::size_t length = 0; length < needed; ++length)
                EXPECT_FALSE(CanRead<List>(sample.substr(0, length))) << length << " bytes were enough.";
            for (std::size_t at = 2; at < sample.size(); ++at) // Counts larger than the data.
                for (const std::string_view maximum : {"\xff\xff\xff\x7f", "\xff\xff\xff\xff"})
                    CanRead<List>(std::string(sample).replace(at, 4, maximum));
            std::string damaged = sample;
            for (int i = 0; i < 100 && sample.size() > 2; ++i) {
                damage(damaged);
                CanRead<List>(damaged);
            }
        }
    }
};

} // namespace

TEST_F(DamagedFrames, BreakNoServer) { TryAll(WLClient::ClientMessages()); }
TEST_F(DamagedFrames, BreakNoClient) { TryAll(WLClient::ServerMessages()); }
