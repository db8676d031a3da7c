#include "game/startup/SceneParts.h"

#include "engine/device/Device.h"

namespace Game
{
REGISTER_TYPE(BlockScreenSleep)
REGISTER_TYPE(SceneLoader)
REGISTER_TYPE(DelayedStarter)
REGISTER_TYPE(Starter)

void BlockScreenSleep::OnEnable()
{
    Device::Current().sleepTimeout = Device::NeverSleep;
}

void BlockScreenSleep::OnDisable()
{
    Device::Current().sleepTimeout = Device::SystemSleep;
}

void SceneLoader::OnEnable()
{
    if (_loadOnEnable)
        Load();
}

void SceneLoader::Load()
{
    if (!_load)
        _load = SceneManager::Current().Load(_sceneIndex);
}

void SceneLoader::Describe(Fields& fields)
{
    fields("sceneIndex", _sceneIndex);
    fields("loadOnEnable", _loadOnEnable);
}

void SceneLoader::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Load", &SceneLoader::Load);
}

void DelayedStarter::OnEnable()
{
    StartRoutine(Wait());
}

Routine DelayedStarter::Wait()
{
    co_await Seconds(_delay);
    _onStart();
}

void DelayedStarter::Describe(Fields& fields)
{
    fields("delay", _delay);
    fields("onStart", _onStart);
}
} // namespace Game
