// The guide: what leads a player through the game. A guide is a tree of statements in YAML, content/guides/NAME.yaml.
// Each class that may stand there registers itself, and describes its fields like a component:
//
//   class GuideStatementWaitSeconds : public GuideStatement
//   {
//   public:
//       static void Describe(auto& type) { type.Field("WaitSeconds", &GuideStatementWaitSeconds::m_WaitSeconds); }
//       Routine Execute() const override;
//       ...
//   };
//   GUIDE_CLASS(GuideStatementWaitSeconds); // in the .cpp file
//
// A guide names it as `GuideStatementWaitSeconds: { WaitSeconds: 2 }`, or `WaitSeconds: ...` without the family's
// prefix. What makes just one call is shorter to register: see guide_function.h.
#pragma once

#include "base/unique_name.h"
#include "engine/core/reflection/fields.h"

#include <span>

namespace Guides {

// What the families have in common: statements, executions, triggers and event handlers.
class GuideNode
{
public:
    virtual ~GuideNode() = default;
    static void Describe(auto&) {}       // A class's own fields.
    static void DescribeFamily(auto&) {} // Those of all classes of its family.
};

struct GuideClass
{
    std::string Name;
    std::shared_ptr<GuideNode> (*Create)();
    void (*Read)(GuideNode& node, const DataNode& fields, const ReadContext* context);

    static const GuideClass* Find(std::string_view name, std::span<const std::string_view> prefixes);
    static std::vector<std::string> Names(); // Of all classes, sorted.
};

// A node of the tree, which is shared and never changes. Null where content leaves it out.
template <class Family> class GuidePart
{
public:
    GuidePart() = default;
    explicit GuidePart(std::shared_ptr<const Family> node) : m_Node(std::move(node)) {}
    explicit operator bool() const { return bool(m_Node); }
    const Family& operator*() const { return *m_Node; }
    const Family* operator->() const { return m_Node.get(); }

private:
    std::shared_ptr<const Family> m_Node;
};

// The class that an entry names, and its fields: "Name: { Field: 1 }", or "Name" alone. A list stands for a class with
// one list of parts, where the family has such a class.
struct GuideEntry
{
    GuideEntry(const DataNode& node, std::span<const std::string_view> prefixes, std::string_view listClass);
    const GuideClass* Class;
    DataNode Fields;
};

template <class T> struct RegisterGuideClass
{
    // Reads the family's fields and the class's own as one set.
    struct Described final : T
    {
        static void Describe(auto& type)
        {
            T::DescribeFamily(type);
            T::Describe(type);
        }
    };
    explicit RegisterGuideClass(std::string_view name);
};

void AddGuideClass(GuideClass added);

template <class T> RegisterGuideClass<T>::RegisterGuideClass(std::string_view name)
{
    AddGuideClass({std::string(name), []() -> std::shared_ptr<GuideNode> { return std::make_shared<Described>(); },
                   [](GuideNode& node, const DataNode& fields, const ReadContext* context) {
                       DescriptionFor<Described>().Read(&static_cast<Described&>(node), fields, context);
                   }});
}

} // namespace Guides

#define GUIDE_CLASS(Class) static const Guides::RegisterGuideClass<Class> UNIQUE_NAME(s_GuideClass)(#Class)

template <class Family> struct Codec<Guides::GuidePart<Family>>
{
    static void Read(Guides::GuidePart<Family>& value, const DataNode& node, const ReadContext* context)
    {
        const Guides::GuideEntry entry(node, Family::Prefixes, Family::ListClass);
        const std::shared_ptr<Guides::GuideNode> made = entry.Class->Create();
        const auto fitting = std::dynamic_pointer_cast<Family>(made);
        if (!fitting)
            throw DataError(node, "'" + entry.Class->Name + "' can't stand here");
        entry.Class->Read(*made, entry.Fields, context);
        value = Guides::GuidePart<Family>(fitting);
    }
    static DataNode Write(const Guides::GuidePart<Family>&) { return {}; }
};
