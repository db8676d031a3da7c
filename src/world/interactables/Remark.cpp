#include "world/interactables/Remark.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/time/Time.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game
{
REGISTER_TYPE(Remark)

bool Remark::IsOfNothing() const
{
    using enum LocalizationKeyID;
    constexpr std::array nothing{Why_Empty, Why_Fixed, Why_NightFire, Why_NoCooking};
    return std::ranges::count(nothing, _why) != 0 && !IsAdvice();
}

bool Remark::IsOfPerson() const
{
    return _why == LocalizationKeyID::Why_Neighbour;
}

bool Remark::HasJustTold() const
{
    constexpr double moment = 60; // seconds
    return Time::Now() - _toldAt < moment;
}

void Remark::Tell() const
{
    _toldAt = Time::Now();
    Core::Model<Models::SpesialMessagesModel>()->RefuseAbout(_name, _icon, _why, _help);
}

void Remark::Describe(Fields& fields)
{
    fields("_icon", _icon);
    fields("_name", _name);
    fields("_why", _why);
    fields("_help", _help);
    fields("_radius", _radius);
    fields("_isLast", _isLast);
}
} // namespace Game
