/*
 * Helpers that switch objects on and off, turn seconds into text and test layers, holding no state
 * between calls. The time functions split the seconds into parts through TimeSpan.
 */
#include "core/extensions/Extensions.h"

#include "engine/log/Log.h"
#include "engine/text/Format.h"

REGISTER_TYPE(PlayerMarker)

namespace Extensions
{
void TrySetActive(const Ref<GameObject>& object, bool value, bool showErrors)
{
    if (object)
        object->SetActive(value);
    else if (showErrors)
        Log::Error("Null reff here");
}

void TrySetActive(const Ref<Component>& component, bool value, bool showErrors)
{
    // A null component becomes a null object, so the other overload handles and logs both cases.
    TrySetActive(component ? Ref<GameObject>(component->GetGameObject()) : nullptr, value, showErrors);
}

std::string GetFormatedTime(float seconds, std::string_view format)
{
    return TimeSpan::FromSeconds(seconds).ToString(format);
}

std::string TimeToString(float seconds, std::string_view minSecFormat, std::string_view hourMinFormat)
{
    const TimeSpan time = TimeSpan::FromSeconds(seconds);
    // 3725 seconds pass 1 and 2 to hourMinFormat. A day and 65 seconds has an hours part of 0, so
    // minSecFormat gets 1 and 5.
    return time.Hours() != 0 ? Text::Format(hourMinFormat, time.Hours(), time.Minutes())
                             : Text::Format(minSecFormat, time.Minutes(), time.Seconds());
}

std::string GetFormatedSeconds(float seconds)
{
    const TimeSpan time = TimeSpan::FromSeconds(seconds);
    return Text::Format("{0}h:{1}m:{2}s", time.Hours(), time.Minutes(), time.Seconds());
}

bool InsideLayerMask(const GameObject& object, int layerMask)
{
    // With mask 6, layer 2 gives 6 >> 2 = 1, inside; layer 0 gives 6 & 1 = 0, outside.
    return (static_cast<unsigned>(layerMask) >> object.Layer() & 1u) != 0;
}
} // namespace Extensions
