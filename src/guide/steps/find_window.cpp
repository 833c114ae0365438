#include "guide/steps/find_window.h"

namespace Guides {

RoutineOf<Ref<UIGenericWindow>> FindWindow(std::string name, WindowSource source)
{
    if (source == WindowSource::Load) {
        const auto load = UIWindowManager::LoadWindowAsync(name);
        co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
        co_return load->result();
    }
    while (!UIWindowManager::FindWindow(name))
        co_await NextFrame();
    co_return Ref<UIGenericWindow>(UIWindowManager::FindWindow(name));
}

} // namespace Guides
