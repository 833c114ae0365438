// A parsed YAML or JSON tree whose nodes know their file and line.
#pragma once

#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class DataNode
{
public:
    enum class Kind
    {
        None,
        Plain,
        Text,
        List,
        Map
    }; // Plain: a number, true, false or a word without quotes.

    DataNode() = default;
    static DataNode MakePlain(std::string text);
    static DataNode MakeText(std::string text);
    static DataNode MakeList();
    static DataNode MakeMap();

    // Throw DataError when the text is malformed.
    static DataNode FromYaml(std::string_view text, std::string file);
    static DataNode FromJson(std::string_view text, std::string file);
    std::string ToJson() const;

    Kind GetKind() const { return m_Kind; }
    bool IsScalar() const { return m_Kind == Kind::Plain || m_Kind == Kind::Text; }
    const std::string& Scalar() const; // Throws DataError if it isn't a scalar.

    // The elements of a list, or the values of a map in the order of its text.
    const std::vector<DataNode>& Items() const { return m_Items; }
    // For a value that may be a single item or a list: the elements of a list, or else this node alone.
    std::span<const DataNode> ItemsOrSelf() const
    {
        return m_Kind == Kind::List ? std::span(m_Items) : std::span(this, 1);
    }
    const std::string& Key() const { return m_Key; } // Its key in the parent map; otherwise empty.
    const DataNode* Find(std::string_view key) const;

    void Add(DataNode item) { m_Items.push_back(std::move(item)); }
    void Add(std::string key, DataNode item);

    // "windows/gallery.yaml:12"
    std::string Place() const;

private:
    friend struct DataNodeReader;

    Kind m_Kind = Kind::None;
    int m_Line = 0;
    std::shared_ptr<const std::string> m_File;
    std::string m_Key;
    std::string m_Scalar;
    std::vector<DataNode> m_Items;
};

// An error in content, prefixed by file and line.
struct DataError : std::runtime_error
{
    DataError(const DataNode& where, const std::string& what) : std::runtime_error(where.Place() + ": " + what) {}
    explicit DataError(const std::string& what) : std::runtime_error(what) {}
};

// Collects errors while reading goes on, so that authors see all of them at once.
class DataFaults
{
public:
    template <class Step> void Try(Step step)
    {
        try {
            step();
        } catch (const DataError& error) {
            m_Lines += (m_Lines.empty() ? "" : "\n") + std::string(error.what());
        }
    }

    // Throws one error with a line per collected fault, if there are any.
    void Throw() const
    {
        if (!m_Lines.empty())
            throw DataError(m_Lines);
    }

private:
    std::string m_Lines;
};
