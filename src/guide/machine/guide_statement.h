// Statements are what a guide consists of. Some act at once; others have steps that take many frames.
#pragma once

#include "engine/core/assets/asset.h"
#include "engine/core/routine.h"
#include "guide/machine/guide_class.h"

namespace Guides {

class GuideStatement : public GuideNode
{
public:
    // A list is a block.
    static constexpr std::string_view Prefixes[] = {"GuideStatement", "GuideExecution", "Guide"},
                                      ListClass = "GuideStatementBlock";
    static void DescribeFamily(auto& type)
    {
        type.Field("Name", &GuideStatement::m_Name);
        type.Field("LogOnExecute", &GuideStatement::m_LogOnExecute);
    }

    // Its steps, or an unset routine when it did everything inside this call.
    virtual Routine Execute() const = 0;
    // The same, and reports its start and end to the server's log.
    Routine ExecuteWithLog() const;
    // Whichever of the two content asks for. Code that runs a statement calls this one.
    Routine GetExecution() const { return m_LogOnExecute ? ExecuteWithLog() : Execute(); }

private:
    std::string m_Name; // In the server's log.
    bool m_LogOnExecute = false;
};

// Runs its steps to their end; a statement without steps takes one frame. An empty part takes none.
Routine RunStatement(GuidePart<GuideStatement> statement);

// An execution is a statement that costs no frame of its own. It is done when its task ends.
class GuideExecution : public GuideStatement
{
public:
    static constexpr std::string_view Prefixes[] = {"GuideExecution", "Guide"}, ListClass = "";

    virtual Routine OnStart() const = 0;
    Routine Execute() const final { return OnStart(); }
};

// A file of content/guides.
class Guide final : public AssetBase
{
public:
    static constexpr std::string_view Folder = "guides", Ending = ".yaml";
    static std::shared_ptr<Guide> Decode(const std::string& yaml, const std::string& name);

    GuidePart<GuideStatement> Entry;
};

} // namespace Guides
