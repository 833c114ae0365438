/*
 * Lets a step wait for an object or a window before it goes on, either by handing the guide
 * machine a condition to wait for, or by loading the window and waiting for that load to complete.
 */
#include "guide/steps/find_window.h"

#include "guide/machine/guide_machine.h"

namespace Guides {

Routine WaitForObject(ObjectFinder finder)
{
    const std::string path = finder.Path();
    std::function<bool()> isThere = [finder] { return finder.FindGameObject() != nullptr; };
    co_await UIGuideMachine::WaitFor(path, std::move(isThere));
}

RoutineOf<Ref<UIGenericWindow>> FindWindow(std::string name, WindowSource source)
{
    if (source == WindowSource::Load) {
        const auto load = UIWindowManager::LoadWindowAsync(name);
        co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
        co_return load->result();
    }
    std::function<bool()> isThere = [name] { return UIWindowManager::FindWindow(name) != nullptr; };
    co_await UIGuideMachine::WaitFor(name, std::move(isThere));
    // Looked up again, because the wait tells that the window exists but doesn't hand it over.
    co_return Ref<UIGenericWindow>(UIWindowManager::FindWindow(name));
}

} // namespace Guides
