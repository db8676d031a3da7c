#pragma once

#include "engine/scene/GameObject.h"

// Small functions for all features.
namespace Extensions
{
// These ignore objects that are gone, and log an error about them if asked.
void TrySetActive(const Ref<GameObject>& object, bool value, bool showErrors = false);
void TrySetActive(const Ref<Component>& component, bool value, bool showErrors = false); // the object it is on

// Formats seconds by a format of TimeSpan, rounded to milliseconds.
std::string GetFormatedTime(float seconds, std::string_view format);
// Formats hours and minutes with hourMinFormat, or minutes and seconds with minSecFormat if there isn't a full hour.
// Days are dropped.
std::string TimeToString(float seconds, std::string_view minSecFormat, std::string_view hourMinFormat);
// "1h:2m:5s"
std::string GetFormatedSeconds(float seconds);

template <class List>
bool IndexOutOfRange(const List& list, int index)
{
    return index < 0 || index >= static_cast<int>(std::size(list));
}

bool InsideLayerMask(const GameObject& object, int layerMask);

// Makes sure that the object has such a component, and that it is enabled.
template <class T>
T& SafeActivateComponent(GameObject& object)
{
    const Ref<T> found = object.GetComponent<T>();
    T& component = found ? *found : object.AddComponent<T>();
    component.SetEnabled(true);
    return component;
}
template <class T>
void SafeDeactivateComponent(const Ref<GameObject>& object)
{
    if (const Ref<T> found = object ? object->GetComponent<T>() : nullptr)
        found->SetEnabled(false);
}

// Merges maps; if they share a key, the last value counts.
template <class Map, class... Maps>
Map MergeLeft(Map map, const Maps&... others)
{
    const auto add = [&](const auto& other)
    {
        for (const auto& [key, value] : other)
            map.insert_or_assign(key, value);
    };
    (add(others), ...);
    return map;
}
} // namespace Extensions

// Marks the player's colliders.
class PlayerMarker : public Component
{
};
